#include "league/app/players/PlayerStatusList.h"

#include <algorithm>

#include "league/season/results/AfterGame.h"
#include "storage/season/InjuryFile.h"
#include "storage/season/Schedule.h"
#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace league {

namespace {

// 0: he hasn't been hurt.
int FindInjuryEnd(const storage::TOrganization& organization, storage::TPlayerId player) {
  int end = 0;
  for (const storage::tYTDInjuredPlayer& injury : GetInjuries(organization)) {
    if (injury.Player == player && !IsDisabledList(injury.Restriction)) end = injury.FirstDay + injury.Length + 1;
  }
  return end;
}

}  // namespace

// The days of an initial record aren't those that are left today. An injury lasts from the start of the season, a
// disabled list from the day on which he was placed there.
int tPlyrListElement::GetFirstCountedDay(storage::TRestriction restriction) const {
  if (!IsInitial()) return When.Day;
  return IsDisabledList(restriction) ? std::max(0, Status.RestrictionEnd - Status.RestrictionLength) : 0;
}

TPlayerStatusList::TPlayerStatusList(storage::TSchedule& schedule, storage::TAimRecordKind kind,
                                     const storage::TTeam* team)
    : FSchedule(schedule), FKind(kind), FIncludesFarm(team ? team->HasFarm() : schedule.GetOrganization().HasFarm()) {
  const storage::TOrganization& organization = schedule.GetOrganization();
  storage::TPlayerGeneralSort players({storage::TPlayerSortKey::Name});
  if (team) {
    for (const storage::TTeam* club :
         {team, static_cast<const storage::TTeam*>(FIncludesFarm ? team->GetPartner() : nullptr)}) {
      if (!club) continue;
      for (const storage::TPlayer* player : club->GetRosterPlayers()) {
        if (player) players.Insert(*player);
      }
    }
  } else {
    for (const auto& player : organization.GetDataDisk().GetPlayers()) players.Insert(*player);
  }
  for (const storage::TPlayer* player : players.GetPlayers()) {
    Add(*player, team ? team : season::FindTeamOfPlayer(organization, player->GetId()));
  }
}

void TPlayerStatusList::Add(const storage::TPlayer& player, const storage::TTeam* team) {
  const storage::RSeasonSettings& settings = FSchedule.GetSeasonSettings();
  storage::RGameDay when{FSchedule.GetCurrentDay(), settings.GamesPerTeam, settings.GamesPerTeam};
  if (team && &team->GetOrganization() == &FSchedule.GetOrganization()) {
    when = {
        .Day = FSchedule.GetNextPlayDay(team->GetId(), settings.LeaguePlay ? storage::TSchedule::LeaguePlaySpan : 1),
        .TeamGames = team->GetGamesTotal(),
        .SeasonGames = settings.GamesPerTeam + team->GetGamesAdjustment()};
  }
  tPlyrListElement& element = FElements.emplace_back(&player, team, when, GetManager().GetPlayerStatus(player, FKind));
  element.InjuryEnd = IsDisabledList(element.Status.Restriction) && !IsInitial()
                          ? FindInjuryEnd(FSchedule.GetOrganization(), player.GetId())
                          : element.Status.RestrictionEnd;
}

storage::TAPMManager& TPlayerStatusList::GetManager() const {
  return *FSchedule.GetAPMManager();
}

void TPlayerStatusList::Change(std::size_t element, const storage::TPlayerAPMStatus& status) {
  FElements.at(element).Status = status;
  FElements.at(element).IsModified = true;
}

bool TPlayerStatusList::IsChanged() const {
  return std::ranges::any_of(FElements, &tPlyrListElement::IsModified);
}

std::optional<storage::tYTDInjuredPlayer> TPlayerStatusList::GetNewPlacement(const tPlyrListElement& element) const {
  const storage::TPlayerAPMStatus& status = element.Status;
  const storage::TPlayerAPMStatus before = GetManager().GetPlayerStatus(*element.Player, FKind);
  const bool isSame = before.Restriction == status.Restriction && before.RestrictionEnd == status.RestrictionEnd &&
                      before.RestrictionLength == status.RestrictionLength;
  if (isSame || !IsDisabledList(status.Restriction)) return std::nullopt;
  const bool isLong = status.Restriction == storage::TRestriction::SixtyDayList;
  return {{.Player = status.Player,
           .Team = element.Team ? element.Team->GetId() : storage::TComponentId::None,
           .Restriction = status.Restriction,
           .UsageRole = status.UsageRole,
           .FirstDay = static_cast<std::int16_t>(status.RestrictionEnd - status.RestrictionLength),
           .Length = status.RestrictionLength,
           .Source = isLong ? storage::tYTDInjuredPlayer::TSource::LongList
                            : storage::tYTDInjuredPlayer::TSource::ShortList}};
}

// When the save fails the players stay marked, so that it can be tried again.
void TPlayerStatusList::Save() {
  std::vector<storage::TPlayerAPMStatus> statuses;
  std::vector<storage::tYTDInjuredPlayer> placements;
  for (const tPlyrListElement& element : FElements) {
    if (!element.IsModified) continue;
    statuses.push_back(element.Status);
    if (const auto placement = GetNewPlacement(element)) placements.push_back(*placement);
  }
  GetManager().SaveNow(statuses, placements);
  for (tPlyrListElement& element : FElements) element.IsModified = false;
}

void TPlayerStatusList::RecomputeSeasonFactors(bool fullSeason) {
  if (IsChanged()) Save();
  std::vector<const storage::TPlayer*> players;
  for (const tPlyrListElement& element : FElements) players.push_back(element.Player);
  GetManager().RecomputeInitialPositionPlayers(players, fullSeason);
  for (tPlyrListElement& element : FElements) element.Status = GetManager().GetPlayerStatus(*element.Player, FKind);
}

}  // namespace league
