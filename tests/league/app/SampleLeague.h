#pragma once

#include "bench/Season.h"
#include "league/app/window/LeagueProgram.h"

namespace league {

// An installation whose starter league has played so many days, and a league program that will load it.
struct TSampleLeague {
  explicit TSampleLeague(int days = 0, storage::TInjuryRules injuries = storage::TInjuryRules::None)
      : Season(days, injuries) {
    storage::TBaseballProfile settings;
    settings.WriteString("Data Disks", "32768", "0,,Halcyon Baseball Union,Halcyon,0");
    settings.WriteString("COMMON", "DefaultDataDisk", "32768,Halcyon");
    settings.WriteString("COMMON", "DefaultOrganization", "1,Halcyon Baseball Union");
    Restart();
  }

  void Restart() { Program.emplace(1); }

  storage::TOrganization& GetOrganization() { return *Program->DataDisks.GetDataDisks()[0]->GetOrganizations()[0]; }
  storage::TSchedule& GetSchedule() { return GetOrganization().GetSchedule(); }
  storage::TTeam& GetTeam(std::size_t index = 0) { return *GetOrganization().GetTeams()[index]; }

  bench::TSeason Season;
  std::optional<TLeagueProgram> Program;
};

}  // namespace league
