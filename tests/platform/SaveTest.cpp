#include <gmock/gmock.h>
#include <optional>
#include <random>
#include <set>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/Files.h"
#include "platform/SaveList.h"
#include "tests/platform/FailingFiles.h"
#include "tests/platform/OrdinaryUser.h"
#include "tests/platform/TestFolder.h"

namespace fs = std::filesystem;
using namespace std::string_literals;

namespace platform {

using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;
using TContent = std::map<std::string, std::string>;

// Each test has its own home, whose mark its saves bear. Some tests act as another user.
class TOwnHome final : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    FHome.emplace("/dev/shm");
    setenv("YOLT_HOME", FHome->GetPath().c_str(), 1);
    fs::permissions(FHome->GetPath(), fs::perms::all);
  }
  void OnTestEnd(const testing::TestInfo&) override { FHome.reset(); }
  std::optional<TTestFolder> FHome;
};
[[maybe_unused]] const bool HasOwnHomes = [] {
  testing::UnitTest::GetInstance()->listeners().Append(new TOwnHome);
  return true;
}();

const TContent OldLeague = {{"Disk/ORG00001/ORG.DAT", "old"},
                            {"Disk/ORG00001/ORG.I00", "old"},
                            {"Disk/PLAYERS.DAT", "old"},
                            {"GONE.DAT", "old"}};
const TContent NewLeague = {{"Disk/ORG00001/ORG.DAT", "new"}, {"Disk/PLAYERS.DAT", "new"}, {"New/Folder/A.DAT", "new"}};

struct TLeagueFolder : TTestFolder {
  TLeagueFolder() : TTestFolder("/dev/shm") {
    for (const auto& [name, content] : OldLeague) Put(name, content);
  }
};

// Replaces, adds and removes files; one folder goes away and comes back with other content.
void SaveLeague(const TTestFolder& folder, const std::string& content) {
  TSave save(folder.GetPath());
  save.Write(folder / "Disk/ORG00001/OLD.DAT", ToBytes("dropped with its folder"));
  save.Remove(folder / "Disk/ORG00001");
  save.Write(folder / "Disk/ORG00001/ORG.DAT", ToBytes(content));
  save.Write(folder / "Disk/PLAYERS.DAT", ToBytes(content));
  save.Write(folder / "New/Folder/A.DAT", ToBytes(content));
  save.Remove(folder / "GONE.DAT");
  save.Remove(folder / "NEVER.DAT");
  save.Commit();
}

void SaveOne(const TTestFolder& folder, std::string_view name, std::string_view content) {
  TSave save(folder.GetPath());
  save.Write(folder / name, ToBytes(content));
  save.Commit();
}

TEST(Save, LeavesAllOldOrAllNewWhicheverStepFails) {
  for (const auto how : {TFailingFiles::THow::Once, TFailingFiles::THow::FromThenOn}) {
    for (int step = 1;; ++step) {
      bool hasFailed = false;
      const TLeagueFolder folder;
      bool saved = true;
      {
        const TFailingFiles files(step, how);
        try {
          SaveLeague(folder, "new");
        } catch (const EFileError&) {
          saved = false;
        }
        hasFailed = files.HasFailed();
      }
      RecoverSave(folder.GetPath());
      EXPECT_EQ(folder.GetContent(), saved ? NewLeague : OldLeague) << "step " << step;
      EXPECT_EQ(fs::exists(folder / "New"), saved) << "step " << step;
      if (!hasFailed) break;
    }
  }
}

// Knows what a power cut would lose: files and folders that were changed and not synced since.
class TForgetfulFiles final : public TWatchedFiles {
public:
  const std::set<TPath>& GetUnsynced() const { return FUnsynced; }

