#pragma once

#include "engine/game/Engine.h"
#include "engine/plays/Vocabulary.h"

namespace engine {

// The questions that blocks of instructions, messages and managers ask about sides and players alike. Where an answer
// is missing, Find says so and Get throws.

// The announcer's team may be a new draw at each call.
TSide ResolveTeamSide(const TBaseballEngine& engine, TSideSelector selector, platform::TRandom& random);

TRosterIndex FindPlayerByIdentity(const TBaseballEngine& engine, TSide side, TPlayerIdentity identity);
TRosterIndex GetPlayerByIdentity(const TBaseballEngine& engine, TSide side, TPlayerIdentity identity);

// These don't throw for a player without a slot or a position.
int GetIdentityBattingSlot(const TBaseballEngine& engine, TSide side, TPlayerIdentity identity);  // 0: none
TPosition GetIdentityPosition(const TBaseballEngine& engine, TSide side, TPlayerIdentity identity);

// These throw for an empty index.
const storage::TPlayer& GetPlayer(const TBaseballEngine& engine, TSide side, TRosterIndex player);
const TPlayerGameStatus& GetPlayerGameStatus(const TBaseballEngine& engine, TSide side, TRosterIndex player);
const storage::TPlayerStats& GetPlayerGameStats(const TBaseballEngine& engine, TSide side, TRosterIndex player);

}  // namespace engine
