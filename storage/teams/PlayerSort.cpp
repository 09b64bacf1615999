#include "storage/teams/PlayerSort.h"

#include <algorithm>

#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"
#include "storage/teams/Player.h"

namespace storage {

namespace {

using TKey = TPlayerSortKey;

// Right-handers first, left-handers last.
int RankHand(THand hand) {
  return hand == THand::Right ? 0 : hand == THand::Left ? 2 : 1;
}

bool IsFielder(int kind) {
  return kind >= group::Catcher && kind <= group::Outfield;
}

// From the catcher to the outfield, then the pitchers; everybody else comes last.
int RankGroup(int kind) {
  if (IsFielder(kind)) return kind;
  return group::Outfield + (kind == group::StartingPitcher ? 1 : kind == group::ReliefPitcher ? 2 : 3);
}

int GetRatingInGroup(const TPlayer& player) {
  const RPlayerRecord& record = player.GetRecord();
  const int kind = player.GetPositionGroup();
  if (kind == group::StartingPitcher) return record.StartingGrade;
  if (kind == group::ReliefPitcher) return record.ReliefGrade;
  return IsFielder(kind) ? record.FieldingRatings[static_cast<std::size_t>(kind - 1)] : 0;
}

// Two ratings as one number: the second counts where the first is equal.
double Combine(int first, int second) {
  return first * 256.0 + second;
}

double GetSeasonFigure(TKey key, const TSeasonStats& season) {
  switch (key) {
    case TKey::BattingAverage: return season.BattingAverage();
    case TKey::SluggingAverage: return season.SluggingAverage();
    case TKey::OnBasePercentage: return season.OnBasePercentage();
    case TKey::RunsCreatedPerGame: return season.RunsCreatedPerGame();
    case TKey::RunsCreated: return season.RunsCreated();
    case TKey::EarnedRunAverage: return -season.EarnedRunAverage();
    case TKey::OutsPitched: return season.Pitching.Outs;
    case TKey::IsolatedPower: return season.IsolatedPower();
    case TKey::GamesStarted: return season.Pitching.GamesStarted;
    case TKey::FieldingGames: return season.Batting.FieldingGames;
    case TKey::AtBats: return season.Batting.AtBats;
    case TKey::TotalAverage: return season.TotalAverage();
    case TKey::HomeRuns: return season.Batting.HomeRuns;
    case TKey::Wins: return season.Pitching.Wins;
    case TKey::Saves: return season.Pitching.Saves;
    case TKey::WalksPerNine: return -season.WalksPerNine();
    case TKey::StrikeoutsPerNine: return season.StrikeoutsPerNine();
    default: return 0;
  }
}

double GetTeamFigure(const TOrganization* organization, const TPlayer& player) {
  if (!organization) return 0;
  const auto teams = organization->GetTeamsOfPlayer(player.GetId());
  constexpr int AfterAllTeams = 65536;
  return -(teams.empty() ? AfterAllTeams : ToInt(teams.front()->GetId()));
}

// By all keys but the name: the higher comes first.
double GetFigure(TKey key, const TPlayer& player, const TOrganization* organization) {
  const RPlayerRecord& record = player.GetRecord();
  switch (key) {
    case TKey::Bats: return -RankHand(record.Bats);
    case TKey::Throws: return -RankHand(record.Throws);
    case TKey::PositionGroup: return -RankGroup(player.GetPositionGroup());
    case TKey::RatingInGroup: return Combine(-RankGroup(player.GetPositionGroup()), GetRatingInGroup(player));
    case TKey::Speed: return record.Speed;
    case TKey::Stealing: return Combine(-record.StealAllowance, record.StealSuccess);
    case TKey::Team: return GetTeamFigure(organization, player);
    case TKey::Value: return player.GetValue();
    default: return player.GetSeasonStats() ? GetSeasonFigure(key, *player.GetSeasonStats()) : 0;
  }
}

std::string GetSortName(const TPlayer& player) {
  return player.GetRecord().LastName + " " + player.GetRecord().FirstName;
}

}  // namespace

TPlayerGeneralSort::TPlayerGeneralSort(const TPlayerSortKeys& keys, const TOrganization* organization)
    : FKeys(keys), FOrganization(organization) {}

TPlayerGeneralSort::TPlayerGeneralSort(const TDataDisk& disk, const RPlayerSort& stored)
    : TPlayerGeneralSort(stored.Keys) {
  for (const TPlayerId id : stored.Players) {
    if (const TPlayer* player = disk.GetPlayerById(id)) Insert(*player);
  }
}

void TPlayerGeneralSort::Insert(const TPlayer& player) {
  const auto place =
      std::ranges::partition_point(FPlayers, [&](const TPlayer* other) { return Compare(*other, player) < 0; });
  if (place == FPlayers.end() || Compare(**place, player) != 0) FPlayers.insert(place, &player);
}

int TPlayerGeneralSort::Compare(const TPlayer& a, const TPlayer& b) const {
  for (const TKey key : FKeys) {
    if (key == TKey::Name) {
      if (const int order = CompareNames(GetSortName(a), GetSortName(b))) return order;
    } else {
      const double first = GetFigure(key, a, FOrganization), second = GetFigure(key, b, FOrganization);
      if (first != second) return first > second ? -1 : 1;
    }
  }
  return ToInt(a.GetId()) - ToInt(b.GetId());
}

}  // namespace storage
