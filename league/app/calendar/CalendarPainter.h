#pragma once

#include <QFont>
#include <QPainter>

#include "league/app/calendar/Calendar.h"

namespace league {

// How the parts of a calendar look, and how much room they need with the user's fonts.
class TCalendarPainter {
public:
  TCalendarPainter(const QFont& mainFont, const QFont& smallFont);

  const QFont& GetBoldFont() const { return FBold; }
  const QFont& GetSmallFont() const { return FSmall; }
  QFont GetTitleFont() const;

  int GetLineHeight(const RCalendarLine& line, bool isDetailView) const;
  int GetRowHeight(bool isDetailView) const;
  int GetBandsHeight() const;
  int MeasureFrame(const TCalendar& calendar);  // gives the width of the lines at the left; before they are painted

  // Where a column begins when the columns share this width. The one behind the last gives the right edge.
  static int GetColumnLeft(int column, int columns, int width) { return column * (width - 1) / columns; }

  void PaintSchHeader(QPainter& painter, const QRect& bands, const TCalendar& calendar) const;  // months and days
  void PaintSchFrame(QPainter& painter, const QRect& rect, const RCalendarLine& line, bool isDetailView) const;
  void PaintCell(QPainter& painter, const QRect& rect, const RCalendarCell& cell, bool isDetailView) const;
  static void PaintFocus(QPainter& painter, const QRect& cell);
  static void PaintPlayable(QPainter& painter, const QRect& cell);

private:
  int GetNameLeft(const RCalendarLine& line) const;
  void PaintMonth(QPainter& painter, const QRect& rect, const TCalendar& calendar, int day, int days) const;
  int PaintScore(QPainter& painter, const QRect& room, const RScoreBox& score) const;  // gives its right edge

  QFont FMain, FBold, FSmall, FScore, FWinner;
  int FAbbrWidth = 0;
};

}  // namespace league
