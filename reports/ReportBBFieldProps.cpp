#include "reports/ReportBBFieldProps.h"

#include <cmath>

#include "platform/Text.h"
#include "reports/WindText.h"

namespace reports {

namespace {

TTitleLine MakeHeading(const std::string& text) {
  return MakeBanner("   " + platform::ToUpper(text) + "   ", Red, 1.5);
}

std::string GetWindDirectionText(storage::TWindStrength strength, storage::TWindDirection direction) {
  if (strength == storage::TWindStrength::None) return " NONE";
  switch (direction) {
    case storage::TWindDirection::In:
      return " IN";
    case storage::TWindDirection::Out:
      return " Out";
    default:
      return " None";
  }
}

std::string GetShare(int part, int whole) {
  return std::to_string(whole > 0 ? std::lrint(100.0 * part / whole) : 0) + "%";
}

}  // namespace

TReportBBFieldProps::TReportBBFieldProps(const storage::TFieldOptions& park, const storage::RDate& date,
                                         std::optional<storage::TWindDirection> wind)
    : TReportShell("Ballpark Report", {.X = 15, .Y = 15}) {
  const storage::RFieldEffects effects = park.GetFieldEffects(date.Year);
  SetBackgroundColor(Board);
  if (wind) Add(MakeLine("FIELD THAT PARK FACTORS ARE BASED ON", Amber, 1.5));
  Add(MakeHeading(park.GetName() + ",  " + park.GetLocation()));
  Add(MakeHeading(MonthDayYearText(date, false)));
  AddGap();
  Add(MakeLine(wind ? "PARK FACTORS" : "Park factors are NOT VALID until the game begins.", Amber));
  if (park.IsDomed()) {
    Add(MakeLine("DOMED Stadium", Chalk, 1.25));
  } else if (wind) {
    Add(MakeLine(std::string("Wind Strength = ") + GetWindStrengthText(effects.WindStrength), Chalk));
    Add(MakeLine("Wind Direction =" + GetWindDirectionText(effects.WindStrength, *wind), Chalk));
  }
  Add(MakeLine("Ballpark Rating = " + std::to_string(effects.BallparkRating), Chalk));
  AddGap();
  if (park.IsDomed()) return;
  const int all = effects.WindIn + effects.WindOut + effects.WindNone;
  Add(MakeLine("PROBABILITIES", Amber));
  Add(MakeLine("Wind In = " + GetShare(effects.WindIn, all), Chalk));
  Add(MakeLine("Wind Out = " + GetShare(effects.WindOut, all), Chalk));
  Add(MakeLine("Wind None = " + GetShare(effects.WindNone, all), Chalk));
}

}  // namespace reports
