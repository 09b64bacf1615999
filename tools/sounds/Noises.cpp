#include "tools/sounds/Noises.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace soundmaker {

namespace {

// From the time of each sample.
TSignal Compute(float seconds, const std::function<float(float time)>& getSample) {
  TSignal sound(CountSamples(seconds));
  for (std::size_t i = 0; i < sound.size(); ++i) sound[i] = getSample(static_cast<float>(i) / Rate);
  return sound;
}

TSignal MakeRing(float tone, float decay, float seconds) {
  return Compute(seconds, [=](float time) { return std::sin(2 * Pi * tone * time) * std::exp(-decay * time); });
}

// A reed's tone, with all its overtones.
TSignal MakeReed(float seconds, const std::function<float(float time)>& getPitch) {
  constexpr int overtones = 7;
  float phase = 0;
  return Compute(seconds, [&](float time) {
    phase = std::fmod(phase + 2 * Pi * getPitch(time) / Rate, 2 * Pi);
    float sum = 0;
    for (float n = 1; n <= overtones; ++n) sum += std::sin(n * phase) / n;
    return sum;
  });
}

// The crash, and shards that fall ever more rarely.
TSignal MakeGlass(TDice& dice) {
  TResonator pane(4200, 3000);
  TSignal sound = Compute(1.8f, [&](float time) { return 2 * pane(dice.Hiss()) * std::exp(-14 * time); });
  for (int shard = 0; shard < 90; ++shard) {
    const float late = dice.Between(0, 1), tone = dice.Between(2200, 7200);
    AddInto(sound, MakeRing(tone, dice.Between(25, 70), 0.25f), CountSamples(1.4f * late * late), 0.4f * (1.1f - late));
  }
  return sound;
}

TSignal MakeSiren() {
  const auto wail = [](float time) { return 850 - 25 * time - 250 * std::cos(2 * Pi * time / 1.7f); };
  return Faded(Dulled(MakeReed(5, wail), 0.3f), 2, 2.5f);
}

// It rolls off, and the rain sets in.
TSignal MakeThunder(TDice& dice) {
  float roll = 1;
  const TSignal rumble = Compute(5, [&](float time) {
    roll = std::clamp(roll + 0.02f * dice.Hiss(), 0.2f, 1.f);
    return dice.Hiss() * roll * std::exp(-0.8f * time);
  });
  const TSignal rain = Faded(Compute(5, [&](float) { return std::pow(dice.Hiss(), 9.f); }), 3, 1.5f);
  return Blend({{Dulled(Dulled(rumble, 0.08f), 0.15f), 0}, {Dulled(rain, 0.6f), -14}});
}

TSignal MakePages(TDice& dice) {
  TSignal sound(CountSamples(2.2f));
  for (const float at : {0.f, 0.65f, 1.5f}) {
    TResonator paper(dice.Between(2400, 3600), 2600);
    const TSignal rustle = Compute(0.4f, [&](float) { return paper(std::pow(dice.Hiss(), 5.f)); });
    AddInto(sound, Faded(rustle, 0.3f, 0.05f), CountSamples(at), 1);
  }
  return sound;
}

// Blasts of a chord: when each begins and how long it lasts.
TSignal MakeHorn(std::initializer_list<float> chord, std::initializer_list<std::pair<float, float>> blasts) {
  TSignal sound(CountSamples(std::rbegin(blasts)->first + std::rbegin(blasts)->second));
  for (const auto& [at, seconds] : blasts) {
    for (const float pitch : chord) {
      const auto rise = [pitch](float time) { return pitch * (1 - 0.05f * std::exp(-12 * time)); };
      AddInto(sound, Faded(MakeReed(seconds, rise), 0.08f, 0.2f), CountSamples(at), 1);
    }
  }
  return Dulled(sound, 0.35f);
}

// Rockets that whistle up and burst.
TSignal MakeFireworks(TDice& dice) {
  TSignal sound(CountSamples(4.5f));
  for (const float at : {0.f, 0.9f, 1.4f, 2.4f}) {
    const TSignal whistle = Compute(0.8f, [](float time) { return std::sin(2 * Pi * (1500 + 700 * time) * time); });
    const TSignal burst = Compute(1.2f, [&](float time) { return dice.Hiss() * std::exp(-7 * time); });
    AddInto(sound, Faded(whistle, 0.2f, 0.3f), CountSamples(at), 0.05f);
    AddInto(sound, Dulled(burst, 0.15f), CountSamples(at + 0.85f), 1);
  }
  return sound;
}

// Two slow claps and three quick ones, twice.
TSignal MakeCadence(TCrowd& crowd) {
  constexpr float once = 0.2f;
  TSignal sound(CountSamples(4.6f));
  for (const float at : {0.f, 0.55f, 1.1f, 1.38f, 1.65f, 2.5f, 3.05f, 3.6f, 3.88f, 4.15f}) {
    AddInto(sound, crowd.Claps(150, once, once), CountSamples(at), 1);
  }
  return sound;
}

}  // namespace

// A click, wood that rings for some hundredths of a second, and the stands' answer.
TSignal MakeBat() {
  constexpr float peak = 0.6f;
  TDice dice(1);
  TResonator wood[] = {{560, 45}, {1150, 70}, {1850, 110}, {2700, 200}};
  const TSignal dry = Compute(0.08f, [&](float time) {
    const float hit = dice.Hiss() * std::exp(-400 * time);
    float sum = 0.15f * hit;
    for (TResonator& mode : wood) sum += 1.5f * mode(hit);
    return sum;
  });
  TSignal crack(CountSamples(0.35f));
  AddInto(crack, dry, 0, 1);
  const TSignal dull = Dulled(dry, 0.4f);
  for (int echo = 0; echo < 600; ++echo) {
    const float delay = dice.Between(0.005f, 0.27f);
    AddInto(crack, dull, CountSamples(delay), dice.Between(-0.08f, 0.08f) * std::exp(-12 * delay));
  }
  const auto [lowest, highest] = std::ranges::minmax(crack);
  for (float& x : crack) x *= peak / std::max(-lowest, highest);
  return Faded(crack, 0.0002f, 0.02f);
}

std::map<std::string, TSignal> MakeNoises(TCrowd& crowd) {
  TDice dice(2);
  return {
      {"Boos", Faded(Blend({{crowd.Shouts(TShout::Boo, 3.5f), 0}, {crowd.Whistles(3.5f), -12}}), 0.5f, 1.8f)},
      {"Groan", Faded(crowd.Shouts(TShout::Aw, 2.2f), 0.25f, 1.5f)},
      {"Wonder", Faded(crowd.Shouts(TShout::Ooh, 3), 1.2f, 1.2f)},
      {"Cadence", MakeCadence(crowd)},
      {"Glass", MakeGlass(dice)},
      {"Siren", MakeSiren()},
      {"Thunder", MakeThunder(dice)},
      {"Pages", MakePages(dice)},
      {"Fireworks", MakeFireworks(dice)},
      {"ShipHorn", MakeHorn({110, 139}, {{0, 1.2f}, {1.6f, 2.6f}})},
      {"TrainHorn", MakeHorn({311, 370, 494}, {{0, 0.9f}, {1.1f, 0.9f}, {2.2f, 0.4f}, {2.8f, 1.5f}})},
  };
}

}  // namespace soundmaker
