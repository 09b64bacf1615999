#include <gtest/gtest.h>

#include <QLineEdit>
#include <QTest>

#include "dialogs/DlgInstallDataDisk.h"
#include "tests/dialogs/BoxClicker.h"
#include "tests/support/TestLeague.h"

namespace dialogs {
namespace {

TEST(InstallDialog, InstallsWhatTheChosenFolderHolds) {
  support::TTestHome home;
  storage::TBaseballProfile settings;
  storage::TDataDiskCollection disks(settings);
  for (int i = 10; i < 40; ++i) platform::GetDisk().CreateFolder(home / ("Another " + std::to_string(i)));
  home.Put("Season/YEAR.DAT", "1998");
  for (const char* name : {"PLAYERS", "NSTAT", "PSTAT", "LRECS", "TRECS"})
    home.Put(std::string("Season/") + name + ".S98", "");

  TDlgInstallDataDiskForm dialog(disks, settings);
  QPushButton* install = nullptr;
  for (auto* button : dialog.findChildren<QPushButton*>()) install = button->isDefault() ? button : install;
  EXPECT_FALSE(install->isEnabled());
  dialog.SelectFolder(home / "Season");
  EXPECT_TRUE(install->isEnabled());
  dialog.show();
  const auto* folders = dialog.findChild<QTreeView*>();
  const auto isInSight = [&] {
    const QRect chosen = folders->visualRect(folders->currentIndex());
    const int others = folders->model()->rowCount(folders->currentIndex().parent());
    return others > 30 && folders->viewport()->rect().contains(chosen);
  };
  EXPECT_TRUE(QTest::qWaitFor(isInSight)) << "The chosen folder lies outside the list.";

  auto* name = dialog.findChildren<QLineEdit*>().front();
  EXPECT_EQ(name->text(), "U-1998");
  {
    const support::TBoxClicker ok(QMessageBox::Ok);
    name->setText("../1998");
    install->click();
    EXPECT_EQ(ok.GetTexts().size(), 1);
    home.Put("Season/LRECS.S98", "short");
    name->setText("MINE");
    install->click();
    EXPECT_EQ(ok.GetTexts().size(), 2);
    EXPECT_TRUE(disks.GetDataDisks().empty());
  }
  home.Put("Season/LRECS.S98", "");
  install->click();
  EXPECT_EQ(dialog.result(), QDialog::Accepted);
  ASSERT_TRUE(disks.FindDataDisk("MINE"));
  EXPECT_EQ(disks.FindDataDisk("MINE")->GetDescription(), "1998 Season");
}

}  // namespace
}  // namespace dialogs
