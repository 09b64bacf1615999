#include "league/app/commands/UnscheduledCommands.h"

#include "desktop/MessageBoxes.h"
#include "league/app/commands/OrganizationCommands.h"
#include "league/app/unscheduled/DlgLoadGames.h"
#include "league/app/unscheduled/PlaceGames.h"
#include "league/app/window/CommandContext.h"
#include "reports/ReportBoxscore.h"

namespace league {

namespace {

using TSelectedGames = std::vector<storage::TUnscheduledGameListElement>;

// Asks, and then places at most so many of the selected games. Games that were placed are saved, even when a later one
// is refused.
void PlaceSelected(TCommandContext& context, std::size_t most, decltype(AddUnscheduledGames) place) {
  TSelectedGames games = context.Unscheduled.GetGames().GetSelectedGames();
  games.resize(std::min(games.size(), most));
  const storage::RGameReport& first = games.at(0).Report;
  const storage::TOrganization& organization = context.GetOrganization();
  TLoadGameDialog dialog(organization.FindTeam(first.HomeTeam), organization.FindTeam(first.VisitingTeam),
                         static_cast<int>(games.size()), &context.Window);
  if (dialog.exec() != QDialog::Accepted || !SaveFirst(context)) return;

  season::TLeagueState& state = context.Program.State;
  season::TGameResults results = state.GetResults();
  try {
    place(context.GetSchedule(), results, games, context.GetFocusDay());
  } catch (const std::exception&) {
    state.Save();
    throw;
  }
  state.Save();
}

}  // namespace

void OptionsShowUnscheduledGamesClick(TCommandContext& context) {
  context.Unscheduled.setHidden(!context.Unscheduled.isHidden());
}

void ShowFreeDay(TCommandContext& context, int day) {
  const TSelectedGames games = context.Unscheduled.GetGames().GetSelectedGames();
  const TCalendar& calendar = context.Calendar.GetCalendar();
  int row = calendar.GetFocusRow();
  if (!games.empty()) {
    const int home = calendar.GetTeamRow(games.front().Report.HomeTeam);
    const int upper = std::min(home, calendar.GetTeamRow(games.front().Report.VisitingTeam));
    if (upper >= 0) context.Calendar.VScrollToRow(upper);
    if (home >= 0) row = home;
  }
  context.Calendar.Change([day](TCalendar& shown) { shown.HScrollDayLeft(day); });
  context.Calendar.MoveFocus(row, day);
}

void ScheduleAddUnschedGamesClick(TCommandContext& context) {
  ShowFreeDay(context, context.GetFocusDay());
  const int freeDays = context.Unscheduled.GetGames().FindDates(context.GetFocusDay());
  PlaceSelected(context, static_cast<std::size_t>(freeDays), AddUnscheduledGames);
}

void ScheduleAssignUnschedGamesClick(TCommandContext& context) {
  const storage::RGameReport teams = context.Unscheduled.GetGames().GetSelectedGames().front().Report;
  PlaceSelected(context, FindOpenGames(context.GetSchedule(), teams, context.GetFocusDay()).size(),
                AssignUnscheduledGames);
}

void ScheduleDeleteUnschedGamesClick(TCommandContext& context) {
  std::vector<std::string> files;
  for (const auto& game : context.Unscheduled.GetGames().GetSelectedGames()) files.push_back(game.File);
  const QString question = QObject::tr(
      "The selected unscheduled games will be deleted.  All data will be lost !\nDo you wish them deleted?");
  const QString count = QObject::tr("Games: %1").arg(files.size());
  if (desktop::AskBeforeLoss(&context.Window, QObject::tr("Confirm"), question + "\n\n" + count)) {
    context.GetOrganization().GetFiles().RemoveNow(files);
  }
}

void ReportsUnscheduledBoxscoreClick(TCommandContext& context) {
  const storage::TUnscheduledGameListElement game = context.Unscheduled.GetGames().GetSelectedGames().front();
  const auto boxscore = LoadUnscheduledGame(context.GetOrganization(), game.File);
  if (!boxscore) throw std::runtime_error(game.File + " is no longer there.");
  context.Reports.OpenReport(TReportKind::Boxscore, [boxscore, game] {
    return reports::TReportBoxscore(*boxscore, {.Result = game.Report.Result});
  });
}

}  // namespace league
