#include "reports/ReportBBFieldProps.h"

#include <cmath>

#include "platform/Text.h"
#include "reports/WindText.h"

namespace reports {

namespace {

TTitleLine MakeHeading(const std::string& text) {
  return MakeBanner("   " + platform::ToUpper(text) + "   ", Red, 1.5);
}

const char* GetWindDirectionText(storage::TWindDirection direction) {
  switch (direction) {
    case storage::TWindDirection::In: return " IN";
    case storage::TWindDirection::Out: return " Out";
    default: return " None";
  }
}

std::string GetShare(int part, int whole) {
  return std::to_string(whole > 0 ? std::lrint(100.0 * part / whole) : 0) + "%";
}

}  // namespace

tReportBBFieldProps::tReportBBFieldProps() : TReportShell("Ballpark Report", {.X = 15, .Y = 15}) {
  SetBackgroundColor(Board);
}

tReportBBFieldProps::tReportBBFieldProps(const storage::TFieldOptions& park, const storage::RDate& date,
                                         std::optional<storage::TWindDirection> wind)
    : tReportBBFieldProps() {
  if (wind) Add(MakeLine("FIELD THAT PARK FACTORS ARE BASED ON", Amber, 1.5));
  AddPark(park, date, wind ? GetWindDirectionText(*wind) : nullptr);
}

tReportBBFieldProps::tReportBBFieldProps(const storage::TFieldOptions& park, const storage::RDate& date)
    : tReportBBFieldProps() {
  AddPark(park, date, " TBD at game time");
}

void tReportBBFieldProps::AddPark(const storage::TFieldOptions& park, const storage::RDate& date,
                                  const char* windDirection) {
  const storage::RFieldEffects effects = park.GetFieldEffects(date.Year);
  Add(MakeHeading(park.GetName() + ",  " + park.GetLocation()));
  Add(MakeHeading(MonthDayYearText(date, false)));
  AddGap();
  Add(MakeLine(windDirection ? "PARK FACTORS" : "Park factors are NOT VALID until the game begins.", Amber));
  if (park.IsDomed()) {
    Add(MakeLine("DOMED Stadium", Chalk, 1.25));
  } else if (windDirection) {
    const bool isCalm = effects.WindStrength == storage::TWindStrength::None;
    Add(MakeLine(std::string("Wind Strength = ") + GetWindStrengthText(effects.WindStrength), Chalk));
    Add(MakeLine(std::string("Wind Direction =") + (isCalm ? " NONE" : windDirection), Chalk));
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
