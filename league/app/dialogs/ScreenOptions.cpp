#include "league/app/dialogs/ScreenOptions.h"

#include "platform/Programs.h"

namespace league {

namespace {

constexpr std::string_view OwnSection = platform::GetProgram(platform::TProgram::League).Section;

constexpr std::pair<const char*, storage::RFontDescriptor RScreenOptions::*> FontKeys[] = {
    {"Font", &RScreenOptions::Font},
    {"SmallFont", &RScreenOptions::SmallFont},
    {"PrintFont", &RScreenOptions::PrintFont},
};

constexpr struct {
  std::string_view Section, Key;
  bool RScreenOptions::*Value;
} FlagKeys[] = {
    {OwnSection, "RunMaximized", &RScreenOptions::RunMaximized},
    {CommonSection, "ColorPrint", &RScreenOptions::ColorPrint},
    {OwnSection, "ViewingMode", &RScreenOptions::DetailView},
    {OwnSection, "NewBoxscore", &RScreenOptions::NewspaperBoxscores},
};

}  // namespace

storage::RFontDescriptor RScreenOptions::GetSmallFont() const {
  constexpr int UsualSize = 9;
  storage::RFontDescriptor font = SmallFont;
  if (font.Size <= 0) font.Size = UsualSize;
  return font;
}

RScreenOptions ReadScreenOptions(const storage::TGenericProfile& profile) {
  RScreenOptions options;
  const storage::TGenericProfile::TLook look(profile);
  for (const auto& [key, font] : FontKeys) options.*font = profile.ReadFont(OwnSection, key);
  for (const auto& [section, key, flag] : FlagKeys) options.*flag = profile.ReadBool(section, key, false);
  return options;
}

void WriteScreenOptions(storage::TGenericProfile& profile, const RScreenOptions& options) {
  for (const auto& [key, font] : FontKeys) profile.WriteFont(OwnSection, key, options.*font);
  for (const auto& [section, key, flag] : FlagKeys) profile.WriteBool(section, key, options.*flag);
}

}  // namespace league
