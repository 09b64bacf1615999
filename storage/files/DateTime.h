#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace storage {

// A date as files store it. Not every value is a day of the calendar: 0/0/0 stands for none.
struct RDate {
  static constexpr std::size_t Size = 4;
  std::uint8_t Day = 0;
  std::uint8_t Month = 0;  // 1 to 12
  std::uint16_t Year = 0;

  bool operator==(const RDate&) const = default;
  std::strong_ordering operator<=>(const RDate& other) const {
    if (Year != other.Year) return Year <=> other.Year;
    return Month != other.Month ? Month <=> other.Month : Day <=> other.Day;
  }

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& date) {
    codec.U8(0, date.Day);
    codec.U8(1, date.Month);
    codec.U16(2, date.Year);
  }
};

struct RTime {
  static constexpr std::size_t Size = 4;
  std::uint8_t Hour = 0, Minute = 0, Second = 0, Hundredths = 0;

  bool operator==(const RTime&) const = default;

  template <class TCodec, class TRecord>
  static void Fields(const TCodec& codec, TRecord& time) {
    codec.U8(0, time.Hour);
    codec.U8(1, time.Minute);
    codec.U8(2, time.Second);
    codec.U8(3, time.Hundredths);
  }
};

RDate GetToday();
RTime GetTimeNow();

int DaysInMonth(int month, int year);
int DaysBetween(const RDate& from, const RDate& to);  // negative when `to` is earlier
RDate AddDays(const RDate& date, int days);

std::string DateText(const RDate& date);           // 4/5/1998, whatever the locale: files hold it
std::string DateTextSlashYYYY(const RDate& date);  // 04/05/1998
std::string WeekdayName(const RDate& date);
std::string MonthName(const RDate& date, bool abbreviated);
std::string MonthDayYearText(const RDate& date, bool abbreviated);  // April 5, 1998 or Apr. 5, 1998
std::string LongDateText(const RDate& date, bool abbreviated);      // with the weekday before it
std::string TimeText(const RTime& time);                            // 7:05pm

// Reads month/day/year; returns nothing if the calendar has no such day. A year with two digits is the latest one that
// isn't in the future.
std::optional<RDate> ParseDateText(std::string_view text);

// How long something took: "1:30m" or "45 sec".
std::string ElapsedTimeText(const RDate& startDate, const RTime& start, const RDate& endDate, const RTime& end);

}  // namespace storage