  void Create(const TPath& file, std::span<const std::uint8_t> bytes) override {
    FDisk.Create(file, bytes);
    FUnsynced.insert({file, file.parent_path()});
  }
  void CreateFolder(const TPath& folder) override {
    FDisk.CreateFolder(folder);
    FUnsynced.insert(folder.parent_path());
  }
  void Sync(const TPath& path) override { FUnsynced.erase(path.has_filename() ? path : path.parent_path()); }
  void Rename(const TPath& from, const TPath& to) override {
    const bool isJournal = from.extension() == ".journal" || to.extension() == ".journal";
    if (isJournal || FJournalHasMoved) {
      EXPECT_THAT(FUnsynced, IsEmpty()) << "before " << from << " becomes " << to;
    }
    FJournalHasMoved = isJournal;
    FDisk.Rename(from, to);
    FUnsynced.insert(to.parent_path());
  }
  void Remove(const TPath& file) override {
    EXPECT_THAT(FUnsynced, IsEmpty()) << "before " << file << " goes";
    FDisk.Remove(file);
  }

private:
  void BeforeStep(const TPath&) override {}

  std::set<TPath> FUnsynced;
  bool FJournalHasMoved = false;
};

TEST(Save, BringsEachStageToTheDiskBeforeTheNext) {
  const TLeagueFolder folder;
  const TForgetfulFiles files;
  SaveLeague(folder, "new");
  EXPECT_THAT(files.GetUnsynced(), IsEmpty());
  EXPECT_EQ(folder.GetContent(), NewLeague);
}

TEST(Save, DoesNothingByAListThatNoSaveWrote) {
  using enum RSaveStep::TKind;
  const std::string mark = GetHomeMark();
  const auto encode = [&](const RSaveStep& step, const std::optional<std::string>& otherMark = {}) {
    const TBytes bytes = EncodeSaveList({step}, otherMark.value_or(mark));
    return std::string(bytes.begin(), bytes.end());
  };
  const std::string sound = encode({Remove, "~save1", "A"});
  const TBytes twoSteps = EncodeSaveList({{Remove, "~save1", "A"}, {Remove, "~save2", "A longer name"}}, mark);
  const std::string lists[] = {
      "W\0\0\0"s,
      "W",
      "R~save0\0../beside\0\0"s,
      sound.substr(0, sound.size() - 1),
      std::string(twoSteps.begin(), twoSteps.begin() + std::ssize(sound)),  // it looks like one step
      encode({Write, "", ""}),
      encode({Write, "A", "B"}),
      encode({Remove, "../~save0", "../beside"}),
      encode({Remove, "~save0", "."}),
      encode({RSaveStep::TKind('X'), "~save0", "A"}),
      encode({Remove, "~save1", "A"}, ""),
      encode({Remove, "~save1", "A"}, "~save of another home")};
  for (const std::string& list : lists) {
    for (const bool isJournal : {false, true}) {
      const TTestFolder home("/dev/shm");
      for (const char* file : {"Data/A", "beside/B", "~save0"}) home.Put(file, "mine");
      const TContent before = home.GetContent();
      home.Put(isJournal ? "Data/~save.journal" : "Data/~save.plan", list);
      RecoverSave(home / "Data");

      EXPECT_EQ(TakeDamagedSaveNotice(home / "Data").has_value(), isJournal) << list;
      EXPECT_FALSE(TakeDamagedSaveNotice(home / "Data"));
      TContent after = home.GetContent();
      EXPECT_EQ(std::erase_if(after, [](const auto& file) { return file.first.ends_with(".aside"); }), isJournal);
      EXPECT_EQ(after, before) << list;
    }
  }
}

TEST(Save, StaysBelowItsFolderAndFollowsNoLink) {
  const TTestFolder home("/dev/shm");
  home.Put("outside", "mine");
  home.Put("Data/A", "old");
  TSave save(home / "Data");
  for (const char* path : {"outside", "Data", "Data/../outside", "Data/~save.journal"}) {
    EXPECT_THROW(save.Remove(home / path), EFileError) << path;
    EXPECT_THROW(save.Write(home / path, {}), EFileError) << path;
  }
  for (const char* link : {"Data/link", "Data/~save0", "Data/~save1"})
    fs::create_symlink(home / "outside", home / link);
  save.Write(home / "Data/link", ToBytes("new"));
  save.Remove(home / "Data/A");
  save.Commit();
  EXPECT_EQ(GetDisk().Read(home / "outside"), ToBytes("mine"));
  EXPECT_EQ(GetDisk().Read(home / "Data/link"), ToBytes("new"));
  EXPECT_FALSE(fs::exists(home / "Data/A"));
}

