#pragma once

#include "desktop/DlgBBCommon.h"

namespace game {

// The dialogs of the Options menu: each edits one record of options, which its caller applies and writes to the
// settings.
template <class TOptions>
class TOptionsForm : public desktop::TDlgBBCommonForm {
public:
  const TOptions& GetOptions() const { return FOptions; }

protected:
  TOptionsForm(const QString& title, int helpTopic, const TOptions& options, QWidget* parent)
      : TDlgBBCommonForm(parent), FOptions(options) {
    setWindowTitle(title);
    SetHead(title);
    SetHelpTopic(helpTopic);
  }

  void AddSaveButtons() {
    AddResetButton();
    AddDefaultButton(tr("&Save"));
    AddCancelButton();
  }

  TOptions FOptions;
};

}  // namespace game
