#include <csignal>
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

#include "migration/copying/Migration.h"
#include "platform/Installation.h"
#include "platform/Text.h"
#include "storage/disks/DataDisks.h"
#include "storage/disks/SaveDataDisk.h"
#include "storage/teams/Organization.h"
#include "tests/migration/OldDrive.h"

namespace fs = std::filesystem;

namespace migration {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Migration : public testing::Test, public TOldDrive, public TMigrationWatcher {
protected:
  void ShowStep(const std::string&) override {}
  void ShowProgress(double share) override {
    if (FHalfway && share > 0.5) std::exchange(FHalfway, nullptr)();
  }
  bool IsCancelled() const override { return FIsCancelled; }
  void ShowError(const std::string& text) override { FTold += text; }
  bool AskToReplace(const std::string& file) override {
    FTold += file + "?";
    return false;
  }

  ROffers Search(TListMode mode = TListMode::All) {
    FOld.emplace(GetOld(), *this);
    FOld->Search(mode, *this);
    return FOld->GetOffers(GetData());
  }
  std::vector<std::string> Copy(const RChoice& choice) {
    std::vector<std::string> lines;
    for (const RNotCopied& thing : TMigration(*FOld, *this).Copy(choice))
      lines.push_back(thing.What + ": " + thing.Why);
    return lines;
  }
  static std::vector<std::string> GetTexts(const std::vector<ROffer>& offers) {
    std::vector<std::string> texts;
    for (const ROffer& offer : offers) texts.push_back(offer.Text + (offer.IsThere ? " (grey)" : ""));
    return texts;
  }
  static std::vector<std::string> GetInstalled() {
    storage::TBaseballProfile settings;
    const storage::TDataDiskCollection disks(settings);
    std::vector<std::string> lines;
    for (const auto& disk : disks.GetDataDiskList()) {
      lines.push_back(std::to_string(disk->GetNumber()) + ' ' + platform::ToUtf8(disk->GetName()) + ' ' +
                      disk->GetDescription());
    }
    return lines;
  }
  std::string Read(const std::string& name) const { return FHome.GetContent()["Data/" + name]; }

