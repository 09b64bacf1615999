#pragma once

#include <filesystem>
#include <memory>
#include <optional>

#include <QCheckBox>
#include <QDialog>
#include <QMainWindow>

#include "desktop/CommandMenus.h"
#include "migration/CheckList.h"

namespace migration {

// The migration tool's window: where the older installation lies, what it has to offer, and the button that copies.
class TMigrationWindow final : public QMainWindow {
  Q_OBJECT

public:
  TMigrationWindow();

  void FindFiles(const std::filesystem::path& folder);

protected:
  void closeEvent(QCloseEvent* event) override;

private:
  class TBusy;

  void BuildMenus();
  QWidget* BuildFolders();
  QLayout* BuildLastRow();

  void FindDestination();
  void ChooseSource();
  void ChangeDestination();
  bool MayReplace(const std::vector<ROffer>& ballparks);
  void CopyAll();
  void OpenManual();
  void RefreshLists();
  void RefreshCopyButton();

  std::filesystem::path FDestination;  // empty: unknown
  std::optional<TOldInstallation> FSource;
  bool FIsBusy = false;

  desktop::TCommandMenus FMenus{*this};
  QLabel* FLocationLabel = new QLabel;
  QLabel* FDestinationLabel = new QLabel;
  QPushButton* FFind = new QPushButton(tr("&Find Files"));
  QPushButton* FChange = new QPushButton(tr("&Change Dest"));
  TCheckList* FDisks = new TCheckList(tr("Data Disks"));
  TCheckList* FManagers = new TCheckList(tr("Managers"));
  TCheckList* FBallparks = new TCheckList(tr("Ballparks"));
  QCheckBox* cbxQNBB = new QCheckBox(tr("Copy &settings from QN_BB.ini"));
  QPushButton* FCopy = new QPushButton(tr("&Copy All Selected Items"));
  std::unique_ptr<QDialog> FBadDisks, FAbout;
};

}  // namespace migration
