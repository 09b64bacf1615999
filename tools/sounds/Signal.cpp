#include "tools/sounds/Signal.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace soundmaker {

namespace {

constexpr float FullLevel = 32767;

}  // namespace

float TDice::Between(float low, float high) {
  constexpr int steps = 1 << 24;
  return low + (high - low) * static_cast<float>(FRandom.Draw(steps)) / steps;
}

float TDice::Nearness() {
  return 1 / std::sqrt(Between(0.02f, 1));
}

TResonator::TResonator(float tone, float width)
    : FRadius(std::exp(-Pi * width / Rate)), FCosine(2 * FRadius * std::cos(2 * Pi * tone / Rate)) {}

float TResonator::operator()(float x) {
  constexpr float inaudible = 1e-20f;  // ever smaller numbers would take ever longer
  const float y = (1 - FRadius) * (x - FX2) + FCosine * FY1 - FRadius * FRadius * FY2 + inaudible;
  FX2 = std::exchange(FX1, x);
  FY2 = std::exchange(FY1, y);
  return y;
}

void AddInto(TSignal& loop, const TSignal& sound, std::size_t at, float gain) {
  for (std::size_t done = 0; done < sound.size();) {
    const std::size_t start = (at + done) % loop.size(), count = std::min(sound.size() - done, loop.size() - start);
    for (std::size_t i = 0; i < count; ++i) loop[start + i] += gain * sound[done + i];
    done += count;
  }
}

TSignal AtLevel(TSignal sound, float level) {
  double power = 0;
  for (const float x : sound) power += x * x;
  const auto gain = static_cast<float>(std::pow(10, level / 20) / std::sqrt(power / static_cast<double>(sound.size())));
  for (float& x : sound) x *= gain;
  return sound;
}

TSignal Blend(std::initializer_list<std::pair<TSignal, float>> parts) {
  TSignal sum(parts.begin()->first.size());
  for (const auto& [part, level] : parts) AddInto(sum, AtLevel(part, level), 0, 1);
  return sum;
}

TSignal Dulled(TSignal loop, float brightness) {
  float last = 0;
  for (const float x : loop) last += brightness * (x - last);  // once round, so that the beginning follows the end
  for (float& x : loop) x = last += brightness * (x - last);
  return loop;
}

// The echoes come within 1.2 seconds, the later ones duller.
TSignal InPark(const TSignal& loop, float wet) {
  constexpr int echoes = 48;
  TDice dice(1);
  TSignal result = loop, dull = loop;
  for (int echo = 0; echo < echoes; ++echo) {
    if (echo % 8 == 0) dull = Dulled(std::move(dull), 0.7f);
    const float delay = 0.03f + 0.024f * (static_cast<float>(echo) + dice.Between(0, 1));
    AddInto(result, dull, CountSamples(delay), (echo % 2 ? wet : -wet) * std::exp(-3.5f * delay));
  }
  return result;
}

TSignal Faded(TSignal sound, float in, float out) {
  for (std::size_t i = 0; i < sound.size(); ++i) {
    const float since = static_cast<float>(i) / Rate, left = static_cast<float>(sound.size() - 1 - i) / Rate;
    sound[i] *= std::min({1.f, since / in, left / out});
  }
  return sound;
}

TSignal ToSignal(const sound::TSamples& samples) {
  TSignal sound;
  for (const std::int16_t sample : samples) sound.push_back(sample / FullLevel);
  return sound;
}

sound::TSamples ToSamples(const TSignal& sound) {
  sound::TSamples samples;
  for (const float x : sound) {
    if (!(std::abs(x) <= 1)) throw std::runtime_error("A sound is too loud.");
    samples.push_back(static_cast<std::int16_t>(std::lround(x * FullLevel)));
  }
  return samples;
}

}  // namespace soundmaker
