#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "platform/Files.h"
#include "storage/Record.h"

namespace storage {

// The kinds of key parts, as index files number them.
enum class TKeyType : std::uint8_t { Byte, Word, Integer16, Integer32, Text, TextAnyCase, Bytes };

// Where in a record a part of its key lies.
struct RKeyPart {
  std::uint16_t At = 0;
  TKeyType Type = TKeyType::Word;
  std::uint16_t Size = 0;  // of texts and bytes; numbers have theirs
  bool Descending = false;
};

// An order of a group's records, and how it is stored.
struct RIndexForm {
  std::vector<RKeyPart> Parts;
  int KeysPerNode = 100;
  bool Duplicates = false;  // equal keys are allowed, and ordered by record number
};

// What all data groups have in common; use TDataGroup.
class TDataGroupFile {
 public:
  const std::filesystem::path& GetFile() const { return FFile; }
  int GetRecordCount() const { return static_cast<int>(FIndexes.front().Order.size()); }

  // The next record in the order of an index; none after the last.
  std::optional<int> FindNext(int number, std::size_t index = 0) const;

  // Afterwards the number is free for the next record that is added.
  void DeleteRecord(int number);

  // Adds the data file and its index files to a save.
  void Save(platform::TSave& save) const;

 protected:
  TDataGroupFile(std::filesystem::path file, std::size_t recordSize, std::vector<RIndexForm> indexes,
                 platform::TFileSystem& files);

  std::span<const std::uint8_t> GetBytes(int number) const;
  int Add(std::span<const std::uint8_t> record);
  void Update(int number, std::span<const std::uint8_t> record);
  std::optional<int> Find(std::span<const std::uint8_t> key, std::size_t index) const;
  std::optional<int> FindFrom(std::span<const std::uint8_t> key, std::size_t index) const;

 private:
  struct RIndex {
    RIndexForm Form;
    std::vector<int> Order;  // record numbers
  };

  std::filesystem::path FFile;
  std::size_t FRecordSize;
  platform::TBytes FBytes;   // of the data file
  std::vector<bool> FInUse;  // by record number
  std::vector<RIndex> FIndexes;
};

// Records that are found by their keys, whole in memory: a data file that uses the places of deleted records again, and
// beside it one index file for each order (.I00 to .I99). The indexes follow from the records. So they are made anew
// when a group is read, and written for those who search the files themselves.
//
// Record numbers run from 1; one that names no record throws. A key is given as a record with its key fields set.
template <class TRecord>
class TDataGroup : public TDataGroupFile {
 public:
  // A file that isn't there reads as an empty group. What can't be read throws.
  TDataGroup(std::filesystem::path file, std::vector<RIndexForm> indexes,
             platform::TFileSystem& files = platform::GetDisk())
      : TDataGroupFile(std::move(file), TRecord::Size, std::move(indexes), files) {}

  TRecord GetRecord(int number) const { return ReadRecord<TRecord>(GetBytes(number)); }

  // The record with this key.
  std::optional<int> FindKey(const TRecord& key, std::size_t index = 0) const { return Find(ToBytes(key), index); }
  // The first one whose key isn't less.
  std::optional<int> FindNearest(const TRecord& key, std::size_t index = 0) const {
    return FindFrom(ToBytes(key), index);
  }

  // Gives its number. A key that is taken throws, unless the index allows duplicates.
  int AddRecord(const TRecord& record) { return Add(ToBytes(record)); }

  // The key stays as it is, else this throws. So do bytes that TRecord has no name for.
  void UpdateRecord(int number, const TRecord& record) {
    const auto old = GetBytes(number);
    platform::TBytes bytes(old.begin(), old.end());
    WriteRecord(record, bytes);
    Update(number, bytes);
  }

 private:
  static platform::TBytes ToBytes(const TRecord& record) {
    platform::TBytes bytes(TRecord::Size);
    WriteRecord(record, bytes);
    return bytes;
  }
};

}  // namespace storage
