#pragma once

#include <vector>

#include "reports/ReportDevice.h"
#include "reports/ReportShell.h"

namespace reports {

// Where everything of a report stands on one device. The report has to outlive it unchanged.
//
// A report is a pile of bands: a table has one for each row, any other line is one. Pages break between them.
class TReportLayout {
public:
  enum class TBoxKind { Ground, Line, Text };
  struct RBox {
    TBoxKind Kind;
    RRect Rect;  // from the left edge of the report and the top of the band
    TColor Color;
    const TValueCell* Cell = nullptr;  // a text's
  };
  struct RBand {
    std::size_t Line = 0;  // the line of the report that it belongs to
    int Top = 0, Height = 0;
    bool RepeatsOnPages = false;
    std::vector<RBox> Boxes;
  };

  TReportLayout(const TReportShell& report, const TTextMeasure& measure);

  int GetWidth() const { return FWidth; }
  int GetHeight() const { return FBands.empty() ? 0 : FBands.back().Top + FBands.back().Height; }
  const std::vector<RBand>& GetBands() const { return FBands; }

  // Draws on a screen what lies between the two heights, and may draw a little more.
  void Paint(TReportCanvas& canvas, int top, int bottom) const;

private:
  int FWidth = 0;
  std::vector<RBand> FBands;
};

// The sizes that follow from a device's font.
int GetLineHeight(const TTextMeasure& measure, double lines = 1);
int GetBlankWidth(const TTextMeasure& measure);  // of an average letter: widths in reports count in them

}  // namespace reports
