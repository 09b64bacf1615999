#pragma once

#include <vector>

#include "desktop/DlgBBCommon.h"
#include "editor/players/PlayerPool.h"

namespace editor {

// Which players a new list is to hold, and in which order.
class TPlayerSearchDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TPlayerSearchDlg(const RPlayerSearch& search, const TOrganization& organization, QWidget* parent = nullptr);

  const RPlayerSearch& GetSearch() const { return FSearch; }
  void accept() override;

private:
  std::vector<QCheckBox*> AddPositions(const QString& title, unsigned& mask, QBoxLayout& side);

  RPlayerSearch FSearch;
};

}  // namespace editor
