#pragma once

#include <filesystem>

#include "storage/teams/DataDisk.h"

namespace starter {

// The season that the players have behind them. Their teams' schedule is that of the next one.
constexpr int SeasonYear = 2024;

// Fills an empty disk with the league that the texts of a folder describe. The same texts give the same league.
void MakeLeague(storage::TDataDisk& disk, const std::filesystem::path& texts);

}  // namespace starter
