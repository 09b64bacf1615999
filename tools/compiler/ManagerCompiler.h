#pragma once

#include <filesystem>

namespace compiler {

// Turns the source of a computer manager into his definition and his compiled rules in the folder "Managers".
void CompileManager(const std::filesystem::path& source, const std::filesystem::path& folder);

}  // namespace compiler
