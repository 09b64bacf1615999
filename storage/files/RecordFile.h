#pragma once

#include <cstddef>
#include <filesystem>
#include <string_view>
#include <utility>

#include "platform/Files.h"
#include "storage/files/Record.h"

namespace storage {

// A file of equal records, held in memory. Record n is at n times the record's size. Numbers start at 0.
template <class TRecord>
class RDFSFile {
public:
  RDFSFile() = default;  // an empty one
  RDFSFile(platform::TBytes bytes, const std::filesystem::path& file) : FBytes(std::move(bytes)) {
    if (FBytes.size() % TRecord::Size != 0) {
      throw platform::EFileError(platform::TFileErrorKind::Damaged, file, "Its last record is cut off.");
    }
  }

  std::size_t DFSFileRecordCount() const { return FBytes.size() / TRecord::Size; }

  TRecord DFSFileReadRecord(std::size_t number) const {
    if (number >= DFSFileRecordCount()) throw std::out_of_range("There is no record of this number.");
    return ReadRecord<TRecord>(std::span(FBytes).subspan(number * TRecord::Size));
  }

  // The number after the last adds a record. Bytes that the record has no name for stay as they are.
  void DFSFileWrite(std::size_t number, const TRecord& record) {
    if (number > DFSFileRecordCount()) throw std::out_of_range("A record would leave a gap before it.");
    if (number == DFSFileRecordCount()) FBytes.resize(FBytes.size() + TRecord::Size);
    WriteRecord(record, std::span(FBytes).subspan(number * TRecord::Size));
  }

  const platform::TBytes& GetBytes() const { return FBytes; }

private:
  platform::TBytes FBytes;
};

}  // namespace storage
