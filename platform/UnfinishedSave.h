#pragma once

#include <filesystem>

#include "platform/SaveList.h"

namespace platform {

// A save that stands but couldn't be carried out to its end has left some of its files new and some old. This program
// keeps in mind which they are, from one attempt to finish the save to the next.

void NoteUnfinishedSave(const std::filesystem::path& folder, const TSaveList& steps, const EFileError& cause);
void ForgetUnfinishedSave(const std::filesystem::path& folder);

// Throws for a file that such a save names. Ini files are read all the same: no program starts without its settings.
void CheckNotInUnfinishedSave(const std::filesystem::path& file);

// Tells what keeps the folder's save from being finished.
[[noreturn]] void ThrowUnfinishedSave(const std::filesystem::path& folder);

}  // namespace platform
