#include "reports/ui/DisplayReport.h"
#include "tools/shots/Shots.h"

namespace {

using namespace reports;
using enum statistics::TStatId;
using statistics::RDataValue;
using statistics::Real;
using statistics::TStatId;
using statistics::Whole;

// A batter with figures that follow from his number.
class TBatter final : public statistics::TReportEntity {
public:
  explicit TBatter(int number) : FNumber(number) {}

  RDataValue GetValue(const statistics::TStatDef& def) const override {
    constexpr const char* Names[] = {"Castellano, Bruno", "Li, Sam",      "Wwwwwwwwwwwwwww, Maximilian",
                                     "Mu\xF1oz, Emil",    "Okafor, Dean", "Fairbanks-Smith, Cole"};
    const int hits = 40 + FNumber * 37 % 160, atBats = 380 + FNumber * 53 % 240;
    switch (def.Id) {
      case aidIdentity: return RDataValue(std::to_string(FNumber) + ". " + Names[FNumber % std::size(Names)]);
      case aidbAB: return Whole(atBats);
      case aidbH: return Whole(hits);
      case aidbAVG: return Real(3, static_cast<double>(hits) / atBats);
      default: return Whole(FNumber * (ToInt(def.Id) + 3) % 97);
    }
  }

private:
  int FNumber;
};

TEntyMajorLine MakeBatting(int first, int last, TColor color, std::initializer_list<TStatId> statistics) {
  TEntyMajorLine table;
  table.AddColumn({.Id = aidIdentity}, {.Text = "Name", .Width = -1});
  for (const TStatId id : statistics)
    table.AddColumn({.Id = id}, {.HAlign = THAlign::Right, .TextColor = color, .Width = 5});
  table.AddRow(statistics::TTitleEntity(false),
               {.TextColor = Ink, .Rule = TRule::Bottom, .RuleColor = Green, .Override = true, .RepeatOnPages = true});
  for (int i = first; i <= last; ++i) table.AddRow(TBatter(i), {.TextColor = Ink});
  return table;
}

TTitleLine MakeBanner(const char* text, TColor color) {
  return {
      .Cell = {.Text = text, .IsBold = true, .HAlign = THAlign::Center, .VAlign = TVAlign::Center, .TextColor = Chalk},
      .SpacingFactor = 1.25,
      .BackColor = color};
}

TReportShell MakeSeason() {
  TReportShell report("Lakeshore League - Batting");
  report.Add(MakeBatting(1, 300, Blue,
                         {aidbG, aidbAB, aidbR, aidbH, aidbB2, aidbB3, aidbHR, aidbRBI, aidbSO, aidbBB, aidbAVG}));
  return report;
}

TReportShell MakeGame() {
  TReportsLine teams;
  for (const TColor color : {Blue, Red}) {
    TReportShell team;
    team.Add(MakeBanner(color == Blue ? "Harbor City Herons" : "Cedar Falls Lanterns", color));
    team.Add(MakeBatting(color == Blue ? 1 : 11, color == Blue ? 9 : 19, color, {aidbAB, aidbR, aidbH, aidbRBI}));
    teams.AddReport(std::move(team));
    if (color == Blue) teams.AddGap(4);
  }
  TReportShell report("Herons at Lanterns");
  report.Add(std::move(teams));
  report.AddGap();
  report.Add(TTitleLine{.Cell = {.Text = "INJURIES  :   Castellano (3 days)", .TextColor = Red}});
  return report;
}

std::unique_ptr<QWidget> Open(const TDisplayReportForm::TCreateReport& create) {
  const auto printer = std::make_shared<TReportPrinter>();
  auto form = std::make_unique<TDisplayReportForm>(create, *printer, TDisplayReportForm::ROptions{});
  KeepWith(*form, printer);
  form->OpenAt(nullptr);
  return form;
}

const TShot LongReport("report-long", [] { return Open(MakeSeason); });
const TShot SideBySide("report-side-by-side", [] { return Open(MakeGame); });

}  // namespace
