#pragma once

#include "engine/game/Engine.h"
#include "reports/ReportShell.h"

namespace game {

// Who pitches today for one side, and in what condition.
class TReportWhosePitching final : public reports::TReportShell {
public:
  TReportWhosePitching(const engine::TBaseballEngine& game, engine::TSide side);
};

}  // namespace game
