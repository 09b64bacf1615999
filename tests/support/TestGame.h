#pragma once

#include <utility>

#include "storage/season/Boxscore.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace support {

// A side of a made-up game: the first nine of the roster start, the first of them as pitcher in slot 9. Nobody has done
// anything yet.
inline storage::TTeamBoxscore MakeTeamBoxscore(const storage::TTeam& team) {
  using namespace storage;
  const TOrganization& organization = team.GetOrganization();
  TTeamBoxscore boxscore{.Key = {organization.GetDataDisk().GetName(), organization.GetOrganizationId(), team.GetId()},
                         .Team = team.GetRecord()};
  for (const TPlayer* player : team.GetRosterPlayers()) {
    const auto place = static_cast<std::uint8_t>(boxscore.Players.size() + 1);
    TPlayerStatus status;
    TPlayerStats stats;
    if (place <= 9) {
      status = {.Role = TRole::InGame,
                .Slot = static_cast<std::uint8_t>(place > 1 ? place - 1 : 9),
                .Position = TPosition(place)};
      stats.Now.BattingEntry = 0;
      if (place == 1) stats.Now.PitchingEntry = 0;
      stats.Now.Record.VisitorsRunsAtEntry = stats.Now.Record.HomeRunsAtEntry = 0;
      stats.Now.Record.SlotAtEntry = status.Slot;
      stats.Now.Record.Position = status.Position;
      stats.Now.Record.Set(TGameFlag::Started);
    }
    boxscore.Players.push_back(*player);
    boxscore.Statuses.push_back(status);
    boxscore.Stats.Players.push_back(std::move(stats));
  }
  return boxscore;
}

inline storage::RPlayerGameRecord& EditLine(storage::TTeamBoxscore& team, int place) {
  return team.Stats.Players.at(static_cast<std::size_t>(place - 1))->Now.Record;
}

// A game of nine innings in which the home side scores once in the third.
inline storage::TBoxscore MakeBoxscore(const storage::TTeam& visitors, const storage::TTeam& home) {
  using namespace storage;
  TInningStats inning;
  inning.Visitors.Batters = inning.Home.Batters = 3;
  std::vector<TInningStats> innings(9, inning);
  innings[2].Home = {.Runs = 1, .Hits = 1, .LeftOnBase = 0, .Batters = 4};
  TBoxscore boxscore(TGameStatus::Final, TRules(), innings, TSide::Visitors, MakeTeamBoxscore(visitors),
                     MakeTeamBoxscore(home));
  boxscore.Home.Stats.Totals.Runs = boxscore.Home.Stats.Totals.Hits = 1;
  return boxscore;
}

}  // namespace support
