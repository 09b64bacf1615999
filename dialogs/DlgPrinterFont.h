#pragma once

#include "dialogs/OptionsForm.h"
#include "storage/Options.h"

namespace dialogs {

class TDlgPrinterFontForm final : public TOptionsForm<storage::RPrintOptions> {
  Q_OBJECT

public:
  explicit TDlgPrinterFontForm(const storage::RPrintOptions& options, QWidget* parent = nullptr);
};

}  // namespace dialogs
