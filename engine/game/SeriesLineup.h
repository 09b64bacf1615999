#pragma once

#include <optional>

#include "storage/teams/Lineup.h"

namespace engine {

// The lineup of one game of a series: the rotation's entry, with its open slots filled from the batters' lineup.
storage::TLineup MakeSeriesLineup(const std::optional<storage::TLineup>& starter,
                                  const std::optional<storage::TLineup>& batters, bool usesDH);

}  // namespace engine
