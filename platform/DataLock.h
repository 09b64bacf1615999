#pragma once

namespace platform {

// The one lock that all programs of an installation share. Who reads several files that belong together holds it while
// reading; who changes files holds it from reading them until they are saved. It may be taken again while it is held.
// When its holder dies it is free. Never show a box while holding it: every other program would wait.
class TDataLock {
public:
  TDataLock();
  ~TDataLock();
  TDataLock(const TDataLock&) = delete;
  TDataLock& operator=(const TDataLock&) = delete;
};

}  // namespace platform
