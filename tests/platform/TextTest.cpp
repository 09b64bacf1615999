#include <gtest/gtest.h>

#include "platform/Text.h"

namespace platform {

TEST(Text, ConvertsStoredCharactersBothWays) {
  std::string all;
  for (int c = 1; c < 256; ++c) all += static_cast<char>(c);
  EXPECT_EQ(FromUtf8(ToUtf8(all)), all);
  EXPECT_EQ(ToUtf8("Pe\xF1"
                   "a \x80 \x99"),
            "Peña € ™");
  EXPECT_EQ(FromUtf8("İzmir Łódź, Ōtani 😀"),
            "Izmir L\xF3"
            "dz, Otani ?");
}

}  // namespace platform
