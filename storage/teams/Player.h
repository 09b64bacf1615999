#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>

#include "storage/files/Ids.h"
#include "storage/files/Record.h"

namespace storage {

enum class THand : std::uint8_t { Right, Left, Both };

// The marks on a pitcher's card. H, G, L and M are about home runs, X and Y about strikeouts, Z and W about walks.
enum class TCardSymbol : std::uint16_t {
  M = 0x0001,
  L = 0x0002,
  G = 0x0004,
  H = 0x0008,
  Z = 0x0010,
  Y = 0x0020,
  X = 0x0040,
  W = 0x0080,
  Balk = 0x4000,        // he seldom does
  HitBatsman = 0x8000,  // he seldom does
};

// The letters of those symbols that are set, in the order in which they are named here. Only M to W have one.
std::string GetCardLetters(unsigned symbols, std::initializer_list<TCardSymbol> shown);

// What kind of player a card is for. From catcher to shortstop the numbers are those of TPosition.
namespace group {
constexpr int StartingPitcher = 1, Catcher = 2, FirstBase = 3, SecondBase = 4, ThirdBase = 5, Shortstop = 6,
              Outfield = 7, ReliefPitcher = 8;
}  // namespace group

// A player's card: one 146-byte record of PLAYERS.DAT. Texts are Windows-1252.
struct RPlayerRecord {
  static constexpr std::size_t Size = 146;

  std::string LastName;   // at most 15 characters
  std::string FirstName;  // at most 15 characters
  std::uint8_t InjuryRating = 0;
  std::uint8_t StartingGrade = 0;  // 0: no starter
  std::uint8_t StartingDurability = 0;
  std::uint8_t ReliefGrade = 0;       // 0: no reliever
  std::uint8_t ReliefDurability = 0;  // 1 to 3 with a relief grade
  std::uint8_t PitchingCodes = 0;     // the low byte of his TCardSymbols
  std::uint8_t ControlCodes = 0;      // their high byte
  std::uint8_t WildPitchRating = 0;
  std::uint8_t MoveToFirst = 0;
  THand Throws = THand::Right;
  std::uint8_t Arm = 0;  // 20 for a player rated only as a pitcher, otherwise 21 or more
  std::uint8_t PassedBallRating = 0;
  std::int8_t ThrowingRating = 0;                 // a catcher's, -4 to 6
  std::uint8_t PrimaryPosition = 0;               // 1 to 6 like TPosition, 7 outfield
  std::array<std::uint8_t, 7> FieldingRatings{};  // positions 1 to 6 and outfield; 0: not rated there
  THand Bats = THand::Right;
  std::uint8_t Speed = 0;
  std::uint8_t PlatoonType = 0;  // SA, PL, PR, PB
  std::uint8_t PlatoonRating = 0;
  std::uint8_t StealAllowance = 0;  // 0 to 8: A, B, C, D, E, F, G, R, N
  std::uint8_t StealSuccess = 0;
  std::array<std::uint8_t, 36> CardResults{};   // for the dice 11..16, 21..26 to 61..66
  std::array<std::uint8_t, 36> SecondColumn{};  // read after a 0 in the first
  std::uint16_t OriginDisk = 0;
  TPlayerId OriginPlayer = TPlayerId::None;
  std::uint8_t Age = 0;  // 0: not given
  std::array<std::uint8_t, 6> Reserved{};
  bool HasOrigin = false;  // otherwise the fields from OriginDisk on have no meaning

  std::uint16_t GetCardSymbols() const { return static_cast<std::uint16_t>(PitchingCodes | ControlCodes << 8); }
  bool Has(TCardSymbol symbol) const { return (GetCardSymbols() & static_cast<unsigned>(symbol)) != 0; }
  bool operator==(const RPlayerRecord&) const = default;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& player) {
    codec.Text(0, 16, player.LastName);
    codec.Text(16, 16, player.FirstName);
    codec.U8(32, player.InjuryRating);
    codec.U8(33, player.StartingGrade);
    codec.U8(34, player.StartingDurability);
    codec.U8(35, player.ReliefGrade);
    codec.U8(36, player.ReliefDurability);
    codec.U8(38, player.PitchingCodes);
    codec.U8(39, player.ControlCodes);
    codec.U8(40, player.WildPitchRating);
    codec.U8(41, player.MoveToFirst);
    codec.U8(42, player.Throws);
    codec.U8(43, player.Arm);
    codec.U8(44, player.PassedBallRating);
    codec.I8(45, player.ThrowingRating);
    codec.U8(46, player.PrimaryPosition);
    codec.Bytes(48, player.FieldingRatings);
    codec.U8(56, player.Bats);
    codec.U8(57, player.Speed);
    codec.U8(58, player.PlatoonType);
    codec.U8(59, player.PlatoonRating);
    codec.U8(60, player.StealAllowance);
    codec.U8(61, player.StealSuccess);
    codec.Bytes(62, player.CardResults);
    codec.Bytes(98, player.SecondColumn);
    codec.U16(134, player.OriginDisk);
    codec.U16(136, player.OriginPlayer);
    codec.U8(138, player.Age);
    codec.Bytes(139, player.Reserved);
    codec.U8(145, player.HasOrigin);
  }
};

