#pragma once

#include "dialogs/colors/DlgColorsCommon.h"

namespace game {

class TDlgColorsFieldForm final : public dialogs::TDlgColorsCommonForm {
  Q_OBJECT

public:
  // The font is that of the labels on the field.
  TDlgColorsFieldForm(storage::TGenericProfile& settings, const storage::TPalette& colors, const QFont& font,
                      QWidget* parent = nullptr);
};

}  // namespace game
