#pragma once

#include "platform/Processes.h"

namespace storage {
class TGenericProfile;
}  // namespace storage

namespace game {

// Starts the league program or the statistics program under the name that its section of the settings has as
// "ModuleName". Only a file in the programs' own folder is started. Throws an EFileError when it can't be.
platform::TStartedProgram StartModule(const storage::TGenericProfile& settings, platform::TProgram program,
                                      platform::TStartWindow window = platform::TStartWindow::Normal);

}  // namespace game
