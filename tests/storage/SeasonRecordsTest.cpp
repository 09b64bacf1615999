#include <gtest/gtest.h>
#include <numeric>

#include "storage/files/ObjectStream.h"
#include "storage/season/GameResult.h"
#include "storage/season/InjuryRecord.h"
#include "storage/season/Schedule.h"

namespace storage {

template <class TRecord>
class SeasonRecord : public testing::Test {};

using TFullRecords = testing::Types<RGameResult, TPlayerAPMStatus, TGameListElement>;
TYPED_TEST_SUITE(SeasonRecord, TFullRecords);

// A field at the wrong place would cover another one's bytes and leave its own.
TYPED_TEST(SeasonRecord, HasAFieldForEachByte) {
  platform::TBytes bytes(TypeParam::Size), written(TypeParam::Size);
  std::iota(bytes.begin(), bytes.end(), std::uint8_t{1});
  WriteRecord(ReadRecord<TypeParam>(bytes), written);
  EXPECT_EQ(written, bytes);
}

TEST(GameList, TellsWhoseGamesItHolds) {
  TGameListCollection list{.Disk = "Test", .Organization = TOrganizationId{2}};
  list.Games.emplace_back().HomeTeam = TComponentId{4};
  TObjWriter writer;
  writer.Object(list);
  const platform::TBytes bytes = writer.TakeBytes();
  TGameListCollection read;
  TObjReader(bytes, "test").Object(read);
  EXPECT_EQ(read.Games.at(0).HomeTeam, TComponentId{4});
  EXPECT_EQ(read.Disk, "Test");
  EXPECT_EQ(read.Organization, TOrganizationId{2});
}

}  // namespace storage
