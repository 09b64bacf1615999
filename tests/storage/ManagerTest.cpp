#include <gmock/gmock.h>

#include "storage/files/ObjectStream.h"
#include "storage/teams/Manager.h"
#include "tests/platform/TestFolder.h"

namespace storage {

namespace {

std::string MakeDefinition(std::uint8_t kind, std::uint16_t dataDisk = 0) {
  std::string file(16 + RManagerRecord::Size, '\0');
  file[0] = 100;
  file[2] = static_cast<char>(128);
  const RManagerRecord record{
      .LastName = "Jones", .FirstName = "Casey", .DataDisk = dataDisk, .Kind = TManagerKind(kind)};
  platform::TBytes bytes(RManagerRecord::Size);
  WriteRecord(record, bytes);
  std::ranges::copy(bytes, file.begin() + 16);
  return file;
}

class Manager : public testing::Test {
protected:
  Manager() { setenv("YOLT_HOME", FHome.GetPath().c_str(), 1); }
  ~Manager() override { unsetenv("YOLT_HOME"); }

  platform::TTestFolder FHome;
};

}  // namespace

TEST_F(Manager, AllowsTheModesOfHisKind) {
  const struct {
    const char* File;
    std::string Definition;
    int Kind, Modes;
  } cases[] = {
      {"MGR1.DCT", MakeDefinition(2), 2, 0b0010},
      {"MGR2.DCT", MakeDefinition(3), 3, 0b0111},
      {"MGR3.DCT", MakeDefinition(4), 4, 0b1111},
      {"MGRABC.DCT", MakeDefinition(4), 3, 0b0111},  // the fourth kind needs a number
      {"MGR4.DCT", MakeDefinition(5), 0, 0b0001},
      {"MGR5.DCT", MakeDefinition(4, 9), 0, 0b0001},  // another data disk's
      {"MGR6.DCT", "cut off", 0, 0b0001},
  };
  for (const auto& c : cases) FHome.Put(std::string("Data/Managers/") + c.File, c.Definition);
  const auto managers = CreateManagerCollection("TEST.WDD", 8);
  ASSERT_EQ(managers.size(), std::size(cases));
  for (const auto& c : cases) {
    const TManager manager("", std::string_view(c.File).substr(3, std::string_view(c.File).size() - 7), 8);
    EXPECT_EQ(static_cast<int>(manager.GetDefinition().Kind), c.Kind) << c.File;
    EXPECT_EQ(manager.GetAllowedModes(), TManagerModes(static_cast<unsigned>(c.Modes))) << c.File;
    EXPECT_EQ(manager.GetMode(), c.Kind == 2 ? TManagerMode::Auto : TManagerMode::Manual) << c.File;
  }
}

TEST_F(Manager, IsListedForHisDataDiskAfterTheCommonOnes) {
  FHome.Put("Data/Managers/test.wdd/mgr12.dct", MakeDefinition(3));
  FHome.Put("Data/Managers/MGR12.DCT", MakeDefinition(3));
  FHome.Put("Data/Managers/OTHER.WDD/MGR13.DCT", MakeDefinition(3));
  const auto managers = CreateManagerCollection("TEST.WDD", 8);
  ASSERT_EQ(managers.size(), 2u);
  EXPECT_EQ(managers[0].GetFolder(), "");
  EXPECT_EQ(managers[1].GetFolder(), "TEST.WDD");
  EXPECT_EQ(managers[1].GetDisplayName(), "Jones, Casey [12]");
}

TEST_F(Manager, KeepsHisModeWhileHisDefinitionIsAway) {
  FHome.Put("Data/Managers/MGR12.DCT", MakeDefinition(3));
  TManager manager("", "12", 8);
  manager.SetMode(TManagerMode{3});
  EXPECT_EQ(manager.GetMode(), TManagerMode::Manual);
  manager.SetMode(TManagerMode::Auto);

  const auto restore = [](const TManager& stored) {
    TObjWriter writer;
    writer.Object(stored);
    const platform::TBytes bytes = writer.TakeBytes();
    TManager restored;
    TObjReader(bytes, "test").Object(restored);
    return restored;
  };
  platform::GetDisk().Remove(FHome / "Data/Managers/MGR12.DCT");
  const TManager away = restore(manager);
  EXPECT_EQ(away.GetMode(), TManagerMode::Manual);
  FHome.Put("Data/Managers/MGR12.DCT", MakeDefinition(3));
  EXPECT_EQ(restore(away).GetMode(), TManagerMode::Auto);
}

TEST_F(Manager, StaysInsideHisFolder) {
  FHome.Put("Data/MGR1.DCT", MakeDefinition(3));
  FHome.Put("Data/x.DCT", MakeDefinition(3));
  EXPECT_FALSE(TManager("..", "1", 8).HasDefinition());
  EXPECT_FALSE(TManager("", "/../x", 8).HasDefinition());
}

}  // namespace storage
