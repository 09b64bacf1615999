#include "league/reports/ScheduleGameEntity.h"

#include "reports/statistics/Formula.h"
#include "storage/teams/Organization.h"
#include "storage/teams/Player.h"

namespace reports {

using statistics::RDataValue;

namespace {

std::string GetMonthAndDay(const storage::RDate& date) {
  return MonthName(date, false) + " " + std::to_string(date.Day);
}

// The three figures are empty for a pitcher who has recorded no out.
RDataValue GetStartsRecord(const RStartsSummary& starts) {
  return starts.Outs > 0 ? statistics::DataValueSetDashedPair(starts.Wins, starts.Losses) : RDataValue("");
}

RDataValue GetStartsInnings(const RStartsSummary& starts) {
  return starts.Outs > 0 ? RDataValue(statistics::Real(1, statistics::GetInnings(starts.Outs))) : RDataValue("");
}

RDataValue GetStartsAverage(const RStartsSummary& starts) {
  constexpr double outsPerGame = 27;
  if (starts.Outs == 0) return RDataValue("");
  return statistics::Real(2, starts.EarnedRuns * outsPerGame / starts.Outs);
}

}  // namespace

std::string GetWeekdayAndDay(const storage::RDate& date) {
  return WeekdayName(date) + ", " + GetMonthAndDay(date);
}

RDataValue tScheduleGameStatsEntity::GetValue(const statistics::TStatDef& def) const {
  using enum statistics::TStatId;
  switch (def.Id) {
    case aidIdentity: return RDataValue("at " + FGame.Home->GetFullName());
    case aidgsrOpponent:
      return FGame.HomeRow ? GetValue({.Id = aidIdentity}) : RDataValue(FGame.Visitors->GetFullName());
    case aidgsrGameType: return RDataValue(FGame.HomeRow || !FGame.TypeOnHomeRowOnly ? GetType() : "");
    case aidgsrStartPitcher: return RDataValue(GetStarterName());
    case aidgsrScheduleData: return RDataValue(FGame.GameOfDay == 2 ? " " : GetMonthAndDay(FGame.Date));
    case aidpWiLo: return GetStartsRecord(FStarter.StarterStats);
    case aidpIP: return GetStartsInnings(FStarter.StarterStats);
    case aidpER9: return GetStartsAverage(FStarter.StarterStats);
    case aidspWiLo: return GetStartsRecord(FStarter.Recent);
    case aidspOP: return GetStartsInnings(FStarter.Recent);
    case aidspER: return GetStartsAverage(FStarter.Recent);
    case aidrpWiLo: return GetStartsRecord(FStarter.Versus);
    case aidrpOP: return GetStartsInnings(FStarter.Versus);
    case aidrpER: return GetStartsAverage(FStarter.Versus);
    default: return {};
  }
}

std::string tScheduleGameStatsEntity::GetType() const {
  if (FGame.Kind == storage::TGameKind::DoubleHeader) return FGame.GameOfDay == 2 ? "(2)" : "(1)";
  return FGame.Kind == storage::TGameKind::Night ? "(N)" : "(D)";
}

std::string tScheduleGameStatsEntity::GetStarterName() const {
  if (!FStarter.Player) return "Not Announced";
  const bool isLeft = FStarter.Player->GetRecord().Throws == storage::THand::Left;
  return FStarter.Player->GetName(storage::TNameFormat::Last) + (isLeft ? " (L)" : " (R)");
}

}  // namespace reports
