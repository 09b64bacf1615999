#include <gtest/gtest.h>

#include "platform/Random.h"

namespace platform {

TEST(Random, DrawsTheSameNumbersFromTheSameSeed) {
  TRandom random(12345);
  for (const int expected : {13, 10, 2, 19, 22, 12, 15, 2}) EXPECT_EQ(random.Draw(36), expected);
}

}  // namespace platform
