#pragma once

#include <array>
#include <filesystem>
#include <iterator>
#include <string_view>

#include "platform/Notices.h"
#include "playbyplay/LanguageVariables.h"

namespace playbyplay {

// The numbers by which the installation's tables know the announcer's own messages and the language variables.
class TAnnouncerSymbols {
public:
  static constexpr int Missing = -1;

  // Messages.
  int BlankLine = Missing;   // makes an empty line
  int UnitPause = Missing;   // spoken as a pause
  int BattedBall = Missing;  // the crack of the bat
  int AHalf = Missing, AndAHalf = Missing;

  // The variable that the name means, in any letter case. Where the files give two variables one number, both mean the
  // first of them; without a number a variable is unknown. Null: there is none for messages or for number phrases.
  const RLanguageVariable* FindVariable(std::string_view name) const;
  const RNumberVariable* FindNumberVariable(std::string_view name) const;

private:
  friend TAnnouncerSymbols LoadAnnouncerSymbols(const std::filesystem::path& folder, platform::TNotices& notices);

  std::array<int, std::size(Variables)> FVariables{};
  std::array<int, std::size(NumberVariables)> FNumberVariables{};
};

// From the folder "Audio" beside the tables, which they have to fit. Throws when the file of messages isn't there; each
// number that is missing or damaged is only reported.
TAnnouncerSymbols LoadAnnouncerSymbols(const std::filesystem::path& folder, platform::TNotices& notices);

}  // namespace playbyplay
