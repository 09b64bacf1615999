#include "storage/season/Statistics.h"

#include <algorithm>
#include <limits>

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

template <class TRecord>
TDataGroup<TRecord>& TStatistics::Load() const {
  auto& file = std::get<TFile<TRecord>>(FFiles);
  if (!file) {
    file.emplace(FFolder.Read(TRecord::File), FFolder.GetPath(TRecord::File), std::vector{GetIndexForm<TRecord>()});
  }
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
  const auto load = [this]<class TRecord>(const TFile<TRecord>&) { Load<TRecord>(); };
  std::apply([&](const auto&... files) { (load(files), ...); }, FFiles);
}

void TStatistics::Save(platform::TSave& save) const {
  const auto saveFile = [&](const auto& file) {
    if (file) file->Save(save);
  };
  if (FModified) std::apply([&](const auto&... files) { (saveFile(files), ...); }, FFiles);
}

void TStatistics::DeleteFiles() {
  const auto remove = [this]<class TRecord>(const TFile<TRecord>&) {
    FFolder.Remove(std::filesystem::path(TRecord::File).replace_extension(".*").string());
  };
  std::apply([&](const auto&... files) { (remove(files), ...); }, FFiles);
  Close();
}

void TStatistics::Close() {
  FFiles = {};
  FModified = false;
}

}  // namespace storage
