#pragma once

#include <QListWidget>

#include "desktop/DlgBBCommon.h"
#include "league/app/transfer/TransferFileFields.h"
#include "league/season/transfer/TransferSettings.h"

namespace league {

// Which teams are this owner's, and what of them a franchise file holds.
class TFranchiseOptionsDlg : public desktop::TDlgBBCommonForm {
public:
  TFranchiseOptionsDlg(const storage::TOrganization& organization, season::RTeamTransBuffer settings,
                       QWidget* parent = nullptr);

  virtual season::RTeamTransBuffer GetSettings() const;
  void done(int result) override;

protected:
  virtual bool CanClose();  // false: the user was told why

private:
  void AddTeamLists(const storage::TOrganization& organization, QBoxLayout& place);

  season::RTeamTransBuffer FSettings;
  QListWidget *FFranchise, *FLeague;
};

// The same, with the file's folder and name. It ends with Accepted or OkAndMail.
class TDlgFranchiseFile final : public TFranchiseOptionsDlg {
public:
  TDlgFranchiseFile(const storage::TOrganization& organization, const season::RTeamTransBuffer& settings,
                    QWidget* parent = nullptr);

  season::RTeamTransBuffer GetSettings() const override;

private:
  bool CanClose() override;
  bool ConfirmOverwriting();

  const bool FHasGames;
  TTransferFileFields* FFile;
};

}  // namespace league