// What a player did in the season his card was made from: batting and fielding, one 32-byte record of NSTAT.DAT.
struct RBattingRecord {
  static constexpr std::size_t Size = 32;

  std::uint16_t PitchingRecord = 0;  // his record of PSTAT.DAT, counted from 1; 0: none. SaveDataDisk gives it
  std::uint16_t Games = 0, AtBats = 0, Runs = 0, Hits = 0, RunsBattedIn = 0, Walks = 0, Strikeouts = 0, StolenBases = 0;
  std::uint8_t Doubles = 0, Triples = 0, HomeRuns = 0, SacrificeHits = 0, HitByPitch = 0, CaughtStealing = 0;
  std::uint16_t FieldingGames = 0, Putouts = 0, Assists = 0;
  std::uint8_t Errors = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& totals) {
    codec.U16(0, totals.PitchingRecord);
    codec.U16(2, totals.Games);
    codec.U16(4, totals.AtBats);
    codec.U16(6, totals.Runs);
    codec.U16(8, totals.Hits);
    codec.U16(10, totals.RunsBattedIn);
    codec.U16(12, totals.Walks);
    codec.U16(14, totals.Strikeouts);
    codec.U16(16, totals.StolenBases);
    codec.U8(18, totals.Doubles);
    codec.U8(19, totals.Triples);
    codec.U8(20, totals.HomeRuns);
    codec.U8(21, totals.SacrificeHits);
    codec.U8(22, totals.HitByPitch);
    codec.U8(23, totals.CaughtStealing);
    codec.U16(24, totals.FieldingGames);
    codec.U16(26, totals.Putouts);
    codec.U16(28, totals.Assists);
    codec.U8(30, totals.Errors);
  }
};

// The same season's pitching: one 22-byte record of PSTAT.DAT.
struct RPitchingRecord {
  static constexpr std::size_t Size = 22;

  std::uint16_t Outs = 0, Hits = 0, Runs = 0, EarnedRuns = 0, Walks = 0, Strikeouts = 0;
  std::uint8_t Wins = 0, Losses = 0, Saves = 0, GamesStarted = 0, Games = 0;
  std::uint8_t HomeRuns = 0, HitBatsmen = 0, WildPitches = 0, Balks = 0;

  bool operator==(const RPitchingRecord&) const = default;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& totals) {
    codec.U16(0, totals.Outs);
    codec.U16(2, totals.Hits);
    codec.U16(4, totals.Runs);
    codec.U16(6, totals.EarnedRuns);
    codec.U16(8, totals.Walks);
    codec.U16(10, totals.Strikeouts);
    codec.U8(12, totals.Wins);
    codec.U8(13, totals.Losses);
    codec.U8(14, totals.Saves);
    codec.U8(15, totals.GamesStarted);
    codec.U8(16, totals.Games);
    codec.U8(17, totals.HomeRuns);
    codec.U8(18, totals.HitBatsmen);
    codec.U8(19, totals.WildPitches);
    codec.U8(20, totals.Balks);
  }
};

// Statistics that not every season has: one 126-byte record of XSTAT.DAT. -1: not known.
struct RExtraRecord {
  static constexpr std::size_t Size = 126;

  struct RFielding {
    static constexpr std::size_t Size = 8;
    std::int16_t Games = 0, Putouts = 0, Assists = 0, Errors = 0;

    template <class TCodec, class TRecord>
    static void Fields(const TCodec& codec, TRecord& fielding) {
      codec.I16(0, fielding.Games);
      codec.I16(2, fielding.Putouts);
      codec.I16(4, fielding.Assists);
      codec.I16(6, fielding.Errors);
    }
  };

