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

// The ballpark of that name, else the usual one, else the usual one as it lies with the programs, with a layout that
// isn't made for a larger screen. The user is told of the first that is there and can't be read.
RBallpark OpenBallpark(const storage::TBaseballProfile& profile, std::string_view name, QSize screen,
                       platform::TNotices& notices);

// A team's ballpark by day or by night, else the other way; none when it isn't installed.
std::optional<storage::TFieldOptions> OpenHomeBallpark(const storage::TBaseballProfile& profile,
                                                       const std::string& code, bool isNight, QSize screen);

}  // namespace game
