#include <gtest/gtest.h>
#include <map>

#include "reports/statistics/Catalogue.h"
#include "reports/statistics/ReportEntityStatistical.h"

namespace statistics {

using enum TStatId;

namespace {

using TCounts = std::map<TStatId, RNumber>;

// A row with the given counts. The others are 0.
class TCountsRow : public TReportEntityStatistical {
public:
  explicit TCountsRow(TCounts counts, ROptions options = {})
      : TReportEntityStatistical(options), FCounts(std::move(counts)) {}

protected:
  RNumber GetCount(const TStatDef& def) const override {
    const auto count = FCounts.find(def.Id);
    return count != FCounts.end() ? count->second : Whole(0);
  }

private:
  TCounts FCounts;
};

class TBareRow : public TReportEntityStatistical {
public:
  TBareRow() : TReportEntityStatistical({}) {}
};

TCounts Counts(std::initializer_list<std::pair<const TStatId, int>> counts) {
  TCounts result;
  for (const auto& [id, count] : counts) result[id] = Whole(count);
  return result;
}

}  // namespace

TEST(StatisticalEntity, DerivesRatesAndSumsFromCounts) {
  const struct {
    TStatId Id;
    double Value;
    TCounts Counts;
    TValueStatus Status = TValueStatus::Valid;
  } cases[] = {
      {aidbPA, 115, Counts({{aidbAB, 100}, {aidbBB, 10}, {aidbHBP, 2}, {aidbSF, 3}})},
      {aidbOBP, 42 / 115.0, Counts({{aidbH, 30}, {aidbAB, 100}, {aidbBB, 10}, {aidbHBP, 2}, {aidbSF, 3}})},
      {aidbSLG, 0.7, Counts({{aidbH, 4}, {aidbHR, 1}, {aidbAB, 10}})},
      {aidbPRO, 1.1, Counts({{aidbH, 4}, {aidbHR, 1}, {aidbAB, 10}})},
      {aidbPwSp, 15, Counts({{aidbHR, 10}, {aidruSB, 30}})},
      {aidbRCs, -0.55 / 4, Counts({{aidruCS, 1}, {aidruSB, 1}, {aidbAB, 4}})},
      {aidbRCt, 5 * 5.78 / 12, Counts({{aidbH, 4}, {aidbB2, 1}, {aidbAB, 10}, {aidbBB, 1}, {aidbSH, 1}})},
      {aidruSBP, 70, Counts({{aidruSB, 7}, {aidruCS, 3}})},
      {aidfFLD, 320 / 325.0, Counts({{aidfPO, 300}, {aidfA, 20}, {aidfE, 5}})},
      {aidfIP, 6.2, Counts({{aidfOP, 20}})},
      {aidfOSBP, 75, Counts({{aidfOSB, 3}, {aidfOCS, 1}})},
      {aidfDER, 17.645 / 26.355,
       Counts({{aidfPO, 27},
               {aidpSO, 7},
               {aidfOCS, 1},
               {aidtsrOFAssists, 1},
               {aidtsrDP, 1},
               {aidpBF, 38},
               {aidpBB, 3},
               {aidpH, 9},
               {aidpHR, 1},
               {aidfE, 1}})},
      {aidpER9, 3, Counts({{aidpER, 10}, {aidpOP, 90}})},
      {aidspER9, 2, Counts({{aidpER, 10}, {aidpOP, 90}, {aidspER, 2}, {aidspOP, 27}})},
      {aidrpDECP, 50, Counts({{aidrpW, 3}, {aidrpL, 2}, {aidrpG, 10}, {aidpG, 40}})},
      {aidpRPT, -8, Counts({{aidrpL, 3}, {aidpBS, 1}})},
      {aidpOBA, 6 / 25.0, Counts({{aidpBF, 30}, {aidpBB, 3}, {aidpHB, 1}, {aidpSH, 1}, {aidpH, 6}})},
      {aidtsrRunsRequiredPerWin, 20, Counts({{aidpR, 54}, {aidpOP, 81}})},
      {aidbAVG, 0, {}, TValueStatus::Undefined},
      {aidbISO, 0, {}, TValueStatus::Undefined},
      {aidtsrRunsRequiredPerWin, 0, Counts({{aidpR, 5}}), TValueStatus::Undefined},
  };
  for (const auto& c : cases) {
    const RNumber number = TCountsRow(c.Counts).GetNumber({TStatSource::sdsQD, c.Id});
    EXPECT_NEAR(number.Value, c.Value, 1e-12) << GetStatistic(c.Id).Name;
    EXPECT_EQ(number.Status, c.Status) << GetStatistic(c.Id).Name;
  }
}

TEST(StatisticalEntity, TellsHowGoodTheInputsWere) {
  using enum TValueStatus;
  const struct {
    TValueStatus Hits, AtBats, Average;
  } cases[] = {
      {Valid, Partial, Partial},
      {None, NotAvailable, None},
      {None, Undefined, Undefined},
      {NotAvailable, Valid, NotAvailable},
  };
  for (const auto& c : cases) {
    const TCountsRow row({{aidbH, Whole(1, c.Hits)}, {aidbAB, Whole(4, c.AtBats)}});
    EXPECT_EQ(row.GetNumber({TStatSource::sdsQD, aidbAVG}).Status, c.Average);
  }
}

// The range factor counts chances per game or per nine innings, by what the source records, and only for fielders who
// are compared by it.
TEST(StatisticalEntity, RatesTheRangeOfFieldersByTheSource) {
  using enum TStatSource;
  using enum TValueStatus;
  const struct {
    TStatSource Source;
    int Position;
    bool OwnRatingsOnly;
    double Range;
    TValueStatus Status;
  } cases[] = {
      {sdsDD, 4, false, 5, Valid}, {sdsDD, 3, false, 0, None},  {sdsDD, 0, true, 5, Partial},
      {sdsQD, 0, false, 6, Valid}, {sdsQD, 2, true, 0, None},   {sdsQD, 9, true, 6, Partial},
      {sdsGM, 1, true, 5, Valid},  {sdsNOW, 4, false, 0, None},
  };
  const TCounts counts = Counts({{aidfPO, 30}, {aidfA, 20}, {aidfG, 10}, {aidfOP, 225}});
  for (const auto& c : cases) {
    const TCountsRow row(counts, {.Position = c.Position, .OwnRatingsOnly = c.OwnRatingsOnly});
    const RNumber range = row.GetNumber({c.Source, aidfRNG});
    EXPECT_EQ(range.Value, c.Range) << static_cast<int>(c.Source) << " at " << c.Position;
    EXPECT_EQ(range.Status, c.Status) << static_cast<int>(c.Source) << " at " << c.Position;
  }
}

TEST(StatisticalEntity, MeasuresEarnedRunsPreventedAgainstItsReference) {
  const TCounts counts = Counts({{aidpER, 20}, {aidpOP, 180}});
  const auto prevented = [&](double reference) {
    return TCountsRow(counts, {.Reference = reference}).GetNumber({TStatSource::sdsQD, aidpERPT});
  };
  EXPECT_EQ(prevented(4.5).Value, 10);
  EXPECT_EQ(prevented(1.5).Value, -10);
  EXPECT_EQ(prevented(1.5).Status, TValueStatus::Valid);
  EXPECT_EQ(prevented(-1).Status, TValueStatus::Partial);
}

// Averages of players are real numbers, though the counts are whole.
TEST(StatisticalEntity, AddsUpAveragesUnrounded) {
  const TCountsRow row({{aidbAB, Real(1, 10.5)}, {aidbBB, Real(1, 1.25)}});
  const RNumber appearances = row.GetNumber({TStatSource::sdsDD, aidbPA, -1});
  EXPECT_EQ(appearances.Value, 11.75);
  EXPECT_FALSE(appearances.IsWhole);
}

TEST(StatisticalEntity, RefusesOnlyWhatARowOfItsKindShouldKnow) {
  const TBareRow row;
  int ofOtherRows = 0;  // streaks, standings and games
  for (int number = 1; number <= 999; ++number) {
    const auto id = static_cast<TStatId>(number);
    if (GetStatistic(id).Id == TStatId::None) continue;
    try {
      ofOtherRows += row.GetValue({TStatSource::sdsNONE, id}).Status == TValueStatus::NotAvailable;
    } catch (const std::logic_error&) {
    }
  }
  EXPECT_EQ(ofOtherRows, 201) << "If a new statistic is one of players and teams, add it to IsForPlayersAndTeams. "
                                 "Otherwise, correct this number.";
  EXPECT_THROW(row.GetValue({TStatSource::sdsQD, aidbH}), std::logic_error);
  EXPECT_EQ(row.GetValue({TStatSource::sdsQD, static_cast<TStatId>(49291)}).Status, TValueStatus::NotAvailable);
  EXPECT_EQ(DataValueAsReal(row.GetValue({TStatSource::sdsQD, aidbOpG})), 27);
}

}  // namespace statistics
