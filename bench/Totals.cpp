#include "bench/Totals.h"

#include <cmath>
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
  FHomeWins += game.GetRunLead(engine::TSide::Home) > 0;
  for (const engine::TSide side : {engine::TSide::Visitors, engine::TSide::Home}) {
    const engine::TLineupCardForGame& card = game.GetLineupCard(side);
    const storage::TTeamStats& team = card.GetTeamStats();
    const storage::TPlayer* catcher = card.GetPlayer(card.GetPositionPlayer(storage::TPosition::Catcher));
    FStrangers += catcher && catcher->GetRecord().FieldingRatings[1] == 0;
    ++FTeamGames;
    FRuns += team.Totals.Runs;
    FHits += team.Totals.Hits;
    FErrors += team.Totals.Errors;
    FDoublePlays += team.Totals.DoublePlays;
    FTriplePlays += team.Totals.TriplePlays;
    FLeftOnBase += team.Totals.LeftOnBase;
    for (const auto& player : team.Players) {
      if (!player) continue;
      const storage::RPlayerGameRecord& line = player->Now.Record;
      FDoubles += line.Hits[1];
      FTriples += line.Hits[2];
      FHomers += line.Hits[3];
      FWalks += line.Walks;
      FIntentionalWalks += line.IntentionalWalks;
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
    double Least = 0, Most = 100;  // the range of real leagues
  } lines[] = {{"runs", FRuns, 4.2, 4.55},
               {"hits", FHits, 8.5, 9.3},
               {"doubles", FDoubles},
               {"triples", FTriples},
               {"homers", FHomers, 0.8, 1.1},
               {"walks", FWalks, 3, 3.5},
               {"intentional_walks", FIntentionalWalks, 0.15, 0.4},
               {"strikeouts", FStrikeouts, 5.5, 7},
               {"errors", FErrors, 0.7, 0.85},
               {"double_plays", FDoublePlays, 0.75, 1},
               {"steals", FSteals, 0.65, 0.9},
               {"caught", FCaught},
               {"left_on_base", FLeftOnBase, 6.5, 7.3},
               {"pitchers", FPitchers, 2.5, 4}};
  for (const auto& line : lines) {
    const double average = static_cast<double>(line.Count) / FTeamGames;
    std::printf("%s %.3f", line.Name, average);
    // Twice what chance moves an average by: a count's variance in a game is about twice its average.
    const double luck = 2 * std::sqrt(2 * average / FTeamGames);
    if (average < line.Least - luck || average > line.Most + luck)
      std::printf(" unusual: %.2f to %.2f", line.Least, line.Most);
    std::printf("\n");
  }
  std::printf("batting_average %.4f\n", static_cast<double>(FHits) / FAtBats);
  std::printf("triple_plays %d\n", FTriplePlays);
  std::printf("men_who_caught_without_a_rating %d\n", FStrangers);
  const double homeWins = 2.0 * FHomeWins / FTeamGames;  // it takes many seasons to tell 52 % from 51
  std::printf("home_wins %.3f%s\n", homeWins, homeWins < 0.52 || homeWins > 0.55 ? " off: 0.52 to 0.55" : "");
}

}  // namespace bench
