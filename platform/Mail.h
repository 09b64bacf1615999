#pragma once

#include <filesystem>

#include "platform/Processes.h"

namespace platform {

// Lets the user's mail program open a new message with the file attached. Don't wait for its end: it may last as long
// as the mail program does. Throws when it can't be started; without a mail program it ends with an error.
inline TStartedProgram StartMailProgram(const std::filesystem::path& attachment) {
  return StartDesktopTool("xdg-email", {"--attach", std::filesystem::absolute(attachment).string()});
}

}  // namespace platform
