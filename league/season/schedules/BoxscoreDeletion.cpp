#include "league/season/schedules/BoxscoreDeletion.h"

#include "storage/season/BoxscoreFiles.h"
#include "storage/season/Schedule.h"

namespace season {

void DeleteBoxscoreFiles(storage::TSchedule& schedule) {
  storage::TFolderFiles& files = schedule.GetOrganization().GetFiles();
  std::vector<std::string> boxscores = files.Find(storage::StandardBoxscores);
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      for (const int gameOfDay : {1, 2}) {
        if (!IsFinal(game->GetGameState(gameOfDay)) || game->GetGameHistory(gameOfDay)->Applied) continue;
        std::erase(boxscores, GetBoxscoreFileName(game->Home.Team, day, gameOfDay));
      }
    }
  }
  files.RemoveNow(boxscores);
}

}  // namespace season
