#include "engine/managers/DecisionCommands.h"

#include <stdexcept>

namespace engine {

namespace {

// The engine's command behind a decision.
TCommand GetEngineCommand(const TExCmmd& command) {
  switch (command.Code) {
    case TDecision::Pitch: return TCommand::Pitch;
    case TDecision::IntentionalWalk: return TCommand::IntentionalWalk;
    case TDecision::Hold:
    case TDecision::NoHold: return TCommand::HoldRunner;
    case TDecision::Stretch:
    case TDecision::NoStretch: return TCommand::Stretch;
    case TDecision::In:
    case TDecision::Deep: return TCommand::InfieldIn;
    case TDecision::SwingAway: return TCommand::HitAway;
    case TDecision::Bunt: return TCommand::Bunt;
    case TDecision::HitAndRun: return TCommand::HitAndRun;
    case TDecision::Steal: return TCommand::Steal;
    case TDecision::Announce:
    case TDecision::Move:
    case TDecision::MovePitcher: return TCommand::DefenseSubstitute;
    default: break;
  }
  if (command.Code >= TDecision::NoThrow) return TCommand::DefenseDefault + command.Response;
  if (command.Code >= TDecision::Stop) return TCommand::OffenseDefault + command.Response;
  return TCommand::OffenseSubstitute;
}

bool IsSwitch(TDecision code) {
  return code >= TDecision::Hold && code <= TDecision::Deep;
}

}  // namespace

bool TExCmmdSequenceController::Validate(const TExCmmd& command) const {
  const auto state = FEngine.GetCommandState(GetEngineCommand(command));
  if (!state.Enabled) return false;
  const bool isUsual = state.Meaning == TMeaning::Usual;  // no lineup has a gap, or the dialog may substitute
  const auto askDialog = [&](int number) {
    return FEngine.GetLineupCard(FSide).GetDialogCommandState(number, command.Slot, command.Player);
  };
  const auto allowsPosition = [&](int number) {
    const auto dialog = askDialog(number);
    return isUsual && dialog.Enabled && dialog.Positions.test(static_cast<std::size_t>(command.Position));
  };
  switch (command.Code) {
    case TDecision::Pitch:
    case TDecision::SwingAway: return isUsual;
    case TDecision::Announce: return allowsPosition(LineupCommand::Announce);
    case TDecision::Move: return allowsPosition(LineupCommand::Move);
    case TDecision::MovePitcher: return isUsual && askDialog(LineupCommand::MovePitcher).Enabled;
    case TDecision::PinchHitForDH: return askDialog(LineupCommand::PinchHitForDH).Enabled;
    default: break;
  }
  if (command.IsPinchPlayer()) {
    const auto dialog = askDialog(LineupCommand::PinchHit + command.GetBase());
    return isUsual && dialog.Enabled && dialog.Positions.any();
  }
  return command.Code < TDecision::Stop || (command.Response >= 0 && command.Response < PlayOptionCount);
}

TRosterIndex TExCmmdSequenceController::GetDisplacedPlayer(const TExCmmd& command) const {
  switch (command.Code) {
    case TDecision::Announce:
    case TDecision::Move:
    case TDecision::MovePitcher: return FEngine.GetLineupCard(FSide).GetSlotPlayer(command.Slot);
    case TDecision::PinchHitForDH: return FEngine.GetBase(HomePlate).Runner;
    default: return command.IsPinchPlayer() ? FEngine.GetBase(command.GetBase()).Runner : NoPlayer;
  }
}

TRosterIndex TExCmmdSequenceController::GetIncomingPlayer(const TExCmmd& command) const {
  if (command.Code == TDecision::MovePitcher || command.Code == TDecision::PinchHitForDH) {
    return FEngine.GetFielder(FSide, TPosition::Pitcher);
  }
  return command.Player;
}

bool TExCmmdSequenceController::Add(const TExCmmd& command) {
  if (!Validate(command)) return false;
  const auto isTouched = [this](TRosterIndex player) {
    return player != NoPlayer && FPlayers.test(static_cast<std::size_t>(player));
  };
  const TRosterIndex incoming = GetIncomingPlayer(command);
  if (isTouched(incoming) || isTouched(GetDisplacedPlayer(command))) return false;
  if (incoming != NoPlayer) FPlayers.set(static_cast<std::size_t>(incoming));
  FCommands.push_back(command);
  FCodes |= std::uint64_t{1} << ToInt(command.Code);
  return true;
}

void TExCmmdSequenceController::AddDefaultAction() {
  if (FType != TDecisionType::Pitching || IsEmpty()) return;
  const TDecision last = FCommands.back().Code;
  if (last != TDecision::Pitch && last != TDecision::IntentionalWalk) Add({.Code = TDecision::Pitch});
}

void TExCmmdSequenceController::Merge(TExCmmdSequenceController& other) {
  FCommands.insert(FCommands.end(), other.FCommands.begin(), other.FCommands.end());
  FCodes |= other.FCodes;
  FPlayers |= other.FPlayers;
  other.Clear();
}

void TExCmmdSequenceController::Clear() {
  FCommands.clear();
  FCodes = 0;
  FPlayers.reset();
}

bool TExCmmdSequenceController::Execute() {
  TCommand last = TCommand::None;
  bool hasActed = false;
  for (const TExCmmd& command : FCommands) {
    if (IsSwitch(command.Code) && StandsAsWanted(command)) continue;
    const TCommand left = Execute(command);
    if (left != TCommand::None) last = left;
    hasActed = true;
  }
  Clear();
  if (last != TCommand::None) FEngine.ExecuteCommand(last);
  return hasActed;
}

bool TExCmmdSequenceController::StandsAsWanted(const TExCmmd& command) const {
  const bool isWanted =
      command.Code == TDecision::Hold || command.Code == TDecision::Stretch || command.Code == TDecision::In;
  return (FEngine.GetCommandState(GetEngineCommand(command)).Meaning == TMeaning::SwitchedOn) == isWanted;
}

TCommand TExCmmdSequenceController::Execute(const TExCmmd& command) {
  const TLineupCard& card = FEngine.GetLineupCard(FSide);
  const TCommand engineCommand = GetEngineCommand(command);
  switch (command.Code) {
    case TDecision::Announce:
      FEngine.AssignSlotInGame(FSide, command.Slot, command.Player, command.Position);
      return engineCommand;
    case TDecision::Move:
      FEngine.AssignSlotInGame(FSide, command.Slot, card.GetSlotPlayer(command.Slot), command.Position);
      return engineCommand;
    case TDecision::MovePitcher:
      FEngine.AssignSlotInGame(FSide, command.Slot, card.GetSlotPlayer(PitchersSlot), TPosition::Pitcher);
      return engineCommand;
    case TDecision::PinchHitForDH:
      FEngine.AssignSlotInGame(FSide, FEngine.GetBattingSlot(FSide), card.GetSlotPlayer(PitchersSlot),
                               TPosition::Pitcher);
      return engineCommand;
    default: break;
  }
  if (command.IsPinchPlayer()) {
    const TPlayerGameStatus* replaced = card.GetStatus(FEngine.GetBase(command.GetBase()).Runner);
    if (!replaced) throw std::logic_error("A pinch player has nobody to replace.");
    FEngine.AssignSlotInGame(FSide, replaced->Slot, command.Player, TPosition::None);
    return engineCommand;
  }
  FEngine.ExecuteCommand(engineCommand);
  return TCommand::None;
}

}  // namespace engine
