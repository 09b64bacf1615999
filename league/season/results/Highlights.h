#pragma once

#include <array>
#include <cstdint>

namespace storage {
class TBoxscore;
struct RGameNotes;
}  // namespace storage

namespace season {

// The feats that mark a game. A side's mask has bit n for highlight 201 + n.
enum class THighlight {
  NoHitter = 201,
  OneHitter,
  TwoHitter,
  CompleteGame,
  Shutout,
  PitcherStrikeouts,
  BatterHits = 209,
  BatterHomeRuns,
  BatterExtraBaseHits,
  BatterRuns,
  BatterRunsBattedIn,
  BatterStolenBases,
  BatterWalks,
  Cycle,
  GrandSlam,
  FielderErrors,
  HitsAllowed = 221,  // fewer than the cutoff; all others need more
  Strikeouts,
  Hits,
  HomeRuns,
  Runs,
  LeftOnBase,
  Innings,
  Errors,
  DoublePlays,
  TriplePlay
};

constexpr std::size_t GetHighlightIndex(THighlight kind) {  // of its bit and its cutoff
  return static_cast<std::size_t>(kind) - static_cast<std::size_t>(THighlight::NoHitter);
}

// The numbers that make a game noteworthy, for highlights 201 to 230. Some need none.
using THighlightCutoffs = std::array<std::int32_t, 30>;
constexpr THighlightCutoffs UsualCutoffs = {0, 0, 0, 0, 0, 9, 0,  0,  3, 2,  2,  2,  4, 2, 2,
                                            0, 0, 2, 0, 0, 3, 11, 14, 3, 10, 14, 10, 3, 5, 0};

void ComputeHighlights(const storage::TBoxscore& boxscore, const THighlightCutoffs& cutoffs,
                       storage::RGameNotes& notes);

}  // namespace season
