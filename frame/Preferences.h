#pragma once

#include <string>
#include <string_view>

#include "storage/settings/Fonts.h"

namespace storage {
class TGenericProfile;
}  // namespace storage

namespace frame {

// The settings file holds these two by their numbers.
enum class TWindowDisplay { Standard, Cascaded, VerticallyTiled, HorizontallyTiled, FullScreen };
enum class TBackdropDisplay { DontDisplay, ActualSize, BestFit, FullScreen, Tiled };

// What the user chooses under "Set Options".
struct tMDIPreferences {
  storage::RFontDescriptor Font, PrintFont;
  std::string MDIBackdrop;  // a picture's file; empty: none
  TWindowDisplay ReportDisplay = TWindowDisplay::Cascaded;
  TBackdropDisplay DisplayBackdropAs = TBackdropDisplay::DontDisplay;
  bool RunMaximized = false;
  bool SaveOnExit = true;
  bool ColorPrint = false;

  bool operator==(const tMDIPreferences&) const = default;
};

constexpr std::string_view CommonSection = "COMMON";  // what the programs share: color printing, the last selection

tMDIPreferences LoadPreferences(const storage::TGenericProfile& profile, std::string_view section);

// The keys of the program's own section that have changed since they were `stored`: a second window of the program may
// have saved the others. Without SaveOnExit only that is written.
void SavePreferences(const tMDIPreferences& preferences, const tMDIPreferences& stored,
                     storage::TGenericProfile& profile, std::string_view section);

}  // namespace frame
