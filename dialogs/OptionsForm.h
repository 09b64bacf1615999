#pragma once

#include "desktop/DlgBBCommon.h"

namespace dialogs {

// The dialogs of the Options menu: each edits one record of options, which its caller applies and writes to the
// settings.
class TOptionsForm : public desktop::TDlgBBCommonForm {
protected:
  TOptionsForm(const QString& title, int helpTopic, QWidget* parent) : TDlgBBCommonForm(parent) {
    setWindowTitle(title);
    SetHead(title);
    SetHelpContext(helpTopic);
  }

  void AddSaveButtons() {
    AddResetButton();
    AddDefaultButton(tr("&Save"));
    AddCancelButton();
  }
};

}  // namespace dialogs
