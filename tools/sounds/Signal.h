#pragma once

#include <cstddef>
#include <initializer_list>
#include <numbers>
#include <utility>
#include <vector>

#include "platform/Random.h"
#include "tools/sounds/Voice.h"

// The few means from which all noises are computed. Times are seconds, tones hertz, levels decibels.
namespace soundmaker {

using TSignal = std::vector<float>;  // 1 is full level

constexpr float Pi = std::numbers::pi_v<float>;

constexpr std::size_t CountSamples(float seconds) {
  return static_cast<std::size_t>(seconds * Rate);
}

// The same seed gives the same noise in every build.
class TDice {
public:
  explicit TDice(std::uint32_t seed) : FRandom(seed) {}

  float Between(float low, float high);
  float Hiss() { return Between(-1, 1); }
  float Nearness();  // as a gain: few people are near and stand out, many are far
  std::size_t Below(std::size_t count) { return static_cast<std::size_t>(FRandom.Draw(static_cast<int>(count))); }

private:
  platform::TRandom FRandom;
};

// Rings at a tone, and lets through what is near it.
class TResonator {
public:
  TResonator(float tone, float width);
  float operator()(float x);

private:
  float FRadius, FCosine, FX1 = 0, FX2 = 0, FY1 = 0, FY2 = 0;
};

// Sound past the end goes on at the beginning, so that a loop has no seam.
void AddInto(TSignal& loop, const TSignal& sound, std::size_t at, float gain);

TSignal AtLevel(TSignal sound, float level);                            // of its mean power
TSignal Blend(std::initializer_list<std::pair<TSignal, float>> parts);  // each at its level; as long as the first
TSignal Dulled(TSignal loop, float brightness);                         // from 0 to 1
TSignal InPark(const TSignal& loop, float wet);                         // with the echoes of the stands
TSignal Faded(TSignal sound, float in, float out);

TSignal ToSignal(const sound::TSamples& samples);
sound::TSamples ToSamples(const TSignal& sound);  // throws where it is too loud

}  // namespace soundmaker
