#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/game/InPlayDecisions.h"
#include "engine/plays/Executor.h"
#include "engine/plays/Queries.h"

// What is tried while a play is on: steals, throws, misplays, and what the managers are asked.

namespace engine {

namespace {

constexpr int ThreeDice = 216;

// A runner's steal letter, 0 to 8, says in which situations he is used to running. In the others his chance is cut to
// what the dice gave him, or to less.
constexpr int LastStealLetter = 8;

struct RSituation {
  int Lead, Outs, Inning;

  bool IsLeadOutside(int from, int to) const { return Lead < from || Lead > to; }
};

int LimitStealOfSecond(int letter, int chance, int dice, const RSituation& now) {
  const int lead = now.Lead, outs = now.Outs, inning = now.Inning;
  switch (letter) {
    case 1: return lead < -2 ? std::max({chance - 5, dice, 1}) : chance;
    case 2: return !now.IsLeadOutside(-2, 2) || (lead >= -2 && inning > 5) ? chance : std::min(dice, 27);
    case 3: return (now.IsLeadOutside(-1, 2) || outs == 0) && (lead < -1 || inning < 6) ? std::min(dice, 24) : chance;
    case 4:
      return (now.IsLeadOutside(-1, 1) || outs == 0) && (now.IsLeadOutside(-1, 4) || inning < 7) ? std::min(dice, 21)
                                                                                                 : chance;
    case 5:
      if (!now.IsLeadOutside(-1, 1) && outs > 0 && inning > 6) return chance;
      return now.IsLeadOutside(-1, 2) || inning < 10 ? std::min(dice, 18) : chance;
    case 6: return (lead != -1 || outs != 2) && (lead != 0 || inning < 8) ? std::min(dice, 18) : chance;
    case 7: return lead < 5 || inning < 9 ? std::min(dice, 9) : chance;
    default: return chance;
  }
}

int LimitStealOfHome(int letter, int chance, int dice, const RSituation& now) {
  const int outs = now.Outs, inning = now.Inning;
  switch (letter) {
    case 0: return outs == 0 ? std::min(dice, 24) : chance;
    case 1: return outs != 2 ? std::min(dice, 21) : chance;
    case 2: return now.IsLeadOutside(-1, 1) || outs != 2 ? std::min(dice, 18) : chance;
    case 3: return now.IsLeadOutside(-1, 0) || outs != 2 || inning < 5 ? std::min(dice, 17) : chance;
    case 4: return now.IsLeadOutside(-1, 0) || outs != 2 || inning < 7 ? std::min(dice, 16) : chance;
    default: return 0;
  }
}

int LimitStealOfThird(int letter, int chance, int dice, const RSituation& now) {
  const int lead = now.Lead, outs = now.Outs, inning = now.Inning;
  switch (letter) {
    case 0: return outs > 1 ? std::min(dice, 30) : chance;
    case 1: return lead < -1 || outs > 1 ? std::min(dice, 27) : chance;
    case 2: return now.IsLeadOutside(-1, 1) || outs > 1 ? std::min(dice, 24) : chance;
    case 3: return now.IsLeadOutside(-1, 1) || outs != 1 ? std::min(dice, 21) : chance;
    case 4: return now.IsLeadOutside(-1, 0) || outs != 1 ? std::min(dice, 18) : chance;
    case 5: return now.IsLeadOutside(-1, 0) || outs != 1 || inning < 6 ? std::min(dice, 18) : chance;
    default: return 0;
  }
}

}  // namespace

// Whether the runner who tries to steal this base is safe.
bool TBaseballEngineExecutor::AttemptAdvance(int base) {
  if (base > 3) throw std::out_of_range("BBE Invalid base.");
  FPlay.LastAdvanceBase = base;
  const storage::RPlayerRecord& runner = GetRunnerCard(GetBaseBefore(base));
  const int letter = runner.StealAllowance;
  const RSituation now{GetRunLead(FBattingSide), FOuts, FInning};
  int chance = std::clamp(runner.StealSuccess + FRunnerModifier, 0, Dice);
  const int dice = FRandom.Draw(chance);
  if (base != HomePlate) chance -= GetFielderCard(TPosition::Catcher).ThrowingRating;

  if (base == 2) {
    const bool isWatched = FRandom.Draw(2) > 0 && FHoldRunner;
    if (isWatched) chance = LimitStealOfSecond(letter, chance, dice, now);
    if (!FHoldRunner) chance += 2;
    chance -= GetFielderCard(TPosition::Pitcher).MoveToFirst;
    if (FBases[3].IsOccupied()) ++chance;
  } else if (base == HomePlate) {
    if (FRandom.Draw(Dice) > 3 && letter <= LastStealLetter) chance = LimitStealOfHome(letter, chance, dice, now);
    chance -= 15;
    if (FBases[1].IsOccupied() && !FBases[2].IsOccupied()) chance += 2;
  } else if (base == 3) {
    if (FRandom.Draw(Dice) > 11 && letter <= LastStealLetter) chance = LimitStealOfThird(letter, chance, dice, now);
    chance -= 5;
    const storage::THand bats = GetBatterCard().Bats;
    const bool isRightHander = GetFielderCard(TPosition::Pitcher).Throws == storage::THand::Right;
    if (bats == storage::THand::Left || (bats == storage::THand::Both && isRightHander)) ++chance;
  }
  return FRandom.Draw(Dice) < chance;
}

// After an attempt to steal second or third the catcher may throw the ball away.
void TBaseballEngineExecutor::RollWildThrow() {
  constexpr std::array<int, 5> chances = {22, 14, 8, 4, 2};  // for ratings 5 to 9
  const int rating = GetFieldingRating(TPosition::Catcher);
  if (rating < 5 || rating > 9) throw std::out_of_range("BBE Invalid fielding rating.");
  int chance = chances[static_cast<std::size_t>(rating - 5)];
  if (IsOutOfPosition(TPosition::Catcher)) chance *= 2;
  if (chance <= FRandom.Draw(ThreeDice)) return;
  LoadCodeBlock(FTables.GetWildThrowBlock(FPlay.LastAdvanceBase, FPABaseSituation, FRandom.Draw(Dice) + 1));
}

bool TBaseballEngineExecutor::RollMisplay(TPosition position) {
  constexpr std::array<int, 5> chances = {14, 0, 10, 9, 11};  // catcher to shortstop
  const int infielder = ToInt(position) - ToInt(TPosition::Catcher);
  if (infielder < 0 || infielder >= std::ssize(chances)) throw std::out_of_range("BBE Invalid position.");
  const int chance = chances[static_cast<std::size_t>(infielder)] - GetFieldingRating(position);
  if (FRandom.Draw(ThreeDice) >= chance) return false;
  if (position == TPosition::Catcher) FPlay.CatcherMisplay = true;
  if (position == TPosition::SecondBase || position == TPosition::Shortstop) FPlay.SecondBaseMisplay = true;
  if (position == TPosition::ThirdBase) FPlay.ThirdBaseMisplay = true;
  return true;
}

// How likely the runner from `base` beats the throw, in 36. A relayed throw goes to another runner first.
int TBaseballEngineExecutor::ThrowRating(int base, std::optional<int> relayBase) const {
  const auto getSpeed = [&](int from) {
    return GetCardOf(FBattingSide, FPlay.BasesBefore.at(static_cast<std::size_t>(from)).Runner).Speed;
  };
  int rating = FPlay.AdvanceRatings.at(static_cast<std::size_t>(base));

  int arms = 0, throws = 0;
  for (int i = FPlay.ThrowStart; i <= FPlay.FieldingCount; ++i) {
    const RFieldingCredit& credit = FPlay.FieldingCredits[i];
    if (credit.Kind != TCredit::Assist) continue;
    arms += GetFielderCard(credit.Position).Arm;
    ++throws;
  }
  const int speed = getSpeed(base);
  rating += speed - arms / std::max(1, throws);

  if (base == 1 && FHoldRunner) {
    const int move = GetFielderCard(TPosition::Pitcher).MoveToFirst;
    if (move >= 2) rating -= move - 1;
  } else if (base == 1 && speed >= 7) {
    ++rating;
  }
  if (!relayBase) return rating;

  rating = rating <= 1 ? 16 : rating <= 30 ? 16 - rating / 3 : rating <= 35 ? 3 * (rating - 30) + 6 : 24;
  return rating + getSpeed(*relayBase) - (FPlay.ThrowMade ? 0 : 15);
}

TBaseballEngineExecutor::TThrowOutcome TBaseballEngineExecutor::RollThrowOutcome(TPosition receiver, int rating,
                                                                                 int cases) {
  using enum TThrowOutcome;
  constexpr int hopeless = 8, easy = 28;  // ratings
  const bool isSafe = FRandom.Draw(Dice) < rating;
  FPlay.ThrowMade = true;
  const bool lacksLastCase = cases == static_cast<int>(SafeByFar);
  if (isSafe) return rating < easy || lacksLastCase ? Safe : SafeByFar;
  if (RollMisplay(receiver)) return Misplay;
  return rating <= hopeless ? OutByFar : Out;
}

void TBaseballEngineExecutor::BranchOnThrow(TPosition receiver, int rating) {
  const int cases = FCode.Byte();
  FCode.Choose(static_cast<int>(RollThrowOutcome(receiver, rating, cases)), cases - 1);
}

void TBaseballEngineExecutor::RollThrow() {
  const TPosition receiver = ReadPosition();
  const int base = ReadBase();
  BranchOnThrow(receiver, ThrowRating(base, {}));
}

void TBaseballEngineExecutor::RollThrowWithRelay() {
  const TPosition receiver = ReadPosition();
  const int relayBase = ReadBase();
  const int base = ReadBase();
  BranchOnThrow(receiver, ThrowRating(base, relayBase));
}

// A manager has to say how the play goes on. The run stops here, and the same instruction runs again with his choice.
void TBaseballEngineExecutor::AskDecision() {
  const int standard = FCode.Byte();
  const int number = FCode.Byte();
  const int choices = FCode.Byte();
  if (number < 1 || number > RInPlayDecision::MaxNumber) throw std::out_of_range("BBE Invalid decision.");
  const RInPlayDecision& decision = GetInPlayDecision(FPABaseSituation, number);
  if (FPlay.DecisionNumber == RPlay::NoDecision) {
    for (int base = HomePlate; base <= 3; ++base) NotifyRunnerChanged(base);
    if (FPlay.FieldingCount > 0) NotifyFielderChanged(FPlay.GetLastCreditPosition());
    FPlay.DecisionNumber = number;
    FGameState = decision.IsForDefense() ? TGameState::DefenseAnswers : TGameState::OffenseAnswers;
    if (!decision.IsForDefense()) ++FPlay.OffenseDecisions;
    FCode.RepeatInstruction();
    FCallStack.clear();
    FStopped = true;
    return;
  }
  const int choice = FPlay.DecisionChoice == RPlay::DefaultChoice ? standard : FPlay.DecisionChoice;
  FPlay.DecisionSettings[static_cast<std::size_t>(number)] = choice;
  if (decision.IsForDefense()) FPlay.ChosenOption = decision.FindOption(choice).value_or(TPlayOption::Hold);
  FPlay.DecisionNumber = RPlay::NoDecision;
  FCode.Choose(choice - 1, choices - 1);
}

}  // namespace engine
