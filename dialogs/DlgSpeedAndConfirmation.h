#pragma once

#include "dialogs/OptionsForm.h"
#include "storage/Options.h"

namespace dialogs {

class TDlgSpeedAndConfirmationForm final : public TOptionsForm<storage::RSpeedOptions> {
  Q_OBJECT

public:
  explicit TDlgSpeedAndConfirmationForm(const storage::RSpeedOptions& options, QWidget* parent = nullptr);

private:
  void AddSpeed();
};

}  // namespace dialogs
