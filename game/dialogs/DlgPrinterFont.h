#pragma once

#include "game/dialogs/OptionsForm.h"
#include "storage/settings/Options.h"

namespace game {

class TDlgPrinterFontForm final : public TOptionsForm<storage::RPrintOptions> {
  Q_OBJECT

public:
  explicit TDlgPrinterFontForm(const storage::RPrintOptions& options, QWidget* parent = nullptr);

private:
  static constexpr int HelpTopic = 49133;
};

}  // namespace game
