#include "tools/compiler/PlayChecks.h"

#include <algorithm>
#include <compare>
#include <exception>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>
#include <tuple>
#include <utility>

#include "engine/game/InPlayDecisions.h"
#include "engine/plays/CardResults.h"
#include "engine/plays/Instructions.h"
#include "engine/plays/TableRecords.h"
#include "engine/plays/Vocabulary.h"
#include "tools/compiler/IndexNames.h"
#include "tools/compiler/MessageChecks.h"

namespace compiler {

using engine::RDecodedInstruction;
using engine::TFieldingGrade;
using engine::TOffensivePlay;
using engine::TOpcode;
using engine::TOperand;
using engine::TTable;

namespace {

constexpr int HeaderSize = engine::RNamedHeader::Size;  // of a block

// Bit 1 to 3: a runner stands there.
constexpr unsigned GetRunners(int situation) {
  constexpr unsigned runners[] = {0, 2, 4, 8, 6, 10, 12, 14};
  return runners[situation];
}

constexpr int GetSituation(unsigned bases) {
  int situation = 0;
  while (GetRunners(situation) != (bases & ~1u)) ++situation;
  return situation;
}

using TBlock = std::map<std::int32_t, RDecodedInstruction>;  // by place, counted from its first instruction

// A moment in a run of the blocks.
struct RMoment {
  enum class TKind : std::uint8_t { Play, Talk, HalfInningBegins };

  TKind Kind = TKind::Play;
  std::int32_t Block = 0;  // its offset
  std::int32_t Place = 0;
  std::vector<std::pair<std::int32_t, std::int32_t>> Calls;  // where to go on afterwards

  std::uint8_t Situation = 0;  // when the pitch was thrown
  std::uint8_t Bases = 0;      // bit 0: the batter is still at the plate, 1 to 3: runners
  std::uint8_t Outs = 0;
  std::uint8_t Attempt = 0;  // the base that a runner last tried to steal
  bool HasSpoken = false;
  bool HasOut = false;
  bool TurnGoesOn = false;

  auto operator<=>(const RMoment&) const = default;
};

class EWrongPlay : public std::logic_error {
public:
  EWrongPlay(const RMoment& moment, const std::string& what) : std::logic_error(what), FSituation(moment.Situation) {}
  int GetSituation() const { return FSituation; }

private:
  int FSituation;
};

class TPlayCheck {
public:
  explicit TPlayCheck(const engine::TTables& tables) : FTables(tables) {}

  std::vector<RFinding> Check() {
    CheckBlocks();
    CheckTables();
    FMessages = CheckMessages(FTables);
    for (std::size_t i = 0; i < FMessages.size(); ++i) {
      if (!FMessages[i].Error.empty()) FFindings.push_back({-1, static_cast<int>(i), FMessages[i].Error, {}});
    }
    if (!FFindings.empty()) return FFindings;
    FollowPlays();
    FollowTalk();
    while (!FOpen.empty()) {
      RMoment moment = std::move(FOpen.back());
      FOpen.pop_back();
      try {
        Follow(std::move(moment));
      } catch (const EWrongPlay& error) {  // nobody goes on from here
        Report(FAt, error.what(), error.GetSituation());
      }
    }
    for (const int message : FSaid) {
      const bool fits = FMessages[static_cast<std::size_t>(message)].Width <= MaxLineWidth;
      if (!fits) FFindings.push_back({-1, message, "This is too long for a line.", {}});
    }
    return FFindings;
  }

private:
  void Report(std::int32_t instruction, const std::string& what, std::optional<int> situation = {}) {
    if (FReported.emplace(instruction, what, situation).second) {
      FFindings.push_back({instruction, -1, what, situation});
    }
  }

