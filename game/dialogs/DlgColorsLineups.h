#pragma once

#include "dialogs/colors/DlgColorsCommon.h"

namespace game {

class TDlgColorsLineupsForm final : public dialogs::TDlgColorsCommonForm {
  Q_OBJECT

public:
  // The font is that of the scoreboard's lineups.
  TDlgColorsLineupsForm(storage::TGenericProfile& settings, const storage::TPalette& colors, const QFont& font,
                        QWidget* parent = nullptr);
};

}  // namespace game
