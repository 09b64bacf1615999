#pragma once

#include <cstdint>
#include <functional>
#include <span>

#include "sound/SoundEngine.h"

namespace sound {

// An engine without a device, whose clock moves only when it is told to: it renders as fast as it can. Its mix is
// recorded at once, so the recording is some blocks ahead of the clock. It is meant for one WAVE device.
class TStudio : protected TSoundSystem {
public:
  using TRecord = std::function<void(std::span<const std::int16_t>)>;

  explicit TStudio(TRecord record) : FRecord(std::move(record)) {}

  TSoundEngine& GetEngine() { return FEngine; }
  std::int64_t ClockNow() const final { return FNow; }

  void Run(std::int64_t milliseconds);
  bool RunUntil(const std::function<bool()>& isDone, std::int64_t longest);  // false: it wasn't done in that time

protected:
  std::unique_ptr<TWaveOutput> OpenWaveOutput(int rate) override;

private:
  class TOutput;

  TRecord FRecord;
  std::int64_t FNow = 0;
  TSoundEngine FEngine{*this};
};

}  // namespace sound
