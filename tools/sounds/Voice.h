#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "sound/files/WaveFormat.h"

namespace soundmaker {

constexpr int Rate = 16000;  // of all that the installation plays

using TPronunciations = std::map<std::string, std::string>;  // phones, by words in lower case

// The announcer's voice. It uses the C library's random numbers, so two of them need two processes.
class TVoice {
public:
  explicit TVoice(TPronunciations pronunciations) : FPronunciations(std::move(pronunciations)) {}

  // An archive's entry for a message: a clip for each piece of text and a gap for each variable. The text is spoken
  // whole and then cut, so that its pieces keep their melody. It is always the same for the same text.
  platform::TBytes Speak(std::string_view text);

  // Everything that the result of Speak depends on.
  std::string Describe(std::string_view text) const;

private:
  TPronunciations FPronunciations;
  bool FHasLearned = false;
};

enum class TSpectator { Man, Scot, Woman };
sound::TSamples SayAsSpectator(TSpectator who, const char* text);

}  // namespace soundmaker
