#include "league/app/window/CommandContext.h"

#include <QMenu>

#include "desktop/Fonts.h"
#include "desktop/MessageBoxes.h"
#include "desktop/WindowPlace.h"

namespace league {

storage::TTeam* TCommandContext::GetFocusTeam() const {
  const TCalendar& calendar = Calendar.GetCalendar();
  return calendar.GetRowTeam(calendar.GetFocusRow());
}

const storage::TGame* TCommandContext::GetFocusGame() const {
  const TCalendar& calendar = Calendar.GetCalendar();
  return calendar.GetCellGame(calendar.GetFocusRow(), calendar.GetFocusDay());
}

RCommandSituation TCommandContext::GetSituation() const {
  const TUnscheduledGames& games = Unscheduled.GetGames();
  return {Program.Play, Calendar.GetCalendar(), Calendar.IsFocusVisible(), games.GetSelectedGames(),
          games.FindDates(GetFocusDay()) > 0};
}

std::optional<int> TCommandContext::ChooseOpenGame() const {
  const storage::TGame& game = *GetFocusGame();
  if (game.Kind != storage::TGameKind::DoubleHeader) return 1;
  return IsFinal(game.GetGameState(1)) ? 2 : HVSelectGameOnDay();
}

std::optional<int> TCommandContext::HVSelectGameOnDay(const QString& first, const QString& second) const {
  QMenu menu(&Window);
  menu.setActiveAction(menu.addAction(first));
  menu.addAction(second);
  QAction* chosen = menu.exec(Calendar.GetFocusRect().topRight());
  return chosen ? std::optional(static_cast<int>(menu.actions().indexOf(chosen)) + 1) : std::nullopt;
}

bool TCommandContext::Confirm(const QString& caption, const QString& text, QMessageBox::Icon icon,
                              QMessageBox::StandardButton usual) const {
  QMessageBox box(icon, caption, text, QMessageBox::Ok | QMessageBox::Cancel, &Window);
  box.setDefaultButton(usual);
  return box.exec() == QMessageBox::Ok;
}

bool TCommandContext::MayActAsCommissioner(QWidget& parent, const QString& caption, const QString& reason) const {
  if (GetRole() != season::TLeagueRole::Owner) return true;
  if (!desktop::AskBeforeLoss(&parent, caption, reason + QObject::tr("\n\nAre you the commissioner?"))) return false;
  season::SetIsCommissioner(GetOrganization(), true);
  return true;
}

bool TCommandContext::Ask(const QString& caption, const QString& question) const {
  return QMessageBox::question(&Window, caption, question) == QMessageBox::Yes;
}

void TCommandContext::InitializeDisplay() {
  const storage::TSchedule* schedule = Program.State.GetSchedule();
  Calendar.InitializeDisplay(schedule);
  Unscheduled.setHidden(!schedule || storage::GetUnscheduledGameCount(schedule->GetOrganization()) == 0);
}

void TCommandContext::ApplyOptions() {
  const RScreenOptions& options = Program.Options;
  const QFont font = desktop::ApplyFontDescriptor(options.Font);
  const QFont smallFont = desktop::ApplyFontDescriptor(options.GetSmallFont());
  Calendar.SetFonts(font, smallFont);
  Unscheduled.SetFonts(font, smallFont);
  Calendar.Change([&](TCalendar& calendar) {
    calendar.SetDetailView(options.DetailView);
    calendar.SetMarkedHighlights(Program.Highlights.Selected);
  });
  Program.State.Cutoffs = Program.Highlights.Cutoffs;
  Reports.SetReportFont(font);
  Program.Printer.SetPrinterFontDescriptor(options.PrintFont);
  Program.Printer.SetPrintInColor(options.ColorPrint);
}

void TCommandContext::SaveProfile() {
  storage::TBaseballProfile& profile = Program.Profile;
  profile.Change([&] {
    const std::string_view section = platform::GetProgram(platform::TProgram::League).Section;
    desktop::SaveWindowPlace(Window, profile, section);
    WriteHighlightOptions(profile, section, Program.Highlights);
    WriteScreenOptions(profile, Program.Options);
    if (Program.State.GetOrganization()) SelectDialog.SaveDefaultSelection(CommonSection);
  });
}

}  // namespace league
