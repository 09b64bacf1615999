#include <gmock/gmock.h>

#include "game/dialogs/DlgCredits.h"

namespace game {
namespace {

TEST(Credits, AreTheFilesLinesWhateverTheirEnds) {
  for (const char* text : {"One\r\n\r\n.\r\nTwo", "One\n.\nTwo\n", "\rOne\r.\rTwo\r\r"}) {
    EXPECT_THAT(SplitCredits(text), testing::ElementsAre("One", " ", "Two"));
  }
  EXPECT_TRUE(SplitCredits("").empty());
}

}  // namespace
}  // namespace game