TEST(Save, ReachesADiskThatIsALinkButNothingBehindALinkInIt) {
  const TTestFolder home("/dev/shm");
  for (const char* file : {"stick/A", "private/A", "Data/B"}) home.Put(file, "old");
  fs::create_symlink(home / "stick", home / "Data/Stick.WDD");
  fs::create_symlink(home / "private", home / "stick/More");
  const auto saveIn = [&](const char* file) {
    TSave save(home / "Data");
    save.Write(home / file, ToBytes("new"));
    save.Commit();
  };
  saveIn("Data/Stick.WDD/A");
  EXPECT_EQ(GetDisk().Read(home / "stick/A"), ToBytes("new"));
  EXPECT_THROW(saveIn("Data/Stick.WDD/More/A"), EFileError);
  EXPECT_EQ(GetDisk().Read(home / "private/A"), ToBytes("old"));
}

// It was interrupted before the update. What somebody else packed may look the same.
TEST(Save, OfAnOlderBuildIsFinishedUnlessItLeadsThroughALink) {
  using enum RSaveStep::TKind;
  for (const std::string folder : {"Disk", "More"}) {
    const TTestFolder home("/dev/shm");
    for (const char* file : {"beside/A", "Data/Disk/A"}) home.Put(file, "mine");
    fs::create_symlink("../beside", home / "Data/More");
    const TBytes list = EncodeSaveList({{Remove, folder + "/~save1", folder + "/A"}}, "");
    GetDisk().Write(home / "Data/~save.journal", list);
    const std::string usual = std::getenv("YOLT_HOME");
    setenv("YOLT_HOME", home.GetPath().c_str(), 1);
    RecoverSave(home / "Data");
    setenv("YOLT_HOME", usual.c_str(), 1);
    EXPECT_TRUE(fs::exists(home / "beside/A"));
    EXPECT_EQ(fs::exists(home / "Data/Disk/A"), folder == "More");
  }
}

// The save stands, but gets no further than to this file.
class TStuckFiles final : public TWatchedFiles {
public:
  explicit TStuckFiles(TPath file) : FFile(std::move(file)) {}

  void Rename(const TPath& from, const TPath& to) override {
    if (from == FFile || to == FFile) ThrowFileError(to, EIO);
    FDisk.Rename(from, to);
  }

private:
  void BeforeStep(const TPath&) override {}

  TPath FFile;
};

// Two disks are changed by one save, which is interrupted. Then one of them is moved away.
struct TInterruptedSave : TTestFolder {
  explicit TInterruptedSave(const char* stuckAt = "Data/A.WDD/GONE.DAT") : TTestFolder("/dev/shm") {
    const TStuckFiles files(*this / stuckAt);
    TSave save(*this / "Data");
    for (const std::string disk : {"Data/A.WDD", "Data/B.WDD"}) {
      for (const char* name : {"/FIRST.DAT", "/GONE.DAT", "/LAST.DAT"}) Put(disk + name, "old");
      for (const char* name : {"/FIRST.DAT", "/LAST.DAT"}) save.Write(*this / (disk + name), ToBytes("new"));
      save.Remove(*this / (disk + "/GONE.DAT"));
    }
    save.Commit();
    fs::rename(*this / "Data/B.WDD", *this / "stick");
  }
  void Return() const { fs::rename(*this / "stick", *this / "Data/B.WDD"); }
  void Recover() const { RecoverSave(*this / "Data"); }
  void SaveAgain(std::string_view file) const {
    TSave save(*this / "Data");
    save.Write(*this / file, ToBytes("newer"));
    save.Commit();
  }
};

const TContent BothDisks = {{"Data/A.WDD/FIRST.DAT", "new"},
                            {"Data/A.WDD/LAST.DAT", "new"},
                            {"Data/B.WDD/FIRST.DAT", "new"},
                            {"Data/B.WDD/LAST.DAT", "new"}};

