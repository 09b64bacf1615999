#include <benchmark/benchmark.h>
#include <climits>

#include "desktop/Desktop.h"
#include "desktop/MessageBoxes.h"
#include "league/app/schedules/DlgHighlights.h"
#include "league/reports/ScheduleReports.h"
#include "league/reports/ScheduledBoxscore.h"
#include "league/reports/StarterReports.h"
#include "league/season/results/GameResults.h"
#include "league/season/schedules/ScheduleGenerator.h"
#include "reports/ReportInjuries.h"
#include "reports/ReportStandings.h"
#include "reports/ReportTeamAIMStatus.h"
#include "reports/ui/DisplayReport.h"
#include "tests/midseason/Season.h"

// The league program's reports at the end of a season with all injuries. Goal: 300 ms until each is painted, and 2 s
// for Update All.
namespace {

void Measure(const char* name, const std::function<void()>& act) {
  const auto run = [act](benchmark::State& state) {
    for (auto _ : state) act();
  };
  benchmark::RegisterBenchmark(name, run)->Unit(benchmark::kMillisecond)->Iterations(3);
}

void MeasureReport(const char* name, const reports::TDisplayReportForm::TCreateReport& create) {
  Measure(name, [create] {
    reports::TReportPrinter printer;
    reports::TDisplayReportForm form(create, printer, {});
    form.OpenAt(nullptr);
    form.grab();  // paints it
  });
}

}  // namespace

int main(int argc, char** argv) {
  using namespace reports;
  setenv("QT_QPA_PLATFORM", "offscreen", 1);
  benchmark::Initialize(&argc, argv);
  const auto desktop = desktop::StartDesktop(platform::TProgram::League, argc, argv);
  const midseason::TSeason played(INT_MAX, storage::TInjuryRules::AllInjuries);
  storage::TOrganization& league = played.GetOrganization();
  storage::TSchedule& schedule = league.GetSchedule();
  const int last = schedule.GetSeasonLength() - 1;
  const storage::TComponentId home = schedule.GetGames(last).front()->Home.Team;
  const storage::TTeam& team = *league.FindTeam(home);
  platform::TRandom random(1);
  season::BuildSchedule({.DivisionGames = {2, 2, 2, 2}}, schedule, random);  // so that somebody is going to start

  for (const auto& [name, style] :
       {std::pair("Boxscore", TBoxscoreStyle::Standard), {"Newspaper", TBoxscoreStyle::Newspaper}}) {
    MeasureReport(name, [&, style = style] { return MakeScheduledBoxscore(schedule, home, last, 1, style); });
  }
  MeasureReport("Summary", [&] { return tScheduleSummaryReport(league); });
  MeasureReport("DayByDay", [&] { return tDayByDayReport(schedule, nullptr, 0, last); });
  MeasureReport("TeamSchedule", [&] { return tDayByDayReport(schedule, &team, 0, last); });
  MeasureReport("Standings", [&] { return TReportStandings(league, last); });
  MeasureReport("GameStarters", [&] { return tStartingPitcherReport(schedule, home, last + 1, 1, {}); });
  MeasureReport("DayStarters", [&] { return tAllStartersReport(schedule, last + 1, {}); });
  MeasureReport("TeamStatus", [&] { return TReportTeamAIMStatus(team); });
  MeasureReport("Injured", [&] { return tInjuriesReport(league); });
  MeasureReport("InjuredToDate", [&] { return tYTDInjuriesReport(league, GetInjuries(league)); });
  Measure("Search", [&] {
    season::RHighlightSearch search{.Kinds = ~0u};
    for (const auto& each : league.GetTeams()) search.Teams.insert(each->GetId());
    league::THLSearchResultsDlg dialog(schedule, search);
    dialog.show();
    dialog.grab();
  });
  Measure("UpdateAll", [&] {
    desktop::TMessageBoxes notices;
    season::THighlightCutoffs cutoffs = season::UsualCutoffs;
    cutoffs[GetHighlightIndex(season::THighlight::BatterHits)] = random.Draw(5);
    season::TGameResults(schedule, cutoffs, random, notices).RecomputeHighlights();
    SaveDataDisk(league.GetDataDisk());
  });
  benchmark::RunSpecifiedBenchmarks();
}
