#pragma once

#include <deque>

#include "editor/lineups/LineupSpots.h"

namespace lineups {

struct RLine {
  int AB = 0, H = 0, B2 = 0, B3 = 0, HR = 0, BB = 0, SO = 0, SB = 0, CS = 0, HBP = 0;
};

// Players made to measure, who live as long as it does.
class TMadePlayers {
public:
  const TPlayer& Make(const std::optional<RLine>& line, storage::RPlayerRecord card = {.PrimaryPosition = 7}) {
    std::shared_ptr<storage::TSeasonStats> season;
    if (line) {
      season = std::make_shared<storage::TSeasonStats>();
      storage::RBattingRecord& b = season->Batting;
      b.AtBats = line->AB, b.Hits = line->H, b.Doubles = line->B2, b.Triples = line->B3, b.HomeRuns = line->HR;
      b.Walks = line->BB, b.Strikeouts = line->SO, b.StolenBases = line->SB, b.CaughtStealing = line->CS;
      b.HitByPitch = line->HBP;
    }
    return FPlayers.emplace_back(static_cast<storage::TPlayerId>(FPlayers.size() + 1), card, season);
  }

private:
  std::deque<TPlayer> FPlayers;
};

}  // namespace lineups
