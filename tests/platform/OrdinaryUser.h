#pragma once

#include <filesystem>
#include <stdexcept>
#include <unistd.h>

namespace platform {

// Root is refused nothing. While this lives, a test that runs as root acts as another user, who owns the folder.
class TOrdinaryUser {
public:
  explicit TOrdinaryUser(const std::filesystem::path& folder) {
    if (!FWasRoot) return;
    constexpr uid_t nobody = 65534;
    bool isGiven = lchown(folder.c_str(), nobody, nobody) == 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      isGiven &= lchown(entry.path().c_str(), nobody, nobody) == 0;
    }
    if (!isGiven || seteuid(nobody) != 0) throw std::runtime_error("The test can't act as an ordinary user.");
  }
  ~TOrdinaryUser() {
    if (FWasRoot && seteuid(0) != 0) std::terminate();
  }
  TOrdinaryUser(const TOrdinaryUser&) = delete;
  TOrdinaryUser& operator=(const TOrdinaryUser&) = delete;

private:
  const bool FWasRoot = geteuid() == 0;
};

// A file or folder that nobody may change while this lives.
class TReadOnly {
public:
  explicit TReadOnly(std::filesystem::path path) : FPath(std::move(path)) {
    std::filesystem::permissions(FPath, std::filesystem::perms::owner_write, std::filesystem::perm_options::remove);
  }
  ~TReadOnly() {
    std::error_code gone;
    std::filesystem::permissions(FPath, std::filesystem::perms::owner_write, std::filesystem::perm_options::add, gone);
  }
  TReadOnly(const TReadOnly&) = delete;
  TReadOnly& operator=(const TReadOnly&) = delete;

private:
  std::filesystem::path FPath;
};

}  // namespace platform
