#include "game/SaveStatistics.h"

#include <QMessageBox>

#include "desktop/WaitCursor.h"
#include "game/Modules.h"
#include "game/league/LeagueGame.h"
#include "league/season/play/LeagueClient.h"

namespace game {

bool TStatisticsSaver::CanSave() const {
  return !FStatisticsReported && FGame.QueryCommand(engine::TCommand::SaveStatistics) && IsFinal(FGame.GetGameStatus());
}

void TStatisticsSaver::Save() {
  const auto handIn = [this] {
    const desktop::TWaitCursor cursor;
    return HandInExhibitionGame(MakeGameReport(FGame), [this] {
      return StartModule(FSettings, platform::TProgram::League, platform::TStartWindow::Minimized);
    });
  };
  while (CanSave()) {
    const bool isEditorOpen =
        platform::IsRunning(platform::TProgram::Editor);  // the league program would refuse to start
    const season::THandedIn outcome = isEditorOpen ? season::THandedIn::NoLeagueProgram : handIn();
    if (outcome == season::THandedIn::Saved) return SetReported(true);
    const QString why = outcome == season::THandedIn::NoLeagueProgram
                            ? QObject::tr("Unable to find Halvenor. Pre/Post")
                            : QObject::tr(
                                  "Halvenor has not taken the game. It keeps none outside the schedule for an "
                                  "organization that is protected or played with A.I.M.");
    if (FWindow.isMinimized()) FWindow.showNormal();
    QMessageBox box(QMessageBox::Question, QObject::tr("Warning !"), why, QMessageBox::Retry | QMessageBox::Cancel,
                    &FWindow);
    box.setInformativeText(
        isEditorOpen
            ? QObject::tr(
                  "Nothing was saved. Halvenor cannot be run while Fennick is running: end Fennick, then press Retry.")
            : QObject::tr("Nothing was saved."));
    if (box.exec() != QMessageBox::Retry) return;
  }
}

}  // namespace game
