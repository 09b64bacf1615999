#include "editor/leagues/Rosters.h"

#include "editor/leagues/Copying.h"
#include "editor/leagues/Structure.h"
#include "editor/leagues/TeamsOfPlayers.h"

namespace editor {

namespace {

// The teams of the organization that have him; without any, those of the organization whose farm it is.
std::vector<TTeam*> GetHolders(const TOrganization& organization, const TPlayer& player) {
  const TTeamsOfPlayers teams(organization);
  const std::vector<TTeam*> own = teams.GetTeamsIn(organization, player);
  return own.empty() && organization.IsFarm() ? teams.GetTeams(player) : own;
}

// "Gullhaven Gulls" or "2 teams"; empty: he is free.
std::string DescribeHolders(const TOrganization& organization, const TPlayer& player) {
  const auto holders = GetHolders(organization, player);
  if (holders.empty()) return "";
  return holders.size() == 1 ? GetFullName(*holders.front()) : std::to_string(holders.size()) + " teams";
}

std::string ListLineups(const TTeam& team, const TPlayer& player) {
  std::string names;
  for (const storage::TLineup& lineup : team.GetLineups()) {
    if (lineup.FindPlayerSlot(player.GetId()) != 0) names += (names.empty() ? "" : ", ") + lineup.GetName();
  }
  return names;
}

std::string GetDraftQuestion(const TTeam& team, const TPlayer& player) {
  return "Draft " + GetFullName(player) + " onto " + GetFullName(team) + "?";
}

}  // namespace

void AddRosterPlayer(const TChanges& changes, TTeam& team, const TPlayer& player, TDraftKind draft) {
  if (!team.AddPlayer(player.GetId())) return;
  changes.NotifyPlayerChange(TPlayerChange::Added, {team, player, draft});
  changes.NotifyComponentChange(TComponentChange::Roster, team);
}

void RemoveRosterPlayer(const TChanges& changes, TTeam& team, const TPlayer& player, TDraftKind draft) {
  if (!HasPlayer(team, player)) return;
  const bool lineupsChanged = team.RemovePlayer(player.GetId());
  changes.NotifyPlayerChange(TPlayerChange::Removed, {team, player, draft});
  changes.NotifyComponentChange(TComponentChange::Roster, team);
  if (lineupsChanged) changes.NotifyComponentChange(TComponentChange::Lineups, team);
}

void RemoveAllRosterPlayers(const TChanges& changes, TTeam& team) {
  if (!team.GetRosterPlayers().empty()) NoteLoss(team.GetOrganization(), "The roster of " + GetFullName(team));
  for (const TPlayer* player : team.GetRosterPlayers()) {
    if (player) RemoveRosterPlayer(changes, team, *player);
  }
}

bool TRosterMoves::HasRoomFor(const TTeam& team, const TPlayer& player) const {
  if (!RosterIsFull(team)) return true;
  FUser.Notify(platform::TNoticeKind::Warning, GetFullName(player), "Roster is full. Cannot acquire player.");
  return false;
}

// He leaves first: that step reads the old team's lineups, and may fail. It isn't a cut, and between a team and its
// farm it isn't a pick either.
void TRosterMoves::Move(const TPlayer& player, TTeam& from, TTeam& to) const {
  const std::string lineups = ListLineups(from, player);
  RemoveRosterPlayer(FChanges, from, player);
  AddRosterPlayer(FChanges, to, player, from.GetPartner() == &to ? TDraftKind::None : FDraft);
  TellOfGaps(player, from, lineups);
}

// During a draft nobody has the time to fill them.
void TRosterMoves::TellOfGaps(const TPlayer& player, const TTeam& team, const std::string& lineups) const {
  if (lineups.empty() || FDraft != TDraftKind::None) return;
  FUser.Notify(platform::TNoticeKind::Information, GetFullName(player),
               "His slot is now empty in these lineups of " + GetFullName(team) + ": " + lineups +
                   ". To fill it, choose Select > Team Lineup.");
}

bool TRosterMoves::Acquire(TTeam& team, const TPlayer& player, TTeam* formerTeam) const {
  if (IsProtected(team.GetOrganization()) || HasPlayer(team, player) || !HasRoomFor(team, player)) return false;
  const std::string name = GetFullName(player), question = GetDraftQuestion(team, player);
  if (formerTeam) {
    if (!FUser.Ask("CONFIRM", "Release " + name + " from " + GetFullName(*formerTeam) + "\rand " + question))
      return false;
    Move(player, *formerTeam, team);
    return true;
  }
  const std::string holders = DescribeHolders(team.GetOrganization(), player);
  if (!holders.empty() && !FUser.Ask("CONFIRM", name + " is already on " + holders + ".\r" + question)) return false;
  AddRosterPlayer(FChanges, team, player, FDraft);
  return true;
}

bool TRosterMoves::Release(TTeam& team, const TPlayer& player) const {
  const TOrganization& organization = team.GetOrganization();
  if (IsProtected(organization) || !HasPlayer(team, player)) return false;
  if (!FUser.AskBeforeLoss("Release Player?", "Release " + GetFullName(player) + " from " + GetFullName(team) + " (" +
                                                  organization.GetName() + ") ?")) {
    return false;
  }
  const std::string lineups = ListLineups(team, player);
  RemoveRosterPlayer(FChanges, team, player, FDraft);
  TellOfGaps(player, team, lineups);
  return true;
}

bool TRosterMoves::Promote(TTeam& team, const TPlayer& player) const {
  if (IsProtected(team.GetOrganization()) || !team.HasFarm() || HasPlayer(team, player)) return false;
  if (RosterIsFull(team)) {
    FUser.Refuse("ERROR", "The team roster is full.");
    return false;
  }
  if (!FUser.Ask("PROMOTE?", "Promote " + GetFullName(player) + " up to the majors?")) return false;
  Move(player, *team.GetPartner(), team);
  return true;
}

bool TRosterMoves::SendDown(TTeam& team, const TPlayer& player) const {
  if (IsProtected(team.GetOrganization()) || !team.HasFarm()) return false;
  if (RosterIsFull(*team.GetPartner())) {
    FUser.Refuse("ERROR", "The farm team roster is full.");
    return false;
  }
  if (!FUser.Ask("Send Down?", "Send " + GetFullName(player) + " down to the farm team?")) return false;
  Move(player, team, *team.GetPartner());
  return true;
}

const TPlayer* TRosterMoves::Transfer(TTeam& team, const TPlayer& player, const TOrganization& source,
                                      TTeam* sourceTeam) const {
  const TOrganization& organization = team.GetOrganization();
  if (IsProtected(organization)) {
    FUser.Refuse("Transfer Error",
                 "Cannot transfer players to a protected organization (" + organization.GetName() + ").");
    return nullptr;
  }
  const TDataDisk& disk = source.GetDataDisk();
  const bool isSameDisk = &disk == &GetDiskOf(team);
  const TPlayer* known = isSameDisk ? &player : GetDiskOf(team).FindSamePlayer(player.GetRecord());
  if (known && HasPlayer(team, *known)) {
    const std::string name = GetFullName(player), nameHere = GetFullName(*known);
    FUser.Refuse("Transfer Error",
                 name + " is already on the roster" + (name == nameHere ? "." : ", as " + nameHere + "."));
    return nullptr;
  }
  if (!HasRoomFor(team, player)) return nullptr;
  if (!isSameDisk) return TransferFromOtherDisk(team, player, disk);

  // A team of an organization that has nothing to do with this one keeps him.
  const TOrganization* former = sourceTeam ? &sourceTeam->GetOrganization() : nullptr;
  const bool releases =
      former && (former == &organization || former == organization.GetPartner()) && !IsProtected(*former);
  if (!releases && GetHolders(organization, player).empty() &&
      !FUser.Ask("Confirm", "Draft " + GetFullName(player) + " from the " + disk.GetName() + " data disk onto " +
                                GetFullName(team) + "?")) {
    return nullptr;
  }
  return Acquire(team, player, releases ? sourceTeam : nullptr) ? &player : nullptr;
}

const TPlayer* TRosterMoves::TransferFromOtherDisk(TTeam& team, const TPlayer& player, const TDataDisk& source) const {
  TDataDisk& disk = GetDiskOf(team);
  const TPlayer* known = disk.FindSamePlayer(player.GetRecord());
  const bool isNew = !known;
  if (isNew && DataDiskFullMessage(FUser, disk)) return nullptr;
  std::string question = "Copy " + GetFullName(player) + " from the " + source.GetName() + " data disk to the " +
                         disk.GetName() + " data disk and draft him onto " + GetFullName(team) + "?";
  if (known) {
    question += "\n\nThe " + disk.GetName() + " data disk already has him as " + GetFullName(*known) +
                ". He keeps that name and his ratings there.";
    const std::string holders = DescribeHolders(team.GetOrganization(), *known);
    if (!holders.empty()) question += " He is already on " + holders + ".";
  }
  if (!FUser.Ask("Confirm", question)) return nullptr;
  const auto extension = isNew && !HasNameExtension(player) ? AskNameExtension(FUser, source, true) : "";
  if (!extension) return nullptr;
  const TPlayer* copy = CopyPlayerToDataDisk(player, disk, *extension);
  AddRosterPlayer(FChanges, team, *copy, FDraft);
  return copy;
}

void TRosterMoves::Unaffiliate(const TOrganization& organization, const TPlayer& player) const {
  const TTeamsOfPlayers teams(organization);
  for (TTeam* team : teams.GetTeams(player)) Release(*team, player);
}

void TRosterMoves::UnaffiliateAll(const TOrganization& organization) const {
  const char* caption = "Confirm Roster Delete";
  if (IsProtected(organization)) return;
  if (!FUser.AskOrCancel(caption,
                         "Drop all existing roster players from all teams in " + organization.GetName() + "?")) {
    return;
  }
  std::vector<const TOrganization*> sides = {&organization};
  if (organization.HasFarm() && FUser.AskBeforeLoss(caption, "Drop all players from FARM ORGANIZATION teams?")) {
    sides.push_back(organization.GetPartner());
  }
  for (const TOrganization* side : sides) ReadTeams(*side);
  for (const TOrganization* side : sides) {
    for (const auto& team : side->GetTeams()) RemoveAllRosterPlayers(FChanges, *team);
  }
}

}  // namespace editor
