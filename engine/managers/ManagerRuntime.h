#pragma once

#include <bitset>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/managers/RuleValue.h"
#include "platform/Files.h"
#include "storage/teams/Manager.h"

namespace engine {

// What a side is asked: before the pitch first for substitutions, then for the play; during a play for an answer.
enum class TDecisionType : std::uint8_t {
  None,
  LineupSelection,
  OffensiveSubstitution,
  Batting,
  Running,
  DefensiveSubstitution,
  Pitching,
  Throwing
};

// A situation has one element of each of these groups. The last inning stands for all later ones.
struct RSituationGroup {
  int First, Count;
};
namespace situation {
constexpr RSituationGroup Bases{0, 8}, Innings{8, 10}, Halves{18, 2}, Outs{20, 4};
}  // namespace situation

// One rule of a computer manager. Its blocks are numbered; 0 is none.
struct TRule {
  TDecisionType Type = TDecisionType::None;
  std::uint32_t Situations = 0;  // a bit for each element of the situation in which it applies
  std::uint64_t Commands = 0;    // a bit for each decision command that its action may choose
  int Condition = 0, Weight = 0, Action = 0;
};

// A compiled computer manager: his rules, the code they call, and its constants. Rule files travel between owners, so
// everything in one is checked when it is loaded; a damaged one is refused.
class TManagerRuntime {
public:
  static constexpr int FirstBlock = 256, MaxRules = 500;

  explicit TManagerRuntime(std::span<const std::uint8_t> file);

  // In the order of the file.
  const std::vector<TRule>& GetRules(TDecisionType type) const { return FRules[static_cast<std::size_t>(type)]; }

  // Empty when the manager has no such block.
  std::span<const std::uint8_t> GetCodeBlock(int number) const {
    const auto index = static_cast<std::size_t>(number - FirstBlock);
    return number >= FirstBlock && index < FBlocks.size() ? FBlocks[index] : std::span<const std::uint8_t>();
  }

  // A constant is named by where it stands in the file.
  const TDAT* GetConstant(int number) const {
    const auto index = static_cast<std::size_t>(number);
    return index < FConstantAt.size() && FConstantAt[index] >= 0
               ? &FConstants[static_cast<std::size_t>(FConstantAt[index])]
               : nullptr;
  }

private:
  class TReader;
  void ReadRuleTable(TReader rules);
  void ReadLinkSeg(TReader links, std::span<const std::uint8_t> code);
  void ReadDataSeg(TReader data);
  TDAT ReadValue(TReader& data, int depth);
  const RValueList* ReadMembers(TReader& data, int count, int depth);

  platform::TBytes FCode;
  std::vector<TRule> FRules[8];
  std::vector<std::span<const std::uint8_t>> FBlocks;
  std::vector<TDAT> FConstants;
  std::vector<int> FConstantAt;     // by offset: its place in FConstants, or -1
  std::deque<RValueList> FMembers;  // of the constants
};

// The compiled managers in use, each loaded once.
class TManagerLibrary {
public:
  // Throws when his rule file is missing or damaged.
  const TManagerRuntime& GetRuntimeObject(const storage::TManager& definition);

private:
  std::map<std::pair<std::string, std::string>, std::unique_ptr<TManagerRuntime>> FManagers;  // by folder and id
};

}  // namespace engine
