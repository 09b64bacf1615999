#pragma once

#include <string>
#include <vector>

#include <QLineEdit>

#include "desktop/DlgBBCommon.h"
#include "editor/app/dialogs/PaperTable.h"
#include "editor/leagues/Model.h"
#include "storage/settings/Profile.h"

namespace editor {

// Chooses one line of a list, by OK or a double click.
class TDlgChooseLineForm : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  std::optional<std::size_t> Choose();  // shows it; none: cancelled

protected:
  TDlgChooseLineForm(const QString& caption, int helpTopic, QWidget* parent);
  void SetLines(std::vector<TPaperTable::RColumn> columns, std::vector<QStringList> lines);
  TPaperTable& GetList() const { return *FList; }
  QPushButton& GetDefaultButton() const { return *FDefaultButton; }

private:
  TPaperTable* FList;
  QPushButton* FDefaultButton;
};

// The league or division to which a division or a team is moved or exported.
class TMoveCompDlg final : public TDlgChooseLineForm {
  Q_OBJECT

public:
  TMoveCompDlg(const std::string& caption, const std::vector<TBBComponent*>& targets, QWidget* parent = nullptr);
};

// One of a disk's saved player lists.
class TChooseListDlg final : public TDlgChooseLineForm {
  Q_OBJECT

public:
  TChooseListDlg(const TDataDisk& disk, bool toDelete, QWidget* parent = nullptr);
};

// The organization that is to become the farm of another one. Enter or a double click in the list proposes it, and
// OK takes the proposal.
class TAffiliateOrgDialog final : public TDlgChooseLineForm {
  Q_OBJECT

public:
  TAffiliateOrgDialog(const TOrganization& main, const std::vector<TOrganization*>& candidates,
                      QWidget* parent = nullptr);

  TOrganization* GetFarm() const { return FFarm; }
  void accept() override;

private:
  void ProposeCurrent();

  std::vector<TOrganization*> FCandidates;
  TOrganization* FFarm = nullptr;
  QLabel* FFarmText = new QLabel;
};

enum class TRecordedNames { FirstNames, LastNames, Cities, Teams };

// The names that the announcer can say.
class TSoundBitesDlg final : public TDlgChooseLineForm {
  Q_OBJECT

public:
  // In small letters, as they are recorded.
  TSoundBitesDlg(TRecordedNames kind, std::vector<std::string> names, QWidget* parent = nullptr);

  QString GetName(std::size_t line) const;

private:
  void Search();

  TRecordedNames FKind;
  std::vector<std::string> FNames;
};

// The button "List", which puts one of them into the field. It is gray when the announcer has no such names.
QPushButton* MakeListButton(TRecordedNames kind, QLineEdit& field, const storage::TBaseballProfile& settings);

// The numbers of its leagues, divisions and teams.
QStringList CountComponents(const TOrganization& organization);

}  // namespace editor
