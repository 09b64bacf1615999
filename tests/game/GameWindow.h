#pragma once

#include <deque>
#include <gtest/gtest.h>
#include <optional>

#include <QAbstractButton>
#include <QDialog>
#include <QTest>

#include "dialogs/lineups/SeriesLineups.h"
#include "game/TavroForm.h"
#include "platform/DataFolder.h"
#include "storage/disks/SaveDataDisk.h"
#include "tests/midseason/League.h"
#include "tests/support/TestLeague.h"

namespace game {

// Types into whatever has the keyboard: a menu, a dialog or the window. A key that opens a dialog has done its work
// only when that is closed; those behind it are typed there.
class TTypist {
public:
  void Type(const std::vector<QKeyCombination>& keys) {
    if (FKeys.empty()) Continue();
    FKeys.insert(FKeys.end(), keys.begin(), keys.end());
  }
  bool IsDone() const { return FKeys.empty() && FPresent.empty(); }

private:
  void Continue() {
    QTimer::singleShot(1, [this] { TypeNext(); });
  }

  void TypeNext() {
    QWidget* dialog = QApplication::activeModalWidget();
    const bool isWorking = !FPresent.empty() && (!dialog || FPresent.back().contains(dialog));
    QWidget* receiver = QApplication::activePopupWidget();
    if (!receiver) receiver = dialog ? dialog : QApplication::activeWindow();
    if (!receiver || isWorking || IsButtonDown(*receiver)) return Continue();
    const QKeyCombination key = FKeys.front();
    FKeys.pop_front();
    if (!FKeys.empty()) Continue();
    FPresent.push_back(GetWindows());
    QTest::keyClick(receiver->windowHandle(), key.key(), key.keyboardModifiers());
    FPresent.pop_back();
  }

  static bool IsButtonDown(const QWidget& window) {  // it is for a moment when its key was pressed
    return std::ranges::any_of(window.findChildren<QAbstractButton*>(), &QAbstractButton::isDown);
  }

  static QWidgetList GetWindows() {
    QWidgetList windows = QApplication::topLevelWidgets();
    windows.removeIf([](const QWidget* window) { return !window->isVisible(); });
    return windows;
  }

  std::deque<QKeyCombination> FKeys;
  std::vector<QWidgetList> FPresent;  // the windows when the keys were typed that are still at work
};

// The program on its first evening, with a reader who needs no time.
class GameWindow : public testing::Test {
protected:
  GameWindow() {
    FHome.Put("Installation.ini", "[Folders]\nProgramFolder=" INSTALLATION);
    platform::PrepareDataFolder();
    storage::TBaseballProfile().WriteInteger("BASEBALL", "PlaySpeed", 0);
    Open();
  }

  void Open() {
    Window.reset();
    FProgram.emplace(1);
    Window.emplace(*FProgram);
    Window->show();
    QApplication::setActiveWindow(&*Window);
  }

  engine::TBaseballEngineExecutor& GetEngine() { return FProgram->Engine; }

  // A league's game that can start at once.
  void SetUpGame(storage::TManagerMode visitors, storage::TManagerMode home) {
    Window->Choose(engine::TCommand::CancelGame);
    if (!FLeague) FLeague.emplace(platform::GetDataFolder());
    FLeague->SetUpGame(GetEngine(), 0);
    const storage::TTeam& team = *GetEngine().GetLineupCard(storage::TSide::Home).GetTeam();
    team.GetOrganization().SetFlag(storage::TOrganizationFlag::AIMActive, !KeepsStatistics);
    storage::SaveDataDisk(team.GetOrganization().GetDataDisk());  // the program reads the teams again
    GetEngine().EditLineupCard(storage::TSide::Visitors).SetManagerMode(visitors);
    GetEngine().EditLineupCard(storage::TSide::Home).SetManagerMode(home);
  }

  // Between computer managers, with one pitcher and one lineup on each side.
  void SetUpSeries() {
    SetUpGame(storage::TManagerMode::Auto, storage::TManagerMode::Auto);
    for (const auto side : {storage::TSide::Visitors, storage::TSide::Home}) {
      const engine::TLineupCard& card = GetEngine().GetLineupCard(side);
      const storage::TPlayerId pitcher = card.GetPlayer(card.GetPositionPlayer(storage::TPosition::Pitcher))->GetId();
      const storage::TLineup* saved = card.GetTeam()->FindLineup("vs Right");
      GetEngine().SetSeriesLineups(side, {{dialogs::MakePitcherLineup(pitcher, card.HasDHRule())}, {*saved}, {*saved}});
    }
  }

  void StartGame(storage::TManagerMode visitors, storage::TManagerMode home) {
    SetUpGame(visitors, home);
    QTimer::singleShot(0, [] { qobject_cast<QDialog*>(QApplication::activeModalWidget())->accept(); });  // the rules
    Window->Choose(engine::TCommand::PlayGame);
  }

  static QWidgetList GetReports() {
    QWidgetList windows = QApplication::topLevelWidgets();
    windows.removeIf(
        [](QWidget* window) { return !window->isVisible() || !qobject_cast<reports::TDisplayReportForm*>(window); });
    return windows;
  }

  void Type(const std::vector<QKeyCombination>& keys) {
    QApplication::setActiveWindow(&*Window);  // as a desktop does it when a dialog is closed
    FTypist.Type(keys);
    ASSERT_TRUE(QTest::qWaitFor([&] { return FTypist.IsDone(); }, 60'000));
  }

private:
  support::TTestHome FHome;
  std::optional<midseason::TLeague> FLeague;
  std::optional<TGameProgram> FProgram;

protected:
  std::optional<TTavroForm> Window;
  bool KeepsStatistics = false;  // whether the next game's can be saved: then it doesn't go without a question

private:
  TTypist FTypist;
};

}  // namespace game