TEST(Save, WaitsForADiskThatIsAwayWhicheverStepFails) {
  for (const char* stuckAt : {"Data/A.WDD/GONE.DAT", "Data/A.WDD/LAST.DAT", "Data/B.WDD/LAST.DAT"}) {
    for (int step = 1;; ++step) {
      const TInterruptedSave folder(stuckAt);
      bool hasFailed = false;
      {
        const TFailingFiles files(step);
        folder.Recover();
        hasFailed = files.HasFailed();
      }
      if (step % 2 == 0) folder.Recover();
      folder.Return();
      folder.Recover();
      EXPECT_EQ(folder.GetContent(), BothDisks) << "step " << step;
      if (!hasFailed) break;
    }
  }
}

TEST(Save, ThatWaitsForADiskHoldsUpNoOther) {
  const TInterruptedSave folder;
  folder.Recover();
  folder.SaveAgain("Data/A.WDD/FIRST.DAT");
  folder.Return();
  EXPECT_THROW(folder.SaveAgain("Data/B.WDD/FIRST.DAT"), EFileError) << "It has to be finished first.";
  folder.Recover();
  folder.SaveAgain("Data/B.WDD/FIRST.DAT");
  TContent expected = BothDisks;
  for (const char* file : {"Data/A.WDD/FIRST.DAT", "Data/B.WDD/FIRST.DAT"}) expected[file] = "newer";
  EXPECT_EQ(folder.GetContent(), expected);
}

TEST(Save, DoesNothingToTheDiskThatTakesTheOthersPlace) {
  const TInterruptedSave folder;
  folder.Recover();
  for (const char* file : {"Data/B.WDD/FIRST.DAT", "Data/B.WDD/GONE.DAT"}) folder.Put(file, "another");
  fs::remove_all(folder / "stick");
  folder.Recover();
  EXPECT_EQ(folder.GetContent(), (TContent{{"Data/A.WDD/FIRST.DAT", "new"},
                                           {"Data/A.WDD/LAST.DAT", "new"},
                                           {"Data/B.WDD/FIRST.DAT", "another"},
                                           {"Data/B.WDD/GONE.DAT", "another"}}));
}

TEST(Save, WaitsForNoDiskForEver) {
  const TInterruptedSave folder;
  folder.Recover();
  const std::vector<std::string> lists = FindFiles(folder / "Data", "~save*");
  ASSERT_EQ(lists.size(), 1u);
  fs::last_write_time(folder / "Data" / lists[0], fs::file_time_type::clock::now() - std::chrono::hours(24 * 365));
  folder.Recover();
  EXPECT_THAT(FindFiles(folder / "Data", "~save*"), IsEmpty());
}

TEST(Save, DoesNotMakeAnewWhatItExpectsToBeThere) {
  const TLeagueFolder folder;
  TSave save(folder.GetPath());
  save.Expect(folder / "Disk");
  save.Write(folder / "Disk/PLAYERS.DAT", ToBytes("new"));
  fs::rename(folder / "Disk", folder / "stick");
  EXPECT_THROW(save.Commit(), EFileError);
  EXPECT_FALSE(fs::exists(folder / "Disk"));
}

