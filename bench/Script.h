#pragma once

#include <filesystem>

#include "engine/plays/Executor.h"
#include "playbyplay/AnnouncerSymbols.h"
#include "playbyplay/PlayByPlay.h"

namespace bench {

// Prints what the announcer says in a game. The first line of each play tells where it began: half inning, outs, bases,
// and the runs of the visitors and the home team.
class TScript final : public engine::TGameObserver {
public:
  TScript(const engine::TBaseballEngineExecutor& game, const std::filesystem::path& installation,
          platform::TNotices& notices);

  void Handle(const engine::RGameEvent& event) override { FPlayByPlay.Handle(event); }
  playbyplay::TPlayByPlay& GetPlayByPlay() { return FPlayByPlay; }

private:
  static void Print(const playbyplay::TPlayLine& line);

  platform::TRandom FRandom{1};
  playbyplay::TAnnouncerSymbols FSymbols;
  playbyplay::TPlayByPlay FPlayByPlay;
};

}  // namespace bench
