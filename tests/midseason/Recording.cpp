#include "tests/midseason/Recording.h"

#include <stdexcept>
#include <utility>

namespace midseason {

TRecording::TRecording(const engine::TBaseballEngine& game, playbyplay::TPlayByPlay& playByPlay,
                       const storage::TBaseballProfile& profile, platform::TNotices& notices,
                       sound::TStudio::TRecord record)
    : FPlayByPlay(playByPlay),
      FStudio(std::move(record)),
      FBroadcast(game, playByPlay, FClient, profile, notices),
      FEffects(profile, 1),
      FDirector(game, playByPlay.GetLines(), *this) {
  FDirector.SetBroadcast(FBroadcast);
  FDirector.SetEffects(FEffects);
  FBroadcast.FollowOptions();
}

void TRecording::Handle(const engine::RGameEvent& event) {
  FPlayByPlay.Handle(event);
  FDirector.Handle(event);
}

void TRecording::Finish() {
  constexpr int longestEffect = 6000;
  FStudio.Run(longestEffect);
}

bool TRecording::Wait(const std::function<bool()>& isSoundBusy) {
  constexpr int longestSound = 10 * 60'000;
  if (!isSoundBusy()) return false;
  if (!FStudio.RunUntil(std::not_fn(isSoundBusy), longestSound)) throw std::runtime_error("A sound never ends.");
  return true;
}

void TRecording::ShowNewLine() {
  if (OnLineShown) OnLineShown();
}

}  // namespace midseason
