#pragma once

#include <filesystem>

namespace soundmaker {

// The installation's crowd, and its effects in "Sfx": the computed ones, and each song of `data` as the sound font
// plays it.
void MakeBallparkSounds(const std::filesystem::path& data, const std::filesystem::path& soundFont,
                        const std::filesystem::path& installation);

}  // namespace soundmaker
