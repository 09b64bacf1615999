#include "game/league/Park.h"

namespace game {

engine::RPark GetPark(const storage::TFieldOptions& field, int year) {
  const storage::RFieldEffects effects = field.GetFieldEffects(year);
  return {.Name = field.GetName(),
          .Domed = field.IsDomed(),
          .Rating = effects.BallparkRating,
          .WindStrength = field.IsDomed() ? 0 : static_cast<int>(effects.WindStrength),
          .WindWeights = {effects.WindIn, effects.WindOut, effects.WindNone}};
}

}  // namespace game
