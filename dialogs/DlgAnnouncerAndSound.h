#pragma once

#include "dialogs/OptionsForm.h"
#include "storage/Options.h"

namespace dialogs {

class TDlgAnnouncerAndSoundForm final : public TOptionsForm<storage::RSoundOptions> {
  Q_OBJECT

public:
  explicit TDlgAnnouncerAndSoundForm(const storage::RSoundOptions& options, QWidget* parent = nullptr);

private:
  void AddLevel(QFormLayout* group, const QString& caption, int& level);
};

}  // namespace dialogs
