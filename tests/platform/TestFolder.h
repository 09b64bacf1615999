#pragma once

#include <cstdlib>
#include <filesystem>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/Files.h"

namespace platform {

inline TBytes ToBytes(std::string_view text) {
  return TBytes(text.begin(), text.end());
}

// A folder of its own for one test. One in memory keeps a test fast that saves thousands of times.
class TTestFolder {
public:
  explicit TTestFolder(const std::filesystem::path& parent = std::filesystem::temp_directory_path()) {
    std::string name = (parent / "test-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("No folder for the test.");
    FPath = name;
  }
  ~TTestFolder() { std::filesystem::remove_all(FPath); }
  TTestFolder(const TTestFolder&) = delete;
  TTestFolder& operator=(const TTestFolder&) = delete;

  const std::filesystem::path& GetPath() const { return FPath; }
  std::filesystem::path operator/(std::string_view name) const { return FPath / name; }

  void Put(std::string_view name, std::string_view content) const {
    GetDisk().CreateFolder((FPath / name).parent_path());
    GetDisk().Write(FPath / name, ToBytes(content));
  }

  // Every file with its content, except for the home's mark: that is drawn by lot.
  std::map<std::string, std::string> GetContent() const {
    std::map<std::string, std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(FPath)) {
      if (!entry.is_regular_file() || entry.path().filename() == "save.mark") continue;
      const TBytes bytes = GetDisk().Read(entry.path());
      files[entry.path().lexically_relative(FPath).string()] = std::string(bytes.begin(), bytes.end());
    }
    return files;
  }

private:
  std::filesystem::path FPath;
};

}  // namespace platform
