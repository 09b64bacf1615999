#include "storage/Fingerprint.h"

namespace storage {

std::optional<std::uint32_t> GetFileFingerprint(const std::filesystem::path& file, platform::TFileSystem& files) {
  try {
    std::uint32_t fingerprint = 0;
    unsigned shift = 0;
    for (const std::uint8_t byte : files.Read(file)) {
      fingerprint ^= static_cast<std::uint32_t>(byte) << shift;
      shift = (shift + 8) % 32;
    }
    return fingerprint;
  } catch (const platform::EFileError&) {
    return std::nullopt;
  }
}

}  // namespace storage
