#include "stats/reports/Leaders.h"

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/PositionText.h"
#include "stats/reports/StatsTable.h"
#include "storage/files/Texts.h"

namespace stats {

RLeaders FindLeaders(std::vector<const statistics::TReportEntity*> rows,
                     const std::vector<statistics::TReportAttrSort::RKey>& keys, std::size_t top) {
  if (top == 0) return {};
  const statistics::TStatDef& ranked = keys.front().Def;
  std::erase_if(rows, [&](const statistics::TReportEntity* row) { return !row->GetValue(ranked).HasValue(); });
  statistics::TReportAttrSort(keys).Sort(rows);

  RLeaders leaders;
  for (std::size_t first = 0, end = 0; first < std::min(top, rows.size()); first = end) {
    const statistics::RDataValue value = rows[first]->GetValue(ranked);
    for (end = first + 1; end < rows.size() && DataValueCompare(rows[end]->GetValue(ranked), value) == 0;) ++end;
    if (end > top) {
      leaders.Tied = end - first;
      leaders.CutOff = value;
      break;
    }
    for (std::size_t place = first; place < end; ++place) {
      leaders.Listed.push_back({rows[place], place == first ? static_cast<int>(place) + 1 : 0});
    }
  }
  return leaders;
}

std::string LeaderCountText(std::size_t number, bool players) {
  return "The " + CountText(number, players ? "player" : "team") + " with the";
}

std::string TieText(std::size_t number, statistics::RDataValue value, bool players) {
  value.Status = statistics::TValueStatus::Valid;  // a rate without attempts is ranked as 0
  std::string text = storage::CollapseSpaces(reports::GetValueText(value));
  // In a sentence a rate is written out: 0.500.
  if (const auto point = text.find('.'); point == 0 || (point == 1 && text[0] == '-')) text.insert(point, 1, '0');
  return CountText(number, players ? "player" : "team") + " tied at " + text;
}

std::string GetLeaderHeading(statistics::TStatId id, bool highest, int position) {
  std::string heading(LeaderWord(GetLeaderBoardStat(id).Wording, highest));
  heading += GetStatistic(id).LongName;
  return position == 0 ? heading : heading + ' ' + GetPositionText(position, statistics::TPositionForm::Name);
}

}  // namespace stats
