#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/DataLock.h"
#include "platform/Installation.h"
#include "tests/platform/TestFolder.h"

namespace fs = std::filesystem;

namespace platform {

class DataLock : public testing::Test {
protected:
  DataLock() {
    setenv("YOLT_HOME", FHome.GetPath().c_str(), 1);
    FHome.Put("Data/number", "0");
  }

  int GetNumber() const {
    const TBytes bytes = GetDisk().Read(FHome / "Data/number");
    return std::stoi(std::string(bytes.begin(), bytes.end()));
  }

  // A process that adds 1 to the stored number, `times` times.
  pid_t StartCounting(int times) {
    const pid_t process = fork();
    if (process != 0) return process;
    for (int i = 0; i < times; ++i) {
      TDataLock lock;
      TDataLock again;
      TSave save(GetDataFolder());
      save.Write(FHome / "Data/number", ToBytes(std::to_string(GetNumber() + 1)));
      save.Commit();
    }
    _exit(0);
  }

  TTestFolder FHome{"/dev/shm"};
};

TEST_F(DataLock, LetsOneProgramChangeAFileAtATime) {
  const pid_t one = StartCounting(1000), two = StartCounting(1000);
  waitpid(one, nullptr, 0);
  waitpid(two, nullptr, 0);
  EXPECT_EQ(GetNumber(), 2000);
}

TEST_F(DataLock, IsFreeOnceItsHolderIsKilled) {
  alarm(60);  // rather than wait for ever
  const pid_t killed = StartCounting(1'000'000), other = StartCounting(500);
  while (GetNumber() < 100) usleep(1000);
  kill(killed, SIGKILL);
  waitpid(killed, nullptr, 0);
  int result = -1;
  waitpid(other, &result, 0);
  EXPECT_EQ(result, 0);
  EXPECT_GE(GetNumber(), 500);
  alarm(0);
}

// Older builds let everybody open the file.
class LockOfOlderBuild : public DataLock {
protected:
  LockOfOlderBuild() {
    FHome.Put("lock", "");
    fs::permissions(FHome.GetPath(), fs::perms(0755));
    fs::permissions(FHome / "lock", fs::perms(0644));
    alarm(60);
  }
  ~LockOfOlderBuild() override { alarm(0); }

  int Hold() const {
    const int handle = open((FHome / "lock").c_str(), O_RDONLY | O_CLOEXEC);
    return flock(handle, LOCK_EX) == 0 ? handle : -1;
  }
};

TEST_F(LockOfOlderBuild, IsntWaitedForWhenAnotherUserHoldsIt) {
  if (geteuid() != 0) GTEST_SKIP() << "Only root can be two users.";
  int held[2];
  ASSERT_EQ(pipe(held), 0);
  const pid_t other = fork();
  if (other == 0) {
    alarm(60);
    constexpr uid_t nobody = 65534;
    if (setuid(nobody) == 0 && write(held[1], Hold() < 0 ? "n" : "y", 1) == 1) pause();
    _exit(1);
  }
  char answer = 0;
  ASSERT_EQ(read(held[0], &answer, 1), 1);
  EXPECT_EQ(answer, 'y');
  { const TDataLock lock; }
  EXPECT_EQ(fs::status(FHome / "lock").permissions(), fs::perms::owner_read | fs::perms::owner_write);
  kill(other, SIGKILL);
  waitpid(other, nullptr, 0);
}

TEST_F(LockOfOlderBuild, IsWaitedForWhileThatBuildSaves) {
  const int held = Hold();
  const pid_t program = fork();
  if (program == 0) {
    close(held);
    const TDataLock lock;
    _exit(GetNumber());
  }
  usleep(200'000);
  FHome.Put("Data/number", "7");
  close(held);
  int result = -1;
  waitpid(program, &result, 0);
  EXPECT_EQ(WEXITSTATUS(result), 7);
}

TEST_F(DataLock, IsNotKeptByAProgramThatItsHolderStarted) {
  alarm(60);
  int output[2];
  ASSERT_EQ(pipe(output), 0);
  const pid_t holder = fork();
  if (holder == 0) {
    TDataLock lock;
    dup2(output[1], STDOUT_FILENO);
    if (fork() == 0) execlp("sh", "sh", "-c", "echo $$; exec sleep 100", nullptr);
    pause();
  }
  char started[16] = {};
  ASSERT_GT(read(output[0], started, sizeof started - 1), 0);
  kill(holder, SIGKILL);
  waitpid(holder, nullptr, 0);
  { TDataLock lock; }
  kill(std::stoi(started), SIGKILL);
  alarm(0);
}

}  // namespace platform
