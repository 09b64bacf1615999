#include "reports/statistics/ReportEntity.h"

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/PositionText.h"

namespace statistics {

namespace {

std::string GetInningHeading(int inning) {
  if (inning >= 1 && inning < ExtraInnings) return std::to_string(inning);
  return inning == ExtraInnings ? "Ext" : "ERR TsrRec";
}

std::string GetRatingHeading(int param) {
  if (IsOnCard(param)) return GetCardPositionText(param, TPositionForm::Name);
  if (IsOutfield(param - OutfieldPartOffset)) return GetPositionText(param - OutfieldPartOffset, TPositionForm::Name);
  return param == ToInt(storage::TPosition::DesignatedHitter) ? GetPositionText(param, TPositionForm::Name)
                                                              : "ERR Pos Rating";
}

std::string GetNumberHeading(const char* before, int number, const char* otherwise) {
  return number != 0 ? before + std::to_string(number) : otherwise;
}

std::string GetHeading(const TStatDef& def, std::string_view text) {
  using enum TStatId;
  switch (def.Id) {
    case aidtsrLOBByInning:
    case aidtsrRunsByInning: return GetInningHeading(def.Param);
    case aidstnVsDiviNumberWL:
    case aidstnVsDiviNumberHA: return GetNumberHeading("Div ", def.Param, "ERR Div #");
    case aidstnVsTeamNumberWL:
    case aidstnVsTeamNumberHA: return GetNumberHeading("Tm ", def.Param, "ERR Tm #");
    case aidaPositionRatingText: return GetRatingHeading(def.Param);
    case aidaPrimePositionFlag: return IsOnCard(def.Param) ? " " : "ERR Pos Flag";
    case colInningRuns: return GetNumberHeading("", def.Param, "ERR Inn");
    default: return std::string(text);
  }
}

}  // namespace

RDataValue TTitleEntity::GetValue(const TStatDef& def) const {
  const tLBStatDef& statistic = GetStatistic(def.Id);
  return RDataValue(GetHeading(def, FLongNames ? statistic.LongName : statistic.Abbreviation), TValueStatus::Heading);
}

}  // namespace statistics
