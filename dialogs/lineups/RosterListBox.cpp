#include "dialogs/lineups/RosterListBox.h"

#include <algorithm>

#include "engine/game/LineupCard.h"
#include "storage/teams/PlayerSort.h"

namespace dialogs {

using storage::TPlayer;
using storage::TPlayerSortKey;
using storage::TRosterIndex;
using enum RBoardColumn::TKind;

namespace {

constexpr const char* LongName = "Castellano-Ruiz";  // there is always room for it; a wider one makes its own
constexpr const char* LongestName = "WWWWWWWWW";     // wider ones are cut: three stand side by side
constexpr int RosterGap = 6;

bool IsPitcher(const TPlayer& player) {
  return player.IsPitcher();
}

}  // namespace

void TRosterListBox::Fill(const engine::TLineupCard& card) {
  FCard = &card;
  storage::TPlayerGeneralSort sort({TPlayerSortKey::RatingInGroup, TPlayerSortKey::Name});
  for (int i = 0; i < card.GetPlayerCount(); ++i) {
    const TPlayer* player = card.GetPlayer(static_cast<TRosterIndex>(i));
    if (player && IsListed(*player)) sort.Insert(*player);
  }
  FPlayers.clear();
  for (const TPlayer* player : sort.GetPlayers()) {
    FPlayers.push_back(card.FindPlayer(player->GetId()));
    MakeRoom(RosterColumn::Name, player->GetName(storage::TNameFormat::Last), LongestName);
  }
  SetLineCount(GetPlayerCount());
}

void TRosterListBox::SetDisplay(const RRosterDisplay& display) {
  FDisplay = display;
  ShowColumn(RosterColumn::Condition, display.DisplayAIM);
  CoverCaptions(RosterColumn::Status, display.DisplayAIMExtended ? "Fatigue" : "");
  RefreshLines();
}

TRosterIndex TRosterListBox::GetSelectedPlayer() const {
  const int line = GetSelectedLine();
  return line < 0 ? TRosterIndex::None : FPlayers[static_cast<std::size_t>(line)];
}

QColor TRosterListBox::GetInk(int line) const {
  const bool isAvailable = !FDisplay.DisplayNotAvailable || FCard->IsOnBench(FPlayers[static_cast<std::size_t>(line)]);
  return isAvailable ? GetColors().GetAvailable() : GetColors().GetInLineup();
}

std::vector<TLineTexts> TRosterListBox::GetTexts(int line) const {
  const TRosterIndex index = FPlayers[static_cast<std::size_t>(line)];
  const TPlayer& player = *FCard->GetPlayer(index);
  return {GetRosterTexts(player, FCard->GetStatus(index), FDisplay, GetRatings(player))};
}

TRosterPlayersListBox::TRosterPlayersListBox()
    : TRosterListBox({{"", "W", Left, false},
                      {"Players - 99", LongName, Grows},
                      {"Pos", "OF+"},
                      {"D", "10", Right},
                      {"B", "R"},
                      {"Sp", "20", Right}},
                     {.LineGroups = 2, .Gap = RosterGap}) {}

bool TRosterPlayersListBox::IsListed(const TPlayer& player) const {
  return !IsPitcher(player);
}

TRosterPitchersListBox::TRosterPitchersListBox(const std::string& caption, bool withGamesStarted)
    : TRosterListBox({{"", "W", Left, false},
                      {caption, LongName, Grows},
                      {"T", "R"},
                      {"Gr", "20/20", Right},
                      {"", "*"},
                      {"Ctrl", "YXZW"},
                      {"GS", "40", Right, withGamesStarted}},
                     {.Gap = RosterGap}) {}

bool TRosterPitchersListBox::IsListed(const TPlayer& player) const {
  return IsPitcher(player);
}

}  // namespace dialogs
