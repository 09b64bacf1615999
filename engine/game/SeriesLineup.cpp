#include "engine/game/SeriesLineup.h"

namespace engine {

storage::TLineup MakeSeriesLineup(const std::optional<storage::TLineup>& starter,
                                  const std::optional<storage::TLineup>& batters, bool usesDH) {
  storage::TLineup lineup;
  if (starter) lineup.FillFrom(*starter, usesDH, true);
  if (batters) lineup.FillFrom(*batters, usesDH, true);
  return lineup;
}

}  // namespace engine
