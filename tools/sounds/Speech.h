#pragma once

#include <filesystem>

namespace soundmaker {

// The announcer's five archives with their three indexes, in the installation's "Talbrook": the messages and number
// phrases of its tables, and all names of the sources in `data`.
void MakeSpeech(const std::filesystem::path& data, const std::filesystem::path& installation);

}  // namespace soundmaker
