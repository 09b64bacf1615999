#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "editor/leagues/Model.h"
#include "editor/scouts/UserGM.h"
#include "editor/scouts/UserScout.h"
#include "storage/disks/DataDisks.h"
#include "storage/files/Failures.h"
#include "storage/files/WholeFile.h"

namespace editor {

inline constexpr std::string_view DefaultProfileName = "DEFAULT";
inline constexpr int DefaultProfileNumber = 0;
bool IsDefaultProfile(std::string_view name);  // in any letter case

// All scouts, or all general managers, in the order of their names. "DEFAULT" is always there, and no number
// is given twice. Pointers into the list last until it changes: keep numbers.
template <class TProfile>
class TProfileList {
public:
  using TSettings = decltype(TProfile::Settings);

  // Reads its file. One that can't be read is kept in `failures`, and the list holds only "DEFAULT".
  TProfileList(std::filesystem::path dataFolder, storage::TFailures& failures);

  const std::vector<TProfile>& GetAll() const { return FProfiles.GetSymbols(); }
  const TProfile* Find(int number) const;
  const TProfile* Find(std::string_view name) const { return FProfiles.FindSymbol(name); }

  // Adds a profile, or changes the one of that name, and returns its number. Both throw while the file is unreadable.
  int Store(const std::string& name, const TSettings& settings);
  void Remove(int number);  // never "DEFAULT"

  // Adds its files to a save if it has changed. Committed: that save has gone through.
  void Save(platform::TSave& save);
  void Committed();
  bool IsModified() const { return FIsModified; }

private:
  void Read();
  void CheckReadable() const;

  std::filesystem::path FFolder;
  storage::TSymbolCollection<TProfile> FProfiles;
  int FNextNumber = 1;
  storage::TStoredBytes FStored;
  bool FIsModified = false;
  std::string FDamage;  // why the file couldn't be read
};

// The scouts and general managers of an installation. Each kind is read when it is first asked for. The disks have the
// teams that may use them.
class TProfiles {
public:
  explicit TProfiles(std::filesystem::path dataFolder, const storage::TDataDiskCollection* disks = nullptr)
      : FFolder(std::move(dataFolder)), FDisks(disks) {}

  TProfileList<tUserScout>& GetScoutProfiles() const;
  TProfileList<tUserGM>& GetGMProfiles() const;
  const std::filesystem::path& GetFolder() const { return FFolder; }

  // A team without a scout, or whose scout was deleted, has "DEFAULT". One without a GM is drafted by hand. So is one
  // that came from another installation, where somebody else had the number.
  const tUserScout& GetScout(int number) const;
  const tUserScout& GetScout(const TTeam& team) const;
  const tUserGM* FindGM(const TTeam& team) const;

  int CountTeams(const tUserScout& scout) const;  // that use him
  int CountTeams(const tUserGM& manager) const;

  void SaveProfiles();  // what has changed, in one step; throws
  std::vector<std::string> TakeFailures() { return FFailures.TakeUntold(); }

private:
  int CountTeams(const std::function<bool(const TTeam&)>& uses) const;

  std::filesystem::path FFolder;
  const storage::TDataDiskCollection* FDisks;
  mutable storage::TFailures FFailures;
  mutable std::optional<TProfileList<tUserScout>> FScouts;
  mutable std::optional<TProfileList<tUserGM>> FGMs;
};

// They mark the team only when that is a change.
void AssignScout(TTeam& team, const tUserScout& scout);
void AssignGM(TTeam& team, const tUserGM* manager);  // none: it is drafted by hand

// One profile in a file of its own, to give to somebody else.
template <class TProfile>
void ExportProfile(const std::filesystem::path& file, const TProfile& profile);
template <class TProfile>
TProfile ImportProfile(const std::filesystem::path& file);  // throws for a file that holds anything else

}  // namespace editor
