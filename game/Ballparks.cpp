#include "game/Ballparks.h"

#include <utility>

#include "platform/Files.h"
#include "platform/Text.h"
#include "storage/settings/Profile.h"

namespace game {

using storage::TFieldOptions;

namespace {

// The widest layout that the screen has room for; none: it has room for the present one, or for none.
std::string FindFittingGraphics(const storage::TBaseballProfile& profile, const TFieldOptions& field, QSize screen) {
  const auto getWidth = [&](const std::string& name) {
    const auto entry = profile.ReadGraphicsEntry(name);
    return entry ? entry->Numbers[0] : 0;
  };
  if (getWidth(field.GraphicsName()) <= screen.width()) return {};
  std::string widest;
  for (const std::string& name : profile.ReadGraphicsNames()) {
    const int width = getWidth(name);
    if (width <= screen.width() && field.GraphicsUsable(name) && width > getWidth(widest)) widest = name;
  }
  return widest;
}

TFieldOptions FitToScreen(const storage::TBaseballProfile& profile, TFieldOptions field, QSize screen) {
  const std::string fitting = FindFittingGraphics(profile, field, screen);
  if (!fitting.empty()) field.Load(fitting);
  return field;
}

std::string GetBallparkError(std::string_view name, const storage::TBaseballProfile& profile) {
  return "Cannot open ballpark file: " + std::string(name) + ".\n" + "May be problem in the " +
         profile.GetFile().filename().string() + " file,\nor the ballpark files can't be found,\n" +
         "or the ballpark .INI file has missing or bad settings.";
}

}  // namespace

RBallpark LoadBallparkPicture(TFieldOptions field) {
  const TBitmapFile picture(field.GetPictureFile().value_or(""));
  if (picture.IsNull()) throw std::runtime_error(GetBallparkError(field.GetParkName(), field.GetProfile()));
  return {std::move(field), picture};
}

RBallpark OpenBallpark(const storage::TBaseballProfile& profile, std::string_view name, QSize screen,
                       platform::TNotices& notices) {
  if (!platform::GetDisk().Exists(profile.GetDataFolder() / "BallParks")) {
    notices.Notify(platform::TNoticeKind::Warning, "Ballpark",
                   "Error! - Ballparks folder not found.\r\nIt was likely inadvertently moved from:\r\n  " +
                       platform::FromUtf8(profile.GetDataFolder().string()));
  }
  bool isTold = false;
  for (const std::string_view park : {name, std::string_view(UsualBallpark)}) {
    try {
      if (!platform::GetDisk().Exists(profile.DataFilePath("BallParks", std::string(park) + ".INI"))) continue;
      return LoadBallparkPicture(FitToScreen(profile, {profile, park}, screen));
    } catch (const std::exception&) {
      if (!std::exchange(isTold, true))
        notices.Notify(platform::TNoticeKind::Warning, "Ballpark", GetBallparkError(park, profile));
    }
  }
  return LoadBallparkPicture(FitToScreen(profile, TFieldOptions::OpenOriginal(profile, UsualBallpark), screen));
}

std::optional<TFieldOptions> OpenHomeBallpark(const storage::TBaseballProfile& profile, const std::string& code,
                                              bool isNight, QSize screen) {
  if (!platform::IsPlainFileName(code)) return {};
  for (const char light : std::string_view(isNight ? "ND" : "DN")) {
    try {
      TFieldOptions field(profile, "FL-" + (light + code));
      if (field.FindUsableGraphics()) return FitToScreen(profile, std::move(field), screen);
    } catch (const std::exception&) {  // the other one may be sound
    }
  }
  return {};
}

}  // namespace game
