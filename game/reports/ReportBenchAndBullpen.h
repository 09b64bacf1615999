#pragma once

#include "engine/game/Engine.h"
#include "reports/ReportShell.h"

namespace game {

// The kind of player a manager looks for.
enum class TBenchReport {
  DefensiveBullpen = 1,  // a relief pitcher
  DefensiveBench,        // a man for the field
  OffensiveBullpen,      // who will pitch in the next half inning
  OffensiveBatters,      // a pinch hitter
  OffensiveRunners,      // a pinch runner
};

// Who is still available for a decision of a manager, the best first, and what he has to know for it.
class TReportBenchAndBullpen final : public reports::TReportShell {
public:
  TReportBenchAndBullpen(const engine::TBaseballEngine& game, TBenchReport kind);
};

}  // namespace game
