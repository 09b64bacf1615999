#include <gtest/gtest.h>

#include "storage/files/RecordFile.h"
#include "tests/platform/TestFolder.h"

namespace storage {

using platform::TBytes;

struct RGrade {
  static constexpr std::size_t Size = 3;

  std::uint8_t Value = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& grade) {
    codec.U8(1, grade.Value);
  }
};

TEST(RecordFile, ChangesWhatItKnowsAndGrowsAtItsEnd) {
  RDFSFile<RGrade> file({1, 2, 3, 4, 5, 6}, "GRADES.DAT");
  EXPECT_EQ(file.DFSFileReadRecord(1).Value, 5);
  file.DFSFileWrite(1, {50});
  file.DFSFileWrite(2, {80});
  EXPECT_EQ(file.GetBytes(), (TBytes{1, 2, 3, 4, 50, 6, 0, 80, 0}));
  EXPECT_THROW(file.DFSFileWrite(4, {}), std::out_of_range);
  EXPECT_THROW(file.DFSFileReadRecord(3), std::out_of_range);
  EXPECT_THROW(RDFSFile<RGrade>({1, 2, 3, 4}, "GRADES.DAT"), platform::EFileError);
}

}  // namespace storage
