#pragma once

#include <QWidget>

#include "engine/game/Engine.h"

namespace game {

// Hands a finished exhibition game to the league program, once. Game and window outlive it.
class TStatisticsSaver {
public:
  TStatisticsSaver(const engine::TBaseballEngine& game, QWidget& window) : FGame(game), FWindow(window) {}

  void SetReported(bool isReported) { FIsReported = isReported; }
  bool CanSave() const;
  void Save();  // until it is saved, or the user gives up

private:
  const engine::TBaseballEngine& FGame;
  QWidget& FWindow;
  bool FIsReported = true;
};

}  // namespace game
