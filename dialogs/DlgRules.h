#pragma once

#include "desktop/DlgBBCommon.h"
#include "storage/settings/Rules.h"

namespace dialogs {

// Shows or edits a set of rules: those of the next game or series, the user's own, or an organization's.
class TDlgRulesForm final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  static constexpr int Drop = 3;  // the dialog's result when the rules are to be removed

  struct ROptions {
    QString TitleWord;  // what they are for: "GAME"
    bool DisplayOnly = false;
    bool ShowDrop = false;
    bool OKMeansSave = false;
  };
  TDlgRulesForm(const storage::TRules& rules, const ROptions& options, QWidget* parent = nullptr);

  const storage::TRules& GetRules() const { return FRules; }

private:
  QStringList GetHeadLines() const;

  storage::TRules FRules;
};

}  // namespace dialogs
