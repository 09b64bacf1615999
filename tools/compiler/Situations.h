#pragma once

#include <string>
#include <string_view>

#include "tools/compiler/Tokens.h"

namespace compiler {

// Who is on base, as tables and instructions count it.
inline constexpr std::string_view SituationNames[] = {"none",         "first",       "second",       "third",
                                                      "first+second", "first+third", "second+third", "full"};

// Any name or number; parts joined by "+" are one name.
inline std::string TakeSituationName(TTokenReader& reader) {
  if (reader.Peek().Kind == TTokenKind::Number) return reader.Take(TTokenKind::Number, "a number").Text;
  std::string name = reader.TakeWord("a name");
  while (reader.Accept("+")) name += '+' + reader.TakeWord("a base");
  return name;
}

inline int TakeSituation(TTokenReader& reader) {
  const std::string name = TakeSituationName(reader);
  for (std::size_t i = 0; i < std::size(SituationNames); ++i) {
    if (SituationNames[i] == name) return static_cast<int>(i);
  }
  reader.Fail("No base situation is called \"" + name + "\".");
}

}  // namespace compiler
