#pragma once

#include <cstdint>
#include <span>

#include "platform/Files.h"
#include "storage/files/Record.h"

namespace compiler {

using platform::TBytes;

// Little-endian, in as many bytes.
inline void AppendNumber(TBytes& bytes, std::int64_t value, int size) {
  for (int i = 0; i < size; ++i) bytes.push_back(static_cast<std::uint8_t>(value >> (8 * i)));
}

template <class TRecord>
void AppendRecord(TBytes& bytes, const TRecord& record) {
  bytes.resize(bytes.size() + TRecord::Size);
  storage::WriteRecord(record, std::span(bytes).last(TRecord::Size));
}

}  // namespace compiler
