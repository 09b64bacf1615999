#pragma once

#include <QFontMetricsF>
#include <QPainter>

#include "reports/ReportDevice.h"

namespace reports {

// A font as it comes out on a screen or a printer.
class TFontMeasure final : public TTextMeasure {
public:
  TFontMeasure(const QFont& font, const QPaintDevice& device);

  int GetTextHeight() const override;
  int GetTextWidth(std::string_view text, bool isBold) const override;
  int GetUnit() const override { return FUnit; }

private:
  QFontMetricsF FPlain, FBold;
  int FUnit;
  bool FIsPaper;
};

// Draws with a painter that stands at the report's upper left corner.
class TReportPainter final : public TReportCanvas {
public:
  TReportPainter(QPainter& painter, const QFont& font);

  void Fill(const RRect& rect, TColor color) override;
  void DrawText(const RRect& rect, const TValueCell& cell, TColor color) override;

private:
  QPainter& FPainter;
  QFont FPlain, FBold;
};

}  // namespace reports
