#include <algorithm>
#include <chrono>
#include <set>

#include "platform/Files.h"
#include "platform/SaveList.h"
#include "platform/Text.h"
#include "platform/UnfinishedSave.h"

// How a save works. New content is written to side files first, and a new folder is built whole under a side file's
// name. The plan, written before them, lists each side file with the name it is for; while it is called a plan,
// everything it lists can be thrown away. Renaming it to journal decides the save: from then on its steps are carried
// out, again and again if need be, until all are done. Then it is a plan once more, so that what the steps left
// (removed files and folders) is thrown away with it.
//
// A data disk's folder can be away while the steps are taken: moved, or on a stick that was pulled out. Its steps then
// wait in a list of their own until it is back. So they hold up no other save.
//
// Each stage is on the disk before the next one begins. Each save has names of its own for plan and side files, so what
// one had to leave behind is in no other's way.

namespace fs = std::filesystem;

namespace platform {

namespace {

constexpr char JournalName[] = "~save.journal";
constexpr char NextJournalName[] = "~save.next";  // written while the journal is there, to take its place
constexpr char PlanEnding[] = ".plan", WaitingEnding[] = ".waiting";
constexpr std::chrono::days LongestWait{90};
constexpr char DamagedEnding[] = ".damaged", ToldEnding[] = ".aside";  // of a journal that was set aside

// Whether it went through. A refused action is left for a later time.
template <class TAction>
bool TryFiles(TAction action) {
  try {
    action();
    return true;
  } catch (const EFileError&) {
    return false;
  }
}

// The user knows his own file, not the side file that stands for it.
template <class TAction>
void OnBehalfOf(const fs::path& file, TAction action) {
  try {
    action();
  } catch (const EFileError& error) {
    throw EFileError(error.GetKind(), file, error.GetReason());
  }
}

// The lists of a folder, and what is done by them.
class TSaveLists {
public:
  TSaveLists(const fs::path& folder, TFileSystem& files) : FFolder(folder), FFiles(files) {}

  // Also one that has waited for a disk which came back just now.
  bool HasUnfinishedSave() const {
    return Has(JournalName) || std::ranges::any_of(FindLists(WaitingEnding), [this](const std::string& name) {
             const auto steps = Read(name);
             return steps && SeesSideFile(*steps);
           });
  }

  // A folder above the target that is a link leads to who knows what. Only the highest one may be: it is a data disk
  // that the user keeps elsewhere.
  bool IsBehindLink(const fs::path& target, bool mayDiskBeLink = true) const {
    const auto isLink = [this](const fs::path& folder) {
      TEntryKind kind = TEntryKind::None;
      TryFiles([&] { kind = FFiles.GetEntryKind(FFolder / folder); });
      return kind == TEntryKind::Link;
    };
    fs::path folder = target.parent_path();
    for (; folder.has_parent_path(); folder = folder.parent_path()) {
      if (isLink(folder)) return true;
    }
    return !mayDiskBeLink && !folder.empty() && isLink(folder);
  }

  void CarryOut(TSaveList steps) const {
    try {
      if (const TSaveList waiting = TakeSteps(steps); !waiting.empty()) LetWait(waiting, steps);
      const fs::path plan = FFolder / (MakeSaveName() + PlanEnding);
      FFiles.Rename(FFolder / JournalName, plan);
      ForgetUnfinishedSave(FFolder);
      DropPlan(plan, steps);
    } catch (const EFileError& error) {
      NoteUnfinishedSave(FFolder, steps, error);
    }
  }

  // The plan stays as long as one of its side files does. It may have been a journal, and must never be one again.
  void DropPlan(const fs::path& plan, const TSaveList& steps) const {
    if (!TryFiles([&] { FFiles.Sync(FFolder); })) return;
    bool isClean = true;
    for (const RSaveStep& step : steps) {
      isClean &= TryFiles([&] { FFiles.Remove(FFolder / step.Side); });
      isClean &= Sees(step.Side.parent_path()) || IsOld(plan);
    }
    if (isClean) TryFiles([&] { FFiles.Remove(plan); });
  }

