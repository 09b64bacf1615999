#include "stats/reports/LeaderBoard.h"

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/PositionText.h"
#include "storage/files/Ids.h"

namespace stats {

using enum statistics::TStatId;
using statistics::TStatCategory;
using statistics::TStatId;
using storage::TPosition;

namespace {

bool IsBetween(TStatId id, TStatId first, TStatId last) {
  return id >= first && id <= last;
}

bool IsKeptAt(TStatId id, int position) {
  const auto place = static_cast<TPosition>(position);
  if (id == aidfRNG || id == aidfSCG) return place > TPosition::FirstBase;  // others have none
  if (id == aidfOPCK) return place <= TPosition::Catcher;
  if (IsBetween(id, aidfPB, aidfOSBA)) return place == TPosition::Catcher;
  return position != statistics::Outfield || !IsBetween(id, aidf0ECur, aidfELong);
}

bool IsOfCategory(TStatId id, const RLeaderBoard& board) {
  const TStatCategory category = GetLeaderBoardStat(id).Category;
  switch (board.Category) {
    case TBoardCategory::Batting: return category == TStatCategory::Batting;
    case TBoardCategory::Baserunning: return category == TStatCategory::Baserunning;
    case TBoardCategory::Pitching:
      return (category == TStatCategory::Pitching || id == aidspG || id == aidrpG) &&
             !IsBetween(id, aidpSHOICur, aidpSHOILong);
    case TBoardCategory::StartingPitching:
      return category == TStatCategory::Starting || IsBetween(id, aidpCG, aidpSHOGP);
    case TBoardCategory::ReliefPitching: return category == TStatCategory::Relief || IsBetween(id, aidpS, aidpSOPP);
    case TBoardCategory::Fielding: return category == TStatCategory::Fielding && IsKeptAt(id, board.Position);
    default: return category == TStatCategory::Team;
  }
}

}  // namespace

std::vector<statistics::RStatChoice> GetBoardChoices(const RLeaderBoard& board) {
  std::vector<statistics::RStatChoice> choices;
  for (const TStatId id : GetStatistics(aidbG, aidstnTeamShutouts)) {
    const std::string_view name = GetStatistic(id).LongName;
    if (name.empty() || !IsOfCategory(id, board) || !GetLeaderBoardStat(id).IsFor(!board.Teams)) continue;
    choices.push_back({std::string(name.substr(0, name.find(','))), id});
  }
  SortByText(choices);
  return choices;
}

}  // namespace stats
