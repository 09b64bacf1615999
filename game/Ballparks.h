#pragma once

#include <optional>
#include <string>
#include <string_view>

#include <QSize>

#include "game/BitmapFile.h"
#include "game/league/Park.h"
#include "storage/settings/FieldOptions.h"

namespace game {

inline constexpr char UsualBallpark[] = "FL-DGENR";

struct RBallpark {
  storage::TFieldOptions Options;
  TBitmapFile Picture;
};

RBallpark LoadBallparkPicture(storage::TFieldOptions field);  // throws when it can't be read

// The ballpark of that name, otherwise the usual one, otherwise the original of the usual one, with a layout that isn't
// made for a larger screen. The user is told of the first one that exists and can't be read.
RBallpark OpenBallpark(const storage::TBaseballProfile& profile, std::string_view name, QSize screen,
                       platform::TNotices& notices);

// A team's ballpark by day or by night, or the other way if that is all there is; none if it isn't installed.
std::optional<storage::TFieldOptions> OpenHomeBallpark(const storage::TBaseballProfile& profile,
                                                       const std::string& code, bool isNight, QSize screen);

}  // namespace game