  // Every instruction is whole, and what it leads to is there.
  void CheckBlocks() {
    for (int offset = 0; offset < FTables.GetBlockFileSize();) {
      const engine::RCodeBlock block = *FTables.LoadCodeBlock(offset);
      const auto size = static_cast<std::int32_t>(block.Code.size());
      TBlock& instructions = FBlocks[offset];
      for (std::int32_t place = 0; place < size;) {
        const RDecodedInstruction decoded = engine::DecodeInstruction(block.Code, static_cast<std::size_t>(place));
        instructions.emplace(std::exchange(place, static_cast<std::int32_t>(decoded.Next)), decoded);
      }
      offset += HeaderSize + size;
    }
    for (const auto& [offset, block] : FBlocks) {
      for (const auto& [place, instruction] : block) {
        const std::int32_t at = offset + HeaderSize + place;
        for (const std::int32_t branch : instruction.Branches) {
          const bool isEnd = branch == static_cast<std::int32_t>(FTables.LoadCodeBlock(offset)->Code.size());
          if (!isEnd && !block.contains(branch)) Report(at, "A branch leads to no instruction.");
        }
        const TOperand operand = instruction.Instruction->Operands.front();
        if (operand == TOperand::Block && !FBlocks.contains(instruction.Operands.front())) {
          Report(at, "This leads to no block.");
        }
        if (operand == TOperand::Message && FTables.ReadAnnouncerMessage(instruction.Operands.front()).empty()) {
          Report(at, "This says nothing.");
        }
      }
    }
  }

  void CheckTables() {
    for (const engine::RTableLayout& layout : engine::layout::Tables) {
      if (layout.Element != engine::TTableElement::Block) continue;
      for (const std::int32_t block : FTables.GetElements(layout.Id)) {
        if (block >= 0 && !FBlocks.contains(block)) {
          Report(0, "The table " + std::string(layout.Name) + " leads to no block.");
        }
      }
    }
  }

  void FollowPlays() {
    for (int situation = 0; situation < engine::BaseSituationCount; ++situation) {
      const engine::TBaseSituation bases = engine::TableSituations[situation];
      std::set<int> blocks;
      for (const auto play : {TOffensivePlay::SwingAway, TOffensivePlay::Bunt, TOffensivePlay::HitAndRun}) {
        for (const auto grade : {TFieldingGrade::Good, TFieldingGrade::Fair, TFieldingGrade::Poor}) {
          for (int result = 1; result <= engine::card::LastResult; ++result) {
            blocks.insert(FTables.GetBattingOutcomeBlock(play, bases, result, grade));
          }
          for (int result = 1; result <= engine::card::LastRunningResult; ++result) {
            blocks.insert(FTables.GetRunningOutcomeBlock(play, bases, result, grade));
          }
        }
      }
      blocks.insert(FTables.GetInitialBlock(bases, TOffensivePlay::IntentionalWalk));
      if (situation > 0)
        blocks.insert(FTables.GetInitialBlock(bases, TOffensivePlay::Steal));  // else there is nobody to steal
      for (const int block : blocks) {
        if (block < 0) {
          Report(0, "A play has no block with the bases " + std::string(SituationNames[situation]) + ".");
        } else {
          for (std::uint8_t outs = 0; outs < 3; ++outs) Start(RMoment::TKind::Play, block, situation, outs);
        }
      }
    }
  }

  void FollowTalk() {
    for (const engine::RTableLayout& layout : engine::layout::Tables) {
      if (layout.Element != engine::TTableElement::Block || layout.Id == TTable::BOT || layout.Id == TTable::ROT ||
          layout.Id == TTable::InitialOT || layout.Id == TTable::WTOT) {
        continue;
      }
      const bool begins = layout.Id == TTable::FCBeginHalfOT;
      const std::span<const std::int32_t> elements = FTables.GetElements(layout.Id);
      for (std::size_t i = 0; i < elements.size(); ++i) {
        if (elements[i] < 0) continue;
        const std::optional<int> known = begins ? 0 : FindSituation(layout, static_cast<int>(i));
        for (int situation = known.value_or(0); situation <= known.value_or(engine::BaseSituationCount - 1);
             ++situation) {
          Start(begins ? RMoment::TKind::HalfInningBegins : RMoment::TKind::Talk, elements[i], situation, 0);
        }
      }
    }
  }

