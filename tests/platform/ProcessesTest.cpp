#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/Files.h"
#include "platform/Processes.h"
#include "tests/platform/TestFolder.h"

namespace platform {

class Processes : public testing::Test {
protected:
  Processes() { setenv("YOLT_HOME", FHome.GetPath().c_str(), 1); }
  TTestFolder FHome;
};

TEST_F(Processes, AreSeenWhileTheyRun) {
  EXPECT_FALSE(IsRunning(TProgram::League));
  int ready[2];
  ASSERT_EQ(pipe(ready), 0);
  const pid_t league = fork();
  if (league == 0) {
    TRunningMark mark(TProgram::League);
    if (write(ready[1], "", 1) == 1) pause();
  }
  char byte;
  ASSERT_EQ(read(ready[0], &byte, 1), 1);
  TRunningMark own(TProgram::Game);
  EXPECT_TRUE(IsRunning(TProgram::League));
  EXPECT_TRUE(IsRunning(TProgram::Game));
  EXPECT_TRUE(IsRunning(TProgram::Game));
  EXPECT_FALSE(IsRunning(TProgram::Editor));
  kill(league, SIGKILL);
  waitpid(league, nullptr, 0);
  EXPECT_FALSE(IsRunning(TProgram::League));
}

TEST_F(Processes, AreStartedFromTheProgramsFolder) {
  FHome.Put("Installation.ini", "[Folders]\nProgramFolder=" + (FHome / "Programs").string());
  FHome.Put("Programs/Morvik",
            "#!/bin/sh\necho \"$1|$2\" > \"$YOLT_HOME/part\"; mv \"$YOLT_HOME/part\" \"$YOLT_HOME/started\"\n");
  std::filesystem::permissions(FHome / "Programs/Morvik", std::filesystem::perms::owner_all);
  StartProgram(TProgram::League, {"a b", "$HOME"});
  while (!GetDisk().Exists(FHome / "started")) usleep(1000);
  EXPECT_EQ(FHome.GetContent()["started"], "a b|$HOME\n");
  EXPECT_THROW(StartProgram(TProgram::Editor), EFileError);
}

}  // namespace platform
