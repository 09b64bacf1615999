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

void SavePreferences(const tMDIPreferences& preferences, storage::TGenericProfile& profile, std::string_view section) {
  profile.WriteBool(section, "SaveOnExit", preferences.SaveOnExit);
  if (!preferences.SaveOnExit) return;
  profile.WriteInteger(section, "ReportDisplay", static_cast<int>(preferences.ReportDisplay));
  profile.WriteInteger(section, "DisplayBackdropAs", static_cast<int>(preferences.DisplayBackdropAs));
  profile.WriteBool(section, "RunMaximized", preferences.RunMaximized);
  profile.WriteFont(section, "Font", preferences.Font);
  profile.WriteFont(section, "PrintFont", preferences.PrintFont);
  profile.WriteString(section, "MDIBackdrop", preferences.MDIBackdrop);
}

}  // namespace frame
