#include "editor/players/RecordedNames.h"

#include "platform/Text.h"
#include "storage/files/Symbols.h"

namespace editor {

std::string ShowRecordedName(std::string name) {
  for (std::size_t i = 0; i < name.size(); ++i) {
    const std::string_view rest = std::string_view(name).substr(i);
    const bool beginsWord = i >= 2 && std::string_view(" -.").find(name[i - 1]) != std::string_view::npos;
    if (i == 0 || (beginsWord && !rest.starts_with("de ") && !rest.starts_with("of "))) {
      name[i] = platform::ToUpper(name[i]);
    }
  }
  return name;
}

std::string ShowRecordedLastName(std::string name) {
  constexpr std::string_view Beginnings[] = {"DeC",  "DeJ",   "de la", "de los", "DiMA", "LaPO",
                                             "LaRU", "LaVAL", "Mc",    "MacKE",  "MacD", "MacG"};
  name = platform::ToUpper(name);
  for (const std::string_view beginning : Beginnings) {
    if (name.size() >= 4 && name.starts_with(platform::ToUpper(beginning)))
      return name.replace(0, beginning.size(), beginning);
  }
  return name;
}

int FindRecordedName(const std::vector<std::string>& names, std::string_view start) {
  const int last = static_cast<int>(names.size()) - 1;
  for (int i = 0; i <= last; ++i) {
    const int order = storage::CompareNames(names[static_cast<std::size_t>(i)].substr(0, start.size()), start);
    if (order == 0) return i;
    if (order > 0) return i > 0 ? i - 1 : last;
  }
  return last;
}

}  // namespace editor
