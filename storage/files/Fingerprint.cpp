#include "storage/files/Fingerprint.h"

#include <chrono>

#include "platform/Files.h"

namespace storage {

std::uint32_t GetFingerprint(std::span<const std::uint8_t> content) {
  std::uint32_t checksum = 0;
  unsigned shift = 0;
  for (const std::uint8_t byte : content) {
    checksum ^= static_cast<std::uint32_t>(byte) << shift;
    shift = (shift + 8) % 32;
  }
  return checksum;
}

RFileFingerprint GetFileFingerprint(const std::filesystem::path& file) {
  RFileFingerprint fingerprint{.Checksum = GetFingerprint(platform::GetDisk().Read(file))};
  const auto written = std::filesystem::last_write_time(platform::FindInAnyCase(file));
  const auto age = std::chrono::floor<std::chrono::days>(std::chrono::file_clock::to_sys(written).time_since_epoch());
  fingerprint.Date = AddDays({1, 1, 1970}, static_cast<int>(age.count()));
  return fingerprint;
}

}  // namespace storage