  void RecoverJournal() const {
    std::optional<TSaveList> steps;
    try {
      if (!Has(JournalName)) return ForgetUnfinishedSave(FFolder);
      steps = Read(JournalName);
      if (!steps) return FFiles.Rename(FFolder / JournalName, FFolder / (MakeSaveName() + DamagedEnding));
      FFiles.Sync(FFolder);  // whoever decided the save may have ended before he could
      DropWhatLetWaitLeft(*steps);
    } catch (const EFileError& error) {
      return NoteUnfinishedSave(FFolder, steps.value_or(TSaveList()), error);
    }
    CarryOut(*steps);
  }

  // A side file tells that the disk is back. Without one, another disk may have taken its place.
  void RecoverWaiting() const {
    for (const std::string& name : FindLists(WaitingEnding)) {
      if (Has(JournalName)) return;
      const std::optional<TSaveList> steps = Read(name);
      if (!steps || SeesSideFile(*steps)) {
        FFiles.Rename(FFolder / name, FFolder / JournalName);
        RecoverJournal();
      } else if (IsOld(FFolder / name) ||
                 std::ranges::any_of(*steps, [this](auto& step) { return Sees(step.Target); })) {
        FFiles.Remove(FFolder / name);
      }
    }
  }

  // Nothing is done by a damaged plan. One that was cut off has no side files yet.
  void DropPlans() const {
    for (const std::string& name : FindLists(PlanEnding)) {
      TryFiles([&] { DropPlan(FFolder / name, Read(name).value_or(TSaveList())); });
    }
  }

private:
  bool Has(const fs::path& inner) const { return FFiles.GetEntryKind(FFolder / inner) != TEntryKind::None; }

  // A disk that answers with errors is as good as away.
  bool Sees(const fs::path& inner) const {
    bool isThere = false;
    TryFiles([&] { isThere = Has(inner); });
    return isThere;
  }
  bool SeesSideFile(const TSaveList& steps) const {
    return std::ranges::any_of(steps, [this](const RSaveStep& step) { return Sees(step.Side); });
  }

  static bool IsOld(const fs::path& list) {
    std::error_code error;
    const fs::file_time_type written = fs::last_write_time(list, error);
    return !error && fs::file_time_type::clock::now() - written > LongestWait;
  }

  std::vector<std::string> FindLists(const char* ending) const {
    return FindFiles(FFolder, std::string(SavePrefix) + '*' + ending);
  }

  // As long as the home has no mark, a list can be an older build's, which is finished, or have come with somebody
  // else's files: it must not lead through any link.
  std::optional<TSaveList> Read(const fs::path& list) const {
    if (FFiles.GetEntryKind(FFolder / list) != TEntryKind::File) return std::nullopt;
    const std::string mark = FindHomeMark();
    const auto steps = DecodeSaveList(FFiles.Read(FFolder / list), mark);
    const auto isBehindLink = [&](const RSaveStep& step) { return IsBehindLink(step.Target, !mark.empty()); };
    return steps && std::ranges::none_of(*steps, isBehindLink) ? steps : std::nullopt;
  }

  // Neither of the two is there, or the whole folder can't be looked at.
  bool IsAway(const RSaveStep& step) const try {
    return !Has(step.Side) && !Has(step.Target);
  } catch (const EFileError&) {
    if (Sees(step.Target.parent_path())) throw;
    return true;
  }

