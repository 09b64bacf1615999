#pragma once

#include <optional>

#include "engine/Vocabulary.h"
#include "reports/statistics/StatId.h"
#include "storage/Ids.h"

namespace engine {

class TBaseballEngine;

struct RLeaderPlace {
  int Rank = 1;
  bool IsTied = false;
};

// The figures of players and teams that blocks of instructions, messages and managers ask for: of the game being
// played, of the season, and where they stand among the leaders of their league. All are whole numbers; rates come in
// thousandths or, where they count per nine innings, in hundredths. What Find gives may be missing; Get throws when it
// is. The engine outlives this.
class TGameStatistics {
public:
  using TStatId = statistics::TStatId;
  using TStatSource = statistics::TStatSource;

  explicit TGameStatistics(const TBaseballEngine& engine) : FEngine(engine) {}

  std::optional<int> FindPlayerStat(storage::TSide side, storage::TRosterIndex player, TStatSource source,
                                    TStatId statistic) const;
  int GetPlayerStat(storage::TSide side, storage::TRosterIndex player, TStatSource source, TStatId statistic) const;
  int GetTeamStat(storage::TSide side, TStatisticCategory category, TStatId statistic) const;

  // Where they stand among the leaders of their league. Without its statistics nobody leads.
  bool HasLeaders() const { return false; }
  bool HasWildCards() const { return false; }
  bool IsLeader(storage::TSide, storage::TRosterIndex) const { return false; }
  std::optional<RLeaderPlace> FindPlayerPlace(storage::TSide, storage::TRosterIndex, TStatId) const { return {}; }
  std::optional<RLeaderPlace> FindTeamPlace(storage::TSide, TStatId) const { return {}; }
  bool IsTeamLast(storage::TSide, TStatId) const { return false; }
  std::optional<int> FindPlayerBoardCount(storage::TSide, TStatId, TStatId) const { return {}; }
  std::optional<int> FindTeamBoardCount(storage::TSide, TStatId, TStatId) const { return {}; }

private:
  const TBaseballEngine& FEngine;
};

// Where the figures of a category come from.
statistics::TStatSource GetStatSource(TStatisticCategory category);

}  // namespace engine
