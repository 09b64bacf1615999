#include "game/TavroForm.h"

#include <QCoreApplication>
#include <QMenuBar>
#include <QScreen>

#include "desktop/Text.h"
#include "engine/Executor.h"
#include "storage/Organization.h"

namespace game {

using engine::TCommand;
using engine::TGameState;
using storage::TSide;

// Menu item, key and button of a command. The keys work with hidden menus, too; where two commands share one, they are
// never possible at the same time.
struct TTavroForm::RMenuItem {
  const char* Menu;
  const char* Caption;  // until the game has another one
  const char* Key;
  TCommand Command;
  void (TTavroForm::*Run)(TCommand) = &TTavroForm::RunCommand;
};

const TTavroForm::RMenuItem TTavroForm::MenuItems[] = {
    {"&Play Ball", "&Game", "", TCommand::PlayGame, &TTavroForm::PlayBallGame},
    {"&Play Ball", "&Resume Game", "Space", TCommand::Resume, &TTavroForm::ResumeOrPause},
    {"&Play Ball", "&Cancel Game", "", TCommand::CancelGame},

    {"&Defense", "&Pitch", "P", TCommand::Pitch},
    {"&Defense", "Walk", "W", TCommand::IntentionalWalk},
    {"&Defense", "Hold", "H", TCommand::HoldRunner},
    {"&Defense", "Stretch", "S", TCommand::Stretch},
    {"&Defense", "In", "I", TCommand::InfieldIn},

    {"O&ffense", "Hit Away", "Return; Enter", TCommand::HitAway},
    {"O&ffense", "Hit and Run", "R", TCommand::HitAndRun},
    {"O&ffense", "Lay it down", "L", TCommand::Bunt},
    {"O&ffense", "Steal", "S", TCommand::Steal},
    {"O&ffense", "Time out", "T", TCommand::TimeOut},
};

TTavroForm::TTavroForm(TGameProgram& program)
    : FProgram(program),
      FRunner(program.Engine, program.Notices),
      FField(
          program.Engine, program.PlayByPlay.GetLines(),
          [this](TCommand command) { return FRunner.QueryCommand(command); },
          storage::TFieldOptions(program.Profile, program.Profile.ReadString("BASEBALL", "Field"))) {
  setWindowTitle(tr("%1 v%2").arg(QCoreApplication::applicationName(), QCoreApplication::applicationVersion()));
  setCentralWidget(&FField);
  PlaceWindow();
  BuildMenus();
  BuildKeys();
  connect(&FField, &TFieldView::CommandChosen, this, &TTavroForm::Choose);
  connect(&FField, &TFieldView::Interrupted, this, [this] { FRunner.RequestStop(); });
  FRunner.OnManagerDecides = [this] { FField.SetDecisionPanelMode(TDecisionPanel::None); };
  FProgram.Engine.SetObserver(this);
  RefreshCommands();
}

TTavroForm::~TTavroForm() {
  FProgram.Engine.SetObserver(nullptr);
}

// Where it was when the program ended, but on the screen that there is now. At first it fills the screen.
void TTavroForm::PlaceWindow() {
  constexpr int TitleBar = 32;
  const QRect room = screen()->availableGeometry().adjusted(0, TitleBar, 0, 0);
  const auto read = [&](const char* key, int usual) { return FProgram.Profile.ReadInteger("BASEBALL", key, usual); };
  const QSize size = QSize(read("Width", room.width()), read("Height", room.height())).boundedTo(room.size());
  const QPoint corner(read("OrgX", room.left()), read("OrgY", room.top()));
  const QPoint last = room.bottomRight() - QPoint(size.width() - 1, size.height() - 1);
  resize(size);
  move(std::clamp(corner.x(), room.left(), last.x()), std::clamp(corner.y(), room.top(), last.y()));
}

void TTavroForm::BuildMenus() {
  std::map<std::string_view, QMenu*> menus;
  for (const RMenuItem& item : MenuItems) {
    QMenu*& menu = menus[item.Menu];
    if (!menu) {
      menu = menuBar()->addMenu(tr(item.Menu));
      connect(menu, &QMenu::aboutToShow, this, &TTavroForm::RefreshCommands);
    }
    QAction* action = menu->addAction(tr(item.Caption));
    action->setShortcuts(QKeySequence::listFromString(item.Key));
    action->setAutoRepeat(false);
    connect(action, &QAction::triggered, this, [this, &item] {
      if (FRunner.QueryCommand(item.Command)) (this->*item.Run)(item.Command);
    });
    addAction(action);
    FActions[item.Command] = action;
  }
}

// Those without a menu item.
void TTavroForm::BuildKeys() {
  const auto add = [this](const QKeySequence& key, const std::function<void()>& act) {
    auto* action = new QAction(this);
    action->setShortcut(key);
    action->setAutoRepeat(false);
    connect(action, &QAction::triggered, this, act);
    addAction(action);
  };
  for (int button = 1; button <= 4; ++button) add(Qt::Key_0 + button, [this, button] { AnswerPlay(button); });
  add(Qt::Key_M, [this] {
    const bool isDefense = FProgram.Engine.GetState() == TGameState::DefenseDecides;
    Choose(isDefense ? TCommand::Pitch : TCommand::HitAway);
  });
}

void TTavroForm::AnswerPlay(int button) {
  const bool isDefense = FProgram.Engine.GetState() == TGameState::DefenseAnswers;
  Choose((isDefense ? TCommand::DefenseDefault : TCommand::OffenseDefault) + button);
}

void TTavroForm::RefreshCommands() {
  for (const auto& [command, action] : FActions) {
    const engine::RCommandState state = FRunner.GetCommandState(command);
    action->setEnabled(state.Enabled);
    if (!state.Caption.empty()) action->setText(desktop::ToQString(state.Caption));
  }
}

void TTavroForm::Choose(TCommand command) {
  const auto action = FActions.find(command);
  if (action != FActions.end()) {
    action->second->trigger();
  } else if (FRunner.QueryCommand(command)) {
    RunCommand(command);
  }
}

void TTavroForm::RunCommand(TCommand command) {
  FRunner.RunCommand(command);
  RefreshDecisionPanel();
  RefreshCommands();
}

void TTavroForm::RefreshDecisionPanel() {
  switch (FProgram.Engine.GetState()) {
    case TGameState::DefenseDecides:
    case TGameState::OffenseDecides:
      return FField.SetDecisionPanelMode(TDecisionPanel::BeginPlay);
    case TGameState::DefenseAnswers:
      return FField.SetDecisionPanelMode(TDecisionPanel::Defense);
    case TGameState::OffenseAnswers:
      return FField.SetDecisionPanelMode(TDecisionPanel::Offense);
    default:
      return FField.SetDecisionPanelMode(TDecisionPanel::None);
  }
}

void TTavroForm::Handle(const engine::RGameEvent& event) {
  FProgram.PlayByPlay.Handle(event);
  FField.Handle(event);
  if (event.Kind == engine::TGameEvent::CommandDone) RefreshCommands();
}

void TTavroForm::PlayBallGame(TCommand command) {
  RunCommand(TCommand::CancelGame);
  auto& engine = FProgram.Engine;
  storage::TDataDisk& disk = *FProgram.DataDisks.GetDataDisks().front();
  const auto& teams = disk.GetOrganizations().front()->GetTeams();
  for (const TSide side : {TSide::Home, TSide::Visitors}) {
    const storage::TTeam& team = *teams[side == TSide::Home ? 1 : 0];
    const auto managers =
        storage::CreateManagerCollection(disk.GetName(), static_cast<std::uint16_t>(disk.GetNumber()));
    engine.SetTeam(side, &team, &managers.front(), side == TSide::Home);
    if (side == TSide::Visitors) engine.EditCard(side).SetManagerMode(storage::TManagerMode::Auto);
  }
  for (const TSide side : {TSide::Home, TSide::Visitors}) {
    const auto& lineups = engine.GetCard(side).GetTeam()->GetLineups();
    const auto usable = std::ranges::find_if(lineups, [&](const storage::TLineup& lineup) {
      return lineup.GetInfo().Complete && lineup.GetInfo().UsesDH == engine.GetRules().DesignatedHitter;
    });
    if (usable != lineups.end()) engine.EditCard(side).LoadLineup(&*usable);
  }
  engine.SetGameIdentity({.Date = storage::GetToday()});
  RunCommand(command);
}

void TTavroForm::ResumeOrPause(TCommand command) {
  FProgram.Engine.QueryCommand(command) && !FRunner.IsBusy() ? RunCommand(command) : FRunner.RequestStop();
}

}  // namespace game
