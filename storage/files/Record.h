#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <type_traits>

namespace storage {

// A stored record is a plain struct with its Size and one function template that gives each field its offset:
//
//   template <class TCodec, class TRecord>
//   static void Fields(const TCodec& codec, TRecord& record) { codec.U8(33, record.StartingGrade); ... }
//
// ReadRecord and WriteRecord both go through it. Numbers are little-endian on every machine. Enums and bools are stored
// as numbers. Write over the bytes that were read, so that those without a field are preserved.

namespace codec {

template <class TValue, class TNumber>
TValue FromNumber(TNumber number) {
  if constexpr (std::is_same_v<TValue, bool>) return number != 0;
  return static_cast<TValue>(number);
}

class TReader {
public:
  explicit TReader(std::span<const std::uint8_t> bytes) : FBytes(bytes) {}

  void U8(std::size_t at, auto& value) const { Get<std::uint8_t>(at, value); }
  void I8(std::size_t at, auto& value) const { Get<std::int8_t>(at, value); }
  void U16(std::size_t at, auto& value) const { Get<std::uint16_t>(at, value); }
  void I16(std::size_t at, auto& value) const { Get<std::int16_t>(at, value); }
  void U32(std::size_t at, auto& value) const { Get<std::uint32_t>(at, value); }
  void I32(std::size_t at, auto& value) const { Get<std::int32_t>(at, value); }

  // A text with a length byte before it, in a field of `size` bytes: at most size - 1 characters.
  void Text(std::size_t at, std::size_t size, std::string& text) const {
    const std::size_t length = std::min<std::size_t>(FBytes[at], size - 1);
    text.assign(reinterpret_cast<const char*>(FBytes.data()) + at + 1, length);
  }

  // A text that ends at its first zero byte, in a field of `size` bytes.
  void ZeroText(std::size_t at, std::size_t size, std::string& text) const {
    const auto field = FBytes.subspan(at, size);
    text.assign(field.begin(), std::find(field.begin(), field.end(), 0));
  }

  // A text that may fill its field and ends at the first zero byte.
  void FixedText(std::size_t at, std::size_t size, std::string& text) const { ZeroText(at, size, text); }

  template <std::size_t N>
  void Bytes(std::size_t at, std::array<std::uint8_t, N>& bytes) const {
    std::copy_n(FBytes.begin() + static_cast<std::ptrdiff_t>(at), N, bytes.begin());
  }

  template <class TPart>
  void Part(std::size_t at, TPart& part) const {
    TPart::Fields(TReader(FBytes.subspan(at, TPart::Size)), part);
  }

private:
  template <class TNumber, class T>
  void Get(std::size_t at, T& value) const {
    std::make_unsigned_t<TNumber> number = 0;
    for (std::size_t i = sizeof(TNumber); i-- > 0;) {
      number = static_cast<std::make_unsigned_t<TNumber>>((static_cast<std::uint64_t>(number) << 8) | FBytes[at + i]);
    }
    value = FromNumber<T>(static_cast<TNumber>(number));
  }

  std::span<const std::uint8_t> FBytes;
};

class TWriter {
public:
  explicit TWriter(std::span<std::uint8_t> bytes) : FBytes(bytes) {}

  void U8(std::size_t at, const auto& value) const { Put<1>(at, value); }
  void I8(std::size_t at, const auto& value) const { Put<1>(at, value); }
  void U16(std::size_t at, const auto& value) const { Put<2>(at, value); }
  void I16(std::size_t at, const auto& value) const { Put<2>(at, value); }
  void U32(std::size_t at, const auto& value) const { Put<4>(at, value); }
  void I32(std::size_t at, const auto& value) const { Put<4>(at, value); }

  void Text(std::size_t at, std::size_t size, const std::string& text) const {
    const std::size_t length = std::min(text.size(), size - 1);
    FBytes[at] = static_cast<std::uint8_t>(length);
    std::copy_n(text.begin(), length, FBytes.begin() + static_cast<std::ptrdiff_t>(at + 1));
  }

  void ZeroText(std::size_t at, std::size_t size, const std::string& text) const {
    const auto field = FBytes.subspan(at, size);
    const std::size_t length = std::min(text.size(), size - 1);
    std::copy_n(text.begin(), length, field.begin());
    field[length] = 0;
  }

  void FixedText(std::size_t at, std::size_t size, const std::string& text) const {
    const auto field = FBytes.subspan(at, size);
    std::fill(std::copy_n(text.begin(), std::min(text.size(), size), field.begin()), field.end(), std::uint8_t{0});
  }

