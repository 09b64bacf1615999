#pragma once

#include <QDateEdit>

#include "storage/files/DateTime.h"

namespace league {

// A day of a season, shown and typed as its date or picked from a calendar.
class TDateField final : public QDateEdit {
public:
  TDateField(const storage::RDate& startDate, int day);

  int GetDay() const { return static_cast<int>(FStart.daysTo(date())); }  // negative before the season's start
  void SetDay(int day) { setDate(FStart.addDays(day)); }

private:
  QDate FStart;
};

}  // namespace league
