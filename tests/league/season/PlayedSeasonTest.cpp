#include <gtest/gtest.h>

#include "platform/Checksum.h"
#include "storage/season/BoxscoreFiles.h"
#include "tests/midseason/Season.h"

namespace season {

// All that thirty days of computer play write, as one number. Dice, rules, managers, statistics and injuries are in it,
// and so are the league and the tables that come along.
TEST(PlayedSeason, IsTheOneThatWasAgreedOn) {
  constexpr std::uint64_t agreed = 7576014128308863522u;
  const midseason::TSeason season(30, storage::TInjuryRules::AllInjuries);
  const storage::TFolderFiles& files = season.GetOrganization().GetFiles();
  platform::TBytes written;
  for (const std::string_view pattern : {std::string_view("*.DAT"), storage::StandardBoxscores}) {
    for (const std::string& name : files.Find(pattern)) {
      const platform::TBytes content = files.Peek(name).value();
      written.insert(written.end(), content.begin(), content.end());
    }
  }
  EXPECT_EQ(platform::GetChecksum(written), agreed)
      << "The same seeds play another season: find out why, and if it should be so, put the new number here and the "
         "reason into the commit's message.";
}

}  // namespace season
