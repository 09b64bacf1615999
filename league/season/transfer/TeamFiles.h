#pragma once

#include "storage/teams/Organization.h"

namespace season {

// What the files of a team's roster and lineups hold when it is saved as it is now.
platform::TBytes MakeRosterFile(const storage::TTeam& team);
platform::TBytes MakeLineupsFile(storage::TTeam& team);

}  // namespace season
