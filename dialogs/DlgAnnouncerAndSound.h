#pragma once

#include "dialogs/OptionsForm.h"
#include "storage/Options.h"

namespace dialogs {

class TDlgAnnouncerAndSoundForm final : public TOptionsForm {
  Q_OBJECT

public:
  explicit TDlgAnnouncerAndSoundForm(const storage::RSoundOptions& options, QWidget* parent = nullptr);

  const storage::RSoundOptions& GetOptions() const { return FOptions; }

private:
  void AddLevel(QFormLayout* group, const QString& caption, int& level);

  storage::RSoundOptions FOptions;
};

}  // namespace dialogs
