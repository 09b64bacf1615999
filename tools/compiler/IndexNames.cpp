#include "tools/compiler/IndexNames.h"

#include <algorithm>

namespace compiler {

std::span<const std::string_view> GetValueNames(const engine::RTableIndex& index) {
  static constexpr std::string_view plays[] = {"walk", "steal", "swing", "run", "bunt"};
  static constexpr std::string_view halves[] = {"top", "bottom"};
  static constexpr std::string_view leads[] = {"ahead5",  "ahead4",  "ahead3",  "ahead2",  "ahead1", "tied",
                                               "behind1", "behind2", "behind3", "behind4", "behind5"};
  static constexpr std::string_view lateInnings[] = {"early", "middle", "eighth", "ninth", "extra"};
  if (index.Name == "situation") return SituationNames;
  if (index.Name == "initial play") return plays;
  if (index.Name == "play") return std::span(plays).subspan<2>();
  if (index.Name == "half") return halves;
  if (index.Name == "lead") return leads;
  if (index.Name == "late inning") return lateInnings;
  return {};
}

std::string TakeValueName(TTokenReader& reader) {
  if (reader.Peek().Kind == TTokenKind::Number) return reader.Take(TTokenKind::Number, "a number").Text;
  std::string name = reader.TakeWord("a name");
  while (reader.Accept("+")) name += '+' + reader.TakeWord("a base");
  return name;
}

int TakeSituation(TTokenReader& reader) {
  const std::string name = TakeValueName(reader);
  const auto found = std::ranges::find(SituationNames, name);
  if (found == std::end(SituationNames)) reader.Fail("No base situation is called \"" + name + "\".");
  return static_cast<int>(found - std::begin(SituationNames));
}

}  // namespace compiler
