#include "league/app/calendar/CalendarPainter.h"

#include <algorithm>

#include <QStyle>
#include <QTextLayout>

#include "desktop/Colors.h"
#include "desktop/Text.h"
#include "reports/ReportColors.h"
#include "storage/season/Schedule.h"

namespace league {

namespace {

using desktop::ToQColor;
using desktop::ToQString;
using reports::TColor;
using storage::MakeColor;

constexpr int Margin = 12, Indent = 10, CellPadding = 8;
constexpr Qt::Alignment TextLeft = Qt::AlignLeft | Qt::AlignVCenter, TextRight = Qt::AlignRight | Qt::AlignVCenter;

constexpr TColor Edge = MakeColor(60, 94, 80), Mist = MakeColor(213, 223, 214), Gold = MakeColor(213, 154, 30);
constexpr TColor CellLine = MakeColor(211, 202, 180), Faded = MakeColor(91, 107, 99);

struct RToneColors {
  TColor Ground, Text;
};

RToneColors GetToneColors(TCellTone tone) {
  switch (tone) {
    case TCellTone::Home: return {MakeColor(246, 217, 207), MakeColor(125, 31, 32)};
    case TCellTone::Away: return {MakeColor(214, 233, 244), reports::Blue};
    case TCellTone::Waiting: return {MakeColor(231, 214, 247), reports::Board};
    case TCellTone::InProgress: return {reports::Sage, reports::Board};
    case TCellTone::Postponed: return {MakeColor(251, 233, 183), reports::Board};
    default: return {reports::Paper, Faded};
  }
}

QFont Resized(QFont font, double factor, bool isBold) {
  font.setPointSizeF(font.pointSizeF() * factor);
  font.setBold(isBold);
  return font;
}

int GetHeight(const QFont& font) {
  return QFontMetrics(font).height();
}

int Measure(const QFont& font, std::string_view text) {
  return QFontMetrics(font).horizontalAdvance(ToQString(text)) + 1;
}

// A text that is too long ends in dots. A text that fits is laid out only once: that takes longer than painting it.
void Write(QPainter& painter, const QRect& rect, Qt::Alignment alignment, std::string_view text, const QFont& font,
           TColor ink) {
  if (text.empty()) return;
  QTextLayout layout(ToQString(text), font);
  const auto arrange = [&layout] {
    layout.beginLayout();
    const QTextLine line = layout.createLine();
    layout.endLayout();
    return line.naturalTextRect().toAlignedRect().size();
  };
  QSize size = arrange();
  if (size.width() > rect.width()) {
    layout.setText(QFontMetrics(font).elidedText(layout.text(), Qt::ElideRight, rect.width()));
    size = arrange();
  }
  painter.setPen(ToQColor(ink));
  layout.draw(&painter, QStyle::alignedRect(Qt::LeftToRight, alignment, size, rect).topLeft());
}

void PaintFrame(QPainter& painter, const QRect& cell, TColor color, int width) {
  painter.save();
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(QPen(ToQColor(color), width));
  painter.setBrush(Qt::NoBrush);
  const double half = width / 2.0;
  painter.drawRoundedRect(QRectF(cell).adjusted(1 + half, 1 + half, -half, -half), 1, 1);
  painter.restore();
}

void FillRounded(QPainter& painter, const QRect& rect, TColor color) {
  constexpr double Radius = 4;
  painter.save();
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(Qt::NoPen);
  painter.setBrush(ToQColor(color));
  painter.drawRoundedRect(rect, Radius, Radius);
  painter.restore();
}

}  // namespace

TCalendarPainter::TCalendarPainter(const QFont& mainFont, const QFont& smallFont)
    : FMain(mainFont),
      FBold(Resized(mainFont, 1, true)),
      FSmall(smallFont),
      FScore(Resized(smallFont, 1.15, false)),
      FWinner(Resized(smallFont, 1.15, true)) {}

QFont TCalendarPainter::GetTitleFont() const {
  return Resized(FMain, 15.0 / 11, true);
}

int TCalendarPainter::GetRowHeight(bool isDetailView) const {
  const int firstLine = std::max(GetHeight(FBold), GetHeight(FSmall)) + 6;
  return isDetailView ? firstLine + 2 * GetHeight(FSmall) + 4 : firstLine;
}

int TCalendarPainter::GetLineHeight(const RCalendarLine& line, bool isDetailView) const {
  return line.Kind == RCalendarLine::TKind::Team ? GetRowHeight(isDetailView) : GetHeight(FBold) + 4;
}

int TCalendarPainter::GetBandsHeight() const {
  return GetHeight(FBold) * 5 / 2 + GetHeight(FSmall) + 6;
}

int TCalendarPainter::GetNameLeft(const RCalendarLine& line) const {
  return Margin + line.IndentLevel * Indent + (line.Kind == RCalendarLine::TKind::Team ? FAbbrWidth + Indent : 0);
}

int TCalendarPainter::MeasureFrame(const TCalendar& calendar) {
  FAbbrWidth = 0;
  for (const RCalendarLine& line : calendar.GetLines()) {
    FAbbrWidth = std::max(FAbbrWidth, Measure(FBold, line.Abbreviation));
  }
  int width = Measure(FBold, "Stop at end of games...") + 4 * Margin;  // the status box stands above
  for (const RCalendarLine& line : calendar.GetLines()) {
    const int name = Measure(line.Kind == RCalendarLine::TKind::Team ? FMain : FBold, line.Name);
    width = std::max(width, GetNameLeft(line) + name);
  }
  return width + Margin;
}

void TCalendarPainter::PaintMonth(QPainter& painter, const QRect& rect, const TCalendar& calendar, int day,
                                  int days) const {
  const storage::RDate date = calendar.GetSchedule()->GetDate(day);
  const std::string name = storage::MonthName(date, days == 1) + ", " + std::to_string(date.Year);
  Write(painter, rect.adjusted(CellPadding, 0, 0, 0), TextLeft, name, FBold, reports::Amber);
  painter.fillRect(rect.left(), rect.bottom(), rect.width(), 1, ToQColor(Edge));
}

void TCalendarPainter::PaintSchHeader(QPainter& painter, const QRect& bands, const TCalendar& calendar) const {
  const storage::TSchedule& schedule = *calendar.GetSchedule();
  const int columns = calendar.GetDaysVisible();
  const auto getLeft = [&](int column) { return bands.left() + GetColumnLeft(column, columns, bands.width()); };
  const int monthHeight = GetHeight(FBold) + 3;
  int monthBegin = 0;
  for (int column = 0; column < columns; ++column) {
    const int day = calendar.GetFirstDay() + column;
    const bool isLast = column == columns - 1;
    if (isLast || schedule.GetDate(day + 1).Day == 1) {
      const int width = getLeft(column + 1) - getLeft(monthBegin) - (isLast ? 0 : 6);
      PaintMonth(painter, {getLeft(monthBegin), bands.top(), width, monthHeight}, calendar, day,
                 column - monthBegin + 1);
      monthBegin = column + 1;
    }

    const QRect plate(QPoint(getLeft(column) + 1, bands.top() + monthHeight + 4),
                      QPoint(getLeft(column + 1) - 1, bands.bottom() - 2));
    const bool isCurrent = day == schedule.GetCurrentDay();
    if (isCurrent) FillRounded(painter, plate, reports::Amber);
    const storage::RDate date = schedule.GetDate(day);
    Write(painter, plate.adjusted(0, 2, 0, -GetHeight(FSmall) - 2), Qt::AlignCenter, std::to_string(date.Day),
          GetTitleFont(), isCurrent ? reports::Board : reports::Chalk);
    Write(painter, plate.adjusted(0, 0, 0, -2), Qt::AlignHCenter | Qt::AlignBottom, storage::WeekdayName(date), FSmall,
          isCurrent ? reports::Board : Mist);
  }
}

void TCalendarPainter::PaintSchFrame(QPainter& painter, const QRect& rect, const RCalendarLine& line,
                                     bool isDetailView) const {
  QRect name = rect.adjusted(GetNameLeft(line), 0, -CellPadding, 0);
  if (line.Kind != RCalendarLine::TKind::Team) {
    const bool isDivision = line.Kind == RCalendarLine::TKind::Division;
    return Write(painter, name, TextLeft, line.Name, FBold, isDivision ? reports::Sage : reports::Amber);
  }
  name.setHeight(GetRowHeight(false) + 1);
  QRect abbreviation = name;
  abbreviation.setLeft(rect.left() + Margin + line.IndentLevel * Indent);
  Write(painter, abbreviation, TextLeft, line.Abbreviation, FBold, reports::Chalk);
  Write(painter, name, TextLeft, line.Name, FMain, reports::Chalk);
  if (!isDetailView) return;
  const QRect manager(name.left(), name.bottom() - 2, name.width(), GetHeight(FSmall) + 1);
  Write(painter, manager, TextLeft, line.Manager, FSmall, reports::Silver);
  Write(painter, manager.translated(0, manager.height()), TextLeft, line.Ballpark, FSmall, reports::Silver);
}

void TCalendarPainter::PaintCell(QPainter& painter, const QRect& rect, const RCalendarCell& cell,
                                 bool isDetailView) const {
  const RToneColors colors = GetToneColors(cell.Tone);
  painter.fillRect(rect.adjusted(0, 0, 1, 1), ToQColor(CellLine));
  painter.fillRect(rect.adjusted(1, 1, 0, 0), ToQColor(colors.Ground));

  const QRect inside = rect.adjusted(CellPadding, 1, -CellPadding, 0);
  QRect line = inside;
  if (isDetailView) line.setHeight(GetRowHeight(false));
  Write(painter, line, TextLeft, cell.Text, cell.Tone == TCellTone::Final ? FMain : FBold, colors.Text);

  if (!cell.Scores.empty()) {  // they have the whole height, unless the first line would be in their way
    QRect room = inside.adjusted(0, 0, CellPadding - 2, 0);
    const bool isCrowded = !cell.Text.empty() || cell.Scores.size() > 1 ||
                           Measure(FSmall, cell.Label) + Measure(FWinner, "* WWW 00") > inside.width() - 2 * Margin;
    if (isCrowded) room.setTop(line.bottom() - 3);
    for (const RScoreBox& score : cell.Scores) room.setLeft(PaintScore(painter, room, score));
  }

  if (!cell.Text.empty()) line.setLeft(line.left() + Measure(FBold, cell.Text) + CellPadding);
  Write(painter, line, TextRight, cell.Label, FSmall, Faded);
  QRect starters(inside.left(), line.bottom(), inside.width(), GetHeight(FSmall) + 1);
  for (const std::string& text : cell.Starters) {
    Write(painter, starters, TextLeft, text, FSmall, reports::Board);
    starters.translate(0, starters.height());
  }
}

int TCalendarPainter::PaintScore(QPainter& painter, const QRect& room, const RScoreBox& score) const {
  const int height = std::min(QFontMetrics(FScore).height() + 3, room.height() / 2);
  const int dot = height * 2 / 5;
  const int names = score.Home.empty() ? 0 : std::max(Measure(FWinner, "WWW"), Measure(FWinner, score.Visitors));
  const int width = std::max(names, Measure(FWinner, score.Home) - 1) + Measure(FWinner, "00") + 2;
  const bool hasDotColumn = !score.Home.empty() || score.Batting != storage::TSide::None;
  QRect line(room.left() + (hasDotColumn ? dot + 4 : 4), room.center().y() + 1 - height, width, height);
  const QRect status(QPoint(line.right() + CellPadding, room.top()), room.bottomRight());

  for (const storage::TSide side : {storage::TSide::Visitors, storage::TSide::Home}) {
    const bool isHome = side == storage::TSide::Home;
    const QFont& font = score.Winner == side ? FWinner : FScore;
    Write(painter, line, TextLeft, isHome ? score.Home : score.Visitors, font, reports::GetTeamColor(side));
    Write(painter, line, TextRight, std::to_string(isHome ? score.HomeRuns : score.VisitorsRuns), font, reports::Board);
    if (score.Batting == side) FillRounded(painter, {room.left(), line.center().y() - dot / 2, dot, dot}, reports::Red);
    line.translate(0, height);
  }
  Write(painter, status, TextLeft, score.Status, FScore, reports::Board);
  return status.left() + Measure(FScore, score.Status) + 2;
}

void TCalendarPainter::PaintFocus(QPainter& painter, const QRect& cell) {
  PaintFrame(painter, cell, Gold, 3);
}

void TCalendarPainter::PaintPlayable(QPainter& painter, const QRect& cell) {
  PaintFrame(painter, cell, reports::Red, 2);
}

}  // namespace league
