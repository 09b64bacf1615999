#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Files.h"

namespace platform {

// One rename of a save. Its paths are relative to the folder in which the list lies.
struct RSaveStep {
  enum class TKind : char { Write = 'W', Remove = 'R' };

  TKind Kind;
  std::filesystem::path Side;  // beside the target: its new content, or where it lies when it is removed
  std::filesystem::path Target;
};
using TSaveList = std::vector<RSaveStep>;

TBytes EncodeSaveList(const TSaveList& steps);
// Nothing when it is damaged, or has a step that no save would take.
std::optional<TSaveList> DecodeSaveList(const TBytes& bytes);

// All that a save makes for itself has a name that begins so.
inline constexpr std::string_view SavePrefix = "~save";
inline bool IsSaveName(std::string_view name) {
  return name.starts_with(SavePrefix);
}
std::string MakeSaveName();  // one that no save has had before

// Whether a relative path leads to something below its folder that a save may change.
bool IsSaveTarget(const std::filesystem::path& path);

}  // namespace platform
