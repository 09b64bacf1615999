#pragma once

#include <array>
#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

#include "platform/Random.h"
#include "storage/files/Ids.h"
#include "storage/files/ObjectId.h"
#include "storage/files/Record.h"
#include "storage/season/SeasonSettings.h"
#include "storage/teams/Player.h"

namespace storage {

// Athlete Injury Management (A.I.M.) follows through the season how much a player plays, how tired he is and how long
// he is hurt. A player's record of it is in PLYRAPM.DAT, and determines his condition before a game.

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

// Why a player may not play.
enum class TRestriction : std::uint8_t {
  None,
  Injured,
  Personal,
  SevenDayList,
  TenDayList,
  FifteenDayList,
  SixtyDayList
};

// How a player's condition changes his card for one game: 56 bytes of his status. Shares are in thousandths.
struct RConditionRecord {
  static constexpr std::size_t Size = 56;

  TUsageRole UsageRole = TUsageRole::None;
  std::uint16_t GamesPlayed = 0;
  std::uint16_t DaysOfRest = 0;  // 32767: he hasn't played
  TRestriction Restriction = TRestriction::None;
  std::int16_t RestrictionDays = -1;  // left; -1: none
  TCondition Condition = TCondition::None;
  TPitcherDurability Durability = TPitcherDurability::Late20thCentury;
  bool EnforceLimits = false;  // of batters faced
  std::int16_t ShareLeft = 0;

  // What is added to the card's ratings.
  std::int8_t Throwing = 0, PassedBalls = 0, Arm = 0, Speed = 0;
  std::array<std::int8_t, 7> Fielding{};  // positions 1 to 6 and outfield
  std::int8_t Batting = 0;                // widens the roll on the batter's card
  std::int16_t ConsecutiveGames = 0;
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
    for (std::size_t i = 0; i < block.Fielding.size(); ++i) codec.I8(17 + i, block.Fielding[i]);
    codec.I8(24, block.Batting);
    codec.I16(25, block.ConsecutiveGames);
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

// The status of a player on a lineup card. Boxscores store these fields.
struct TPlayerStatus {
  static constexpr TObjectId Id = TObjectId::PlayerStatus;

  TRole Role = TRole::Bench;
  std::uint16_t Value = 0;  // with Injured: for how many days
  std::uint8_t Slot = 0;    // in the batting order; 0 none
  TPosition Position = TPosition::None;
  std::optional<RConditionRecord> Condition;  // with A.I.M. on

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& status) {
    stream.U8(status.Role);
    stream.U16(status.Value);
    stream.U8(status.Slot);
    stream.U8(status.Position);
    bool hasCondition = status.Condition.has_value();
    stream.U8(hasCondition);
    if (!hasCondition) return;
    if constexpr (TStream::IsReading) status.Condition.emplace();
    stream.Record(*status.Condition);
  }
};

// The statuses of one card, by roster index; none where the card has no player.
using TPlayerStatusCollection = std::vector<std::optional<TPlayerStatus>>;

// Applies the source's condition to a player on a card: copies it to his status and changes his ratings. Doing this a
// second time throws. After the regular season, nobody's injury rating counts as more than 1.
void ApplyAIMStatusToPlayer(TPlayerStatus& status, TPlayer& player, const TPlayerStatus& source, bool capInjury);

// How well a pitcher pitches.
struct RPitcherGrade {
  std::uint8_t Grade = 1;  // 1 to 30: at rest and for the play
  std::uint16_t CardSymbols = 0;
  std::uint8_t EnduranceClass = 0;
  bool MustFaceBatter = true;
  bool EntryBoost = false;
  bool CanRecover = true;
  bool GradeMayDrop = true;
  std::int32_t BattersLimit = std::numeric_limits<std::int32_t>::max();
  std::int32_t Wear = 0;
};

// For the starting pitcher before the game, or for a reliever who comes in. How far off an itchy pitcher is today is
// drawn at random and becomes part of his condition; without a source of random numbers he pitches as his card says.
RPitcherGrade GetPitcherGradeAndFatigue(const TPlayer& player, TPlayerStatus& status, bool inGame,
                                        platform::TRandom* random);

}  // namespace storage
