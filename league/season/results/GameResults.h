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

// How the results of games change a season: standings, statistics, highlights and the condition of the players. All
// changes are only marked: the next save of the data disk writes them in one step.
//
// A game is applied completely or not at all. If something prevents it, such as a damaged file, the user gets a notice,
// and the game waits, with its result and boxscore, for the next try. The schedule, the source of random numbers and
// the notices must outlive this.
class TGameResults {
public:
  using TAimRecords = std::vector<storage::TPlayerAPMStatus>;

  TGameResults(storage::TSchedule& schedule, const THighlightCutoffs& cutoffs, platform::TRandom& random,
               platform::TNotices& notices)
      : FSchedule(schedule), FCutoffs(cutoffs), FRandom(random), FNotices(notices) {}

  // A scheduled game is over: keeps its result and its boxscore, and applies it. Returns the players' records of the
  // injury management after the game. A game that was applied before keeps its result, and a boxscore of other teams is
  // refused.
  TAimRecords FinishGame(storage::TComponentId team, int day, int gameOfDay, const storage::RGameResult& result,
                         const storage::TBoxscore& boxscore);

  // Applies a finished game that has its result and is waiting; otherwise does nothing.
  TAimRecords ApplyGameResult(storage::TComponentId team, int day, int gameOfDay);

  // Goes on to the next day unless the season is over. All games that wait up to that day are tried, the oldest
  // first.
  void AdvanceDay();

  // Marks all played games again with these cutoffs. Games without a boxscore keep their marks. False: so do some whose
  // boxscore can't be read, and the user was told once.
  bool RecomputeHighlights();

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
