#pragma once

namespace platform {

// Makes the user's data folder on the first start, from what lies with the programs. After a new build it renews the
// files that the user hasn't touched: managers, ballparks and sounds have to fit the tables, which lie with the
// programs. Data disks and settings are his once they are there. With nothing new it is done in a moment.
//
// What no program starts without is installed again when it is missing or empty. Only on the first start does a refusal
// throw; later it is left for the next one.
void PrepareDataFolder();

}  // namespace platform
