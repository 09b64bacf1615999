#pragma once

#include <filesystem>
#include <memory>

#include "sound/basics/SoundSystem.h"

namespace sound {

// A TMidiPlayer on a thread of its own: it takes time to load its instruments, and hangs when the sound server does.
class TSynthesizerOutput final : public TMidiOutput {
public:
  explicit TSynthesizerOutput(const std::filesystem::path& file);
  ~TSynthesizerOutput() override;

  TState GetState() const override;
  void SetPaused(bool isPaused) override;

private:
  struct RShared;

  static void Play(const std::filesystem::path& file, const std::shared_ptr<RShared>& shared);

  std::shared_ptr<RShared> FShared;
};

}  // namespace sound
