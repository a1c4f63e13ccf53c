// Time formats and calendar arithmetic.
//
// Times are whole seconds since the epoch, durations whole seconds. UTC is the server's calendar: day rollover, day
// counts, week ends and config dates. The device's own calendar serves same-day checks and the display of dates.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct CalendarDate {
  int year = 1970, month = 1, day = 1, hour = 0, min = 0, sec = 0;
  int wday = 0;        // 1 Sunday to 7 Saturday
  int yday = 0;        // 1 for 1 January
  bool isdst = false;  // daylight saving in force; never in UTC
};

// A daily reset time: a "day" then runs from that time to the same time on the next date.
struct TimeOfDay {
  int hour = 0, min = 0, sec = 0;
};

namespace timeutils {

struct Period {
  std::string text;
  std::int64_t day = 0, hour = 0, min = 0, sec = 0;
};

Period FormatTimePeriod(std::int64_t duration);        // 01:02:03:04 from a day on, else 02:03:04
std::string FormatTimePeriod2(std::int64_t duration);  // 1d 02:03:04
std::string FormatTimePeriod5(std::int64_t duration);  // the largest unit only, in a long word
Period FormatTimePeriod6(std::int64_t duration);       // 25:01:01, the hours not wrapped into days

struct LastLogin {
  std::string text;
  bool online = false;
};
LastLogin GetLastLoginStr(std::optional<std::int64_t> lastLogin);  // in milliseconds; 0 means online now

std::string WeekIntToStr(int weekday);                  // 1 Monday to 7 Sunday
std::int64_t ToUnixTimeStamp(const std::string& text);  // a date like "2024-5-1 8:00:00" in UTC; 0 without one

std::int64_t GetCurrentTime();  // of the device's clock

bool isSameDay(std::int64_t a, std::int64_t b, const TimeOfDay& reset = {});
std::int64_t DateToTimeStamp(const CalendarDate& local);  // values out of range carry over
CalendarDate TimeStampToDate(std::int64_t time);
CalendarDate TimeStampToUTCDate(std::int64_t time);
std::string FormatUTCDate(std::int64_t time);             // 2024/05/31
std::string FormatDateAndTime(const CalendarDate& date);  // 2024/05/31  23:30:00
std::int64_t hmsToSec(const TimeOfDay& time);
std::int64_t diffDayNum(std::int64_t from, std::int64_t to, const TimeOfDay& reset = {});  // UTC days
std::int64_t GetSpanDayTimeStamp(std::int64_t time);     // the start of the next UTC day
std::int64_t GetNextMondayTimeStamp(std::int64_t time);  // the duration until the next Monday 00:00 UTC

// ---- Given by the game's interfaces; nothing here calls them yet ----

int GetTimeZone();  // the device's offset from UTC in whole hours

}  // namespace timeutils
