#pragma once

#include "dialogs/DlgColorsCommon.h"

namespace dialogs {

class TDlgColorsFieldForm final : public TDlgColorsCommonForm {
  Q_OBJECT

public:
  // The font is that of the labels on the field.
  TDlgColorsFieldForm(storage::TGenericProfile& settings, const storage::TPalette& colors, const QFont& font,
                      QWidget* parent = nullptr);
};

}  // namespace dialogs
