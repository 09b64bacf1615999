#pragma once

#include <string>
#include <string_view>

#include "engine/plays/Tables.h"

namespace compiler {

// The blocks of this name, or the elements of the table of this name, as text. Empty: there is neither.
std::string Dump(const engine::TTables& tables, std::string_view name);

}  // namespace compiler
