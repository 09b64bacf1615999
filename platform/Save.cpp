#include <algorithm>

#include "platform/Files.h"
#include "platform/Text.h"

// How a save works. New content is written to side files first. The plan, written before them, lists each side file
// with the name it is for; while it is called a plan, everything it lists can be thrown away. Renaming it to journal
// decides the save: from then on its steps are carried out, again and again if need be, until all are done. Then it is
// a plan once more, so that what the steps left (removed files and folders) is thrown away with it.

namespace fs = std::filesystem;

namespace platform {

namespace {

constexpr char PlanName[] = "~save.plan";
constexpr char JournalName[] = "~save.journal";

enum class TStepKind : char { Write = 'W', Remove = 'R' };

struct RStep {
  TStepKind Kind;
  fs::path Side;    // new content, or where something removed lies until the save is done
  fs::path Target;  // both relative to the journal's folder
};

// Kind, side file and target, each text closed by a zero; an empty step tells that the list is complete.
TBytes Encode(const std::vector<RStep>& steps) {
  std::string text;
  for (const RStep& step : steps) {
    text += static_cast<char>(step.Kind) + step.Side.string() + '\0' + step.Target.string() + '\0';
  }
  text += '\0';
  return TBytes(text.begin(), text.end());
}

// Nothing when the list is cut off.
std::optional<std::vector<RStep>> Decode(const TBytes& bytes) {
  std::vector<RStep> steps;
  const std::string text(bytes.begin(), bytes.end());
  for (std::size_t at = 0; at < text.size();) {
    if (text[at] == '\0') return steps;
    const std::size_t side = at + 1, target = text.find('\0', side) + 1, end = text.find('\0', target);
    if (target == 0 || end == std::string::npos) break;
    steps.push_back(
        {static_cast<TStepKind>(text[at]), text.substr(side, target - side - 1), text.substr(target, end - target)});
    at = end + 1;
  }
  return std::nullopt;
}

void DropSideFiles(const fs::path& folder, const std::vector<RStep>& steps, TFileSystem& files) {
  for (const RStep& step : steps) files.Remove(folder / step.Side);
  files.Remove(folder / PlanName);
}

void CarryOut(const fs::path& folder, std::vector<RStep> steps, TFileSystem& files) {
  for (const RStep& step : steps) {
    const fs::path side = folder / step.Side, target = folder / step.Target;
    const bool toDo = step.Kind == TStepKind::Write ? files.Exists(side) : !files.Exists(side) && files.Exists(target);
    if (!toDo) continue;  // done before
    if (step.Kind == TStepKind::Write) {
      files.CreateFolder(target.parent_path());
      files.Rename(side, target);
    } else {
      files.Rename(target, side);
    }
  }
  files.Rename(folder / JournalName, folder / PlanName);
  std::erase_if(steps, [](const RStep& step) { return step.Kind == TStepKind::Write; });  // they have left their side
  DropSideFiles(folder, steps, files);
}

bool IsWithin(const fs::path& path, const fs::path& folder) {
  const std::string inner = ToUpper((path / "").string()), outer = ToUpper((folder / "").string());
  return inner.starts_with(outer);
}

}  // namespace

bool TSave::TAnyCaseLess::operator()(const fs::path& a, const fs::path& b) const {
  return ToUpper(a.string()) < ToUpper(b.string());
}

TSave::TSave(fs::path folder, TFileSystem& files) : FFolder(fs::absolute(folder)), FFiles(files) {}

void TSave::Write(const fs::path& file, TBytes content) {
  FChanges[fs::absolute(file).lexically_normal()] = std::move(content);
}

void TSave::Remove(const fs::path& path) {
  const fs::path removed = fs::absolute(path).lexically_normal();
  std::erase_if(FChanges, [&](const auto& change) { return IsWithin(change.first, removed); });
  if (!IsRemoved(removed)) FChanges[removed] = std::nullopt;
}

// With a folder above it, or itself.
bool TSave::IsRemoved(const fs::path& path) const {
  return std::any_of(FChanges.begin(), FChanges.end(),
                     [&](const auto& change) { return !change.second && IsWithin(path, change.first); });
}

// Each file that is written costs time. One that stays as it is can still lie in a folder that goes away.
bool TSave::IsChange(const fs::path& target, const std::optional<TBytes>& content) const {
  if (!FFiles.Exists(target)) return content.has_value();
  return !content || IsRemoved(target) || FFiles.Read(target) != *content;
}

// Side files lie on the same disk as their target, but not in a folder that goes away.
fs::path TSave::FindSideFolder(const fs::path& target) const {
  fs::path folder = target.parent_path();
  while (IsRemoved(folder) || !FFiles.Exists(folder)) folder = folder.parent_path();
  return folder;
}

void TSave::Commit() {
  std::vector<RStep> steps;
  std::vector<const TBytes*> contents;
  for (const auto& [target, content] : FChanges) {
    if (!IsChange(target, content)) continue;
    const fs::path side = FindSideFolder(target) / ("~save" + std::to_string(steps.size()));
    steps.push_back({content ? TStepKind::Write : TStepKind::Remove, side.lexically_relative(FFolder),
                     target.lexically_relative(FFolder)});
    contents.push_back(content ? &*content : nullptr);
  }
  if (steps.empty()) return;

  try {
    FFiles.Write(FFolder / PlanName, Encode(steps));
    for (std::size_t i = 0; i < steps.size(); ++i) {
      if (contents[i]) FFiles.Write(FFolder / steps[i].Side, *contents[i]);
    }
    FFiles.Sync(FFolder / PlanName);
    for (const RStep& step : steps) {
      if (step.Kind == TStepKind::Write) FFiles.Sync(FFolder / step.Side);
    }
    FFiles.Rename(FFolder / PlanName, FFolder / JournalName);
  } catch (...) {
    try {
      DropSideFiles(FFolder, steps, FFiles);
    } catch (const EFileError&) {  // RecoverSave will
    }
    throw;
  }
  FChanges.clear();
  try {
    CarryOut(FFolder, steps, FFiles);
  } catch (const EFileError&) {  // RecoverSave goes on with it
  }
}

void RecoverSave(const fs::path& folder, TFileSystem& files) {
  if (const auto plan = ReadIfPresent(folder / PlanName, files)) {
    // A plan that is cut off was never followed.
    DropSideFiles(folder, Decode(*plan).value_or(std::vector<RStep>()), files);
  }
  if (const auto journal = ReadIfPresent(folder / JournalName, files)) {
    const auto steps = Decode(*journal);
    if (!steps) throw EFileError(TFileErrorKind::Damaged, folder / JournalName, "The list of a save is damaged.");
    CarryOut(folder, *steps, files);
  }
}

}  // namespace platform
