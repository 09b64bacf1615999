#include <QApplication>
#include <QDialog>
#include <QTimer>

#include "engine/plays/CardResults.h"
#include "game/TavroForm.h"
#include "platform/Installation.h"
#include "tests/midseason/League.h"
#include "tools/shots/Shots.h"

namespace {

using engine::TCommand;
using engine::TGameState;

// The window after that many plays of a game. It may be asked to stop at a decision during a play.
std::unique_ptr<QWidget> OpenGame(int plays, bool stopsAtDecision = false) {
  const auto program = std::make_shared<game::TGameProgram>(3);
  program->Engine.SetSpeedOptions({.PlaySpeed = 0});
  auto window = std::make_unique<game::TTavroForm>(*program);
  KeepWith(*window, program);
  window->show();
  if (plays == 0) return window;
  if (stopsAtDecision) program->Engine.SetForcedResults({.Card = engine::card::SingleToLeft});  // runners try for more
  const auto league = std::make_shared<midseason::TLeague>(platform::GetDataFolder());
  KeepWith(*window, league);
  league->SetUpGame(program->Engine, 7);
  program->Engine.EditLineupCard(storage::TSide::Home).SetManagerMode(storage::TManagerMode::Manual);
  auto* user = new QTimer(window.get());  // takes the rules, and leaves the game when it is over
  QObject::connect(user, &QTimer::timeout, [] {
    auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
    if (dialog) dialog->done(QDialog::Accepted);  // accept() would hand the game to the league program
  });
  user->start(0);
  window->Choose(TCommand::PlayGame);
  for (;;) {
    switch (program->Engine.GetState()) {
      case TGameState::DefenseDecides:
        if (--plays < 0 && !stopsAtDecision) return window;
        window->Choose(TCommand::Pitch);
        break;
      case TGameState::OffenseDecides: window->Choose(TCommand::HitAway); break;
      case TGameState::DefenseAnswers:
        if (plays < 0) return window;
        window->Choose(TCommand::DefenseDefault);
        break;
      case TGameState::OffenseAnswers:
        if (plays < 0) return window;
        window->Choose(TCommand::OffenseDefault);
        break;
      default: return window;
    }
  }
}

const TShot Start("game-start", [] { return OpenGame(0); });
const TShot Early("game-early", [] { return OpenGame(5); });
const TShot Decision("game-decision", [] { return OpenGame(1, true); });
const TShot Over("game-over", [] { return OpenGame(1000); });

}  // namespace
