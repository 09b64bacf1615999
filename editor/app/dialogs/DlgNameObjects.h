#pragma once

#include <optional>
#include <string>
#include <vector>

#include <QLineEdit>

#include "desktop/DlgBBCommon.h"
#include "editor/leagues/Copying.h"
#include "storage/disks/DataDisks.h"

namespace editor {

// Asks for the texts of a transfer record, and closes with OK only when they are good.
class TNameObjectDialog : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  TNameObjectDialog(RNameObjectXFer names, int helpTopic, QWidget* parent = nullptr);

  const RNameObjectXFer& GetNames() const { return FNames; }
  void setVisible(bool visible) override;
  void accept() override;

protected:
  QLineEdit& GetField(std::size_t entry) const { return *FFields.at(entry); }
  QHBoxLayout& GetRow(std::size_t entry) const { return *FRows.at(entry); }  // for a button beside its field

private:
  RNameObjectXFer FNames;
  std::vector<QLineEdit*> FFields;
  std::vector<QHBoxLayout*> FRows;
};

std::optional<RNameObjectXFer> AskObjectName(RNameObjectXFer names, int helpTopic, QWidget* parent);

// Just a text, which may be empty.
std::optional<std::string> AskText(std::string caption, RNameBuffer entry, int helpTopic, QWidget* parent);

// City, name and initials of a team; the first two can be taken from what the announcer can say.
class TNameTeamsDlg final : public TNameObjectDialog {
  Q_OBJECT

public:
  TNameTeamsDlg(RNameObjectXFer names, int helpTopic, const storage::TBaseballProfile& settings,
                QWidget* parent = nullptr);
};

// The names of an organization's copy, and what it takes along. Only what the organization has can be chosen.
class TCopyOrgDlg final : public TNameObjectDialog {
  Q_OBJECT

public:
  explicit TCopyOrgDlg(tCopyOrgDialogXFer options, QWidget* parent = nullptr);

  tCopyOrgDialogXFer GetOptions() const;

private:
  tCopyOrgDialogXFer FOptions;
};

// Folder and description of a new data disk. OK makes it, or the dialog stays.
class TCreateUserDDDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TCreateUserDDDlg(storage::TDataDiskCollection& disks, QWidget* parent = nullptr);

  TDataDisk* GetDataDisk() const { return FDisk; }
  void accept() override;

private:
  storage::TDataDiskCollection& FDisks;
  std::string FFolder = "U-", FDescription = "Combined Season";
  QLineEdit* FFolderField;
  TDataDisk* FDisk = nullptr;
};

class TNameExtensionDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TNameExtensionDlg(std::string proposal, QWidget* parent = nullptr);

  const std::string& GetExtension() const { return FExtension; }

private:
  std::string FExtension;
};

// Whether to ask for an extension at all.
class TCopyPlayerDlg final : public desktop::TDlgBBCommonForm {
  Q_OBJECT

public:
  explicit TCopyPlayerDlg(bool asks, QWidget* parent = nullptr);

  bool Asks() const { return FAsks; }

private:
  bool FAsks;
};

}  // namespace editor
