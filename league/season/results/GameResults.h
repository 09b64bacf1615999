#pragma once

#include <optional>
#include <string>
#include <vector>

#include "league/season/results/Highlights.h"
#include "platform/Notices.h"
#include "platform/Random.h"
#include "storage/season/InjuryRecord.h"
#include "storage/season/Schedule.h"

namespace season {

// How the results of games change a season: standings, statistics, highlights and the condition of the players. All of
// it is only marked: the next save of the data disk brings it to the files in one step.
//
// A game is applied whole or not at all. An obstacle, such as a damaged file, is told as a notice; the game then waits,
// with its result and its boxscore, until it is tried again. The schedule, the source of chance and the notices outlive
// this.
class TGameResults {
public:
  using TAimRecords = std::vector<storage::TPlayerAPMStatus>;

  TGameResults(storage::TSchedule& schedule, const THighlightCutoffs& cutoffs, platform::TRandom& random,
               platform::TNotices& notices)
      : FSchedule(schedule), FCutoffs(cutoffs), FRandom(random), FNotices(notices) {}

  // A game of the schedule is over: keeps its result and its boxscore, and applies it. Gives the players' records of
  // the injury management as the game has left them. A game that was applied keeps the result it has, and a boxscore of
  // other teams is refused.
  TAimRecords FinishGame(storage::TComponentId team, int day, int gameOfDay, const storage::RGameResult& result,
                         const storage::TBoxscore& boxscore);

  // Applies a final game that has its result and waits; with any other nothing happens.
  TAimRecords ApplyGameResult(storage::TComponentId team, int day, int gameOfDay);

  // Goes on to the next day unless the season is over. All games that wait up to that day are tried, the oldest
  // first.
  void AdvanceDay();

  // Marks all played games again with these cutoffs. Games without a boxscore keep their marks.
  void RecomputeHighlights();

private:
  struct RPlayedGame {
    storage::TComponentId Home;
    int Day, GameOfDay;
  };

  std::vector<RPlayedGame> GetPlayedGames() const;  // in their order
  static std::string GetFile(const RPlayedGame& game);
  bool IsOfGame(const storage::TBoxscore& boxscore, const RPlayedGame& game) const;
  std::optional<storage::TBoxscore> FindBoxscore(const RPlayedGame& game) const;  // one of another game throws
  storage::TBoxscore LoadBoxscore(const RPlayedGame& game) const;                 // a missing one throws, too
  storage::TGameHistory& EditHistory(const RPlayedGame& game);

  void Tell(const std::string& text);
  template <class TAction>
  void Attempt(TAction action);  // tells what goes wrong
  TAimRecords Apply(const RPlayedGame& game);
  void AddToSeason(storage::TGameHistory& history, const storage::TBoxscore& boxscore);
  void SetHighlights(storage::TGameHistory& history, const storage::TBoxscore& boxscore) const;
  void KeepBoxscore(const RPlayedGame& game, storage::TBoxscore boxscore);
  void ApplyPendingResults();

  storage::TSchedule& FSchedule;
  THighlightCutoffs FCutoffs;
  platform::TRandom& FRandom;
  platform::TNotices& FNotices;
};

}  // namespace season
