#pragma once

#include <optional>
#include <string>

namespace platform {

// Makes the user's data folder on the first start, from what lies with the programs. After a new build it renews the
// files that the user hasn't touched: managers, ballparks and sounds. Data disks and settings are his once they are
// there. Ballparks' pictures stay with the programs; one of the same name in the data folder takes its place. With
// nothing new all this is done in a moment.
//
// What no program starts without is installed again when it is missing or empty. A file that is read-only or finds no
// room is left out, alone or with the files that belong to it, and tried again at the next start. Only on the first
// start does a refusal throw. Gives what the user should know of refusals, once.
std::optional<std::string> PrepareDataFolder();

}  // namespace platform
