#pragma once

#include "dialogs/OptionsForm.h"
#include "storage/Options.h"

namespace dialogs {

class TDlgDisplayForm final : public TOptionsForm<storage::RDisplayOptions> {
  Q_OBJECT

public:
  explicit TDlgDisplayForm(const storage::RDisplayOptions& options, QWidget* parent = nullptr);
};

}  // namespace dialogs
