#pragma once

#include "engine/game/Engine.h"
#include "reports/statistics/entities/ReportEntityStatsPlayer.h"

namespace game {

// The row of a player who may come into the game. Some of his ratings are words, so that a manager sees at once what he
// is worth.
class TReportEntityStatsPlayerVerbal final : public statistics::TReportEntityStatsPlayer {
public:
  using TReportEntityStatsPlayer::TReportEntityStatsPlayer;

  statistics::RDataValue GetValue(const statistics::TStatDef& def) const override;
};

// The situation of the game in words. The score is told as one of the sides sees it. The game outlives it.
class TReportEntitySituation final : public statistics::TReportEntity {
public:
  TReportEntitySituation(const engine::TBaseballEngine& game, engine::TSide side) : FGame(game), FSide(side) {}

  statistics::RDataValue GetValue(const statistics::TStatDef& def) const override;

private:
  std::string GetScore() const;
  std::string GetPitcher() const;

  const engine::TBaseballEngine& FGame;
  engine::TSide FSide;
};

}  // namespace game
