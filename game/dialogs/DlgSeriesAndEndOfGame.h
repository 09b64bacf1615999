#pragma once

#include "game/dialogs/OptionsForm.h"
#include "storage/settings/Options.h"

namespace game {

// How many games a series has, and what is done at the end of each: for one series, or as the user's options.
class TDlgSeriesAndEndOfGameForm final : public TOptionsForm<storage::RSeriesOptions> {
  Q_OBJECT

public:
  struct ROptions {
    bool OKMeansSave = true;
    bool StatisticsAllowed = true;
  };
  TDlgSeriesAndEndOfGameForm(const storage::RSeriesOptions& series, const ROptions& options, QWidget* parent = nullptr);

private:
  static constexpr int HelpTopic = 49100;
};

}  // namespace game
