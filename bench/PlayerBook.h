#pragma once

#include <array>
#include <cstddef>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/game/Engine.h"
#include "storage/teams/Player.h"

namespace bench {

// What is counted of a player.
enum class TCount {
  Games,
  Appearances,
  AtBats,
  Runs,
  Hits,
  Doubles,
  Triples,
  Homers,
  RunsBattedIn,
  Walks,
  Strikeouts,
  Steals,
  Caught,
  Errors,
  GamesPitched,
  Starts,
  CompleteGames,
  Wins,
  Losses,
  Saves,
  Outs,
  HitsAllowed,
  HomersAllowed,
  WalksAllowed,
  StrikeoutsPitched,
  EarnedRuns,
  ReliefOuts,     // a card doesn't tell these four
  HitlessStarts,  // of six innings or more
  HitlessStartsCutShort,
  MostRunsInAStart,
};
inline constexpr std::string_view CountNames[] = {
    "G",  "PA", "AB", "R", "H",  "2B",   "3B", "HR",  "RBI", "BB", "SO", "SB",     "CS",      "E",   "GP",
    "GS", "CG", "W",  "L", "SV", "outs", "HA", "HRA", "BBA", "K",  "ER", "relief", "hitless", "cut", "worst"};

// His counts in a season, or on his card.
class TLine {
public:
  double& operator[](TCount count) { return FCounts[static_cast<std::size_t>(count)]; }
  double operator[](TCount count) const { return FCounts[static_cast<std::size_t>(count)]; }
  double GetRate(TCount count, TCount chances) const {
    return (*this)[chances] > 0 ? (*this)[count] / (*this)[chances] : 0;
  }

private:
  std::array<double, std::size(CountNames)> FCounts{};
};

struct RPlayerLines {
  std::string Name, Team;
  storage::RPlayerRecord Ratings;
  TLine Card;
  std::vector<TLine> Seasons;

  bool IsPitcher() const { return Card[TCount::GamesPitched] > 0; }
  TLine GetAverage() const;  // of his seasons
};

// What everybody on a roster has done in each of some seasons, beside the season on his card.
class TPlayerBook {
public:
  explicit TPlayerBook(int seasons) : FSeasonCount(static_cast<std::size_t>(seasons)) {}

  void Add(const engine::TBaseballEngine& game, int season);  // they count from 0

  std::size_t CountSeasons() const { return FSeasonCount; }
  const std::vector<RPlayerLines>& GetPlayers() const { return FPlayers; }  // team by team

private:
  RPlayerLines& Enter(const storage::TPlayer& player, const storage::TTeam& team);

  std::size_t FSeasonCount;
  std::vector<RPlayerLines> FPlayers;
  std::map<storage::TPlayerId, std::size_t> FPlaces;
};

}  // namespace bench
