#include "storage/teams/PlayerFiles.h"

namespace fs = std::filesystem;

namespace storage {

namespace {

template <class TRecord>
std::optional<RDFSFile<TRecord>> OpenIfPresent(const fs::path& file) {
  auto bytes = platform::ReadIfPresent(file);
  if (!bytes) return std::nullopt;
  return RDFSFile<TRecord>(std::move(*bytes), file);
}

// All his games in the field count for his first position.
RExtraRecord MakeUpExtraFigures(const RBattingRecord& batting, int position) {
  RExtraRecord extra;
  if (position < group::StartingPitcher || position > group::Outfield) return extra;
  extra.MadeUp = true;
  extra.Positions[static_cast<std::size_t>(position - 1)] = {.Games = static_cast<std::int16_t>(batting.FieldingGames),
                                                             .Putouts = static_cast<std::int16_t>(batting.Putouts),
                                                             .Assists = static_cast<std::int16_t>(batting.Assists),
                                                             .Errors = batting.Errors};
  return extra;
}

}  // namespace

TPlayerFiles::RNames TPlayerFiles::GetNames(const fs::path& diskFolder) {
  return {diskFolder / "PLAYERS.DAT", diskFolder / "NSTAT.DAT", diskFolder / "PSTAT.DAT", diskFolder / "XSTAT.DAT"};
}

TPlayerFiles::TPlayerFiles(const RNames& names)
    : FPlayers(platform::GetDisk().Read(names.Players), names.Players),
      FBatting(OpenIfPresent<RBattingRecord>(names.Batting)),
      FPitching(OpenIfPresent<RPitchingRecord>(names.Pitching)),
      FExtra(OpenIfPresent<RExtraRecord>(names.Extra)) {
  if (FBatting) CheckLengths(names);
}

// A file that ends with a whole record is known to be cut off by what the others hold.
void TPlayerFiles::CheckLengths(const RNames& names) const {
  const auto require = [](bool isWhole, const fs::path& file) {
    if (!isWhole) throw platform::EFileError(platform::TFileErrorKind::Damaged, file, "Its end is cut off.");
  };
  const std::size_t seasons = FBatting->DFSFileRecordCount();
  require(GetCount() >= seasons, names.Players);
  require(!FExtra || seasons >= std::min(FExtra->DFSFileRecordCount(), GetCount()), names.Batting);
  for (std::size_t number = 0; FPitching && number < seasons; ++number) {
    if (FBatting->DFSFileReadRecord(number).PitchingRecord <= FPitching->DFSFileRecordCount()) continue;
    throw platform::EFileError(platform::TFileErrorKind::Damaged, names.Pitching,
                               "A record that " + names.Batting.filename().string() + " refers to is missing.");
  }
}

std::shared_ptr<const TSeasonStats> TPlayerFiles::ReadSeasonStats(std::size_t number) const {
  if (!FBatting || number >= FBatting->DFSFileRecordCount()) return nullptr;
  auto season = std::make_shared<TSeasonStats>();
  season->Batting = FBatting->DFSFileReadRecord(number);
  if (const std::size_t pitching = season->Batting.PitchingRecord) {
    if (!FPitching) return nullptr;
    season->Pitching = FPitching->DFSFileReadRecord(pitching - 1);
  }
  const bool hasExtra = FExtra && number < FExtra->DFSFileRecordCount();
  season->Extra = hasExtra ? FExtra->DFSFileReadRecord(number)
                           : MakeUpExtraFigures(season->Batting, GetCard(number).PrimaryPosition);
  return season;
}

void TPlayerFiles::AddLaterPlayers(const TPlayerFiles& other) {
  for (std::size_t number = GetCount(); number < other.GetCount(); ++number) {
    FPlayers.DFSFileWrite(number, other.GetCard(number));
    if (const auto season = other.ReadSeasonStats(number)) AddSeason(number, *season);
  }
}

// The files of seasons have no gaps, so the players before him get their records, too.
void TPlayerFiles::AddSeason(std::size_t number, const TSeasonStats& season) {
  if (!FBatting) {
    FBatting.emplace();
    FPitching.emplace();
    FExtra.emplace();
  }
  if (!FPitching) return;  // its records may be named, but they are gone
  while (FBatting->DFSFileRecordCount() < number) FBatting->DFSFileWrite(FBatting->DFSFileRecordCount(), {});

  RBattingRecord batting = season.Batting;
  batting.PitchingRecord = 0;
  if (season.Pitching != RPitchingRecord()) {
    FPitching->DFSFileWrite(FPitching->DFSFileRecordCount(), season.Pitching);
    batting.PitchingRecord = static_cast<std::uint16_t>(FPitching->DFSFileRecordCount());
  }
  FBatting->DFSFileWrite(number, batting);
  if (!FExtra) FExtra.emplace();
  for (std::size_t i = FExtra->DFSFileRecordCount(); i < number; ++i)
    FExtra->DFSFileWrite(i, ReadSeasonStats(i)->Extra);
  FExtra->DFSFileWrite(number, season.Extra);
}

void TPlayerFiles::Save(platform::TSave& save, const RNames& names) const {
  save.Write(names.Players, FPlayers.GetBytes());
  if (FBatting) save.Write(names.Batting, FBatting->GetBytes());
  if (FPitching) save.Write(names.Pitching, FPitching->GetBytes());
  if (FExtra) save.Write(names.Extra, FExtra->GetBytes());
}

}  // namespace storage
