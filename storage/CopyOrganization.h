#pragma once

#include <optional>
#include <string>

namespace storage {

class TDataDisk;
class TOrganization;

struct ROrganizationCopy {
  std::string Name, Abbreviation;
  bool Rules = true;         // of the organization, its conferences and its divisions
  bool AsFarm = false;       // of the source, team by team; without it the teams take rosters and lineups along
  bool AIM = false;          // injury management stays on
  bool ResetRecords = true;  // wins, losses and ties
  std::optional<int> AddedAdjustment;  // to the games by which a team's number of games is adjusted; none: that is 0
};

// A new organization with the source's conferences, divisions and teams under their ids. Its schedule is empty. On
// another disk the players must have the same ids.
TOrganization& CopyOrganization(TOrganization& source, TDataDisk& target, const ROrganizationCopy& copy);

}  // namespace storage
