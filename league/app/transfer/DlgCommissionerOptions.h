#pragma once

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/DateField.h"
#include "league/app/transfer/TransferFileFields.h"
#include "league/season/transfer/TransferSettings.h"

namespace league {

// What a commissioner file holds.
class TCommissionerOptionsDlg : public desktop::TDlgBBCommonForm {
public:
  TCommissionerOptionsDlg(const storage::TOrganization& organization, season::RLeagTransBuffer settings,
                          QWidget* parent = nullptr);

  virtual season::RLeagTransBuffer GetSettings() const;
  void done(int result) override;

protected:
  virtual bool CanClose();  // false: the user was told why

private:
  void EnableChoices();

  season::RLeagTransBuffer FSettings;
  const int FCurrentDay;
  const bool FHasFarm, FHasBoxscores;
  std::vector<QWidget*> FCustomChoices;
  QCheckBox *FFarm, *FBoxscores;
  QWidget* FDays;
  TDateField* FFirstDay;
};

// The same, with the file's folder and name. It ends with Accepted or OkAndMail.
class TCommissionerFileCreateDlg final : public TCommissionerOptionsDlg {
public:
  TCommissionerFileCreateDlg(const storage::TOrganization& organization, const season::RLeagTransBuffer& settings,
                             QWidget* parent = nullptr);

  season::RLeagTransBuffer GetSettings() const override;

private:
  bool CanClose() override;

  TTransferFileFields* FFile;
};

}  // namespace league
