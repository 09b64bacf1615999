#include "league/season/results/HighlightSearch.h"

namespace season {

std::vector<RHighlightGame> FindHighlights(const storage::TSchedule& schedule, const RHighlightSearch& search) {
  const auto isWanted = [&](const RHighlightGame::RSide& side) {
    return side.Highlights != 0 && search.Teams.contains(side.Team);
  };
  std::vector<RHighlightGame> games;
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      for (const int gameOfDay : {1, 2}) {
        if (!IsRegulation(game->GetGameState(gameOfDay))) continue;
        const storage::TGameHistory& history = *game->GetGameHistory(gameOfDay);
        if (!history.Notes || !history.Result) continue;
        const storage::RGameResult& result = *history.Result;
        const RHighlightGame found{
            .Day = day,
            .GameOfDay = gameOfDay,
            .Innings = result.Inning,
            .Home = {game->Home.Team, result.Home.Runs, history.Notes->HomeHighlights & search.Kinds},
            .Visitors = {game->Visitors.Team, result.Visitors.Runs, history.Notes->VisitorHighlights & search.Kinds}};
        if (isWanted(found.Home) || isWanted(found.Visitors)) games.push_back(found);
      }
    }
  }
  return games;
}

std::string GetHighlightTitles(THighlightSet kinds) {
  std::string titles;
  for (const RHighlightKind& kind : GetHighlightKinds()) {
    if (kinds & GetHighlightBit(kind.Kind)) titles += (titles.empty() ? "" : ", ") + std::string(kind.Title);
  }
  return titles;
}

}  // namespace season
