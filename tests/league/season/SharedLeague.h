#pragma once

#include <iostream>
#include <map>
#include <ranges>

#include "platform/Random.h"
#include "tests/league/season/LeagueHome.h"

// What a test knows of a shared league whose people do by chance what people do.
namespace season {

// The games that are over, by the names of their boxscores. Saved lineups and rosters have no result.
using TThings = std::map<std::string, storage::RGameResult>;

inline bool IsGame(const std::string& thing) {
  return ParseBoxscoreName(thing).has_value();
}
inline bool HasGames(const TThings& things) {
  return std::ranges::any_of(things | std::views::keys, IsGame);
}
inline bool HasThing(const TThings& things, const TThings::value_type& thing) {
  const auto found = things.find(thing.first);
  return found != things.end() && found->second == thing.second;
}
inline std::string GetName(const storage::RLeagueBoxscoreHeader& game) {
  return GetBoxscoreFileName(game.HomeTeam, game.Day, game.GameOfDay);
}

inline TThings Look(TLeagueHome& home) {
  TThings things;
  const storage::TSchedule& schedule = home.GetSchedule();
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      for (const int gameOfDay : {1, 2}) {
        const storage::TGameHistory* history = game->GetGameHistory(gameOfDay);
        if (!history || !history->Result || !IsFinal(history->GetState())) continue;
        storage::RGameResult& result = things[GetBoxscoreFileName(game->Home.Team, day, gameOfDay)];
        result = *history->Result;
        result.BattingSide = {};  // files don't keep it
      }
    }
  }
  for (const auto& team : home.GetOrganization().GetTeams()) {
    for (const storage::TLineup& lineup : team->GetLineups()) things["lineup " + lineup.GetName()];
    things["roster " + testing::PrintToString(team->GetRoster())];
    if (team->HasFarm()) things["farm " + testing::PrintToString(team->GetPartner()->GetRoster())];
  }
  return things;
}

struct RSentLeague {  // a commissioner file
  std::filesystem::path Path;
  int Season = 0;
  bool HasMark = true;  // unless an older program began the season
  TThings Things;
};
struct RSentMail {  // a franchise file
  std::filesystem::path Path;
  int Season = 0;
  std::vector<std::pair<storage::RLeagueBoxscoreHeader, storage::RGameResult>> Games;
};

// Everybody's files, and the chance that moves them all.
struct RSharedLeague {
  void Say(const std::string& step) { Steps += step + '\n'; }
  std::size_t Draw(std::size_t n) { return Random.Draw(static_cast<int>(n)); }
  std::filesystem::path MakeFolder() {
    const std::filesystem::path folder = Folder / std::to_string(++Count);
    std::filesystem::create_directory(folder);
    return folder;
  }

  void LetItRain(TLeagueHome& home) {
    home.ChangeGame = [this, &home](RReportedGame& game) {
      if (Draw(8) == 0) game.Report.Result.Status = game.Boxscore->Status = storage::TGameStatus::RainOut;
      // Only the date tells of which season an older program's game is: all of them are played today.
      if (!home.GetSchedule().GetSeasonSettings().Start.IsKnown()) --game.Report.Result.StartDate.Year;
    };
  }

  platform::TRandom Random;
  platform::TTestFolder Folder{"/dev/shm"};
  std::vector<RSentLeague> Files;
  std::vector<RSentMail> Mail;  // that the commissioner hasn't read yet
  int Count = 0;                // for new names
  std::string Steps;            // what they did
};

}  // namespace season
