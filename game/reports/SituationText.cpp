#include "game/reports/SituationText.h"

#include <array>

namespace game {

namespace {

template <std::size_t N>
std::string Choose(const std::array<const char*, N>& texts, int index) {
  return index >= 0 && index < static_cast<int>(N) ? texts[static_cast<std::size_t>(index)] : "";
}

}  // namespace

std::string GetOutsText(int outs) {
  return Choose<3>({"No Outs", "1 Out", "2 Outs"}, outs);
}

std::string GetBasesText(engine::TBaseSituation situation) {
  return Choose<8>({"Bases Empty", "Runner on 3rd", "2nd and 3rd", "Bases Loaded", "Runner on 2nd", "1st and 2nd",
                    "Runner on 1st", "1st and 3rd"},
                   ToInt(situation));
}

std::string GetHandText(storage::THand hand) {
  return Choose<3>({"right-handed", "left-handed", "switch-handed"}, static_cast<int>(hand));
}

std::string GetLettersText(unsigned cardSymbols) {
  using enum storage::TCardSymbol;
  return storage::GetCardLetters(cardSymbols, {W, X, Y, Z});
}

}  // namespace game
