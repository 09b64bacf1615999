#include "sound/basics/SoundSystem.h"

#include <chrono>
#include <iostream>

namespace sound {

std::int64_t TSoundSystem::ClockNow() const {
  static const auto start = std::chrono::steady_clock::now();
  return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start).count();
}

void TSoundSystem::ReportError(const std::string& caption, const std::string& text) {
  std::cerr << caption << ": " << text << std::endl;
}

}  // namespace sound
