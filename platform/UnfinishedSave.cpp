#include "platform/UnfinishedSave.h"

#include <map>
#include <mutex>

#include "platform/Text.h"

namespace fs = std::filesystem;

namespace platform {

namespace {

struct RUnfinishedSave {
  TSaveList Steps;
  std::string Cause;
};

std::mutex UnfinishedMutex;
std::map<fs::path, RUnfinishedSave> UnfinishedSaves;  // by their folders

[[noreturn]] void ThrowWaiting(const fs::path& path, const std::string& cause) {
  throw EFileError(TFileErrorKind::Denied, path, "An earlier save has to be finished first. " + cause);
}

}  // namespace

void NoteUnfinishedSave(const fs::path& folder, const TSaveList& steps, const EFileError& cause) {
  const std::lock_guard guard(UnfinishedMutex);
  UnfinishedSaves[folder] = {steps, cause.what()};
}

void ForgetUnfinishedSave(const fs::path& folder) {
  const std::lock_guard guard(UnfinishedMutex);
  UnfinishedSaves.erase(folder);
}

void CheckNotInUnfinishedSave(const fs::path& file) {
  const std::lock_guard guard(UnfinishedMutex);
  if (UnfinishedSaves.empty() || EqualsInAnyCase(file.extension().string(), ".INI")) return;
  for (const auto& [folder, save] : UnfinishedSaves) {
    for (const RSaveStep& step : save.Steps) {
      if (IsWithin(file, folder / step.Target)) ThrowWaiting(file, save.Cause);
    }
  }
}

void ThrowUnfinishedSave(const fs::path& folder) {
  const std::lock_guard guard(UnfinishedMutex);
  const auto save = UnfinishedSaves.find(folder);
  ThrowWaiting(folder, save == UnfinishedSaves.end() ? "" : save->second.Cause);
}

}  // namespace platform
