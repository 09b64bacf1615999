#pragma once

#include <utility>
#include <vector>

#include <QAction>
#include <QMainWindow>

#include "desktop/CommandMenus.h"
#include "desktop/Fonts.h"
#include "game/EndOfGame.h"
#include "game/FieldView.h"
#include "game/GameProgram.h"
#include "game/GameReportDesk.h"
#include "game/GameRunner.h"
#include "game/GameSetUp.h"

namespace game {

// The game's window: the ballpark, and the menus, keys and buttons that play. It is the game's observer. The program
// outlives it.
class TTavroForm final : public QMainWindow, private engine::TGameObserver {
  Q_OBJECT

public:
  explicit TTavroForm(TGameProgram& program);
  ~TTavroForm() override;

  void Choose(engine::TCommand command);  // as from its menu; nothing while it isn't possible

  void Start(const RLeagueStart& start);  // shows the window, and plays what the league program has for it
  int GetExitCode() const { return FLeague.GetExitCode(); }

protected:
  void closeEvent(QCloseEvent* event) override;
  void changeEvent(QEvent* event) override;
  void contextMenuEvent(QContextMenuEvent* event) override;
  bool eventFilter(QObject* window, QEvent* event) override;

private:
  struct RMenuItem;
  static const RMenuItem MenuItems[];
  struct RPopupItem;
  static const RPopupItem PopupItems[];
  template <TBenchReport Kind>
  static void ShowBench(TTavroForm& window);
  template <storage::tFOFieldPosition Label>
  static void ShowPlayer(TTavroForm& window);
  static void ShowDesignatedHitter(TTavroForm& window);
  static void ShowOnDeckBatter(TTavroForm& window);

  void BuildMenus();
  void BuildKeys();
  bool IsPossible(const RMenuItem& item) const;
  void Act(const RMenuItem& item);
  void AddKey(const QKeySequence& key, const std::function<void()>& act);

  std::pair<storage::TSide, storage::TRosterIndex> GetPlayerAt(storage::tFOFieldPosition label) const;
  engine::RCommandAnswer QueryCommand(engine::TCommand command) const;
  void RefreshDecisionPanel();
  void UpdateTitle();
  void PlayTurnSignal() const;
  void SwitchVoiceOff();
  void ShowOrHideSoundProgram();

  void CancelGame();
  void Pitch();
  void HitAway();
  bool IsWaitingToResume() const;
  QString GetResumeCaption() const;
  QString GetCancelCaption() const;
  void ResumeOrPause();
  void ResumeUnwatched();
  void AnswerPlay(int button);
  void EditDefaultGameRules();
  void SizeWindowToField();
  bool CanSwitch(const RPopupItem& item) const;
  void Switch(const RPopupItem& item);
  void ChooseNow(engine::TCommand command);
  void ChooseFont(storage::TFieldFont kind);
  template <class TDialog>
  void EditColors(storage::TFieldFont font, storage::TFieldPalette kind) {
    const storage::RFieldLayout& layout = FField.GetFieldOptions().GetLayout();
    TDialog dialog(FProgram.Profile, layout.GetPalette(kind), desktop::ApplyFontDescriptor(layout.GetFont(font)), this);
    dialog.SetDefaults(FField.GetFieldOptions().GetOriginalPalette(kind));
    if (dialog.exec() == QDialog::Accepted) FField.SetColors(kind, dialog.GetPalette());
  }
  void SelectBallpark();

  bool CanExit();
  void SaveForNextStart();

  void Handle(const engine::RGameEvent& event) override;

  TGameProgram& FProgram;
  TGameRunner FRunner;
  TFieldView FField;
  TGameReportDesk FReports;
  TStatisticsSaver FStatistics;
  TGameSetUp FSetUp;
  TLeagueGames FLeague;
  TEndOfGame FEndOfGame;

  bool FIsNewlyActive = false;
  desktop::TCommandMenus FMenus{*this};
};

}  // namespace game
