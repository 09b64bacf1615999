#include "engine/managers/RuleOpcodes.h"

#include <array>

namespace engine {

namespace {

struct ROpcodeRange {
  TRuleOpcode First, Last;
  ROpcodeInfo Info;
};

constexpr auto OpcodeInfos = [] {
  using enum TRuleOpcode;
  constexpr ROpcodeRange ranges[] = {
      {Null, Null, {TOpcodeGroup::Null, 0}},
      {NoOperation, NoOperation, {TOpcodeGroup::NoResult, 0}},
      {SetWith, SetWith, {TOpcodeGroup::Collection, 2}},
      {SetOf, SetOf, {TOpcodeGroup::Collection, 1}},
      {Filter, Member, {TOpcodeGroup::Collection, 2}},
      {OtherNoOperation, OtherNoOperation, {TOpcodeGroup::NoResult, 0}},
      {Negate, Negate, {TOpcodeGroup::Arithmetic, 1}},
      {Not, Not, {TOpcodeGroup::Logic, 1}},
      {Add, Power, {TOpcodeGroup::Arithmetic, 2}},
      {And, AtLeast, {TOpcodeGroup::Logic, 2}},
      {IsMember, Difference, {TOpcodeGroup::Collection, 2}},
      {OtherNull, OtherNull, {TOpcodeGroup::Null, 0}},
      {EmptySet, EmptySet, {TOpcodeGroup::Collection, 0}},
      {CountMembers, CountMembers, {TOpcodeGroup::Collection, 1}},
      {FirstMembers, LastMembers, {TOpcodeGroup::Collection, 2}},
      {Sort, Fold, {TOpcodeGroup::Collection, 3}},
      {Reject, Reject, {TOpcodeGroup::NoResult, 0}},
      {HomeTeam, HasBatterReached, {TOpcodeGroup::Situation, 0}},
      {DataDisk, Runs, {TOpcodeGroup::Team, 1}},
      {RunsInInning, RunsInInning, {TOpcodeGroup::Team, 2}},
      {UsesDH, OpenPositions, {TOpcodeGroup::Team, 1}},
      {IsPlaying, IsFielding, {TOpcodeGroup::Player, 1}},
      {Batter, FieldersLastBatter, {TOpcodeGroup::Situation, 0}},
      {RunnerOn, RunnerOn, {TOpcodeGroup::Situation, 1}},
      {BatterDue, BatterDue, {TOpcodeGroup::Team, 2}},
      {SlotsUntilDue, SlotsUntilDue, {TOpcodeGroup::Player, 1}},
      {PlayerAt, PlayerAt, {TOpcodeGroup::Team, 2}},
      {PositionOf, PositionOf, {TOpcodeGroup::Player, 1}},
      {PlayerInSlot, PlayerInSlot, {TOpcodeGroup::Team, 2}},
      {SlotOf, SlotOf, {TOpcodeGroup::Player, 1}},
      {Pitcher, DesignatedHitter, {TOpcodeGroup::Team, 1}},
      {RunnerCount, RunnerCount, {TOpcodeGroup::Situation, 0}},
      {WasHit, IsTrailingRunner, {TOpcodeGroup::Play, 0}},
      {AdvanceRating, AdvanceRating, {TOpcodeGroup::Play, 1}},
      {ThrowTargets, BaseThrownTo, {TOpcodeGroup::Play, 0}},
      {TeamOf, OpponentOf, {TOpcodeGroup::Player, 1}},
      {IsRatedAt, FieldingRating, {TOpcodeGroup::Player, 2}},
      {Bats, EarnedRunsThisHalf, {TOpcodeGroup::Player, 1}},
      {GetOpcode(TDecision::Pitch), GetOpcode(TDecision::Steal), {TOpcodeGroup::Decision, 0}},
      {GetOpcode(TDecision::Announce), GetOpcode(TDecision::Announce), {TOpcodeGroup::Decision, 3}},
      {GetOpcode(TDecision::Move), GetOpcode(TDecision::Move), {TOpcodeGroup::Decision, 2}},
      {GetOpcode(TDecision::MovePitcher), GetOpcode(TDecision::PinchRunAtThird), {TOpcodeGroup::Decision, 1}},
      {GetOpcode(TDecision::PinchHitForDH), GetOpcode(TDecision::ThrowHome), {TOpcodeGroup::Decision, 0}},
  };
  std::array<ROpcodeInfo, 256> infos{};
  for (const auto& [first, last, info] : ranges) {
    for (auto i = static_cast<std::size_t>(first); i <= static_cast<std::size_t>(last); ++i) infos[i] = info;
  }
  return infos;
}();

}  // namespace

ROpcodeInfo GetOpcodeInfo(TRuleOpcode opcode) {
  return OpcodeInfos[static_cast<std::size_t>(opcode)];
}

}  // namespace engine
