#pragma once

#include <cstdint>
#include <deque>
#include <memory>

#include "sound/basics/SoundSystem.h"
#include "sound/devices/MediaDevice.h"
#include "sound/files/WaveFormat.h"

namespace sound {

// Plays blocks of samples one after the other, whatever happens. While the system's output can't be opened, has failed
// or has stalled, they pass in silence by the clock; a new output is tried meanwhile, and takes over once it moves.
class TMMWaveOutDevice {
public:
  TMMWaveOutDevice(TSoundSystem& system, const RWaveFormat& format);

  void AddBlock(TSamples block);
  std::int64_t GetPosition();  // how many samples have been played; it never goes back
  void SetPaused(bool isPaused);
  RMediaStatus GetStatus() const;

private:
  void FollowOutput(std::int64_t now);
  void ReportError(const std::string& error) const;
  void FollowClock(std::int64_t now);
  void TryOutput(std::int64_t now);
  void TakeOver();

  TSoundSystem& FSystem;
  const RWaveFormat FFormat;
  bool FIsPaused = false;

  std::deque<TSamples> FBlocks;  // those not yet played to their end
  std::int64_t FBlocksStart = 0, FWritten = 0, FPlayed = 0;

  std::unique_ptr<TWaveOutput> FOutput;  // none: silent
  std::int64_t FOutputStart = 0;         // the sample at which its own count begins
  std::int64_t FLastMove;                // when the position last changed

  std::unique_ptr<TWaveOutput> FTrial;
  std::int64_t FNextTrial = 0;
};

}  // namespace sound
