#include "league/season/schedules/BoxscoreDeletion.h"

#include <map>

#include "storage/season/BoxscoreFiles.h"
#include "storage/season/Schedule.h"

namespace season {

void DeleteBoxscoreFiles(storage::TSchedule& schedule) {
  storage::TFolderFiles& files = schedule.GetOrganization().GetFiles();
  std::map<std::string, platform::TBytes> waiting;
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      for (const int gameOfDay : {1, 2}) {
        if (!IsFinal(game->GetGameState(gameOfDay)) || game->GetGameHistory(gameOfDay)->Applied) continue;
        const std::string file = GetBoxscoreFileName(game->Home.Team, day, gameOfDay);
        if (auto bytes = files.Read(file)) waiting[file] = std::move(*bytes);
      }
    }
  }
  schedule.GetOrganization().MarkModified();
  files.Remove(storage::StandardBoxscores);
  for (auto& [file, bytes] : waiting) files.Write(file, std::move(bytes));
}

}  // namespace season
