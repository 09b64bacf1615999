#include "playbyplay/SoundSources.h"

#include <vector>

#include "platform/Text.h"

namespace playbyplay {

namespace {

bool IsNameLetter(char c) {
  return (c >= 'a' && c <= 'z') || c == '-';
}

// From the shortest to the longest: "j.", "john", "john smith".
std::vector<std::string> ListNameKeys(const std::string& name) {
  enum class TPlace { BetweenWords, InWord, AfterApostrophe } place = TPlace::BetweenWords;
  std::vector<std::string> keys;
  if (!name.empty() && IsNameLetter(name[0]) && name[0] != '-') keys.push_back({name[0], '.'});
  std::string key;
  for (const char c : name) {
    if (IsNameLetter(c) || (c >= '0' && c <= '9' && place != TPlace::AfterApostrophe)) {
      key += c;
      place = TPlace::InWord;
    } else if (place == TPlace::InWord && c == '\'') {
      key += c;
      place = TPlace::AfterApostrophe;
    } else if (place == TPlace::InWord && (c == ' ' || c == '.')) {
      if (c == '.') key += c;
      keys.push_back(key);
      key += ' ';
      place = TPlace::BetweenWords;
    } else if (place != TPlace::BetweenWords || c != ' ') {
      break;
    }
  }
  if (place != TPlace::BetweenWords) keys.push_back(key);
  return keys;
}

}  // namespace

std::string ToNameKey(std::string_view name) {
  return platform::ToLower(name);
}

int LookUpNameClip(const sound::TVATCollection& index, std::string_view name) {
  const std::vector<std::string> keys = ListNameKeys(ToNameKey(name));
  for (auto key = keys.rbegin(); key != keys.rend(); ++key) {
    if (const auto clip = index.Search(*key)) return *clip;
  }
  return NoClip;
}

}  // namespace playbyplay
