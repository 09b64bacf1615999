#pragma once

#include "dialogs/lineups/LineupDialogOptions.h"
#include "game/FieldView.h"
#include "game/GameProgram.h"
#include "game/reports/ReportBenchAndBullpen.h"
#include "reports/ui/ReportCollection.h"

namespace game {

enum class TOutput { Printer, File };

// Shows what the user wants to know about the game: opens, updates and closes the windows of its reports, and prints
// and saves the boxscore and the script. All arguments outlive it.
class TGameReportDesk final {
public:
  TGameReportDesk(TGameProgram& program, const TFieldView& field, QWidget& window)
      : FProgram(program), FField(field), FWindow(window) {}

  void ShowBoxscore();
  void ShowBenchAndBullpen(TBenchReport kind);
  void ShowPlayerReport(storage::TSide side, storage::TRosterIndex player);
  void ShowGameScript(bool isFull = false);
  void ShowInstantReplay();
  void ShowWhosePitching(storage::TSide opponent);  // who pitches against that side
  void ShowStandings();
  void ShowTeamAIMStatus(storage::TSide side);
  void ShowBallpark();
  void ShowCard(storage::TSide side, storage::TRosterIndex player);
  void HandleReportRequest(dialogs::TReportRequest report, const storage::TTeam* team, const storage::TPlayer* player);

  void CloseTransientReports();  // those that the next play makes worthless
  void CloseWhosePitching(storage::TSide opponent);
  void CloseReports();
  void MinimizeReports();
  void ApplyReportFont();  // that of the viewer in the present ballpark
  void Handle(const engine::RGameEvent& event);

  // With a question where to; false: the user has canceled it. Unattended they go to the usual printer, and to files in
  // the data folder.
  bool OutputBoxscore(TOutput output, bool isAttended = true);
  bool OutputGameScript(TOutput output, bool isAttended = true);

  // Whether the series goes on without pauses, wants reports printed and has a printer. A missing one is told once in
  // each series.
  bool CheckUnattendedPrinting();
  void BeginSeries();

private:
  template <class TForm, class... TArguments>
  void Show(reports::TReportCollection::RKey key, TArguments&&... arguments);
  template <class TForm, class TMake>
  void ShowSeasonReport(reports::TReportCollection::RKey key, storage::TSide side, TMake make);
  storage::TSide FindSide(const storage::TTeam* team) const;
  bool Output(const reports::TReportShell& report, TOutput output, bool isAttended);

  TGameProgram& FProgram;
  const TFieldView& FField;
  QWidget& FWindow;
  reports::TReportCollection FReports;
  bool FHasToldOfPrinter = false;
};

}  // namespace game
