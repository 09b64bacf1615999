#pragma once

#include "storage/teams/DataDisk.h"
#include "storage/teams/Organization.h"

namespace editor {

// What the editor changes. In its words a conference is a league.
using storage::TBBComponent;
using storage::TComponentKind;
using storage::TDataDisk;
using storage::TOrganization;
using storage::TPlayer;
using storage::TPlayerId;
using storage::TTeam;

inline bool IsProtected(const TOrganization& organization) {
  return organization.Is(storage::TOrganizationFlag::StatisticsLocked);
}

inline bool IsAIMActive(const TOrganization& organization) {
  return organization.Is(storage::TOrganizationFlag::AIMActive);
}

inline TDataDisk& GetDiskOf(const TBBComponent& component) {
  return component.GetOrganization().GetDataDisk();
}

// None for a component of another kind, or for none.
inline TTeam* AsTeam(TBBComponent* component) {
  return component && component->GetKind() == TComponentKind::Team ? static_cast<TTeam*>(component) : nullptr;
}

inline std::string GetFullName(const TBBComponent& component) {
  return component.GetFullName();
}

inline std::string GetFullName(const TPlayer& player) {
  return player.GetName(storage::TNameFormat::FirstLast);
}

inline bool HasPlayer(const TTeam& team, const TPlayer& player) {
  return team.GetRosterIndex(player.GetId()).has_value();
}

inline bool RosterIsFull(const TTeam& team) {
  return team.GetRoster().size() >= TTeam::RosterLimit;
}

inline bool Has(const TBBComponent& component, TComponentKind kind) {
  return !component.CreateComponentList(kind).empty();
}

}  // namespace editor
