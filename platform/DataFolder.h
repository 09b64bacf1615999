#pragma once

namespace platform {

// Makes the user's data folder on the first start, from what lies with the programs. After a new build it renews the
// files that the user hasn't touched: managers, ballparks and sounds have to fit the tables, which lie with the
// programs. Data disks and settings are his once they are there. With nothing new it is done in a moment.
void PrepareDataFolder();

}  // namespace platform
