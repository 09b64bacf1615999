#pragma once

#include "tests/midseason/League.h"
#include "tests/midseason/LeaguePlayer.h"
#include "tests/support/TestLeague.h"

namespace support {

// The starter league's season becomes that many games of its first day, played on that many days in a row.
inline void ShortenSeason(int days, std::size_t games) {
  const auto disk = midseason::OpenFirstDisk(platform::GetDataFolder());
  storage::TSchedule& schedule = disk->GetOrganizations()[0]->GetSchedule();
  for (int day = schedule.GetSeasonLength() - 1; day >= 0; --day) {
    while (schedule.GetGames(day).size() > (day == 0 ? games : 0)) {
      schedule.DeleteGame(schedule.GetGames(day).back()->Home.Team, day);
    }
  }
  for (int day = 1; day < days; ++day) {
    for (const storage::TGame* game : schedule.GetGames(0)) {
      schedule.AddScheduledGame(day, game->Home.Team, game->Kind, game->Visitors.Team);
    }
  }
  storage::SaveDataDisk(*disk);
}

}  // namespace support
