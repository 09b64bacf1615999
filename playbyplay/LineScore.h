#pragma once

#include <optional>
#include <string>

#include "engine/game/Events.h"

namespace engine {
class TBaseballEngine;
}  // namespace engine

namespace playbyplay {

// Keeps the line score of a game as a scoreboard has it: an inning stays empty until there is something to put up, and
// the scorer's word on a play comes when the play is over. The game outlives it.
class TLineScore final : public engine::TGameObserver {
public:
  explicit TLineScore(const engine::TBaseballEngine& game) : FGame(game) {}

  void Handle(const engine::RGameEvent& event) override;

  // The runs of a side in an inning, from 1 on.
  std::optional<int> GetRuns(storage::TSide side, int inning) const;

  // "SAC E 6", "Paused", "Final"; empty while there is nothing to say. It stands until the next pitch.
  std::string GetCaption() const { return FIsCaptionUp ? FCaption : std::string(); }

private:
  void FollowCaption(const engine::RGameEvent& event);
  void Clear();

  const engine::TBaseballEngine& FGame;
  std::string FCaption;  // it grows with the play
  bool FIsCaptionUp = false;
  bool FIsGameOver = false;
};

}  // namespace playbyplay
