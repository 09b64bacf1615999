#include "storage/teams/Manager.h"

#include <algorithm>
#include <charconv>

#include "platform/Files.h"
#include "platform/Installation.h"
#include "platform/Text.h"
#include "storage/files/ObjectStream.h"
#include "storage/teams/ManagerFile.h"

namespace storage {

namespace {

constexpr std::size_t IdLength = 5;

std::filesystem::path GetManagersFolder() {
  return platform::GetDataFolder() / "Managers";
}

// How a manager stands in a stream, after the folder's name.
struct RReference {
  static constexpr std::size_t Size = 10;
  std::uint16_t DataDisk = 0;
  std::string IdText;
  bool InFolder = false;
  TManagerMode Mode = TManagerMode::Manual;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& reference) {
    codec.U16(0, reference.DataDisk);
    codec.ZeroText(2, IdLength + 1, reference.IdText);
    codec.U8(8, reference.InFolder);
    codec.U8(9, reference.Mode);
  }
};

// 1 to 65535, else 0.
std::uint16_t ToNumber(std::string_view text) {
  std::uint16_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

}  // namespace

TManager::TManager(std::string folder, std::string_view idText, std::uint16_t dataDisk)
    : FFolder(std::move(folder)), FIdText(platform::ToUpper(idText.substr(0, IdLength))), FDataDisk(dataDisk) {
  ReadDefinition();
  if (!GetAllowedModes()[0]) FMode = TManagerMode::Auto;
}

std::string TManager::GetDisplayName() const {
  return FDefinition.LastName + ", " + FDefinition.FirstName + " [" + FIdText + "]";
}

std::filesystem::path TManager::GetFile(std::string_view extension) const {
  // Both names may come from a file of somebody else's.
  const std::string name = "MGR" + FIdText + std::string(extension);
  if ((FFolder + name).find_first_of("/\\:") != std::string::npos || FFolder == "." || FFolder == "..") {
    throw platform::EFileError(platform::TFileErrorKind::Denied, name, "A manager can't be stored there.");
  }
  return platform::FindInAnyCase(GetManagersFolder() / FFolder / name);
}

TManagerModes TManager::GetAllowedModes() const {
  switch (FDefinition.Kind) {
    case TManagerKind::AutoOnly: return 0b0010;
    case TManagerKind::ThreeModes: return 0b0111;
    case TManagerKind::AllModes: return 0b1111;
    default: return 0b0001;
  }
}

void TManager::SetMode(TManagerMode mode) {
  const auto number = static_cast<std::size_t>(mode);
  const TManagerModes allowed = GetAllowedModes();
  if (number < allowed.size() && allowed[number]) FMode = mode;
}

void TManager::ReadDefinition() try {
  FDefinition = {};
  const auto bytes = platform::ReadIfPresent(GetFile(".DCT"));
  if (!bytes || bytes->size() < RDefinitionFile::Size) return;
  const auto file = ReadRecord<RDefinitionFile>(*bytes);
  RManagerRecord definition = file.Definition;
  const bool fits = definition.DataDisk == 0 || definition.DataDisk == FDataDisk;
  if (file.Format != RDefinitionFile::FormatMark || file.RecordSize != RManagerRecord::Size || !fits) return;
  if (definition.Kind < TManagerKind::AutoOnly || definition.Kind > TManagerKind::AllModes) return;
  definition.Number = ToNumber(FIdText);
  if (definition.Number == 0) definition.Kind = std::min(definition.Kind, TManagerKind::ThreeModes);
  FDefinition = definition;
} catch (const platform::EFileError&) {
  // A team whose manager can't be read is managed by its user.
}

template <class TStream, class TObject>
void TManager::Fields(TStream& stream, TObject& manager) {
  std::string subPath = manager.FFolder.empty() ? "" : manager.FFolder + "\\";
  RReference reference{manager.FDataDisk, manager.FIdText, !subPath.empty(), manager.FMode};
  stream.Text(subPath);
  stream.Record(reference);
  if constexpr (TStream::IsReading) {
    if (subPath.ends_with('\\')) subPath.pop_back();
    manager.FFolder = subPath;
    manager.FIdText = reference.IdText;
    manager.FDataDisk = reference.DataDisk;
    manager.FMode = reference.Mode;
    manager.ReadDefinition();
  }
}
template void TManager::Fields(TObjReader&, TManager&);
template void TManager::Fields(TObjWriter&, const TManager&);

bool operator<(const TManager& a, const TManager& b) {
  const std::string first = platform::ToUpper(a.GetFolder()), second = platform::ToUpper(b.GetFolder());
  return first != second ? first < second : a.GetIdText() < b.GetIdText();
}

TManagerCollection CreateManagerCollection(std::string_view diskFolder, std::uint16_t dataDisk) {
  TManagerCollection managers;
  for (const std::string& folder : {std::string(diskFolder), std::string()}) {
    for (const std::string& file : platform::FindFiles(GetManagersFolder() / folder, "MGR*.DCT")) {
      const std::string idText = std::filesystem::path(file).stem().string().substr(3);
      managers.emplace_back(folder, idText, dataDisk);
    }
  }
  std::ranges::stable_sort(managers, std::less<>());
  return managers;
}

}  // namespace storage
