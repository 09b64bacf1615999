#pragma once

#include <filesystem>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Files.h"
#include "storage/files/Ids.h"

namespace storage {
class TOrganization;
}  // namespace storage

// Backups, and the files that the people in a league send each other, are containers: one entry after the other, each a
// header and a zlib stream. They come from other people, so nothing in them is trusted.
namespace season {

enum class TTransferKind { Backup, Commissioner, Franchise };

// Why a file is refused, or wasn't written. The message is for the user: the text, then the file and the reason.
class ETransferError : public std::runtime_error {
public:
  static constexpr std::string_view FileError = "Processing Stopped, File Error.";

  // Without a caption its box has the file's path as one.
  ETransferError(const std::filesystem::path& file, std::string_view reason, std::string_view text = FileError,
                 std::string_view caption = {});

  const std::string& GetCaption() const { return FCaption; }

private:
  std::string FCaption;
};

[[noreturn]] void RefuseOtherKind(const std::filesystem::path& file, TTransferKind wanted);
[[noreturn]] void RefuseOtherOrganization(const std::filesystem::path& file, TTransferKind kind,
                                          std::string_view reason);

enum class TEntryType : std::uint8_t { OrganizationFile = 2, DataDiskFile, HeaderRecord, TeamFile, TeamSettings };

// The header before an entry's stream: 47 bytes.
struct REntryHeader {
  static constexpr std::size_t Size = 47;
  static constexpr std::size_t DiskField = 9, StemField = 9, ExtensionField = 5;

  std::uint8_t Signature = 11, Letter = '0';
  std::uint16_t League = 0;
  std::uint16_t Number = 0;  // from 1
  std::string Disk;
  std::uint16_t DiskNumber = 0;
  std::int16_t Organization = 0;
  std::int32_t DataSize = 0, CompressedSize = 0;
  std::uint32_t Checksum = 0;
  std::uint8_t Kind = 0;  // 0: a backup or a commissioner file; 1: a franchise file
  TEntryType Type = TEntryType::OrganizationFile;
  std::string Stem, Extension;  // the latter with its dot

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& header) {
    codec.U8(0, header.Signature);
    codec.U8(1, header.Letter);
    codec.U16(2, header.League);
    codec.U16(4, header.Number);
    codec.ZeroText(6, DiskField, header.Disk);
    codec.U16(15, header.DiskNumber);
    codec.I16(17, header.Organization);
    codec.I32(19, header.DataSize);
    codec.I32(23, header.CompressedSize);
    codec.U32(27, header.Checksum);
    codec.U8(31, header.Kind);
    codec.U8(32, header.Type);
    codec.ZeroText(33, StemField, header.Stem);
    codec.ZeroText(42, ExtensionField, header.Extension);
  }
};

struct RContainerEntry {
  storage::TOrganizationId Organization = storage::TOrganizationId::None;
  TEntryType Type = TEntryType::OrganizationFile;
  std::string Name;  // without a folder; in capitals when it was read
  platform::TBytes Content;
};

// A container, whole in memory.
struct tCompressedFile {
  TTransferKind Kind = TTransferKind::Backup;
  std::string Disk;
  std::uint16_t DiskNumber = 0;  // in its maker's home; it means nothing elsewhere
  std::vector<RContainerEntry> Entries;
  std::uint16_t League = 0;  // a franchise file's GetLeagueMark; older ones have none

  // Reads it from a file. Throws an ETransferError unless all headers, names, sizes and checksums are right.
  static tCompressedFile CreateRead(const std::filesystem::path& file, TTransferKind kind);

  // Adds a file under its own name. False: there is no such file. One that can't be read throws.
  bool CrushFile(storage::TOrganizationId organization, TEntryType type, const std::filesystem::path& file);

  const RContainerEntry* Find(storage::TOrganizationId organization, TEntryType type, std::string_view name) const;
};

// Tells leagues apart by their names: many have the same number, on disks of the same name. It is never 0.
std::uint16_t GetLeagueMark(const storage::TOrganization& organization);

platform::TBytes EncodeContainer(const tCompressedFile& container);

// The file gets its name once it was written and read back: one with that name is old or new, never half.
void WriteContainer(const std::filesystem::path& file, const tCompressedFile& container);

}  // namespace season
