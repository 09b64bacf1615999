#include "playbyplay/NumberText.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "platform/NumberText.h"
#include "playbyplay/SoundSources.h"
#include "storage/files/Texts.h"

namespace playbyplay {

namespace {

constexpr int Largest = 999999;
constexpr std::size_t Ones = 6;  // the position
constexpr int OnesPlace = 7;

// Whether a number has more to say after one of its digits.
bool HasMore(std::string_view rest) {
  return rest.substr(0, rest.find(' ')).find_first_not_of(".0") != std::string_view::npos;
}

// Two zeros at least, and no more than two other digits.
bool IsRound(int value) {
  const std::string digits = std::to_string(std::abs(value));
  const auto zeros = std::ranges::count(digits, '0');
  return zeros >= 2 && static_cast<std::ptrdiff_t>(digits.size()) - zeros <= 2;
}

}  // namespace

std::string TNumberSpeaker::SpeakNumber(int value, TPhraseForm form, TNumberText text, TSpeech* speech) const {
  if (value < -Largest || value > Largest || (value == 0 && form == TPhraseForm::Ordinal)) return {};
  if (value == 0 || text == TNumberText::Words || (text == TNumberText::Choice && IsRound(value))) {
    return SayInWords(value, 0, form, speech);
  }
  if (speech) SayInWords(value, 0, form, speech);
  return form == TPhraseForm::Ordinal ? platform::GetOrdinal(value) : std::to_string(value);
}

std::string TNumberSpeaker::SayInWords(int value, int decimals, TPhraseForm form, TSpeech* speech) const {
  if (value < -Largest || value > Largest) return {};
  const int unit = decimals == 0 ? 1 : decimals == 1 ? 10 : 100;
  std::string number = platform::IntToStrWidth(std::abs(value) / unit, Ones);
  if (decimals > 0) number += "." + storage::PadNumber(std::abs(value) % unit, static_cast<std::size_t>(decimals));

  constexpr int places[] = {0, 1, 3, 4, 5, OnesPlace};
  const std::size_t lead = number.find_first_not_of(' ');
  const bool more = HasMore(std::string_view(number).substr(lead + 1));
  const int phrase = FTables.GetNumberPhraseMessage(ToInt(form), more, number[lead] - '0', places[lead]);
  return ExpandNumberPhrase(phrase, form, number, lead + 1, speech);
}

std::string TNumberSpeaker::ExpandNumberPhrase(int phrase, TPhraseForm form, std::string_view number,
                                               std::size_t position, TSpeech* speech) const {
  std::string text;
  sound::TQNSMssgDescriptor* const item = speech ? &speech->AddMessageItem(NumberSource, phrase) : nullptr;
  for (const TMSGComponent& component : ParseMessageText(FTables.ReadNumberPhraseText(phrase)).Components) {
    if (component.IsText()) {
      text += component.GetText();
      continue;
    }
    try {
      text += ExpandDigit(component, form, number, position, item ? &item->AddVariableSequence() : nullptr);
    } catch (const std::exception& error) {
      FNotices.Notify(platform::TNoticeKind::Error, "SYSTEM ERROR", error.what());
      text += "??NUMS(" + component.AsText() + ")";
    }
  }
  return text;
}

std::string TNumberSpeaker::ExpandDigit(const TMSGComponent& variable, TPhraseForm form, std::string_view number,
                                        std::size_t position, TSpeech* speech) const {
  const RNumberVariable* digit = FSymbols.FindNumberVariable(variable.VariableName());
  if (!digit && FSymbols.FindVariable(variable.VariableName())) {
    throw std::runtime_error("SVC Unimplmented language variable \"" + variable.AsText() + "\".");
  }
  if (!digit) throw std::runtime_error("SVC Undefined language variable \"" + variable.AsText() + "\".");
  if (digit->Position <= position) {
    throw std::runtime_error("The number phrase with " + variable.AsText() + " leads back to itself.");
  }
  const std::string_view rest = number.substr(std::min(digit->Position - 1, number.size()));
  const int value = rest.empty() || rest[0] == ' ' ? 0 : rest[0] - '0';
  const bool more = !rest.empty() && HasMore(rest.substr(1));
  return ExpandNumberPhrase(FTables.GetNumberPhraseMessage(ToInt(form), more, value, digit->Place), form, number,
                            digit->Position, speech);
}

}  // namespace playbyplay
