#pragma once

#include <optional>
#include <string>
#include <string_view>

#include <QSize>

#include "game/league/Park.h"
#include "storage/settings/FieldOptions.h"

namespace game {

inline constexpr char UsualBallpark[] = "FL-DGENR";

// The ballpark of that name, else the usual one, with a layout that isn't made for a larger screen.
storage::TFieldOptions OpenBallpark(const storage::TBaseballProfile& profile, std::string_view name, QSize screen);

// A team's ballpark by day or by night, else the other way; none when it isn't installed.
std::optional<storage::TFieldOptions> OpenHomeBallpark(const storage::TBaseballProfile& profile, const std::string& code,
                                                       bool isNight, QSize screen);

}  // namespace game
