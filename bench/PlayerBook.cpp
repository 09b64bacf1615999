#include "bench/PlayerBook.h"

#include <algorithm>
#include <initializer_list>
#include <numeric>
#include <utility>

#include "storage/teams/Organization.h"

namespace bench {

using enum TCount;
using storage::TGameFlag;

namespace {

template <class TCounts>
int Sum(const TCounts& counts) {
  return std::accumulate(counts.begin(), counts.end(), 0);
}

void AddTo(TLine& line, std::initializer_list<std::pair<TCount, int>> counts) {
  for (const auto& [count, value] : counts) line[count] += std::max(value, 0);  // below 0: unknown
}

TLine ReadCard(const storage::TSeasonStats& season) {
  const storage::RBattingRecord& b = season.Batting;
  const storage::RPitchingRecord& p = season.Pitching;
  TLine line;
  AddTo(line, {{Games, b.Games},
               {Appearances, b.AtBats + b.Walks + b.HitByPitch + b.SacrificeHits},
               {Appearances, season.Extra.SacrificeFlies},
               {AtBats, b.AtBats},
               {Runs, b.Runs},
               {Hits, b.Hits},
               {Doubles, b.Doubles},
               {Triples, b.Triples},
               {Homers, b.HomeRuns},
               {RunsBattedIn, b.RunsBattedIn},
               {Walks, b.Walks},
               {Strikeouts, b.Strikeouts},
               {Steals, b.StolenBases},
               {Caught, b.CaughtStealing},
               {Errors, b.Errors}});
  AddTo(line, {{GamesPitched, p.Games},
               {Starts, p.GamesStarted},
               {CompleteGames, season.Extra.CompleteGames},
               {Wins, p.Wins},
               {Losses, p.Losses},
               {Saves, p.Saves},
               {Outs, p.Outs},
               {HitsAllowed, p.Hits},
               {HomersAllowed, p.HomeRuns},
               {WalksAllowed, p.Walks},
               {StrikeoutsPitched, p.Strikeouts},
               {EarnedRuns, p.EarnedRuns}});
  return line;
}

void AddGame(TLine& line, const storage::TPlayerStats& stats) {
  const storage::RPlayerGameRecord& r = stats.Now.Record;
  AddTo(line, {{Games, 1},
               {Appearances, r.AtBats + r.Walks + r.HitByPitch + r.SacrificeHits + r.SacrificeFlies},
               {AtBats, r.AtBats},
               {Runs, r.Runs},
               {Hits, Sum(r.Hits)},
               {Doubles, r.Hits[1]},
               {Triples, r.Hits[2]},
               {Homers, r.Hits[3]},
               {RunsBattedIn, r.RunsBattedIn},
               {Walks, r.Walks},
               {Strikeouts, r.Strikeouts},
               {Steals, Sum(r.StolenBases)},
               {Caught, Sum(r.CaughtStealing)},
               {Errors, r.Errors}});
  if (stats.Now.PitchingEntry < 0) return;
  constexpr int sixInnings = 18;
  const bool started = stats.Now.PitchingEntry == 0, finished = r.Is(TGameFlag::CompleteGame);
  const bool isHitless = started && r.OutsPitched >= sixInnings && Sum(r.HitsAllowed) == 0;
  AddTo(line, {{GamesPitched, 1},
               {Starts, started},
               {CompleteGames, finished},
               {Wins, r.Is(TGameFlag::Win)},
               {Losses, r.Is(TGameFlag::Loss)},
               {Saves, r.Is(TGameFlag::Save)},
               {Outs, r.OutsPitched},
               {HitsAllowed, Sum(r.HitsAllowed)},
               {HomersAllowed, r.HitsAllowed[3]},
               {WalksAllowed, r.WalksAllowed},
               {StrikeoutsPitched, r.StrikeoutsPitched},
               {EarnedRuns, r.EarnedRuns},
               {ReliefOuts, started ? 0 : r.OutsPitched},
               {HitlessStarts, isHitless},
               {HitlessStartsCutShort, isHitless && !finished}});
  if (started) line[MostRunsInAStart] = std::max<double>(line[MostRunsInAStart], r.RunsAllowed);
}

}  // namespace

TLine RPlayerLines::GetAverage() const {
  TLine average;
  for (std::size_t i = 0; i < std::size(CountNames); ++i) {
    const auto count = static_cast<TCount>(i);
    for (const TLine& season : Seasons) average[count] += season[count] / static_cast<double>(Seasons.size());
  }
  return average;
}

void TPlayerBook::Add(const engine::TBaseballEngine& game, int season) {
  for (const engine::TSide side : {engine::TSide::Visitors, engine::TSide::Home}) {
    const engine::TLineupCardForGame& card = game.GetLineupCard(side);
    for (int index = 0; index < card.GetPlayerCount(); ++index) {
      const storage::TPlayerStats* stats = card.GetPlayerStats(engine::TRosterIndex(index));
      const storage::TPlayer* player = card.GetPlayer(engine::TRosterIndex(index));
      if (!stats || !player->GetSeasonStats()) continue;
      RPlayerLines& lines = Enter(*player, *card.GetTeam());
      if (stats->Now.BattingEntry >= 0) AddGame(lines.Seasons.at(static_cast<std::size_t>(season)), *stats);
    }
  }
}

RPlayerLines& TPlayerBook::Enter(const storage::TPlayer& player, const storage::TTeam& team) {
  const auto [place, isNew] = FPlaces.try_emplace(player.GetId(), FPlayers.size());
  if (isNew) {
    FPlayers.push_back({player.GetName(storage::TNameFormat::FirstLast), team.GetAbbreviation(), player.GetRecord(),
                        ReadCard(*player.GetSeasonStats()), std::vector<TLine>(FSeasonCount)});
  }
  return FPlayers[place->second];
}

}  // namespace bench
