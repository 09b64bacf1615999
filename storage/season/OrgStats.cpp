#include "storage/season/OrgStats.h"

#include "storage/teams/Organization.h"

namespace storage {

namespace {

template <class TCounts>
void AddTo(std::optional<TCounts>& total, const TCounts& counts) {
  if (!total) total.emplace();
  total->AddClamped(counts);
}

// The player's records in one of the files, one for each team and position or role.
template <class TRecord, class TUse>
void ForEachOfPlayer(const TDataGroup<TRecord>& file, TPlayerId player, TUse use) {
  for (auto number = file.FindNearest(TRecord{.Player = player}); number; number = file.FindNext(*number)) {
    const TRecord record = file.GetRecord(*number);
    if (record.Player != player) return;
    use(record);
  }
}

template <class TRecord>
std::optional<TRecord> FindRecord(const TDataGroup<TRecord>& file, const TRecord& key) {
  const auto number = file.FindKey(key);
  return number ? std::optional(file.GetRecord(*number)) : std::nullopt;
}

bool Includes(const std::bitset<16>& positions, TPosition position) {
  const auto number = static_cast<std::size_t>(ToInt(position));
  return number < positions.size() && positions[number];
}

TPosition GetStreakPosition(const std::bitset<16>& positions) {
  if (positions == RStatsRequest::AllPositions) return RFieldingStreaks::AllPositions;
  int position = 1;
  while (position < 9 && !Includes(positions, TPosition(position))) ++position;
  return TPosition(position);
}

bool Includes(TPitchingRole asked, TPitchingRole role) {
  return asked == TPitchingRole::All || asked == role;
}

bool WantsSeparateRelief(const RStatsRequest& request) {
  return request.SeparateRelief && request.Pitching != TPitchingRole::Relief;
}

}  // namespace

TOrgPlayerStats::TOrgPlayerStats(TPlayerId player, const TBBComponent& component, const RStatsRequest& request)
    : Player(player) {
  const TStatistics& statistics = component.GetOrganization().GetStatistics();
  const bool withRelief = WantsSeparateRelief(request);
  const bool withPitching = request.Pitching != TPitchingRole::None || withRelief;
  if (request.Batting) {
    ForEachOfPlayer(statistics.Get<RPlayerBatting>(), player, [&](const RPlayerBatting& record) {
      if (component.ContainsTeam(record.Team)) AddTo(Batting, record.Counts);
    });
  }
  if (request.Positions.any()) {
    ForEachOfPlayer(statistics.Get<RPlayerFielding>(), player, [&](const RPlayerFielding& record) {
      if (Includes(request.Positions, record.Position) && component.ContainsTeam(record.Team)) {
        AddTo(Fielding, record.Counts);
      }
    });
  }
  if (withPitching) {
    ForEachOfPlayer(statistics.Get<RPlayerPitching>(), player, [&](const RPlayerPitching& record) {
      if (!component.ContainsTeam(record.Team)) return;
      if (Includes(request.Pitching, record.Role)) AddTo(Pitching, record.Counts);
      if (withRelief && record.Role == TPitchingRole::Relief) AddTo(Relief, record.Counts);
    });
  }
  if (!request.Streaks) return;
  if (request.Batting) BattingStreaks = FindRecord(statistics.Get<RBattingStreaks>(), {.Player = player});
  if (request.Positions.any()) {
    FieldingStreaks = FindRecord(statistics.Get<RFieldingStreaks>(),
                                 {.Player = player, .Position = GetStreakPosition(request.Positions)});
  }
  if (withPitching) PitchingStreaks = FindRecord(statistics.Get<RPitchingStreaks>(), {.Player = player});
}

TOrgComponentStats::TOrgComponentStats(const TBBComponent& component, const RStatsRequest& request) {
  const TStatistics& statistics = component.GetOrganization().GetStatistics();
  const auto& teams = statistics.Get<RTeamBatting>();
  for (const int number : teams.GetOrder()) {
    const RTeamBatting record = teams.GetRecord(number);
    if (!component.ContainsTeam(record.Team)) continue;
    if (request.Team) AddTo(Team, record.Counts);
    if (request.Batting) AddTo(Batting, record.Batting);
    if (Includes(request.Pitching, TPitchingRole::Starting)) AddTo(Pitching, record.Starters);
    if (Includes(request.Pitching, TPitchingRole::Relief)) AddTo(Pitching, record.Relievers);
    if (WantsSeparateRelief(request)) AddTo(Relief, record.Relievers);
  }
  const auto& fielding = statistics.Get<RTeamFielding>();
  for (const int number : fielding.GetOrder()) {
    const RTeamFielding record = fielding.GetRecord(number);
    if (Includes(request.Positions, record.Position) && component.ContainsTeam(record.Team)) {
      AddTo(Fielding, record.Counts);
    }
  }
  if (request.Streaks) Streaks = FindRecord(statistics.Get<RTeamStreaks>(), {.Team = component.GetId()});
}

}  // namespace storage
