#pragma once

#include <vector>

#include <QComboBox>
#include <QLineEdit>

#include "desktop/DlgBBCommon.h"
#include "editor/drafts/Draft.h"

namespace editor {

// The player whom the team's GM, or any other, recommends in a turn with a time limit.
class TTimedGMPickDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TTimedGMPickDlg(TDraft& draft, QWidget* parent = nullptr);

  const TPlayer* GetPlayer() const { return result() == Accepted ? FPlayer : nullptr; }
  void ShowSecondsLeft(int seconds);  // of the turn; shortly before its end the dialog cancels itself

private:
  void Recommend();

  TDraft& FDraft;
  QComboBox* FManagers;
  QLineEdit* FRecommended;
  QLabel* FTime;
  const TPlayer* FPlayer = nullptr;
};

}  // namespace editor
