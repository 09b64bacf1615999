#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "reports/ReportTable.h"
#include "storage/files/DateTime.h"

namespace reports {

class TReportShell;

// A line of text. An empty one keeps the lines around it apart.
struct TTitleLine {
  TValueCell Cell;
  double SpacingFactor = 1;  // the height, in lines. At least 1 when there is a text
  TColor BackColor = TColor::None;
  TColor FrameColor = TColor::None;
  TPageBreak PageBreak = TPageBreak::None;
};

TTitleLine MakeLine(std::string text, TColor color, double lines = 1);
TTitleLine MakeBanner(std::string text, TColor background, double lines = 1.25);  // a heading as wide as the report

std::string CountText(std::size_t number, std::string_view word);  // "1 Team", "16 Teams"

// Reports side by side, with gaps between them. Their margins don't count here.
struct TReportsLine {
  struct RPart {
    std::shared_ptr<const TReportShell> Report;  // null: a gap
    int Gap = 0;                                 // in letters
  };
  std::vector<RPart> Parts;
  TPageBreak PageBreak = TPageBreak::None;

  void AddReport(TReportShell report);
  void AddGap(int letters);
};

using TReportLine = std::variant<TTitleLine, TTableLine, TReportsLine>;

// A report: lines of text and tables, one below the other. It is complete once its builder has filled it; how it looks
// on a screen is worked out by TReportLayout, on paper by TReportPages, in a browser by WriteHTML.
//
// A report of a certain kind derives from this and fills itself in its constructor. It may then be copied as a
// TReportShell: there is nothing more to it.
class TReportShell {
public:
  struct RMargins {
    int X = 10, Y = 10;                                 // on the screen, in pixels
    int LeftBlanks = 5, TopLines = 2, BottomLines = 2;  // on paper
  };

  explicit TReportShell(std::string title = {}) : TReportShell(std::move(title), RMargins()) {}
  TReportShell(std::string title, const RMargins& margins) : FTitle(std::move(title)), FMargins(margins) {}

  const std::string& GetTitle() const { return FTitle; }
  void SetTitle(std::string title) { FTitle = std::move(title); }
  // What tells it from other reports of the same title, for the names of files. Mostly empty.
  const std::string& GetVariant() const { return FVariant; }
  void SetVariant(std::string variant) { FVariant = std::move(variant); }
  const RMargins& GetMargins() const { return FMargins; }
  TColor GetBackgroundColor() const { return FBackgroundColor; }
  void SetBackgroundColor(TColor color) { FBackgroundColor = color; }
  std::string GetCreationText() const;  // date and time, for the head of every page

  void Add(TTitleLine title) { FLines.emplace_back(std::move(title)); }
  void Add(TTableLine table) { FLines.emplace_back(std::move(table)); }
  void Add(TReportsLine reports) { FLines.emplace_back(std::move(reports)); }
  void AddGap(double lines = 1);  // an empty line
  const std::vector<TReportLine>& GetLines() const { return FLines; }

private:
  std::string FTitle, FVariant;
  RMargins FMargins;
  TColor FBackgroundColor = Paper;
  storage::RDate FCreatedDate = storage::GetToday();
  storage::RTime FCreatedTime = storage::GetTimeNow();
  std::vector<TReportLine> FLines;
};

}  // namespace reports
