#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace editor {

// The announcer's lists of names have them in small letters.
std::string ShowRecordedName(std::string name);      // first names, cities and teams: "Jean-Luc"
std::string ShowRecordedLastName(std::string name);  // "McCARTHY"
int FindRecordedName(const std::vector<std::string>& names, std::string_view start);  // or the nearest before it

}  // namespace editor
