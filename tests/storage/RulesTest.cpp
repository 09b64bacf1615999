#include <gtest/gtest.h>
#include <numeric>

#include "storage/settings/Rules.h"

namespace storage {

TEST(Rules, KeepEveryByteOfTheBlockTheyWereReadFrom) {
  TRules::TBlock block;
  std::iota(block.begin(), block.end(), std::uint8_t{200});
  TRules rules(block);
  EXPECT_EQ(rules.GetBlock(), block);

  rules.DesignatedHitter = false;
  block[2] = 0;
  EXPECT_EQ(rules.GetBlock(), block);
}

}  // namespace storage
