#pragma once

#include <filesystem>
#include <map>
#include <vector>

#include "tools/compiler/Tokens.h"

namespace compiler {

// Where the sources say what the files hold: for what is found wrong in these.
struct RPlayPlaces {
  std::map<std::int32_t, RPlace> Instructions;  // by their offset among the blocks
  std::vector<RPlace> Messages;                 // by their number
};

// Turns the sources of plays and words into an installation's files in the folders "Tables" and "Audio".
RPlayPlaces CompilePlays(const std::vector<std::filesystem::path>& sources, const std::filesystem::path& lock,
                         const std::filesystem::path& installation);

}  // namespace compiler
