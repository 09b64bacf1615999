#pragma once

#include <array>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "engine/plays/Vocabulary.h"
#include "platform/Notices.h"
#include "reports/statistics/StatId.h"
#include "storage/files/Ids.h"

namespace engine {

class TBaseballEngine;

struct RLeaderPlace {
  int Rank = 1;
  bool IsTied = false;
};

// The figures of players and teams that blocks of instructions, messages and managers ask for: of the game being
// played, of the season, and their places among the leaders of their league. All are whole numbers; rates come in
// thousandths or, where they count per nine innings, in hundredths. Where an answer is missing, Find says so and Get
// throws. The engine outlives this.
//
// What a league has done so far is summed when first asked for in a game, which doesn't change it. Figures that can't
// be read are unknown: Find gives nothing for them, Get 0, and there are no leaders. The user is told once.
class TGameStatistics {
public:
  using TStatId = statistics::TStatId;
  using TStatSource = statistics::TStatSource;
  using TSide = storage::TSide;
  using TRosterIndex = storage::TRosterIndex;

  TGameStatistics(const TBaseballEngine& engine, platform::TNotices& notices);
  ~TGameStatistics();

  void StartGame();                                                    // forgets the league of the last one
  void SetBroadcastStatistics(bool on) { FBroadcastStatistics = on; }  // whether the announcer may quote the league's

  std::optional<int> FindPlayerStat(TSide side, TRosterIndex player, TStatSource source, TStatId statistic) const;
  int GetPlayerStat(TSide side, TRosterIndex player, TStatSource source, TStatId statistic) const;
  int GetTeamStat(TSide side, TStatisticCategory category, TStatId statistic) const;

  bool IsUnknown(TSide side, TStatSource source) const;  // as far as its figures were asked for

  // Among the leaders of the league: only in a game of two of its teams, unless the user doesn't want to hear of it.
  static constexpr int SeasonBoards = 0;  // the one category that there is
  bool HasLeaders() const;
  bool IsLeader(TSide side, TRosterIndex player) const;
  std::optional<RLeaderPlace> FindPlayerPlace(TSide side, TRosterIndex player, int category, TStatId statistic) const;
  std::optional<RLeaderPlace> FindTeamPlace(TSide side, int category, TStatId statistic) const;
  bool IsTeamLast(TSide side, int category, TStatId statistic) const;
  std::optional<int> FindPlayerBoardCount(TSide side, int category, TStatId counted, TStatId statistic) const;
  std::optional<int> FindTeamBoardCount(TSide side, int category, TStatId counted, TStatId statistic) const;
  bool HasWildCards() const;  // the home team's league

private:
  class TLeagueSeason;
  TLeagueSeason* FindSeason(TSide side) const;  // none for made-up players without a team
  // Calls `ask`, unless `hasFailed`. A file that can't be read sets that, and the result is empty.
  template <class TAsk>
  auto TryFiles(bool& hasFailed, TAsk ask) const -> decltype(ask());
  template <class TAsk>
  auto AskLeaders(TSide side, TAsk ask) const;

  const TBaseballEngine& FEngine;
  platform::TNotices& FNotices;
  mutable std::set<std::string> FToldFailures;
  bool FBroadcastStatistics = true;
  mutable std::array<std::unique_ptr<TLeagueSeason>, 2> FSeasons;
};

// Where the figures of a category come from.
statistics::TStatSource GetStatSource(TStatisticCategory category);

}  // namespace engine
