#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "editor/leagues/Editing.h"
#include "editor/leagues/Names.h"
#include "platform/Programs.h"

namespace editor {

// How leagues, divisions and teams come, move and go.

// The leagues that can take a division; for a team the divisions, and the leagues that have none.
std::vector<TBBComponent*> GetPlacesFor(TComponentKind kind, const TOrganization& organization);
std::vector<TBBComponent*> GetMoveTargets(const TBBComponent& component);  // the same, without its present place

// The new parent of a component of that kind that is put on `row`: the row itself, or the nearest above it that can
// hold one.
TBBComponent& GetPlaceAt(TComponentKind kind, TBBComponent& row);

bool CanAddTeamAt(const TBBComponent* row);  // none: the organization is empty
bool CanDropOn(const TBBComponent& dragged, const TBBComponent& row);

TTeam& AddTeam(const REditing& editing, TBBComponent& parent, const RNameObjectXFer& names);
void RenameComponent(const REditing& editing, TBBComponent& component, const RNameObjectXFer& names);
void MoveComponent(const REditing& editing, TBBComponent& component, TBBComponent& row);

// Both ask the user first. True: it was deleted.
bool DeleteComponent(const REditing& editing, TBBComponent& component);
bool DeleteOrganization(const REditing& editing, TOrganization& organization);

// Remembers what the user has deleted, in words for him, until it is saved. Of an organization that was never saved
// there is nothing to bring back.
void NoteLoss(const TOrganization& organization, const std::string& loss);

// For the question before a data disk's or an organization's folder is deleted: the backups, transfer files and
// exported schedules that lie in it. Empty: there are none.
std::string DescribeOwnFiles(const std::filesystem::path& folder);

// Whether a deletion may go on. If not, the user is told which program is in the way.
bool RefuseWhileOtherProgram(TEditorUser& user, platform::TProgram program);

// Warns the user when an organization has just outgrown the automatic scheduler.
void WarnOfManyTeams(TEditorUser& user, const TOrganization& organization, std::size_t teamsBefore,
                     std::string_view ending = "");

// Reads the rosters and lineups of all its teams: a damaged file throws now, not halfway through a change.
void ReadTeams(const TBBComponent& component);

// For the lists of organizations and of teams: "Has Farm (HFS), AIM, Changed".
std::string GetStatusText(const TOrganization& organization);
std::string GetStatusText(const TTeam& team);

}  // namespace editor
