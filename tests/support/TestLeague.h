#pragma once

#include <cstdlib>
#include <string>

#include "platform/Installation.h"
#include "storage/disks/SaveDataDisk.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"
#include "tests/platform/TestFolder.h"

namespace support {

// A home for one test alone. It lies in memory and is deleted with this object.
class TTestHome : public platform::TTestFolder {
public:
  TTestHome() : TTestFolder("/dev/shm") {
    setenv("YOLT_HOME", GetPath().c_str(), 1);
    platform::GetDisk().CreateFolder(platform::GetDataFolder());
  }
};

inline std::shared_ptr<storage::TSeasonStats> MakeSeason(int number) {
  auto season = std::make_shared<storage::TSeasonStats>();
  season->Batting.Games = 140;
  season->Batting.AtBats = 500;
  season->Batting.Hits = static_cast<std::uint16_t>(100 + number);
  if (number % 3 == 0) season->Pitching = {.Outs = 300, .Hits = 90, .Games = 30};
  season->Extra.SacrificeFlies = 4;
  return season;
}

// A league of `teams` teams in two divisions; each has `players` players and one lineup.
inline void FillWithLeague(storage::TDataDisk& disk, int teams, int players) {
  using namespace storage;
  disk.SetProfile(32768, "Test season");
  TOrganization& organization = disk.CreateOrganization("North Coast League");
  const TConference& conference = organization.AddConference("Coast");
  const TDivision* divisions[] = {&organization.AddDivision(&conference, "East"),
                                  &organization.AddDivision(&conference, "West")};
  for (int number = 1; number <= teams; ++number) {
    TTeam& team = organization.AddTeam(divisions[number % 2], "Nine " + std::to_string(number), "New Harbor");
    TLineup lineup("Usual");
    for (int place = 1; place <= players; ++place) {
      RPlayerRecord record{.StartingGrade = static_cast<std::uint8_t>(place == 1 ? 10 : 0),
                           .PrimaryPosition = static_cast<std::uint8_t>(place < 7 ? place : 7)};
      record.LastName = "Player " + std::to_string(place);
      record.FirstName = "Team " + std::to_string(number);
      const TPlayer* player = disk.AddPlayer(record, MakeSeason(place));
      team.AddPlayer(player->GetId());
      if (place <= 9) lineup.SetSlot(place, player->GetId(), TPosition(place));
    }
    team.SetLineups({lineup});
  }
}

}  // namespace support
