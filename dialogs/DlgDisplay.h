#pragma once

#include "dialogs/OptionsForm.h"
#include "storage/Options.h"

namespace dialogs {

class TDlgDisplayForm final : public TOptionsForm {
  Q_OBJECT

public:
  explicit TDlgDisplayForm(const storage::RDisplayOptions& options, QWidget* parent = nullptr);

  const storage::RDisplayOptions& GetOptions() const { return FOptions; }

private:
  storage::RDisplayOptions FOptions;
};

}  // namespace dialogs
