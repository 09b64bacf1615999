#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "league/season/results/Highlights.h"

namespace storage {
class TGenericProfile;
}  // namespace storage

namespace season {

using THighlightSet = std::uint32_t;

constexpr THighlightSet GetHighlightBit(THighlight kind) {
  return THighlightSet{1} << GetHighlightIndex(kind);
}

enum class THighlightGroup { Batting, Pitching, Fielding };

struct RHighlightKind {
  THighlight Kind;
  THighlightGroup Group;
  const char* Caption;  // beside its cutoff
  const char* Title;    // short, and it tells a team's feat from a player's
  int LeastCutoff = 0, MostCutoff = 0;

  bool HasCutoff() const { return MostCutoff > 0; }
  bool IsOfTeam() const { return Kind >= THighlight::HitsAllowed; }
};

std::span<const RHighlightKind> GetHighlightKinds();  // by their codes
THighlightSet GetHighlightSet(THighlightGroup group);

// Which highlights the calendar marks, and how new games are judged.
struct RHighlightOptions {
  THighlightSet Selected = ~THighlightSet{0};
  THighlightCutoffs Cutoffs = UsualCutoffs;

  bool operator==(const RHighlightOptions&) const = default;
};

RHighlightOptions ReadHighlightOptions(const storage::TGenericProfile& profile, std::string_view section);
void WriteHighlightOptions(storage::TGenericProfile& profile, std::string_view section,
                           const RHighlightOptions& options);

}  // namespace season
