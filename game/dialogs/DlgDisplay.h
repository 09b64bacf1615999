#pragma once

#include "game/dialogs/OptionsForm.h"
#include "storage/settings/Options.h"

namespace game {

class TDlgDisplayForm final : public TOptionsForm<storage::RDisplayOptions> {
  Q_OBJECT

public:
  explicit TDlgDisplayForm(const storage::RDisplayOptions& options, QWidget* parent = nullptr);

private:
  static constexpr int HelpTopic = 49132;
};

}  // namespace game
