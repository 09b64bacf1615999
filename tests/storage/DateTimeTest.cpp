#include <gtest/gtest.h>

#include "storage/files/DateTime.h"

namespace storage {

TEST(Dates, AreCountedByTheCalendar) {
  const struct {
    RDate From;
    int Days;
    RDate To;
  } cases[] = {
      {{31, 12, 1998}, 1, {1, 1, 1999}},    {{1, 3, 2000}, -1, {29, 2, 2000}}, {{1, 3, 1900}, -1, {28, 2, 1900}},
      {{5, 4, 1998}, 365, {5, 4, 1999}},    {{1, 1, 1996}, 366, {1, 1, 1997}}, {{5, 4, 1998}, 0, {5, 4, 1998}},
      {{28, 9, 2004}, -181, {31, 3, 2004}},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(AddDays(c.From, c.Days), c.To) << DateText(c.From);
    EXPECT_EQ(DaysBetween(c.From, c.To), c.Days) << DateText(c.From);
  }
  EXPECT_LT((RDate{31, 12, 1998}), (RDate{1, 1, 1999}));
}

TEST(Dates, ReadAsPeopleWriteThem) {
  const RDate opening{5, 4, 1998}, may{5, 5, 1998};
  EXPECT_EQ(DateText(opening), "4/5/1998");
  EXPECT_EQ(DateTextSlashYYYY(opening), "04/05/1998");
  EXPECT_EQ(LongDateText(opening, false), "Sunday, April 5, 1998");
  EXPECT_EQ(MonthDayYearText(opening, true), "Apr. 5, 1998");
  EXPECT_EQ(MonthDayYearText(may, true), "May 5, 1998");
  EXPECT_EQ(TimeText({0, 5}), "12:05am");
  EXPECT_EQ(TimeText({12, 30}), "12:30pm");
  EXPECT_EQ(TimeText({19, 5}), "7:05pm");
}

TEST(Dates, AreParsedOnlyWhenTheyAreDaysOfTheCalendar) {
  EXPECT_EQ(ParseDateText(" 4/05/1998 "), (RDate{5, 4, 1998}));
  EXPECT_EQ(ParseDateText("2/29/2000"), (RDate{29, 2, 2000}));
  EXPECT_EQ(ParseDateText("4/5/61"), (RDate{5, 4, 1961}));
  EXPECT_EQ(ParseDateText("4/5/05"), (RDate{5, 4, 2005}));
  for (const char* text : {"", "4/5", "2/29/1900", "13/1/1998", "4-5-1998", "4/5/1998x", "4//1998", "4/5/99999"}) {
    EXPECT_EQ(ParseDateText(text), std::nullopt) << text;
  }
}

TEST(Dates, TellHowLongAGameTook) {
  const RDate day{5, 4, 1998}, next{6, 4, 1998};
  EXPECT_EQ(ElapsedTimeText(day, {23, 59, 30}, next, {0, 0, 15}), "45 sec");
  EXPECT_EQ(ElapsedTimeText(day, {10, 0, 0}, day, {10, 1, 30}), "1:30m");
  EXPECT_EQ(ElapsedTimeText(day, {10, 0, 50}, next, {10, 1, 5}), "1440:15m");
  EXPECT_EQ(ElapsedTimeText(next, {}, day, {}), "Date Err");
  EXPECT_EQ(ElapsedTimeText(day, {10, 5}, day, {10, 4}), "Time Err");
}

}  // namespace storage
