#pragma once

#include "game/dialogs/OptionsForm.h"
#include "storage/settings/Options.h"

namespace game {

class TDlgSpeedAndConfirmationForm final : public TOptionsForm<storage::RSpeedOptions> {
  Q_OBJECT

public:
  explicit TDlgSpeedAndConfirmationForm(const storage::RSpeedOptions& options, QWidget* parent = nullptr);

private:
  static constexpr int HelpTopic = 49107;

  void AddSpeed();
};

}  // namespace game
