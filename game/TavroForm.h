#pragma once

#include <map>

#include <QAction>
#include <QMainWindow>

#include "game/FieldView.h"
#include "game/GameProgram.h"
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

protected:
  void closeEvent(QCloseEvent* event) override;
  void changeEvent(QEvent* event) override;
  void contextMenuEvent(QContextMenuEvent* event) override;

private:
  struct RMenuItem;
  static const RMenuItem MenuItems[];
  struct RPopupItem;
  static const RPopupItem PopupItems[];

  QRect GetRoom() const;
  void PlaceWindow();
  void BuildMenus();
  void BuildKeys();
  void AddKey(const QKeySequence& key, const std::function<void()>& act);

  engine::RCommandState QueryCommand(engine::TCommand command) const;
  void RefreshCommands();
  void RefreshDecisionPanel();
  void RefreshTitle();
  void Signal() const;

  void Pitch();
  void HitAway();
  void ResumeOrPause();
  void AnswerPlay(int button);
  void EditRulesForAllGames();
  void FillScreen();
  bool CanSwitch(const RPopupItem& item) const;
  void Switch(const RPopupItem& item);
  void ChooseFont(storage::TFieldFont kind);

  bool CanExit();
  void SaveForNextStart();

  void Handle(const engine::RGameEvent& event) override;

  TGameProgram& FProgram;
  TGameRunner FRunner;
  TFieldView FField;
  TGameSetUp FSetUp;
  std::map<engine::TCommand, QAction*> FActions;
};

}  // namespace game
