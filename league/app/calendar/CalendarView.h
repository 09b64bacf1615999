#pragma once

#include <functional>

#include <QLabel>
#include <QRegion>
#include <QScrollBar>
#include <QTimer>
#include <QWidget>

#include "league/app/calendar/Calendar.h"
#include "league/app/calendar/CalendarPainter.h"

class QGridLayout;

namespace league {

// The calendar on the screen: a title, the status box beside the dates, the rows of the teams, and the buttons that go
// through the season. It scrolls and moves the focus by itself, and tells its window of everything else.
class TCalendarView final : public QWidget {
  Q_OBJECT

public:
  struct RHit {
    enum class TPart { Nothing, Cell, Team };
    TPart Part = TPart::Nothing;
    int Row = 0, Day = 0;
  };

  explicit TCalendarView(QWidget& parent);  // it is laid out by SetFonts

  const TCalendar& GetCalendar() const { return FCalendar; }
  void Change(const std::function<void(TCalendar&)>& change);  // and shows it

  void InitializeDisplay(const storage::TSchedule* schedule);
  void InvalidateGame(storage::TComponentId team, int day);
  void Invalidate();

  void SetFonts(const QFont& mainFont, const QFont& smallFont);
  void SetTitle(const QString& title) { FTitle->setText(title); }
  void SetStatus(const QStringList& lines, const QString& advice);  // the advice stands there when there are no lines
  void ShowFocus(bool on);
  std::function<bool(storage::TComponentId team, int day)> IsPlayable;  // such games are framed; may be empty

  void MoveFocus(int row, int day);  // and brings it into sight
  void MakeFocusVisible();
  bool IsFocusVisible() const;
  void VScrollToRow(int row);        // it becomes the topmost, as far as the rows below allow
  QRect GetFocusRect() const;        // on the screen
  RHit HitTest(QPoint place) const;  // in this widget

signals:
  void Moved();  // the focus, or what is in sight
  void DoubleClicked(const league::TCalendarView::RHit& hit);
  void MenuRequested(const league::TCalendarView::RHit& hit, QPoint placeOnScreen);

protected:
  void keyPressEvent(QKeyEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;
  void contextMenuEvent(QContextMenuEvent* event) override;
  bool eventFilter(QObject* part, QEvent* event) override;

private:
  QWidget* MakeButtons();
  void FitButtons();
  void ResizeSchedule();
  void ArrangeParts(bool hasSchedule);
  void SetScrollRange();
  void VScrollMakeRowVisible(int row);
  int GetRowHeight() const { return FPainter.GetRowHeight(FCalendar.IsDetailView()); }
  int GetRowRelTop(int row) const;
  QRect GetCellRect(int row, int day) const;  // in the grid, as it is scrolled
  void PaintSchedule(const QRect& area);
  void PaintDay(QPainter& painter, const RCalendarLine& line, int day);

  TCalendar FCalendar;
  TCalendarPainter FPainter;
  bool FShowsFocus = true;
  int FFrameWidth = 0, FFrameHeight = 0;  // of all lines at the left
  std::vector<int> FRowTops;
  int FWheelTurn = 0;  // that hasn't made a whole step yet
  QRegion FChangedCells;
  QTimer FCellsTimer;  // until they are painted: games in the background report faster than one can read

  QLabel *FTitle, *FStatus;
  QWidget *FBands, *FGrid, *FButtons;
  QScrollBar* FVScroller;
  QGridLayout* FLayout;
};

}  // namespace league
