#include "frame/Preferences.h"

#include "storage/settings/Profile.h"

namespace frame {

namespace {

// A number that is no mode counts as the first.
template <class TMode>
TMode ToMode(int number, TMode last) {
  return static_cast<TMode>(number >= 0 && number <= static_cast<int>(last) ? number : 0);
}

}  // namespace

tMDIPreferences LoadPreferences(const storage::TGenericProfile& profile, std::string_view section) {
  const tMDIPreferences usual;
  const auto readMode = [&](const char* key, auto absent, auto last) {
    return ToMode(profile.ReadInteger(section, key, static_cast<int>(absent)), last);
  };
  return {.Font = profile.ReadFont(section, "Font"),
          .PrintFont = profile.ReadFont(section, "PrintFont"),
          .MDIBackdrop = profile.ReadString(section, "MDIBackdrop"),
          .ReportDisplay = readMode("ReportDisplay", usual.ReportDisplay, TWindowDisplay::FullScreen),
          .DisplayBackdropAs = readMode("DisplayBackdropAs", usual.DisplayBackdropAs, TBackdropDisplay::Tiled),
          .RunMaximized = profile.ReadBool(section, "RunMaximized", usual.RunMaximized),
          .SaveOnExit = profile.ReadBool(section, "SaveOnExit", usual.SaveOnExit),
          .ColorPrint = profile.ReadBool(CommonSection, "ColorPrint", usual.ColorPrint)};
}

void SavePreferences(const tMDIPreferences& preferences, const tMDIPreferences& stored,
                     storage::TGenericProfile& profile, std::string_view section) {
  using P = tMDIPreferences;
  const auto isChanged = [&](auto member) { return preferences.*member != stored.*member; };
  const auto writeMode = [&](const char* key, auto member) {
    if (isChanged(member)) profile.WriteInteger(section, key, static_cast<int>(preferences.*member));
  };
  if (isChanged(&P::SaveOnExit)) profile.WriteBool(section, "SaveOnExit", preferences.SaveOnExit);
  if (!preferences.SaveOnExit) return;
  writeMode("ReportDisplay", &P::ReportDisplay);
  writeMode("DisplayBackdropAs", &P::DisplayBackdropAs);
  if (isChanged(&P::RunMaximized)) profile.WriteBool(section, "RunMaximized", preferences.RunMaximized);
  if (isChanged(&P::Font)) profile.WriteFont(section, "Font", preferences.Font);
  if (isChanged(&P::PrintFont)) profile.WriteFont(section, "PrintFont", preferences.PrintFont);
  if (isChanged(&P::MDIBackdrop)) profile.WriteString(section, "MDIBackdrop", preferences.MDIBackdrop);
}

}  // namespace frame
