#pragma once

#include "editor/leagues/Model.h"
#include "editor/scouts/UserScout.h"

namespace editor {

// The length of the season that the players' statistics are from: the schedule's "based on" games, or 162.
int GetSeasonGames(const TOrganization& organization);

// What players are worth to one scout, by their season's figures and their cards.
class TScoutRating {
public:
  TScoutRating(const tUserScout& scout, int seasonGames) : FWeights(scout.Settings), FGames(seasonGames) {}

  double Rate(const TPlayer& player) const;
  int GetSeasonGames() const { return FGames; }

private:
  double BatterValue(const storage::RPlayerRecord& card, const storage::TSeasonStats& season) const;
  double PitcherValue(const storage::RPlayerRecord& card, const storage::TSeasonStats& season) const;
  double Weigh(double score, std::int16_t RScoutWeights::*weight) const;

  RScoutWeights FWeights;
  int FGames;
};

// Gives all players of the disk the value that lists show and sort by. It lasts until another list rates them.
void RatePlayersWithScout(TDataDisk& disk, const TScoutRating& rating);

}  // namespace editor
