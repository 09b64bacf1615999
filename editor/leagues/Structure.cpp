#include "editor/leagues/Structure.h"

#include <algorithm>

#include "platform/Processes.h"
#include "storage/season/Schedule.h"

namespace editor {

using enum TComponentKind;
using platform::TProgram;
using storage::TOrganizationFlag;

namespace {

std::string GetProgramName(TProgram program) {
  return std::string(platform::GetProgram(program).Caption);
}

// The games that go with a component's teams, as a sentence.
std::string DescribeGames(const TBBComponent& component) {
  const storage::TSchedule& schedule = component.GetOrganization().GetSchedule();
  const auto teams = component.CreateComponentList(Team);
  int count = 0;
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      const bool isTheirs = std::ranges::any_of(teams, [game](const auto* team) { return game->Has(team->GetId()); });
      if (isTheirs) count += game->GetGameState(2) == storage::TGameStatus::None ? 1 : 2;
    }
  }
  if (count == 0) return "";
  return count == 1 ? "\rSo will 1 scheduled game." : "\rSo will " + std::to_string(count) + " scheduled games.";
}

bool ConfirmDeletion(TEditorUser& user, const TBBComponent& component) {
  if (!Has(component, Team)) return true;
  const std::string question = "Delete " + GetFullName(component) + "?\r", games = DescribeGames(component);
  switch (component.GetKind()) {
    case Conference:
      return user.AskBeforeLoss("Delete League?",
                                question + "All teams included in this league will be DELETED!" + games);
    case Division:
      return user.AskBeforeLoss("Delete Division?",
                                question + "All teams included in this division will be DELETED!" + games);
    default:
      return user.AskBeforeLoss("Delete Team?", question + "This team's roster and lineups will be DELETED!" + games);
  }
}

void AddStatus(std::string& status, bool applies, const std::string& text) {
  if (applies) status += (status.empty() ? "" : ", ") + text;
}

}  // namespace

std::vector<TBBComponent*> GetPlacesFor(TComponentKind kind, const TOrganization& organization) {
  std::vector<TBBComponent*> places;
  if (kind != Division && kind != Team) return places;
  for (TBBComponent* league : organization.CreateComponentList(Conference)) {
    const auto divisions = league->CreateComponentList(Division);
    if (kind == Division || divisions.empty()) {
      places.push_back(league);
    } else {
      places.insert(places.end(), divisions.begin(), divisions.end());
    }
  }
  return places;
}

std::vector<TBBComponent*> GetMoveTargets(const TBBComponent& component) {
  std::vector<TBBComponent*> targets = GetPlacesFor(component.GetKind(), component.GetOrganization());
  std::erase(targets, component.GetParent());
  return targets;
}

TBBComponent& GetPlaceAt(TComponentKind kind, TBBComponent& row) {
  TBBComponent* place = &row;
  while (place->GetKind() >= kind) place = place->GetParent();
  return *place;
}

bool CanAddTeamAt(const TBBComponent* row) {
  return !row || row->GetKind() != Conference || !Has(*row, Division);
}

bool CanDropOn(const TBBComponent& dragged, const TBBComponent& row) {
  const TOrganization& target = row.GetOrganization();
  if (IsProtected(target)) return false;
  const bool isElsewhere = row.GetParent() != dragged.GetParent() && &row != dragged.GetParent();
  switch (dragged.GetKind()) {
    case Conference: return &dragged.GetOrganization() != &target && row.GetKind() <= Conference;
    case Division: return isElsewhere && (row.GetKind() != Team || row.GetParent() == &target);
    case Team: return isElsewhere && CanAddTeamAt(&row);
    default: return false;
  }
}

TTeam& AddTeam(const REditing& editing, TBBComponent& parent, const RNameObjectXFer& names) {
  TOrganization& organization = parent.GetOrganization();
  const std::size_t teamsBefore = organization.GetTeams().size();
  TTeam& team = organization.AddTeam(nullptr, names.GetName(), names.GetCity(), names.GetInitials());
  team.SetParentComponent(parent);
  editing.Changes.NotifyComponentChange(TComponentChange::Added, team);
  WarnOfManyTeams(editing.User, organization, teamsBefore);
  return team;
}

void RenameComponent(const REditing& editing, TBBComponent& component, const RNameObjectXFer& names) {
  storage::RComponentRecord record = component.GetRecord();
  if (component.GetKind() == Team) record.SecondName = names.GetCity();
  record.Name = names.GetName();
  record.Abbreviation = names.GetInitials();
  if (record == component.GetRecord()) return;
  component.SetRecord(record);
  editing.Changes.NotifyComponentChange(TComponentChange::Changed, component);
}

void MoveComponent(const REditing& editing, TBBComponent& component, TBBComponent& row) {
  TBBComponent& parent = GetPlaceAt(component.GetKind(), row);
  if (&parent == component.GetParent()) return;
  if (component.GetKind() == Division && parent.GetKind() == Conference) {
    const auto others = parent.CreateComponentList(Division);
    component.SetNames(MakeUniqueName(component.GetName(), false, others), "",
                       MakeUniqueName(component.GetAbbreviation(), true, others));
    if (others.empty()) {
      for (TBBComponent* team : parent.CreateComponentList(Team)) team->SetParentComponent(component);
    }
  }
  component.SetParentComponent(parent);
  editing.Changes.NotifyComponentChange(TComponentChange::Changed, component);
}