  template <std::size_t N>
  void Bytes(std::size_t at, const std::array<std::uint8_t, N>& bytes) const {
    std::copy_n(bytes.begin(), N, FBytes.begin() + static_cast<std::ptrdiff_t>(at));
  }

  template <class TPart>
  void Part(std::size_t at, const TPart& part) const {
    TPart::Fields(TWriter(FBytes.subspan(at, TPart::Size)), part);
  }

private:
  template <std::size_t N, class T>
  void Put(std::size_t at, const T& value) const {
    if constexpr (N == 1 && std::is_same_v<T, bool>) {
      if ((FBytes[at] != 0) == value) return;  // any number but 0 is a true that survives
    }
    auto number = static_cast<std::uint64_t>(value);
    for (std::size_t i = 0; i < N; ++i, number >>= 8) FBytes[at + i] = static_cast<std::uint8_t>(number);
  }

  std::span<std::uint8_t> FBytes;
};

// Merges changes by two programs: copies each field that I have changed into the other program's version. All three
// versions of the record are given as bytes.
class TMerger {
public:
  using TBytes = std::span<const std::uint8_t>;
  TMerger(TBytes before, TBytes mine, std::span<std::uint8_t> theirs, bool& hasConflict)
      : FBefore(before), FMine(mine), FTheirs(theirs), FHasConflict(hasConflict) {}

  void U8(std::size_t at, const auto&) const { Field(at, 1); }
  void I8(std::size_t at, const auto&) const { Field(at, 1); }
  void U16(std::size_t at, const auto&) const { Field(at, 2); }
  void I16(std::size_t at, const auto&) const { Field(at, 2); }
  void U32(std::size_t at, const auto&) const { Field(at, 4); }
  void I32(std::size_t at, const auto&) const { Field(at, 4); }
  void Text(std::size_t at, std::size_t size, const std::string&) const { Field(at, size); }
  void ZeroText(std::size_t at, std::size_t size, const std::string&) const { Field(at, size); }
  void FixedText(std::size_t at, std::size_t size, const std::string&) const { Field(at, size); }
  template <std::size_t N>
  void Bytes(std::size_t at, const std::array<std::uint8_t, N>&) const {
    Field(at, N);
  }
  template <class TPart>
  void Part(std::size_t at, const TPart& part) const {
    TPart::Fields(TMerger(FBefore.subspan(at), FMine.subspan(at), FTheirs.subspan(at), FHasConflict), part);
  }

private:
  // The same new value on both sides is a conflict, too: each may have counted another win.
  void Field(std::size_t at, std::size_t size) const {
    const TBytes before = FBefore.subspan(at, size), mine = FMine.subspan(at, size);
    if (std::ranges::equal(mine, before)) return;
    if (!std::ranges::equal(FTheirs.subspan(at, size), before)) FHasConflict = true;
    std::ranges::copy(mine, FTheirs.subspan(at, size).begin());
  }

  TBytes FBefore, FMine;
  std::span<std::uint8_t> FTheirs;
  bool& FHasConflict;
};

}  // namespace codec

template <class TRecord>
TRecord ReadRecord(std::span<const std::uint8_t> bytes) {
  if (bytes.size() < TRecord::Size) throw std::runtime_error("A record is cut off.");
  TRecord record;
  TRecord::Fields(codec::TReader(bytes.first(TRecord::Size)), record);
  return record;
}

template <class TRecord>
void WriteRecord(const TRecord& record, std::span<std::uint8_t> bytes) {
  if (bytes.size() < TRecord::Size) throw std::runtime_error("There is no room for a record.");
  TRecord::Fields(codec::TWriter(bytes.first(TRecord::Size)), record);
}

template <class TRecord>
std::array<std::uint8_t, TRecord::Size> ToRecordBytes(const TRecord& record) {
  std::array<std::uint8_t, TRecord::Size> bytes{};
  WriteRecord(record, bytes);
  return bytes;
}

// Two programs have read the same record and changed it. Returns a version with the changes of both, or nothing if they
// have changed the same field.
template <class TRecord>
std::optional<TRecord> MergeChanges(const TRecord& before, const TRecord& mine, const TRecord& theirs) {
  auto merged = ToRecordBytes(theirs);
  bool hasConflict = false;
  TRecord::Fields(codec::TMerger(ToRecordBytes(before), ToRecordBytes(mine), merged, hasConflict), mine);
  return hasConflict ? std::nullopt : std::optional(ReadRecord<TRecord>(merged));
}

}  // namespace storage
