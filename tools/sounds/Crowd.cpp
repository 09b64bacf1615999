#include "tools/sounds/Crowd.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "sound/files/WaveFile.h"

namespace soundmaker {

namespace {

constexpr float LoopLevel = -25;
constexpr float MurmurTime = 30, ReactionTime = 8;
constexpr float TimeIntoReaction = 0.5f, TimeBackToMurmur = 4;

struct RVowel {
  float Lowest, Highest;  // pitch
  float Glide;            // its factor at the end
  float Formants[3];
};
constexpr RVowel Vowels[] = {{190, 520, 0.92f, {760, 1450, 2700}},  // in the order of TShout
                             {140, 340, 0.62f, {620, 950, 2600}},
                             {105, 230, 0.94f, {320, 760, 2400}},
                             {170, 380, 1.3f, {380, 820, 2500}}};

// One throat, with its own pitch and size, holds the vowel for a breath.
TSignal MakeShout(const RVowel& vowel, TDice& dice) {
  const float pitch = dice.Between(vowel.Lowest, vowel.Highest), size = dice.Between(0.88f, 1.2f);
  TResonator first(vowel.Formants[0] * size, 130), second(vowel.Formants[1] * size, 170),
      third(vowel.Formants[2] * size, 280);
  TSignal shout(CountSamples(dice.Between(0.7f, 2.2f)));
  float phase = 0, waver = 0;
  for (std::size_t i = 0; i < shout.size(); ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(shout.size());
    const float hiss = dice.Hiss(), swell = std::min(1.f, 8 * part);
    waver = 0.999f * waver + 0.002f * hiss;
    phase += pitch * (1 + (vowel.Glide - 1) * part) * (0.85f + 0.15f * swell + waver) / Rate;
    if (phase >= 1) phase -= 1;
    const float x = 2 * phase - 1 + 0.4f * hiss;
    shout[i] = (first(x) + 0.9f * second(x) + 0.4f * third(x)) * swell * std::min(1.f, 3 * (1 - part));
  }
  return shout;
}

// It ends with the end of the second loop, so that this one's beginning follows without a seam.
TSignal CrossFade(const TSignal& from, const TSignal& to, float seconds) {
  TSignal fade(CountSamples(seconds));
  for (std::size_t i = 0; i < fade.size(); ++i) {
    const float angle = Pi / 2 * static_cast<float>(i) / static_cast<float>(fade.size());
    fade[i] = std::cos(angle) * from[i] + std::sin(angle) * to[to.size() - fade.size() + i];
  }
  return fade;
}

}  // namespace

TCrowd::TCrowd() {
  for (const TSpectator who : {TSpectator::Man, TSpectator::Scot, TSpectator::Woman}) {
    for (const char* text : {"We should have left earlier, the road was full.", "Do you want anything while I am up?",
                             "My brother saw them twice last summer.", "Not a cloud, and they said it would rain!",
                             "Row nine, I think, a little further down.", "She never told me how the story ended."}) {
      FTalk.push_back(AtLevel(ToSignal(SayAsSpectator(who, text)), 0));
    }
  }
}

// Each sentence is taken many times, at another speed: so by another person.
TSignal TCrowd::Murmur(float seconds) {
  constexpr float sentencesInSecond = 25;
  TSignal loop(CountSamples(seconds));
  for (float said = 0; said < sentencesInSecond * seconds; ++said) {
    const TSignal& words = FTalk[FDice.Below(FTalk.size())];
    const double speed = FDice.Between(0.9f, 1.35f);
    TSignal person;
    for (double at = 0; at + 1 < static_cast<double>(words.size()); at += speed) {
      const auto i = static_cast<std::size_t>(at);
      person.push_back(words[i] + (words[i + 1] - words[i]) * static_cast<float>(at - static_cast<double>(i)));
    }
    const float gain = FDice.Nearness();
    AddInto(loop, person, FDice.Below(loop.size()), gain);
  }
  TResonator air(750, 1300);  // neither bass nor hiss comes that far
  for (const float x : loop) air(x);
  for (float& x : loop) x = air(x);
  return Dulled(loop, 0.6f);
}

TSignal TCrowd::Shouts(TShout kind, float seconds) {
  constexpr float shoutsInSecond = 50;
  TSignal loop(CountSamples(seconds));
  for (float shouted = 0; shouted < shoutsInSecond * seconds; ++shouted) {
    const TSignal shout = MakeShout(Vowels[static_cast<int>(kind)], FDice);
    const float gain = FDice.Nearness();
    AddInto(loop, shout, FDice.Below(loop.size()), gain);
  }
  return loop;
}

// Every pair of hands has its own tone.
TSignal TCrowd::Claps(int people, float seconds, float beat) {
  TSignal loop(CountSamples(seconds)), clap(CountSamples(0.03f));
  for (int person = 0; person < people; ++person) {
    const float tone = FDice.Between(800, 2800), gain = FDice.Nearness();
    const float step = beat > 0 ? beat : FDice.Between(0.2f, 0.33f);
    for (float at = beat > 0 ? 0 : FDice.Between(0, step); at < seconds; at += step) {
      TResonator hands(tone * FDice.Between(0.9f, 1.1f), 700);
      for (float force = FDice.Between(0.6f, 1); float& x : clap) x = hands(FDice.Hiss() * (force *= 0.986f));
      AddInto(loop, clap, CountSamples(at + FDice.Between(0, 0.04f) + FDice.Between(0, 0.04f)), gain);
    }
  }
  return loop;
}

TSignal TCrowd::Whistles(float seconds) {
  TSignal loop(CountSamples(seconds));
  for (float whistled = 0; whistled < 0.6f * seconds; ++whistled) {
    TSignal whistle(CountSamples(FDice.Between(0.4f, 1)));
    const float tone = FDice.Between(1900, 2900), gain = FDice.Between(0.3f, 1);
    float phase = 0;
    for (std::size_t i = 0; i < whistle.size(); ++i) {
      const float arch = std::sqrt(std::abs(std::sin(Pi * static_cast<float>(i) / static_cast<float>(whistle.size()))));
      whistle[i] = arch * std::sin(phase += 2 * Pi * tone * (0.75f + 0.25f * arch) / Rate);
    }
    AddInto(loop, whistle, FDice.Below(loop.size()), gain);
  }
  return loop;
}

platform::TBytes MakeCrowdTable(TCrowd& crowd) {
  constexpr float time = ReactionTime;
  const TSignal talk = crowd.Murmur(time);
  std::vector<std::pair<std::string, TSignal>> loops = {
      {"murmur", Blend({{crowd.Murmur(MurmurTime), 0}, {crowd.Claps(3, MurmurTime), -22}})},
      {"cheer",
       Blend({{crowd.Shouts(TShout::Yeah, time), 0}, {crowd.Claps(120, time), -4}, {crowd.Whistles(time), -15}})},
      {"groan", Blend({{crowd.Shouts(TShout::Aw, time), 0}, {talk, -6}})},
      {"boos", Blend({{crowd.Shouts(TShout::Boo, time), 0}, {talk, -9}, {crowd.Whistles(time), -20}})},
      {"clapping", Blend({{crowd.Claps(150, time, 0.5f), 0}, {talk, -2}})},
      {"applause", Blend({{crowd.Claps(120, time), 0}, {talk, -6}})}};
  for (auto& [name, loop] : loops) loop = AtLevel(InPark(loop, 0.3f), LoopLevel);

  const int states = static_cast<int>(loops.size());
  sound::RWaveTable table{.FromStates = states, .ToStates = states};
  TSignal all;
  for (int from = 0; from < states; ++from) {
    for (int to = 0; to < states; ++to) {
      const auto& [fromName, fromLoop] = loops[static_cast<std::size_t>(from)];
      const auto& [toName, toLoop] = loops[static_cast<std::size_t>(to)];
      const TSignal part =
          from == to ? fromLoop : CrossFade(fromLoop, toLoop, to == 0 ? TimeBackToMurmur : TimeIntoReaction);
      table.Transitions.push_back({from, to, table.Markers.size()});
      table.Markers.push_back({std::ssize(all), std::ssize(part), from == to ? fromName : fromName + " to " + toName});
      all.insert(all.end(), part.begin(), part.end());
    }
  }
  return sound::MakeWaveFile(sound::MakePcmFormat(Rate), sound::ToFrames(ToSamples(all)), table);
}

}  // namespace soundmaker
