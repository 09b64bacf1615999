#pragma once

#include "storage/teams/Organization.h"

namespace season {

// The contents of a team's roster and lineup files if it were saved now.
platform::TBytes MakeRosterFile(const storage::TTeam& team);
platform::TBytes MakeLineupsFile(storage::TTeam& team);

}  // namespace season
