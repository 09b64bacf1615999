#include <gtest/gtest.h>

#include "dialogs/pickers/DlgSelectBBSubComponent.h"
#include "tests/support/TestLeague.h"

namespace dialogs {
namespace {

namespace fs = std::filesystem;

class SubComponentPicker : public testing::Test {
protected:
  SubComponentPicker() {
    Settings.WriteString("Data Disks", "32768", "0,,Test season,TEST,0");
    storage::TDataDisk disk(Settings.GetDataFolder(), "TEST");
    support::FillWithLeague(disk, 4, 1);
    disk.CreateOrganization("Empty");
    storage::SaveDataDisk(disk);
    Disks.emplace(Settings);
    Picker.emplace(*Disks, Settings);
  }

  storage::TOrganization& GetOrganization(std::size_t index) {
    return *Disks->GetDataDiskList()[0]->GetOrganizations()[index];
  }
  void Show(TSelectionLevel level) {
    Picker->SetLevel(level);
    Picker->show();
  }
  bool PressOK() {
    Picker->accept();
    return !Picker->isVisible();
  }

  support::TTestHome Home;
  storage::TBaseballProfile Settings;
  std::optional<storage::TDataDiskCollection> Disks;
  std::optional<TDlgSelectBBSubComponentForm> Picker;
};

TEST_F(SubComponentPicker, ATeamsLineGivesWhatTheLevelAsksForAlsoAfterReadingAnew) {
  const fs::path players = Disks->GetDataDiskList()[0]->GetFolder() / "PLAYERS.DAT";
  fs::permissions(players, fs::perms::owner_read);
  for (const auto level :
       {TSelectionLevel::Organization, TSelectionLevel::League, TSelectionLevel::Division, TSelectionLevel::Team}) {
    Picker->SetComponent(GetOrganization(0).GetTeams()[2].get());
    Show(level);
    ASSERT_TRUE(PressOK());
    Disks->CloseAllDataDisks();
    const storage::TTeam* team = GetOrganization(0).GetTeams()[2].get();
    const storage::TBBComponent* expected[] = {nullptr, &GetOrganization(0), team->GetConference(), team->GetDivision(),
                                               team};
    EXPECT_EQ(Picker->GetComponent(), expected[static_cast<int>(level)]);
    EXPECT_EQ(Picker->GetSelectedTeam(), team);
  }
  EXPECT_NE(fs::status(players).permissions() & fs::perms::owner_write, fs::perms::none);
}

TEST_F(SubComponentPicker, ARefusedOKStoresNothing) {
  const storage::TBBComponent* league = GetOrganization(0).GetConferences()[0].get();
  Picker->SetComponent(league);
  Show(TSelectionLevel::Team);
  EXPECT_FALSE(PressOK()) << "a league is no team";
  Picker->reject();

  Show(TSelectionLevel::League);
  Picker->findChildren<QComboBox*>()[1]->setCurrentIndex(1);
  EXPECT_FALSE(PressOK()) << "the league lies in another organization";
  Picker->reject();
  EXPECT_EQ(Picker->GetOrganization(), &GetOrganization(0));
  EXPECT_EQ(Picker->GetComponent(), league);
}

TEST_F(SubComponentPicker, OffersADiskThatAnotherProgramHasAddedMeanwhile) {
  const storage::TOrganization* inUse = &GetOrganization(0);
  storage::TBaseballProfile otherSettings;
  storage::TDataDiskCollection(otherSettings).CreateUserDataDisk("U-NEW", "");
  Show(TSelectionLevel::Organization);
  EXPECT_GE(Picker->findChild<QComboBox*>()->findText("U-NEW", Qt::MatchContains), 0);
  EXPECT_EQ(&GetOrganization(0), inUse);
}

}  // namespace
}  // namespace dialogs
