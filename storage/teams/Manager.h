#pragma once

#include <bitset>
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "storage/files/ObjectId.h"
#include "storage/files/Record.h"

namespace storage {

// How a team uses its computer manager. Some managers allow two further modes, which have no name here.
enum class TManagerMode : std::uint8_t { Manual, Auto };
using TManagerModes = std::bitset<4>;  // bit n stands for mode n

// Decides which modes a manager allows. None: no definition could be read.
enum class TManagerKind : std::uint8_t { None, AutoOnly = 2, ThreeModes, AllModes };

// A manager in his definition file: the 128 bytes after its header.
struct RManagerRecord {
  static constexpr std::size_t Size = 128;

  std::string LastName, FirstName;  // at most 15 characters each
  std::uint16_t DataDisk = 0;       // the one data disk's number; 0: for every one
  std::uint16_t Number = 0;         // the id text as a number; 0: it is none
  TManagerKind Kind = TManagerKind::None;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& manager) {
    codec.Text(0, 16, manager.LastName);
    codec.Text(16, 16, manager.FirstName);
    codec.U16(68, manager.DataDisk);
    codec.U16(70, manager.Number);
    codec.U8(72, manager.Kind);
  }
};

// A computer manager as a team refers to him: one of the definitions in the data folder's "Managers", or in the folder
// there that belongs to one data disk. His rules are beside the definition; the engine reads them.
class TManager {
public:
  static constexpr TObjectId Id = TObjectId::Manager;

  TManager() = default;  // for streams
  TManager(std::string folder, std::string_view idText, std::uint16_t dataDisk);

  const std::string& GetFolder() const { return FFolder; }  // below "Managers"; empty: common to all data disks
  const std::string& GetIdText() const { return FIdText; }  // at most 5 characters, in capitals
  const RManagerRecord& GetDefinition() const { return FDefinition; }
  bool HasDefinition() const { return FDefinition.Kind != TManagerKind::None; }
  std::string GetDisplayName() const;  // Jones, Casey [12]

  // His definition is MGRxxxxx.DCT, his rules are MGRxxxxx.MOB. Throws for a name that leads out of the folder.
  std::filesystem::path GetFile(std::string_view extension) const;

  TManagerModes GetAllowedModes() const;
  TManagerMode GetMode() const { return HasDefinition() ? FMode : TManagerMode::Manual; }
  void SetMode(TManagerMode mode);  // ignores one that isn't allowed

  template <class TStream, class TObject>
  static void Fields(TStream& stream, TObject& manager);

private:
  void ReadDefinition();

  std::string FFolder;
  std::string FIdText;
  std::uint16_t FDataDisk = 0;
  RManagerRecord FDefinition;
  TManagerMode FMode = TManagerMode::Manual;  // as stored, also while the definition can't be read
};

// By folder without regard to case, then by id text.
bool operator<(const TManager& a, const TManager& b);

using TManagerCollection = std::vector<TManager>;

// The managers that a team of this data disk may use, in order. Definitions that can't be read are listed, too.
TManagerCollection CreateManagerCollection(std::string_view diskFolder, std::uint16_t dataDisk);

}  // namespace storage
