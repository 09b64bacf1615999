#pragma once

#include <filesystem>

#include "platform/SaveList.h"

namespace platform {

// A save that was committed but couldn't be finished has left some of its files new and some old. This program
// remembers which ones, from one attempt to finish the save to the next.

void NoteUnfinishedSave(const std::filesystem::path& folder, const TSaveList& steps, const EFileError& cause);
void ForgetUnfinishedSave(const std::filesystem::path& folder);

// Throws if the file is part of such a save. Ini files can still be read: no program starts without its settings.
void CheckNotInUnfinishedSave(const std::filesystem::path& file);

// Tells what keeps the folder's save from being finished.
[[noreturn]] void ThrowUnfinishedSave(const std::filesystem::path& folder);

}  // namespace platform
