#include "sound/devices/WaveOutDevice.h"

#include <algorithm>
#include <string>
#include <utility>

namespace sound {

namespace {

// These stay true while they stand on the screen, though sound may have come back.
constexpr char NoOutput[] = "No sound output was found. Everything goes on without sound until there is one.";
constexpr char OutputReturns[] = " You will hear sound again when it is back.";

constexpr int RetryTime = 500;
constexpr int TrialTime = 1000;  // of silence, which a new output is given to show that it moves

}  // namespace

TMMWaveOutDevice::TMMWaveOutDevice(TSoundSystem& system, const RWaveFormat& format)
    : FSystem(system), FFormat(format), FOutput(system.OpenWaveOutput(format.Rate)), FLastMove(system.ClockNow()) {
  if (!FOutput) ReportError(NoOutput);
}

void TMMWaveOutDevice::AddBlock(TSamples block) {
  if (FOutput) FOutput->Write(block);
  FWritten += std::ssize(block);
  FBlocks.push_back(std::move(block));
}

std::int64_t TMMWaveOutDevice::GetPosition() {
  if (FIsPaused) return FPlayed;
  const std::int64_t now = FSystem.ClockNow();
  FOutput ? FollowOutput(now) : FollowClock(now);
  if (!FOutput) TryOutput(now);
  while (!FBlocks.empty() && FBlocksStart + std::ssize(FBlocks.front()) <= FPlayed) {
    FBlocksStart += std::ssize(FBlocks.front());
    FBlocks.pop_front();
  }
  return FPlayed;
}

void TMMWaveOutDevice::SetPaused(bool isPaused) {
  GetPosition();
  FIsPaused = isPaused;
  FLastMove = FSystem.ClockNow();
  if (FOutput) FOutput->SetPaused(isPaused);
}

RMediaStatus TMMWaveOutDevice::GetStatus() const {
  if (!FOutput) return {TMediaState::Closed, TDeviceError::OutputFailed};
  return {FIsPaused ? TMediaState::Idle : TMediaState::Playing};
}

void TMMWaveOutDevice::FollowOutput(std::int64_t now) {
  const std::int64_t played = std::clamp(FOutputStart + FOutput->GetPosition(), FPlayed, FWritten);
  if (std::exchange(FPlayed, played) != played || played == FWritten) FLastMove = now;

  std::string error = FOutput->GetErrorText();
  if (error.empty() && now >= FLastMove + OutputPatience) error = "The sound output stopped.";
  if (error.empty()) return;
  ReportError(FOutput->GetPosition() > 0 ? error + OutputReturns : NoOutput);
  FOutput.reset();
  FLastMove = now;
  FNextTrial = now + RetryTime;
}

void TMMWaveOutDevice::ReportError(const std::string& error) const {
  const std::string code = std::to_string(static_cast<int>(TDeviceError::OutputFailed));
  FSystem.ReportError("Sound(WAVE) System Error", "Device Status(" + code + ") : " + error);
}

void TMMWaveOutDevice::FollowClock(std::int64_t now) {
  const std::int64_t passed = FFormat.FramesOfMilliseconds(now) - FFormat.FramesOfMilliseconds(FLastMove);
  FPlayed = std::min(FPlayed + passed, FWritten);
  FLastMove = now;
}

// A trial output that hangs while it opens is kept: a new one would hang as well.
void TMMWaveOutDevice::TryOutput(std::int64_t now) {
  if (FTrial && !FTrial->GetErrorText().empty()) FTrial.reset();
  if (FTrial && FTrial->GetPosition() > 0) return TakeOver();
  if (FTrial || now < FNextTrial) return;
  FNextTrial = now + RetryTime;
  FTrial = FSystem.OpenWaveOutput(FFormat.Rate);
  if (FTrial) FTrial->Write(TSamples(static_cast<std::size_t>(FFormat.FramesOfMilliseconds(TrialTime))));
}

// The rest of the trial's silence replaces as much of the blocks, so that no time is lost.
void TMMWaveOutDevice::TakeOver() {
  const std::int64_t start = FPlayed - FTrial->GetPosition();
  std::int64_t skip = start + FFormat.FramesOfMilliseconds(TrialTime) - FBlocksStart;
  if (FBlocksStart + skip > FWritten) return;
  FOutput = std::move(FTrial);
  FOutputStart = start;
  for (const TSamples& block : FBlocks) {
    const std::int64_t skipped = std::clamp<std::int64_t>(skip, 0, std::ssize(block));
    FOutput->Write(std::span(block).subspan(static_cast<std::size_t>(skipped)));
    skip -= skipped;
  }
}

}  // namespace sound
