#pragma once

#include <map>

#include <QAction>
#include <QMainWindow>

#include "game/FieldView.h"
#include "game/GameProgram.h"
#include "game/GameRunner.h"

namespace game {

// The game's window: the ballpark, and the menus, keys and buttons that play. It is the game's observer. The program
// outlives it.
class TTavroForm final : public QMainWindow, private engine::TGameObserver {
  Q_OBJECT

public:
  explicit TTavroForm(TGameProgram& program);
  ~TTavroForm() override;

  void Choose(engine::TCommand command);  // as from its menu; nothing while it isn't possible

private:
  struct RMenuItem;
  static const RMenuItem MenuItems[];

  void PlaceWindow();
  void BuildMenus();
  void BuildKeys();
  void RefreshCommands();
  void RunCommand(engine::TCommand command);
  void AnswerPlay(int button);
  void RefreshDecisionPanel();

  void PlayBallGame(engine::TCommand command);
  void ResumeOrPause(engine::TCommand command);

  void Handle(const engine::RGameEvent& event) override;

  TGameProgram& FProgram;
  TGameRunner FRunner;
  TFieldView FField;
  std::map<engine::TCommand, QAction*> FActions;
};

}  // namespace game
