#pragma once

#include "dialogs/OptionsForm.h"
#include "storage/Options.h"

namespace dialogs {

class TDlgSpeedAndConfirmationForm final : public TOptionsForm {
  Q_OBJECT

public:
  explicit TDlgSpeedAndConfirmationForm(const storage::RSpeedOptions& options, QWidget* parent = nullptr);

  const storage::RSpeedOptions& GetOptions() const { return FOptions; }

private:
  void AddSpeed();

  storage::RSpeedOptions FOptions;
};

}  // namespace dialogs
