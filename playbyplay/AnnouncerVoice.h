#pragma once

#include <functional>

namespace playbyplay {

// The announcer's voice. He says one thing after the other and calls back when each is over, also when he is silenced.
class TAnnouncerVoice {
public:
  virtual void Say(int message, std::function<void()> onDone) = 0;
  virtual void Pause(int milliseconds, std::function<void()> onDone) = 0;

protected:
  ~TAnnouncerVoice() = default;  // lent, never owned
};

}  // namespace playbyplay
