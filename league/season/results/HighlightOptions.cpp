#include "league/season/results/HighlightOptions.h"

#include <charconv>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "storage/settings/Profile.h"

namespace season {

namespace {

constexpr char SelectedHighlightsKey[] = "HighLights", HighlightCutoffsKey[] = "HLCutoffs";
constexpr int HighlightBits = std::numeric_limits<THighlightSet>::digits;

// "1,2,": none for anything but a number.
std::vector<std::optional<int>> ParseNumberList(std::string_view text) {
  std::vector<std::optional<int>> numbers;
  while (!text.empty()) {
    const std::size_t first = std::min(text.find_first_not_of(' '), text.size());
    int number = 0;
    const bool isNumber = std::from_chars(text.data() + first, text.data() + text.size(), number).ec == std::errc();
    numbers.push_back(isNumber ? std::optional(number) : std::nullopt);
    const std::size_t comma = text.find(',');
    text.remove_prefix(comma == std::string_view::npos ? text.size() : comma + 1);
  }
  return numbers;
}

}  // namespace

std::span<const RHighlightKind> GetHighlightKinds() {
  using enum THighlight;
  using enum THighlightGroup;
  static constexpr RHighlightKind kinds[] = {
      {NoHitter, Pitching, "0 - Hitter", "0 HA"},
      {OneHitter, Pitching, "1 - Hitter", "1 HA"},
      {TwoHitter, Pitching, "2 - Hitter", "2 HA"},
      {CompleteGame, Pitching, "Complete Game", "CG"},
      {Shutout, Pitching, "Shutout", "SHO"},
      {PitcherStrikeouts, Pitching, "SO >", "SO", 0, 30},
      {BatterHits, Batting, "Hits >", "H", 0, 10},
      {BatterHomeRuns, Batting, "HR >", "HR", 0, 10},
      {BatterExtraBaseHits, Batting, "EBH >", "EBH", 0, 10},
      {BatterRuns, Batting, "Runs >", "R", 0, 10},
      {BatterRunsBattedIn, Batting, "RBI >", "RBI", 0, 10},
      {BatterStolenBases, Batting, "SB >", "SB", 0, 10},
      {BatterWalks, Batting, "Walks >", "BB", 0, 10},
      {Cycle, Batting, "Cycle", "Cycle"},
      {GrandSlam, Batting, "Grand Slams", "GSHR"},
      {FielderErrors, Fielding, "Errors >", "E", 0, 5},
      {HitsAllowed, Pitching, "Hits <", "Tm HA", 1, 10},
      {Strikeouts, Pitching, "SO >", "Tm SO", 0, 40},
      {Hits, Batting, "Hits >", "Tm H", 0, 40},
      {HomeRuns, Batting, "HR >", "Tm HR", 0, 20},
      {Runs, Batting, "Runs >", "Tm R", 0, 20},
      {LeftOnBase, Batting, "LOB >", "LOB", 9, 25},
      {Innings, Batting, "Innings >", "XInn", 9, 25},
      {Errors, Fielding, "Errors >", "Tm E", 0, 10},
      {DoublePlays, Fielding, "DP >", "Tm DP", 0, 10},
      {TriplePlay, Fielding, "TeamTP", "Tm TP"},
  };
  return kinds;
}

THighlightSet GetHighlightSet(THighlightGroup group) {
  THighlightSet set = 0;
  for (const RHighlightKind& kind : GetHighlightKinds()) {
    if (kind.Group == group) set |= GetHighlightBit(kind.Kind);
  }
  return set;
}

RHighlightOptions ReadHighlightOptions(const storage::TGenericProfile& profile, std::string_view section) {
  const std::string selected = profile.ReadString(section, SelectedHighlightsKey);
  if (selected.empty()) return {};
  RHighlightOptions options{.Selected = 0};
  for (const std::optional<int> number : ParseNumberList(selected)) {
    if (number >= 1 && number <= HighlightBits) options.Selected |= THighlightSet{1} << (*number - 1);
  }
  const auto cutoffs = ParseNumberList(profile.ReadString(section, HighlightCutoffsKey));
  for (std::size_t i = 0; i < cutoffs.size() && i < options.Cutoffs.size(); ++i) {
    options.Cutoffs[i] = cutoffs[i].value_or(options.Cutoffs[i]);
  }
  return options;
}

void WriteHighlightOptions(storage::TGenericProfile& profile, std::string_view section,
                           const RHighlightOptions& options) {
  std::string selected, cutoffs;
  for (int bit = 0; bit < HighlightBits; ++bit) {
    if (options.Selected >> bit & 1) selected += std::to_string(bit + 1) + ",";
  }
  for (const int cutoff : options.Cutoffs) cutoffs += std::to_string(cutoff) + ",";
  profile.Change([&] {
    // An empty text would bring back all kinds and the usual cutoffs.
    profile.WriteString(section, SelectedHighlightsKey, selected.empty() ? "0," : selected);
    profile.WriteString(section, HighlightCutoffsKey, cutoffs);
  });
}

}  // namespace season
