#include "league/app/players/PlayerStatusTexts.h"

#include "desktop/Text.h"
#include "reports/statistics/entities/PlayerCondition.h"

namespace league {

namespace {

// In the words of the reports.
QString GetConditionWord(statistics::TStatId column, const storage::RConditionRecord& condition) {
  const auto value = statistics::GetConditionText(column, {.Today = &condition});
  return value ? desktop::ToQString(value->GetText()) : QString();
}

}  // namespace

bool HasReadiness(const storage::RSeasonSettings& settings) {
  return settings.PitcherDurability != storage::TPitcherDurability::Century19;
}

bool HasBattersFaced(const storage::RSeasonSettings& settings) {
  return settings.EnforceBattersFaced && settings.SeasonSegment == storage::TSeasonSegment::RegularSeason;
}

QString GetRoleName(storage::TUsageRole role) {
  return GetConditionWord(statistics::TStatId::colRole, {.UsageRole = role});
}

QStringList GetStatusHeadings() {
  return {"Player", "Role", "PR", "SF", "MaxRR", "RR", "MaxBF", "Status", "Days", "Fatigue", "DOR"};
}

QStringList GetStatusTexts(const tPlyrListElement& player, const storage::RSeasonSettings& settings) {
  using enum TStatusColumn;
  constexpr int NeverPlayed = 32767;
  QStringList texts(GetStatusHeadings().size());
  const auto at = [&texts](TStatusColumn column) -> QString& { return texts[static_cast<int>(column)]; };
  at(Name) =
      desktop::ToQString(player.Player->GetName(storage::TNameFormat::LastFirst)) + (player.IsModified ? " *" : "");
  if (!player.HasRecord()) {
    at(Status) = "N/A";
    return texts;
  }

  storage::TPlayerAPMStatus status = player.Status;
  const bool isCurrent = status.Kind == storage::TAimRecordKind::Current;
  at(Role) = GetRoleName(status.UsageRole);
  if (player.IsPitcher()) {
    at(MaxReadiness) = HasReadiness(settings) ? QString::number(status.BattersLimit) : "-";
    if (isCurrent) at(Readiness) = HasReadiness(settings) ? QString::number(status.Readiness) : "-";
    if (HasBattersFaced(settings)) at(MaxBatters) = QString::number(status.Allowance);
  } else {
    at(PlayRating) = QString::number(status.ExpectedUsage);
    at(SeasonFactor) = QString::number(status.PlayingTime);
  }

  if (player.GetDaysLeft() > 0) {  // the record keeps what is over
    at(Status) = GetConditionWord(statistics::TStatId::colInjuryStatus, {.Restriction = status.Restriction});
    at(Days) = QString::number(player.GetDaysLeft());
  } else if (isCurrent) {
    const storage::RConditionRecord condition = APMBuildGameStatus(status, *player.Player, player.When, settings);
    at(Fatigue) = GetConditionWord(statistics::TStatId::colFatigue, condition);
    at(Rest) = condition.DaysOfRest == NeverPlayed ? "-" : QString::number(condition.DaysOfRest);
  }
  return texts;
}

}  // namespace league