  // The base situation for which a table has this element, if it asks for it.
  static std::optional<int> FindSituation(const engine::RTableLayout& layout, int element) {
    for (int i = layout.GetIndexCount() - 1; i >= 0; --i) {
      const engine::RTableIndex& index = layout.Indexes[static_cast<std::size_t>(i)];
      if (index.Name == engine::layout::Situation.Name) return element % index.Count;
      element /= index.Count;
    }
    return std::nullopt;
  }

  void Start(RMoment::TKind kind, std::int32_t block, int situation, std::uint8_t outs) {
    RMoment moment;
    moment.Kind = kind;
    moment.Block = block;
    moment.Situation = static_cast<std::uint8_t>(situation);
    moment.Bases =
        static_cast<std::uint8_t>(GetRunners(situation) | (kind == RMoment::TKind::HalfInningBegins ? 0 : 1));
    moment.Outs = outs;
    GoOn(std::move(moment));
  }

  void GoOn(RMoment moment) {
    const auto [seen, isNew] = FSeen.insert(std::move(moment));
    if (isNew) FOpen.push_back(*seen);
  }

  void GoOn(RMoment moment, std::int32_t place) {
    moment.Place = place;
    GoOn(std::move(moment));
  }

  void Follow(RMoment moment) {
    const TBlock& block = FBlocks.at(moment.Block);
    const auto found = block.find(moment.Place);
    if (found == block.end()) return Return(std::move(moment));
    const RDecodedInstruction& instruction = found->second;
    FAt = moment.Block + HeaderSize + moment.Place;
    const auto next = static_cast<std::int32_t>(instruction.Next);
    if (moment.Kind != RMoment::TKind::Play && ChangesPlay(instruction.Instruction->Opcode) &&
        (instruction.Instruction->Opcode != TOpcode::CallGame || moment.Kind == RMoment::TKind::Talk)) {
      throw EWrongPlay(moment, "Only a play can do this: here the announcer talks.");
    }
    const std::vector<std::int32_t>& operands = instruction.Operands;
    switch (instruction.Instruction->Opcode) {
      case TOpcode::Return: return Return(std::move(moment));
      case TOpcode::Stop: return Finish(moment);
      case TOpcode::Skip:
      case TOpcode::Far: return GoOn(std::move(moment), instruction.Branches.front());
      case TOpcode::Call: moment.Calls.emplace_back(moment.Block, next); [[fallthrough]];
      case TOpcode::GoTo: moment.Block = operands.front(); return GoOn(std::move(moment), 0);
      case TOpcode::RunningPlay:
        if (moment.Bases != (GetRunners(moment.Situation) | 1) || moment.HasOut) {
          throw EWrongPlay(moment, "The running play begins after somebody has moved.");
        }
        return;
      case TOpcode::Bases: {
        const int situation = GetSituation(moment.Bases);
        const std::int32_t place =
            situation == 0 ? next : instruction.Branches[static_cast<std::size_t>(situation - 1)];
        return GoOn(std::move(moment), place);
      }
      case TOpcode::WildThrow: FollowWildThrow(moment); return GoOn(std::move(moment), next);
      default: break;
    }
    if (instruction.Instruction->IsTest()) {
      const std::optional<bool> holds = Evaluate(instruction, moment);
      if (holds != false) GoOn(Pass(moment, instruction), next);
      if (holds != true) GoOn(Pass(moment, instruction), instruction.Branches.front());
      return;
    }
    if (!Apply(instruction, moment)) return;
    for (const std::int32_t branch : instruction.Branches) GoOn(moment, branch);
    GoOn(std::move(moment), next);
  }

  void Return(RMoment moment) {
    if (moment.Calls.empty()) return Finish(moment);
    std::tie(moment.Block, moment.Place) = moment.Calls.back();
    moment.Calls.pop_back();
    GoOn(std::move(moment));
  }

