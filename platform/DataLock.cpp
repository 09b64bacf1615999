#include "platform/DataLock.h"

#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <sys/file.h>
#include <sys/stat.h>
#include <utility>

#include "platform/Files.h"
#include "platform/Installation.h"

namespace platform {

namespace {

// One descriptor for the whole process: a second one would wait for the first. Programs started while the lock is held
// don't inherit it.
std::recursive_mutex Threads;
int Depth = 0;
THandle Locked;

void LockFile() {
  THandle file = OpenLockFile("lock", O_RDONLY);
  while (::flock(file.Get(), LOCK_EX) != 0) {
    if (errno != EINTR) ThrowFileError(GetHomeFolder() / "lock", errno);
  }
  Locked = std::move(file);
}

}  // namespace

THandle OpenLockFile(const std::string& name, int flags) {
  constexpr mode_t onlyUser = S_IRUSR | S_IWUSR;
  GetDisk().CreateFolder(GetHomeFolder());
  const std::filesystem::path file = GetHomeFolder() / name;
  THandle handle(::open(file.c_str(), flags | O_CREAT | O_CLOEXEC, onlyUser));
  if (!handle) ThrowFileError(file, errno);
  ::fchmod(handle.Get(), onlyUser);  // older builds let everybody read it
  return handle;
}

TDataLock::TDataLock() {
  std::unique_lock threads(Threads);
  if (Depth == 0) {
    LockFile();
    try {
      RecoverSave(GetDataFolder());
    } catch (...) {
      Locked = THandle();
      throw;
    }
  }
  ++Depth;
  threads.release();  // the destructor unlocks
}

TDataLock::~TDataLock() {
  if (--Depth == 0) Locked = THandle();
  Threads.unlock();
}

}  // namespace platform
