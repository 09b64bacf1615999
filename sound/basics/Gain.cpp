#include "sound/basics/Gain.h"

#include <algorithm>
#include <cmath>

namespace sound {

namespace {

constexpr double HighestFactor = static_cast<double>(RGainRamp::Most) / RGainRamp::Unity;
constexpr int FinestStep = -8, SlowestRamp = -31;  // as powers of two of the full level

std::int64_t LimitToSample(std::int64_t value) {
  return std::clamp<std::int64_t>(value, std::numeric_limits<std::int16_t>::min(),
                                  std::numeric_limits<std::int16_t>::max());
}

}  // namespace

double AmplitudeToDecibels(double amplitude) {
  return amplitude > 0 ? 20 * std::log10(amplitude) : SilentDecibels;
}

double DecibelsToAmplitude(double decibels) {
  return decibels > SilentDecibels ? std::min(std::pow(10, decibels / 20), HighestFactor) : 0;
}

std::string WithOneDecimal(double number) {
  const long tenths = std::lround(std::abs(number) * 10);
  return (number < 0 && tenths > 0 ? "-" : "") + std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
}

void RGainRamp::SetGain(double factor) {
  *this = {.Gain = static_cast<std::int64_t>(std::clamp(factor, 0.0, HighestFactor) * Unity)};
}

void RGainRamp::SetGainRamp(std::int64_t samples, double target) {
  *this = {.Gain = Gain};
  if (samples <= 0 || target == StartGain()) return;
  const double change = (std::min(target, HighestFactor) - StartGain()) / static_cast<double>(samples);
  if (std::abs(change) < std::ldexp(1, SlowestRamp)) return;
  const int power = static_cast<int>(std::log2(std::abs(change)));
  Interval = std::int64_t{1} << std::max(FinestStep - power, 0);
  Step = static_cast<std::int64_t>(change * static_cast<double>(Interval * Unity));
  Length = samples;
}

double RGainRamp::GainAt(std::int64_t sample) const {
  const double steps = static_cast<double>(sample) / static_cast<double>(Interval);
  return StartGain() + steps * static_cast<double>(Step) / Unity;
}

void MixWithGain(std::span<std::int16_t> destination, const RGainRamp& ramp, std::span<const std::int16_t> source) {
  if (ramp.Gain == 0 && ramp.Step == 0) return;
  std::int64_t gain = ramp.Gain;
  for (std::size_t i = 0; i < destination.size();) {
    for (const std::size_t end = std::min(destination.size(), i + static_cast<std::size_t>(ramp.Interval)); i < end;
         ++i) {
      destination[i] = static_cast<std::int16_t>(LimitToSample(destination[i] + LimitToSample(source[i] * gain >> 16)));
    }
    gain = std::clamp<std::int64_t>(gain + ramp.Step, 0, RGainRamp::Most);
  }
}

}  // namespace sound
