#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>

#include "storage/files/DateTime.h"

namespace storage {

// Identifies a file: the day it was last written (universal time), and the exclusive or of all its 32-bit words, with
// the last one filled up with zeros.
struct RFileFingerprint {
  RDate Date;
  std::uint32_t Checksum = 0;
};

std::uint32_t GetFingerprint(std::span<const std::uint8_t> content);  // the checksum alone

// Throws an EFileError when the file can't be read.
RFileFingerprint GetFileFingerprint(const std::filesystem::path& file);

}  // namespace storage
