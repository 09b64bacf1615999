#pragma once

#include "dialogs/colors/DlgColorsCommon.h"

namespace dialogs {

class TDlgColorsDlgLineupForm final : public TDlgColorsCommonForm {
  Q_OBJECT

public:
  // The fonts are those of the batting order and of the roster.
  TDlgColorsDlgLineupForm(storage::TGenericProfile& settings, const storage::TPalette& colors, const QFont& orderFont,
                          const QFont& rosterFont, QWidget* parent = nullptr);

private:
  void Draw(TSamplePainter& sample, const QFont& rosterFont) const;

  QRadioButton *FVisiting, *FHome;
};

}  // namespace dialogs
