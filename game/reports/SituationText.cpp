#include "game/reports/SituationText.h"

#include <array>

namespace game {

std::string GetInningText(int inning) {
  constexpr std::array endings = {"th", "st", "nd", "rd"};
  const bool isTeen = inning % 100 >= 11 && inning % 100 <= 13;
  const auto last = static_cast<std::size_t>(inning % 10);
  return std::to_string(inning) + endings[isTeen || last >= endings.size() ? 0 : last];
}

std::string GetBasesText(int situation) {
  constexpr std::array texts = {"Bases Empty",   "Runner on 3rd", "2nd and 3rd",   "Bases Loaded",
                                "Runner on 2nd", "1st and 2nd",   "Runner on 1st", "1st and 3rd"};
  const auto index = static_cast<std::size_t>(situation);
  return index < texts.size() ? texts[index] : "";
}

}  // namespace game
