#pragma once

#include "engine/game/Engine.h"
#include "league/season/play/Protocol.h"

// How a game gets from the league program into the engine, and back.
namespace game {

// Rules, teams, managers, the players' condition and lineups. The engine waits before a game.
void LoadSetup(engine::TBaseballEngine& engine, const storage::TOrganization& organization,
               const season::RGameSetup& setup);

// The same with the game's place in the season. It throws when a team isn't on an installed data disk, or can't be
// read.
void LoadLeagueGame(engine::TBaseballEngine& engine, storage::TDataDiskCollection& disks,
                    const storage::TGameListElement& game, const season::RAuthorizedGame& authorized);

season::RReportedGame MakeGameReport(const engine::TBaseballEngine& engine);

}  // namespace game
