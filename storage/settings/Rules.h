#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "storage/files/ObjectId.h"
#include "storage/files/Record.h"

namespace storage {

class TGenericProfile;

enum class TSeasonSegment : std::uint8_t { RegularSeason, Preseason, QuarterFinals, SemiFinals, Finals };
enum class TInjuryRules : std::uint8_t { None, FatigueOnly, GameInjuries, AllInjuries };
enum class TWindStrength : std::uint8_t { None, Average, AboveAverage, Extreme };
enum class TWindDirection : std::uint8_t { In, Out, None };

// The rules for a game or a series. They are sent and stored as one block of 31 bytes, without the three
// texts.
class TRules {
public:
  static constexpr std::size_t Size = 31;
  using TBlock = std::array<std::uint8_t, Size>;

  TRules() = default;  // the system's own rules
  explicit TRules(const TBlock& block);
  TBlock GetBlock() const;  // bytes that have no field are preserved

  // The user's own rules for exhibition games.
  void LoadGameDefaults(const TGenericProfile& profile);
  void SaveGameDefaults(TGenericProfile& profile) const;

  std::string Name = "System Default Rules", SecondText, ThirdText;

  std::uint16_t SkillLevel = 20000;  // the time for a decision, in milliseconds
  bool DesignatedHitter = false;
  TSeasonSegment SeasonSegment = TSeasonSegment::RegularSeason;
  TInjuryRules InjuryRules = TInjuryRules::None;
  std::int16_t GamesPerTeam = 0;            // in the season, for injury management
  std::uint8_t PausePregameConditions = 0;  // bit n: players in TCondition n are pointed out before the game
  bool WalkWithBasesFull = false;           // an intentional one
  bool SacrificeWithTwoOuts = false;
  bool ExitDuringGame = true;
  bool BuntForHit = false;
  bool InfieldInWithThirdEmpty = false;
  bool BallparkEffects = false;

  // The engine sets these when the game starts, for its reports.
  bool Domed = false;
  std::int16_t BallparkRating = 0;
  TWindStrength WindStrength = TWindStrength::None;
  TWindDirection WindDirection = TWindDirection::In;
  std::uint8_t TableUpdate = 0;
  std::uint8_t ProgramUpdate = 24;
  bool StatisticsToDate = false;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& rules) {
    codec.U16(0, rules.SkillLevel);
    codec.U8(2, rules.DesignatedHitter);
    codec.U8(3, rules.SeasonSegment);
    codec.U8(4, rules.InjuryRules);
    codec.I16(5, rules.GamesPerTeam);
    codec.U8(7, rules.PausePregameConditions);
    codec.U8(8, rules.WalkWithBasesFull);
    codec.U8(9, rules.SacrificeWithTwoOuts);
    codec.U8(10, rules.ExitDuringGame);
    codec.U8(11, rules.BuntForHit);
    codec.U8(12, rules.InfieldInWithThirdEmpty);
    codec.U8(13, rules.BallparkEffects);
    codec.U8(14, rules.Domed);
    codec.I16(15, rules.BallparkRating);
    codec.U8(17, rules.WindStrength);
    codec.U8(18, rules.WindDirection);
    codec.U8(28, rules.TableUpdate);
    codec.U8(29, rules.ProgramUpdate);
    codec.U8(30, rules.StatisticsToDate);
  }

private:
  TBlock FSource{};
};

// Rules as an object in a stream.
struct RRulesObject {
  static constexpr TObjectId Id = TObjectId::Rules;

  TRules::TBlock Block{};

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& rules) {
    stream.Bytes(rules.Block);
  }
};

}  // namespace storage
