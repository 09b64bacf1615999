#pragma once

#include <string>

#include "desktop/DlgBBCommon.h"

namespace dialogs {

// Asks for the name of a lineup.
class TDlgLineupSaveAsForm final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TDlgLineupSaveAsForm(QWidget* parent);

  const std::string& GetLineupName() const { return FLineupName; }

private:
  std::string FLineupName;
};

}  // namespace dialogs
