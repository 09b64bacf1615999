#pragma once

#include <array>
#include <bitset>
#include <string>
#include <string_view>

#include "editor/leagues/TeamsOfPlayers.h"

namespace editor {

// What a table can show of a player, in the order of its columns, and what it only sorts and filters by.
// clang-format off
enum class TField {
  Rank, Players, Age, POS, D, DOrGrade, B, Sp, STA, STS, Th, ARM, T, Grade, CTL, HRP,
  AB, HR, BB, SB, CS, SBP, TB, TA, AVG, OBP, SLG, OPS, ISO, SECA, RCpG, RC,
  GS, IP, ERA, BB9, SO9, PR, SF, MRR, RF, MBF, Rating, Team, LG,

  BoP,           // 1 with a starting grade, 2 with only a relief grade, otherwise 0
  ZeroPitD,      // his defense; 0 for a pitcher
  YoltALLPOS,    // his position mask
  YoltPGOnly,    // his grade; 0 unless he is a pitcher
  YoltRelGrade,  // his relief grade
};
// clang-format on
constexpr std::size_t FieldCount = static_cast<std::size_t>(TField::YoltRelGrade) + 1;

std::string_view GetTitle(TField field);
bool IsRightAligned(TField field);

// What the column "POS" sorts by: the positions 2 to 7 stand for themselves.
constexpr int StartersPlace = 10, RelieversPlace = 16;

constexpr int GradeBits = 0x7F;  // the highest bit of a stored grade is no part of its number

// One player in a table. Each field has a number to sort and filter by, and a text that follows from it: ERA 2.50
// is 2500, and 45.2 innings are 137 outs. His disk outlives the row.
class TPlayerRow {
public:
  const TPlayer& GetPlayer() const { return *FPlayer; }
  double GetNumber(TField field) const { return FNumbers[Index(field)]; }
  bool IsEmpty(TField field) const { return !FIsShown[Index(field)]; }
  std::string GetText(TField field) const;

  void Set(TField field, double number, bool isShown = true);

  // Below zero: this one is less. Names and leagues go by the alphabet, teams by their ids.
  int Compare(TField field, const TPlayerRow& other) const;

private:
  friend class TPlayerRowMaker;
  explicit TPlayerRow(const TPlayer& player) : FPlayer(&player) {}
  static std::size_t Index(TField field) { return static_cast<std::size_t>(field); }

  const TPlayer* FPlayer;
  std::string FName, FTeam, FLeagues;
  std::array<float, FieldCount> FNumbers{};
  std::bitset<FieldCount> FIsShown;
};

// Makes rows as an organization sees its players now; it is out of date after the next change. Values that can't be
// read are missing in them, and noted among the disk's failures.
class TPlayerRowMaker {
public:
  // `season` is the organization whose injury management has the players' records.
  TPlayerRowMaker(const TOrganization& organization, const TOrganization& season);

  TPlayerRow MakeRow(const TPlayer& player);

private:
  void GetTeamTexts(TPlayerRow& row) const;
  void AddAPMRatings(TPlayerRow& row) const;

  const TOrganization& FOrganization;
  const TOrganization* FSeason;  // none without injury management
  TTeamsOfPlayers FTeams;
};

}  // namespace editor
