#include "editor/scouts/Profiles.h"

#include <algorithm>
#include <limits>
#include <set>
#include <stdexcept>
#include <type_traits>

#include "platform/DataLock.h"
#include "platform/Text.h"
#include "storage/files/Fingerprint.h"

namespace editor {
namespace {

template <class TProfile>
constexpr bool IsScout = std::is_same_v<TProfile, tUserScout>;

template <class TProfile>
constexpr const char* ProfilesFile = IsScout<TProfile> ? "DRSCOUT.DAT" : "DRAUTOGM.DAT";
constexpr const char* NextScoutFile = "DRSCOUT.INX";

constexpr std::size_t LongestProfileName = 255;

bool IsProfileName(std::string_view name) {
  return name.size() <= LongestProfileName && name.find_first_not_of(' ') != std::string_view::npos &&
         std::ranges::none_of(name, [](unsigned char letter) { return letter < ' '; });
}

template <class TObject>
platform::TBytes ToStream(const TObject& object) {
  storage::TObjWriter writer;
  writer.Object(object);
  return writer.TakeBytes();
}

// The numbers of the scouts that exist are known without this file, so its loss isn't worth a message.
int ReadNextScoutNumber(const std::filesystem::path& file) {
  std::int16_t number = 0;
  try {
    const platform::TBytes bytes = platform::GetDisk().Read(file);
    storage::TObjReader(bytes, file).I16(number);
  } catch (const platform::EFileError&) {
    return 0;
  }
  return number;
}

// His number, counted from 1, and a checksum of his name.
template <class TProfile>
std::uint32_t GetMark(const TProfile& profile) {
  const std::string name = platform::ToUpper(profile.Name);
  const std::uint32_t sum = storage::GetFingerprint({reinterpret_cast<const std::uint8_t*>(name.data()), name.size()});
  return static_cast<std::uint32_t>(profile.Number + 1) << 16 | ((sum >> 16 ^ sum) & 0xFFFF);
}

// A mark of another number is older than the number: a build that knows no marks has given it.
template <class TProfile>
bool IsMeant(std::uint32_t mark, const TProfile& profile) {
  const std::uint32_t own = GetMark(profile);
  return mark == own || mark >> 16 != own >> 16;
}

}  // namespace

bool IsDefaultProfile(std::string_view name) {
  return storage::CompareNames(name, DefaultProfileName) == 0;
}

template <class TProfile>
TProfileList<TProfile>::TProfileList(std::filesystem::path dataFolder, storage::TFailures& failures)
    : FFolder(std::move(dataFolder)) {
  TProfile standard;
  standard.Name = DefaultProfileName;
  FProfiles.AddSymbolWithValue(standard, DefaultProfileNumber);
  try {
    Read();
  } catch (const platform::EFileError& error) {
    failures.Keep(error);
    FDamage = error.what();
  }
}

template <class TProfile>
void TProfileList<TProfile>::Read() {
  const platform::TDataLock lock;
  const std::filesystem::path file = FFolder / ProfilesFile<TProfile>;
  std::optional<platform::TBytes> bytes = platform::ReadIfPresent(file);
  if (!bytes) return;

  storage::TObjReader reader(*bytes, file);
  storage::TSymbolCollection<TProfile> profiles;
  reader.Object(profiles);
  std::set<int> numbers;
  for (const TProfile& profile : profiles.GetSymbols()) {
    const bool isUnique = numbers.insert(profile.Number).second && profiles.FindSymbol(profile.Name) == &profile;
    if (!isUnique || profile.Number < 0 || !IsProfileName(profile.Name)) reader.Refuse("A profile is damaged.");
  }
  if (!numbers.contains(DefaultProfileNumber)) reader.Refuse("The profile DEFAULT is missing.");

  FProfiles = std::move(profiles);
  FStored.Set(std::move(bytes));
  if constexpr (IsScout<TProfile>) {
    FNextNumber = ReadNextScoutNumber(FFolder / NextScoutFile);
  } else {
    FNextNumber = Find(DefaultProfileNumber)->NextNumber;
  }
  FNextNumber = std::max(FNextNumber, *numbers.rbegin() + 1);
}

template <class TProfile>
const TProfile* TProfileList<TProfile>::Find(int number) const {
  const auto found = std::ranges::find(GetAll(), number, &TProfile::Number);
  return found == GetAll().end() ? nullptr : &*found;
}

template <class TProfile>
void TProfileList<TProfile>::CheckReadable() const {
  if (FDamage.empty()) return;
  throw std::runtime_error(
      "Nothing can be saved until this file is restored or removed, and the program is started "
      "again:\n" +
      FDamage);
}

template <class TProfile>
int TProfileList<TProfile>::Store(const std::string& name, const TSettings& settings) {
  CheckReadable();
  if (!Find(name)) {
    if (FNextNumber >= std::numeric_limits<std::int16_t>::max()) throw std::runtime_error("All numbers are taken.");
    TProfile added;
    added.Name = name;
    FProfiles.AddSymbolWithValue(added, FNextNumber++);
  }
  TProfile& profile = *FProfiles.FindSymbol(name);
  profile.Settings = settings;
  profile.Settings.BringIntoRange();
  FIsModified = true;
  return profile.Number;
}

template <class TProfile>
void TProfileList<TProfile>::Remove(int number) {
  CheckReadable();
  if (number == DefaultProfileNumber || !Find(number)) return;
  FProfiles.RemoveSymbol(Find(number)->Name);
  FIsModified = true;
}

template <class TProfile>
void TProfileList<TProfile>::Save(platform::TSave& save) {
  if (!FIsModified) return;
  const auto next = static_cast<std::int16_t>(std::min<int>(FNextNumber, std::numeric_limits<std::int16_t>::max()));
  if constexpr (IsScout<TProfile>) {
    storage::TObjWriter writer;
    writer.I16(next);
    save.Write(FFolder / NextScoutFile, writer.TakeBytes());
  } else {
    FProfiles.GetByValue(DefaultProfileNumber)->NextNumber = next;
  }
  FStored.Save(save, FFolder / ProfilesFile<TProfile>, ToStream(FProfiles));
}

template <class TProfile>
void TProfileList<TProfile>::Committed() {
  FStored.Committed();
  FIsModified = false;
}

TProfileList<tUserScout>& TProfiles::GetScoutProfiles() const {
  return FScouts ? *FScouts : FScouts.emplace(FFolder, FFailures);
}

TProfileList<tUserGM>& TProfiles::GetGMProfiles() const {
  return FGMs ? *FGMs : FGMs.emplace(FFolder, FFailures);
}

const tUserScout& TProfiles::GetScout(int number) const {
  const tUserScout* scout = GetScoutProfiles().Find(number);
  return scout ? *scout : *GetScoutProfiles().Find(DefaultProfileNumber);
}

const tUserScout& TProfiles::GetScout(const TTeam& team) const {
  const tUserScout& scout = GetScout(team.GetRecord().Scout);
  return IsMeant(team.GetRecord().ScoutMark, scout) ? scout : GetScout(DefaultProfileNumber);
}

const tUserGM* TProfiles::FindGM(const TTeam& team) const {
  const int stored = team.GetRecord().GeneralManager;
  const tUserGM* manager = stored > 0 ? GetGMProfiles().Find(stored - 1) : nullptr;
  return manager && IsMeant(team.GetRecord().ManagerMark, *manager) ? manager : nullptr;
}

int TProfiles::CountTeams(const tUserScout& scout) const {
  return CountTeams([&](const TTeam& team) { return &GetScout(team) == &scout; });
}

int TProfiles::CountTeams(const tUserGM& manager) const {
  return CountTeams([&](const TTeam& team) { return FindGM(team) == &manager; });
}

int TProfiles::CountTeams(const std::function<bool(const TTeam&)>& uses) const {
  int count = 0;
  if (!FDisks) return count;
  for (const auto& disk : FDisks->GetDataDiskList()) {
    for (const auto& organization : disk->GetOrganizations()) {
      for (const auto& team : organization->GetTeams()) count += uses(*team);
    }
  }
  return count;
}

void TProfiles::SaveProfiles() {
  if (!(FScouts && FScouts->IsModified()) && !(FGMs && FGMs->IsModified())) return;
  const platform::TDataLock lock;
  platform::TSave save(FFolder);
  if (FScouts) FScouts->Save(save);
  if (FGMs) FGMs->Save(save);
  save.Commit();
  if (FScouts) FScouts->Committed();
  if (FGMs) FGMs->Committed();
}

void AssignScout(TTeam& team, const tUserScout& scout) {
  storage::RComponentRecord record = team.GetRecord();
  if (record.Scout == scout.Number && IsMeant(record.ScoutMark, scout)) return;
  record.Scout = scout.Number;
  record.ScoutMark = GetMark(scout);
  team.SetRecord(record);
}

void AssignGM(TTeam& team, const tUserGM* manager) {
  storage::RComponentRecord record = team.GetRecord();
  const int stored = manager ? manager->Number + 1 : 0;
  if (record.GeneralManager == stored && (!manager || IsMeant(record.ManagerMark, *manager))) return;
  record.GeneralManager = stored;
  record.ManagerMark = manager ? GetMark(*manager) : 0;
  team.SetRecord(record);
}

template <class TProfile>
void ExportProfile(const std::filesystem::path& file, const TProfile& profile) {
  platform::SaveFile(file, ToStream(profile));
}

template <class TProfile>
TProfile ImportProfile(const std::filesystem::path& file) {
  const platform::TBytes bytes = platform::GetDisk().Read(file);
  storage::TObjReader reader(bytes, file);
  TProfile profile;
  reader.Object(profile);
  if (!IsProfileName(profile.Name)) reader.Refuse("The profile has no valid name.");
  return profile;
}

template class TProfileList<tUserScout>;
template class TProfileList<tUserGM>;
template void ExportProfile(const std::filesystem::path&, const tUserScout&);
template void ExportProfile(const std::filesystem::path&, const tUserGM&);
template tUserScout ImportProfile(const std::filesystem::path&);
template tUserGM ImportProfile(const std::filesystem::path&);

}  // namespace editor
