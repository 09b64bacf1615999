#include "engine/game/Engine.h"
#include "engine/game/GameCard.h"

namespace engine {

namespace {

using RDialogState = TLineupCard::RDialogCommandState;

// The command is possible if it leaves the player a position.
void OfferPositions(RDialogState& state, TPositionSet positions) {
  state.Positions = positions;
  state.Enabled = positions.any();
}

// Whether a slot between `from` and the ninth is filled, or whether one is empty.
bool HasSlot(const TLineupCard& card, int from, bool isFilled, int except = 0) {
  for (int slot = from; slot <= BattingSlots; ++slot) {
    if (slot != except && (card.GetSlotPlayer(slot) != NoPlayer) == isFilled) return true;
  }
  return false;
}

}  // namespace

RDialogState TLineupCard::GetDialogCommandState(int command, int slot, TRosterIndex player) const {
  RDialogState state;
  const TRosterIndex holder = slot != 0 ? GetSlotPlayer(slot) : NoPlayer;
  const bool isBatter = slot >= 1 && slot <= BattingSlots;
  switch (command) {
    case LineupCommand::DHRules:
      state.Enabled = true;
      if (FDHInEffect) state.Meaning = TMeaning::SwitchedOn;
      return state;
    case LineupCommand::Announce:
    case LineupCommand::Drop:
      if (slot == 0 || !IsOnBench(player)) return state;
      if (command == LineupCommand::Drop || IsActivePlayer(holder)) {
        OfferPositions(state, GetAllowedPositions(slot, player));
      }
      return state;
    case LineupCommand::Move:
      if (isBatter && holder != NoPlayer) OfferPositions(state, GetAllowedPositions(slot, holder));
      return state;
    case LineupCommand::MovePitcher: {
      const TPlayerGameStatus* pitcher = GetStatus(GetSlotPlayer(PitchersSlot));
      state.Enabled = isBatter && pitcher && pitcher->Role == TRole::InGame && IsActivePlayer(holder);
      return state;
    }
    case LineupCommand::Bench: {
      const TPlayerGameStatus* status = GetStatus(player);
      const bool isHeldOut = status && status->Role == TRole::HeldOut;
      state.Enabled = isHeldOut || IsOnBench(player);
      if (isHeldOut) state.Meaning = TMeaning::Reinstates;
      return state;
    }
    case LineupCommand::Insert:
      if (isBatter && HasSlot(*this, slot + 1, false) && IsOnBench(player)) {
        OfferPositions(state, GetAllowedPositions(slot, player));
      }
      return state;
    case LineupCommand::Remove: state.Enabled = holder != NoPlayer; return state;
    case LineupCommand::Delete:
      state.Enabled = isBatter && HasSlot(*this, slot, true);
      if (holder == NoPlayer) state.Meaning = TMeaning::ClosesGap;
      return state;
    case LineupCommand::Swap: state.Enabled = isBatter && HasSlot(*this, 1, true, slot); return state;
    case LineupCommand::ShowFatigue:
    case LineupCommand::TeamCondition: state.Enabled = FStatusesLoaded; return state;
    default: break;
  }
  if (command >= LineupCommand::Position && command < LineupCommand::Insert) {
    state.Enabled = isBatter && ToInt(GetSlotPosition(slot)) != command - LineupCommand::Position + 1;
  } else if (command >= LineupCommand::SwapWithSlot && command < LineupCommand::ShowFatigue) {
    state.Enabled = slot != 0;
  } else {
    // Pinch hitters and runners come only while a game is played.
    state.Enabled = (command >= LineupCommand::New && command < LineupCommand::DHRules) ||
                    (command > LineupCommand::ShowFatigue && command <= LineupCommand::Last);
  }
  return state;
}

RDialogState TLineupCardForGame::GetDialogCommandState(int command, int slot, TRosterIndex player) const {
  if (FEngine.GetState() == TGameState::BeforeGame) {
    return TLineupCard::GetDialogCommandState(command, slot, player);
  }
  const bool isDefending = FEngine.GetState() == TGameState::DefenseDecides && FEngine.GetFieldingSide() == FSide;
  const bool isBatting =
      (FEngine.GetState() == TGameState::DefenseDecides || FEngine.GetState() == TGameState::OffenseDecides) &&
      FEngine.GetBattingSide() == FSide;
  RDialogState state;
  if (command == LineupCommand::ResetChanges) {
    state.Enabled = isDefending || isBatting;
  } else if (command == LineupCommand::Announce || command == LineupCommand::Move ||
             command == LineupCommand::MovePitcher) {
    if (isDefending) return TLineupCard::GetDialogCommandState(command, slot, player);
  } else if (command >= LineupCommand::PinchHit && command < LineupCommand::PinchHitForDH) {
    const TRosterIndex runner = GetRunnerOnBase(command - LineupCommand::PinchHit);
    if (isBatting && runner != NoPlayer && IsActivePlayer(runner) && IsOnBench(player)) {
      OfferPositions(state, GetSubstitutePositions(GetStatus(runner)->Slot));
    }
  } else if (command == LineupCommand::PinchHitForDH) {
    const int batter = GetCurrentBattingSlot();
    if (isBatting && GetSlotPlayer(PitchersSlot) != NoPlayer && batter != 0 &&
        GetSlotPosition(batter) == TPosition::DesignatedHitter && IsActivePlayer(GetSlotPlayer(batter))) {
      OfferPositions(state, GetSubstitutePositions(PitchersSlot));
    }
  } else if (command == LineupCommand::ShowFatigue || command == LineupCommand::TeamCondition) {
    state.Enabled = FStatusesLoaded;
  } else {
    state.Enabled = (command >= LineupCommand::Position && command < LineupCommand::Insert) ||
                    (command > LineupCommand::ShowFatigue && command <= LineupCommand::Last);
  }
  return state;
}

}  // namespace engine
