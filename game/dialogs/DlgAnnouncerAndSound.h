#pragma once

#include "game/dialogs/OptionsForm.h"
#include "storage/settings/Options.h"

namespace game {

class TDlgAnnouncerAndSoundForm final : public TOptionsForm<storage::RSoundOptions> {
  Q_OBJECT

public:
  explicit TDlgAnnouncerAndSoundForm(const storage::RSoundOptions& options, QWidget* parent = nullptr);

private:
  static constexpr int HelpTopic = 49108;

  void AddLevel(QFormLayout* group, const QString& caption, int& level);
};

}  // namespace game
