#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "platform/Random.h"
#include "storage/Ids.h"
#include "storage/Player.h"
#include "storage/Record.h"

namespace storage {

// Athlete Injury Management (A.I.M.) follows through the season how much a player plays, how tired he is and how long
// he is hurt. A player's record of it stands in PLYRAPM.DAT; before a game it gives his condition.

enum class TCondition : std::uint8_t { None, Rested, Ready, Tired, WornOut, Itchy, Available, Bushed };

enum class TUsageRole : std::uint8_t {
  None,
  Ace,
  Starter,
  LongReliever,
  Closer,
  Reliever,
  Regular,
  Utility,
  Platoon,
  Reserve
};
constexpr bool IsPositionPlayer(TUsageRole role) {
  return role >= TUsageRole::Regular;
}

// How a player's condition changes his card for one game: 56 bytes of his status. Shares are in thousandths.
struct RConditionRecord {
  static constexpr std::size_t Size = 56;

  TUsageRole UsageRole = TUsageRole::None;
  std::uint16_t GamesPlayed = 0;
  std::uint16_t DaysOfRest = 0;      // 32767: he hasn't played
  std::uint8_t Restriction = 0;      // 1 injured, 3 to 6 the 7-, 10-, 15- and 60-day list
  std::int16_t RestrictionDays = 0;  // -1: none
  TCondition Condition = TCondition::None;
  std::uint8_t Durability = 0;     // the schedule's setting
  std::uint8_t EnforceLimits = 0;  // of batters faced
  std::int16_t ShareLeft = 0;

  // What is added to the card's ratings.
  std::int8_t Throwing = 0, PassedBalls = 0, Arm = 0, Speed = 0;
  std::array<std::uint8_t, 7> Fielding{};  // signed
  std::int8_t Batting = 0;                 // widens the roll on the batter's card
  std::uint16_t Carried = 0;
  TPitchingGrades Grades = TPitchingGrades::None;

  struct RFielder {
    std::int16_t ExpectedUsage = 0, ActualUsage = 0, PlayingTime = 0;  // the last in percent
  } Fielder;
  struct RPitcher {
    std::int8_t Readiness = 0, StartingGrade = 0, WorkingReadiness = 0, ReliefGrade = 0, CarriedReadiness = 0;
    std::uint8_t BattersLimit = 0;
    std::int32_t Allowance = 0, AllowanceUsed = 0;
    std::uint8_t RecoveryRate = 0;
  } Pitcher;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& block) {
    codec.U8(0, block.UsageRole);
    codec.U16(1, block.GamesPlayed);
    codec.U16(3, block.DaysOfRest);
    codec.U8(5, block.Restriction);
    codec.I16(6, block.RestrictionDays);
    codec.U8(8, block.Condition);
    codec.U8(9, block.Durability);
    codec.U8(10, block.EnforceLimits);
    codec.I16(11, block.ShareLeft);
    codec.I8(13, block.Throwing);
    codec.I8(14, block.PassedBalls);
    codec.I8(15, block.Arm);
    codec.I8(16, block.Speed);
    codec.Bytes(17, block.Fielding);
    codec.I8(24, block.Batting);
    codec.U16(25, block.Carried);
    codec.U8(33, block.Grades);
    if (IsPositionPlayer(block.UsageRole)) {
      codec.I16(34, block.Fielder.ExpectedUsage);
      codec.I16(36, block.Fielder.ActualUsage);
      codec.I16(38, block.Fielder.PlayingTime);
    } else {
      codec.I8(34, block.Pitcher.Readiness);
      codec.I8(35, block.Pitcher.StartingGrade);
      codec.I8(36, block.Pitcher.WorkingReadiness);
      codec.I8(37, block.Pitcher.ReliefGrade);
      codec.I8(38, block.Pitcher.CarriedReadiness);
      codec.U8(39, block.Pitcher.BattersLimit);
      codec.I32(40, block.Pitcher.Allowance);
      codec.I32(44, block.Pitcher.AllowanceUsed);
      codec.U8(48, block.Pitcher.RecoveryRate);
    }
  }
};

enum class TRole : std::uint8_t { None, Bench, InGame, TakenOut, Ejected, Injured, HeldOut, Restricted };

// Where a player of a lineup card stands: boxscores store these fields.
struct TPlayerStatus {
  TRole Role = TRole::Bench;
  std::uint16_t Value = 0;  // with Injured: for how many days
  std::uint8_t Slot = 0;    // in the batting order; 0 none
  TPosition Position = TPosition::None;
  std::optional<RConditionRecord> Condition;  // with A.I.M. on
};

}  // namespace storage
