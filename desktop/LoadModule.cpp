#include "desktop/LoadModule.h"

#include <dlfcn.h>

#include <QtDebug>

namespace desktop {

void* LoadModule(const char* file) {
  void* module = ::dlopen(file, RTLD_LAZY);
  void* function = module ? ::dlsym(module, "GetYoltModule") : nullptr;
  if (function) return reinterpret_cast<decltype(&GetYoltModule)>(function)();
  qWarning() << "A module can't be loaded:" << ::dlerror();
  return nullptr;
}

}  // namespace desktop
