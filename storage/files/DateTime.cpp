#include "storage/files/DateTime.h"

#include <array>
#include <charconv>
#include <chrono>
#include <ctime>

namespace storage {

namespace {

constexpr std::array<std::string_view, 13> Months = {"",        "January",  "February", "March",  "April",
                                                     "May",     "June",     "July",     "August", "September",
                                                     "October", "November", "December"};
constexpr std::array<std::string_view, 7> Weekdays = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                      "Thursday", "Friday", "Saturday"};

std::chrono::year_month_day ToCalendar(const RDate& date) {
  return {std::chrono::year(date.Year), std::chrono::month(date.Month), std::chrono::day(date.Day)};
}

std::tm GetLocalTime(std::chrono::system_clock::time_point now) {
  const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
  std::tm local{};
  ::localtime_r(&seconds, &local);
  return local;
}

std::string TwoDigits(int value) {
  return {static_cast<char>('0' + value / 10 % 10), static_cast<char>('0' + value % 10)};
}

int ToSeconds(const RTime& time) {
  return (time.Hour * 60 + time.Minute) * 60 + time.Second;
}

}  // namespace

RDate GetToday() {
  const std::tm local = GetLocalTime(std::chrono::system_clock::now());
  return {static_cast<std::uint8_t>(local.tm_mday), static_cast<std::uint8_t>(local.tm_mon + 1),
          static_cast<std::uint16_t>(local.tm_year + 1900)};
}

RTime GetTimeNow() {
  const auto now = std::chrono::system_clock::now();
  const std::tm local = GetLocalTime(now);
  const auto milliseconds = std::chrono::floor<std::chrono::milliseconds>(now.time_since_epoch()).count() % 1000;
  return {static_cast<std::uint8_t>(local.tm_hour), static_cast<std::uint8_t>(local.tm_min),
          static_cast<std::uint8_t>(local.tm_sec), static_cast<std::uint8_t>(milliseconds / 10)};
}

int DaysInMonth(int month, int year) {
  using namespace std::chrono;
  return static_cast<int>(
      static_cast<unsigned>((std::chrono::year(year) / std::chrono::month(static_cast<unsigned>(month)) / last).day()));
}

int DaysBetween(const RDate& from, const RDate& to) {
  return static_cast<int>((std::chrono::sys_days(ToCalendar(to)) - std::chrono::sys_days(ToCalendar(from))).count());
}

RDate AddDays(const RDate& date, int days) {
  const std::chrono::year_month_day moved = std::chrono::sys_days(ToCalendar(date)) + std::chrono::days(days);
  return {static_cast<std::uint8_t>(static_cast<unsigned>(moved.day())),
          static_cast<std::uint8_t>(static_cast<unsigned>(moved.month())),
          static_cast<std::uint16_t>(static_cast<int>(moved.year()))};
}

std::string DateText(const RDate& date) {
  return std::to_string(date.Month) + '/' + std::to_string(date.Day) + '/' + std::to_string(date.Year);
}

std::string DateTextSlashYYYY(const RDate& date) {
  return TwoDigits(date.Month) + '/' + TwoDigits(date.Day) + '/' + TwoDigits(date.Year / 100) + TwoDigits(date.Year);
}

std::string WeekdayName(const RDate& date) {
  return std::string(Weekdays[std::chrono::weekday(std::chrono::sys_days(ToCalendar(date))).c_encoding()]);
}

std::string MonthName(const RDate& date, bool abbreviated) {
  const std::string_view name = date.Month < Months.size() ? Months[date.Month] : "";
  return std::string(abbreviated ? name.substr(0, 3) : name);
}

std::string MonthDayYearText(const RDate& date, bool abbreviated) {
  const std::string month = MonthName(date, abbreviated);
  return month + (abbreviated && month != "May" ? ". " : " ") + std::to_string(date.Day) + ", " +
         std::to_string(date.Year);
}

std::string LongDateText(const RDate& date, bool abbreviated) {
  return WeekdayName(date) + ", " + MonthDayYearText(date, abbreviated);
}

std::string TimeText(const RTime& time) {
  return std::to_string((time.Hour + 11) % 12 + 1) + ':' + TwoDigits(time.Minute) + (time.Hour < 12 ? "am" : "pm");
}

std::optional<RDate> ParseDateText(std::string_view text) {
  const std::size_t first = text.find_first_not_of(' ');
  if (first == std::string_view::npos) return std::nullopt;
  text = text.substr(first, text.find_last_not_of(' ') - first + 1);

  std::array<int, 3> parts{};  // month, day, year
  const char* at = text.data();
  const char* const end = at + text.size();
  for (std::size_t i = 0; i < parts.size(); ++i) {
    if (i > 0 && (at == end || *at++ != '/')) return std::nullopt;
    const auto [next, error] = std::from_chars(at, end, parts[i]);
    if (error != std::errc() || parts[i] < 0 || parts[i] > 9999) return std::nullopt;
    if (i == 2 && next - at <= 2) {
      const int thisYear = GetToday().Year;
      parts[i] += (thisYear - parts[i]) / 100 * 100;
    }
    at = next;
  }
  if (at != end) return std::nullopt;
  const auto [month, day, year] = parts;
  if (month < 1 || month > 12 || day < 1 || day > DaysInMonth(month, year)) return std::nullopt;
  return RDate{static_cast<std::uint8_t>(day), static_cast<std::uint8_t>(month), static_cast<std::uint16_t>(year)};
}

std::string ElapsedTimeText(const RDate& startDate, const RTime& start, const RDate& endDate, const RTime& end) {
  if (endDate < startDate) return "Date Err";
  const int seconds = DaysBetween(startDate, endDate) * 24 * 3600 + ToSeconds(end) - ToSeconds(start);
  if (seconds < 0) return "Time Err";
  if (seconds < 60) return std::to_string(seconds) + " sec";
  return std::to_string(seconds / 60) + ':' + TwoDigits(seconds % 60) + 'm';
}

}  // namespace storage
