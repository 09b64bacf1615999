#include "engine/plays/Executor.h"

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <string>

#include "engine/plays/Queries.h"

namespace engine {

namespace {

// More than any block needs: one that never ends would hang the game.
constexpr int InstructionLimit = 100'000;

std::string GetClassName(const std::exception& error) {
  if (dynamic_cast<const std::out_of_range*>(&error)) return "ERangeError";
  return "Exception";
}

}  // namespace

bool CompareValue(int value, TComparison comparison, int constant) {
  switch (static_cast<TComparison>(static_cast<int>(comparison) & 127)) {
    case TComparison::Less: return value < constant;
    case TComparison::AtMost: return value <= constant;
    case TComparison::Equal: return value == constant;
    case TComparison::AtLeast: return value >= constant;
    case TComparison::Greater: return value > constant;
    case TComparison::Unequal: return value != constant;
  }
  throw std::out_of_range("BBE Invalid CASE case.");
}

TBaseballEngineExecutor::TBaseballEngineExecutor(const TTables& tables, platform::TRandom& random,
                                                 platform::TNotices& notices)
    : TBaseballEngine(random, notices), FTables(tables), FStatistics(*this, notices) {
  FCallStack.reserve(10);
}

void TBaseballEngineExecutor::LoadCodeBlock(int offset) {
  if (const std::optional<RCodeBlock> block = FTables.LoadCodeBlock(offset)) {
    FCode.Enter(*block);
  } else {
    FCode.Leave();
  }
}

void TBaseballEngineExecutor::LoadPlayBlock(int offset) {
  LoadCodeBlock(offset);
  if (FCode.IsAtEnd()) throw std::runtime_error("No block for this play.");
}

bool TBaseballEngineExecutor::Execute(TRunKind kind) {
  Notify({.Kind = TGameEvent::BlockStarted, .Run = kind});
  FStopped = false;
  FOpcode = 0;
  bool succeeded = true;
  try {
    for (int count = 0; !FStopped && HasCode(); ++count) {
      if (count == InstructionLimit) throw std::runtime_error("The block doesn't end.");
      FOpcode = FCode.BeginInstruction();
      RunInstruction(static_cast<TOpcode>(FOpcode));
    }
    if (!FCallStack.empty()) throw std::runtime_error("Stack not empty.");
  } catch (const std::exception& error) {
    ReportError(error);
    succeeded = false;
  }
  Notify({.Kind = TGameEvent::BlockEnded, .Run = kind});
  return succeeded;
}

void TBaseballEngineExecutor::Run(int offset, TRunKind kind) {
  LoadCodeBlock(offset);
  Execute(kind);
}

// A block that ends without saying so returns to its caller.
bool TBaseballEngineExecutor::HasCode() {
  while (FCode.IsAtEnd()) {
    if (!PopCall()) return false;
  }
  return true;
}

bool TBaseballEngineExecutor::PopCall() {
  if (FCallStack.empty()) {
    FCode.Leave();
    return false;
  }
  FCode.GoOn(FCallStack.back());
  FCallStack.pop_back();
  return true;
}

void TBaseballEngineExecutor::ClearCalls() {
  FCallStack.clear();
  FCode.Leave();
}

void TBaseballEngineExecutor::Stop() {
  ClearCalls();
  FStopped = true;
}

// Called while the error is handled. After a full counter the game can't go on.
void TBaseballEngineExecutor::ReportError(const std::exception& error) {
  if (dynamic_cast<const std::overflow_error*>(&error)) {
    ClearCalls();
    throw;
  }
  std::string module(FCode.GetPlace().Block.Name);
  module.resize(16, ' ');
  FNotices.Notify(platform::TNoticeKind::Error, "YKZ ENGINE ERROR",
                  GetClassName(error) + " OpCode=" + std::to_string(FOpcode) + " StackCount=" +
                      std::to_string(FCallStack.size()) + " Module=\"" + module + "...\" " + error.what());
  ClearCalls();
}

void TBaseballEngineExecutor::RunInstruction(TOpcode opcode) {
  const bool isKnown = RunSituationInstruction(opcode) || RunPlayInstruction(opcode) || RunTalkInstruction(opcode) ||
                       RunPlayerInstruction(opcode) || RunStatisticInstruction(opcode);
  if (!isKnown) throw std::runtime_error("Invalid OpCode=" + std::to_string(static_cast<int>(opcode)));
}

void TBaseballEngineExecutor::Test(bool holds) {
  const int distance = FCode.Branch();
  if (!holds) FCode.Jump(distance);
}

int TBaseballEngineExecutor::ReadBase() {
  const int base = FCode.Byte();
  if (base > 3) throw std::out_of_range("BBE Invalid base.");
  return base;
}

TPosition TBaseballEngineExecutor::ReadPosition() {
  const auto position = static_cast<TPosition>(FCode.Byte());
  if (position == TPosition::None || position > TPosition::DesignatedHitter)
    throw std::out_of_range("BBE Invalid position.");
  return position;
}

// By how much a rating rises or falls.
int TBaseballEngineExecutor::ReadChange() {
  const auto direction = static_cast<TDirection>(FCode.Byte());
  const int amount = FCode.Byte();
  if (direction > TDirection::Up) throw std::runtime_error("BBE-ExeChangeSpeed Invalid Direction case.");
  return direction == TDirection::Up ? amount : -amount;
}

TSide TBaseballEngineExecutor::ReadSide() {
  return ResolveTeamSide(*this, static_cast<TSideSelector>(FCode.Byte()), FRandom);
}

TBaseballEngineExecutor::RIdentity TBaseballEngineExecutor::ReadIdentity() {
  const TSide side = ReadSide();
  return {side, static_cast<TPlayerIdentity>(FCode.Byte())};
}

TBaseballEngineExecutor::RSidePlayer TBaseballEngineExecutor::ReadPlayer() {
  const RIdentity who = ReadIdentity();
  return {who.Side, GetPlayerByIdentity(*this, who.Side, who.Identity)};
}

TBaseballEngineExecutor::RSidePlayer TBaseballEngineExecutor::ReadPlayerIfAny() {
  const RIdentity who = ReadIdentity();
  return {who.Side, FindPlayerByIdentity(*this, who.Side, who.Identity)};
}

const storage::RPlayerRecord& TBaseballEngineExecutor::ReadCard() {
  const RSidePlayer who = ReadPlayer();
  return GetCardOf(who.Side, who.Player);
}

const storage::RPlayerRecord& TBaseballEngineExecutor::GetCardOf(TSide side, TRosterIndex player) const {
  return GetPlayer(*this, side, player).GetRecord();
}

// While a play is on and after it the batter is the play's, wherever he stands.
const storage::RPlayerRecord& TBaseballEngineExecutor::GetBatterCard() const {
  return GetCardOf(FBattingSide, GetPlayerByIdentity(*this, FBattingSide, TPlayerIdentity::Batter));
}

int TBaseballEngineExecutor::GetFieldingRating(TPosition position) const {
  return GetPlayer(*this, FFieldingSide, GetFielder(FFieldingSide, position)).GetFieldingRating(position);
}

const TPlayerGameStatus& TBaseballEngineExecutor::GetPitcherStatus() const {
  return GetPlayerGameStatus(*this, FFieldingSide, GetFielder(FFieldingSide, TPosition::Pitcher));
}

// Between this base and home.
int TBaseballEngineExecutor::CountRunnersAhead(int base) const {
  return static_cast<int>(std::count_if(FBases.begin() + base + 1, FBases.end(), std::mem_fn(&TBase::IsOccupied)));
}

}  // namespace engine
