#include <algorithm>

#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"

// What happens on a play: its result, the runners, the fielders' work.

namespace engine {

bool TBaseballEngineExecutor::RunPlayInstruction(TOpcode opcode) {
  switch (opcode) {
    // How the play goes on.
    case TOpcode::RunningPlay: ResolveRunningResult(); break;
    case TOpcode::Ask: AskDecision(); break;
    case TOpcode::Attempt: Test(AttemptAdvance(FCode.Byte())); break;
    case TOpcode::WildThrow: RollWildThrow(); break;
    case TOpcode::Misplay: Test(RollMisplay(ReadPosition())); break;
    case TOpcode::Throw: RollThrow(); break;
    case TOpcode::Relay: RollThrowWithRelay(); break;
    case TOpcode::Rating: {
      const int base = ReadBase();
      const int rating = FCode.Byte();
      const int withTwoOuts = FCode.Byte();
      FPlay.AdvanceRatings[base] = FOuts == 2 ? withTwoOuts : rating;
      break;
    }

    // The batter's result.
    case TOpcode::Hit:
      FPlay.BatterReached = true;
      RecordHit(FCode.Byte());
      break;
    case TOpcode::Walk: {
      const bool onPurpose = FOffensivePlay == TOffensivePlay::IntentionalWalk;
      FPlay.Walk = FPlay.BatterNotCharged = true;
      if (!onPurpose) FPlay.BatterReached = true;
      Count(BatterRecord().Walks);
      Count(PitcherRecord().WalksAllowed);
      if (onPurpose) {
        Count(BatterRecord().IntentionalWalks);
        Count(PitcherRecord().IntentionalWalksAllowed);
      }
      break;
    }
    case TOpcode::HitBatsman:
      FPlay.HitBatsman = FPlay.BatterReached = FPlay.BatterNotCharged = true;
      Count(PitcherRecord().HitBatsmen);
      Count(BatterRecord().HitByPitch);
      break;
    case TOpcode::Interference: Count(BatterRecord().Interferences); break;
    case TOpcode::Strikeout:
      FPlay.Strikeout = true;
      Count(BatterRecord().Strikeouts);
      Count(PitcherRecord().StrikeoutsPitched);
      break;
    case TOpcode::Sacrifice: RecordSacrifice(); break;
    case TOpcode::FieldersChoice: FPlay.FieldersChoice = true; break;
    case TOpcode::NoCharge: FPlay.BatterNotCharged = true; break;
    case TOpcode::GoesOn: FPlay.PAComplete = false; break;
    case TOpcode::Mark:  // a mark that nothing asks for
      break;

    // The pitch.
    case TOpcode::Strike: AddStrikes(1); break;
    case TOpcode::Ball: AddBalls(1); break;
    case TOpcode::Balk:
      FPlay.Balk = true;
      FPlay.NoRBIRunUnearned = false;
      Count(PitcherRecord().Balks);
      NotifyPlayCaption(TPlayCaption::Balk);
      break;
    case TOpcode::WildPitch:
      FPlay.WildPitch = true;
      FPlay.NoRBIRunUnearned = false;
      Count(PitcherRecord().WildPitches);
      NotifyPlayCaption(TPlayCaption::WildPitch);
      break;
    case TOpcode::PassedBall:
      FPlay.PassedBall = true;
      Count(FielderRecord(TPosition::Catcher).PassedBalls);
      NotifyPlayCaption(TPlayCaption::PassedBall);
      break;

    // Runners.
    case TOpcode::Move: {
      const int from = FCode.Byte();
      MoveRunner(from, FCode.Byte());
      break;
    }
    case TOpcode::Steal: StealBase(FCode.Byte()); break;
    case TOpcode::Caught: {
      const int base = ReadBase();
      Count(RunnerRecord(base).CaughtStealing.at(base - 1));
      Count(FielderRecord(TPosition::Catcher).CaughtCatching.at(base - 1));
      break;
    }
    case TOpcode::PickOff: {
      const TPosition position = ReadPosition();
      const int base = ReadBase();
      Count(FielderRecord(position).PickOffs.at(base - 1));
      Count(RunnerRecord(base).PickedOff.at(base - 1));
      break;
    }

    // Fielders.
    case TOpcode::Assist: RecordFieldingCredit(TCredit::Assist, ReadPosition()); break;
    case TOpcode::Error: RecordFieldingCredit(TCredit::Error, ReadPosition()); break;
    case TOpcode::Putout: {
      const TPosition position = ReadPosition();
      const int base = ReadBase();
      RecordFieldingCredit(TCredit::Putout, position, base);
      FBases[base] = {};
      NotifyRunnerChanged(base);
      if (FOuts == 3) Stop();
      break;
    }

    // Who can't go on, and who is weakened.
    case TOpcode::FielderOut: {
      const TPosition position = ReadPosition();
      TakeOut(FFieldingSide, GetFielder(FFieldingSide, position), static_cast<TLeaving>(FCode.Byte()));
      NotifyFielderChanged(position);
      break;
    }
    case TOpcode::RunnerOut: {
      const int base = ReadBase();
      TakeOut(FBattingSide, FBases[base].Runner, static_cast<TLeaving>(FCode.Byte()));
      NotifyRunnerChanged(base);
      break;
    }
    case TOpcode::Grade: {
      const TSide side = ReadSide();
      ChangePitcherGrade(side, ReadChange());
      break;
    }
    case TOpcode::RunModifier: {
      const RSidePlayer who = ReadPlayerIfAny();
      const int change = ReadChange();
      if (who.Player != NoPlayer) FRunnerModifier = std::clamp(FRunnerModifier + change, -Dice, Dice);
      break;
    }
    case TOpcode::Speed: {
      const RSidePlayer who = ReadPlayer();
      ChangeSpeed(who, ReadChange());
      break;
    }

    // The umpires.
    case TOpcode::Warn:
      ++FWarnings;
      NotifyPlayCaption(TPlayCaption::Warning);
      break;
    case TOpcode::CallGame:
      for (int unread = 0; unread < 4; ++unread) FCode.Byte();
      if (FRandom.Draw(2) == 1) FGameEnd = TGameEnd::Called;
      FPlay.PAComplete = FPlay.FieldersChoice = false;
      FPlay.HitBases = FPlay.Errors = 0;
      FPlay.Sacrifice = RPlay::TSacrifice::None;
      break;
    default: return false;
  }
  return true;
}

void TBaseballEngineExecutor::AddBalls(int count) {
  FBalls += count;
  Notify({TGameEvent::CountChanged});
}

void TBaseballEngineExecutor::AddStrikes(int count) {
  FStrikes += count;
  Notify({TGameEvent::CountChanged});
}

void TBaseballEngineExecutor::TakeOut(TSide side, TRosterIndex player, TLeaving why) {
  if (why == TLeaving::Injured) return InjurePlayer(side, player);
  EditLineupCard(side).SetPlayerStatus(player, TRole::Ejected, 0, 0, TPosition::None);
}

void TBaseballEngineExecutor::ChangePitcherGrade(TSide side, int change) {
  const TRosterIndex player = GetFielder(side, TPosition::Pitcher);
  if (player == NoPlayer) return;
  TPlayerGameStatus& pitcher = EditLineupCard(side).EditStatus(player);
  const auto apply = [&](std::uint8_t& grade) {
    grade = static_cast<std::uint8_t>(std::clamp(grade + change, 1, MaxGrade));
  };
  apply(pitcher.PlayGrade);
  if (side != FFieldingSide) return;
  apply(pitcher.RestingGrade);
  NotifyFielderChanged(TPosition::Pitcher);
}

void TBaseballEngineExecutor::ChangeSpeed(const RSidePlayer& who, int change) {
  storage::TPlayer& player = EditLineupCard(who.Side).EditPlayer(who.Player);
  storage::RPlayerRecord card = player.GetRecord();
  card.Speed = static_cast<std::uint8_t>(std::clamp(card.Speed + change, 1, 20));
  player.SetRecord(card);
}

}  // namespace engine
