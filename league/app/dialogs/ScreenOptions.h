#pragma once

#include "storage/settings/Profile.h"

namespace league {

constexpr std::string_view CommonSection = "COMMON";  // of the settings that all programs share

// The user's preferences for the league program. A font without a name is the one that all programs begin with.
struct RScreenOptions {
  storage::RFontDescriptor Font, SmallFont, PrintFont;
  bool RunMaximized = false;
  bool ColorPrint = false;
  bool DetailView = false;
  bool NewspaperBoxscores = false;

  storage::RFontDescriptor GetSmallFont() const;  // with a size, if it had none
};

RScreenOptions ReadScreenOptions(const storage::TGenericProfile& profile);
void WriteScreenOptions(storage::TGenericProfile& profile, const RScreenOptions& options);

}  // namespace league
