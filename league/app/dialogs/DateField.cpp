#include "league/app/dialogs/DateField.h"

namespace league {

TDateField::TDateField(const storage::RDate& startDate, int day)
    : FStart(startDate.Year, startDate.Month, startDate.Day) {
  constexpr int FirstYear = 1850;
  setDisplayFormat("M/d/yyyy");
  setCalendarPopup(true);
  setMinimumDate(std::min(QDate(FirstYear, 1, 1), FStart));
  SetDay(day);
}

}  // namespace league