  bool MadeUp = false;  // from the batting record
  std::int16_t DoublePlaysHitInto = -1, IntentionalWalks = -1, SacrificeFlies = -1, CompleteGames = -1;
  std::int16_t IntentionalWalksAllowed = -1, PassedBalls = -1, StolenBasesAllowed = -1, RunnersCaught = -1;
  std::int16_t DoublePlaysTurned = -1;
  std::array<RFielding, 12> Positions{};  // 1 to 6, outfield, and what some seasons tell of 8 to 12

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& totals) {
    codec.U8(0, totals.MadeUp);
    codec.I16(11, totals.DoublePlaysHitInto);
    codec.I16(13, totals.IntentionalWalks);
    codec.I16(15, totals.SacrificeFlies);
    codec.I16(17, totals.CompleteGames);
    codec.I16(19, totals.IntentionalWalksAllowed);
    codec.I16(21, totals.PassedBalls);
    codec.I16(23, totals.StolenBasesAllowed);
    codec.I16(25, totals.RunnersCaught);
    codec.I16(27, totals.DoublePlaysTurned);
    for (std::size_t i = 0; i < totals.Positions.size(); ++i) codec.Part(29 + 8 * i, totals.Positions[i]);
  }
};

// One player's season, and the averages that follow from it.
class TSeasonStats {
public:
  RBattingRecord Batting;
  RPitchingRecord Pitching;
  RExtraRecord Extra;

  double BattingAverage() const;
  double OnBasePercentage() const;
  int TotalBases() const;
  double SluggingAverage() const;
  double IsolatedPower() const;
  double SecondaryAverage() const;
  double RunsCreated() const;
  double RunsCreatedPerGame() const;
  double TotalAverage() const;
  double EarnedRunAverage() const;  // 1000 without outs pitched
  double WalksPerNine() const;      // 1000 without outs pitched
  double StrikeoutsPerNine() const;
};

enum class TNameFormat { Last, First, FirstLast, LastInitial, LastFirst };

enum class TPitchingGrades : std::uint8_t { None, Starting, Relief, Both };

// A player: his card, and the season it was made from. Lineup cards contain copies, which the player's condition can
// change.
class TPlayer {
public:
  TPlayer(TPlayerId id, RPlayerRecord record, std::shared_ptr<const TSeasonStats> season = nullptr);

  TPlayerId GetId() const { return FId; }
  const RPlayerRecord& GetRecord() const { return FRecord; }
  void SetRecord(const RPlayerRecord& record);                          // ratings out of range are clamped
  const TSeasonStats* GetSeasonStats() const { return FSeason.get(); }  // may be none
  void SetSeasonStats(std::shared_ptr<const TSeasonStats> season) { FSeason = std::move(season); }

  // A player's condition changes his card once.
  bool IsAIMApplied() const { return FAIMApplied; }
  void MarkAIMApplied() { FAIMApplied = true; }

  // What a scout thinks he is worth. It isn't stored; lists can be sorted by it.
  double GetValue() const { return FValue; }
  void SetValue(double value) { FValue = value; }

  std::string GetName(TNameFormat format) const;
  std::string GetCodeLetters() const;  // W, X, Y, Z in their places
  int CountCardResult31() const;       // his hit-and-run ability
  bool IsPitcher() const { return GetPrimaryPosition() == group::StartingPitcher; }
  int GetPrimaryPosition() const;      // a group; every pitcher has the first
  int GetPositionGroup() const;        // the same; a pitcher without a starting grade is a relief pitcher
  int GetSeasonPositionGroup() const;  // the same; a pitcher with both grades is what he was more often
  unsigned GetPositionMask() const;    // bit n: he has a grade or a rating for group n
  TPitchingGrades GetPitchingGrades() const;
  TPitchingGrades GetPitchingRole() const;          // the same for pitchers, none for others
  int GetFieldingRating(TPosition position) const;  // from his card, or what players of his kind can do there

  // A message for the user if a middle infielder's rating can't be right; otherwise empty.
  std::string GetFieldingError() const;

private:
  TPlayerId FId;
  RPlayerRecord FRecord;
  std::shared_ptr<const TSeasonStats> FSeason;
  bool FAIMApplied = false;
  double FValue = 0;
};

}  // namespace storage
