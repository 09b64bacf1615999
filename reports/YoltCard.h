#pragma once

#include <array>
#include <string>
#include <vector>

namespace storage {
class TPlayer;
}  // namespace storage

namespace reports {

// What a player's card says, as it would be printed.
struct RYoltCard {
  struct RRating {
    std::string Caption, Value;
  };
  struct RResult {
    int Dice = 0;  // 11 to 66
    int Result = 0;
    int Second = 0;  // of the second column
  };

  explicit RYoltCard(const storage::TPlayer& player);

  std::string FirstName, LastName;
  std::string Fielding;                         // see GetFieldingLine
  std::vector<std::array<RRating, 3>> Ratings;  // line by line
  std::array<std::array<RResult, 3>, 12> Results;
  bool HasSecondColumn = false;
  std::string InjuryRating;  // J-2
  std::string Durability;    // empty: he doesn't pitch
};

// In one line where he plays and how well: "(F)Shortstop(8)(2B-7)", "Grade 8(6*) Pitcher(1)(X)".
std::string GetFieldingLine(const storage::TPlayer& player);

}  // namespace reports
