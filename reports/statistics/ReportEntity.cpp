#include "reports/statistics/ReportEntity.h"

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/PositionText.h"

namespace statistics {

namespace {

std::string GetInningHeading(int inning) {
  if (inning >= 1 && inning <= 9) return std::to_string(inning);
  return inning == 10 ? "Ext" : "ERR TsrRec";
}

// Card ratings count the outfield as position 7, and its parts as 17 to 19.
std::string GetRatingHeading(int position) {
  if (position == 7)
    position = Outfield;
  else if (position >= 17 && position <= 19)
    position -= 10;
  else if (position < 1 || (position > 6 && position != 10))
    return "ERR Pos Rating";
  return GetPositionText(position, TPositionForm::Name);
}

std::string GetNumberHeading(const char* before, int number, const char* otherwise) {
  return number != 0 ? before + std::to_string(number) : otherwise;
}

std::string GetHeading(const TStatDef& def, std::string_view text) {
  using enum TStatId;
  switch (def.Id) {
    case aidtsrLOBByInning:
    case aidtsrRunsByInning:
      return GetInningHeading(def.Param);
    case aidstnVsDiviNumberWL:
    case aidstnVsDiviNumberHA:
      return GetNumberHeading("Div ", def.Param, "ERR Div #");
    case aidstnVsTeamNumberWL:
    case aidstnVsTeamNumberHA:
      return GetNumberHeading("Tm ", def.Param, "ERR Tm #");
    case aidaPositionRatingText:
      return GetRatingHeading(def.Param);
    case aidaPrimePositionFlag:
      return def.Param >= 1 && def.Param <= 7 ? " " : "ERR Pos Flag";
    case colInningRuns:
      return GetNumberHeading("", def.Param, "ERR Inn");
    default:
      return std::string(text);
  }
}

}  // namespace

RDataValue TTitleEntity::GetValue(const TStatDef& def) const {
  const RStatistic& statistic = GetStatistic(def.Id);
  return RDataValue(GetHeading(def, FLongNames ? statistic.LongName : statistic.Abbreviation), TValueStatus::Heading);
}

}  // namespace statistics
