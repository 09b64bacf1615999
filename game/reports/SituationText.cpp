#include "game/reports/SituationText.h"

#include <array>

#include "engine/PlayerGameStatus.h"

namespace game {

namespace {

template <std::size_t N>
std::string Choose(const std::array<const char*, N>& texts, int index) {
  return index >= 0 && index < static_cast<int>(N) ? texts[static_cast<std::size_t>(index)] : "";
}

}  // namespace

std::string GetInningText(int inning) {
  constexpr std::array endings = {"th", "st", "nd", "rd"};
  const bool isTeen = inning % 100 >= 11 && inning % 100 <= 13;
  const auto last = static_cast<std::size_t>(inning % 10);
  return std::to_string(inning) + endings[isTeen || last >= endings.size() ? 0 : last];
}

std::string GetOutsText(int outs) {
  return Choose<3>({"No Outs", "1 Out", "2 Outs"}, outs);
}

std::string GetBasesText(int situation) {
  return Choose<8>({"Bases Empty", "Runner on 3rd", "2nd and 3rd", "Bases Loaded", "Runner on 2nd", "1st and 2nd",
                    "Runner on 1st", "1st and 3rd"},
                   situation);
}

std::string GetHandText(storage::THand hand) {
  return Choose<3>({"right-handed", "left-handed", "switch-handed"}, static_cast<int>(hand));
}

std::string GetLettersText(unsigned cardSymbols) {
  using enum engine::TCardSymbol;
  std::string letters;
  for (const auto& [symbol, letter] : {std::pair(W, 'W'), std::pair(X, 'X'), std::pair(Y, 'Y'), std::pair(Z, 'Z')})
    if ((cardSymbols & static_cast<unsigned>(symbol)) != 0) letters += letter;
  return letters;
}

}  // namespace game
