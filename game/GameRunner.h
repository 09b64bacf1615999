#pragma once

#include <functional>

#include "engine/Engine.h"
#include "engine/ManagerDriver.h"

namespace game {

// Gives the game the user's commands, and then lets computer managers decide until it is his turn again. A game between
// two of them runs in one command. The game may wait for its reader in the middle of a command; the windows live on
// meanwhile, and what can be done then is what QueryCommand allows. Engine and notices outlive it.
class TGameRunner {
public:
  TGameRunner(engine::TBaseballEngine& engine, platform::TNotices& notices)
      : FEngine(engine), FDriver(engine, FManagers, notices) {}

  engine::RCommandAnswer QueryCommand(engine::TCommand command) const;
  engine::RCommandState GetCommandState(engine::TCommand command) const;  // with what a menu shows
  void RunCommand(engine::TCommand command);                              // nothing while another one runs
  bool IsBusy() const { return FIsBusy; }

  // A game between two computer managers pauses before its next play.
  void RequestStop() { FStopRequest = true; }

  std::function<void()> OnManagerDecides;  // before each of his decisions

private:
  bool IsManagersTurn() const;
  bool HandleStopRequest();
  bool CanRequestStop() const;
  void DoBusily(const std::function<void()>& act);

  engine::TBaseballEngine& FEngine;
  engine::TManagerLibrary FManagers;
  engine::TManagerDriver FDriver;
  bool FIsBusy = false;
  bool FStopRequest = false;
};

}  // namespace game
