#pragma once

#include "reports/statistics/ReportEntity.h"

namespace statistics {

// A row that stands for players or teams. A derived row supplies the plain counts; every rate, sum and percentage
// follows from them here.
class TReportEntityStatistical : public TReportEntity {
public:
  static constexpr double NoReference = -1;

  struct ROptions {
    TStatSource Source = TStatSource::sdsNONE;
    int Position = 0;             // the position in the field that the row is about; 0 none in particular
    bool OwnRatingsOnly = false;  // the player's own ratings and all positions he played count instead
    double Reference = 0;         // the league's earned run average or NoReference; or the row's number
  };

  // A count or a rate. Formulas and rankings ask this, which is cheaper than GetValue.
  virtual RNumber GetNumber(const TStatDef& def) const;

  // The numbers, and the statistics that are texts.
  RDataValue GetValue(const TStatDef& def) const override;

protected:
  explicit TReportEntityStatistical(ROptions options) : TReportEntity(options.Source), FOptions(options) {}

  const ROptions& GetOptions() const { return FOptions; }

  // The plain counts. The base throws: a report has asked a row for a count that its kind doesn't keep.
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
