#pragma once

#include <algorithm>
#include <cstddef>
#include <exception>
#include <gtest/gtest.h>

#include "platform/Files.h"
#include "platform/Random.h"

namespace support {

// A copy with one to four random faults: a changed byte, a number that is far too large or negative, a cut-off end, a
// part that stands twice.
inline platform::TBytes Damage(platform::TBytes bytes, platform::TRandom& random) {
  for (int faults = 1 + random.Draw(4); faults > 0 && !bytes.empty(); --faults) {
    const int size = static_cast<int>(bytes.size());
    const auto at = bytes.begin() + random.Draw(size);
    switch (random.Draw(4)) {
      case 0: *at = static_cast<std::uint8_t>(random.Draw(256)); break;
      case 1:
        std::fill_n(at, std::min<std::ptrdiff_t>(1 + random.Draw(4), bytes.end() - at), random.Draw(2) ? 0xFF : 0x7F);
        break;
      case 2: bytes.erase(at, bytes.end()); break;
      case 3: {
        const platform::TBytes part(at, at + std::min<std::ptrdiff_t>(1 + random.Draw(64), bytes.end() - at));
        bytes.insert(bytes.begin() + random.Draw(size), part.begin(), part.end());
        break;
      }
    }
  }
  return bytes;
}

// Gives `read` many damaged copies of a sound file. It may read them or refuse them with an EFileError; the sanitizers
// see to the rest.
template <class TRead>
void ExpectSurvivesDamage(const platform::TBytes& sound, TRead read, int copies = 10000) {
  ASSERT_NO_THROW(read(sound));
  platform::TRandom random(1);
  int refused = 0;
  for (int copy = 0; copy < copies; ++copy) {
    try {
      read(Damage(sound, random));
    } catch (const platform::EFileError&) {
      ++refused;
    } catch (const std::exception& error) {
      FAIL() << "copy " << copy << ": " << error.what();
    }
  }
  EXPECT_GT(refused, 0) << "Not one damaged copy was refused.";
}

}  // namespace support
