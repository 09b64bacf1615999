#include "league/app/commands/HighlightCommands.h"

#include "desktop/WaitCursor.h"
#include "league/app/commands/OrganizationCommands.h"
#include "league/app/commands/ReportCommands.h"
#include "league/app/dialogs/DialogParts.h"
#include "league/app/schedules/DlgHighlights.h"
#include "league/app/window/CommandContext.h"
#include "platform/Processes.h"
#include "storage/season/BoxscoreFiles.h"

namespace league {

namespace {

void StoreHighlightOptions(TCommandContext& context, const season::RHighlightOptions& options) {
  context.Program.Highlights = options;
  context.ApplyOptions();
}

void UpdateAllHighlights(TCommandContext& context, THighLightsDlg& dialog) {
  season::TLeagueState& state = context.Program.State;
  const auto tell = [&](const char* caption, const char* text) {
    QMessageBox::information(&dialog, QObject::tr(caption), QObject::tr(text));
  };
  if (!state.GetOrganization()) {
    return tell("Error", "There is no valid organization to update. Options may be changed and saved only.");
  }
  if (IsRunning(platform::TProgram::Game)) {
    return tell("Error",
                "Updating the boxscores cannot be done while Baseball is active. Please close Stavenhold first.");
  }
  const QString mayTakeAWhile =
      QObject::tr("Depending on the number of teams and how many games have been played, this may take awhile.");
  if (QMessageBox::warning(&dialog, QObject::tr("Warning"), mayTakeAWhile, QMessageBox::Ok | QMessageBox::Cancel) !=
          QMessageBox::Ok ||
      !SaveFirst(context)) {
    return;
  }
  StoreHighlightOptions(context, dialog.GetOptions());
  if (context.GetOrganization().GetFiles().Find(storage::StandardBoxscores).empty()) {
    return tell("Update Error", "Schedule does not have any boxscores. Operation Cancelled.");
  }
  {
    const desktop::TWaitCursor wait;
    const bool isWhole = state.GetResults().RecomputeHighlights();
    if (!state.Save() || !isWhole) return;
  }
  tell("Processing Completed",
       "All completed schedule games have been updated with the Highlights Options cutoff values.");
}

void EditHighlightOptions(TCommandContext& context, QWidget& parent) {
  THighLightsDlg dialog(context.Program.Highlights, &parent);
  QObject::connect(&dialog, &THighLightsDlg::UpdateAllRequested, &dialog, [&] {
    TryOrTell(dialog, QObject::tr("Update Error"), [&] { UpdateAllHighlights(context, dialog); });
  });
  if (dialog.exec() == QDialog::Accepted) StoreHighlightOptions(context, dialog.GetOptions());
}

// True: the user wants a new search.
bool ShowHighlightGames(TCommandContext& context) {
  THLSearchResultsDlg dialog(context.GetSchedule(), context.Program.HighlightSearch, &context.Window);
  const auto showBoxscore = [&](storage::TComponentId home, int day, int gameOfDay) {
    TryOrTell(dialog, QObject::tr("The boxscore can't be shown."), [&] {
      if (HVScheduleBoxscore(context, home, day, gameOfDay, reports::TBoxscoreStyle::Standard)) return;
      QMessageBox::information(&dialog, QObject::tr("Error"), QObject::tr("No boxscore found for this game."));
    });
  };
  QObject::connect(&dialog, &THLSearchResultsDlg::BoxscoreRequested, &dialog, showBoxscore);
  return dialog.exec() == QDialog::Accepted;
}

}  // namespace

void ScheduleHighlightsOptionsClick(TCommandContext& context) {
  EditHighlightOptions(context, context.Window);
}

void ScheduleHighlightsSearchClick(TCommandContext& context) {
  TLeagueProgram& program = context.Program;
  THLSearchDlg dialog(context.GetSchedule(), program.HighlightSearch, &context.Window);
  dialog.SetCutoffs(program.Highlights.Cutoffs);
  QObject::connect(&dialog, &THLSearchDlg::OptionsRequested, &dialog, [&] {
    EditHighlightOptions(context, dialog);
    dialog.SetCutoffs(program.Highlights.Cutoffs);
  });
  while (dialog.exec() == QDialog::Accepted) {
    program.HighlightSearch = dialog.GetSearch();
    if (!ShowHighlightGames(context)) return;
  }
}

}  // namespace league
