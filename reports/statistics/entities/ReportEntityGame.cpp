#include "reports/statistics/entities/ReportEntityGame.h"

#include "reports/statistics/entities/GameScore.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"
#include "storage/season/Boxscore.h"
#include "storage/season/ScheduledGame.h"
#include "storage/teams/DataDisk.h"

namespace statistics {

using enum TStatId;
using storage::RGameResult;
using storage::TGameKind;
using storage::TGameStatus;
using storage::TSide;

namespace {

RDataValue GetShortKind(const RGameResult& result) {
  switch (static_cast<TGameKind>(result.Kind)) {
    case TGameKind::Night: return RDataValue(" (N)");
    case TGameKind::DoubleHeader: return RDataValue(result.Number == 2 ? " (2)" : " (1)");
    default: return {};
  }
}

RDataValue GetLongKind(const RGameResult& result) {
  switch (static_cast<TGameKind>(result.Kind)) {
    case TGameKind::Day: return RDataValue("Day Game");
    case TGameKind::Night: return RDataValue("Night Game");
    case TGameKind::DoubleHeader:
      return RDataValue(result.Number == 2 ? "2nd Game of DoubleHeader" : "1st Game of DoubleHeader");
    default: return {};
  }
}

RDataValue GetStatusText(TGameStatus status) {
  switch (status) {
    case TGameStatus::Final: return RDataValue("Regulation Game");
    case TGameStatus::Tie: return RDataValue("Non-Regulation, Suspended with Score Tied");
    case TGameStatus::Called: return RDataValue("Regulation Game, Shortened by Rain");
    case TGameStatus::Forfeit: return RDataValue("Regulation Game, Forfeited");
    case TGameStatus::RainOut: return RDataValue("Non-Regulation, Rain Out");
    case TGameStatus::EarlyForfeit: return RDataValue("Non-Regulation, Decisive by Forfeit");
    default: return {};
  }
}

RDataValue GetElapsedTime(const RGameResult& result) {
  return RDataValue(ElapsedTimeText(result.StartDate, result.StartTime, result.EndDate, result.EndTime));
}

}  // namespace

RDataValue TReportEntityGameSummary::GetValue(const TStatDef& def) const {
  if (def.Id == colBlank) return RDataValue("", TValueStatus::None);
  if (def.Id == aidIdentity) return FGame.Component ? RDataValue(FGame.Component->GetFullName()) : RDataValue();
  if (!FGame.Result) return {};
  switch (def.Id) {
    case aidgsrGameNumber: return Whole(FGame.Result->Number + FGame.GamesBefore);
    case aidgsrGameType: return GetShortKind(*FGame.Result);
    case aidgsrScheduleData: return RDataValue(LongDateText(FGame.Date, false));
    case aidgsrElapsedTime: return GetElapsedTime(*FGame.Result);
    case aidgsrLongGameType: return GetLongKind(*FGame.Result);
    case aidgsrGameStatus: return GetStatusText(FGame.Result->Status);
    default: return FGame.Side != TSide::None ? GetSideValue(def.Id) : RDataValue();
  }
}

RDataValue TReportEntityGameSummary::GetSideValue(TStatId id) const {
  constexpr int usualInnings = 9;
  const RGameResult& result = *FGame.Result;
  const RGameResult::RSideResult& side = result.Of(FGame.Side);
  const bool isVisitors = FGame.Side == TSide::Visitors;
  switch (id) {
    case aidgsrRuns: return Whole(side.Runs);
    case aidgsrHits: return Whole(side.Hits);
    case aidgsrErrors: return Whole(side.Errors);
    case aidgsrInning: return isVisitors && result.Inning != usualInnings ? Whole(result.Inning) : RNumber();
    case aidgsrStartPitcher: return GetPlayerName(side.Starter, "Not Recorded");
    case aidgsrWLPitcher: return GetDecision();
    case aidgsrSavePitcher:
      return side.Runs > result.Of(Other(FGame.Side)).Runs ? GetPlayerName(result.SavePitcher, "None") : RDataValue();
    case aidgsrDateTime:
      if (!isVisitors) return GetElapsedTime(result);
      return RDataValue(DateTextSlashYYYY(FGame.Date).append(GetShortKind(result).GetText()));
    case aidgsrGameScore:
      return Whole(GetGameScore({.Outs = side.Outs,
                                 .Strikeouts = side.Strikeouts,
                                 .Walks = side.Walks,
                                 .Hits = side.HitsAllowed,
                                 .Runs = side.RunsAllowed,
                                 .EarnedRuns = side.EarnedRuns}));
    default: return {};
  }
}

// Nobody wins a tie.
RDataValue TReportEntityGameSummary::GetDecision() const {
  const RGameResult& result = *FGame.Result;
  const int lead = result.Of(FGame.Side).Runs - result.Of(Other(FGame.Side)).Runs;
  if (lead == 0) return {};
  RDataValue pitcher = GetPlayerName(lead > 0 ? result.WinningPitcher : result.LosingPitcher, "Not Recorded");
  return pitcher.HasValue() ? RDataValue((lead > 0 ? "W, " : "L, ") + std::string(pitcher.GetText())) : pitcher;
}

RDataValue TReportEntityGameSummary::GetPlayerName(storage::TPlayerId id, const char* missing) const {
  if (!FGame.Component) return {};
  const storage::TPlayer* player = FGame.Component->GetOrganization().GetDataDisk().GetPlayerById(id);
  return RDataValue(player ? GetInitialLast(*player) : missing);
}

RDataValue TReportEntityGameTeam::GetValue(const TStatDef& def) const {
  const storage::TTeamBoxscore& team = FBoxscore.Of(FSide);
  switch (def.Id) {
    case colBlank: return RDataValue("", TValueStatus::None);
    case aidIdentity: return RDataValue(team.GetTeamName());
    case colInningRuns: return RDataValue(GetInningRuns(def.Param));
    case colLineRuns: return Whole(team.Stats.Totals.Runs);
    case colLineHits: return Whole(team.Stats.Totals.Hits);
    case colLineErrors: return Whole(team.Stats.Totals.Errors);
    case colLineLeftOnBase: return Whole(team.Stats.Totals.LeftOnBase);
    case colLineDoublePlays: return Whole(team.Stats.Totals.DoublePlays);
    case colLineTriplePlays: return Whole(team.Stats.Totals.TriplePlays);
    default: return {};
  }
}

// A half inning that hasn't begun is empty, and so is one that goes on without a run.
std::string TReportEntityGameTeam::GetInningRuns(int inning) const {
  const int count = FBoxscore.GetInningCount();
  if (inning < 1 || inning > count) return "";
  const int runs = FBoxscore.Innings[static_cast<std::size_t>(inning - 1)].Of(FSide).Runs;
  if (inning == count) {
    if (FSide == TSide::Home && FBoxscore.LastHalf == TSide::Visitors) return "";
    if (FSide == FBoxscore.LastHalf && runs == 0 && FBoxscore.Status == TGameStatus::InProgress) return "";
  }
  return std::to_string(runs);
}

}  // namespace statistics
