#pragma once

#include "reports/statistics/ReportEntity.h"
#include "storage/season/ScheduledGame.h"

namespace storage {
class TPlayer;
class TTeam;
}  // namespace storage

namespace reports {

// What a pitcher did in some of his games.
struct RStartsSummary {
  int Outs = 0, EarnedRuns = 0, Wins = 0, Losses = 0;
};

// The row of a game of the schedule, on demand with one side's announced starter. Teams and player outlive it.
class tScheduleGameStatsEntity final : public statistics::TReportEntity {
public:
  struct RGame {
    const storage::TTeam *Visitors = nullptr, *Home = nullptr;
    storage::RDate Date;
    storage::TGameKind Kind = storage::TGameKind::Day;
    int GameOfDay = 1;
    bool HomeRow = false;  // as its opponent it names the home team, not the visitors
    bool TypeOnHomeRowOnly = false;
  };

  // Recent and Versus have no statistics of their own: a column asks for Recent by the identifiers of a pitcher's
  // figures as a starter, and for Versus by those of his figures in relief.
  struct RStarter {
    const storage::TPlayer* Player;
    RStartsSummary StarterStats;  // of his whole season
    RStartsSummary Recent, Versus;
  };

  explicit tScheduleGameStatsEntity(const RGame& game, const RStarter& starter = {}) : FGame(game), FStarter(starter) {}

  statistics::RDataValue GetValue(const statistics::TStatDef& def) const override;

private:
  std::string GetType() const;
  std::string GetStarterName() const;

  RGame FGame;
  RStarter FStarter;
};

std::string GetWeekdayAndDay(const storage::RDate& date);  // Saturday, April 5

}  // namespace reports
