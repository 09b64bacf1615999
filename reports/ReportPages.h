#pragma once

#include "reports/ReportLayout.h"

namespace reports {

// A report on paper: pages with its title on top. Groups of lines and tables stay on one page where they fit, longer
// tables go on over several and repeat their headings. The report has to outlive it unchanged.
class TReportPages {
public:
  // The size is that of the part of a page that can be printed on. Without room for a line there are no pages.
  TReportPages(const TReportShell& report, const TTextMeasure& measure, int pageWidth, int pageHeight);

  // When it is more than the page's, the report is cut off on the right.
  int GetWidth() const { return FLeft + FLayout.GetWidth(); }
  int GetPageCount() const { return static_cast<int>(FPages.size()); }

  // Pages count from 1. Grounds aren't printed, and what would be hard to read without them is black.
  void PrintPage(TReportCanvas& canvas, int page, bool inColor) const;

private:
  using TBands = std::vector<std::size_t>;

  std::size_t GetEndOfBlock(std::size_t band, std::size_t endOfTable) const;
  int GetHeight(std::size_t from, std::size_t to) const;
  void Paginate(int limit);
  void SplitTable(std::size_t from, std::size_t to, int limit);
  void StartPage();
  void PlaceBands(std::size_t from, std::size_t to);
  void PrintHead(TReportCanvas& canvas, int page) const;

  const TReportShell& FReport;
  TReportLayout FLayout;
  int FLineHeight, FLeft, FTop, FPageWidth;
  int FBottom = 0;             // of what stands on the last page so far
  std::vector<TBands> FPages;  // what stands on each, from top to bottom
};

}  // namespace reports
