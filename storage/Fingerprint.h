#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>

#include "platform/Files.h"

namespace storage {

// Tells whether a file has changed: all its 32-bit words in an exclusive or, the last one filled up with zeros. None
// for a file that can't be read.
std::optional<std::uint32_t> GetFileFingerprint(const std::filesystem::path& file,
                                                platform::TFileSystem& files = platform::GetDisk());

}  // namespace storage
