/*
 * Turns durations and moments into texts and calendar fields. The duration formats share Break,
 * which splits seconds into days, hours, minutes and seconds, while the calendar functions pass
 * through std::tm by way of FromTm and ToTm. Local results depend on the device's time zone; day
 * counts and week ends divide the UTC seconds directly.
 */
#include "game/common/timeutils.h"

#include <fmt/format.h>

#include <cmath>
#include <ctime>
#include <regex>

#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "host/clock.h"

namespace timeutils {

namespace {

// Rounds down where "/" rounds towards zero: -1 / 60 gives -1, not 0. The divisor must be
// positive.
std::int64_t FloorDivide(std::int64_t a, std::int64_t b) { return a / b - (a % b < 0 ? 1 : 0); }
// Stays within 0 to b - 1 for negative numbers too: -1 modulo 60 is 59.
std::int64_t Modulo(std::int64_t a, std::int64_t b) { return (a % b + b) % b; }

// 90061 seconds give 1 day, 1 hour, 1 minute and 1 second. Below zero only the day turns negative:
// -1 gives day -1 and 23:59:59.
Period Break(std::int64_t duration) {
  return {{},
          FloorDivide(duration, kDay),
          Modulo(FloorDivide(duration, kHour), 24),
          Modulo(FloorDivide(duration, kMinute), 60),
          Modulo(duration, 60)};
}

std::string Clock(const Period& period) {
  return fmt::format("{:02}:{:02}:{:02}", period.hour, period.min, period.sec);
}

// std::tm counts years from 1900, and months, weekdays and days of the year from 0. A negative
// tm_isdst means unknown and reads as false here.
CalendarDate FromTm(const std::tm& date) {
  return {date.tm_year + 1900, date.tm_mon + 1,  date.tm_mday,     date.tm_hour,     date.tm_min,
          date.tm_sec,         date.tm_wday + 1, date.tm_yday + 1, date.tm_isdst > 0};
}

std::tm ToTm(const CalendarDate& date) {
  std::tm result{};
  result.tm_year = date.year - 1900;
  result.tm_mon = date.month - 1;
  result.tm_mday = date.day;
  result.tm_hour = date.hour;
  result.tm_min = date.min;
  result.tm_sec = date.sec;
  // Leaves it to mktime to find out whether daylight saving applies on that date.
  result.tm_isdst = -1;
  return result;
}

}  // namespace

Period FormatTimePeriod(std::int64_t duration) {
  Period period = Break(duration);
  period.text = (period.day >= 1 ? fmt::format("{:02}:", period.day) : "") + Clock(period);
  return period;
}

std::string FormatTimePeriod2(std::int64_t duration) {
  const Period period = Break(duration);
  return (period.day >= 1 ? ToText(period.day) + tr("loc_day") + " " : "") + Clock(period);
}

std::string FormatTimePeriod5(std::int64_t duration) {
  const Period period = Break(duration);
  const struct {
    std::int64_t number;
    const char* word;
  } units[] = {{period.day, "loc_day_long"},
               {period.hour, "loc_hour_long"},
               {period.min, "loc_minute_long"},
               {period.sec, "loc_second_long"}};
  // The first unit above 0 wins and the rest is dropped: 5400 seconds show as 1 hour. A duration
  // of 0 gives an empty text.
  for (const auto& [number, word] : units) {
    if (number > 0) return ToText(number) + tr(word);
  }
  return "";
}

Period FormatTimePeriod6(std::int64_t duration) {
  Period period = Break(duration);
  // The days are already contained in the hours, so a caller that adds both would count them
  // twice.
  period.day = 0;
  period.hour = FloorDivide(duration, kHour);
  period.text = Clock(period);
  return period;
}

LastLogin GetLastLoginStr(std::optional<std::int64_t> lastLogin) {
  if (!lastLogin) return {};
  const std::int64_t last = *lastLogin / 1000;
  const std::int64_t elapsed = ServerSeconds() - last;
  // A login later than the server's present second also counts as online, so no negative time is
  // shown.
  if (last == 0 || elapsed <= 0) return {tr("loc_guild_button_online"), true};
  if (elapsed >= kDay) return {tr("loc_guild_member_login_day", {elapsed / kDay}), false};
  if (elapsed >= kHour) return {tr("loc_guild_member_login_hour", {elapsed / kHour}), false};
  // The first minute is rounded up to 1, so that 30 seconds don't show as 0 minutes.
  return {tr("loc_guild_member_login_minute", {std::max<std::int64_t>(1, elapsed / kMinute)}), false};
}

std::string WeekIntToStr(int weekday) { return tr("loc_weekday_" + ToText(weekday)); }

std::int64_t ToUnixTimeStamp(const std::string& text) {
  // Nine digits at most keep each number within the range of std::stoi, which throws beyond it.
  // The search also finds a date in the middle of a longer text.
  static const std::regex kDate(R"((\d{1,9})-(\d{1,9})-(\d{1,9}) (\d{1,9}):(\d{1,9}):(\d{1,9}))");
  std::smatch match;
  if (!std::regex_search(text, match, kDate)) return 0;
  const auto number = [&](int i) { return std::stoi(match[i]); };
  std::tm date = ToTm({number(1), number(2), number(3), number(4), number(5), number(6)});
  date.tm_isdst = 0;
  return timegm(&date);
}

std::int64_t GetCurrentTime() { return static_cast<std::int64_t>(std::floor(host::clocks.deviceTime)); }

int GetTimeZone() {
  const std::time_t now = GetCurrentTime();
  std::tm local{};
  localtime_r(&now, &local);
  // Rounds down, so an offset of -3:30 gives -4 and +5:30 gives 5.
  return static_cast<int>(FloorDivide(local.tm_gmtoff, kHour));
}

bool isSameDay(std::int64_t a, std::int64_t b, const TimeOfDay& reset) {
  // Moving both times back by the reset lets plain dates be compared: with a reset at 05:00, 04:59
  // still belongs to the day before.
  const CalendarDate first = TimeStampToDate(a - hmsToSec(reset)), second = TimeStampToDate(b - hmsToSec(reset));
  return first.day == second.day && first.month == second.month && first.year == second.year;
}

std::int64_t DateToTimeStamp(const CalendarDate& local) {
  std::tm date = ToTm(local);
  // mktime reads the fields as local time and normalises them, so 32 January becomes 1 February.
  return std::mktime(&date);
}

CalendarDate TimeStampToDate(std::int64_t time) {
  const std::time_t seconds = time;
  std::tm date{};
  localtime_r(&seconds, &date);
  return FromTm(date);
}

CalendarDate TimeStampToUTCDate(std::int64_t time) {
  const std::time_t seconds = time;
  std::tm date{};
  gmtime_r(&seconds, &date);
  return FromTm(date);
}

std::string FormatUTCDate(std::int64_t time) {
  const CalendarDate date = TimeStampToUTCDate(time);
  return fmt::format("{:04}/{:02}/{:02}", date.year, date.month, date.day);
}

std::string FormatDateAndTime(const CalendarDate& date) {
  return fmt::format(
      "{:04}/{:02}/{:02}  {:02}:{:02}:{:02}", date.year, date.month, date.day, date.hour, date.min, date.sec);
}

std::int64_t hmsToSec(const TimeOfDay& time) { return time.hour * kHour + time.min * kMinute + time.sec; }

std::int64_t diffDayNum(std::int64_t from, std::int64_t to, const TimeOfDay& reset) {
  // Counts the resets crossed, not full days: with a reset at 05:00, 04:00 to 06:00 on one date
  // gives 1. The result is negative when `to` lies on an earlier day.
  return FloorDivide(to - hmsToSec(reset), kDay) - FloorDivide(from - hmsToSec(reset), kDay);
}

// A time exactly at midnight gives the following midnight, never itself.
std::int64_t GetSpanDayTimeStamp(std::int64_t time) { return (FloorDivide(time, kDay) + 1) * kDay; }

std::int64_t GetNextMondayTimeStamp(std::int64_t time) {
  // 1 January 1970 was a Thursday, so Mondays are whole weeks plus four days after it.
  constexpr std::int64_t kFirstMonday = 4 * kDay;
  // The result runs from 1 second to a whole week, which is what Monday 00:00 itself gives. For
  // time 0, a Thursday, it is four days.
  return kWeek - Modulo(time - kFirstMonday, kWeek);
}

}  // namespace timeutils
