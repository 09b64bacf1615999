#pragma once

#include <string>

#include "platform/Handle.h"

namespace platform {

// Opens a lock file in the home folder. Only this user can open it: otherwise others could hold the lock and keep his
// programs from starting. The flags are those of open().
THandle OpenLockFile(const std::string& name, int flags);

// The one lock that all programs of an installation share. Hold it while you read several files that belong together.
// To change files, hold it from reading them until they are saved. Its holder may take it again. If the holder dies,
// the lock is free. Never show a box while holding it: every other program would wait.
class TDataLock {
public:
  TDataLock();
  ~TDataLock();
  TDataLock(const TDataLock&) = delete;
  TDataLock& operator=(const TDataLock&) = delete;
};

}  // namespace platform
