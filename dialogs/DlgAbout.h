#pragma once

#include "desktop/DlgBBCommon.h"

namespace dialogs {

// The program's name and version. The name may be longer than that on its windows.
class TAboutBox final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  static constexpr int HelpTopic = 49139;  // the credits have it, too

  explicit TAboutBox(const QString& product, QWidget* parent = nullptr);
};

}  // namespace dialogs
