#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/plays/TableLayout.h"
#include "tools/compiler/Tokens.h"

namespace compiler {

// Who is on base, as tables and instructions count it.
inline constexpr std::string_view SituationNames[] = {"none",         "first",       "second",       "third",
                                                      "first+second", "first+third", "second+third", "full"};

// What sources call the values of a table's index, in their order. Most have none: they are numbers.
std::span<const std::string_view> GetValueNames(const engine::RTableIndex& index);

std::string TakeValueName(TTokenReader& reader);  // parts joined by "+" are one name
int TakeSituation(TTokenReader& reader);

}  // namespace compiler
