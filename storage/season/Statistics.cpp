#include "storage/season/Statistics.h"

#include <algorithm>
#include <limits>

#include "platform/DataLock.h"
#include "storage/teams/Organization.h"

namespace storage {

namespace {

// Records are found by the ids and the position or role that they begin with.
template <class TRecord>
RIndexForm GetIndexForm() {
  constexpr bool hasTeam = requires(TRecord record) {
    record.Player, record.Team;
  };
  constexpr bool hasPart = requires(TRecord record) {
    record.Position;
  }
  || requires(TRecord record) {
    record.Role;
  };
  RIndexForm form{.Parts = {{.At = 0}}};
  if (hasTeam) form.Parts.push_back({.At = 2});
  if (hasPart) form.Parts.push_back({.At = hasTeam ? 4 : 2, .Type = TKeyType::Byte});
  return form;
}

// A season can go on without its streaks.
template <class TRecord>
constexpr bool IsNeeded = requires(TRecord record) {
  record.Counts;
};

}  // namespace

TStatistics& TOrganization::GetStatistics() const {
  if (!FStatistics) FStatistics = std::make_shared<TStatistics>(GetOrganization().GetFiles());
  return *FStatistics;
}

void RStreak::Extend(int by) {
  constexpr int most = std::numeric_limits<std::uint16_t>::max();
  Current = static_cast<std::uint16_t>(std::min(Current + by, most));
  Longest = std::max(Longest, Current);
}

template <class TAction>
void TStatistics::ForEachFile(TAction action) const {
  std::apply([&](auto&... files) { (action(files), ...); }, FFiles);
}

template <class TRecord>
void TStatistics::Read(TFile<TRecord>& file) const {
  if (!file) file.emplace(FFolder, TRecord::File, std::vector{GetIndexForm<TRecord>()}, IsNeeded<TRecord>);
}

template <class TRecord>
TDataGroup<TRecord>& TStatistics::Load() const {
  auto& file = std::get<TFile<TRecord>>(FFiles);
  if (file) return *file;
  const platform::TDataLock lock;
  Read(file);
  ForEachFile([this](auto& other) {
    try {
      Read(other);
    } catch (const platform::EFileError&) {  // it comes again when that file is needed
    }
  });
  return *file;
}
template TDataGroup<RPlayerBatting>& TStatistics::Load() const;
template TDataGroup<RPlayerFielding>& TStatistics::Load() const;
template TDataGroup<RPlayerPitching>& TStatistics::Load() const;
template TDataGroup<RTeamBatting>& TStatistics::Load() const;
template TDataGroup<RTeamFielding>& TStatistics::Load() const;
template TDataGroup<RBattingStreaks>& TStatistics::Load() const;
template TDataGroup<RFieldingStreaks>& TStatistics::Load() const;
template TDataGroup<RPitchingStreaks>& TStatistics::Load() const;
template TDataGroup<RTeamStreaks>& TStatistics::Load() const;

void TStatistics::Open() {
  ForEachFile([this]<class TRecord>(const TFile<TRecord>&) { Load<TRecord>(); });
}

void TStatistics::Save(platform::TSave& save) const {
  ForEachFile([&](const auto& file) {
    if (FModified && file) file->SaveChanges(save);
  });
}

void TStatistics::Saved() {
  ForEachFile([this](auto& file) {
    if (FModified && file) file->Saved();
  });
  FModified = false;
}

std::function<void()> TStatistics::MakeUndo() {
  return [this, files = FFiles, isModified = FModified] {
    FFiles = files;
    FModified = isModified;
  };
}

void TStatistics::DeleteFiles() {
  ForEachFile([this]<class TRecord>(const TFile<TRecord>&) {
    FFolder.Remove(std::filesystem::path(TRecord::File).replace_extension(".*").string());
  });
  Close();
}

void TStatistics::Close() {
  FFiles = {};
  FModified = false;
}

}  // namespace storage
