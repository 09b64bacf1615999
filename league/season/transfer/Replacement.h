#pragma once

#include <string>

#include "league/season/transfer/LeagueFile.h"

namespace season {

// What a backup or a commissioner file takes the place of, in sentences for the question before it is loaded (UTF-8).
// Empty: nothing that the user would miss. A commissioner's next file is loaded without a question. Throws when the
// file can't be loaded here.
std::string DescribeReplacement(const RLeagueFile& file, const storage::TBaseballProfile& profile);

}  // namespace season
