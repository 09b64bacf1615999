#pragma once

#include <string_view>

#include "reports/ReportCell.h"

namespace reports {

struct RRect {
  int Left = 0, Top = 0, Right = 0, Bottom = 0;

  int GetWidth() const { return Right - Left; }
  int GetHeight() const { return Bottom - Top; }
};

// What a layout has to know of the screen or of paper, and of the font that a report gets there. All sizes of a layout
// are pixels of that device.
class TTextMeasure {
public:
  virtual int GetTextHeight() const = 0;
  virtual int GetTextWidth(std::string_view text, bool isBold) const = 0;
  virtual int GetUnit() const = 0;  // a thin line: one pixel of a screen, several of a printer

protected:
  ~TTextMeasure() = default;
};

// Where a report is drawn.
class TReportCanvas {
public:
  virtual void Fill(const RRect& rect, TColor color) = 0;

  // Aligned as the cell says. Text that doesn't fit into the rectangle is cut off.
  virtual void DrawText(const RRect& rect, const TValueCell& cell, TColor color) = 0;

protected:
  ~TReportCanvas() = default;
};

}  // namespace reports