TEST(Save, LeavesAFileItsRights) {
  const TLeagueFolder folder;
  fs::permissions(folder / "GONE.DAT", fs::perms::owner_read | fs::perms::owner_write);
  SaveOne(folder, "GONE.DAT", "new");
  SaveFile(folder / "GONE.DAT", ToBytes("newer"));
  EXPECT_EQ(fs::status(folder / "GONE.DAT").permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

TEST(Save, IsRefusedByWhatIsReadOnlyAndWorksAfterwards) {
  for (const std::string name : {"", "/Disk", "/Disk/PLAYERS.DAT", "/Disk/ORG00001", "/GONE.DAT"}) {
    const TLeagueFolder folder;
    const TOrdinaryUser user(folder.GetPath());
    {
      const TReadOnly readOnly(folder.GetPath().string() + name);
      EXPECT_THAT([&] { SaveLeague(folder, "new"); }, ThrowsMessage<EFileError>(HasSubstr(name + ": ")));
      EXPECT_EQ(folder.GetContent(), OldLeague) << name;
    }
    SaveLeague(folder, "new");
    EXPECT_EQ(folder.GetContent(), NewLeague) << name;
  }
}

TEST(Save, IsNotHeldUpByWhatAnotherCouldNotDelete) {
  const TLeagueFolder folder;
  const TOrdinaryUser user(folder.GetPath());
  fs::permissions(folder / "Disk/ORG00001", fs::perms::owner_read | fs::perms::owner_exec);
  TSave save(folder.GetPath());
  save.Remove(folder / "Disk");
  save.Commit();
  RecoverSave(folder.GetPath());
  SaveOne(folder, "Disk/PLAYERS.DAT", "new");

  for (const auto& entry : fs::recursive_directory_iterator(folder.GetPath())) fs::permissions(entry, fs::perms::all);
  RecoverSave(folder.GetPath());
  EXPECT_EQ(folder.GetContent(), (TContent{{"Disk/PLAYERS.DAT", "new"}, {"GONE.DAT", "old"}}));
}

TEST(Save, ThatStandsUnfinishedHoldsBackItsFilesAndOtherSaves) {
  const TLeagueFolder folder;
  folder.Put("OTHER.DAT", "old");
  {
    const TStuckFiles files(folder / "Disk/PLAYERS.DAT");
    SaveLeague(folder, "new");
    for (int attempt = 0; attempt < 2; ++attempt, RecoverSave(folder.GetPath())) {
      EXPECT_THAT([&] { SaveOne(folder, "OTHER.DAT", "new"); }, ThrowsMessage<EFileError>(HasSubstr("PLAYERS.DAT")));
      EXPECT_THROW(ReadIfPresent(folder / "disk/org00001/org.dat"), EFileError);
      EXPECT_THROW(ReadIfPresent(folder / "New/Folder/A.DAT"), EFileError);
      EXPECT_EQ(GetDisk().Read(folder / "OTHER.DAT"), ToBytes("old"));
    }
  }
  RecoverSave(folder.GetPath());
  fs::remove(folder / "OTHER.DAT");
  EXPECT_EQ(folder.GetContent(), NewLeague);
}

TEST(Save, OfOneFileLeavesItWholeWhicheverStepFails) {
  for (int step = 1;; ++step) {
    bool hasFailed = false;
    const TTestFolder folder("/dev/shm");
    folder.Put("A", "old");
    std::string expected = "new";
    {
      const TFailingFiles files(step);
      try {
        SaveFile(folder / "A", ToBytes("new"));
      } catch (const EFileError&) {
        expected = "old";
      }
      hasFailed = files.HasFailed();
    }
    EXPECT_EQ(folder.GetContent(), (TContent{{"A", expected}})) << "step " << step;
    if (!hasFailed) break;
  }
}

TEST(Files, AreReadOnlyWhenTheyAreOrdinary) {
  const TTestFolder folder;
  fs::create_symlink("/dev/zero", folder / "device");
  ASSERT_EQ(mkfifo((folder / "pipe").c_str(), 0600), 0);
  folder.Put("holes", "");
  fs::resize_file(folder / "holes", 3'000'000'000);
  for (const char* name : {"device", "pipe", "holes"}) {
    EXPECT_THROW(ReadIfPresent(folder / name), EFileError) << name;
    EXPECT_FALSE(IsOrdinaryFile(folder / name)) << name;
  }
}

TEST(Save, SurvivesAKillAtAnyMoment) {
  TTestFolder folder("/dev/shm");
  SaveLeague(folder, "0");
  std::mt19937 random(1);
  for (int round = 0; round < 200; ++round) {
    const pid_t saver = fork();
    if (saver == 0) {
      for (int i = 0;; ++i) SaveLeague(folder, std::to_string(i));
    }
    usleep(random() % 5000);
    kill(saver, SIGKILL);
    waitpid(saver, nullptr, 0);

    RecoverSave(folder.GetPath());
    const TContent found = folder.GetContent();
    ASSERT_EQ(found.size(), 3u) << "round " << round;
    for (const auto& [name, content] : found) EXPECT_EQ(content, found.begin()->second) << name << " round " << round;
  }
}

}  // namespace platform
