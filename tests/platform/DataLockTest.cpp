#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/DataLock.h"
#include "platform/Installation.h"
#include "tests/platform/TestFolder.h"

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

TEST_F(DataLock, IsTheUsersOwn) {
  namespace fs = std::filesystem;
  FHome.Put("lock", "");  // of an older build
  fs::permissions(FHome / "lock", fs::perms::others_read, fs::perm_options::add);
  const TDataLock lock;
  EXPECT_EQ(fs::status(FHome / "lock").permissions(), fs::perms::owner_read | fs::perms::owner_write);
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
