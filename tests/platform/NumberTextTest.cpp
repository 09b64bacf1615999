#include <gtest/gtest.h>

#include "platform/NumberText.h"

namespace platform {

TEST(NumberText, ShowsAveragesAsTheyArePublished) {
  const struct {
    double Value;
    int Width, Decimals;
    const char* Text;
  } cases[] = {
      {5.0 / 16, 1, 3, " .313"},  // printing alone gives .312
      {27.0 / 24, 1, 2, "1.13"}, {0.3, 5, 3, " .300"}, {0.3, 6, 3, " 0.300"}, {-0.5, 1, 1, " -.5"},
      {-0.04, 1, 1, " .0"},      {70, 1, 1, "70.0"},   {12, 4, 0, "  12"},
  };
  for (const auto& c : cases) EXPECT_EQ(FloatToStrWidth(c.Value, c.Width, c.Decimals), c.Text) << c.Value;
}

}  // namespace platform
