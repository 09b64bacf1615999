#pragma once

#include <string>

#include "engine/plays/Tables.h"
#include "playbyplay/AnnouncerSymbols.h"
#include "sound/link/MessageTree.h"

namespace playbyplay {

enum class TPhraseForm { Cardinal, Average, Ordinal };
constexpr int ToInt(TPhraseForm form) {
  return static_cast<int>(form);
}

enum class TNumberText {
  Digits,
  Words,
  Choice,  // words for a round number
};

// Writes a whole number as the announcer's text has it: "42", "forty-two", "42nd". A zero is always a word, and there
// is no zeroth. Beyond 999,999 nothing is said. Where speech is asked for, the number's phrases are added to it.
class TNumberSpeaker {
public:
  TNumberSpeaker(const engine::TTables& tables, const TAnnouncerSymbols& symbols, platform::TNotices& notices)
      : FTables(tables), FSymbols(symbols), FNotices(notices) {}

  using TSpeech = sound::TQNSMssgSeqCollection;

  std::string SpeakNumber(int value, TPhraseForm form, TNumberText text, TSpeech* speech = nullptr) const;

  // Of its last digits up to two may be decimals. The sign isn't said.
  std::string SayInWords(int value, int decimals, TPhraseForm form, TSpeech* speech) const;

private:
  // The number has its digits in the positions of number variables; before them stand blanks. `position` is that of the
  // digit that the phrase says.
  std::string ExpandNumberPhrase(int phrase, TPhraseForm form, std::string_view number, std::size_t position,
                                 TSpeech* speech) const;
  std::string ExpandDigit(const TMSGComponent& variable, TPhraseForm form, std::string_view number,
                          std::size_t position, TSpeech* speech) const;

  const engine::TTables& FTables;
  const TAnnouncerSymbols& FSymbols;
  platform::TNotices& FNotices;
};

}  // namespace playbyplay
