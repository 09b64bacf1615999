#include <QApplication>
#include <QDialog>
#include <QTimer>

#include "game/TavroForm.h"
#include "platform/DataFolder.h"
#include "storage/Organization.h"
#include "tools/shots/Shots.h"

namespace {

using engine::TCommand;
using engine::TGameState;
using storage::TSide;

// Two teams of the starter league. A computer manager runs the visitors.
void ChooseTeams(game::TGameProgram& program) {
  const auto& teams = program.DataDisks.GetDataDisks().front()->GetOrganizations().front()->GetTeams();
  for (const TSide side : {TSide::Home, TSide::Visitors}) {
    const storage::TTeam& team = *teams[side == TSide::Home ? 1 : 3];
    const auto managers = storage::CreateManagerCollection("", 0);
    program.Engine.SetTeam(side, &team, &managers.front(), side == TSide::Home);
    if (side == TSide::Visitors) program.Engine.EditCard(side).SetManagerMode(storage::TManagerMode::Auto);
    program.Engine.EditCard(side).LoadLineup(team.FindLineup("vs Right"));
  }
}

// The window after so many plays of a game. It may be asked to stop at a decision during a play.
std::unique_ptr<QWidget> OpenGame(int plays, bool stopsAtDecision = false) {
  platform::PrepareDataFolder();
  const auto program = std::make_shared<game::TGameProgram>(3);
  program->Engine.SetSpeedOptions({.PlaySpeed = 0});
  auto window = std::make_unique<game::TTavroForm>(*program);
  QObject::connect(window.get(), &QObject::destroyed, [program] {});  // which keeps it as long as the window
  window->show();
  if (plays == 0) return window;
  ChooseTeams(*program);
  QTimer::singleShot(0, [] { qobject_cast<QDialog*>(QApplication::activeModalWidget())->accept(); });  // the rules
  window->Choose(TCommand::PlayGame);
  for (;;) {
    switch (program->Engine.GetState()) {
      case TGameState::DefenseDecides:
        if (--plays < 0 && !stopsAtDecision) return window;
        window->Choose(TCommand::Pitch);
        break;
      case TGameState::OffenseDecides:
        window->Choose(TCommand::HitAway);
        break;
      case TGameState::DefenseAnswers:
        if (plays < 0) return window;
        window->Choose(TCommand::DefenseDefault);
        break;
      case TGameState::OffenseAnswers:
        if (plays < 0) return window;
        window->Choose(TCommand::OffenseDefault);
        break;
      default:
        return window;
    }
  }
}

const TShot Start("game-start", [] { return OpenGame(0); });
const TShot Early("game-early", [] { return OpenGame(5); });
const TShot Decision("game-decision", [] { return OpenGame(40, true); });
const TShot Over("game-over", [] { return OpenGame(1000); });

}  // namespace
