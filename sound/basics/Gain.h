#pragma once

#include <cstdint>
#include <limits>
#include <span>
#include <string>

namespace sound {

constexpr double SilentDecibels = -200;

double AmplitudeToDecibels(double amplitude);
double DecibelsToAmplitude(double decibels);

std::string WithOneDecimal(double number);

// A gain in fixed point that stays as it is, or changes by small even steps.
struct RGainRamp {
  static constexpr std::int64_t Unity = 65536;
  static constexpr std::int64_t Most = std::numeric_limits<std::int32_t>::max();

  void SetGain(double factor);                            // ends a ramp
  void SetGainRamp(std::int64_t samples, double target);  // from the present gain

  double StartGain() const { return static_cast<double>(Gain) / Unity; }
  double GainAt(std::int64_t sample) const;
  double EndGain() const { return GainAt(Length); }
  double StartGainDecibels() const { return AmplitudeToDecibels(StartGain()); }
  double EndGainDecibels() const { return AmplitudeToDecibels(EndGain()); }

  std::int64_t Gain = 0;
  std::int64_t Step = 0;
  std::int64_t Interval = Most;  // samples from one step to the next
  std::int64_t Length = Most;
};

// Adds the source to the destination, which has the same length. Sums beyond 16 bits are clipped.
void MixWithGain(std::span<std::int16_t> destination, const RGainRamp& ramp, std::span<const std::int16_t> source);

}  // namespace sound
