#include "reports/ui/ReportPainter.h"

#include <cmath>

#include "desktop/Colors.h"
#include "desktop/Text.h"

namespace reports {

namespace {

constexpr int ScreenResolution = 96;
constexpr double ScreenLineSpacing = 1.15;  // a little air makes long tables easier to read

QFont MakeBold(QFont font) {
  font.setBold(true);
  return font;
}

QRect ToQRect(const RRect& rect) {
  return {rect.Left, rect.Top, rect.GetWidth(), rect.GetHeight()};
}

Qt::Alignment GetAlignment(const TValueCell& cell) {
  constexpr Qt::Alignment Across[] = {Qt::AlignLeft, Qt::AlignHCenter, Qt::AlignRight};
  constexpr Qt::Alignment Down[] = {Qt::AlignVCenter, Qt::AlignBottom};
  return Across[static_cast<int>(cell.HAlign)] | Down[static_cast<int>(cell.VAlign)];
}

}  // namespace

TFontMeasure::TFontMeasure(const QFont& font, const QPaintDevice& device)
    : FPlain(font, &device),
      FBold(MakeBold(font), &device),
      FUnit(std::max(1, device.logicalDpiX() / ScreenResolution)),
      FIsPaper(device.devType() == QInternal::Printer) {}

int TFontMeasure::GetTextHeight() const {
  return static_cast<int>(std::ceil(FPlain.height() * (FIsPaper ? 1 : ScreenLineSpacing)));
}

int TFontMeasure::GetTextWidth(std::string_view text, bool isBold) const {
  return static_cast<int>(std::ceil((isBold ? FBold : FPlain).horizontalAdvance(desktop::ToQString(text))));
}

TReportPainter::TReportPainter(QPainter& painter, const QFont& font)
    : FPainter(painter), FPlain(font), FBold(MakeBold(font)) {}

void TReportPainter::Fill(const RRect& rect, TColor color) {
  FPainter.fillRect(ToQRect(rect), desktop::ToQColor(color));
}

void TReportPainter::DrawText(const RRect& rect, const TValueCell& cell, TColor color) {
  FPainter.setFont(cell.IsBold ? FBold : FPlain);
  FPainter.setPen(desktop::ToQColor(color));
  FPainter.drawText(ToQRect(rect), static_cast<int>(GetAlignment(cell)) | Qt::TextSingleLine,
                    desktop::ToQString(cell.Text));
}

}  // namespace reports