  std::optional<TOldInstallation> FOld;
  std::function<void()> FHalfway;
  bool FIsCancelled = false;
  std::string FTold;
};

TEST_F(Migration, FindsEachProblemOfADisk) {
  const auto cut = [](const char* file, int size) {
    return [=](const fs::path& disk) { fs::resize_file(disk / file, static_cast<std::uintmax_t>(size)); };
  };
  const struct {
    const char *Name, *Problem;
    std::function<void(const fs::path&)> Harm = [](auto) {};
  } cases[] = {
      {"my öld.wdd", ""},
      {"A.WDD", "", [](auto disk) { fs::remove(disk / "ORG00001/SCHEDULE.ORG"); }},
      {"A.WDD", "A.WDD [DAT File]", cut("PLAYERS.DAT", 147)},
      {"A.WDD", "A.WDD [DAT File]", cut("NSTAT.DAT", 0)},
      {"A.WDD", "A.WDD [DAT File]", [](auto disk) { fs::remove(disk / "PSTAT.DAT"); }},
      {"A.WDD", "ORG00001 [Schedule]", cut("ORG00001/SCHEDULE.ORG", 500)},
      {"A.WDD", "A.WDD [No Organizations]",
       [](auto disk) {
         fs::rename(disk / "ORG00001", disk / "ORGABC");
         fs::rename(disk / "ORG00002", disk / "ORG65535");
       }},
      {"A.WDD", "A.WDD [Unknown Error]", cut("ORG00002/ORG.DAT", 2)},
      {"A.WDD", "A.WDD [Unknown Error]", cut("XSTAT.DAT", 2'000'000'000)},
      {"A.WDD", "A.WDD [Unknown Error]", [](auto disk) { fs::create_symlink("/etc", disk / "ORG00002/notes"); }},
      {"A.WDD", "A.WDD [Unknown Error]", [](auto disk) { fs::copy(disk / "NSTAT.DAT", disk / "nstat.dat"); }},
      {"A.WDD", "A.WDD [Unknown Error]",
       [](auto disk) {
         fs::remove(disk / "ORG00001/ORG.DAT");
         mkfifo((disk / "ORG00001/ORG.DAT").c_str(), 0666);
       }},
      {".WDD", ".WDD [Invalid Path]"},
      {"A.B.WDD", "A.B.WDD [Invalid Path]"},
      {"A,B.WDD", "A,B.WDD [Invalid Path]"},
      {"A\\B.WDD", "A\\B.WDD [Invalid Path]"},
  };
  for (const auto& c : cases) {
    AddDisk(c.Name);
    c.Harm(GetOld() / c.Name);
    const ROffers offers = Search();
    std::string problem;
    for (const RBadDisk& disk : FOld->GetBadDisks()) {
      problem += disk.Path.filename().string() + ' ' + std::string(GetProblemText(disk.Problem));
    }
    EXPECT_EQ(problem, c.Problem) << "case " << &c - cases;
    EXPECT_EQ(offers.Disks.size(), problem.empty() ? 1 : 0) << "case " << &c - cases;
    fs::remove_all(GetOld() / c.Name);
  }
}

TEST_F(Migration, ListsWhatIsGoodAndGoesOnAfterWhatIsBad) {
  for (const char* name : {"b.wdd", "A.WDD", "TooLong12.WDD"}) AddDisk(name);
  FHome.Put("Data/B.WDD/PLAYERS.DAT", "");
  FDrive.Put("WINDOWS/qn_bb.ini", "[Data Disks]\n1=0,,Old,B,0\n2=0,,Fresh=Field  two,B,0\n3=0,,A\n4=0,,Up,..\\A,0\n");
  mkfifo((GetOld() / "MGR1.DCT").c_str(), 0666);
  AddManager("mgr12",
             "Pe\xF1"
             "a",
             "Al");
  AddManager("MGR2", "", "Nobody");
  PutOld("MGR3.DCT", std::string(100, '\1'));
  fs::create_symlink("/etc/passwd", GetOld() / "FL-A.INI");
  AddBallpark("DA", "Zoo=Park", "");
  AddBallpark("DB", "alley", "");
  AddBallpark("DC", "", "");

  const ROffers offers = Search();
  EXPECT_THAT(GetTexts(offers.Disks), ElementsAre("A.WDD", "b.wdd  Fresh=Field  two (grey)"));
  EXPECT_THAT(GetTexts(offers.Managers), ElementsAre("Peña, Al  [12]"));
  EXPECT_THAT(FOld->GetBadManagers(), ElementsAre("MGR2.DCT"));
  EXPECT_THAT(GetTexts(offers.Ballparks), ElementsAre("alley", "Zoo=Park"));
  EXPECT_THAT(FTold, testing::AllOf(HasSubstr("MGR1.DCT"), HasSubstr("FL-A.INI")));
  EXPECT_EQ(Search(TListMode::OnlyThoseInSettings).Disks.size(), 1);
}

TEST_F(Migration, CopiesDisksWholeAndRegistersEachUnderAFreeNumber) {
  for (const char* name : {"1987.WDD", "clash.wdd", "High.WDD", "Jörg.WDD", "Señorita.WDD", "New.Wdd"}) AddDisk(name);
  PutOld("1987.WDD/.notes/README", "kept");
  fs::permissions(GetOld() / "1987.WDD/PLAYERS.DAT", fs::perms::owner_read);
  PutOld("QN_BB.INI",
         "[Data Disks]\n1987=1987,4/1/88,Season,1987,5,FT,A,,No\n1990=0,,Second,CLASH,0\n32767=0,,Mine,High,0\n"
         "7=0,,His,J\xF6rg,0\n[DATADISK.REGISTRATION]\nMaxID=40000\n");
  const auto before = FDrive.GetContent();

  EXPECT_THAT(Copy({Search()}), IsEmpty());
  EXPECT_THAT(GetInstalled(), ElementsAre("7 Jörg His", "1987 1987 Season", "32768 clash Second", "32769 High Mine",
                                          "32770 New Migrated", "32771 Señorita Migrated"));
  EXPECT_THAT(Read("Config Files/Yolt_YKZ.INI"),
              testing::StartsWith("; mine\r\n[Data Disks]\r\n1990=1990,,Taken,1990,0\r\n"
                                  "1987=1987,4/1/88,Season,1987,5,FT,A,,No\r\n"));
  auto copies = FHome.GetContent();
  for (const auto& [name, content] : before) {
    if (!name.ends_with("INI")) {
      EXPECT_TRUE(copies["Data" + platform::FromUtf8(name.substr(8))] == content) << name;
    }
  }
  EXPECT_NE(fs::status(GetData() / "1987.WDD/PLAYERS.DAT").permissions() & fs::perms::owner_write, fs::perms::none);
  EXPECT_TRUE(FDrive.GetContent() == before);
  EXPECT_THAT(GetTexts(Search().Disks), testing::Each(HasSubstr("(grey)")));
}

TEST_F(Migration, LeavesTheOldScoutsNumbersBehind) {
  AddDisk("Old.WDD");
  storage::TDataDisk old(GetOld(), "Old");
  storage::TTeam& team = *old.GetOrganizations()[0]->GetTeams()[0];
  storage::RComponentRecord record = team.GetRecord();
  record.Scout = record.GeneralManager = 2;
  record.Ballpark = "GENR";
  team.SetRecord(record);
  SaveDataDisk(old);

  EXPECT_THAT(Copy({Search()}), IsEmpty());
  const storage::TDataDisk copy(GetData(), "Old");
  record.Scout = record.GeneralManager = 0;
  EXPECT_TRUE(copy.GetOrganizations()[0]->GetTeams()[0]->GetRecord() == record);
}

TEST_F(Migration, LeavesNothingOfADiskThatIsCancelledRefusedOrKilled) {
  AddDisk("A.WDD");
  AddDisk("B.WDD");
  AddManager("MGR7", "Jones", "Casey");
  const ROffers offers = Search();

  FHalfway = [this] { FIsCancelled = true; };
  EXPECT_THAT(Copy({offers}), ElementsAre("Data disk A.WDD: Copying cancelled", "Data disk B.WDD: Copying cancelled"));
  EXPECT_THAT(platform::FindFiles(GetData(), "*"), ElementsAre("Config Files", "Managers"));
  FIsCancelled = false;

  const pid_t tool = fork();
  if (tool == 0) {
    signal(SIGXFSZ, SIG_IGN);
    rlimit size{20'000, RLIM_INFINITY};  // as good as a full disk
    setrlimit(RLIMIT_FSIZE, &size);
    if (Copy({offers}).size() != 2 || platform::FindFiles(GetData(), "*").size() != 2) _exit(1);
    size.rlim_cur = RLIM_INFINITY;
    setrlimit(RLIMIT_FSIZE, &size);
    FHalfway = [] { raise(SIGKILL); };
    Copy({offers});
    _exit(2);
  }
  int status = 0;
  waitpid(tool, &status, 0);
  EXPECT_TRUE(WIFSIGNALED(status)) << WEXITSTATUS(status);
  EXPECT_THAT(GetInstalled(), IsEmpty());

  FHalfway = [this] { FHome.Put("Data/a.wdd/mine", "made meanwhile"); };
  EXPECT_THAT(Copy({offers}), ElementsAre(HasSubstr("A.WDD: File exists")));
  EXPECT_THAT(GetInstalled(), ElementsAre("32768 B Migrated"));
  EXPECT_THAT(platform::FindFiles(GetData(), "*"), ElementsAre("a.wdd", "B.WDD", "Config Files", "Managers"));
}

TEST_F(Migration, BringsBackADiskWhoseFolderWasRenamed) {
  AddDisk("A.WDD");
  AddDisk("B.WDD");
  Copy({Search()});
  fs::rename(GetData() / "A.WDD", GetData() / "OLD.WDD");
  EXPECT_THAT(GetInstalled(), ElementsAre("32769 B Migrated"));

  FOld.emplace(GetData(), *this);
  FOld->Search(TListMode::All, *this);
  const ROffers offers = FOld->GetOffers(GetData());
  ASSERT_THAT(GetTexts(offers.Disks), ElementsAre("B.WDD (grey)", "OLD.WDD"));
  EXPECT_THAT(Copy({{.Disks = {offers.Disks[1]}}}), IsEmpty());
  EXPECT_THAT(GetInstalled(), ElementsAre("32769 B Migrated", "32770 OLD Migrated"));
}

TEST_F(Migration, TellsWhatHasNowhereToGo) {
  AddDisk("A.WDD");
  AddManager("MGR7", "Jones", "Casey");
  const ROffers offers = Search();
  fs::remove_all(GetData());
  EXPECT_EQ(Copy({offers}).size(), 2);

  FHome.Put("Other/Config Files/readme", "");
  platform::UseDataFolder(FHome / "Other");
  EXPECT_THAT(Copy({offers}), ElementsAre("Data disk A.WDD: Unable to update Yolt_YKZ.INI file"));
  EXPECT_THAT(platform::FindFiles(FHome / "Other", "*"), ElementsAre("Config Files", "Managers"));
  platform::UseDataFolder({});
}

TEST_F(Migration, CopiesAManagersFilesTogetherOrNotAtAll) {
  for (const char* base : {"MGR1", "MGR2", "MGR3"}) AddManager(base, "Jones", "Casey");
  PutOld("MGR1.CLN", "clean");
  fs::remove(GetOld() / "MGR2.mob");
  fs::create_symlink("/etc/passwd", GetOld() / "MGR3.LIB");
  EXPECT_THAT(Copy({Search()}), ElementsAre(HasSubstr("[2]"), HasSubstr("[3]")));
  EXPECT_THAT(platform::FindFiles(GetData() / "Managers", "*"), ElementsAre("MGR1.CLN", "MGR1.DCT", "MGR1.mob"));
}

TEST_F(Migration, CopiesBallparksWithTheirOwnPicturesAndEffects) {
  const auto now = fs::file_time_type::clock::now();
  AddBallpark("DONE", "Own picture", "ONE");
  AddBallpark("NONE", "Another's picture", "DGENR");
  AddBallpark("DHARB", "A picture of the programs", "DHARB");
  AddBallpark("DTWO", "Picture outside", "../OUT");
  AddBallpark("DLINK", "Linked picture", "LINK");
  for (const char* file : {"one.dib", "DGENR.DIB", "DHARB.DIB", "../OUT.DIB", "fe-one.ini", "FE-TWO.INI"})
    PutOld(file, "old");
  fs::create_symlink("one.dib", GetOld() / "LINK.DIB");
  for (const char* file : {"BallParks/DGENR.DIB", "Field Effects/FE-ONE.INI", "Field Effects/FE-TWO.INI"}) {
    FHome.Put(std::string("Data/") + file, "here");
  }
  FHome.Put("Installation.ini", "[Folders]\nProgramFolder=" + (FHome / "Programs").string());
  FHome.Put("Programs/BallParks/DHARB.DIB", "installed");
  fs::last_write_time(GetOld() / "fe-one.ini", now - std::chrono::hours(1));
  fs::last_write_time(GetOld() / "FE-TWO.INI", now + std::chrono::hours(1));

  EXPECT_THAT(Copy({Search()}), IsEmpty());
  EXPECT_THAT(platform::FindFiles(GetData() / "BallParks", "*.DIB"), ElementsAre("DGENR.DIB", "one.dib"));
  EXPECT_FALSE(fs::exists(GetData() / "OUT.DIB"));
  EXPECT_EQ(Read("BallParks/DGENR.DIB"), "here");
  EXPECT_EQ(Read("Field Effects/FE-ONE.INI"), "here");
  EXPECT_EQ(Read("Field Effects/FE-TWO.INI"), "old");
  EXPECT_EQ(FTold, "FE-ONE.INI?");  // once for day and night

  EXPECT_THAT(Copy({Search()}), IsEmpty());  // over themselves
  EXPECT_EQ(Read("BallParks/DGENR.DIB"), "old");
  EXPECT_EQ(FTold, "FE-ONE.INI?FE-ONE.INI?");
}

TEST_F(Migration, CopiesTheListedSettingsAndBackdropsFromTheDriveOnly) {
  FDrive.Put("pictures/Wall.bmp", "wall");
  FHome.Put("secret", "secret");
  FDrive.Put("WINDOWS/QN_BB.INI",
             "[baseball]\nVoice=On\nMusic=\nField=FL-OLD\n[COMMON]\nLastName=M\xFCller\n"
             "[QUORANT]\nMDIBackDrop=C:\\PICTURES\\WALL.BMP\n[Draft]\nMDIBackDrop=C:\\..\\" +
                 FHome.GetPath().filename().string() + "\\secret\n");
  PutOld("QN_BB.INI", "[BASEBALL]\nVoice=Off\n");
  const std::string before = Read("Config Files/Yolt_YKZ.INI");

  EXPECT_THAT(Copy({Search(), true}), ElementsAre(HasSubstr("secret")));
  EXPECT_EQ(Read("Config Files/Yolt_YKZ.INI"),
            before +
                "\r\n[BASEBALL]\r\nVoice=On\r\n\r\n[COMMON]\r\nLastName=M\xFCller\r\n\r\n[QUORANT]\r\nMDIBackDrop=" +
                (GetData() / "BackDrop/Wall.bmp").string() + "\r\n");
  EXPECT_THAT(platform::FindFiles(GetData() / "BackDrop", "*"), ElementsAre("Wall.bmp"));
}

}  // namespace
}  // namespace migration