  // A step that was taken before is known by its side file. Gives those that have to wait.
  TSaveList TakeSteps(const TSaveList& steps) const {
    TSaveList waiting;
    std::set<fs::path> folders;
    for (const RSaveStep& step : steps) {
      const auto& [kind, side, target] = step;
      if (IsAway(step)) {
        waiting.push_back(step);
        continue;
      }
      if (kind == RSaveStep::TKind::Write) {
        if (Has(side)) FFiles.Rename(FFolder / side, FFolder / target);
      } else if (!Has(side)) {
        OnBehalfOf(FFolder / target, [&] { FFiles.Rename(FFolder / target, FFolder / side); });
      }
      folders.insert(target.parent_path());
    }
    for (const fs::path& folder : folders) FFiles.Sync(FFolder / folder);
    return waiting;
  }

  fs::path GetWaitingList(const RSaveStep& first) const {
    return FFolder / (first.Side.filename().string() + WaitingEnding);
  }

  // Moves the waiting steps from the journal into a list for each disk. Until those are on the disk, the journal stays.
  void LetWait(const TSaveList& waiting, TSaveList& steps) const {
    std::map<fs::path, TSaveList> disks;
    for (const RSaveStep& step : waiting) {
      disks[*step.Target.begin()].push_back(step);
      std::erase(steps, step);
    }
    const auto write = [this, mark = GetHomeMark()](const fs::path& list, const TSaveList& content) {
      FFiles.Write(list, EncodeSaveList(content, mark));
      FFiles.Sync(list);
    };
    for (const auto& [disk, content] : disks) write(GetWaitingList(content.front()), content);
    write(FFolder / NextJournalName, steps);
    FFiles.Sync(FFolder);
    FFiles.Rename(FFolder / NextJournalName, FFolder / JournalName);
  }

  // When it was interrupted, the journal still has all steps.
  void DropWhatLetWaitLeft(const TSaveList& steps) const {
    for (const RSaveStep& step : steps) FFiles.Remove(GetWaitingList(step));
    FFiles.Remove(FFolder / NextJournalName);
  }

  const fs::path& FFolder;
  TFileSystem& FFiles;
};

fs::path GetFullFolder(const fs::path& folder) {
  return (fs::absolute(folder) / "").lexically_normal().parent_path();
}

}  // namespace

class TSave::TCommit {
public:
  explicit TCommit(const TSave& save) : FSave(save), FFolder(save.FFolder), FFiles(save.FFiles) {}

  void Run() {
    if (FLists.HasUnfinishedSave()) ThrowUnfinishedSave(FFolder);
    for (const auto& [key, change] : FSave.FChanges) change.Content ? PlanWrite(change) : PlanRemoval(change.Path);
    if (FSteps.empty()) return;
    // As long as a removal waits, what is written waits too: by its side files a disk is known that comes back.
    std::ranges::stable_partition(FSteps, [](const RSaveStep& step) { return step.Kind == RSaveStep::TKind::Remove; });
    try {
      Prepare();
      Decide();
    } catch (...) {
      FLists.DropPlan(FPlan, FSteps);
      throw;
    }
    FLists.CarryOut(FSteps);
  }

private:
  struct RNewFile {
    fs::path Place;  // a side file, or a file in a side folder
    const RChange* Change;
  };

  TEntryKind GetKind(const fs::path& inner) const { return FFiles.GetEntryKind(FFolder / inner); }

  void PlanRemoval(const fs::path& target) {
    const TEntryKind kind = GetKind(target);
    if (kind == TEntryKind::None) return;
    if (kind != TEntryKind::Link) FFiles.CheckWritable(FFolder / target);
    AddStep(RSaveStep::TKind::Remove, target);
  }

  void PlanWrite(const RChange& change) {
    if (const fs::path folder = FindNewFolder(change.Path); !folder.empty()) return PlanInNewFolder(folder, change);
    const fs::path file = FFolder / change.Path;
    const TEntryKind kind = GetKind(change.Path);
    if (kind == TEntryKind::Folder)
      throw EFileError(TFileErrorKind::Other, file, "A folder with that name already exists.");
    if (kind == TEntryKind::File) {
      if (FFiles.Read(file) == *change.Content) return;  // each file that is written costs time
      FFiles.CheckWritable(file);
    }
    FNewFiles.push_back({AddStep(RSaveStep::TKind::Write, change.Path), &change});
  }

