#pragma once

#include <optional>
#include <string>

#include "storage/season/InjuryRecord.h"

namespace storage {

class TDataDisk;
class TOrganization;

// What a copy takes from the season.
struct RSeasonCopy {
  TSeasonSegment Segment = TSeasonSegment::RegularSeason;  // the copy's
  bool Games = true;                                       // all of them unplayed, and no make-up games
  bool Management = true;                                  // managers, rotations and lineups; all rules come with them
  TAimRecordKind AIM = TAimRecordKind::None;  // with which records players begin; none: without injury management
};

struct ROrganizationCopy {
  std::string Name, Abbreviation;
  bool Rules = true;    // of the organization, its conferences, its divisions and its games
  bool AsFarm = false;  // of the source, team by team; without it the teams take rosters and lineups along
  std::optional<RSeasonCopy> Season;  // none: the schedule is empty
};

// A new organization with the source's conferences, divisions and teams under their ids, without wins and losses. On
// another disk, the players must have the same ids. If it throws, nothing of the copy is left.
TOrganization& CopyOrganization(TOrganization& source, TDataDisk& target, ROrganizationCopy copy);

}  // namespace storage
