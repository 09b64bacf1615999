#include "reports/ReportPages.h"

#include <numeric>

namespace reports {

namespace {

constexpr TColor Black = storage::MakeColor(0, 0, 0);

TPageBreak GetPageBreak(const TReportLine& line) {
  return std::visit([](const auto& l) { return l.PageBreak; }, line);
}

// By its brightness to the eye, which runs up to 255,000.
bool IsLight(TColor color) {
  return 299 * storage::GetRed(color) + 587 * storage::GetGreen(color) + 114 * storage::GetBlue(color) > 150'000;
}

}  // namespace

TReportPages::TReportPages(const TReportShell& report, const TTextMeasure& measure, int pageWidth, int pageHeight)
    : FReport(report),
      FLayout(report, measure),
      FLineHeight(GetLineHeight(measure)),
      FLeft(GetBlankWidth(measure) * report.GetMargins().LeftBlanks),
      FTop(FLineHeight * (report.GetMargins().TopLines + 2)),
      FPageWidth(pageWidth) {
  const int limit = pageHeight - FTop - FLineHeight * report.GetMargins().BottomLines;
  if (limit > 0 && pageWidth > FLeft) Paginate(limit);
}

void TReportPages::StartPage() {
  FPages.emplace_back();
  FBottom = FTop;
}

void TReportPages::PlaceBands(std::size_t from, std::size_t to) {
  for (std::size_t i = from; i < to; ++i) {
    FPages.back().push_back(i);
    FBottom += FLayout.GetBands()[i].Height;
  }
}

// What may not be parted from a band of a table: from headings their first row, from the last row the one before it.
std::size_t TReportPages::GetEndOfBlock(std::size_t band, std::size_t endOfTable) const {
  std::size_t end = band + 1;
  while (end < endOfTable && FLayout.GetBands()[end - 1].RepeatsOnPages) ++end;
  return end + 1 == endOfTable ? endOfTable : end;
}

int TReportPages::GetHeight(std::size_t from, std::size_t to) const {
  const auto& bands = FLayout.GetBands();
  return std::accumulate(bands.begin() + from, bands.begin() + to, 0,
                         [](int sum, const auto& band) { return sum + band.Height; });
}

void TReportPages::Paginate(int limit) {
  const auto& bands = FLayout.GetBands();
  StartPage();
  constexpr std::size_t NoGroup = -1;
  std::size_t group = NoGroup;  // its first band, as long as it is whole on the last page
  for (std::size_t from = 0, to = 0; from < bands.size(); from = to) {
    while (to < bands.size() && bands[to].Line == bands[from].Line) ++to;
    if (GetPageBreak(FReport.GetLines()[bands[from].Line]) == TPageBreak::Group) group = from;
    const bool isSplit = GetHeight(from, to) >= limit;
    const std::size_t end = isSplit ? GetEndOfBlock(from, to) : to;
    if (FBottom + GetHeight(from, end) >= limit && !FPages.back().empty()) {
      if (bands[from].Boxes.empty() && to == from + 1) continue;  // an empty line needs no page
      const std::size_t first = group != NoGroup && FTop + GetHeight(group, end) < limit ? group : from;
      std::erase_if(FPages.back(), [first](std::size_t band) { return band >= first; });
      StartPage();
      PlaceBands(first, from);
      group = NoGroup;
    }
    if (isSplit) {
      SplitTable(from, to, limit);
      group = NoGroup;
    } else {
      PlaceBands(from, to);
    }
  }
}

// The bands of a line that is higher than a page. A row that is itself too high gets a page for what fits there.
void TReportPages::SplitTable(std::size_t from, std::size_t to, int limit) {
  const auto& bands = FLayout.GetBands();
  std::vector<std::size_t> headings;
  bool hasRows = false;  // whether a new page would help
  for (std::size_t i = from; i < to; ++i) {
    if (hasRows && FBottom + GetHeight(i, GetEndOfBlock(i, to)) >= limit) {
      StartPage();
      for (const std::size_t heading : headings) PlaceBands(heading, heading + 1);
      hasRows = false;
    }
    PlaceBands(i, i + 1);
    if (bands[i].RepeatsOnPages) {
      headings.push_back(i);
    } else {
      hasRows = true;
    }
  }
}

void TReportPages::PrintHead(TReportCanvas& canvas, int page) const {
  const int top = FLineHeight * FReport.GetMargins().TopLines;
  const RRect head = {FLeft, top, FPageWidth, top + FLineHeight};
  canvas.DrawText(head, {.Text = FReport.GetCreationText()}, Black);
  canvas.DrawText(head, {.Text = FReport.GetTitle(), .IsBold = true, .HAlign = THAlign::Center}, Black);
  canvas.DrawText(head, {.Text = "Page " + std::to_string(page), .HAlign = THAlign::Right}, Black);
}

void TReportPages::PrintPage(TReportCanvas& canvas, int page, bool inColor) const {
  PrintHead(canvas, page);
  int top = FTop;
  for (const std::size_t i : FPages.at(static_cast<std::size_t>(page - 1))) {
    const TReportLayout::RBand& band = FLayout.GetBands()[i];
    for (const TReportLayout::RBox& box : band.Boxes) {
      const RRect rect = {box.Rect.Left + FLeft, box.Rect.Top + top, box.Rect.Right + FLeft, box.Rect.Bottom + top};
      if (box.Kind == TReportLayout::TBoxKind::Line) canvas.Fill(rect, Black);
      if (box.Kind == TReportLayout::TBoxKind::Text)
        canvas.DrawText(rect, *box.Cell, inColor && !IsLight(box.Color) ? box.Color : Black);
    }
    top += band.Height;
  }
}

}  // namespace reports
