#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Files.h"

namespace platform {

// One rename of a save. Its paths are relative to the folder that contains the list.
struct RSaveStep {
  enum class TKind : char { Write = 'W', Remove = 'R' };

  TKind Kind;
  std::filesystem::path Side;  // beside the target: its new content, or its place once it is removed
  std::filesystem::path Target;

  bool operator==(const RSaveStep&) const = default;
};
using TSaveList = std::vector<RSaveStep>;

// A random number that only this home knows. It is part of each list's checksum, so a list that came with somebody
// else's files counts as damaged. Lists of older builds have no mark.
std::string GetHomeMark();   // made when there is none yet
std::string FindHomeMark();  // empty when there is none yet

TBytes EncodeSaveList(const TSaveList& steps, std::string_view mark);
// Returns nothing if the list is damaged, has another mark, or has a step that no save would take.
std::optional<TSaveList> DecodeSaveList(const TBytes& bytes, std::string_view mark);

// The names of all files that a save makes for itself begin like this.
inline constexpr std::string_view SavePrefix = "~save";
inline bool IsSaveName(std::string_view name) {
  return name.starts_with(SavePrefix);
}
std::string MakeSaveName();  // one that no save has had before

// Whether a relative path leads to something below its folder that a save may change.
bool IsSaveTarget(const std::filesystem::path& path);

}  // namespace platform
