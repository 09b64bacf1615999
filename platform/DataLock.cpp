#include "platform/DataLock.h"

#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <sys/file.h>
#include <unistd.h>

#include "platform/Files.h"
#include "platform/Installation.h"

namespace platform {

namespace {

// One descriptor for the whole process: a second one would wait for the first. Programs started while the lock is held
// don't inherit it.
std::recursive_mutex Threads;
int Depth = 0;
int Handle = -1;

void LockFile() {
  const std::filesystem::path file = GetHomeFolder() / "lock";
  GetDisk().CreateFolder(GetHomeFolder());
  Handle = ::open(file.c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0666);
  while (Handle < 0 || ::flock(Handle, LOCK_EX) != 0) {
    if (Handle >= 0 && errno == EINTR) continue;
    const int error = errno;
    if (Handle >= 0) ::close(Handle);
    ThrowFileError(file, error);
  }
}

}  // namespace

TDataLock::TDataLock() {
  std::unique_lock threads(Threads);
  if (Depth == 0) {
    LockFile();
    try {
      RecoverSave(GetDataFolder());
    } catch (...) {
      ::close(Handle);
      throw;
    }
  }
  ++Depth;
  threads.release();  // the destructor unlocks
}

TDataLock::~TDataLock() {
  if (--Depth == 0) ::close(Handle);
  Threads.unlock();
}

}  // namespace platform
