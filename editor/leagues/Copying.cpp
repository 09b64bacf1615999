#include "editor/leagues/Copying.h"

#include <algorithm>
#include <map>

#include "editor/leagues/Structure.h"
#include "editor/leagues/TeamsOfPlayers.h"
#include "storage/season/Schedule.h"

namespace editor {

using enum TComponentKind;

namespace {

constexpr char ExportError[] = "Export Error";

storage::TLineup TranslateLineup(const storage::TLineup& source, const std::map<TPlayerId, TPlayerId>& newIds) {
  storage::TLineup lineup(source.GetName());
  std::optional<double> runValue = source.GetRunValue();
  for (int slot = 1; slot <= storage::TLineup::SlotCount; ++slot) {
    const auto [player, position] = source.GetSlot(slot);
    if (newIds.contains(player)) {
      lineup.SetSlot(slot, newIds.at(player), position);
    } else {
      if (player != TPlayerId::None) runValue.reset();
      lineup.SetSlot(slot, TPlayerId::None, storage::GetEmptySlotsPosition(position));
    }
  }
  lineup.SetRunValue(runValue);  // a lineup forgets it with each change of a batter
  for (const TPlayerId player : source.GetBench()) {
    if (newIds.contains(player)) lineup.AddListed(newIds.at(player));
  }
  return lineup;
}

void TellOfMissingPlayers(TEditorUser& user, const TComponentCopier& copier) {
  if (!copier.HasLeftPlayersOut()) return;
  user.Refuse(ExportError,
              " Players were not all added because the data disk already has the maximum number of players.");
}

void TellOfKnownPlayers(TEditorUser& user, const TComponentCopier& copier, const TDataDisk& target) {
  constexpr std::size_t mostNames = 20;  // so that the box stays on the screen
  if (copier.GetKnownPlayers() == 0) return;
  std::string text = "The " + target.GetName() + " data disk already had " + std::to_string(copier.GetKnownPlayers()) +
                     " of these players. They keep the ratings that they have there.";
  const std::vector<std::string>& names = copier.GetOtherNames();
  if (!names.empty()) text += "\n\nPlayers who have another name there: " + std::to_string(names.size());
  for (std::size_t i = 0; i < std::min(names.size(), mostNames); ++i) text += '\n' + names[i];
  if (names.size() > mostNames) text += "\n...";
  user.Notify(platform::TNoticeKind::Information, "Known Players", text);
}

// The copy may have the season's mark behind its last name, which then is cut.
bool HasSameName(const TPlayer& player, const TPlayer& copy) {
  constexpr std::size_t uncut = 11;
  return player.GetRecord().FirstName == copy.GetRecord().FirstName &&
         copy.GetRecord().LastName.starts_with(player.GetRecord().LastName.substr(0, uncut));
}

std::string GetExportQuestion(const TOrganization& source, const TDataDisk& target) {
  std::string contents = " ";
  if (Has(source, Conference)) {
    contents = std::string(" and its leagues") + (Has(source, Division) ? ", divisions" : "") +
               (Has(source, Team) ? ", teams, and players " : " ");
  } else if (Has(source, Team)) {
    contents = " and its teams, and players ";
  }
  return "Export " + source.GetName() + " organization" + contents + "from the " + source.GetDataDisk().GetName() +
         " data disk to the " + target.GetName() + " data disk?";
}

std::string GetExportQuestion(const TBBComponent& source, const TOrganization& target) {
  const bool isTeam = source.GetKind() == Team, hasDivisions = source.GetKind() == Conference && Has(source, Division);
  const std::string start = "Export " + GetFullName(source), from = source.GetOrganization().GetName();
  if (&GetDiskOf(source) == &target.GetDataDisk()) {
    const char* contents = isTeam         ? " from "
                           : hasDivisions ? " and its divisions and teams from "
                                          : " and its teams from ";
    return start + contents + from + " to " + target.GetName() + "?";
  }
  const char* contents = isTeam         ? " and its players from "
                         : hasDivisions ? " and its divisions, teams, and players from "
                                        : " and its teams and players from ";
  return start + contents + from + " on the " + GetDiskOf(source).GetName() + " data disk to " + target.GetName() +
         " on the " + target.GetDataDisk().GetName() + " data disk?";
}

TBBComponent* ChoosePlace(TEditorUser& user, const TBBComponent& source, TOrganization& target) {
  const std::vector<TBBComponent*> places = GetPlacesFor(source.GetKind(), target);
  if (places.empty()) return &target;
  if (places.size() == 1) return places.front();
  return user.ChooseTarget("Export " + GetFullName(source) + " (" + GetDiskOf(source).GetName() + ")", places);
}

bool HasAnyRules(const TOrganization& organization) {
  const auto hasOwnRules = [](const auto& component) { return component->GetRecord().HasRules; };
  return hasOwnRules(&organization) || std::ranges::any_of(organization.GetConferences(), hasOwnRules) ||
         std::ranges::any_of(organization.GetDivisions(), hasOwnRules);
}

template <class TPlaces>
bool HasAny(const TPlaces& places) {
  return std::ranges::any_of(places, [](const auto& place) { return place.has_value(); });
}

// The league may already have the players of the new teams: they would be on two teams.
bool AskAboutKnownPlayers(TEditorUser& user, const TBBComponent& source, const TOrganization& target) {
  const TTeamsOfPlayers holders(target);
  const TDataDisk& disk = target.GetDataDisk();
  std::vector<const TPlayer*> known;
  for (const auto& team : source.GetOrganization().GetTeams()) {
    if (!source.ContainsTeam(team->GetId())) continue;
    for (const TPlayer* player : team->GetRosterPlayers()) {
      if (player && &GetDiskOf(source) != &disk) player = disk.FindSamePlayer(player->GetRecord());
      if (player && !holders.GetTeamsIn(target, *player).empty()) known.push_back(player);
    }
  }
  if (known.empty()) return true;
  const std::string who =
      known.size() == 1
          ? GetFullName(*known[0]) + " is already on " + GetFullName(*holders.GetTeamsIn(target, *known[0]).front())
          : std::to_string(known.size()) + " of the players are already on teams of " + target.GetName();
  return user.Ask("CONFIRM", who + ".\rExport " + GetFullName(source) + " with its roster?");
}

}  // namespace

TBBComponent& TComponentCopier::CopyConference(const TBBComponent& source, TOrganization& target) {
  const auto others = target.CreateComponentList(Conference);
  TBBComponent& league = target.AddConference(MakeUniqueName(source.GetName(), false, others),
                                              MakeUniqueName(source.GetAbbreviation(), true, others));
  CopyContents(source, league);
  return league;
}

TBBComponent& TComponentCopier::CopyDivision(const TBBComponent& source, TBBComponent& league) {
  const auto others = league.CreateComponentList(Division);
  TBBComponent& division =
      league.GetOrganization().AddDivision(league.GetConference(), MakeUniqueName(source.GetName(), false, others),
                                           MakeUniqueName(source.GetAbbreviation(), true, others));
  CopyContents(source, division);
  return division;
}

TTeam& TComponentCopier::CopyTeam(const TTeam& source, TBBComponent& parent) {
  TOrganization& target = parent.GetOrganization();
  TTeam& team = target.AddTeam(nullptr, source.GetRecord().Name, source.GetRecord().SecondName,
                               MakeUniqueName(source.GetAbbreviation(), true, target.CreateComponentList(Team)));
  team.SetParentComponent(parent);
  CopyRoster(source, team);
  return team;
}

// The widest kind first: a new league or division takes in the teams that lie where it is made.
void TComponentCopier::CopyContents(const TBBComponent& source, TBBComponent& target) {
  for (const TComponentKind kind : {Conference, Division, Team}) {
    for (TBBComponent* part : source.CreateComponentList(kind)) {
      if (part->GetParent() != &source) continue;
      if (kind == Conference) CopyConference(*part, target.GetOrganization());
      if (kind == Division) CopyDivision(*part, target);
      if (kind == Team) CopyTeam(*AsTeam(part), target);
    }
  }
}

void TComponentCopier::CopyRoster(const TTeam& source, TTeam& team) {
  const bool isSameDisk = &GetDiskOf(source) == &GetDiskOf(team);
  std::map<TPlayerId, TPlayerId> newIds;
  for (const TPlayer* player : source.GetRosterPlayers()) {
    if (!player) continue;
    const std::size_t playersBefore = GetDiskOf(team).GetPlayers().size();
    const TPlayer* copy = isSameDisk ? player : CopyPlayerToDataDisk(*player, GetDiskOf(team), FExtension);
    if (!isSameDisk && copy && GetDiskOf(team).GetPlayers().size() == playersBefore) NoteKnownPlayer(*player, *copy);
    if (!copy) {
      FHasLeftPlayersOut = true;
      continue;
    }
    newIds[player->GetId()] = copy->GetId();
    team.AddPlayer(copy->GetId());
  }
  std::vector<storage::TLineup> lineups;
  for (const storage::TLineup& lineup : source.GetLineups()) lineups.push_back(TranslateLineup(lineup, newIds));
  team.SetLineups(std::move(lineups));
}

void TComponentCopier::NoteKnownPlayer(const TPlayer& player, const TPlayer& known) {
  if (!FKnownPlayers.insert(known.GetId()).second || HasSameName(player, known)) return;
  FOtherNames.push_back(GetFullName(player) + " is " + GetFullName(known));
}

const TPlayer* CopyPlayerToDataDisk(const TPlayer& player, TDataDisk& disk, std::string_view extension) {
  storage::RPlayerRecord record = player.GetRecord();
  if (const TPlayer* same = disk.FindSamePlayer(record)) return same;
  record.LastName = AddNameExtension(player, extension);
  const storage::TSeasonStats* season = player.GetSeasonStats();
  return disk.AddPlayer(record, season ? std::make_shared<storage::TSeasonStats>(*season) : nullptr);
}

std::optional<std::string> AskNameExtension(TEditorUser& user, const TDataDisk& source, bool always) {
  constexpr int FirstDisk = 1, FirstSeason = 1900, LastSeason = 1999;  // the disk of a season has its year as number
  const int number = source.GetNumber();
  if (number == FirstDisk && !always) return "";
  const bool isSeason = number >= FirstSeason && number <= LastSeason;
  return user.AskNameExtension(isSeason ? std::to_string(number).substr(2) : "");
}

bool DataDiskFullMessage(TEditorUser& user, const TDataDisk& disk) {
  if (disk.IsFull()) user.Refuse(ExportError, "Data disk already has the maximum number of players.");
  return disk.IsFull();
}

TOrganization* ExportOrganization(const REditing& editing, const TOrganization& source, TDataDisk& target) {
  if (&source.GetDataDisk() == &target) {
    editing.User.Refuse(ExportError, source.GetName() + " organization already belongs to this data disk");
    return nullptr;
  }
  if (DataDiskFullMessage(editing.User, target)) return nullptr;
  if (!editing.User.Ask("CONFIRM", GetExportQuestion(source, target))) return nullptr;
  const auto extension = AskNameExtension(editing.User, source.GetDataDisk(), false);
  if (!extension) return nullptr;

  ReadTeams(source);
  const auto others = ListOrganizations(target);
  TOrganization& copy = target.CreateOrganization(MakeUniqueName(source.GetName(), false, others),
                                                  MakeUniqueName(source.GetAbbreviation(), true, others));
  TComponentCopier copier(*extension);
  copier.CopyContents(source, copy);
  editing.Changes.NotifyComponentChange(TComponentChange::Added, copy);
  TellOfKnownPlayers(editing.User, copier, target);
  TellOfMissingPlayers(editing.User, copier);
  return &copy;
}

TBBComponent* ExportComponent(const REditing& editing, const TBBComponent& source, TOrganization& target,
                              TBBComponent* droppedOn) {
  TEditorUser& user = editing.User;
  if (IsProtected(target)) {
    user.Refuse(ExportError, "This organization is protected. It cannot be modified.");
    return nullptr;
  }
  if (&source.GetOrganization() == &target) {
    user.Refuse(ExportError, GetFullName(source) + " already belongs to this organization.");
    return nullptr;
  }
  TBBComponent* parent = droppedOn ? &GetPlaceAt(source.GetKind(), *droppedOn) : ChoosePlace(user, source, target);
  const bool isSameDisk = &GetDiskOf(source) == &target.GetDataDisk();
  if (!parent || (!isSameDisk && DataDiskFullMessage(user, target.GetDataDisk()))) return nullptr;
  if (!user.Ask("Confirm", GetExportQuestion(source, target)) || !AskAboutKnownPlayers(user, source, target)) {
    return nullptr;
  }
  const auto extension = isSameDisk ? "" : AskNameExtension(user, GetDiskOf(source), false);
  if (!extension) return nullptr;
  const bool becomesLeague = source.GetKind() == Division && parent == &target;
  if (becomesLeague && !user.Ask("Complete Process?", "The Division will be converted to a League")) return nullptr;

  ReadTeams(source);
  const std::size_t teamsBefore = target.GetTeams().size();
  TComponentCopier copier(*extension);
  TBBComponent& copy = source.GetKind() == Team ? copier.CopyTeam(static_cast<const TTeam&>(source), *parent)
                       : parent == &target      ? copier.CopyConference(source, target)
                                                : copier.CopyDivision(source, *parent);
  editing.Changes.NotifyComponentChange(TComponentChange::Added, copy);
  TellOfKnownPlayers(user, copier, target.GetDataDisk());
  TellOfMissingPlayers(user, copier);
  WarnOfManyTeams(user, target, teamsBefore, ".");
  return &copy;
}

std::vector<const TPlayer*> ReceivePlayers(const REditing& editing, const std::vector<const TPlayer*>& players,
                                           const TDataDisk& source, TOrganization& target) {
  TEditorUser& user = editing.User;
  TDataDisk& disk = target.GetDataDisk();
  if (IsProtected(target) || &source == &disk) {
    user.Refuse("Transfer Error",
                IsProtected(target) ? "Cannot transfer players to a protected organization (" + target.GetName() + ")."
                                    : "The selected players belong to this data disk.");
    return {};
  }
  if (players.empty() || DataDiskFullMessage(user, disk)) return {};
  const std::string who =
      players.size() == 1 ? GetFullName(*players.front()) : std::to_string(players.size()) + " players";
  if (!user.Ask("Confirm", "Copy " + who + " from the " + source.GetName() + " data disk \n to the " + disk.GetName() +
                               " data disk?")) {
    return {};
  }
  const auto needsExtension = [&disk](const TPlayer* player) {
    return !HasNameExtension(*player) && !disk.FindSamePlayer(player->GetRecord());
  };
  const auto extension = std::ranges::any_of(players, needsExtension) ? AskNameExtension(user, source, true) : "";
  if (!extension) return {};

  std::vector<const TPlayer*> copies;
  for (const TPlayer* player : players) {
    const TPlayer* same = disk.FindSamePlayer(player->GetRecord());
    if (same && players.size() == 1) {
      user.Refuse("Duplicate Player",
                  GetFullName(*player) + " cannot be added as he is a duplicate of :\r\t" + GetFullName(*same));
    }
    if (same) continue;
    const TPlayer* copy = CopyPlayerToDataDisk(*player, disk, *extension);
    if (!copy) {
      user.Refuse(
          "Player Export Error",
          GetFullName(*player) + " cannot be added as the data disk already has the maximum number of players.");
      break;
    }
    copies.push_back(copy);
  }
  if (const std::size_t known = players.size() - copies.size(); players.size() > 1 && known > 0 && !disk.IsFull()) {
    user.Notify(platform::TNoticeKind::Information, "Duplicate Player",
                "The data disk already had " + std::to_string(known) + " of these players.");
  }
  editing.Changes.NotifyRefresh();
  return copies;
}

tCopyOrgDialogXFer ProposeCopy(const TOrganization& source) {
  const storage::TSchedule& schedule = source.GetSchedule();
  tCopyOrgDialogXFer options{
      .Names = FillNameTransfer("Copy Organization", "organization", ListOrganizations(source.GetDataDisk()), &source),
      .Rules = HasAnyRules(source),
      .Games = schedule.HasGames()};
  for (const storage::TTeamSchedule& team : schedule.GetTeamSchedules()) {
    options.Rotations |= team.Manager || HasAny(team.Rotation) || HasAny(team.AgainstRight) || HasAny(team.AgainstLeft);
  }
  for (int day = 0; day < schedule.GetSeasonLength(); ++day) {
    for (const storage::TGame* game : schedule.GetGames(day)) {
      options.Rules |= HasAny(game->Rules);
      for (const auto* side : {&game->Home, &game->Visitors}) {
        options.Rotations |= HasAny(side->Managers) || HasAny(side->Lineups);
      }
    }
  }
  if (IsAIMActive(source)) options.AIM = storage::TAimRecordKind::Initial;
  if (options.HasScheduleOption() && !IsProtected(source)) options.Segment = schedule.GetSeasonSettings().SeasonSegment;
  return options;
}

TOrganization& CopyOrganization(const REditing& editing, TOrganization& source, const tCopyOrgDialogXFer& options) {
  storage::ROrganizationCopy copy{
      .Name = options.Names.GetName(), .Abbreviation = options.Names.GetInitials(), .Rules = options.Rules};
  if (options.HasScheduleOption() || options.AIM != storage::TAimRecordKind::None) {
    copy.Season = {
        .Segment = options.Segment, .Games = options.Games, .Management = options.Rotations, .AIM = options.AIM};
  }
  ReadTeams(source);
  TOrganization& organization = storage::CopyOrganization(source, source.GetDataDisk(), copy);
  editing.Changes.NotifyComponentChange(TComponentChange::Added, organization);
  return organization;
}

TOrganization& CreateFarmOrganization(const REditing& editing, TOrganization& source, const RNameObjectXFer& names) {
  TOrganization& farm = storage::CopyOrganization(
      source, source.GetDataDisk(),
      {.Name = names.GetName(), .Abbreviation = names.GetInitials(), .Rules = false, .AsFarm = true});
  editing.Changes.NotifyComponentChange(TComponentChange::Added, farm);
  editing.Changes.NotifyComponentChange(TComponentChange::FarmLinks, source);
  return farm;
}

}  // namespace editor
