#include <gtest/gtest.h>

#include <QLineEdit>

#include "dialogs/pickers/DlgInstallDataDisk.h"
#include "tests/support/Answers.h"
#include "tests/support/TestLeague.h"

namespace dialogs {
namespace {

using support::TAnswers;

TEST(InstallDialog, InstallsWhatTheChosenFolderHolds) {
  support::TTestHome home;
  storage::TBaseballProfile settings;
  storage::TDataDiskCollection disks(settings);
  home.Put("Season/YEAR.DAT", "1998");
  for (const char* name : {"PLAYERS", "NSTAT", "PSTAT", "LRECS", "TRECS"})
    home.Put(std::string("Season/") + name + ".S98", "");

  TDlgInstallDataDiskForm dialog(disks, settings);
  QPushButton* install = nullptr;
  for (auto* button : dialog.findChildren<QPushButton*>()) install = button->isDefault() ? button : install;
  EXPECT_FALSE(install->isEnabled());
  dialog.SelectFolder(home / "Season");
  EXPECT_TRUE(install->isEnabled());
  auto* name = dialog.findChildren<QLineEdit*>().front();
  EXPECT_EQ(name->text(), "U-1998");
  {
    const TAnswers ok({Qt::Key_Return, Qt::Key_Return});
    name->setText("../1998");
    install->click();
    EXPECT_TRUE(ok.GetText().startsWith("An invalid directory name"));
    home.Put("Season/LRECS.S98", "short");
    name->setText("MINE");
    install->click();
    EXPECT_TRUE(ok.GetText().startsWith("The data disk could not be installed"));
    EXPECT_TRUE(disks.GetDataDiskList().empty());
  }
  home.Put("Season/LRECS.S98", "");
  install->click();
  EXPECT_EQ(dialog.result(), QDialog::Accepted);
  ASSERT_TRUE(disks.FindDataDisk("MINE"));
  EXPECT_EQ(disks.FindDataDisk("MINE")->GetDescription(), "1998 Season");
}

}  // namespace
}  // namespace dialogs
