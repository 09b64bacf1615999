#include "bench/Totals.h"

#include <cstdio>
#include <numeric>

namespace bench {

namespace {

template <class TCounts>
int Sum(const TCounts& counts) {
  return std::accumulate(counts.begin(), counts.end(), 0);
}

}  // namespace

void TTotals::Add(const engine::TBaseballEngine& game) {
  for (const engine::TSide side : {engine::TSide::Visitors, engine::TSide::Home}) {
    const storage::TTeamStats& team = game.GetCard(side).GetTeamStats();
    ++FTeamGames;
    FRuns += team.Totals.Runs;
    FHits += team.Totals.Hits;
    FErrors += team.Totals.Errors;
    FDoublePlays += team.Totals.DoublePlays;
    FLeftOnBase += team.Totals.LeftOnBase;
    for (const auto& player : team.Players) {
      if (!player) continue;
      const storage::RPlayerGameRecord& line = player->Now.Record;
      FDoubles += line.Hits[1];
      FTriples += line.Hits[2];
      FHomers += line.Hits[3];
      FWalks += line.Walks;
      FStrikeouts += line.Strikeouts;
      FSteals += Sum(line.StolenBases);
      FCaught += Sum(line.CaughtStealing);
      FAtBats += line.AtBats;
      FPitchers += player->Now.PitchingEntry >= 0;
    }
  }
}

void TTotals::Print() const {
  const struct {
    const char* Name;
    int Count;
  } lines[] = {{"runs", FRuns},
               {"hits", FHits},
               {"doubles", FDoubles},
               {"triples", FTriples},
               {"homers", FHomers},
               {"walks", FWalks},
               {"strikeouts", FStrikeouts},
               {"errors", FErrors},
               {"double_plays", FDoublePlays},
               {"steals", FSteals},
               {"caught", FCaught},
               {"left_on_base", FLeftOnBase},
               {"pitchers", FPitchers}};
  for (const auto& line : lines) std::printf("%s %.3f\n", line.Name, static_cast<double>(line.Count) / FTeamGames);
  std::printf("batting_average %.4f\n", static_cast<double>(FHits) / FAtBats);
}

}  // namespace bench
