#pragma once

#include "desktop/DlgBBCommon.h"
#include "storage/Options.h"

namespace dialogs {

// How many games a series has, and what is done at the end of each: for one series, or as the user's options.
class TDlgSeriesAndEndOfGameForm final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  struct ROptions {
    bool OKMeansSave = true;
    bool StatisticsAllowed = true;
  };
  TDlgSeriesAndEndOfGameForm(const storage::RSeriesOptions& series, const ROptions& options, QWidget* parent = nullptr);

  const storage::RSeriesOptions& GetOptions() const { return FOptions; }

private:
  storage::RSeriesOptions FOptions;
};

}  // namespace dialogs
