#pragma once

#include <filesystem>

#include "storage/DataDisk.h"

namespace starter {

// Fills an empty disk with the league that the texts of a folder describe. The same texts give the same league.
void MakeLeague(storage::TDataDisk& disk, const std::filesystem::path& texts);

}  // namespace starter
