#pragma once

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/ScreenOptions.h"

namespace league {

// "Preferences": the three fonts, and how the program starts and prints.
class TScreenOptionsDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TScreenOptionsDialog(const RScreenOptions& options, QWidget* parent = nullptr);

  const RScreenOptions& GetOptions() const { return FOptions; }

private:
  void AddFont(const QString& title, storage::RFontDescriptor& font, const storage::RFontDescriptor& shown);

  RScreenOptions FOptions;
};

}  // namespace league
