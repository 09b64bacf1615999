#include "migration/copying/OldFiles.h"

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <set>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/Handle.h"
#include "platform/Text.h"

namespace fs = std::filesystem;

namespace migration {

namespace {

[[noreturn]] void Refuse(const fs::path& path, std::string_view why) {
  throw platform::EFileError(platform::TFileErrorKind::Other, path, why);
}

struct stat GetOwnStatus(const fs::path& path) {  // of a link itself
  struct stat status {};
  if (::lstat(path.c_str(), &status) != 0) platform::ThrowFileError(path, errno);
  return status;
}

void AddToTree(const fs::path& top, const fs::path& folder, std::vector<RTreeEntry>& tree) {
  std::set<std::string> names;
  for (const std::string& name : platform::FindFiles(top / folder, "*")) {
    const fs::path path = folder / name;
    if (!names.insert(platform::ToUpper(name)).second) Refuse(top / path, "Another name differs only in letter case");
    const struct stat status = GetOwnStatus(top / path);
    if (S_ISDIR(status.st_mode)) {
      tree.push_back({path, true});
      AddToTree(top, path, tree);
    } else if (S_ISREG(status.st_mode)) {
      tree.push_back({path, false, static_cast<std::uintmax_t>(status.st_size)});
    } else {
      Refuse(top / path, "It is neither a plain file nor a folder");
    }
  }
}

bool HoldsWindows(const fs::path& folder) try {
  return FindPlainFolder(folder, "Windows").has_value();
} catch (const platform::EFileError&) {
  return false;  // a folder on the way up may be closed to this user
}

}  // namespace

std::optional<fs::path> FindEntry(const fs::path& folder, std::string_view name) {
  if (!platform::IsPlainFileName(name)) return {};
  const fs::path path = platform::FindInAnyCase(folder / name);
  std::error_code error;
  return fs::exists(fs::symlink_status(path, error)) ? std::optional(path) : std::nullopt;
}

std::optional<fs::path> FindPlainFile(const fs::path& folder, std::string_view name) {
  const auto path = FindEntry(folder, name);
  return path && S_ISREG(GetOwnStatus(*path).st_mode) ? path : std::nullopt;
}

std::optional<fs::path> FindPlainFolder(const fs::path& folder, std::string_view name) {
  const auto path = FindEntry(folder, name);
  return path && S_ISDIR(GetOwnStatus(*path).st_mode) ? path : std::nullopt;
}

std::optional<fs::path> FindOnDrive(const fs::path& drive, std::string_view oldPath) {
  if (oldPath.size() >= 2 && oldPath[1] == ':') oldPath.remove_prefix(2);
  std::string text = platform::ToUtf8(oldPath);
  std::ranges::replace(text, '\\', '/');
  const fs::path path = fs::path(text).relative_path();
  std::optional<fs::path> folder = drive;
  for (const fs::path& name : path.parent_path()) {
    if (folder) folder = FindPlainFolder(*folder, name.string());
  }
  return folder ? FindPlainFile(*folder, path.filename().string()) : std::nullopt;
}

fs::path FindDrive(const fs::path& folder) {
  std::optional<fs::path> mountPoint;
  for (fs::path above = folder;; above = above.parent_path()) {
    if (HoldsWindows(above)) return above;
    if (!above.has_relative_path()) return mountPoint.value_or(above);
    if (!mountPoint && GetOwnStatus(above).st_dev != GetOwnStatus(above.parent_path()).st_dev) mountPoint = above;
  }
}

void ReadInPieces(const fs::path& file, const std::function<void(std::span<const std::uint8_t>)>& take) {
  if (!S_ISREG(GetOwnStatus(file).st_mode)) Refuse(file, "It is not a plain file");
  const platform::THandle handle(::open(file.c_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC));
  if (!handle) platform::ThrowFileError(file, errno);
  platform::TBytes piece(1 << 18);
  while (const ssize_t count = ::read(handle.Get(), piece.data(), piece.size())) {
    if (count < 0) platform::ThrowFileError(file, errno);
    take({piece.data(), static_cast<std::size_t>(count)});
  }
}

platform::TBytes ReadOldFile(const fs::path& file) {
  if (static_cast<std::uintmax_t>(GetOwnStatus(file).st_size) > WholeFileLimit) platform::ThrowFileError(file, EFBIG);
  platform::TBytes bytes;
  ReadInPieces(file, [&](auto piece) { bytes.insert(bytes.end(), piece.begin(), piece.end()); });
  return bytes;
}

platform::TIniText ReadOldIniFile(const fs::path& file) {
  constexpr off_t Limit = 256 << 10;  // many times the largest real one; looking up a key reads all lines
  if (GetOwnStatus(file).st_size > Limit) platform::ThrowFileError(file, EFBIG);
  const platform::TBytes bytes = ReadOldFile(file);
  return platform::TIniText(std::string(bytes.begin(), bytes.end()));
}

std::vector<RTreeEntry> ListTree(const fs::path& top) {
  if (!S_ISDIR(GetOwnStatus(top).st_mode)) Refuse(top, "It is not a plain folder");
  std::vector<RTreeEntry> tree;
  AddToTree(top, {}, tree);
  return tree;
}

}  // namespace migration