bool DeleteComponent(const REditing& editing, TBBComponent& component) {
  TOrganization& organization = component.GetOrganization();
  if (!RefuseWhileOtherProgram(editing.User, TProgram::Game)) return false;
  if (IsProtected(organization) || organization.Is(TOrganizationFlag::HasStatistics)) return false;
  if (!ConfirmDeletion(editing.User, component)) return false;
  if (Has(component, Team)) NoteLoss(organization, GetFullName(component));
  for (const TBBComponent* team : component.CreateComponentList(Team))
    organization.GetSchedule().RemoveTeam(team->GetId());
  editing.Changes.NotifyComponentChange(TComponentChange::Removed, component);
  organization.RemoveComponent(component);
  editing.Changes.NotifyRefresh();
  return true;
}

bool DeleteOrganization(const REditing& editing, TOrganization& organization) {
  TEditorUser& user = editing.User;
  if (IsProtected(organization) || !RefuseWhileOtherProgram(user, TProgram::Game)) return false;
  if (organization.Is(TOrganizationFlag::HasStatistics) && !RefuseWhileOtherProgram(user, TProgram::Statistics)) {
    return false;
  }
  if (!user.AskBeforeLoss("Delete " + organization.GetName(),
                          "Do you want to delete " + organization.GetName() +
                              " including all teams, rosters, lineups and all other files in the organization folder?" +
                              DescribeOwnFiles(organization.GetFolder()))) {
    return false;
  }
  NoteLoss(organization, organization.GetName());
  editing.Changes.NotifyComponentChange(TComponentChange::Removed, organization);
  organization.GetDataDisk().RemoveOrganization(organization);
  editing.Changes.NotifyRefresh();
  return true;
}

void NoteLoss(const TOrganization& organization, const std::string& loss) {
  if (!organization.IsNew()) organization.GetDataDisk().AddUnsavedLoss(loss);
}

std::string DescribeOwnFiles(const std::filesystem::path& folder) {
  std::vector<std::string> places = platform::FindFiles(folder, "ORG*");  // of a data disk's folder
  places.insert(places.begin(), "");
  std::vector<std::string> names;
  for (const std::filesystem::path place : places) {
    for (const char* pattern : {"*.BKP", "*.LPF", "*.CSV"}) {
      for (const std::string& name : platform::FindFiles(folder / place, pattern))
        names.push_back((place / name).string());
    }
  }
  if (names.empty()) return "";
  constexpr std::size_t MostNames = 12;  // with more, the question's buttons leave a small screen
  std::string text = "\n\nThese backups, transfer files and schedules lie in the folder and will be deleted, too:";
  const std::size_t shown = names.size() <= MostNames ? names.size() : MostNames - 1;
  for (std::size_t i = 0; i < shown; ++i) text += '\n' + names[i];
  if (shown < names.size()) text += "\nand " + std::to_string(names.size() - shown) + " more";
  return text;
}

bool RefuseWhileOtherProgram(TEditorUser& user, TProgram program) {
  if (!platform::IsRunning(program)) return true;
  user.Refuse("Deletion Error", "Chosen deletion cannot be performed while " + GetProgramName(program) + " is active.");
  return false;
}

void WarnOfManyTeams(TEditorUser& user, const TOrganization& organization, std::size_t teamsBefore,
                     std::string_view ending) {
  constexpr std::size_t SchedulerLimit = 64;
  if (teamsBefore > SchedulerLimit || organization.GetTeams().size() <= SchedulerLimit) return;
  user.Notify(
      platform::TNoticeKind::Warning, "Warning",
      ("The " + GetProgramName(TProgram::League) + " Automatic Scheduler will only work with a maximum of 64 teams")
          .append(ending));
}

void ReadTeams(const TBBComponent& component) {
  for (TBBComponent* team : component.CreateComponentList(Team)) {
    AsTeam(team)->GetRosterPlayers();
    AsTeam(team)->GetLineups();
  }
}

std::string GetStatusText(const TOrganization& organization) {
  if (IsProtected(organization)) return "Protected";
  std::string status;
  if (const TOrganization* partner = organization.GetPartner()) {
    status = (organization.HasFarm() ? "Has Farm (" : "Farm (") + partner->GetAbbreviation() + ")";
  }
  AddStatus(status, IsAIMActive(organization), "AIM");
  AddStatus(status, organization.Is(TOrganizationFlag::HasInterConferenceGames), "IL");
  AddStatus(status, organization.Is(TOrganizationFlag::HasStatistics), "Statistics");
  AddStatus(status, organization.IsModified(), "Changed");
  return status;
}

std::string GetStatusText(const TTeam& team) {
  std::string status;
  AddStatus(status, team.HasFarm(), "Has Farm");
  AddStatus(status, team.IsModified(), "Changed");
  return status;
}

}  // namespace editor
