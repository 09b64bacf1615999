#include "migration/copying/Migration.h"

#include <cerrno>
#include <set>
#include <stdexcept>
#include <utility>

#include "migration/copying/DiskCopy.h"
#include "migration/copying/OldFiles.h"
#include "platform/DataLock.h"
#include "platform/Installation.h"
#include "platform/Text.h"
#include "storage/files/Texts.h"

namespace fs = std::filesystem;

namespace migration {

namespace {

constexpr struct {
  std::string_view Section, Keys;
} CopiedSettings[] = {
    {"Draft",
     "Font,PrintFont,VoslinBatting,VoslinSlugging,VoslinDisplay,VoslinHand,SaveOnExit,CopyPlayerExt,DisplayBackDropAs,"
     "RunMaximized"},
    {"HALVENOR", "Font,PrintFont,SmallFont,ViewingMode,HLCutoffs,HighLights,NewBoxscore,RunMaximized"},
    {"BASEBALL",
     "PrintFont,Voice,LevelCrowd,LevelAnnouncer,LevelStadium,Music,BroadcastLevel,AnnouncersTeam,SignalPReady,"
     "SignalBaseAdv,SignalLUDialog,ConfirmPBats,ConfirmIW,ConfirmSACWith2Outs,ConfirmManagerDefault,ConfirmExit,"
     "Animation,OutcomeText,ShowSBLineups,ShowButtons,ShowStats,DefaultNumberGames,PauseBetweenGames,SaveStats,"
     "PrintBoxscore,PrintScript,NoAutoDecisions,SkillLevel,DHAllowed,IWWithBasesFull,SACWith2Outs,ExitDuringGame,"
     "NoBuntForHit,NoINForO1O2O12,BuntForHit,INForO1O2O12,BallparkEffects,ToFileBoxscore,ToFileScript,RunMaximized"},
    {"COMMON", "Birthday,LastName,FirstName"},
    {"BASEBALL RADIO", "Font,SmallFont"},
    {"QUORANT", "Font,PrintFont,DisplayBackDropAs,ReportDisplay,RunMaximized,SaveOnExit"},
};

constexpr char BackdropKey[] = "MDIBackDrop";

// Files that arrive together in one folder of the installation, or not at all. They keep their names and times.
void SaveCopies(const fs::path& destination, std::string_view folder, const std::vector<fs::path>& files) {
  platform::TSave save(destination);
  for (const fs::path& file : files) save.Write(destination / folder / file.filename(), ReadOldFile(file));
  const platform::TDataLock lock;
  save.Commit();
  for (const fs::path& file : files) {
    std::error_code ignored;  // the copy stands
    const fs::path copy = platform::FindInAnyCase(destination / folder / file.filename());
    fs::last_write_time(copy, fs::last_write_time(file, ignored), ignored);
  }
}

// Day and night share them: those of FL-DGENR.INI and FL-NGENR.INI are in FE-GENR.INI.
std::string GetFieldEffectsName(const ROffer& park) {
  constexpr std::string_view Prefix = "FL-D", Rest = "GENR.INI";
  return "FE-" + platform::ToUpper(park.File.substr(Prefix.size(), Rest.size()));
}

}  // namespace

TMigration::TMigration(const TOldInstallation& source, TMigrationWatcher& watcher)
    : FSource(source), FWatcher(watcher), FDestination(platform::GetDataFolder()) {}

std::vector<RNotCopied> TMigration::Copy(const RChoice& choice) {
  CopyDisks(choice.Disks);

  FWatcher.ShowStep("Copying Managers");
  for (const ROffer& manager : choice.Managers) {
    Try("Manager copy failed for " + manager.Text, [&] { CopyManager(manager); });
  }

  FWatcher.ShowStep("Copying Ballparks");
  std::set<std::string> effects;
  for (const ROffer& park : choice.Ballparks) {
    Try("Ballpark copy failed for " + park.Text, [&] {
      CopyBallpark(park);
      effects.insert(GetFieldEffectsName(park));
    });
  }
  for (const std::string& name : effects) {
    Try("Field effects " + name, [&] {
      if (const auto file = FindEntry(FSource.GetFolder(), name)) CopyFieldEffects(*file);
    });
  }

  if (choice.CopiesSettings && FSource.GetSettings()) {
    Try("Settings", [&] { CopySettings(); });
    for (const std::string_view section : {"QUORANT", "DRAFT"}) {
      const std::string path = FSource.GetSettings()->GetValue(section, BackdropKey);
      if (!path.empty()) Try("Backdrop " + platform::ToUtf8(path), [&] { CopyBackdrop(section, path); });
    }
  }
  return std::exchange(FNotCopied, {});
}

void TMigration::Try(const std::string& what, const std::function<void()>& copy) try {
  FWatcher.ShowProgress(0);
  if (!fs::is_directory(FDestination)) throw std::runtime_error("The destination folder does not exist.");
  copy();
} catch (const std::exception& error) {
  FNotCopied.push_back({what, error.what()});
}

void TMigration::CopyDisks(const std::vector<ROffer>& disks) {
  FIsCancelled = false;
  for (const ROffer& disk : disks) {
    const std::string what = "Data disk " + disk.Text;
    if (!FIsCancelled) Try(what, [&] { CopyDisk(disk); });
    if (FIsCancelled) FNotCopied.push_back({what, "Copying cancelled"});
  }
}

void TMigration::CopyDisk(const ROffer& disk) {
  storage::TGenericProfile settings = GetSettings();
  const auto line = FSource.GetSettings() ? FSource.GetSettings()->FindDisk(disk.File) : std::nullopt;
  if (FSource.IsIn(FDestination)) return InstallFolder(FDestination / disk.File, disk.File, line, settings);
  FWatcher.ShowStep("Copying: " + (FSource.GetFolder() / disk.Text).string());
  TDiskCopy copy(FDestination);
  FIsCancelled = !copy.CopyFrom(FSource.GetFolder() / disk.File, FWatcher);
  if (FIsCancelled) return;
  FWatcher.ShowStep("Updating Yolt_YKZ.ini file");
  copy.Install(disk.File, line, settings);
}

void TMigration::CopyManager(const ROffer& manager) {
  const std::string base = fs::path(manager.File).stem().string();
  const auto rules = FindEntry(FSource.GetFolder(), base + ".MOB");
  if (!rules) throw std::runtime_error("This manager's rules are missing: " + base + ".MOB.");
  std::vector<fs::path> files = {FSource.GetFolder() / manager.File, *rules};
  for (const char* extension : {".LIB", ".MSY", ".CLN"}) {
    if (const auto file = FindEntry(FSource.GetFolder(), base + extension)) files.push_back(*file);
  }
  SaveCopies(FDestination, ManagersFolder, files);
}

// A picture of that name, here or with the programs, may be another ballpark's: only a ballpark that is copied over
// itself gets one in its place.
void TMigration::CopyBallpark(const ROffer& park) {
  const fs::path file = FSource.GetFolder() / park.File;
  const auto isTaken = [&](const std::string& picture) {
    return FindEntry(FDestination / BallparksFolder, picture) ||
           FindEntry(platform::GetProgramsFolder() / BallparksFolder, picture);
  };
  FWatcher.ShowStep("Copying: " + file.string());
  const platform::TIniText layouts = ReadOldIniFile(file);
  std::vector<fs::path> files = {file};
  for (const char* layout : {"1024x768x256", "640x480x16"}) {
    const std::string name = platform::ToUtf8(layouts.Get(layout, "Field").value_or("")) + ".DIB";
    const auto picture = FindPlainFile(FSource.GetFolder(), name);
    if (picture && (park.IsThere || !isTaken(name))) files.push_back(*picture);
  }
  SaveCopies(FDestination, BallparksFolder, files);
}

void TMigration::CopyFieldEffects(const fs::path& file) {
  constexpr char Folder[] = "Field Effects";
  if (const auto there = FindPlainFile(FDestination / Folder, file.filename().string())) {
    const auto oldTime = fs::last_write_time(file), presentTime = fs::last_write_time(*there);
    if (oldTime == presentTime || (oldTime < presentTime && !FWatcher.AskToReplace(there->filename()))) return;
  }
  SaveCopies(FDestination, Folder, {file});
}

void TMigration::CopySettings() {
  storage::TGenericProfile settings = GetSettings();
  settings.Change([&] {
    for (auto [section, keys] : CopiedSettings) {
      while (!keys.empty()) {
        const std::string key = storage::ParseStrField(keys);
        const std::string value = FSource.GetSettings()->GetValue(section, key);
        if (!value.empty()) settings.WriteString(section, key, value);
      }
    }
  });
}

void TMigration::CopyBackdrop(std::string_view section, const std::string& oldPath) {
  constexpr char Folder[] = "BackDrop";
  storage::TGenericProfile settings = GetSettings();
  const fs::path& drive = FSource.GetSettings()->GetDrive();
  const auto file = FindOnDrive(drive, oldPath);
  if (!file) throw std::runtime_error("There is no such file on the drive at " + drive.string() + ".");
  const fs::path copy = FDestination / Folder / file->filename();
  const auto there = platform::ReadIfPresent(copy);
  if (there && *there != ReadOldFile(*file)) platform::ThrowFileError(copy, EEXIST);
  SaveCopies(FDestination, Folder, {*file});
  settings.WriteString(section, BackdropKey, platform::FindInAnyCase(copy).string());
}

storage::TGenericProfile TMigration::GetSettings() const {
  const fs::path file = FDestination / SettingsFolder / storage::TBaseballProfile::UsualName;
  if (!platform::GetDisk().Exists(file)) throw std::runtime_error("Unable to update Yolt_YKZ.INI file");
  return storage::TGenericProfile(file);
}

}  // namespace migration
