#pragma once

#include "reports/statistics/entities/ReportEntityGame.h"

namespace statistics {

// A finished game as one side's starting pitcher sees it: his line, his team's score and the opponents'. Without a side
// it stands for the whole game. What it refers to outlives it.
class tSpecialGameSummaryStatsEntity final : public TReportEntityGameSummary {
public:
  struct RTeam {
    const storage::TBBComponent* Component = nullptr;
    int GamesBefore = 0;  // of its season, before this day
  };

  tSpecialGameSummaryStatsEntity(const storage::RGameResult& result, storage::TSide side, storage::RDate date,
                                 RTeam visitors, RTeam home);

  RDataValue GetValue(const TStatDef& def) const override;

  const storage::RGameResult& GetResult() const { return *GetGame().Result; }
  storage::TSide GetSide() const { return GetGame().Side; }
  const RTeam& GetTeam(storage::TSide side) const { return side == storage::TSide::Visitors ? FVisitors : FHome; }
  const storage::RDate& GetDate() const { return GetGame().Date; }
  TReportEntityGameSummary GetLine(storage::TSide side) const;  // that side's row of a game summary

  // Without a side: the larger of the two teams' figures and the smaller of the opponents', or the other way round.
  bool TakeBest = true;

private:
  RDataValue GetValueOf(storage::TSide side, const TStatDef& def) const;

  RTeam FVisitors, FHome;
};

}  // namespace statistics
