#pragma once

#include <functional>
#include <span>

#include "playbyplay/Broadcast.h"
#include "playbyplay/Director.h"
#include "sound/LocalLine.h"
#include "sound/Studio.h"

namespace midseason {

// Renders the sound of games as fast as it can, with the game's own sound code and the real mixer. It passes each event
// to the TPlayByPlay first. The game's option Voice is on. All arguments outlive it.
class TRecording final : public engine::TGameObserver, private playbyplay::TStage {
public:
  static constexpr int Rate = 16000;

  TRecording(const engine::TBaseballEngine& game, playbyplay::TPlayByPlay& playByPlay,
             const storage::TBaseballProfile& profile, platform::TNotices& notices, sound::TStudio::TRecord record);

  void Handle(const engine::RGameEvent& event) override;
  void Finish();  // the last effect is heard to its end

  sound::TStudio& GetStudio() { return FStudio; }
  bool IsOpen() const { return FBroadcast.IsOpen(); }

  std::function<void()> OnLineShown;

private:
  bool Wait(const std::function<bool()>& isSoundBusy) override;
  void ShowNewLine() override;

  playbyplay::TPlayByPlay& FPlayByPlay;
  sound::TStudio FStudio;
  sound::TLocalLine FLine{FStudio.GetEngine()};
  sound::TSoundClient FClient{FLine};
  playbyplay::TBroadcast FBroadcast;
  playbyplay::TSFXCategoryCollection FEffects;
  playbyplay::TDirector FDirector;
};

}  // namespace midseason
