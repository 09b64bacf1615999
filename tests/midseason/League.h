#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <vector>

#include "engine/game/Engine.h"
#include "storage/season/Schedule.h"
#include "storage/settings/Profile.h"
#include "storage/teams/DataDisk.h"

namespace midseason {

std::unique_ptr<storage::TDataDisk> OpenFirstDisk(const std::filesystem::path& dataFolder);

// The season of the first organization that a data folder holds.
class TLeague {
public:
  explicit TLeague(const std::filesystem::path& dataFolder);

  // The games of the schedule in order, endlessly repeated. Each is set up as the league program would do it.
  void SetUpGame(engine::TBaseballEngine& engine, unsigned game) const;

  // From now on each team plays in its own park.
  void OpenParks(const storage::TBaseballProfile& profile);

  // For seasons that nobody saves: the first forgets the last one, the second keeps what a game did to the players.
  void BeginSeason(storage::TInjuryRules injuryRules);
  void KeepCondition(engine::TBaseballEngine& engine, unsigned game);

  unsigned CountGames() const { return static_cast<unsigned>(FGames.size()); }
  storage::TSchedule& GetSchedule() const { return *FSchedule; }
  const storage::TGame& GetScheduledGame(unsigned game) const { return *FGames[game % FGames.size()]; }
  std::size_t GetGameCount() const { return FGames.size(); }
  int GetDay(unsigned game) const;  // of the season

private:
  std::unique_ptr<storage::TDataDisk> FDisk;
  storage::TSchedule* FSchedule = nullptr;
  std::vector<const storage::TGame*> FGames;
  std::map<storage::TComponentId, engine::RPark> FParks;  // by team
};

}  // namespace midseason
