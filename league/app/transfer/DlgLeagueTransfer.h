#pragma once

#include "desktop/DlgBBCommon.h"
#include "league/season/transfer/TransferSettings.h"

namespace league {

// What a backup holds, and where it goes.
class TLeagTransDlg final : public desktop::TDlgBBCommonForm {
public:
  TLeagTransDlg(const storage::TOrganization& organization, season::RLeagTransBuffer settings,
                QWidget* parent = nullptr);

  const season::RLeagTransBuffer& GetSettings() const { return FSettings; }
  void accept() override;  // asks for the file

private:
  season::RLeagTransBuffer FSettings;
};

}  // namespace league
