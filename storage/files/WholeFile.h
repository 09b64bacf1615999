#pragma once

#include <filesystem>
#include <optional>
#include <utility>

#include "platform/DataLock.h"
#include "platform/Files.h"

namespace storage {

// The bytes of a file as they were read, for files that are always written completely. They show whether another
// program has changed the file since.
class TStoredBytes {
public:
  void Set(std::optional<platform::TBytes> bytes) { FBytes = std::move(bytes); }

  // Adds the file to a save unless it has these bytes already.
  void Save(platform::TSave& save, const std::filesystem::path& file, platform::TBytes bytes) {
    FSaved.reset();
    if (bytes == FBytes) return;
    if (platform::ReadIfPresent(file) != FBytes) platform::ThrowConflict(file);
    save.Write(file, bytes);
    FSaved = std::move(bytes);
  }
  void Committed() {  // what Save added is in the file now
    if (FSaved) FBytes = std::exchange(FSaved, std::nullopt);
  }

private:
  std::optional<platform::TBytes> FBytes, FSaved;
};

// The content of a file that is read when it is first needed.
template <class T>
class TWholeFile : public TStoredBytes {
public:
  // `getFile` names the file, and `read` makes a T of its bytes. A file that isn't there gives an empty one.
  template <class TGetFile, class TRead>
  T& Load(TGetFile getFile, TRead read) {
    if (!FContent) {
      const std::filesystem::path file = getFile();
      platform::TDataLock lock;
      std::optional<platform::TBytes> bytes = platform::ReadIfPresent(file);
      FContent = bytes ? read(*bytes, file) : T();
      Set(std::move(bytes));
    }
    return *FContent;
  }

  const T* GetIfLoaded() const { return FContent ? &*FContent : nullptr; }

private:
  std::optional<T> FContent;
};

}  // namespace storage
