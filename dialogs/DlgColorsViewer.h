#pragma once

#include "dialogs/DlgColorsCommon.h"

namespace dialogs {

class TDlgColorsViewerForm final : public TDlgColorsCommonForm {
  Q_OBJECT

public:
  // The font is that of the viewer.
  TDlgColorsViewerForm(storage::TGenericProfile& settings, const storage::TPalette& colors, const QFont& font,
                       QWidget* parent = nullptr);
};

}  // namespace dialogs
