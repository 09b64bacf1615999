#include "storage/teams/DataDisk.h"

#include <algorithm>
#include <set>
#include <stdexcept>
#include <utility>

#include "platform/DataLock.h"
#include "storage/files/Texts.h"
#include "storage/teams/Organization.h"
#include "storage/teams/PlayerFiles.h"

namespace fs = std::filesystem;

namespace storage {

namespace {

// The number in an organization's folder name, whatever ending that has; 0: it is another folder.
int GetOrganizationNumber(std::string_view folder) {
  const int number = ParseInt(FileBaseName(folder).substr(3)).value_or(0);
  return number >= 1 && number <= 65534 ? number : 0;
}

// A card keeps its origin when it is copied to another disk.
void InitOrigin(RPlayerRecord& record, int disk, TPlayerId id) {
  if (std::exchange(record.HasOrigin, true)) return;
  record.OriginDisk = static_cast<std::uint16_t>(disk);
  record.OriginPlayer = id;
  record.Age = 0;
  record.Reserved = {};
}

}  // namespace

TDataDisk::TDataDisk(fs::path dataFolder, std::string name)
    : FDataFolder(std::move(dataFolder)), FName(std::move(name)) {
  if (FName.empty() || FName.find_first_of("./\\") != std::string::npos) {
    throw std::invalid_argument("\"" + FName + "\" can't be the name of a data disk.");
  }
}

TDataDisk::~TDataDisk() = default;

fs::path TDataDisk::GetFolder() const {
  return FDataFolder / (FName + ".WDD");
}

void TDataDisk::SetProfile(int number, std::string_view description) {
  FNumber = number;
  FDescription = description;
}

const std::vector<std::unique_ptr<TPlayer>>& TDataDisk::GetPlayers() const {
  if (!FPlayersLoaded) LoadPlayers();
  return FPlayers;
}

void TDataDisk::LoadPlayers() const {
  platform::TDataLock lock;
  const fs::path folder = platform::FindInAnyCase(GetFolder());
  std::vector<std::unique_ptr<TPlayer>> players;
  if (platform::GetDisk().Exists(folder)) {
    const TPlayerFiles files(TPlayerFiles::GetNames(folder));
    for (std::size_t number = 0; number < files.GetCount(); ++number) {
      players.push_back(MakePlayer(TPlayerId(number + 1), files.GetCard(number), files.ReadSeasonStats(number)));
    }
    FHadFolder = true;
  }
  FPlayers = std::move(players);
  FStoredPlayers = FPlayers.size();
  FPlayersLoaded = true;
}

std::unique_ptr<TPlayer> TDataDisk::MakePlayer(TPlayerId id, RPlayerRecord record,
                                               std::shared_ptr<const TSeasonStats> season) const {
  InitOrigin(record, FNumber, id);
  return std::make_unique<TPlayer>(id, std::move(record), std::move(season));
}

const TPlayer* TDataDisk::GetPlayerById(TPlayerId id) const {
  const auto number = static_cast<std::size_t>(ToInt(id));
  return number >= 1 && number <= GetPlayers().size() ? FPlayers[number - 1].get() : nullptr;
}

TPlayer* TDataDisk::EditPlayer(TPlayerId id) {
  if (!GetPlayerById(id)) return nullptr;
  MarkModified();
  FChangedPlayers.try_emplace(id, *GetPlayerById(id));
  return FPlayers[static_cast<std::size_t>(ToInt(id) - 1)].get();
}

bool TDataDisk::IsFull() const {
  return GetPlayers().size() >= PlayerLimit;
}

const TPlayer* TDataDisk::FindSamePlayer(const RPlayerRecord& record) const {
  if (!record.HasOrigin) return nullptr;
  const auto isSame = [&record](const auto& player) {
    const RPlayerRecord& own = player->GetRecord();
    return own.OriginDisk == record.OriginDisk && own.OriginPlayer == record.OriginPlayer;
  };
  const auto found = std::ranges::find_if(GetPlayers(), isSame);
  return found == FPlayers.end() ? nullptr : found->get();
}

TPlayer* TDataDisk::AddPlayer(const RPlayerRecord& record, std::shared_ptr<const TSeasonStats> season) {
  if (IsFull() || FindSamePlayer(record)) return nullptr;
  MarkModified();
  const TPlayerId id{static_cast<std::uint16_t>(FPlayers.size() + 1)};
  FPlayers.push_back(MakePlayer(id, record, std::move(season)));
  return EditPlayer(id);
}

TSymbolCollection<TSavePlayerSort>& TDataDisk::LoadPlayerSorts() const {
  const auto read = [](const platform::TBytes& bytes, const fs::path& file) {
    TSymbolCollection<TSavePlayerSort> sorts;
    TObjReader(bytes, file).Object(sorts);
    return sorts;
  };
  return FPlayerSorts.Load([this] { return GetFolder() / "PLYRSORT.DAT"; }, read);
}

TSymbolCollection<TSavePlayerSort>& TDataDisk::EditPlayerSorts() {
  TSymbolCollection<TSavePlayerSort>& sorts = LoadPlayerSorts();
  MarkModified();
  return sorts;
}

const std::vector<std::unique_ptr<TOrganization>>& TDataDisk::GetOrganizations() const {
  if (!FOrganizationsLoaded) LoadOrganizations();
  return FOrganizations;
}

void TDataDisk::LoadOrganizations() const {
  platform::TDataLock lock;
  std::set<int> numbers;
  for (const std::string& folder : platform::FindFiles(GetFolder(), "ORG*"))
    numbers.insert(GetOrganizationNumber(folder));
  numbers.erase(0);
  std::vector<std::unique_ptr<TOrganization>> organizations;
  for (const int number : numbers) {
    try {
      auto organization = TOrganization::LoadStructure(const_cast<TDataDisk&>(*this), TOrganizationId(number));
      if (organization) organizations.push_back(std::move(organization));
    } catch (const platform::EFileError& error) {
      FUnreadable.insert_or_assign(TOrganizationId(number), error);
      FFailures.Keep(error);
    }
  }
  if (!numbers.empty()) FHadFolder = true;
  FOrganizations = std::move(organizations);
  FLastOrganization = numbers.empty() ? 0 : *numbers.rbegin();
  FOrganizationsLoaded = true;
}

TOrganization* TDataDisk::FindOrganization(TOrganizationId id) const {
  const auto found = std::ranges::find(GetOrganizations(), id, [](const auto& o) { return o->GetOrganizationId(); });
  return found == FOrganizations.end() ? nullptr : found->get();
}

void TDataDisk::CheckOrganization(TOrganizationId id) const {
  GetOrganizations();
  if (const auto failure = FUnreadable.find(id); failure != FUnreadable.end()) throw failure->second;
}

TOrganization& TDataDisk::CreateOrganization(std::string_view name, std::string_view abbreviation) {
  GetOrganizations();
  MarkModified();
  RComponentRecord record{.Id = TComponentId::Organization, .Sequence = 1, .Kind = TComponentKind::Organization};
  record.Name = name;
  record.Abbreviation = abbreviation.empty() ? Abbreviate(name) : abbreviation;
  const TOrganizationId id{static_cast<std::uint16_t>(++FLastOrganization)};
  FOrganizations.push_back(std::make_unique<TOrganization>(*this, id, std::move(record)));
  FOrganizations.back()->MarkModified();
  return *FOrganizations.back();
}

void TDataDisk::RemoveOrganization(TOrganization& organization) {
  MarkModified();
  organization.ClearAffiliation();
  if (!organization.IsNew()) FDeletedFolders.push_back(organization.GetFolder());
  std::erase_if(FOrganizations, [&](const auto& other) { return other.get() == &organization; });
}

void TDataDisk::Close() {
  FPlayersLoaded = FOrganizationsLoaded = FModified = FHadFolder = false;
  FUnsavedLosses.clear();
  FPlayers.clear();
  FChangedPlayers.clear();
  FPlayerSorts = {};
  FOrganizations.clear();
  FUnreadable.clear();
  FDeletedFolders.clear();
}

void TDataDisk::MarkModified() {
  if (!FWritable) throw std::runtime_error("Data Disk cannot be modified.");
  FModified = true;
}

}  // namespace storage
