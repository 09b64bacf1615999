#pragma once

#include <memory>

#include "sound/basics/SoundSystem.h"

namespace sound {

// The system's usual sound output. It holds less than half a second, so it has its own thread to keep it fed. That
// thread may hang for good when the sound server does, so nobody ever waits for it, not even the end of the program.
class TSpeakerOutput final : public TWaveOutput {
public:
  explicit TSpeakerOutput(int rate);
  ~TSpeakerOutput() override;

  void Write(std::span<const std::int16_t> samples) override;
  std::int64_t GetPosition() const override;
  std::string GetErrorText() const override;
  void SetPaused(bool isPaused) override;

private:
  struct RShared;
  class TFeeder;

  std::shared_ptr<RShared> FShared;
};

}  // namespace sound
