#include "platform/DataLock.h"

#include <cerrno>
#include <chrono>
#include <fcntl.h>
#include <filesystem>
#include <map>
#include <mutex>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

#include "platform/Files.h"
#include "platform/Installation.h"

namespace fs = std::filesystem;

namespace platform {

namespace {

// One descriptor for the whole process: a second one would wait for the first. Programs started while the lock is held
// don't inherit it.
std::recursive_mutex Threads;
int Depth = 0;
THandle Locked;

constexpr mode_t OnlyUser = S_IRUSR | S_IWUSR;

bool IsOpenToOthers(const fs::path& file) {
  struct stat status {};
  return ::stat(file.c_str(), &status) == 0 && (status.st_mode & ~S_IFMT & ~OnlyUser) != 0;
}

bool IsOfUser(const fs::path& process) {
  struct stat status {};
  return ::stat(process.c_str(), &status) == 0 && status.st_uid == ::geteuid();
}

// By any program of the user's.
bool IsInUse(const fs::path& file) {
  std::error_code error;  // programs end meanwhile
  const fs::directory_iterator end;
  for (fs::directory_iterator process("/proc", error); process != end; process.increment(error)) {
    if (!IsOfUser(*process)) continue;
    for (fs::directory_iterator open(process->path() / "fd", error); open != end; open.increment(error)) {
      if (fs::equivalent(*open, file, error)) return true;
    }
  }
  return false;
}

// The search takes long where many programs run, and a league's files are locked thousands of times.
bool IsKnownToBeInUse(const fs::path& file) {
  using TClock = std::chrono::steady_clock;
  constexpr std::chrono::seconds Interval(10);
  static std::map<fs::path, TClock::time_point> found;
  const auto last = found.find(file);
  if (last != found.end() && TClock::now() < last->second + Interval) return true;
  if (!IsInUse(file)) return false;
  found[file] = TClock::now();
  return true;
}

THandle Open(const fs::path& file, int flags) {
  THandle handle(::open(file.c_str(), flags | O_CREAT | O_CLOEXEC, OnlyUser));
  if (!handle) ThrowFileError(file, errno);
  return handle;
}

void Lock(const THandle& handle, const fs::path& file) {
  while (::flock(handle.Get(), LOCK_EX) != 0) {
    if (errno != EINTR) ThrowFileError(file, errno);
  }
}

}  // namespace

// Older builds let everybody open these files, and whoever has done so can hold the lock for as long as he likes. So
// such a file is replaced, unless a program of an older build is still using it.
THandle OpenLockFile(const std::string& name, int flags) {
  GetDisk().CreateFolder(GetHomeFolder());
  const fs::path file = GetHomeFolder() / name, guard = GetHomeFolder() / "replace.lock";
  THandle guarded;                                       // until the file is open, so that nobody takes it for unused
  if (IsOpenToOthers(file) && !IsOpenToOthers(guard)) {  // on some disks every file is
    guarded = Open(guard, O_RDONLY);
    Lock(guarded, guard);
    if (IsOpenToOthers(file) && !IsKnownToBeInUse(file)) GetDisk().Remove(file);
  }
  return Open(file, flags);
}

TDataLock::TDataLock() {
  std::unique_lock threads(Threads);
  if (Depth == 0) {
    THandle file = OpenLockFile("lock", O_RDONLY);
    Lock(file, GetHomeFolder() / "lock");
    Locked = std::move(file);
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
