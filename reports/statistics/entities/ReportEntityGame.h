#pragma once

#include "reports/statistics/ReportEntity.h"
#include "storage/season/GameResult.h"

namespace storage {
class TBBComponent;
class TBoxscore;
class TPlayer;
}  // namespace storage

namespace statistics {

// The row of a game, or of one side of it, by its result. What it refers to outlives it.
class TReportEntityGameSummary : public TReportEntity {
public:
  struct RGame {
    const storage::RGameResult* Result = nullptr;  // none: nothing is known
    storage::RDate Date;
    storage::TSide Side = storage::TSide::None;        // whose runs, hits and pitchers are asked for
    const storage::TBBComponent* Component = nullptr;  // the side's team: its organization knows the players
    int GamesBefore = 0;                               // added to the number of the game
  };

  explicit TReportEntityGameSummary(const RGame& game) : FGame(game) {}

  RDataValue GetValue(const TStatDef& def) const override;

protected:
  const RGame& GetGame() const { return FGame; }

private:
  RDataValue GetSideValue(TStatId id) const;
  RDataValue GetDecision() const;
  RDataValue GetPlayerName(storage::TPlayerId player, const char* missing) const;

  RGame FGame;
};

// One team's line of the line score. The boxscore outlives it.
class TReportEntityGameTeam final : public TReportEntity {
public:
  TReportEntityGameTeam(const storage::TBoxscore& boxscore, storage::TSide side) : FBoxscore(boxscore), FSide(side) {}

  RDataValue GetValue(const TStatDef& def) const override;

private:
  std::string GetInningRuns(int inning) const;

  const storage::TBoxscore& FBoxscore;
  storage::TSide FSide;
};

}  // namespace statistics
