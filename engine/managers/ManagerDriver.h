#pragma once

#include <string>

#include "engine/managers/DefaultManager.h"
#include "engine/managers/ManagerRuntime.h"
#include "engine/managers/RuleSolver.h"
#include "platform/Notices.h"

namespace engine {

// Lets a side's computer manager decide what the game waits for. Everything outlives it.
class TManagerDriver {
public:
  TManagerDriver(TBaseballEngine& engine, TManagerLibrary& library, platform::TNotices& notices)
      : FEngine(engine), FLibrary(library), FNotices(notices), FSolver(engine) {}

  // True: the game went on. False: the manager has failed, and the user must decide; he was told so.
  bool Decide(TSide side);

  // Lets managers decide until the game is over or a side without one has to.
  void PlayOn();

private:
  bool RunDecisions(TSide side, const TManagerRuntime& manager);
  TDecisionType GetNextType(TDecisionType last, bool hasDecided) const;
  bool IsRequired(TDecisionType type) const;
  bool ConfirmDefault(TSide side, TDecisionType type) const;

  void TellFailed(TSide side) const;
  void TellFired(TSide side) const;
  std::string GetLabel(TSide side) const;
  std::string GetClub(TSide side) const;  // empty: made-up players without a team

  TBaseballEngine& FEngine;
  TManagerLibrary& FLibrary;
  platform::TNotices& FNotices;
  TRuleSolver FSolver;
};

}  // namespace engine
