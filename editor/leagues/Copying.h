#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "editor/leagues/Editing.h"
#include "editor/leagues/Names.h"
#include "storage/disks/CopyOrganization.h"

namespace editor {

// Copies leagues, divisions and teams into an organization. On another data disk their players come along, with their
// seasons and new ids, unless that disk has them already. A team brings its lineups, but no ballpark, rules or games.
class TComponentCopier {
public:
  explicit TComponentCopier(std::string extension) : FExtension(std::move(extension)) {}

  // A copy's name and initials are made unique among its new neighbors. A division may become a league.
  TBBComponent& CopyConference(const TBBComponent& source, TOrganization& target);
  TBBComponent& CopyDivision(const TBBComponent& source, TBBComponent& league);
  TTeam& CopyTeam(const TTeam& source, TBBComponent& parent);

  void CopyContents(const TBBComponent& source, TBBComponent& target);  // all that lies in it

  bool HasLeftPlayersOut() const { return FHasLeftPlayersOut; }  // the disk became full

  // How many players the disk had already. They are taken as they are there; these have got other names.
  std::size_t GetKnownPlayers() const { return FKnownPlayers.size(); }
  const std::vector<std::string>& GetOtherNames() const { return FOtherNames; }

private:
  void CopyRoster(const TTeam& source, TTeam& team);
  void NoteKnownPlayer(const TPlayer& player, const TPlayer& known);

  std::string FExtension;
  std::set<TPlayerId> FKnownPlayers;
  std::vector<std::string> FOtherNames;
  bool FHasLeftPlayersOut = false;
};

// Gives the disk's player made from the same card: the one that it has already, or else a new copy. None: the disk is
// full.
const TPlayer* CopyPlayerToDataDisk(const TPlayer& player, TDataDisk& disk, std::string_view extension);

// Asks what to append to the names of players who come from `source`; none: cancelled. For disk 1 it asks only with
// `always`.
std::optional<std::string> AskNameExtension(TEditorUser& user, const TDataDisk& source, bool always);

// Whether the disk is full; if so, the user is told.
bool DataDiskFullMessage(TEditorUser& user, const TDataDisk& disk);

// The user's commands, with their questions. They give what is new, and none when nothing was copied.
TOrganization* ExportOrganization(const REditing& editing, const TOrganization& source, TDataDisk& target);
// Without a row that it was dropped on, the user may have to choose its place.
TBBComponent* ExportComponent(const REditing& editing, const TBBComponent& source, TOrganization& target,
                              TBBComponent* droppedOn = nullptr);
std::vector<const TPlayer*> ReceivePlayers(const REditing& editing, const std::vector<const TPlayer*>& players,
                                           const TDataDisk& source, TOrganization& target);

// What a copy of an organization on its own disk takes along.
struct tCopyOrgDialogXFer {
  RNameObjectXFer Names;
  bool Rules = false, Rotations = false, Games = false;
  storage::TAimRecordKind AIM = storage::TAimRecordKind::None;
  storage::TSeasonSegment Segment = storage::TSeasonSegment::RegularSeason;

  bool HasScheduleOption() const { return Rules || Rotations || Games; }
};

tCopyOrgDialogXFer ProposeCopy(const TOrganization& source);  // with every option that applies to it
// After a copy that takes the players' status along, the caller saves the disk.
TOrganization& CopyOrganization(const REditing& editing, TOrganization& source, const tCopyOrgDialogXFer& options);
TOrganization& CreateFarmOrganization(const REditing& editing, TOrganization& source, const RNameObjectXFer& names);

}  // namespace editor
