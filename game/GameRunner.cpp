#include "game/GameRunner.h"

#include <utility>

namespace game {

using engine::RCommandAnswer;
using engine::TCommand;
using engine::TGameState;

namespace {

// These commands change nothing in the game, so they are possible while another one runs.
bool IsPossibleMeanwhile(TCommand command) {
  switch (command) {
    case TCommand::Rules:  // which are only shown
    case TCommand::DisplayOptions:
    case TCommand::SpeedOptions:
    case TCommand::SoundOptions:
    case TCommand::SaveBallpark:
      return true;
    default:
      return false;
  }
}

}  // namespace

RCommandAnswer TGameRunner::QueryCommand(TCommand command) const {
  RCommandAnswer answer = FEngine.QueryCommand(command);
  if (command == TCommand::Resume) return {(!FIsBusy && answer) || CanRequestStop()};
  if (!FIsBusy) return answer;
  if (command == TCommand::Rules) answer.Meaning = engine::TMeaning::DisplayOnly;
  return IsPossibleMeanwhile(command) ? answer : RCommandAnswer();
}

engine::RCommandState TGameRunner::GetCommandState(TCommand command) const {
  engine::RCommandState state = FEngine.GetCommandState(command);
  static_cast<RCommandAnswer&>(state) = QueryCommand(command);
  if (command == TCommand::Resume && (FIsBusy || !FEngine.QueryCommand(command)) && state) state.Caption = "&Pause";
  return state;
}

bool TGameRunner::CanRequestStop() const {
  switch (FEngine.GetState()) {
    case TGameState::BeforeGame:
    case TGameState::Paused:
    case TGameState::BetweenGames:
    case TGameState::GameOver:
      return false;
    default:
      return FEngine.IsComputerVsComputer();
  }
}

void TGameRunner::RunCommand(TCommand command, bool pauseAtStart) {
  if (FIsBusy) return;
  emit CommandStarting();
  FStopRequest = pauseAtStart;  // the user may ask for a pause before the first play, while the anthem sounds
  try {
    DoBusily([&] { FEngine.ExecuteCommand(command); });
    LetManagersDecide();
    if (std::exchange(FMustAbandon, false)) DoBusily([&] { FEngine.Abort(); });
  } catch (...) {
    FMustAbandon = false;
    emit CommandOver();  // the game has ended, or can be played on
    throw;
  }
  emit CommandOver();
}

void TGameRunner::Abandon() {
  FMustAbandon = FIsBusy;
  if (FIsBusy) return emit Abandoning();
  if (!FEngine.IsInProgress()) return;
  DoBusily([&] { FEngine.Abort(); });
  emit CommandOver();
}

void TGameRunner::ApplyLineupCard(const engine::TLineupCard& card, engine::TSide side) {
  if (!FIsBusy) DoBusily([&] { FEngine.ApplyLineupCard(card, side); });
}

void TGameRunner::LetManagersDecide() {
  while (IsManagersTurn() && !FMustAbandon) {
    emit ManagerDeciding();
    if (HandleStopRequest()) return;
    bool hasGoneOn = false;
    DoBusily([&] { hasGoneOn = FDriver.Decide(FEngine.GetDecidingSide()); });
    if (!hasGoneOn) return;
  }
}

bool TGameRunner::IsManagersTurn() const {
  const engine::TSide side = FEngine.GetDecidingSide();
  return side != engine::TSide::None && FEngine.GetLineupCard(side).GetManagerMode() != engine::TManagerMode::Manual;
}

bool TGameRunner::HandleStopRequest() {
  if (!FStopRequest || !FEngine.QueryCommand(TCommand::Pause)) return false;
  FStopRequest = false;
  DoBusily([&] { FEngine.ExecuteCommand(TCommand::Pause); });
  return true;
}

void TGameRunner::DoBusily(const std::function<void()>& act) {
  struct TBusy {
    bool& Flag;
    explicit TBusy(bool& flag) : Flag(flag) { Flag = true; }
    ~TBusy() { Flag = false; }
  } busy(FIsBusy);
  act();
}

}  // namespace game
