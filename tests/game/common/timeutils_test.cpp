/*
 * Checks how durations are written and how days are counted in two calendars: the server's, which
 * is UTC, and the device's, which follows the zone set in the host. The tests on dates set that
 * zone, and where needed the device clock, before they call the functions. The functions on server
 * days must give the same results in three zones, whereas the last test expects its results to
 * move with the zone.
 */
#include "game/common/timeutils.h"

#include "game/common/server_timing.h"
#include "tests/fixture.h"

namespace {

using namespace timeutils;

class TimeUtilsTest : public GameTest {
 protected:
  TimeUtilsTest() {
    // Each text is the first letter after "loc_", so the day reads "d" and the minute "m".
    for (const char* key : {"loc_day", "loc_day_long", "loc_minute_long"}) Text(key, std::string(key).substr(4, 1));
  }
};

TEST_F(TimeUtilsTest, DurationsAreWritten) {
  EXPECT_EQ(FormatTimePeriod(0).text, "00:00:00");
  EXPECT_EQ(FormatTimePeriod(kDay - 1).text, "23:59:59");
  // Days get a field of their own and may run past two digits.
  EXPECT_EQ(FormatTimePeriod(100 * kDay + 3).text, "100:00:00:03");
  EXPECT_EQ(FormatTimePeriod(100 * kDay + 3).day, 100);
  EXPECT_EQ(FormatTimePeriod2(kDay + 3723), "1d 01:02:03");
  EXPECT_EQ(FormatTimePeriod2(3599), "00:59:59");
  EXPECT_EQ(FormatTimePeriod5(0), "");
  // The largest unit alone is written; the extra hour is dropped.
  EXPECT_EQ(FormatTimePeriod5(kDay + 3600), "1d");
  EXPECT_EQ(FormatTimePeriod5(61), "1m");
  // This form has no days, so the hours run on: 24 + 1 = 25.
  EXPECT_EQ(FormatTimePeriod6(kDay + 3661).text, "25:01:01");
}

TEST_F(TimeUtilsTest, TheLastLoginIsToldInItsLargestUnit) {
  for (const char* unit : {"day", "hour", "minute"})
    Text("loc_guild_member_login_" + std::string(unit), "{0} " + std::string(unit));
  Text("loc_guild_button_online", "online");
  const std::int64_t now = ServerMilliseconds();
  // A started minute counts as one, so 1 second gives "1 minute", but 3599 seconds are still 59.
  // Times in the future count as online.
  const struct {
    std::int64_t secondsAgo;
    const char* text;
  } cases[] = {{-5, "online"},   {0, "online"},   {1, "1 minute"},    {3599, "59 minute"},
               {3600, "1 hour"}, {kDay, "1 day"}, {9 * kDay, "9 day"}};
  for (const auto& [secondsAgo, text] : cases) {
    EXPECT_EQ(GetLastLoginStr(now - secondsAgo * 1000).text, text);
    EXPECT_EQ(GetLastLoginStr(now - secondsAgo * 1000).online, secondsAgo <= 0);
  }
  EXPECT_TRUE(GetLastLoginStr(0).online);
  EXPECT_TRUE(GetLastLoginStr(999).online);  // whole seconds count
  // No time at all differs from time 0, which means online.
  EXPECT_FALSE(GetLastLoginStr({}).online);
}

TEST_F(TimeUtilsTest, TheServersDaysFollowUtcWhereverTheDeviceIs) {
  // In these zone strings a positive offset lies west of UTC, so "IST-5:30" is five and a half
  // hours ahead.
  for (const char* zone : {"UTC0", "IST-5:30", "NST3:30NDT,M3.2.0,M11.1.0"}) {
    host::SetTimeZone(zone);
    EXPECT_EQ(ToUnixTimeStamp("1970-01-02 00:00:00"), kDay);
    // The date is found among other words, and its parts may have a single digit.
    EXPECT_EQ(ToUnixTimeStamp("from 2024-5-1 8:00:00 on"), 1'714'550'400);
    EXPECT_EQ(ToUnixTimeStamp(""), 0);
    // Exactly at midnight the result is the next midnight, not the same one.
    EXPECT_EQ(GetSpanDayTimeStamp(5 * kDay), 6 * kDay);
    EXPECT_EQ(GetSpanDayTimeStamp(6 * kDay - 1), 6 * kDay);
    EXPECT_EQ(diffDayNum(kDay - 60, kDay + 60), 1);
    EXPECT_EQ(diffDayNum(kDay + 60, kDay - 60), -1);
    // With days that begin at 5:00, the two minutes around that hour fall on different days.
    EXPECT_EQ(diffDayNum(5 * 3600 - 60, 5 * 3600 + 60, {.hour = 5}), 1);
    const std::int64_t monday = 4 * kDay;  // 5 January 1970
    // The result is the number of seconds left: a full week at the first second of a Monday, 3600
    // an hour before it.
    EXPECT_EQ(GetNextMondayTimeStamp(monday), 7 * kDay);
    EXPECT_EQ(GetNextMondayTimeStamp(monday - 3600), 3600);
  }
}

TEST_F(TimeUtilsTest, TheDevicesCalendarFollowsItsZone) {
  host::SetTimeZone("NST3:30NDT,M3.2.0,M11.1.0");
  host::clocks.deviceTime = 1'704'067'200;  // a winter's day
  // The zone is three and a half hours behind UTC, and whole hours are rounded down: -3.5 becomes
  // -4.
  EXPECT_EQ(GetTimeZone(), -4);
  host::SetTimeZone("CET-1CEST,M3.5.0,M10.5.0/3");
  host::clocks.deviceTime = 1'719'792'000;  // a summer's day
  EXPECT_EQ(GetTimeZone(), 2);
  EXPECT_TRUE(TimeStampToDate(1'719'792'000).isdst);
  EXPECT_EQ(TimeStampToDate(1'719'792'000).hour, 2);

  // What is out of range carries over.
  const std::int64_t time = DateToTimeStamp({.year = 2023, .month = 13, .day = 32, .hour = 25});
  // Month 13 of 2023 is January 2024, its day 32 is 1 February, and hour 25 is 1:00 on the 2nd.
  const CalendarDate date = TimeStampToDate(time);
  EXPECT_EQ(date.year, 2024);
  EXPECT_EQ(date.month, 2);
  EXPECT_EQ(date.day, 2);
  EXPECT_EQ(date.hour, 1);

  const std::int64_t midnight = DateToTimeStamp({.year = 2024, .month = 7, .day = 1});
  EXPECT_FALSE(isSameDay(midnight - 1, midnight));
  // With a day that begins at 5:00, midnight no longer separates the two moments.
  EXPECT_TRUE(isSameDay(midnight - 1, midnight, {.hour = 5}));
  EXPECT_FALSE(isSameDay(midnight + 5 * 3600 - 1, midnight + 5 * 3600, {.hour = 5}));
}

}  // namespace
