#pragma once

#include <string>

#include "engine/game/Bases.h"
#include "storage/teams/Player.h"

namespace game {

std::string GetOutsText(int outs);  // No Outs, 1 Out; empty for no number of outs

// "2nd and 3rd", "Bases Loaded": by the engine's code of the occupied bases. Empty for any other number.
std::string GetBasesText(engine::TBaseSituation situation);

std::string GetHandText(storage::THand hand);      // right-handed; empty for no hand
std::string GetLettersText(unsigned cardSymbols);  // of a pitcher, from W to Z

}  // namespace game
