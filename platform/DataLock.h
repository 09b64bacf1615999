#pragma once

#include <string>

#include "platform/Handle.h"

namespace platform {

// A file of the home that programs lock. Only the user can open it: a lock that others could hold would keep his
// programs from starting. The flags are those of open().
THandle OpenLockFile(const std::string& name, int flags);

// The one lock that all programs of an installation share. Hold it while you read several files that belong together.
// To change files, hold it from reading them until they are saved. It may be taken again while it is held. When its
// holder dies it is free. Never show a box while holding it: every other program would wait.
class TDataLock {
public:
  TDataLock();
  ~TDataLock();
  TDataLock(const TDataLock&) = delete;
  TDataLock& operator=(const TDataLock&) = delete;
};

}  // namespace platform
