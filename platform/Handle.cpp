#include "platform/Handle.h"

#include <unistd.h>

namespace platform {

THandle::~THandle() {
  if (FNumber >= 0) ::close(FNumber);
}

}  // namespace platform
