#pragma once

#include "league/app/window/LeagueProgram.h"
#include "storage/settings/InstalledDisks.h"
#include "tests/midseason/Season.h"

namespace league {

// An installation whose starter league has played that many days, and a league program that will load it.
struct TSampleLeague {
  explicit TSampleLeague(int days = 0, storage::TInjuryRules injuries = storage::TInjuryRules::None)
      : Season(days, injuries) {
    namespace fs = std::filesystem;
    const fs::path parks = platform::GetDataFolder() / "BallParks";
    fs::create_directory(parks);
    for (const fs::directory_entry& entry : fs::directory_iterator(INSTALLATION "/BallParks")) {
      const fs::path& file = entry.path();
      fs::copy(file, parks / file.filename(),
               file.extension() == ".INI" ? fs::copy_options::none : fs::copy_options::create_symlinks);
    }
    fs::create_directory_symlink(INSTALLATION "/Field Effects", platform::GetDataFolder() / "Field Effects");
    storage::TBaseballProfile settings;
    settings.WriteString("GRAPHICS.GCI", "1024x768x256", "1024,768,24,1024 x 768");
    settings.WriteString("Data Disks", "32768", "0,,Halcyon Baseball Union,Halcyon,0");
    settings.WriteString("COMMON", "DefaultDataDisk", "32768,Halcyon");
    settings.WriteString("COMMON", "DefaultOrganization", "1,Halcyon Baseball Union");
    Restart();
  }

  void Restart() { Program.emplace(1); }

  storage::TOrganization& GetOrganization() { return *Program->DataDisks.GetDataDiskList()[0]->GetOrganizations()[0]; }
  storage::TSchedule& GetSchedule() { return GetOrganization().GetSchedule(); }
  storage::TTeam& GetTeam(std::size_t index = 0) { return *GetOrganization().GetTeams()[index]; }

  // As if a commissioner's first file had brought the data disk.
  void MakeOwners() {
    storage::TDDProfile disk = ReadDataDiskProfiles(Program->Profile).front();
    disk.SourceFiles = {{.Checksum = 1}};
    disk.Save(Program->Profile);
    storage::RSeasonSettings settings = GetSchedule().GetSeasonSettings();
    settings.LeaguePlay = true;
    GetSchedule().SetSeasonSettings(settings);
  }

  // The next game of the season, played as an exhibition game at that hour and saved that many times.
  storage::RGameReport SaveExhibitionGames(int count, std::uint8_t hour = 12) {
    Season.PlayOn();
    const engine::TBaseballEngine& game = Season.GetGame();
    storage::RGameReport report{.Disk = "Halcyon",
                                .Organization = GetOrganization().GetOrganizationId(),
                                .VisitingTeam = game.GetLineupCard(storage::TSide::Visitors).GetTeam()->GetId(),
                                .HomeTeam = game.GetLineupCard(storage::TSide::Home).GetTeam()->GetId(),
                                .Result = game.GetGameResult(),
                                .HasBoxscore = true};
    for (std::uint8_t minute = 0; minute < count; ++minute) {
      report.Result.StartTime = {hour, minute};
      SaveUnscheduledGame(GetOrganization(), report, game.CreateBoxscore());
    }
    SaveDataDisk(GetOrganization().GetDataDisk());
    return report;
  }

  midseason::TSeason Season;
  std::optional<TLeagueProgram> Program;
};

}  // namespace league
