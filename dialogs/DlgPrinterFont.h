#pragma once

#include "dialogs/OptionsForm.h"
#include "storage/Options.h"

namespace dialogs {

class TDlgPrinterFontForm final : public TOptionsForm {
  Q_OBJECT

public:
  explicit TDlgPrinterFontForm(const storage::RPrintOptions& options, QWidget* parent = nullptr);

  const storage::RPrintOptions& GetOptions() const { return FOptions; }

private:
  storage::RPrintOptions FOptions;
};

}  // namespace dialogs
