#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <string_view>

namespace engine {

// What a table and a block of instructions begin with.
struct RNamedHeader {
  static constexpr std::size_t Size = 20;
  std::int32_t WholeSize = 0;  // with this header
  std::array<std::uint8_t, 16> Name{};

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& header) {
    codec.I32(0, header.WholeSize);
    codec.Bytes(4, header.Name);
  }
};

// The place of one text in a message file.
struct RTextEntry {
  static constexpr std::size_t Size = 6;
  std::uint32_t Offset = 0;
  std::uint16_t Length = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& entry) {
    codec.U32(0, entry.Offset);
    codec.U16(4, entry.Length);
  }
};

}  // namespace engine