  // The highest folder above a file that isn't there or goes away; empty when there is none.
  fs::path FindNewFolder(const fs::path& file) const {
    fs::path highest;
    for (fs::path folder = file.parent_path();
         !folder.empty() && (FSave.IsRemoved(folder) || GetKind(folder) == TEntryKind::None);
         folder = folder.parent_path()) {
      highest = folder;
    }
    return highest;
  }

  void PlanInNewFolder(const fs::path& folder, const RChange& change) {
    if (IsWithin(FFolder / FSave.FExpected, FFolder / folder) && !FSave.IsRemoved(folder))
      ThrowConflict(FFolder / folder);
    fs::path& side = FSideFolders[ToUpper(folder.string())];
    if (side.empty()) side = AddStep(RSaveStep::TKind::Write, folder);
    const fs::path place = side / change.Path.lexically_relative(folder);
    for (fs::path above = place.parent_path(); above != side.parent_path(); above = above.parent_path()) {
      FNewFolders.insert(above);
    }
    FNewFiles.push_back({place, &change});
  }

  // Gives its side file.
  fs::path AddStep(RSaveStep::TKind kind, const fs::path& target) {
    FOldFolders.insert(target.parent_path());
    FSteps.push_back({kind, target.parent_path() / (FName + '-' + std::to_string(FSteps.size())), target});
    return FSteps.back().Side;
  }

  // Everything that can be refused is tried here.
  void Prepare() const {
    for (const fs::path& folder : FOldFolders) {
      FFiles.CheckWritable(FFolder / folder);
      if (FLists.IsBehindLink(folder / "")) {
        throw EFileError(TFileErrorKind::Denied, FFolder / folder, "It is a link to another folder.");
      }
    }
    OnBehalfOf(GetFirstTarget(), [&] {
      FFiles.Create(FPlan, EncodeSaveList(FSteps, GetHomeMark()));
      for (const fs::path& folder : FNewFolders) FFiles.CreateFolder(FFolder / folder);
    });
    for (const RNewFile& file : FNewFiles) {
      OnBehalfOf(FFolder / file.Change->Path, [&] { FFiles.Create(FFolder / file.Place, *file.Change->Content); });
    }
    OnBehalfOf(GetFirstTarget(), [&] {
      FFiles.Sync(FPlan);
      for (const RNewFile& file : FNewFiles) FFiles.Sync(FFolder / file.Place);
      for (const fs::path& folder : FNewFolders) FFiles.Sync(FFolder / folder);
      for (const fs::path& folder : FOldFolders) FFiles.Sync(FFolder / folder);
    });
  }

  // A decision that doesn't reach the disk is taken back. When even that fails, it stands.
  void Decide() const {
    const fs::path journal = FFolder / JournalName;
    OnBehalfOf(GetFirstTarget(), [&] { FFiles.Rename(FPlan, journal); });
    try {
      FFiles.Sync(FFolder);
    } catch (const EFileError&) {
      if (TryFiles([&] { FFiles.Rename(journal, FPlan); })) throw;
    }
  }

  fs::path GetFirstTarget() const { return FFolder / FSteps.front().Target; }

  const TSave& FSave;
  const fs::path& FFolder;
  TFileSystem& FFiles;
  const TSaveLists FLists{FFolder, FFiles};
  const std::string FName = MakeSaveName();
  const fs::path FPlan = FFolder / (FName + PlanEnding);

