#pragma once

#include <filesystem>
#include <memory>

#include "sound/basics/SoundSystem.h"

namespace sound {

// The real outputs. The fifty libraries behind them would slow the program's start, so they are in a module,
// sound/outputs/, which is loaded for the first sound.
class TOutputs {
public:
  virtual std::unique_ptr<TWaveOutput> OpenWaveOutput(int rate) = 0;
  virtual std::unique_ptr<TMidiOutput> OpenMidiOutput(const std::filesystem::path& file) = 0;

protected:
  ~TOutputs() = default;  // the module's own
};

}  // namespace sound
