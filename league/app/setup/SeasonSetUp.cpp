#include "league/app/setup/SeasonSetUp.h"

#include <algorithm>

#include "storage/teams/Organization.h"

namespace league {

namespace {

// Backwards for a negative number.
void RotateCollection(engine::RSeriesLineups& lineups, int games) {
  for (storage::TLineupList* list : {&lineups.Rotation, &lineups.VsRight, &lineups.VsLeft}) {
    const int size = static_cast<int>(list->size());
    if (size > 1) std::ranges::rotate(*list, list->begin() + (games % size + size) % size);
  }
}

storage::TRules TakeChanges(storage::TRules own, const storage::TRules& before, const storage::TRules& after) {
  const auto take = [&](auto... fields) {
    ((after.*fields != before.*fields ? void(own.*fields = after.*fields) : void()), ...);
  };
  using R = storage::TRules;
  take(&R::SkillLevel, &R::DesignatedHitter, &R::WalkWithBasesFull, &R::SacrificeWithTwoOuts, &R::BuntForHit,
       &R::InfieldInWithThirdEmpty, &R::ExitDuringGame, &R::BallparkEffects);
  return own;
}

std::optional<storage::TManager> CopyManager(const storage::TManager* manager) {
  return manager ? std::optional(*manager) : std::nullopt;
}

}  // namespace

void ApplyRulesToComponent(storage::TBBComponent& component, const storage::TRules& before,
                           const storage::TRules& rules) {
  component.SetRules(rules);
  for (const auto kind : {storage::TComponentKind::Conference, storage::TComponentKind::Division}) {
    for (storage::TBBComponent* part : component.CreateComponentList(kind)) {
      if (part != &component && part->GetRules()) part->SetRules(TakeChanges(*part->GetRules(), before, rules));
    }
  }
}

void SetGameRules(storage::TSchedule& schedule, storage::TComponentId team, int day, int gameOfDay,
                  const std::optional<storage::TRules>& rules) {
  storage::TGame* game = schedule.EditTeamGame(team, day);
  if (game) game->Rules.at(static_cast<std::size_t>(gameOfDay - 1)) = rules;
}

void SetGameAssignment(storage::TSchedule& schedule, storage::TComponentId team, int day, int gameOfDay,
                       const engine::TLineupCard* card) {
  storage::TGame* game = schedule.EditTeamGame(team, day);
  if (!game) return;
  const auto index = static_cast<std::size_t>(gameOfDay - 1);
  game->GetSide(team).Lineups.at(index) = card ? std::optional(card->SaveAsLineup("$temp")) : std::nullopt;
  game->GetSide(team).Managers.at(index) = CopyManager(card ? card->GetManager() : nullptr);
}

engine::RSeriesLineups GetComingLineups(const storage::TSchedule& schedule, storage::TComponentId team) {
  const storage::TTeamSchedule* defaults = schedule.GetTeamScheduleById(team);
  if (!defaults) return {};
  engine::RSeriesLineups lineups{defaults->Rotation, defaults->AgainstRight, defaults->AgainstLeft};
  RotateCollection(lineups, schedule.GetGamesPlayed(team));
  return lineups;
}

void SetTeamDefaults(storage::TSchedule& schedule, storage::TComponentId team, const storage::TManager* manager,
                     engine::RSeriesLineups coming) {
  RotateCollection(coming, -schedule.GetGamesPlayed(team));
  schedule.EditTeamSchedule(team) = {team, CopyManager(manager), std::move(coming.Rotation), std::move(coming.VsRight),
                                     std::move(coming.VsLeft)};
}

void SetAllManagers(storage::TSchedule& schedule, const storage::TManager& manager) {
  for (const auto& team : schedule.GetOrganization().GetTeams()) {
    schedule.EditTeamSchedule(team->GetId()).Manager = manager;
  }
}

void SetAllManagerModes(storage::TSchedule& schedule, storage::TManagerMode mode) {
  for (const auto& team : schedule.GetOrganization().GetTeams()) {
    std::optional<storage::TManager>& manager = schedule.EditTeamSchedule(team->GetId()).Manager;
    if (manager) manager->SetMode(mode);
  }
}

}  // namespace league
