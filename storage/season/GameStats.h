#pragma once

#include <array>
#include <cstdint>
#include <numeric>
#include <optional>
#include <utility>
#include <vector>

#include "storage/files/Ids.h"
#include "storage/files/ObjectId.h"
#include "storage/files/Record.h"

namespace storage {

// What is true of a player's part in a game.
enum class TGameFlag : std::uint16_t {
  Started = 0x0001,
  PinchHitter = 0x0002,
  PinchRunner = 0x0004,
  Relieved = 0x0008,
  Win = 0x0010,
  Loss = 0x0020,
  Save = 0x0040,
  Hold = 0x0080,
  BlownSave = 0x0100,
  SaveSituation = 0x0200,
  CompleteGame = 0x0400,
  GameFinished = 0x0800,
  Shutout = 0x1000,
  QualityStart = 0x2000,
};

// The total of what is counted by bases or by kinds of hits.
template <std::size_t N>
int Sum(const std::array<std::uint8_t, N>& counts) {
  return std::accumulate(counts.begin(), counts.end(), 0);
}

// One player's statistics in the game being played, as boxscores store them: 88 bytes. Counts for three bases are in
// the order second, third, home; counts for four kinds of hits are in the order single, double, triple, home run.
struct RPlayerGameRecord {
  static constexpr std::size_t Size = 88;
  using TBases = std::array<std::uint8_t, 3>;
  using THits = std::array<std::uint8_t, 4>;

  std::int16_t VisitorsRunsAtEntry = -1, HomeRunsAtEntry = -1;  // the score when he entered; -1 before
  std::uint16_t Flags = 0;                                      // of TGameFlag
  std::uint8_t SlotAtEntry = 0;                                 // 0: he didn't play

  std::uint8_t AtBats = 0, Runs = 0, RunsBattedIn = 0, SacrificeHits = 0, SacrificeFlies = 0;
  TBases StolenBases{}, CaughtStealing{};
  std::uint8_t Strikeouts = 0, Walks = 0, IntentionalWalks = 0, HitByPitch = 0, DoublePlaysHitInto = 0;
  THits Hits{};
  TBases PickedOff{};  // at first, second, third
  std::uint8_t LeftOnBase = 0, GrandSlams = 0, Interferences = 0;

  TPosition Position = TPosition::None;  // of this stint
  std::uint8_t OutsPlayed = 0, Putouts = 0, Assists = 0, Errors = 0, DoublePlays = 0, TriplePlays = 0, PassedBalls = 0;
  TBases StealsAllowedCatching{}, CaughtCatching{}, PickOffs{};  // the last at first, second, third

  std::uint8_t InheritedRunners = 0, InheritedRunnersScored = 0;
  std::uint8_t OutsPitched = 0, RunsAllowed = 0, EarnedRuns = 0, StrikeoutsPitched = 0, WalksAllowed = 0;
  std::uint8_t IntentionalWalksAllowed = 0, SacrificeHitsAllowed = 0, SacrificeFliesAllowed = 0;
  std::uint8_t WildPitches = 0, HitBatsmen = 0, Balks = 0;
  THits HitsAllowed{};
  std::uint8_t BattersFaced = 0;
  TBases CaughtPitching{}, StealsAllowedPitching{};
  std::uint8_t RunSupport = 0;  // his team's runs while he was its starting pitcher in the game

  bool Is(TGameFlag flag) const { return (Flags & static_cast<unsigned>(flag)) != 0; }
  void Set(TGameFlag flag, bool on = true) {
    const auto bit = static_cast<unsigned>(flag);
    Flags = static_cast<std::uint16_t>(on ? Flags | bit : Flags & ~bit);
  }

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& line) {
    codec.I16(0, line.VisitorsRunsAtEntry);
    codec.I16(2, line.HomeRunsAtEntry);
    codec.U16(4, line.Flags);
    codec.U8(6, line.SlotAtEntry);
    codec.U8(9, line.AtBats);
    codec.U8(10, line.Runs);
    codec.U8(11, line.RunsBattedIn);
    codec.U8(12, line.SacrificeHits);
    codec.U8(13, line.SacrificeFlies);
    codec.Bytes(14, line.StolenBases);
    codec.Bytes(17, line.CaughtStealing);
    codec.U8(20, line.Strikeouts);
    codec.U8(21, line.Walks);
    codec.U8(22, line.IntentionalWalks);
    codec.U8(23, line.HitByPitch);
    codec.U8(24, line.DoublePlaysHitInto);
    codec.Bytes(25, line.Hits);
    codec.Bytes(29, line.PickedOff);
    codec.U8(32, line.LeftOnBase);
    codec.U8(33, line.GrandSlams);
    codec.U8(34, line.Interferences);
    codec.U8(39, line.Position);
    codec.U8(40, line.OutsPlayed);
    codec.U8(41, line.Putouts);
    codec.U8(42, line.Assists);
    codec.U8(43, line.Errors);
    codec.U8(44, line.DoublePlays);
    codec.U8(45, line.TriplePlays);
    codec.U8(46, line.PassedBalls);
    codec.Bytes(47, line.StealsAllowedCatching);
    codec.Bytes(50, line.CaughtCatching);
    codec.Bytes(53, line.PickOffs);
    codec.U8(58, line.InheritedRunners);
    codec.U8(59, line.InheritedRunnersScored);
    codec.U8(60, line.OutsPitched);
    codec.U8(61, line.RunsAllowed);
    codec.U8(62, line.EarnedRuns);
    codec.U8(63, line.StrikeoutsPitched);
    codec.U8(64, line.WalksAllowed);
    codec.U8(65, line.IntentionalWalksAllowed);
    codec.U8(66, line.SacrificeHitsAllowed);
    codec.U8(67, line.SacrificeFliesAllowed);
    codec.U8(68, line.WildPitches);
    codec.U8(69, line.HitBatsmen);
    codec.U8(70, line.Balks);
    codec.Bytes(71, line.HitsAllowed);
    codec.U8(75, line.BattersFaced);
    codec.Bytes(76, line.CaughtPitching);
    codec.Bytes(79, line.StealsAllowedPitching);
    codec.U8(82, line.RunSupport);
  }
};

