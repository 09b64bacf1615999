#pragma once

#include <filesystem>
#include <memory>
#include <optional>

#include "storage/files/RecordFile.h"
#include "storage/teams/Player.h"

namespace storage {

// The players' cards, and the three files of the seasons that these were made from. They belong together, so an error
// in one of them throws. The files of seasons may be missing, and may end before the last players.
class TPlayerFiles {
public:
  struct RNames {
    std::filesystem::path Players, Batting, Pitching, Extra;
  };
  static RNames GetNames(const std::filesystem::path& diskFolder);

  explicit TPlayerFiles(const RNames& names);

  // Players count from 0.
  std::size_t GetCount() const { return FPlayers.DFSFileRecordCount(); }
  RPlayerRecord GetCard(std::size_t number) const { return FPlayers.DFSFileReadRecord(number); }
  std::shared_ptr<const TSeasonStats> ReadSeasonStats(std::size_t number) const;  // may be none

  // Appends the players that only the other files have. They keep their numbers.
  void AddLaterPlayers(const TPlayerFiles& other);

  void Save(platform::TSave& save, const RNames& names) const;  // those that are there

private:
  void CheckLengths(const RNames& names) const;
  void AddSeason(std::size_t number, const TSeasonStats& season);

  RDFSFile<RPlayerRecord> FPlayers;
  std::optional<RDFSFile<RBattingRecord>> FBatting;
  std::optional<RDFSFile<RPitchingRecord>> FPitching;
  std::optional<RDFSFile<RExtraRecord>> FExtra;
};

}  // namespace storage
