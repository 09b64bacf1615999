#pragma once

#include <cstdint>

#include "storage/files/DateTime.h"
#include "storage/files/Ids.h"
#include "storage/files/Record.h"

namespace storage {

// How a game stands. A schedule's games use the same numbers: Ready is scheduled and not played, NotReady the second
// game of a day that waits for the first.
enum class TGameStatus : std::uint8_t {
  None,
  Ready,
  NotReady,
  InProgress,
  Final,
  Tie,
  Called,
  Forfeit,
  RainOut,
  EarlyForfeit,  // before it was a regulation game
  Cancelled
};
constexpr bool IsFinal(TGameStatus status) {
  return status >= TGameStatus::Final && status <= TGameStatus::EarlyForfeit;
}

// Long enough for its statistics to count.
constexpr bool IsRegulation(TGameStatus status) {
  return status == TGameStatus::Final || status == TGameStatus::Called || status == TGameStatus::Forfeit;
}

// It has to be played again.
constexpr bool IsPostponed(TGameStatus status) {
  return status == TGameStatus::Tie || status == TGameStatus::RainOut;
}

// The result of a game, also of one that is still played: 51 bytes. The game program reports it to the league program,
// whose schedule keeps it.
struct RGameResult {
  static constexpr std::size_t Size = 51;

  struct RSideResult {
    static constexpr std::size_t Size = 12;
    std::int16_t Runs = 0;
    std::uint8_t Hits = 0, Errors = 0;

    // The starting pitcher and his line.
    TPlayerId Starter = TPlayerId::None;
    std::uint8_t Outs = 0, HitsAllowed = 0, RunsAllowed = 0, EarnedRuns = 0, Walks = 0, Strikeouts = 0;

    bool operator==(const RSideResult&) const = default;

    template <class TCodec, class TRecord>
    static void Fields(const TCodec& codec, TRecord& side) {
      codec.I16(0, side.Runs);
      codec.U8(2, side.Hits);
      codec.U8(3, side.Errors);
      codec.U16(4, side.Starter);
      codec.U8(6, side.Outs);
      codec.U8(7, side.HitsAllowed);
      codec.U8(8, side.RunsAllowed);
      codec.U8(9, side.EarnedRuns);
      codec.U8(10, side.Walks);
      codec.U8(11, side.Strikeouts);
    }
  };

  TGameStatus Status = TGameStatus::None;
  std::uint8_t Kind = 0;
  std::uint8_t Number = 0;  // of the day: 1 or 2
  std::uint8_t Inning = 0;
  TSide BattingSide = TSide::None;
  RSideResult Visitors, Home;
  TPlayerId WinningPitcher = TPlayerId::None, LosingPitcher = TPlayerId::None, SavePitcher = TPlayerId::None;
  RDate StartDate;
  RTime StartTime;
  RDate EndDate;
  RTime EndTime;

  RSideResult& Of(TSide side) { return side == TSide::Visitors ? Visitors : Home; }
  const RSideResult& Of(TSide side) const { return side == TSide::Visitors ? Visitors : Home; }

  bool operator==(const RGameResult&) const = default;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& result) {
    codec.U8(0, result.Status);
    codec.U8(1, result.Kind);
    codec.U8(2, result.Number);
    codec.U8(3, result.Inning);
    codec.U8(4, result.BattingSide);
    codec.Part(5, result.Visitors);
    codec.Part(17, result.Home);
    codec.U16(29, result.WinningPitcher);
    codec.U16(31, result.LosingPitcher);
    codec.U16(33, result.SavePitcher);
    codec.Part(35, result.StartDate);
    codec.Part(39, result.StartTime);
    codec.Part(43, result.EndDate);
    codec.Part(47, result.EndTime);
  }
};

}  // namespace storage
