#pragma once

#include "bench/League.h"
#include "bench/LeaguePlayer.h"
#include "tests/support/TestLeague.h"

namespace support {

// The starter league of a data folder keeps so many days of its schedule, with so many games on each.
inline void ShortenSeason(int days, std::size_t games) {
  const auto disk = bench::OpenFirstDisk(platform::GetDataFolder());
  storage::TSchedule& schedule = disk->GetOrganizations()[0]->GetSchedule();
  for (int day = schedule.GetSeasonLength() - 1; day >= 0; --day) {
    while (schedule.GetGames(day).size() > (day < days ? games : 0)) {
      schedule.DeleteGame(schedule.GetGames(day).back()->Home.Team, day);
    }
  }
  storage::SaveDataDisk(*disk);
}

}  // namespace support
