#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "editor/leagues/Changes.h"

namespace editor {

// clang-format off
enum class TRating {
  Bats, Throws, Type, Platoon, Speed, StealAllowance, StealSuccess, Injury, Age,
  PrimaryPos, Pitcher, Catcher, FirstBase, SecondBase, ThirdBase, Shortstop, Outfield, Arm, PassedBall, CatcherThrow,
  StarterGrade, StarterDurability, RelieverGrade, RelieverDurability,
  Strikeout, Control, Homerun, MoveToFirst, WildPitch, HitBatsman, Balk,
};
// clang-format on

// A rating of a card, and the values that the user can choose for it.
struct RRatingList {
  struct RItem {
    std::string Text;
    int Value;
  };

  static constexpr std::uint8_t WholeByte = 0xFF;

  const char* Label;
  std::uint8_t& (*GetByte)(storage::RPlayerRecord&);
  std::vector<RItem> Items;
  std::uint8_t Mask = WholeByte;  // the bits of that byte that are its own
};

const RRatingList& GetRatingList(TRating rating);

// A copy of a player while the user edits it. Values that he doesn't touch stay as they are, even one that no list
// offers.
class TPlayerEdit {
public:
  struct RObjection {
    std::string Text;
    std::optional<TRating> Rating;  // to be mended; none: a name
  };

  explicit TPlayerEdit(const TPlayer& player);

  std::optional<int> GetChoice(TRating rating) const;  // a place in its list; none: it doesn't apply, or isn't there
  bool IsEnabled(TRating rating) const;
  void Choose(TRating rating, int item);  // and what follows for the others

  bool HasPitchingRecord() const;
  std::optional<RObjection> FindObjection() const;
  storage::RPlayerRecord MakeRecord() const;  // without the ratings that no longer apply

  // Writes him to his disk and tells everybody. `organization` is the one in whose window he was edited.
  void Store(const TChanges& changes, TOrganization& organization) const;

  storage::RPlayerRecord Card;
  storage::TSeasonStats Season;
  bool IsSeasonEdited = false, IsPitchingEdited = false;

private:
  bool HasStoppedStealing() const;

  const TPlayer* FPlayer;
};

// The numbers on a card. The second column counts only while the first holds a 0.
bool IsFirstColumnNumber(int number);
bool IsSecondColumnNumber(int number);

}  // namespace editor
