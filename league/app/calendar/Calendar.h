#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "league/app/calendar/CalendarCell.h"

namespace storage {
class TGame;
class TTeam;
}  // namespace storage

namespace league {

// A line at the calendar's left: a team, which has a row of days beside it, or a heading above teams.
struct RCalendarLine {
  enum class TKind { Conference, Division, Team };

  storage::TComponentId Component = storage::TComponentId::None;
  TKind Kind = TKind::Team;
  int IndentLevel = 0;
  int Row = -1;  // of a team, counted across the headings
  std::string Name, Abbreviation;
  std::string Manager, Ballpark;  // the manager only when he runs the team
};

// A season as rows of teams and columns of days: which days are in sight, which cell has the focus, and what each cell
// says. It needs no window. It keeps what it has read until it is told of a change; the schedule outlives it, or is
// taken away first.
class TCalendar {
public:
  // The rows get the order of today's standings and keep it. The current day becomes the second column.
  void InitializeDisplay(const storage::TSchedule* schedule);
  const storage::TSchedule* GetSchedule() const { return FSchedule; }

  bool IsDetailView() const { return FOptions.DetailView; }
  void SetDetailView(bool on);
  void SetMarkedHighlights(std::uint32_t kinds);

  const std::vector<RCalendarLine>& GetLines() const { return FLines; }
  int CountRows() const { return static_cast<int>(FTeamMap.size()); }
  storage::TTeam* GetRowTeam(int row) const;         // none for a row that isn't there
  int GetTeamRow(storage::TComponentId team) const;  // -1: it has none
  const storage::TGame* GetCellGame(int row, int day) const;
  const RCalendarCell& GetCell(int row, int day) const;
  bool HasFile(std::string_view pattern) const;  // in the organization's folder

  // The days in sight may lie behind the season's end.
  int GetFirstDay() const { return FFirstDay; }
  int GetDaysVisible() const { return IsDetailView() ? DaysInDetail : DaysInPlainView; }
  bool IsDayVisible(int day) const { return day >= FFirstDay && day < FFirstDay + GetDaysVisible(); }
  void HScrollBy(int days);
  void HScrollDayLeft(int day);  // unless it is in sight
  void HScrollMakeDayVisible(int day);
  void HScrollToBegin() { HScrollBy(-FFirstDay); }
  void HScrollToEnd();
  void HScrollMonthBack();  // to the first of this month, or from there to that of the month before
  void HScrollMonthOn();

  int GetFocusRow() const { return FFocusRow; }
  int GetFocusDay() const { return FFocusDay; }
  void SetFocus(int row, int day);  // stops at the first and last row, and at the first day

  void InvalidateGame(storage::TComponentId team, int day);  // only that game has changed
  void Invalidate();                                         // anything may have

private:
  static constexpr int DaysInDetail = 4, DaysInPlainView = 7;

  void ReadLine(RCalendarLine& line) const;

  const storage::TSchedule* FSchedule = nullptr;
  RCellOptions FOptions;
  std::vector<RCalendarLine> FLines;
  std::vector<storage::TComponentId> FTeamMap;  // by row
  int FFirstDay = 0;
  int FFocusRow = 0, FFocusDay = 0;

  mutable std::map<std::pair<int, int>, RCalendarCell> FCells;  // by row and day
  mutable std::optional<std::vector<std::string>> FFiles;       // in capitals, sorted
};

}  // namespace league
