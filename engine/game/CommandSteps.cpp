// What commands do in the states that wait for one.

#include <stdexcept>
#include <string>

#include "engine/game/Engine.h"

namespace engine {

using storage::TSide;

void TBaseballEngine::ExecuteCommand(TCommand command) {
  FPlayAction = false;
  if (!GetCommandState(command)) return;
  try {
    do {
      const TGameState state = FGameState;
      RunStep(command);
      if (FGameState == state && !IsWaiting(state)) {
        throw std::logic_error("The game is stuck in state " + std::to_string(static_cast<int>(state)) + ".");
      }
    } while (!IsWaiting(FGameState));
  } catch (...) {
    Abort();
    throw;
  }
  Notify({TGameEvent::CommandDone});
}

// Leaves the game where it takes commands again. Nobody is asked, and no rule forbids it.
void TBaseballEngine::Abort() {
  if (FGameInProgress) {
    EndWithoutResult();
  } else if (!IsWaiting(FGameState)) {
    FGameState = FGameState == TGameState::EndOfGame ? TGameState::GameOver : TGameState::BeforeGame;
  }
}

void TBaseballEngine::EndWithoutResult() {
  FGameEnd = TGameEnd::ByUser;
  FFinalStatus = TGameStatus::Cancelled;
  FGameState = TGameState::GameOver;
  FGameInProgress = FPlayInProgress = false;
  NotifyGameOverCaption();
  Notify({TGameEvent::GameOver});
}

void TBaseballEngine::RunStep(TCommand command) {
  switch (FGameState) {
    case TGameState::BeforeGame: return ActBeforeGame(command);
    case TGameState::GameStart: return StepGameStart();
    case TGameState::NewInning: return StepNewInning();
    case TGameState::NewHalfInning: return StepNewHalfInning();
    case TGameState::NextBatter: return StepNextBatter();
    case TGameState::BatterUp: return StepBatterUp();
    case TGameState::DefenseDecides: return ActAsDefense(command);
    case TGameState::OffenseDecides: return ActAsOffense(command);
    case TGameState::Paused: return ActWhilePaused(command);
    case TGameState::Play: return StepPlay();
    case TGameState::DefenseAnswers: return AnswerPlay(command, TCommand::DefenseDefault);
    case TGameState::OffenseAnswers: return AnswerPlay(command, TCommand::OffenseDefault);
    case TGameState::EndOfPlay: return StepEndOfPlay();
    case TGameState::PlateAppearanceOver: return StepPlateAppearanceOver();
    case TGameState::EndOfHalfInning: return StepEndOfHalfInning();
    case TGameState::EndOfInning: return StepEndOfInning();
    case TGameState::EndOfGame: return StepEndOfGame();
    case TGameState::BetweenGames: return ActBetweenGames(command);
    case TGameState::GameOver: return ActAfterGame(command);
  }
}

void TBaseballEngine::ActBeforeGame(TCommand command) {
  if (command == TCommand::PlayGame) {
    if (GetGameStatus() != TGameStatus::Ready) return;
    FIsSeries = false;
  } else if (command == TCommand::PlaySeries) {
    for (const TSide side : {TSide::Visitors, TSide::Home}) {
      if (!HasTeam(side) || !GetSeriesLineups(side)) return;
    }
    FIsSeries = true;
    FSeriesGamesPlayed = 0;
  } else {
    return;
  }
  FGameState = TGameState::GameStart;
}

void TBaseballEngine::ActAsDefense(TCommand command) {
  switch (command) {
    case TCommand::InfieldIn:
      FInfieldBack = !FInfieldBack;
      NotifyDefenseChange(command);
      break;
    case TCommand::HoldRunner:
      FHoldRunner = !FHoldRunner;
      NotifyDefenseChange(command);
      break;
    case TCommand::Stretch:
      FStretch = !FStretch;
      NotifyDefenseChange(command);
      break;
    case TCommand::IntentionalWalk:
      if (!ConfirmIntentionalWalk()) break;
      StartPlay(TOffensivePlay::IntentionalWalk);
      MarkPitched();
      break;
    case TCommand::Pitch:
      FOffensivePlay = TOffensivePlay::SwingAway;
      FPlayAction = true;
      FGameState = TGameState::OffenseDecides;
      RunDefenseSet();
      MarkPitched();
      break;
    case TCommand::DefenseSubstitute:
    case TCommand::OffenseSubstitute:
      // A change may have spent the man who was needed elsewhere.
      if (CannotContinue(FFieldingSide)) return Forfeit(FBattingSide);
      if (CannotContinue(FBattingSide)) return Forfeit(FFieldingSide);
      RunEndOfLineupChanges();
      break;
    case TCommand::Pause: Pause(); break;
    case TCommand::CancelGame: return UmpiresDecision();
    case TCommand::Rules:
    case TCommand::TimeOut: break;
    default: return;
  }
  NotifyOffenseChange(command);
}

void TBaseballEngine::ActAsOffense(TCommand command) {
  switch (command) {
    case TCommand::HitAway: return GiveSign(command, TOffensivePlay::SwingAway);
    case TCommand::HitAndRun: return GiveSign(command, TOffensivePlay::HitAndRun);
    case TCommand::Bunt: return GiveSign(command, TOffensivePlay::Bunt);
    case TCommand::Steal: return GiveSign(command, TOffensivePlay::Steal);
    case TCommand::TimeOut:
      NotifyOffenseChange(command);
      FPlayAction = true;
      FGameState = TGameState::DefenseDecides;
      RunTimeOut();
      break;
    case TCommand::OffenseSubstitute:
      FPlayAction = true;
      if (CannotContinue(FBattingSide)) return Forfeit(FFieldingSide);
      FGameState = TGameState::DefenseDecides;
      RunEndOfLineupChanges();
      break;
    case TCommand::DefenseSubstitute: RunEndOfLineupChanges(); break;
    case TCommand::Pause: Pause(); break;
    case TCommand::CancelGame: UmpiresDecision(); break;
    default: break;
  }
}

void TBaseballEngine::GiveSign(TCommand command, TOffensivePlay play) {
  if (!ConfirmBatter() || (play == TOffensivePlay::Bunt && !ConfirmBuntWithTwoOuts())) return;
  NotifyOffenseChange(command);
  StartPlay(play);
}

void TBaseballEngine::StartPlay(TOffensivePlay play) {
  FOffensivePlay = play;
  FPlayAction = true;
  FGameState = TGameState::Play;
}

void TBaseballEngine::MarkPitched() {
  EditLineupCard(FFieldingSide).EditStatus(GetFielder(FFieldingSide, TPosition::Pitcher)).HasPitched = true;
}

bool TBaseballEngine::IsAskedFirst(TSide side, bool option) const {
  return option && GetLineupCard(side).GetManagerMode() == TManagerMode::Manual;
}

bool TBaseballEngine::ConfirmIntentionalWalk() const {
  return !IsAskedFirst(FFieldingSide, FSpeedOptions.ConfirmIW) ||
         FNotices.Ask("Confirm", "Do you wish an Intentional Walk?");
}

bool TBaseballEngine::ConfirmBatter() const {
  const bool isPitcher =
      GetLineupCard(FBattingSide).GetSlotPosition(GetBattingSlot(FBattingSide)) == TPosition::Pitcher;
  if (!isPitcher || FBalls > 0 || FStrikes > 0) return true;
  return !IsAskedFirst(FBattingSide, FSpeedOptions.ConfirmPBats) ||
         FNotices.Ask("Confirm", "Do you wish the Pitcher to bat?");
}

bool TBaseballEngine::ConfirmBuntWithTwoOuts() const {
  return FOuts < 2 || !IsAskedFirst(FBattingSide, FSpeedOptions.ConfirmSACWith2Outs) ||
         FNotices.Ask("Confirm", "Do you wish to bunt with 2 outs?");
}

void TBaseballEngine::Pause() {
  FPausedFromState = FGameState;
  FPlayAction = true;
  FGameState = TGameState::Paused;
  NotifyPlayCaption(TPlayCaption::Paused);
}

void TBaseballEngine::ActWhilePaused(TCommand command) {
  if (command == TCommand::Resume) {
    FGameState = FPausedFromState;
    NotifyPlayCaption(TPlayCaption::Clear);
  } else if (command == TCommand::CancelGame) {
    UmpiresDecision();
  }
}

void TBaseballEngine::AnswerPlay(TCommand command, TCommand defaultAnswer) {
  FPlay.DecisionChoice = ToInt(command) - ToInt(defaultAnswer);
  FPlayAction = true;
  FGameState = TGameState::Play;
  RunPlayDecision();
  FinishPlayUnlessAsked();
}

void TBaseballEngine::ActBetweenGames(TCommand command) {
  if (command == TCommand::Resume) {
    StartNextGame();
  } else if (command == TCommand::CancelGame) {
    ReturnToStart();
  }
}

void TBaseballEngine::ActAfterGame(TCommand command) {
  switch (command) {
    case TCommand::PlayGame:
    case TCommand::PlaySeries:
    case TCommand::PlayLeague:
    case TCommand::Rules:
    case TCommand::SelectTeams:
    case TCommand::VisitingLineup:
    case TCommand::HomeLineup:
    case TCommand::DefenseSubstitute:
    case TCommand::OffenseSubstitute:
    case TCommand::CancelGame: return ReturnToStart();
    default: return;
  }
}

void TBaseballEngine::ReturnToStart() {
  for (const auto& card : FCards) card->StartOver();
  ResetGame();
  FGameState = TGameState::BeforeGame;
  Notify({TGameEvent::GameReset});
}

void TBaseballEngine::StartNextGame() {
  ReturnToStart();
  FGameState = TGameState::GameStart;
}

void TBaseballEngine::UmpiresDecision() {
  if (!FRules.ExitDuringGame) {
    FNotices.Notify(platform::TNoticeKind::Information, "Umpire's Decision",
                    "The rules DO NOT allow you to call the game!");
  } else if (!FSpeedOptions.ConfirmExit ||
             FNotices.AskBeforeLoss("Request TO END GAME?", "Game is still in progress. Do you wish to end it?")) {
    EndWithoutResult();
  }
}

}  // namespace engine
