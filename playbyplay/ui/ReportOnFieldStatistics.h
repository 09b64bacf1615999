#pragma once

#include "reports/ReportShell.h"
#include "storage/files/Ids.h"

namespace engine {
class TBaseballEngine;
}  // namespace engine

namespace playbyplay {

// The few figures of the pitcher or the batter that stand beside the field: his season with this game in it.
class TReportOnFieldStatistics final : public reports::TReportShell {
public:
  TReportOnFieldStatistics(const engine::TBaseballEngine& game, storage::TSide side, storage::TRosterIndex player,
                           storage::TColor ground);
};

}  // namespace playbyplay
