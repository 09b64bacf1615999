#pragma once

#include <QListWidget>

#include "desktop/DlgBBCommon.h"
#include "league/app/dialogs/LinesTable.h"
#include "league/app/setup/HomeFields.h"

namespace storage {
class TOrganization;
class TTeam;
}  // namespace storage

namespace league {

// "Assign Fields to Teams": the ballparks of a whole organization, by buttons or by dragging. OK gives them to the
// teams. Settings and organization outlive the dialog.
class TAssignAllFieldsDialog final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TAssignAllFieldsDialog(const storage::TBaseballProfile& settings, storage::TOrganization& organization,
                         QWidget* parent = nullptr);

  void accept() override;

signals:
  void ReportRequested(const storage::TFieldOptions& field);

protected:
  bool eventFilter(QObject* watched, QEvent* event) override;

private:
  struct RTeamRow {
    storage::TTeam* Team;
    std::string Code;  // also of a park that isn't installed
  };

  QWidget* MakeTeams(const QString& organization);
  QWidget* MakeFields();
  void Reset();
  void SetCode(int row, std::string code);
  void ChangeSelected(const std::string& code);  // and goes on to the next team
  void Assign();
  void Report();

  THomeFields FFields;
  std::vector<RTeamRow> FRows;
  TLinesTable* FTeams;
  QListWidget* FList;
};

}  // namespace league