  void Finish(const RMoment& moment) {
    FAt = moment.Block;
    if (moment.Kind != RMoment::TKind::Play) return;
    const bool isBatterGone = (moment.Bases & 1) == 0;
    if (!moment.HasSpoken) throw EWrongPlay(moment, "The play ends here, and nothing was said.");
    if (!moment.HasOut && !isBatterGone && !moment.TurnGoesOn) {
      throw EWrongPlay(moment, "The play ends here without an out, a batter on base or a turn that goes on.");
    }
    if (moment.TurnGoesOn && isBatterGone)
      throw EWrongPlay(moment, "The batter's turn goes on, but he has left the plate.");
  }

  void FollowWildThrow(const RMoment& moment) {
    if (moment.Attempt != 2 && moment.Attempt != 3) {
      throw EWrongPlay(moment, "A wild throw needs an attempt at second or third before it.");
    }
    for (int dice = 1; dice <= engine::Dice; ++dice) {
      RMoment thrown = moment;
      thrown.Block = FTables.GetWildThrowBlock(moment.Attempt, engine::TableSituations[moment.Situation], dice);
      if (thrown.Block < 0) throw EWrongPlay(moment, "The table WTOT has no block for this wild throw.");
      GoOn(std::move(thrown), 0);
    }
  }

  // An attempt is remembered whether it succeeds or not.
  RMoment Pass(RMoment moment, const RDecodedInstruction& instruction) {
    if (instruction.Instruction->Opcode != TOpcode::Attempt) return moment;
    moment.Attempt = static_cast<std::uint8_t>(instruction.Operands.front());
    NeedRunner(moment, engine::GetBaseBefore(moment.Attempt));
    return moment;
  }

  // What is known here: whether it holds. Nothing where it may go either way.
  static std::optional<bool> Evaluate(const RDecodedInstruction& instruction, const RMoment& moment) {
    const auto has = [&](int base) { return (moment.Bases >> base & 1) != 0; };
    const auto either = [&](int base) { return has(base) ? std::nullopt : std::optional(false); };
    const std::vector<std::int32_t>& operands = instruction.Operands;
    switch (instruction.Instruction->Opcode) {
      case TOpcode::There: {
        const int base = operands[1] - static_cast<int>(engine::TPlayerIdentity::Batter);
        if (operands[0] != static_cast<int>(engine::TSideSelector::Offense) || base < 0 || base > 3)
          return std::nullopt;
        return has(base);
      }
      case TOpcode::Situation: return GetSituation(moment.Bases) == operands[0];
      case TOpcode::Scoring: return has(2) || has(3);
      case TOpcode::Outs:
        if (moment.Kind != RMoment::TKind::Play) return std::nullopt;
        return moment.Outs == operands[0];
      case TOpcode::Slow:
      case TOpcode::Fast:
      case TOpcode::WinningRun:
      case TOpcode::TyingRun:
      case TOpcode::TieOnBase: return either(operands[0]);
      default: return std::nullopt;
    }
  }

  // False: the run stops here.
  bool Apply(const RDecodedInstruction& instruction, RMoment& moment) {
    const std::vector<std::int32_t>& operands = instruction.Operands;
    switch (instruction.Instruction->Opcode) {
      case TOpcode::Message: Say(operands[0], moment); return true;
      case TOpcode::Move:
        MoveRunner(moment, operands[0], operands[1] == engine::HomeWithoutRBI ? engine::HomePlate : operands[1]);
        return true;
      case TOpcode::Steal: MoveRunner(moment, engine::GetBaseBefore(operands[0]), operands[0]); return true;
      case TOpcode::Putout:
        NeedRunner(moment, operands[1]);
        moment.Bases = static_cast<std::uint8_t>(moment.Bases & ~(1u << operands[1]));
        moment.HasOut = true;
        if (++moment.Outs < 3) return true;
        if (!moment.HasSpoken) throw EWrongPlay(moment, "The third out ends the play here, and nothing was said.");
        return false;
      case TOpcode::GoesOn:
        if (moment.HasOut)
          throw EWrongPlay(moment, "\"goeson\" belongs before the out: a third one would end the play.");
        moment.TurnGoesOn = true;
        return true;
      case TOpcode::Caught:
      case TOpcode::RunnerOut: NeedRunner(moment, operands[0]); return true;
      case TOpcode::PickOff: NeedRunner(moment, operands[1]); return true;
      case TOpcode::Throw:
      case TOpcode::Relay:
        NeedRunner(moment, operands[1]);
        if (operands[0] < ToInt(storage::TPosition::Catcher) || operands[0] > ToInt(storage::TPosition::Shortstop))
          throw EWrongPlay(moment, "Only the catcher and infielders can take a throw.");
        return true;
      case TOpcode::Ask: CheckDecision(moment, operands); return true;
      default: return true;
    }
  }

