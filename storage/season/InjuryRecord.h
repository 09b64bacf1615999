#pragma once

#include <array>
#include <cstdint>
#include <limits>

#include "storage/files/ObjectId.h"
#include "storage/season/PlayerStatus.h"

namespace storage {

enum class TAimRecordKind : std::uint8_t { None, Initial, Current };

// How often a player has played this season, how tired he is and until when he is hurt: a 78-byte record of
// PLYRAPM.DAT. The initial one follows from his card; games change the current one. Days are days of the season.
struct TPlayerAPMStatus {
  static constexpr TObjectId Id = TObjectId::PlayerAimStatus;
  static constexpr std::size_t Size = 78;
  static constexpr std::int16_t NoDay = -32767;
  static constexpr std::uint8_t NoBattersLimit = 129;
  static constexpr std::uint8_t Hurt = 2;

  TPlayerId Player = TPlayerId::None;
  TAimRecordKind Kind = TAimRecordKind::Initial;
  TUsageRole UsageRole = TUsageRole::None;
  std::int16_t InjuryRating = 0;   // his card's
  std::int16_t PlayingTime = 0;    // of a position player, in percent
  std::int16_t ExpectedUsage = 0;  // of a position player, in thousandths
  std::uint8_t BattersLimit = NoBattersLimit;
  std::uint8_t Form = 1;
  std::int16_t LastGameDay = NoDay;
  TRestriction Restriction = TRestriction::None;
  std::int16_t RestrictionLength = 0;
  std::int16_t RestrictionEnd = NoDay;
  std::int16_t GamesPlayed = 0;
  std::int16_t ConsecutiveGames = 0;
  std::int16_t ConsecutiveMissed = std::numeric_limits<std::int16_t>::max();
  std::int32_t PlateAppearances = 0;
  TPitchingGrades LastPitchingRole = TPitchingGrades::None;  // the grade with which he pitched his last game
  std::int8_t Readiness = 0;                                 // of his arm, after the last game
  std::uint8_t Reserved = 0;
  std::array<std::uint8_t, 8> FatiguePoints{};                        // of his last games, the newest last
  std::array<std::uint8_t, 8> RestMarks{};                            // likewise
  std::int32_t Allowance = std::numeric_limits<std::int32_t>::max();  // of batters faced in the season
  std::int32_t AllowanceUsed = 0;
  std::uint8_t HurtInLastGame = 0;  // Hurt, or 0
  std::array<std::uint8_t, 21> Rest{};

  bool operator==(const TPlayerAPMStatus&) const = default;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& status) {
    codec.U16(0, status.Player);
    codec.U8(2, status.Kind);
    codec.U8(3, status.UsageRole);
    codec.I16(4, status.InjuryRating);
    codec.I16(6, status.PlayingTime);
    codec.I16(8, status.ExpectedUsage);
    codec.U8(10, status.BattersLimit);
    codec.U8(11, status.Form);
    codec.I16(12, status.LastGameDay);
    codec.U8(14, status.Restriction);
    codec.I16(15, status.RestrictionLength);
    codec.I16(17, status.RestrictionEnd);
    codec.I16(19, status.GamesPlayed);
    codec.I16(21, status.ConsecutiveGames);
    codec.I16(23, status.ConsecutiveMissed);
    codec.I32(25, status.PlateAppearances);
    codec.U8(29, status.LastPitchingRole);
    codec.I8(30, status.Readiness);
    codec.U8(31, status.Reserved);
    codec.Bytes(32, status.FatiguePoints);
    codec.Bytes(40, status.RestMarks);
    codec.I32(48, status.Allowance);
    codec.I32(52, status.AllowanceUsed);
    codec.U8(56, status.HurtInLastGame);
    codec.Bytes(57, status.Rest);
  }
};

// His record at the start of the season, from his card and the season it was made from.
TPlayerAPMStatus APMInitRecord(const TPlayer& player, const RSeasonSettings& settings);

// Works out how much a position player is expected to play. A player who missed a part of that season is expected to
// miss as much of this one, or to play a full season.
void APMInitPositionPlayer(TPlayerAPMStatus& status, const TPlayer& player, const RSeasonSettings& settings,
                           bool fullSeason = false);

// How many batters a rested pitcher may face; NoBattersLimit for anybody else.
std::uint8_t APMBattersFacedLimit(const TPlayer& player, TPitcherDurability durability);

// How much of his arm a pitcher gets back each day. An injury rating runs from 0 to 5.
int APMRecoveryTableValue(TPitcherDurability durability, TPitchingGrades grades, int injuryRating);

// -1: he isn't out.
int APMInjuryDaysLeft(const TPlayerAPMStatus& status, int day);

// What a condition depends on, besides the player.
struct RGameDay {
  int Day = 0;          // of the season
  int TeamGames = 0;    // his team has played
  int SeasonGames = 0;  // his team plays in the season
};

// The player's condition for a game. Also updates the parts of his record that depend on his card.
RConditionRecord APMBuildGameStatus(TPlayerAPMStatus& status, const TPlayer& player, const RGameDay& when,
                                    const RSeasonSettings& settings);

}  // namespace storage
