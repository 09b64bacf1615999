#include "bench/Players.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numeric>

namespace bench {

namespace {

constexpr const char* BattingNames[] = {"hits",       "doubles",      "triples", "homers", "walks",
                                        "strikeouts", "hit_by_pitch", "steals",  "caught"};
constexpr const char* PitchingNames[] = {"hits_allowed", "homers_allowed", "walks_allowed", "strikeouts_pitched",
                                         "earned_runs"};

template <class TCounts>
int Sum(const TCounts& counts) {
  return std::accumulate(counts.begin(), counts.end(), 0);
}

struct RComparison {
  double Season = 0, Games = 0, Squares = 0, Weight = 0;

  void Add(double season, double games, double weight) {
    Season += weight * season;
    Games += weight * games;
    Squares += weight * (games - season) * (games - season);
    Weight += weight;
  }
  void Print(const char* name) const {
    std::printf("%-18s season %7.2f  games %7.2f  ratio %.3f  rms %.2f\n", name, Season / Weight, Games / Weight,
                Games / Season, std::sqrt(Squares / Weight));
  }
};

}  // namespace

TPlayerComparison::RTotals TPlayerComparison::ReadSeason(const storage::TSeasonStats& season) {
  const storage::RBattingRecord& b = season.Batting;
  const storage::RPitchingRecord& p = season.Pitching;
  const int flies = std::max<int>(season.Extra.SacrificeFlies, 0);
  return {.Appearances = 1.0 * b.AtBats + b.Walks + b.HitByPitch + b.SacrificeHits + flies,
          .Outs = 1.0 * p.Outs,
          .Batting = {1.0 * b.Hits, 1.0 * b.Doubles, 1.0 * b.Triples, 1.0 * b.HomeRuns, 1.0 * b.Walks,
                      1.0 * b.Strikeouts, 1.0 * b.HitByPitch, 1.0 * b.StolenBases, 1.0 * b.CaughtStealing},
          .Pitching = {1.0 * p.Hits, 1.0 * p.HomeRuns, 1.0 * p.Walks, 1.0 * p.Strikeouts, 1.0 * p.EarnedRuns}};
}

void TPlayerComparison::Add(const engine::TBaseballEngine& game) {
  for (const engine::TSide side : {engine::TSide::Visitors, engine::TSide::Home}) {
    const engine::TLineupCardForGame& card = game.GetCard(side);
    for (int index = 0; index < card.GetPlayerCount(); ++index) {
      const storage::TPlayerStats* stats = card.GetPlayerStats(engine::TRosterIndex(index));
      const storage::TPlayer* player = card.GetPlayer(engine::TRosterIndex(index));
      if (!stats || !player->GetSeasonStats()) continue;
      RLine& line = FLines[player->GetId()];
      if (line.Season.Appearances == 0) line = {player->GetRecord(), ReadSeason(*player->GetSeasonStats()), {}};
      const storage::RPlayerGameRecord& now = stats->Now.Record;
      const int batting[] = {Sum(now.Hits),
                             now.Hits[1],
                             now.Hits[2],
                             now.Hits[3],
                             now.Walks,
                             now.Strikeouts,
                             now.HitByPitch,
                             Sum(now.StolenBases),
                             Sum(now.CaughtStealing)};
      const int pitching[] = {Sum(now.HitsAllowed), now.HitsAllowed[3], now.WalksAllowed, now.StrikeoutsPitched,
                              now.EarnedRuns};
      line.Games.Appearances += now.AtBats + now.Walks + now.HitByPitch + now.SacrificeHits + now.SacrificeFlies;
      line.Games.Outs += now.OutsPitched;
      for (std::size_t i = 0; i < std::size(batting); ++i) line.Games.Batting[i] += batting[i];
      for (std::size_t i = 0; i < std::size(pitching); ++i) line.Games.Pitching[i] += pitching[i];
    }
  }
}

void TPlayerComparison::Print() const {
  constexpr double season = 600, fewestAppearances = 300, game = 27, fewestOuts = 240;
  std::array<RComparison, std::size(BattingNames)> batting;
  std::array<RComparison, std::size(PitchingNames)> pitching;
  std::map<int, RComparison> grades;
  for (const auto& [id, line] : FLines) {
    const RTotals &then = line.Season, &now = line.Games;
    if (then.Appearances >= fewestAppearances && now.Appearances >= season) {
      for (std::size_t i = 0; i < batting.size(); ++i) {
        batting[i].Add(season * then.Batting[i] / then.Appearances, season * now.Batting[i] / now.Appearances,
                       now.Appearances);
      }
    }
    if (now.Outs < fewestOuts || then.Outs == 0) continue;
    if (then.Outs >= fewestOuts) {
      for (std::size_t i = 0; i < pitching.size(); ++i) {
        pitching[i].Add(game * then.Pitching[i] / then.Outs, game * now.Pitching[i] / now.Outs, now.Outs);
      }
    }
    const int grade = std::max(line.Card.StartingGrade, line.Card.ReliefGrade);
    grades[(grade + 1) / 2 * 2].Add(game * then.Pitching[0] / then.Outs, game * now.Pitching[0] / now.Outs, now.Outs);
  }
  for (std::size_t i = 0; i < batting.size(); ++i) batting[i].Print(BattingNames[i]);
  for (std::size_t i = 0; i < pitching.size(); ++i) pitching[i].Print(PitchingNames[i]);
  for (const auto& [grade, hits] : grades) hits.Print(("hits_at_grade_" + std::to_string(grade)).c_str());
}

}  // namespace bench
