#pragma once

#include "engine/game/Engine.h"
#include "storage/settings/FieldOptions.h"

namespace game {

engine::RPark GetPark(const storage::TFieldOptions& field, int year);  // as it plays in that season

}  // namespace game
