#pragma once

#include <vector>

#include "dialogs/lineups/Board.h"
#include "storage/files/Ids.h"

namespace dialogs {

// The players of a team who can be put into its lineup, colored by whether they still can. The card outlives the list.
class TRosterListBox : public TBoard {
  Q_OBJECT

public:
  void Fill(const engine::TLineupCard& card);
  int GetPlayerCount() const { return static_cast<int>(FPlayers.size()); }

  void SetDisplay(const RRosterDisplay& display);
  const RRosterDisplay& GetDisplay() const { return FDisplay; }
  void RefreshPlayers() { RefreshLines(); }  // when the card has changed

  storage::TRosterIndex GetSelectedPlayer() const;  // none: no line is selected

protected:
  using TBoard::TBoard;

  virtual bool IsListed(const storage::TPlayer& player) const = 0;
  // What stands beside a player's name unless his status has to be told.
  virtual TLineTexts GetRatings(const storage::TPlayer& player) const = 0;

private:
  QColor GetInk(int line) const override;
  std::vector<TLineTexts> GetTexts(int line) const override;

  const engine::TLineupCard* FCard = nullptr;
  std::vector<storage::TRosterIndex> FPlayers;  // by line
  RRosterDisplay FDisplay;
};

class TRosterPlayersListBox final : public TRosterListBox {
  Q_OBJECT

public:
  TRosterPlayersListBox();

private:
  bool IsListed(const storage::TPlayer& player) const override;
  TLineTexts GetRatings(const storage::TPlayer& player) const override { return GetPlayerRatings(player); }
};

class TRosterPitchersListBox final : public TRosterListBox {
  Q_OBJECT

public:
  explicit TRosterPitchersListBox(const std::string& caption = "Pitchers - 99", bool withGamesStarted = false);

private:
  bool IsListed(const storage::TPlayer& player) const override;
  TLineTexts GetRatings(const storage::TPlayer& player) const override { return GetPitcherRatings(player); }
};

}  // namespace dialogs
