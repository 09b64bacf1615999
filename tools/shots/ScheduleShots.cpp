#include "league/app/schedules/DlgGenerateSchedule.h"
#include "league/app/schedules/DlgHighlights.h"
#include "league/app/schedules/DlgImportSchedule.h"
#include "league/app/schedules/DlgRainOuts.h"
#include "league/app/schedules/DlgScheduleGames.h"
#include "league/app/schedules/DlgScheduleOptions.h"
#include "league/reports/ScheduleReports.h"
#include "league/reports/ScheduledBoxscore.h"
#include "league/reports/StarterReports.h"
#include "reports/ReportInjuries.h"
#include "reports/ui/DisplayReport.h"
#include "tests/league/app/SampleLeague.h"
#include "tools/shots/Shots.h"

namespace {

using namespace league;
using namespace reports;
using storage::TSchedule;

// After that many days, with the longest name for the first team.
template <class TMake>
TShot::TCreate After(int days, TMake make) {
  return [=] {
    const auto sample = std::make_shared<TSampleLeague>(days, storage::TInjuryRules::AllInjuries);
    sample->GetTeam().SetNames("Thunderbirds", "Wilhelmina Harbor Heights", "WWHH");
    std::unique_ptr<QWidget> window = make(sample->GetSchedule());
    KeepWith(*window, sample);
    return window;
  };
}

template <class TMake>
TShot::TCreate ReportAfter(int days, TMake make) {
  return After(days, [=](TSchedule& schedule) {
    const auto printer = std::make_shared<TReportPrinter>();
    auto form = std::make_unique<TDisplayReportForm>([&schedule, make] { return make(schedule); }, *printer,
                                                     TDisplayReportForm::ROptions{});
    KeepWith(*form, printer);
    form->OpenAt(nullptr);
    return form;
  });
}

storage::TTeam& First(const TSchedule& schedule) {
  return *schedule.GetOrganization().GetTeams().front();
}

// The first team's next day with a game.
int FindGame(const TSchedule& schedule, int day) {
  while (!schedule.GetTeamGame(First(schedule).GetId(), day)) ++day;
  return day;
}

// The first is a doubleheader, of which one game has its new date.
season::RPostponedGame RainOut(TSchedule& schedule) {
  const storage::TComponentId team = First(schedule).GetId();
  schedule.SetGameKind(team, FindGame(schedule, 0), storage::TGameKind::DoubleHeader);
  for (const int day : {0, 9, 20})
    schedule.SetGameState(team, FindGame(schedule, day), 1, storage::TGameStatus::RainOut);
  const season::RPostponedGame game = season::GetPostponedGames(schedule).front();
  ScheduleGame(schedule, game, GetMakeUpDates(schedule, game).back());
  return season::GetPostponedGames(schedule).at(1);
}

season::RHighlightSearch SearchAll(const TSchedule& schedule) {
  season::RHighlightSearch search{.Kinds = ~0u};
  for (const auto& team : schedule.GetOrganization().GetTeams()) search.Teams.insert(team->GetId());
  return search;
}

const TShot Options("schedule-options", [] {
  return std::make_unique<TDlgSetScheduleOptions>(storage::RSeasonSettings{.StartDate = storage::GetToday()});
});
const TShot Generate("generate-schedule", After(0, [](TSchedule& s) {
                       return std::make_unique<TGenerateScheduleDialog>(
                           s, season::RGenerateOptions{.AllStarBreakDays = 3});
                     }));
const TShot GenerateMost("generate-schedule-most-rows", After(0, [](TSchedule& s) {
                           for (int i = 0; i < 4; ++i) {
                             storage::TOrganization& league = s.GetOrganization();
                             league.AddDivision(&league.AddConference("Wilhelmina Harbor Heights League"),
                                                "Northwestern");
                           }
                           return std::make_unique<TGenerateScheduleDialog>(s, season::RGenerateOptions());
                         }));
const TShot Week("schedule-games", After(0, [](TSchedule& s) {
                   season::RScheduleWeek week = season::GetScheduleWeek(s, First(s).GetId(), s.GetSeasonLength());
                   week.DayKind[1] = season::TDayKind::Doubleheader;
                   week.Visitor = s.GetOrganization().GetTeams()[1]->GetId();
                   return std::make_unique<TScheduleGameDialog>(s, week);
                 }));
const TShot EmptyWeek("schedule-games-empty", After(0, [](TSchedule& s) {
                        return std::make_unique<TScheduleGameDialog>(
                            s, season::RScheduleWeek{.Home = First(s).GetId(), .DayEnabled = {true, false, true}});
                      }));
const TShot RainDate("reschedule-game",
                     After(0, [](TSchedule& s) { return std::make_unique<TRainDateDialog>(s, RainOut(s)); }));
const TShot AllRain("reschedule-games", After(0, [](TSchedule& s) {
                      RainOut(s);
                      return std::make_unique<TAllRainDialog>(s);
                    }));
const TShot Import("import-schedule", After(0, [](TSchedule& s) {
                     const std::filesystem::path file = s.GetOrganization().GetFolder() / "Season 2025.csv";
                     season::ExportCSVSchedule(file, s);
                     s.GetOrganization().GetTeams()[2]->SetNames("Otters", "Elsewhere", "ELS");
                     auto dialog = std::make_unique<TImportScheduleDialog>(s, file.parent_path());
                     dialog->ChooseFile(file);
                     return dialog;
                   }));
const TShot EmptyImport("import-schedule-empty", After(0, [](TSchedule& s) {
                          return std::make_unique<TImportScheduleDialog>(s, s.GetOrganization().GetFolder());
                        }));

const TShot Highlights("highlights-options", [] {
  static const season::RHighlightOptions options;
  return std::make_unique<THighLightsDlg>(options);
});
const TShot Search("highlights-search", After(0, [](TSchedule& s) {
                     auto dialog = std::make_unique<THLSearchDlg>(s, season::RHighlightSearch{.Kinds = 3});
                     dialog->SetCutoffs(season::UsualCutoffs);
                     return dialog;
                   }));
const auto MakeResults = [](TSchedule& s) { return std::make_unique<THLSearchResultsDlg>(s, SearchAll(s)); };
const TShot Results("highlights-results", After(8, MakeResults));
const TShot NoResults("highlights-results-empty", After(0, MakeResults));

const TShot Newspaper("newspaper-boxscore", ReportAfter(20, [](TSchedule& s) {
                        return MakeScheduledBoxscore(s, First(s).GetId(), FindGame(s, 16), 1,
                                                     TBoxscoreStyle::Newspaper);
                      }));
const TShot Summary("schedule-summary",
                    ReportAfter(0, [](TSchedule& s) { return tScheduleSummaryReport(s.GetOrganization()); }));
const TShot DayByDay("day-by-day", ReportAfter(0, [](TSchedule& s) { return tDayByDayReport(s, nullptr, 0, 9); }));
const TShot TeamSchedule("team-schedule",
                         ReportAfter(0, [](TSchedule& s) { return tDayByDayReport(s, &First(s), 0, 30); }));
const auto MakeGameStarters = [](TSchedule& s) {
  return tStartingPitcherReport(s, First(s).GetId(), FindGame(s, s.GetCurrentDay()), 1, {});
};
const auto MakeDayStarters = [](TSchedule& s) { return tAllStartersReport(s, FindGame(s, s.GetCurrentDay()), {}); };
const TShot GameStarters("game-starters", ReportAfter(45, MakeGameStarters));
const TShot FirstGameStarters("game-starters-empty", ReportAfter(0, MakeGameStarters));
const TShot DayStarters("day-starters", ReportAfter(45, MakeDayStarters));
const TShot FirstDayStarters("day-starters-empty", ReportAfter(0, MakeDayStarters));
const auto MakeInjured = [](TSchedule& s) { return tInjuriesReport(s.GetOrganization()); };
const TShot Injured("injured-players", ReportAfter(12, MakeInjured));
const TShot NobodyInjured("injured-players-empty", ReportAfter(0, MakeInjured));
const TShot InjuredToDate("injured-to-date", ReportAfter(12, [](TSchedule& s) {
                            return tYTDInjuriesReport(s.GetOrganization(), GetInjuries(s.GetOrganization()),
                                                      {statistics::TStatId::colInjuryTeam, false});
                          }));

}  // namespace
