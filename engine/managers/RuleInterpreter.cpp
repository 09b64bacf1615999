#include "engine/managers/RuleInterpreter.h"

#include <array>

namespace engine {

namespace {

constexpr std::size_t StackSize = 512, MemoSize = 2048;
constexpr int StepLimit = 200'000, SetDepthLimit = 32;
constexpr int Invalid = -1;

// Opcodes that steer the machine. What is below 200 computes, what is from 200 to 232 decides.
enum TOpcode : int {
  Jump = 240,
  JumpWhenTrue = 241,
  JumpWhenNotTrue = 242,
  JumpKeepingTrue = 243,
  JumpKeepingNotTrue = 244,
  Constant = 245,
  Argument = 246,
  SymbolValue = 247,
  CallValue = 250,
  ReturnValue = 251,
  End = 254,
};
constexpr int FirstDecision = 200, LastDecision = 232, LastPrimitive = 195;

// How many entries an operation takes from the stack.
constexpr std::array<std::int8_t, 256> BuildArity() {
  std::array<std::int8_t, 256> arity{};
  arity.fill(Invalid);
  const auto set = [&arity](int first, int last, int count) {
    for (int i = first; i <= last; ++i) arity[static_cast<std::size_t>(i)] = static_cast<std::int8_t>(count);
  };
  set(0, 0, 0), set(2, 2, 0), set(3, 3, 2), set(4, 4, 1), set(5, 6, 2), set(7, 7, 0), set(8, 9, 1);
  set(10, 28, 2), set(29, 30, 0), set(31, 31, 1), set(32, 33, 2), set(34, 35, 3), set(36, 51, 0), set(52, 53, 1);
  set(54, 54, 2), set(55, 63, 1), set(64, 65, 0), set(66, 66, 1), set(67, 67, 2), set(68, 68, 1), set(70, 70, 2);
  set(71, 71, 1), set(72, 72, 2), set(73, 84, 1), set(85, 93, 0), set(94, 94, 1), set(95, 97, 0), set(98, 99, 1);
  set(100, 101, 2), set(102, LastPrimitive, 1);
  set(201, 212, 0), set(213, 213, 3), set(216, 216, 2), set(218, 222, 1), set(223, LastDecision, 0);
  return arity;
}
constexpr std::array<std::int8_t, 256> Arity = BuildArity();

}  // namespace

TRuleInterpreter::TRuleInterpreter(const TBaseballEngine& engine) : FEngine(engine), FMemo(MemoSize) {
  FStack.reserve(StackSize);
  FFrames.reserve(StackSize / 2);
}

void TRuleInterpreter::Attach(const TManagerRuntime& manager, TSide side) {
  FManager = &manager;
  FSide = side;
  FSeed = FEngine.GetRandom().GetSeed();
  FLists.clear();
  FStepsLeft = StepLimit;
  ++FRound;
}

void TRuleInterpreter::Detach() {
  FManager = nullptr;
  FSide = TSide::None;
}

TRuleInterpreter::RResult TRuleInterpreter::Run(int block, int decision, TExCmmdSequenceController* commands) {
  if (!FManager) return {TOutcome::Failed, TError::NoManager, {}};
  FCode = FManager->GetBlock(block);
  if (FCode.empty()) return {TOutcome::Failed, TError::NoBlock, {}};
  FDecision = decision;
  FCommands = commands;
  FError = TError::None;
  FRejected = FStopped = false;
  FAt = 0;
  FStack.clear();
  FFrames.clear();
  while (!FStopped && !HasFailed()) Step();
  if (HasFailed()) return {TOutcome::Failed, FError, {}};
  return {FRejected ? TOutcome::Rejected : TOutcome::Done, TError::None, FStack.empty() ? TDAT() : FStack.back()};
}

bool TRuleInterpreter::Spend(std::int64_t steps) {
  FStepsLeft = steps > FStepsLeft ? -1 : FStepsLeft - steps;
  if (FStepsLeft < 0) Fail(TError::BeyondLimit);
  return FStepsLeft >= 0;
}

TDAT TRuleInterpreter::MakeSet(RValueList& list) {
  list.Measure();
  if (list.Depth > SetDepthLimit) Fail(TError::BeyondLimit);
  Spend(std::ssize(list.Values));
  return TDAT::OfSet(&list);
}

bool TRuleInterpreter::HasEntries(int count) {
  const std::size_t first =
      FFrames.empty() ? 0 : FFrames.back().Base + 1 + static_cast<std::size_t>(FFrames.back().ArgumentCount);
  if (FStack.size() >= first + static_cast<std::size_t>(count)) return true;
  Fail(TError::StackEmpty);
  return false;
}

void TRuleInterpreter::Push(const TDAT& value) {
  if (FStack.size() + 2 * FFrames.size() >= StackSize) return Fail(TError::StackFull);  // a frame takes two entries
  FStack.push_back(value);
}

// The unsigned 16-bit number `at` bytes behind the opcode; a block that ends before it is damaged.
int TRuleInterpreter::Operand(int at) const {
  const std::size_t position = FAt + static_cast<std::size_t>(at);
  return position + 1 < FCode.size() ? FCode[position] | FCode[position + 1] << 8 : -1;
}

void TRuleInterpreter::Step() {
  if (!Spend(1)) return;
  if (FAt >= FCode.size()) return Fail(TError::InvalidOperation);
  const int operation = FCode[FAt];
  if (operation <= LastDecision) {
    const int count = Arity[static_cast<std::size_t>(operation)];
    if (count == Invalid) return Fail(TError::InvalidOperation);
    if (!HasEntries(count)) return;
    if (operation >= FirstDecision) {
      Decide(operation);
      if (!HasFailed()) Pop(count);
    } else {
      Primitive(operation);
    }
    return Skip(1);
  }
  if (operation == End) {
    FStopped = true;
    return;
  }
  const int operand = Operand(1);
  if (operand < 0) return Fail(TError::InvalidOperation);
  switch (operation) {
    case Jump:
      return Skip(operand);
    case JumpWhenTrue:
    case JumpWhenNotTrue:
    case JumpKeepingTrue:
    case JumpKeepingNotTrue:
      return Branch(operation);
    case Constant:
      PushConstant(operand);
      return Skip(3);
    case Argument:
      PushArgument(operand);
      return Skip(3);
    case SymbolValue:
      Push(TDAT::OfSymbol(operand));
      return Skip(3);
    case CallValue:
      return Call(operand);
    case ReturnValue:
      return Return(operand);
    default:
      return Fail(TError::InvalidOperation);
  }
}

void TRuleInterpreter::Branch(int operation) {
  if (!HasEntries(1)) return;
  const int otherwise = Operand(3);
  if (otherwise < 0) return Fail(TError::InvalidOperation);
  if (Entry(0).IsNull()) return Skip(otherwise);
  const bool jumpsWhenTrue = operation == JumpWhenTrue || operation == JumpKeepingTrue;
  const bool jumps = Entry(0).IsTrue() == jumpsWhenTrue;
  if (!jumps || operation == JumpWhenTrue || operation == JumpWhenNotTrue) Pop(1);
  Skip(jumps ? Operand(1) : 5);
}

// A player whom the rules name is one of the manager's own side, or nobody.
void TRuleInterpreter::PushConstant(int number) {
  const TDAT* constant = FManager->FindConstant(number);
  if (!constant) return Fail(TError::NoValue);
  if (constant->GetKind() != TValueKind::Player) return Push(*constant);
  Push(TDAT::OfRosterPlayer(FSide, FEngine.GetLineupCard(FSide).FindPlayer(constant->GetPlayerId())));
}

// 1 is the first argument; 0 the function itself.
void TRuleInterpreter::PushArgument(int number) {
  if (FFrames.empty() || number > FFrames.back().ArgumentCount) return Fail(TError::Frame);
  Push(FStack[FFrames.back().Base + static_cast<std::size_t>(number)]);
}

namespace {

// Calls with up to two plain arguments are remembered. 0: this one isn't.
std::uint64_t GetMemoKey(int block, const TDAT* arguments, int count) {
  if (count > 2) return 0;
  auto key = static_cast<std::uint64_t>(block) << 2 | static_cast<std::uint64_t>(count);
  for (int i = 0; i < count; ++i) {
    if (!arguments[i].IsMemoizable()) return 0;
    key = key << 20 | arguments[i].GetMemoKey();
  }
  return key;
}

std::size_t GetMemoPlace(std::uint64_t key) {
  return (key * 0x9E3779B97F4A7C15u) >> 53;
}
static_assert(MemoSize == 1u << (64 - 53));

}  // namespace

void TRuleInterpreter::Call(int argumentCount) {
  if (!HasEntries(argumentCount + 1)) return;
  const std::size_t base = FStack.size() - 1 - static_cast<std::size_t>(argumentCount);
  const int called = FStack[base].GetSymbolId();
  if (called < TManagerRuntime::FirstBlock) {
    const int arity = called > LastPrimitive ? Invalid : Arity[static_cast<std::size_t>(called)];
    if (arity == Invalid || arity > argumentCount) return Fail(TError::InvalidOperation);
    const std::size_t rest = FStack.size() - static_cast<std::size_t>(arity);
    Primitive(called);
    if (HasFailed()) return;
    const bool hasResult = FStack.size() > rest;
    if (hasResult) FStack[base] = FStack.back();
    FStack.resize(hasResult ? base + 1 : base);
    return Skip(3);
  }
  const std::uint64_t key = GetMemoKey(called, FStack.data() + base + 1, argumentCount);
  const RMemo& memo = FMemo[GetMemoPlace(key)];
  if (key != 0 && memo.Key == key && memo.Round == FRound) {
    FStack.resize(base);
    Push(memo.Value);
    return Skip(3);
  }
  const auto code = FManager->GetBlock(called);
  if (code.empty()) return Fail(TError::NoBlock);
  if (FStack.size() + 2 * FFrames.size() + 2 > StackSize) return Fail(TError::StackFull);
  FFrames.push_back({FCode, FAt + 3, base, argumentCount, called});
  FCode = code;
  FAt = 0;
}

// The operand counts the frame's own two entries with the arguments.
void TRuleInterpreter::Return(int operand) {
  if (FFrames.empty() || operand != FFrames.back().ArgumentCount + 2) return Fail(TError::Frame);
  const RFrame frame = FFrames.back();
  if (FStack.size() != frame.Base + static_cast<std::size_t>(frame.ArgumentCount) + 2) return Fail(TError::StackEmpty);
  FFrames.pop_back();
  const TDAT result = FStack.back();
  const std::uint64_t key = GetMemoKey(frame.Block, FStack.data() + frame.Base + 1, frame.ArgumentCount);
  if (key != 0) FMemo[GetMemoPlace(key)] = {key, FRound, result};
  FStack.resize(frame.Base);
  FStack.push_back(result);
  FCode = frame.Code;
  FAt = frame.At;
}

// Runs a function to its end in the middle of another operation.
TDAT TRuleInterpreter::Apply(const TDAT& function, std::initializer_list<TDAT> arguments) {
  if (FStopped || !Spend(1)) return {};
  const auto code = FCode;
  const auto at = FAt;
  const std::size_t size = FStack.size();
  Push(function);
  for (const TDAT& argument : arguments) Push(argument);
  if (HasFailed()) return {};
  const std::size_t depth = FFrames.size();
  Call(static_cast<int>(arguments.size()));
  while (!FStopped && !HasFailed() && FFrames.size() > depth) Step();
  if (HasFailed() || FStopped) return {};
  const TDAT result = FStack.size() > size ? FStack.back() : TDAT();
  FStack.resize(size);
  FCode = code;
  FAt = at;
  return result;
}

void TRuleInterpreter::Primitive(int operation) {
  constexpr int Reject = 36, NoOperation = 2, NoOperationEither = 7;
  if (operation == Reject) FRejected = true;
  if (operation == Reject || operation == NoOperation || operation == NoOperationEither) return;
  const TDAT result = Compute(operation);
  if (HasFailed()) return;
  Pop(Arity[static_cast<std::size_t>(operation)]);
  Push(result);
}

}  // namespace engine
