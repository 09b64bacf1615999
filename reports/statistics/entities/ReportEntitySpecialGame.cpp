#include "reports/statistics/entities/ReportEntitySpecialGame.h"

#include "storage/teams/Organization.h"

namespace statistics {

using storage::TSide;

tSpecialGameSummaryStatsEntity::tSpecialGameSummaryStatsEntity(const storage::RGameResult& result, TSide side,
                                                               storage::RDate date, RTeam visitors, RTeam home)
    : TReportEntityGameSummary({&result, date, side, visitors.Component, visitors.GamesBefore}),
      FVisitors(visitors),
      FHome(home) {}

TReportEntityGameSummary tSpecialGameSummaryStatsEntity::GetLine(TSide side) const {
  return TReportEntityGameSummary(
      {GetGame().Result, GetDate(), side, GetTeam(side).Component, GetTeam(side).GamesBefore});
}

RDataValue tSpecialGameSummaryStatsEntity::GetValue(const TStatDef& def) const {
  if (GetGame().Side != TSide::None) return GetValueOf(GetGame().Side, def);
  RDataValue home = GetValueOf(TSide::Home, def);
  if (home.IsText() || def.Id == TStatId::aidgsrTeamID) return home;
  RDataValue visitors = GetValueOf(TSide::Visitors, def);
  const bool isOfOpponents = def.Id >= TStatId::aidgsrOpponentRuns && def.Id <= TStatId::aidgsrOpponentErrors;
  return DataValueCompare(visitors, home, TakeBest != isOfOpponents) < 0 ? visitors : home;
}

RDataValue tSpecialGameSummaryStatsEntity::GetValueOf(TSide side, const TStatDef& def) const {
  const storage::RGameResult& result = *GetGame().Result;
  const storage::RGameResult::RSideResult &own = result.Of(side), &opponents = result.Of(Other(side));
  switch (def.Id) {
    case TStatId::aidgsrInning: return Whole(result.Inning);
    case TStatId::aidgsrWLPitcher:
      return RDataValue(own.Starter == result.WinningPitcher ? "W" : own.Starter == result.LosingPitcher ? "L" : "-");
    case TStatId::aidgsrScheduleData: return RDataValue(DateTextSlashYYYY(GetDate()));
    case TStatId::aidgsrTeamID: return Whole(ToInt(GetTeam(side).Component->GetId()));
    case TStatId::aidgsrStartIP: return RDataValue(std::to_string(own.Outs / 3) + '.' + std::to_string(own.Outs % 3));
    case TStatId::aidgsrStarterRuns: return Whole(own.RunsAllowed);
    case TStatId::aidgsrStarterEarnedRuns: return Whole(own.EarnedRuns);
    case TStatId::aidgsrStarterHits: return Whole(own.HitsAllowed);
    case TStatId::aidgsrStarterBB: return Whole(own.Walks);
    case TStatId::aidgsrStarterSO: return Whole(own.Strikeouts);
    case TStatId::aidgsrOpponent: return GetLine(Other(side)).GetValue({.Id = TStatId::aidIdentity});
    case TStatId::aidgsrOpponentRuns: return Whole(opponents.Runs);
    case TStatId::aidgsrOpponentHits: return Whole(opponents.Hits);
    case TStatId::aidgsrOpponentErrors: return Whole(opponents.Errors);
    default: return GetLine(side).GetValue(def);
  }
}

}  // namespace statistics
