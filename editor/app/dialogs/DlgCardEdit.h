#pragma once

#include <vector>

#include "editor/app/dialogs/DlgFigures.h"
#include "storage/teams/Player.h"

namespace editor {

// The numbers of a player's card, one for each throw of two dice.
class TdlgCardEdit final : public TDlgFiguresForm {
  Q_OBJECT

public:
  explicit TdlgCardEdit(const storage::RPlayerRecord& card, QWidget* parent = nullptr);

  storage::RPlayerRecord GetCard() const;

protected:
  void Reset() override { FCard = FOriginal; }
  void Follow() override;
  bool CheckAll() override;

private:
  QLineEdit* MakeCardField(std::uint8_t& number, bool isSecond);
  bool UsesSecondColumn() const;

  storage::RPlayerRecord FOriginal, FCard;
  std::vector<QLineEdit*> FSecondColumn;
};

}  // namespace editor
