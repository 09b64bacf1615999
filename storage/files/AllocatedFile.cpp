#include "storage/files/AllocatedFile.h"

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "storage/files/Record.h"

namespace storage {

namespace {

constexpr std::int32_t NoRecord = -1;

struct RHeader {
  static constexpr std::size_t Size = 10;

  std::int32_t FirstFree = NoRecord;
  std::int32_t FreeCount = 0;
  std::uint16_t RecordSize = 0;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& header) {
    codec.I32(0, header.FirstFree);
    codec.I32(4, header.FreeCount);
    codec.U16(8, header.RecordSize);
  }
};

// What a free record begins with.
struct RFreeLink {
  static constexpr std::size_t Size = 4;

  std::int32_t Next = NoRecord;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& link) {
    codec.I32(0, link.Next);
  }
};

}  // namespace

RDataFile::RDataFile(std::size_t recordSize) : FRecordSize(recordSize), FBytes(recordSize), FInUse(1, false) {
  WriteRecord(RHeader{.RecordSize = static_cast<std::uint16_t>(recordSize)}, FBytes);
}

RDataFile::RDataFile(platform::TBytes bytes, std::size_t recordSize, const std::filesystem::path& file)
    : FRecordSize(recordSize), FBytes(std::move(bytes)) {
  const auto refuse = [&](std::string_view what) {
    throw platform::EFileError(platform::TFileErrorKind::Damaged, file, what);
  };
  if (FBytes.size() < FRecordSize) refuse("It has no header.");
  auto header = ReadRecord<RHeader>(FBytes);
  if (header.RecordSize != FRecordSize) refuse("Its records don't have the expected size.");

  // Behind the last whole record may lie the rest of one that was never finished.
  const std::size_t count = FBytes.size() / FRecordSize;
  FBytes.resize(count * FRecordSize);
  FInUse.assign(count, true);
  FInUse[0] = false;
  header.FreeCount = 0;
  for (std::int32_t free = header.FirstFree; free != NoRecord; free = ReadRecord<RFreeLink>(At(free)).Next) {
    const auto place = static_cast<std::size_t>(free);
    if (free < 1 || place >= count || !FInUse[place]) refuse("Its list of free records is damaged.");
    FInUse[place] = false;
    ++header.FreeCount;
  }
  WriteRecord(header, FBytes);
}

std::vector<int> RDataFile::GetNumbers() const {
  std::vector<int> numbers;
  for (std::size_t number = 0; number < FInUse.size(); ++number) {
    if (FInUse[number]) numbers.push_back(static_cast<int>(number));
  }
  return numbers;
}

std::span<const std::uint8_t> RDataFile::APIReadRecord(int number) const {
  if (!FInUse.at(static_cast<std::size_t>(number))) throw std::out_of_range("The record was deleted.");
  return std::span(FBytes).subspan(static_cast<std::size_t>(number) * FRecordSize, FRecordSize);
}

int RDataFile::APIAddRecord(std::span<const std::uint8_t> record) {
  auto header = ReadRecord<RHeader>(FBytes);
  int number = header.FirstFree;
  if (number == NoRecord) {
    number = static_cast<int>(FInUse.size());
    FInUse.push_back(true);
    FBytes.resize(FBytes.size() + FRecordSize);
  } else {
    header.FirstFree = ReadRecord<RFreeLink>(At(number)).Next;
    --header.FreeCount;
    WriteRecord(header, FBytes);
    FInUse[static_cast<std::size_t>(number)] = true;
  }
  APIWriteRecord(number, record);
  return number;
}

void RDataFile::APIWriteRecord(int number, std::span<const std::uint8_t> record) {
  APIReadRecord(number);
  std::ranges::copy(record.first(FRecordSize), At(number).begin());
}

void RDataFile::APIFreeRecord(int number) {
  APIReadRecord(number);
  auto header = ReadRecord<RHeader>(FBytes);
  WriteRecord(RFreeLink{header.FirstFree}, At(number));
  header.FirstFree = number;
  ++header.FreeCount;
  WriteRecord(header, FBytes);
  FInUse[static_cast<std::size_t>(number)] = false;
}

std::span<std::uint8_t> RDataFile::At(int number) {
  return std::span(FBytes).subspan(static_cast<std::size_t>(number) * FRecordSize, FRecordSize);
}

}  // namespace storage
