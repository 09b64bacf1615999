#include "reports/ReportStandings.h"

#include "reports/ComponentReports.h"
#include "reports/statistics/entities/ReportEntityStandings.h"
#include "storage/season/Schedule.h"
#include "storage/teams/Organization.h"

namespace reports {

using enum statistics::TStatId;
using statistics::TOrganizationStandings;
using statistics::TStanding;
using statistics::TStatDef;
using statistics::TStatId;
using storage::TBBComponent;

namespace {

// The last day on which a game was finished.
int FindLastPlayedDay(const storage::TSchedule& schedule) {
  for (int day = schedule.GetSeasonLength(); day > 0; --day) {
    for (const storage::TGame* game : schedule.GetGames(day))
      if (IsFinal(game->GetGameState(1)) || IsFinal(game->GetGameState(2))) return day;
  }
  return 0;
}

int GetReportDay(const storage::TSchedule& schedule, std::optional<int> day) {
  if (day) return *day;
  return schedule.GetSeasonSettings().LeaguePlay ? FindLastPlayedDay(schedule) : schedule.GetCurrentDay();
}

class TStandingsBuilder {
public:
  TStandingsBuilder(TReportShell& report, const TBBComponent& component, std::optional<int> day)
      : FReport(report),
        FComponent(component),
        FSchedule(component.GetOrganization().GetSchedule()),
        FDay(GetReportDay(FSchedule, day)),
        FStandings(component.GetOrganization(), day) {}

  void Build() {
    constexpr double late = 0.75;  // of the season: from then on magic numbers mean something
    const storage::RSeasonSettings& settings = FSchedule.GetSeasonSettings();
    const int length = FSchedule.GetSeasonLength();
    const bool isRegular = settings.SeasonSegment == storage::TSeasonSegment::RegularSeason;
    const bool isRace = isRegular && FDay < length;
    const double share = length > 0 ? static_cast<double>(FDay) / length : 0;

    FReport.SetTitle(GetCaption(FComponent) + " - Standings on " + MonthDayYearText(FSchedule.GetDate(FDay), true));
    AddTables(FStandings.ByWinLossPercent(), [&](TEntyMajorLine& table, const TBBComponent* league) {
      AddColumns(table, {aidstnWins, aidstnLosses, aidstnPercent, aidstnGamesBehindText});
      if (isRace && share >= late) AddColumns(table, {aidstnMagicNumberText});
      AddColumns(table,
                 {aidstnCurrentSteak, aidstnLast10WL, aidstnHomeWL, aidstnAwayWL, aidstnOneRunWL, aidstnExtraInnWL});
      AddDivisions(table, league);
    });

    if (!settings.WildCardTeams || !isRegular || length >= 2 * FDay) return;
    FReport.AddGap();
    TTitleLine heading = MakeBanner("Wild-Card Standings", Blue);
    heading.PageBreak = TPageBreak::Group;
    FReport.Add(std::move(heading));
    AddTables(FStandings.ByWildcard(), [&](TEntyMajorLine& table, const TBBComponent*) {
      AddColumns(table, {aidstnWins, aidstnLosses, aidstnPercent, aidstnWildcardGamesBehindText});
      if (isRace && share > late) AddColumns(table, {aidstnWildCardMagicNumberText});
    });
  }

private:
  template <class TAddColumns>
  void AddTables(const TOrganizationStandings::TRows& standings, TAddColumns addFigures) {
    bool isFirst = true;
    for (const TBBComponent* league : GetTables(FComponent.GetOrganization())) {
      TEntyMajorLine table;
      table.AddColumn({.Id = aidIdentity}, {.Text = " ", .TextColor = Ink, .Width = WidthByPlace});
      addFigures(table, league);
      table.AddHeadings();
      for (const TStanding* standing : standings) {
        const TBBComponent& component = *standing->Component;
        if (!LiesIn(component, &FComponent) || !LiesIn(component, league)) continue;
        table.AddRow(statistics::TReportEntityStandings(*standing, {{FSchedule, FDay}}), GetStandingsFormat(component));
      }
      if (table.GetRows().size() == 1) continue;  // the component is of another league
      if (!isFirst) FReport.AddGap();
      isFirst = false;
      FReport.Add(std::move(table));
    }
  }

  static void AddColumn(TEntyMajorLine& table, const TStatDef& def, std::string heading = "") {
    table.AddColumn(def, {.Text = std::move(heading),
                          .HAlign = THAlign::Right,
                          .TextColor = Blue,
                          .Width = WidthByPlace,
                          .Suppress = true});
  }
  static void AddColumns(TEntyMajorLine& table, std::initializer_list<TStatId> statistics) {
    for (const TStatId id : statistics) AddColumn(table, {.Id = id});
  }

  // The records against each division.
  void AddDivisions(TEntyMajorLine& table, const TBBComponent* league) const {
    for (const auto& division : FComponent.GetOrganization().GetDivisions()) {
      if (league && !league->Contains(*division)) continue;
      AddColumn(table, {.Id = aidstnVsDiviNumberWL, .Param = ToInt(division->GetId())},
                division->GetLongAbbreviation());
    }
  }

  TReportShell& FReport;
  const TBBComponent& FComponent;
  const storage::TSchedule& FSchedule;
  const int FDay;
  const TOrganizationStandings FStandings;
};

}  // namespace

TReportStandings::TReportStandings(const TBBComponent& component, std::optional<int> day) {
  TStandingsBuilder(*this, component, day).Build();
}

}  // namespace reports