  void Say(int message, RMoment& moment) {
    const RMessageFacts& facts = FMessages[static_cast<std::size_t>(message)];
    const unsigned known = moment.Bases | (moment.Kind == RMoment::TKind::Play ? 1u : 0u);  // a play keeps its batter
    if ((facts.Bases & ~known) != 0) throw EWrongPlay(moment, "This names a player who isn't there.");
    FSaid.insert(message);
    moment.HasSpoken = true;
  }

  void MoveRunner(RMoment& moment, int from, int to) {
    NeedRunner(moment, from);
    moment.Bases = static_cast<std::uint8_t>(moment.Bases & ~(1u << from));
    if (to == engine::HomePlate) return;
    if ((moment.Bases >> to & 1) != 0)
      throw EWrongPlay(moment, "Somebody stands on base " + std::to_string(to) + " already.");
    moment.Bases = static_cast<std::uint8_t>(moment.Bases | 1u << to);
  }

  void CheckDecision(const RMoment& moment, const std::vector<std::int32_t>& operands) {
    if (!moment.Calls.empty()) throw EWrongPlay(moment, "A block that asks can only be reached by goto, not by call.");
    const engine::RInPlayDecision& decision =
        engine::GetInPlayDecision(engine::TableSituations[moment.Situation], operands[1]);
    const int buttons = *std::ranges::max_element(decision.Buttons);
    if (buttons == 0) {
      throw EWrongPlay(moment, "There is no decision " + std::to_string(operands[1]) + ".");
    } else if (buttons != operands[2]) {
      throw EWrongPlay(moment,
                       "Decision " + std::to_string(operands[1]) + " has " + std::to_string(buttons) + " answers.");
    } else if (operands[0] < 1 || operands[0] > buttons) {
      throw EWrongPlay(moment, "The default is none of the answers.");
    }
  }

  void NeedRunner(const RMoment& moment, int base) {
    if ((moment.Bases >> base & 1) == 0) {
      throw EWrongPlay(moment, base == engine::HomePlate ? "The batter has left the plate."
                                                         : "Nobody is on base " + std::to_string(base) + ".");
    }
  }

  static bool ChangesPlay(TOpcode opcode) {
    if (opcode >= TOpcode::Ask && opcode <= TOpcode::HitBatsman) return true;
    return opcode == TOpcode::Caught || opcode == TOpcode::RunningPlay || opcode == TOpcode::Throw ||
           opcode == TOpcode::Relay || opcode == TOpcode::PickOff || opcode == TOpcode::NoCharge ||
           opcode == TOpcode::Interference;
  }

  const engine::TTables& FTables;
  std::map<std::int32_t, TBlock> FBlocks;
  std::vector<RMessageFacts> FMessages;
  std::set<int> FSaid;  // as lines of their own
  std::set<RMoment> FSeen;
  std::vector<RMoment> FOpen;
  std::int32_t FAt = 0;  // the instruction that is followed
  std::set<std::tuple<std::int32_t, std::string, std::optional<int>>> FReported;
  std::vector<RFinding> FFindings;
};

}  // namespace

std::vector<RFinding> CheckPlays(const engine::TTables& tables) {
  return TPlayCheck(tables).Check();
}

}  // namespace compiler
