#include <gtest/gtest.h>

#include "reports/statistics/PositionText.h"

namespace statistics {

TEST(PositionText, NamesPlacesAndPlayers) {
  using enum TPositionForm;
  EXPECT_EQ(GetPositionText(3, Player), "First Baseman");
  EXPECT_EQ(GetPositionText(Outfield, Players), "Outfielders");
  EXPECT_EQ(GetPositionText(10, Short), "DH");
  EXPECT_EQ(GetPositionText(-1, Short), "PLYR");
  EXPECT_EQ(GetPositionText(13, Name), "");
  EXPECT_EQ(GetPositionMenuCaption(6), "&6 Shortstop");
  EXPECT_EQ(GetPositionMenuCaption(10), "&0 DH");
  EXPECT_EQ(GetPositionMenuCaption(11), "");
}

}  // namespace statistics