// A player's line in the game: his statistics so far, and as they were before each change of his position or slot.
class TPlayerStats {
public:
  static constexpr TObjectId Id = TObjectId::PlayerStats;

  struct RStint {
    std::int8_t BattingEntry = -1;   // 0 a starter, then in the order of entering; -1 not in the game
    std::int8_t PitchingEntry = -1;  // 0 the starting pitcher, then when he came in to pitch; -1 he didn't
    RPlayerGameRecord Record;
  };

  RStint Now;

  // Keeps a snapshot before a change. Counting goes on in Now.
  void PushStint() { FStints.push_back(Now); }
  const std::vector<RStint>& GetStints() const { return FStints; }  // the oldest first, without Now

  std::vector<TPosition> GetPositionsPlayed() const;  // each once, in order of play
  TPosition StartingPosition() const;                 // None when he didn't start
  const RStint* GetStartingStint() const;             // his line as a starter; none when he didn't start
  TPitchingRole PitchingRole() const;                 // None when he didn't pitch

  // What he did in one stint alone. They count from 0, the oldest; the last is Now.
  RPlayerGameRecord GetStintStatistics(std::size_t stint) const;

  // Call these when he gets a better decision: he then has no hold, and no save situation any more.
  void ClearMarksInChain();  // hold and save situation
  void ClearHold();

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& player);

private:
  void ClearInChain(TGameFlag flag);

  std::vector<RStint> FStints;
};

// One team's totals in the game (15 stored bytes) and the lines of its players.
struct RTeamTotals {
  static constexpr std::size_t Size = 15;

  std::uint16_t Runs = 0, Hits = 0, Errors = 0;
  std::uint8_t DoublePlays = 0, TriplePlays = 0, OutfieldAssists = 0, LeftOnBase = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& totals) {
    codec.U16(0, totals.Runs);
    codec.U16(2, totals.Hits);
    codec.U16(4, totals.Errors);
    codec.U8(6, totals.DoublePlays);
    codec.U8(7, totals.TriplePlays);
    codec.U8(8, totals.OutfieldAssists);
    codec.U8(9, totals.LeftOnBase);
  }
};

struct TTeamStats {
  static constexpr TObjectId Id = TObjectId::TeamStats;

  RTeamTotals Totals;
  std::vector<std::optional<TPlayerStats>> Players;  // by roster index; none where the card has no player

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& team);
};

// One inning of the line score: 20 stored bytes.
struct TInningStats {
  static constexpr TObjectId Id = TObjectId::InningStats;
  static constexpr std::size_t Size = 20;

  struct RHalf {
    static constexpr std::size_t Size = 10;
    std::uint8_t Runs = 0, Hits = 0, Errors = 0, LeftOnBase = 0, Batters = 0;

    template <class TCodec, class TRecord>
    static void Fields(const TCodec& codec, TRecord& half) {
      codec.U8(0, half.Runs);
      codec.U8(1, half.Hits);
      codec.U8(2, half.Errors);
      codec.U8(3, half.LeftOnBase);
      codec.U8(4, half.Batters);
    }
  };

  RHalf Visitors, Home;

  RHalf& Of(TSide side) { return side == TSide::Visitors ? Visitors : Home; }
  const RHalf& Of(TSide side) const { return side == TSide::Visitors ? Visitors : Home; }

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& inning) {
    codec.Part(0, inning.Visitors);
    codec.Part(10, inning.Home);
  }
};

}  // namespace storage
