#include "sound/Studio.h"

#include <algorithm>

namespace sound {

class TStudio::TOutput final : public TWaveOutput {
public:
  TOutput(TStudio& studio, int rate) : FStudio(studio), FRate(rate), FSince(studio.FNow) {}

  void Write(std::span<const std::int16_t> samples) override { FStudio.FRecord(samples); }
  std::int64_t GetPosition() const override { return GetTime() * FRate / 1000; }
  std::string GetErrorText() const override { return {}; }

  void SetPaused(bool isPaused) override {
    FTime = GetTime();
    FSince = FStudio.FNow;
    FIsPaused = isPaused;
  }

private:
  std::int64_t GetTime() const { return FTime + (FIsPaused ? 0 : FStudio.FNow - FSince); }

  TStudio& FStudio;
  const int FRate;
  std::int64_t FSince, FTime = 0;
  bool FIsPaused = false;
};

void TStudio::Run(std::int64_t milliseconds) {
  RunUntil([] { return false; }, milliseconds);
}

bool TStudio::RunUntil(const std::function<bool()>& isDone, std::int64_t longest) {
  const std::int64_t end = FNow + longest;
  for (;;) {
    const std::int64_t next = FEngine.Work().value_or(end);
    if (isDone()) return true;
    if (FNow == end && next >= end) return false;
    FNow = std::clamp(next, FNow, end);
  }
}

std::unique_ptr<TWaveOutput> TStudio::OpenWaveOutput(int rate) {
  return std::make_unique<TOutput>(*this, rate);
}

}  // namespace sound
