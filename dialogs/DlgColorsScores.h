#pragma once

#include "dialogs/DlgColorsCommon.h"

namespace dialogs {

class TDlgColorsScoresForm final : public TDlgColorsCommonForm {
  Q_OBJECT

public:
  // The font is that of the line score.
  TDlgColorsScoresForm(storage::TGenericProfile& settings, const storage::TPalette& colors, const QFont& font,
                       QWidget* parent = nullptr);
};

}  // namespace dialogs
