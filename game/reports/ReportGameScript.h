#pragma once

#include <vector>

#include "engine/game/Engine.h"
#include "playbyplay/PlayLine.h"
#include "reports/ReportShell.h"

namespace game {

// What the announcer said: the game as a story from an inning on, or only the last plate appearance.
class TReportGameScript final : public reports::TReportShell {
public:
  enum class TMode { Script, InstantReplay };

  TReportGameScript(const engine::TBaseballEngine& game, const std::vector<playbyplay::TPlayLine>& lines, TMode mode,
                    int firstInning = 1);
};

}  // namespace game
