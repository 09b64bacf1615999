#pragma once

#include "reports/statistics/ReportEntity.h"

namespace statistics {

// A row that stands for players or teams. Whoever derives from it supplies the plain counts; every rate, sum and
// percentage follows from them here.
class TReportEntityStatistical : public TReportEntity {
public:
  struct ROptions {
    TStatSource Source = TStatSource::sdsNONE;
    int Position = 0;             // the position in the field that the row is about; 0 none in particular
    bool OwnRatingsOnly = false;  // it isn't about that position: the player's own ratings and all he played count
    double Reference = 0;         // the league's earned run average, -1 when not known; or the row's number
  };

  // A count or a rate, without the cost of a text.
  virtual RNumber GetNumber(const TStatDef& def) const;

  // The same, and all that is text.
  RDataValue GetValue(const TStatDef& def) const override;

protected:
  explicit TReportEntityStatistical(ROptions options) : TReportEntity(options.Source), FOptions(options) {}

  const ROptions& GetOptions() const { return FOptions; }

  // The plain counts. A row that doesn't keep one hands the question on to this, which throws: the report shouldn't
  // have asked.
  virtual RNumber GetCount(const TStatDef& def) const;

private:
  RNumber GetBattingNumber(const TStatDef& def) const;
  RNumber GetFieldingNumber(const TStatDef& def) const;
  RNumber GetChancesPerGame(const TStatDef& def) const;
  RNumber GetRange(const TStatDef& def) const;
  RNumber GetPitchingNumber(const TStatDef& def) const;
  RNumber GetTeamNumber(const TStatDef& def) const;
  RDataValue GetWonLost(const TStatDef& def) const;

  ROptions FOptions;
};

}  // namespace statistics
