#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"

// What the game does at its steps: each has a table that leads to a block.

namespace engine {

namespace {

// How much is said between plays grows with the broadcast level.
constexpr int SomeTalk = 2, MuchTalk = 3;

// In the order of their blocks in the table.
enum class TSubstitution {
  BatsFor,
  RunsFor,
  PitcherBatsForDH,
  Enters,
  ChangesPosition,
  StaysIn,
  DHMoves,
  NewPitcher,
  PitcherIntoOrder
};

// The card is as it was before the change.
TSubstitution GetSubstitution(const TLineupCard& card, const RLineupChange& change) {
  const TRosterIndex pitcher = card.GetSlotPlayer(PitchersSlot);
  if (change.Kind == RLineupChange::TKind::Runner) {
    if (change.Base != HomePlate) return TSubstitution::RunsFor;
    return change.Player == pitcher ? TSubstitution::PitcherBatsForDH : TSubstitution::BatsFor;
  }
  const TPosition position = card.GetSlotPosition(change.Slot);
  if (change.Player == NoPlayer || change.Player == card.GetSlotPlayer(change.Slot)) {
    if (position == TPosition::None) return TSubstitution::StaysIn;
    return position == TPosition::DesignatedHitter ? TSubstitution::DHMoves : TSubstitution::ChangesPosition;
  }
  if (change.Player == pitcher) return TSubstitution::PitcherIntoOrder;
  const bool pitches = position == TPosition::Pitcher && change.Position == TPosition::Pitcher;
  return change.Slot == PitchersSlot || pitches ? TSubstitution::NewPitcher : TSubstitution::Enters;
}

enum class TEnding { Final, RainOut, Called, Forfeit, Tie, Cancelled };  // in the order of their blocks, too

std::optional<TEnding> FindEnding(TGameStatus status) {
  switch (status) {
    case TGameStatus::Final: return TEnding::Final;
    case TGameStatus::RainOut: return TEnding::RainOut;
    case TGameStatus::Called: return TEnding::Called;
    case TGameStatus::Forfeit:
    case TGameStatus::EarlyForfeit: return TEnding::Forfeit;
    case TGameStatus::Tie: return TEnding::Tie;
    case TGameStatus::Cancelled: return TEnding::Cancelled;
    default: return std::nullopt;
  }
}

}  // namespace

void TBaseballEngineExecutor::RunNextHalfInning() {
  if (FInning == 1 && FBattingSide == TSide::Visitors) FStatistics.StartGame();
  Run(FTables.GetBeginHalfBlock(GetLevel(), FBattingSide, FInning), TRunKind::Step);
}

void TBaseballEngineExecutor::RunInitPlateAppearance() {
  if (IsOffenseValid() && IsDefenseValid()) IntroduceBatter();
  if (!FPAContinues) FRunnerModifier = 0;
}

void TBaseballEngineExecutor::IntroduceBatter() {
  const int level = GetLevel(), lead = GetRunLead(FBattingSide);
  const TBaseSituation bases = GetBaseSituation();
  const TRosterIndex batter = FBases[HomePlate].Runner;
  if (!FPAContinues && (FBattingSide != FLastUpNextSide || batter != FLastUpNextBatter)) {
    if (level >= SomeTalk) Run(FTables.GetUpNextBlock(lead, bases), TRunKind::Introduction);
    if (level >= MuchTalk) {
      Run(FTables.GetSituationBlock(bases, FOuts, lead, FInning), TRunKind::Introduction);
      FLastUpNextSide = FBattingSide;
      FLastUpNextBatter = batter;
    }
    if (level >= SomeTalk) Run(FTables.GetStreaksLeaderBlock(level), TRunKind::Introduction);
  }
  if (level >= MuchTalk) Run(FTables.GetStepsInBlock(bases, lead, FInning), TRunKind::Introduction);
  Notify({.Kind = TGameEvent::BlockEnded, .Run = TRunKind::AllIntroductions});
}

// A group of substitutions is announced once, then each of them.
void TBaseballEngineExecutor::RunLineupChange(const RLineupChange& change) {
  ClearCalls();
  const bool ofRunner = change.Kind == RLineupChange::TKind::Runner;
  const bool isKnown = ofRunner ? change.Base >= HomePlate && change.Base <= 3
                                : change.Kind == RLineupChange::TKind::Slot && change.Slot > 0;
  if (!isKnown) return;

  const TSubstitution substitution = GetSubstitution(GetLineupCard(change.Side), change);
  FLastLineupChange = change;
  if (FSubBeginArmed) Run(FTables.GetSubBeginBlock(ofRunner ? 1 : 0), TRunKind::LineupChange);
  FSubBeginArmed = false;
  Run(FTables.GetSubBlock(static_cast<int>(substitution)), TRunKind::LineupChange);
  FLastLineupChange = {};
}

void TBaseballEngineExecutor::RunEndOfLineupChanges() {
  RunInitPlateAppearance();
  FSubBeginArmed = true;
}

void TBaseballEngineExecutor::RunDefenseSet() {
  if (GetLevel() >= MuchTalk) Run(FTables.GetPitcherSetBlock(0), TRunKind::Step);
}

void TBaseballEngineExecutor::RunTimeOut() {
  if (GetLevel() >= MuchTalk) Run(FTables.GetTimeOutBlock(1), TRunKind::Step);
}

void TBaseballEngineExecutor::RunPlay() {
  ClearCalls();
  FOpcode = 0;
  try {
    PreparePitcherForPlay();
    ExpireOffensivePlay();
    RollPlateAppearance();
  } catch (const std::exception& error) {
    ReportError(error);
    CountBatterOut();
    return;
  }
  RunPlayDecision();
}

// The decision's instruction runs again and finds the answer.
void TBaseballEngineExecutor::RunPlayDecision() {
  if (!Execute(TRunKind::Play)) CountBatterOut();
}

// After a play that failed the batter is out; otherwise the half inning might never end.
void TBaseballEngineExecutor::CountBatterOut() {
  FPlay.PAComplete = true;
  if (!FBases[HomePlate].IsOccupied() || FOuts == 3) return;
  RecordOut({TCredit::Putout, TPosition::Catcher, HomePlate});
  FBases[HomePlate] = {};
  NotifyRunnerChanged(HomePlate);
}

void TBaseballEngineExecutor::RunEndOfPlay() {
  SettlePitcherFatigue();
  if (FPlay.Runs == 0 || FWalkOff || GetLevel() < SomeTalk) return;
  const int leadBefore = GetRunLead(FBattingSide) - FPlay.Runs;
  Run(FTables.GetScoringBlock(leadBefore, FPlay.Runs), TRunKind::Step);
}

void TBaseballEngineExecutor::RunEndOfHalfInning() {
  if (FGameOverPending || GetLevel() < SomeTalk) return;
  Run(FTables.GetEndHalfBlock(FBattingSide, FInning), TRunKind::Step);
}

void TBaseballEngineExecutor::RunEndOfGame() {
  const std::optional<TEnding> ending = FindEnding(GetGameStatus());
  if (ending && GetLevel() >= SomeTalk) Run(FTables.GetEndOfGameBlock(static_cast<int>(*ending)), TRunKind::Step);
}

}  // namespace engine
