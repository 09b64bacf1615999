#pragma once

#include "storage/teams/Manager.h"

namespace storage {

// The file that defines a computer manager, MGRxxxxx.DCT.
struct RDefinitionFile {
  static constexpr std::size_t Size = 16 + RManagerRecord::Size;
  static constexpr std::uint16_t FormatMark = 100;

  std::uint16_t Format = FormatMark, RecordSize = RManagerRecord::Size;
  RManagerRecord Definition;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& file) {
    codec.U16(0, file.Format);
    codec.U16(2, file.RecordSize);
    codec.Part(16, file.Definition);
  }
};

}  // namespace storage
