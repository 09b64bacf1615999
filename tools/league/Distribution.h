#pragma once

#include <filesystem>

#include "storage/teams/DataDisk.h"

namespace starter {

// Writes a saved data disk into a folder from which others can install it, as the disk of one season.
void WriteDistribution(const storage::TDataDisk& disk, int year, const std::filesystem::path& folder);

}  // namespace starter
