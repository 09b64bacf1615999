#include <limits>
#include <stdexcept>

#include "engine/game/Engine.h"
#include "storage/season/Boxscore.h"

namespace engine {

using storage::RGameResult;
using storage::TSide;

namespace {

// A value that a result has no room for is an error, never another number.
template <class TNumber>
void Store(TNumber& field, int value) {
  if (value > std::numeric_limits<TNumber>::max())
    throw std::range_error("This game has grown too long for its boxscore, and has no result. Play it again.");
  field = static_cast<TNumber>(value);
}

storage::TPlayerId GetId(const TLineupCard& card, TRosterIndex index) {
  const storage::TPlayer* player = card.GetPlayer(index);
  return player ? player->GetId() : storage::TPlayerId::None;
}

RGameResult::RSideResult GetSideResult(const TLineupCardForGame& card) {
  RGameResult::RSideResult side;
  const storage::RTeamTotals& totals = card.GetTeamStats().Totals;
  Store(side.Runs, totals.Runs);
  Store(side.Hits, totals.Hits);
  Store(side.Errors, totals.Errors);

  const TRosterIndex starter = card.GetPitchers().Starting;
  const storage::TPlayerStats* stats = card.GetPlayerStats(starter);
  if (!stats) return side;
  const storage::RPlayerGameRecord& record = stats->Now.Record;
  side.Starter = GetId(card, starter);
  side.Outs = record.OutsPitched;
  Store(side.HitsAllowed, storage::Sum(record.HitsAllowed));
  side.RunsAllowed = record.RunsAllowed;
  side.EarnedRuns = record.EarnedRuns;
  side.Walks = record.WalksAllowed;
  side.Strikeouts = record.StrikeoutsPitched;
  return side;
}

}  // namespace

RGameResult TBaseballEngine::GetGameResult() const {
  RGameResult result;
  result.Status = GetGameStatus();
  Store(result.Kind, FIdentity.Kind);
  Store(result.Number, FIdentity.Number);
  Store(result.Inning, FInning);
  result.BattingSide = FBattingSide;
  for (const TSide side : {TSide::Visitors, TSide::Home}) result.Of(side) = GetSideResult(GetLineupCard(side));

  if (const int homeLead = GetRunLead(TSide::Home); homeLead != 0) {
    const TLineupCardForGame& winner = GetLineupCard(homeLead > 0 ? TSide::Home : TSide::Visitors);
    const TLineupCardForGame& loser = GetLineupCard(storage::Other(winner.GetSide()));
    result.WinningPitcher = GetId(winner, winner.GetPitchers().WinCandidate);
    result.SavePitcher = GetId(winner, winner.GetPitchers().Save);
    result.LosingPitcher = GetId(loser, loser.GetPitchers().LossCandidate);
  }

  const bool isOver = storage::IsFinal(result.Status);
  result.StartDate = FStartDate;
  result.StartTime = FStartTime;
  result.EndDate = isOver ? FEndDate : storage::GetToday();
  result.EndTime = isOver ? FEndTime : storage::GetTimeNow();
  return result;
}

storage::TTeamBoxscore TLineupCardForGame::CreateTeamBoxscore() const {
  storage::TTeamBoxscore boxscore{.Stats = FTeamStats};
  if (FTeam) {
    boxscore.Key = storage::GetTeamKey(*FTeam);
    boxscore.Team = FTeam->GetRecord();
  }
  for (int i = 0; i < GetPlayerCount(); ++i) {
    const auto index = static_cast<TRosterIndex>(i);
    auto& player = boxscore.Players.emplace_back();
    auto& status = boxscore.Statuses.emplace_back();
    if (!GetPlayer(index)) continue;
    player = *GetPlayer(index);
    status = *GetStatus(index);
  }
  return boxscore;
}

storage::TBoxscore TBaseballEngine::CreateBoxscore() const {
  return {GetGameStatus(),
          FRules,
          FInnings,
          FBattingSide,
          GetLineupCard(TSide::Visitors).CreateTeamBoxscore(),
          GetLineupCard(TSide::Home).CreateTeamBoxscore()};
}

}  // namespace engine
