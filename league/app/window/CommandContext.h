#pragma once

#include <optional>

#include <QMessageBox>

#include "dialogs/pickers/DlgSelectBBSubComponent.h"
#include "dialogs/pickers/RecentMenu.h"
#include "league/app/calendar/CalendarView.h"
#include "league/app/unscheduled/UnscheduledPanel.h"
#include "league/app/window/CommandState.h"
#include "league/app/window/LeagueProgram.h"
#include "league/app/window/LeagueReportDesk.h"
#include "league/season/transfer/LeagueRole.h"

namespace league {

// What the commands work with. A command is a function of this; it runs only when it is valid, so it finds what its
// condition asks for. Afterwards the window is updated completely, so a command needn't report what it has changed.
struct TCommandContext {
  TLeagueProgram& Program;
  QWidget& Window;
  TCalendarView& Calendar;
  TUnscheduledPanel& Unscheduled;
  dialogs::TRecentMenu& RecentMenu;
  TLeagueReportDesk Reports{Program, Window};
  dialogs::TDlgSelectBBSubComponentForm SelectDialog{Program.DataDisks, Program.Profile, &Window};

  storage::TOrganization& GetOrganization() const { return *Program.State.GetOrganization(); }
  storage::TSchedule& GetSchedule() const { return *Program.State.GetSchedule(); }

  // The focus cell.
  storage::TTeam* GetFocusTeam() const;
  int GetFocusDay() const { return Calendar.GetCalendar().GetFocusDay(); }
  const storage::TGame* GetFocusGame() const;

  RCommandSituation GetSituation() const;

  // Which game of the focus cell is meant, 1 or 2. Of a doubleheader the user chooses, unless its first game is over.
  std::optional<int> ChooseOpenGame() const;

  // A small menu at the focus cell. 1 or 2; none: the user chose neither.
  std::optional<int> HVSelectGameOnDay(const QString& first = "First Game",
                                       const QString& second = "Second Game") const;

  bool Confirm(const QString& caption, const QString& text, QMessageBox::Icon icon = QMessageBox::Warning,
               QMessageBox::StandardButton usual = QMessageBox::Ok) const;  // OK
  bool Ask(const QString& caption, const QString& question) const;          // Yes

  season::TLeagueRole GetRole() const { return season::GetLeagueRole(GetOrganization(), Program.Profile); }
  // Before what only the commissioner of a shared league does. An owner is told why, and asked whether he is the
  // commissioner now: then the program remembers it.
  bool MayActAsCommissioner(QWidget& parent, const QString& caption, const QString& reason) const;

  void InitializeDisplay();  // rows as the standings are, the current day in sight, unscheduled games if any
  void ApplyOptions();       // the program's, to the calendar, the reports and the printer
  void SaveProfile();        // the window's place, the options, and the organization for the next start
};

}  // namespace league
