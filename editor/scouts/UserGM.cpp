#include "editor/scouts/UserGM.h"

#include <algorithm>

namespace editor {

RNeedScale GetNeedScale(TNeed need) {
  switch (need) {
    case TNeed::DesignatedHitter: return {.Base = 2.95, .Step = 0.05, .Count = 22, .FirstIsNone = true};
    case TNeed::Starters: return {.Base = 6, .Step = 0.5, .Count = 9};
    case TNeed::Relievers: return {.Base = 0, .Step = 0.5, .Count = 9, .FirstIsNone = true};
    default: return {.Base = 3.6, .Step = 0.05, .Count = 13};
  }
}

void RGMPolicy::BringIntoRange() {
  const auto limit = [](std::int16_t& value, int lowest, int highest) {
    value = static_cast<std::int16_t>(std::clamp<int>(value, lowest, highest));
  };
  if (Type > TGMType::Manual) Type = TGMType::Professional;
  limit(WithinPoints, 0, MostWithinPoints);
  limit(TopPlayers, 1, MostTopPlayers);
  limit(LastStarterRound, 1, MostStarterRounds);
  limit(LastBestPlayerRound, 1, MostBestPlayerRounds);
  for (std::size_t need = 0; need < Needs.size(); ++need) {
    limit(Needs[need], 0, GetNeedScale(static_cast<TNeed>(need)).Count - 1);
  }
}

}  // namespace editor
