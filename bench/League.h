#pragma once

#include <filesystem>
#include <memory>
#include <vector>

#include "engine/Engine.h"
#include "storage/DataDisk.h"
#include "storage/Manager.h"

namespace bench {

// The teams of the first organization that a data folder holds, with their managers and lineups.
class TLeague {
public:
  explicit TLeague(const std::filesystem::path& dataFolder);

  // Every team meets every other, at home and away, and each game has the next lineup of both.
  void SetUpGame(engine::TBaseballEngine& engine, unsigned game) const;

private:
  struct RClub {
    const storage::TTeam* Team;
    storage::TManager Manager;
    std::vector<const storage::TLineup*> Lineups;
  };

  std::unique_ptr<storage::TDataDisk> FDisk;
  std::vector<RClub> FClubs;
};

}  // namespace bench