  TSaveList FSteps;
  std::vector<RNewFile> FNewFiles;
  std::map<std::string, fs::path> FSideFolders;  // by the folders they are for, in capitals
  std::set<fs::path> FNewFolders;                // the side folders and those in them
  std::set<fs::path> FOldFolders = {""};         // in which something is renamed: the plan's at least
};

TSave::TSave(const fs::path& folder, TFileSystem& files) : FFolder(GetFullFolder(folder)), FFiles(files) {}

fs::path TSave::GetInnerPath(const fs::path& path) const {
  fs::path inner = GetFullFolder(path).lexically_relative(FFolder);
  if (!IsSaveTarget(inner))
    throw EFileError(TFileErrorKind::Denied, path, "It is no part of " + FFolder.string() + ".");
  return inner;
}

void TSave::Write(const fs::path& file, TBytes content) {
  const fs::path inner = GetInnerPath(file);
  FChanges.try_emplace(ToUpper(inner.string()), RChange{inner}).first->second.Content = std::move(content);
}

void TSave::Remove(const fs::path& path) {
  const fs::path inner = GetInnerPath(path);
  const std::string key = ToUpper(inner.string()), below = key + '/';
  FChanges.erase(key);
  auto change = FChanges.lower_bound(below);
  while (change != FChanges.end() && change->first.starts_with(below)) change = FChanges.erase(change);
  if (!IsRemoved(inner)) FChanges[key] = {inner, std::nullopt};
}

void TSave::Expect(const fs::path& folder) {
  FExpected = GetInnerPath(folder);
}

std::optional<TBytes> TSave::Read(const fs::path& file) const {
  const fs::path inner = GetInnerPath(file);
  if (const auto change = FChanges.find(ToUpper(inner.string())); change != FChanges.end()) {
    return change->second.Content;
  }
  return IsRemoved(inner) ? std::nullopt : ReadIfPresent(file, FFiles);
}

// With a folder above it, or itself.
bool TSave::IsRemoved(fs::path inner) const {
  for (; !inner.empty(); inner = inner.parent_path()) {
    const auto change = FChanges.find(ToUpper(inner.string()));
    if (change != FChanges.end() && !change->second.Content) return true;
  }
  return false;
}

bool TSave::IsNeeded() const {
  return std::ranges::any_of(FChanges, [this](const auto& entry) {
    const auto& [path, content] = entry.second;
    const TEntryKind kind = FFiles.GetEntryKind(FFolder / path);
    return content ? kind != TEntryKind::File || FFiles.Read(FFolder / path) != *content : kind != TEntryKind::None;
  });
}

void TSave::Commit() {
  if (!FChanges.empty()) TCommit(*this).Run();
  FChanges.clear();
}

void SaveFile(const fs::path& file, std::span<const std::uint8_t> content) {
  TFileSystem& files = GetDisk();
  const fs::path folder = fs::absolute(file).parent_path(), side = folder / MakeSaveName();
  if (files.GetEntryKind(file) == TEntryKind::File) files.CheckWritable(file);
  try {
    OnBehalfOf(file, [&] {
      files.Create(side, content);
      files.Sync(side);
      files.Rename(side, file);
    });
  } catch (const EFileError&) {
    TryFiles([&] { files.Remove(side); });
    throw;
  }
  TryFiles([&] { files.Sync(folder); });  // the file is new whatever comes of this
}

void RecoverSave(const fs::path& folder, TFileSystem& files) {
  const fs::path fullFolder = GetFullFolder(folder);
  const TSaveLists lists(fullFolder, files);
  lists.RecoverJournal();
  TryFiles([&] { lists.RecoverWaiting(); });
  TryFiles([&] { lists.DropPlans(); });
}

std::optional<std::string> TakeDamagedSaveNotice(const fs::path& folder) {
  std::optional<std::string> notice;
  TryFiles([&] {
    for (const std::string& name : FindFiles(folder, std::string(SavePrefix) + '*' + DamagedEnding)) {
      const fs::path aside = (folder / name).replace_extension(ToldEnding);
      GetDisk().Rename(folder / name, aside);
      notice =
          "A save was interrupted and can't be finished, because its list is damaged. Some of its changes may be "
          "missing.\nThe list was set aside as " +
          aside.string() + ".";
    }
  });
  return notice;
}

}  // namespace platform
