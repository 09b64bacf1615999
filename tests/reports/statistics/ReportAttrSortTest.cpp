#include <gtest/gtest.h>
#include <memory>

#include "reports/statistics/ReportAttrSort.h"

namespace statistics {

using enum TStatId;

namespace {

class TBatterRow : public TReportEntity {
public:
  TBatterRow(std::string name, RNumber average, int appearances)
      : FName(std::move(name)), FAverage(average), FAppearances(appearances) {}

  RDataValue GetValue(const TStatDef& def) const override {
    if (def.Id == aidbAVG) return FAverage;
    return def.Id == aidbPA ? RDataValue(Whole(FAppearances)) : RDataValue(FName);
  }

private:
  std::string FName;
  RNumber FAverage;
  int FAppearances;
};

}  // namespace

TEST(ReportAttrSort, OrdersByAllKeysAndKeepsWhatIsLevel) {
  std::vector<std::unique_ptr<TReportEntity>> rows;
  const auto add = [&](const char* name, RNumber average, int appearances) {
    rows.push_back(std::make_unique<TBatterRow>(name, average, appearances));
  };
  add("no record", RNumber(), 0);
  add("second", Real(3, 0.3), 100);
  add("level with second", Real(3, 0.3), 100);
  add("no attempt", Real(3, 0, TValueStatus::Undefined), 1);
  add("first", Real(3, 0.3), 20);

  TReportAttrSort({{{TStatSource::sdsDD, aidbAVG}, true}, {{TStatSource::sdsDD, aidbPA}, false}}).Sort(rows);

  std::vector<std::string> names;
  for (const auto& row : rows) names.emplace_back(row->GetValue({TStatSource::sdsNONE, aidIdentity}).GetText());
  EXPECT_EQ(names, (std::vector<std::string>{"first", "second", "level with second", "no attempt", "no record"}));
}

TEST(ReportAttrSort, WhoHasRetiredNobodyDoesNotLeadByHisEarnedRunAverage) {
  struct TPitcherRow : TReportEntity {
    explicit TPitcherRow(RNumber average) : Average(average) {}
    RDataValue GetValue(const TStatDef&) const override { return Average; }
    RNumber Average;
  };
  const TPitcherRow none(Real(2, 0, TValueStatus::Undefined)), best(Real(2, 0.5)), worst(Real(2, 9));
  for (const bool descending : {false, true}) {
    std::vector<const TPitcherRow*> rows = {&none, &worst, &best};
    TReportAttrSort({{{TStatSource::sdsQD, aidpER9}, descending}}).Sort(rows);
    EXPECT_EQ(rows, (descending ? std::vector{&worst, &best, &none} : std::vector{&best, &worst, &none}));
  }
}

}  // namespace statistics
