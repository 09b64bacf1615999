#pragma once

#include <functional>

#include "dialogs/lineups/Board.h"

namespace dialogs {

// The batting order of a lineup card, with what it adds up to in the field. The card outlives the list.
class TBattingOrderListBox final : public TBoard {
  Q_OBJECT

public:
  TBattingOrderListBox();

  // What the dialog has to say of the player in a slot.
  std::function<std::string(int slot)> GetStatusText = [](int) { return std::string(); };

  void SetCard(const engine::TLineupCard& card);
  void Refresh();  // when the card has changed

  void SetLineupName(const std::string& name);
  void SetChanged(bool on);  // against what was saved
  void ShowState(bool on);   // whether it has changed
  void SetReadOnly(bool on) { SetFramed(!on); }

private:
  std::vector<TLineTexts> GetTexts(int line) const override;
  void paintEvent(QPaintEvent* event) override;

  const engine::TLineupCard* FCard = nullptr;
  bool FIsChanged = false, FShowsState = true;
};

}  // namespace dialogs
