#include "reports/ReportShell.h"

namespace reports {

TTitleLine MakeLine(std::string text, TColor color, double lines) {
  return {.Cell = {.Text = std::move(text), .VAlign = TVAlign::Center, .TextColor = color}, .SpacingFactor = lines};
}

TTitleLine MakeBanner(std::string text, TColor background, double lines) {
  TTitleLine line = MakeLine(std::move(text), Chalk, lines);
  line.Cell.IsBold = true;
  line.Cell.HAlign = THAlign::Center;
  line.BackColor = background;
  return line;
}

std::string CountText(std::size_t number, std::string_view word) {
  return std::to_string(number).append(" ").append(word).append(number == 1 ? "" : "s");
}

void TReportsLine::AddReport(TReportShell report) {
  Parts.push_back({std::make_shared<const TReportShell>(std::move(report)), 0});
}

void TReportsLine::AddGap(int letters) {
  Parts.push_back({nullptr, letters});
}

void TReportShell::AddGap(double lines) {
  Add(TTitleLine{.SpacingFactor = lines});
}

std::string TReportShell::GetCreationText() const {
  return storage::DateText(FCreatedDate) + " " + storage::TimeText(FCreatedTime);
}

}  // namespace reports
