#pragma once

#include <optional>

#include "engine/game/Engine.h"
#include "storage/season/Schedule.h"

// How the user's choices of rules, managers and lineups go into a season. Nothing is saved here.
namespace league {

// The leagues and divisions in it that have rules of their own take what the user has changed, and keep the rest. The
// others go on inheriting.
void ApplyRulesToComponent(storage::TBBComponent& component, const storage::TRules& before,
                           const storage::TRules& rules);

// Without rules, or without a card, the game gets those of its teams again.
void SetGameRules(storage::TSchedule& schedule, storage::TComponentId team, int day, int gameOfDay,
                  const std::optional<storage::TRules>& rules);
void SetGameAssignment(storage::TSchedule& schedule, storage::TComponentId team, int day, int gameOfDay,
                       const engine::TLineupCard* card);  // its lineup and its manager

// A team's rotation and lineups with those of its next game first, as the user sees and gives them.
engine::RSeriesLineups GetComingLineups(const storage::TSchedule& schedule, storage::TComponentId team);
void SetTeamDefaults(storage::TSchedule& schedule, storage::TComponentId team, const storage::TManager* manager,
                     engine::RSeriesLineups coming);

void SetAllManagers(storage::TSchedule& schedule, const storage::TManager& manager);
void SetAllManagerModes(storage::TSchedule& schedule, storage::TManagerMode mode);

}  // namespace league
