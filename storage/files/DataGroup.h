#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "platform/Files.h"
#include "storage/files/AllocatedFile.h"
#include "storage/files/FolderFiles.h"
#include "storage/files/IndexFile.h"
#include "storage/files/Record.h"

namespace storage {

// What all data groups have in common; use TDataGroup.
class TDataGroupFile {
public:
  // The numbers of all records, in the order of an index.
  const std::vector<int>& GetOrder(std::size_t index = 0) const { return FIndexes.at(index).Order; }

  // The next record in the order of an index; none after the last.
  std::optional<int> FindNext(int number, std::size_t index = 0) const;

  // The next record that is added gets its number.
  void DeleteRecord(int number);

  // Adds the data file and its index files to a save.
  void Save(platform::TSave& save) const;
  // The same, but keeps records that another program has changed since they were read. If both have changed the same
  // one, that is a conflict.
  void SaveChanges(platform::TSave& save) const;
  void Saved();  // call it after the save: from now on, changes are new ones

protected:
  using TRecordBytes = std::span<const std::uint8_t>;

  using TReadFile = std::function<std::optional<platform::TBytes>(const std::filesystem::path&)>;

  TDataGroupFile(std::optional<platform::TBytes> content, std::filesystem::path file, std::size_t recordSize,
                 std::vector<RIndexForm> forms);
  TDataGroupFile(const TReadFile& read, const std::filesystem::path& file, std::size_t recordSize,
                 std::vector<RIndexForm> forms, bool isNeeded = false);

  TRecordBytes GetBytes(int number) const { return FData.APIReadRecord(number); }
  int Add(TRecordBytes record);
  void Update(int number, TRecordBytes record);
  std::optional<int> Find(TRecordBytes key, std::size_t index) const;
  std::optional<int> FindFrom(TRecordBytes key, std::size_t index) const;

private:
  struct RIndex {
    RIndexForm Form;
    std::vector<int> Order;
  };
  using TPlace = std::vector<int>::const_iterator;

  TPlace IndexSearch(const RIndex& index, TRecordBytes key, int number) const;
  void CheckLength(const TReadFile& read) const;
  std::vector<RIndexForm> GetForms() const;
  std::optional<platform::TBytes> FindBytes(TRecordBytes key) const;
  void TakeChanges(const TDataGroupFile& before, const TDataGroupFile& changed);

  std::filesystem::path FFile;
  std::size_t FRecordSize;
  std::shared_ptr<const std::optional<platform::TBytes>> FRead;  // the data file as it was read or last saved
  RDataFile FData;
  std::vector<RIndex> FIndexes;
};

// Records that are found by their keys, held in memory. On the disk they are a data file and an index file for each
// order (.I00 to .I99). The index files are written for programs that search them directly. When a group is read, its
// indexes are rebuilt from the records. An intact index file is only used to notice that the data file was cut off:
// then it names records beyond the end.
//
// Record numbers start at 1; one without a record throws. A key is given as a record with its key fields set.
template <class TRecord>
class TDataGroup : public TDataGroupFile {
public:
  // A missing file gives an empty group. An unreadable file throws.
  TDataGroup(std::filesystem::path file, std::vector<RIndexForm> indexes,
             platform::TFileSystem& files = platform::GetDisk())
      : TDataGroupFile([&files](const std::filesystem::path& path) { return platform::ReadIfPresent(path, files); },
                       file, TRecord::Size, std::move(indexes)) {}

  // The same as the next save will leave it. The caller holds the lock. If the file is needed, it also throws when only
  // the file is missing, and its index still names records: then it isn't a new one.
  TDataGroup(const TFolderFiles& folder, std::string_view file, std::vector<RIndexForm> indexes, bool isNeeded)
      : TDataGroupFile([&folder](const std::filesystem::path& path) { return folder.Peek(path.filename().string()); },
                       folder.GetPath(file), TRecord::Size, std::move(indexes), isNeeded) {}

  // The same from content that was read elsewhere.
  TDataGroup(std::optional<platform::TBytes> content, std::filesystem::path file, std::vector<RIndexForm> indexes)
      : TDataGroupFile(std::move(content), std::move(file), TRecord::Size, std::move(indexes)) {}

  TRecord GetRecord(int number) const { return ReadRecord<TRecord>(GetBytes(number)); }

  // The record with this key.
  std::optional<int> FindKey(const TRecord& key, std::size_t index = 0) const {
    return Find(ToRecordBytes(key), index);
  }
  // The first one whose key isn't less.
  std::optional<int> FindNearest(const TRecord& key, std::size_t index = 0) const {
    return FindFrom(ToRecordBytes(key), index);
  }

  // Returns its number. A key that exists already throws, unless the index allows duplicates.
  int AddRecord(const TRecord& record) { return Add(ToRecordBytes(record)); }

  // Throws if its key has changed. Bytes that have no field in TRecord are preserved.
  void UpdateRecord(int number, const TRecord& record) {
    const auto old = GetBytes(number);
    platform::TBytes bytes(old.begin(), old.end());
    WriteRecord(record, bytes);
    Update(number, bytes);
  }
};

}  // namespace storage
