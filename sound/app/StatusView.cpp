#include "sound/app/StatusView.h"

#include <algorithm>
#include <numeric>

#include <QPainter>

namespace sound {

namespace {

constexpr int Margin = 14, CellPadding = 8, TableGap = 6, BandExtra = 6;
constexpr QRgb BandColor = 0x2b6e4c, BandTextColor = 0xfbf6e6, HeadingColor = 0xe6dec9, HeadingTextColor = 0x33463e;

}  // namespace

void TStatusView::SetSections(std::vector<RStatusSection> sections) {
  FSections = std::move(sections);
  Measure();
}

void TStatusView::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  int top = Margin;
  for (const RStatusSection& section : FSections) {
    const QRect band(Margin, top, width() - 2 * Margin, GetRowHeight() + BandExtra);
    painter.fillRect(band, QColor(BandColor));
    painter.setFont(GetBoldFont());
    painter.setPen(QColor(BandTextColor));
    painter.drawText(band.adjusted(CellPadding, 0, 0, 0), Qt::AlignVCenter, QString::fromStdString(section.Title));
    top += band.height();
    for (const RStatusTable& table : section.Tables) top = PaintTable(painter, table, top) + TableGap;
    if (section.Tables.empty()) top = PaintTable(painter, {{{}}, {{"None in use."}}}, top) + TableGap;
    top += TableGap;
  }
}

void TStatusView::SetDisplayFont(const QFont& font) {
  FFont = font;
  Measure();
}

void TStatusView::Measure() {
  QSize size(0, 0);
  for (const RStatusSection& section : FSections) {
    size.rheight() += GetRowHeight() + BandExtra + TableGap + (section.Tables.empty() ? GetRowHeight() + TableGap : 0);
    for (const RStatusTable& table : section.Tables) {
      const std::vector<int> widths = MeasureColumns(table);
      size.setWidth(std::max(size.width(), std::reduce(widths.begin(), widths.end())));
      size.rheight() += static_cast<int>(table.Rows.size() + 1) * GetRowHeight() + TableGap;
    }
  }
  setMinimumSize(size + QSize(2 * Margin, Margin));
  update();
}

std::vector<int> TStatusView::MeasureColumns(const RStatusTable& table) const {
  const QFontMetrics bold(GetBoldFont()), plain(FFont);
  std::vector<int> widths;
  for (const RStatusColumn& column : table.Columns) {
    int widest = bold.horizontalAdvance(QString::fromStdString(column.Heading));
    for (const auto& row : table.Rows) {
      if (widths.size() >= row.size()) continue;
      widest = std::max(widest, plain.horizontalAdvance(QString::fromStdString(row[widths.size()])));
    }
    widths.push_back(widest + 2 * CellPadding);
  }
  return widths;
}

int TStatusView::PaintTable(QPainter& painter, const RStatusTable& table, int top) const {
  const std::vector<int> widths = MeasureColumns(table);
  const auto paintRow = [&](const std::vector<std::string>& cells, const QColor& ground) {
    painter.fillRect(Margin, top, width() - 2 * Margin, GetRowHeight(), ground);
    int left = Margin + CellPadding;
    for (std::size_t i = 0; i < cells.size(); left += widths[i++]) {
      const int side = table.Columns[i].IsNumber ? Qt::AlignRight : Qt::AlignLeft;
      painter.drawText(left, top, widths[i] - 2 * CellPadding, GetRowHeight(),
                       side | Qt::AlignVCenter | Qt::TextDontClip | Qt::TextSingleLine,
                       QString::fromStdString(cells[i]));
    }
    top += GetRowHeight();
  };

  std::vector<std::string> headings;
  for (const RStatusColumn& column : table.Columns) headings.push_back(column.Heading);
  painter.setFont(GetBoldFont());
  painter.setPen(QColor(HeadingTextColor));
  if (!headings.front().empty()) paintRow(headings, QColor(HeadingColor));
  painter.setFont(FFont);
  painter.setPen(palette().color(QPalette::Text));
  for (std::size_t i = 0; i < table.Rows.size(); ++i) {
    paintRow(table.Rows[i], palette().color(i % 2 == 0 ? QPalette::Base : QPalette::AlternateBase));
  }
  return top;
}

int TStatusView::GetRowHeight() const {
  return QFontMetrics(FFont).height() + 4;
}

QFont TStatusView::GetBoldFont() const {
  QFont bold = FFont;
  bold.setBold(true);
  return bold;
}

}  // namespace sound
