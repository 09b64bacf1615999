#pragma once

#include <string>

namespace engine {
class TLineupCard;
}  // namespace engine

// What the lineup dialogs tell the user to do next, as their card stands.
namespace dialogs {

struct RLineupHint {
  std::string First, Second;  // a line each
};

RLineupHint GetStartingHint(const engine::TLineupCard& card, bool hasSavedLineups);
RLineupHint GetEditorHint(const engine::TLineupCard& card, bool hasSavedLineups);
RLineupHint GetDefenseHint(const engine::TLineupCard& card);
RLineupHint GetOffenseHint(const engine::TLineupCard& card, bool isChanged);
RLineupHint GetReadOnlyHint(bool canChangeManager);

}  // namespace dialogs
