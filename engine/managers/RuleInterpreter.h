#pragma once

#include <cstdint>
#include <deque>
#include <span>
#include <vector>

#include "engine/managers/BlockResults.h"
#include "engine/managers/DecisionCommands.h"
#include "engine/managers/ManagerRuntime.h"
#include "engine/managers/RuleValue.h"

namespace engine {

// Runs the code of a computer manager's rules: a stack machine that reads the game and never changes it. It is attached
// to a manager and a side for the decisions of one moment, in which it remembers what his functions have returned.
//
// The code comes from other people. Each attachment has a limited number of steps, which also bounds its memory: a
// member of a set that is made, copied or compared is a step.
class TRuleInterpreter {
public:
  // Why a run failed. The numbers are fixed.
  enum class TError : std::uint16_t {
    None = 0,
    InvalidOperation = 1600,
    WrongOperand = 1601,
    StackEmpty = 1602,
    StackFull = 1603,
    NoBlock = 1604,
    Frame = 1605,
    CommandRefused = 1606,
    NoManager = 1608,
    NoValue = 1609,
    BeyondLimit = 1610,  // of steps, or of sets within sets
  };

  enum class TOutcome : std::uint8_t { Done, Rejected, Failed };

  struct RResult {
    TOutcome Outcome = TOutcome::Failed;
    TError Error = TError::None;
    TDAT Value;  // what stood on top of the stack
  };

  explicit TRuleInterpreter(const TBaseballEngine& engine);

  void Attach(const TManagerRuntime& manager, TSide side);
  void Detach();

  // Runs one block. `decision` is the number of the answer that a play waits for, 0 for none. Decision commands go into
  // the controller; without one they fail.
  RResult Run(int block, int decision, TExCmmdSequenceController* commands);

private:
  struct RFrame {
    std::span<const std::uint8_t> Code;  // of the caller
    std::size_t At = 0;
    std::size_t Base = 0;  // in the stack: the called value; its arguments follow
    int ArgumentCount = 0;
    int Block = 0;
  };

  void Step();
  void Fail(TError error) { FError = error; }
  bool HasFailed() const { return FError != TError::None; }

  bool Spend(std::int64_t steps);  // false: there are not so many left, and the run has failed

  // The stack. Entry 0 is the last one pushed.
  bool HasEntries(int count);  // of the running function's own, above its arguments; else the run has failed
  void Push(const TDAT& value);
  void Pop(int count) { FStack.resize(FStack.size() - static_cast<std::size_t>(count)); }
  const TDAT& Entry(int n) const { return FStack[FStack.size() - 1 - static_cast<std::size_t>(n)]; }

  int Operand(int at) const;
  void Skip(std::size_t size) { FAt += size; }
  void Branch(TRuleOpcode operation);
  void PushConstant(int number);
  void PushArgument(int number);
  void Call(int argumentCount);
  void Return(int operand);
  void Primitive(TRuleOpcode operation, ROpcodeInfo info);
  void Decide(TDecision decision);
  std::optional<int> GetResponse(TDecision code) const;

  // Groups of primitive operations. Each returns its result; a failure is left in FError.
  TDAT Compute(TRuleOpcode operation, TOpcodeGroup group);
  TDAT Arithmetic(TRuleOpcode operation);
  TDAT Logic(TRuleOpcode operation);
  TDAT Collection(TRuleOpcode operation);
  TDAT Situation(TRuleOpcode operation);
  TDAT Play(TRuleOpcode operation);
  TDAT TeamFact(TRuleOpcode operation);
  TDAT PlayerFact(TRuleOpcode operation);
  TDAT CardFact(TRuleOpcode operation, const storage::TPlayer& player);

  // Whether an operand has the kind. If not, null makes the result null, and any other kind fails the run.
  bool Number(const TDAT& value) { return HasKind(value, value.IsNumber()); }
  bool Team(const TDAT& value) { return HasKind(value, value.GetKind() == TValueKind::Team); }
  bool Player(const TDAT& value) { return HasKind(value, value.GetKind() == TValueKind::RosterPlayer); }
  bool Symbol(const TDAT& value) { return HasKind(value, value.GetKind() == TValueKind::Symbol); }
  bool HasKind(const TDAT& value, bool hasIt);

  TDAT Apply(const TDAT& function, std::initializer_list<TDAT> arguments);
  RValueList& NewList() { return FLists.emplace_back(); }
  TDAT MakeSet(RValueList& list);

  const TBaseballEngine& FEngine;
  const TManagerRuntime* FManager = nullptr;
  TSide FSide = TSide::None;
  int FDecision = 0;
  TExCmmdSequenceController* FCommands = nullptr;
  std::uint32_t FSeed = 0;  // of the generator when the decisions began
  TError FError = TError::None;
  bool FRejected = false;
  bool FStopped = false;
  std::int64_t FStepsLeft = 0;

  std::span<const std::uint8_t> FCode;
  std::size_t FAt = 0;
  std::vector<TDAT> FStack;
  std::vector<RFrame> FFrames;
  std::deque<RValueList> FLists;  // made by the rules in this attachment
  TBlockResultCollection FMemo;
};

}  // namespace engine
