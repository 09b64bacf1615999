#include <gtest/gtest.h>
#include <random>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/Files.h"
#include "tests/platform/TestFolder.h"

namespace platform {

using TContent = std::map<std::string, std::string>;

// Replaces, adds and removes files; one folder goes away and comes back with other content.
void SaveLeague(const TTestFolder& folder, const std::string& content, TFileSystem& files = GetDisk()) {
  TSave save(folder.GetPath(), files);
  save.Write(folder / "Disk/ORG00001/OLD.DAT", ToBytes("dropped with its folder"));
  save.Remove(folder / "Disk/ORG00001");
  save.Write(folder / "Disk/ORG00001/ORG.DAT", ToBytes(content));
  save.Write(folder / "Disk/PLAYERS.DAT", ToBytes(content));
  save.Write(folder / "New/Folder/A.DAT", ToBytes(content));
  save.Remove(folder / "GONE.DAT");
  save.Remove(folder / "NEVER.DAT");
  save.Commit();
}

TEST(Save, LeavesAllOldOrAllNewWhicheverStepFails) {
  const TContent before = {{"Disk/ORG00001/ORG.DAT", "old"},
                           {"Disk/ORG00001/ORG.I00", "old"},
                           {"Disk/PLAYERS.DAT", "old"},
                           {"GONE.DAT", "old"}};
  const TContent after = {{"Disk/ORG00001/ORG.DAT", "new"}, {"Disk/PLAYERS.DAT", "new"}, {"New/Folder/A.DAT", "new"}};
  for (int step = 1;; ++step) {
    TTestFolder folder;
    for (const auto& [name, content] : before) folder.Put(name, content);
    TFailingFiles files(step);
    bool saved = true;
    try {
      SaveLeague(folder, "new", files);
    } catch (const EFileError&) {
      saved = false;
    }
    RecoverSave(folder.GetPath());
    EXPECT_EQ(folder.GetContent(), saved ? after : before) << "step " << step;
    if (!files.HasFailed()) break;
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
