#include "engine/managers/RuleInterpreter.h"

namespace engine {

namespace {

constexpr std::size_t StackSize = 512;
constexpr int StepLimit = 200'000, SetDepthLimit = 32;

}  // namespace

TRuleInterpreter::TRuleInterpreter(const TBaseballEngine& engine) : FEngine(engine) {
  FStack.reserve(StackSize);
  FFrames.reserve(StackSize / FrameEntries);
}

void TRuleInterpreter::Attach(const TManagerRuntime& manager, TSide side) {
  FManager = &manager;
  FSide = side;
  FSeed = FEngine.GetRandom().GetSeed();
  FLists.clear();
  FStepsLeft = StepLimit;
  FMemo.Clear();
}

void TRuleInterpreter::Detach() {
  FManager = nullptr;
  FSide = TSide::None;
}

TRuleInterpreter::RResult TRuleInterpreter::Run(int block, int decision, TExCmmdSequenceController* commands) {
  if (!FManager) return {TOutcome::Failed, TError::NoManager, {}};
  FCode = FManager->GetCodeBlock(block);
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
  if (FStack.size() + FrameEntries * FFrames.size() >= StackSize) return Fail(TError::StackFull);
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
  const auto operation = static_cast<TRuleOpcode>(FCode[FAt]);
  if (const ROpcodeInfo info = GetOpcodeInfo(operation); info.Group != TOpcodeGroup::None) {
    if (!HasEntries(info.Arity)) return;
    if (info.Group == TOpcodeGroup::Decision) {
      Decide(GetDecision(operation));
      if (!HasFailed()) Pop(info.Arity);
    } else {
      Primitive(operation, info);
    }
    return Skip(1);
  }
  if (operation == TRuleOpcode::End) {
    FStopped = true;
    return;
  }
  const int operand = Operand(1);
  if (operand < 0) return Fail(TError::InvalidOperation);
  switch (operation) {
    case TRuleOpcode::Jump: return Skip(operand);
    case TRuleOpcode::JumpWhenTrue:
    case TRuleOpcode::JumpWhenNotTrue:
    case TRuleOpcode::JumpKeepingTrue:
    case TRuleOpcode::JumpKeepingNotTrue: return Branch(operation);
    case TRuleOpcode::PushConstant: PushConstant(operand); return Skip(SteeringSize);
    case TRuleOpcode::PushArgument: PushArgument(operand); return Skip(SteeringSize);
    case TRuleOpcode::PushSymbol: Push(TDAT::OfSymbol(operand)); return Skip(SteeringSize);
    case TRuleOpcode::Call: return Call(operand);
    case TRuleOpcode::Return: return Return(operand);
    default: return Fail(TError::InvalidOperation);
  }
}

void TRuleInterpreter::Branch(TRuleOpcode operation) {
  if (!HasEntries(1)) return;
  const int otherwise = Operand(3);
  if (otherwise < 0) return Fail(TError::InvalidOperation);
  if (Entry(0).IsNull()) return Skip(otherwise);
  const bool jumpsWhenTrue = operation == TRuleOpcode::JumpWhenTrue || operation == TRuleOpcode::JumpKeepingTrue;
  const bool jumps = Entry(0).IsTrue() == jumpsWhenTrue;
  if (!jumps || operation == TRuleOpcode::JumpWhenTrue || operation == TRuleOpcode::JumpWhenNotTrue) Pop(1);
  Skip(jumps ? static_cast<std::size_t>(Operand(1)) : BranchSize);
}

// A player whom the rules name is one of the manager's own side, or nobody.
void TRuleInterpreter::PushConstant(int number) {
  const TDAT* constant = FManager->GetConstant(number);
  if (!constant) return Fail(TError::NoValue);
  if (constant->GetKind() != TValueKind::Player) return Push(*constant);
  Push(TDAT::OfRosterPlayer(FSide, FEngine.GetLineupCard(FSide).FindPlayer(constant->GetPlayerId())));
}

// 1 is the first argument; 0 the function itself.
void TRuleInterpreter::PushArgument(int number) {
  if (FFrames.empty() || number > FFrames.back().ArgumentCount) return Fail(TError::Frame);
  Push(FStack[FFrames.back().Base + static_cast<std::size_t>(number)]);
}

void TRuleInterpreter::Call(int argumentCount) {
  if (!HasEntries(argumentCount + 1)) return;
  const std::size_t base = FStack.size() - 1 - static_cast<std::size_t>(argumentCount);
  const int called = FStack[base].GetSymbolId();
  if (called < TManagerRuntime::FirstBlock) {
    const auto operation = static_cast<TRuleOpcode>(called);
    const ROpcodeInfo info = GetOpcodeInfo(operation);
    if (info.Group == TOpcodeGroup::None || info.Group == TOpcodeGroup::Decision || info.Arity > argumentCount) {
      return Fail(TError::InvalidOperation);
    }
    const std::size_t rest = FStack.size() - info.Arity;
    Primitive(operation, info);
    if (HasFailed()) return;
    const bool hasResult = FStack.size() > rest;
    if (hasResult) FStack[base] = FStack.back();
    FStack.resize(hasResult ? base + 1 : base);
    return Skip(SteeringSize);
  }
  if (const TDAT* known = FMemo.Lookup(called, std::span(FStack).subspan(base + 1))) {
    FStack.resize(base);
    Push(*known);
    return Skip(SteeringSize);
  }
  const auto code = FManager->GetCodeBlock(called);
  if (code.empty()) return Fail(TError::NoBlock);
  if (FStack.size() + FrameEntries * (FFrames.size() + 1) > StackSize) return Fail(TError::StackFull);
  FFrames.push_back({FCode, FAt + SteeringSize, base, argumentCount, called});
  FCode = code;
  FAt = 0;
}

void TRuleInterpreter::Return(int operand) {
  if (FFrames.empty() || operand != FFrames.back().ArgumentCount + FrameEntries) return Fail(TError::Frame);
  const RFrame frame = FFrames.back();
  if (FStack.size() != frame.Base + static_cast<std::size_t>(frame.ArgumentCount) + 2) return Fail(TError::StackEmpty);
  FFrames.pop_back();
  const TDAT result = FStack.back();
  FMemo.Store(frame.Block, std::span(FStack).subspan(frame.Base + 1, frame.ArgumentCount), result);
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

void TRuleInterpreter::Primitive(TRuleOpcode operation, ROpcodeInfo info) {
  if (operation == TRuleOpcode::Reject) FRejected = true;
  if (info.Group == TOpcodeGroup::NoResult) return;
  const TDAT result = Compute(operation, info.Group);
  if (HasFailed()) return;
  Pop(info.Arity);
  Push(result);
}

}  // namespace engine
