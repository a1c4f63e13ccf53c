/*
 * Runs the registered works when a day, a week, a settlement or a season is due. GoOn goes through
 * the dates, moves each due one to its next time, runs its works and sets a timer for the earliest
 * date left. BeginSampleCalendar empties the calendar, so works have to be registered after it.
 */
#include "app/world/calendar.h"

#include <algorithm>
#include <limits>
#include <map>
#include <utility>
#include <vector>

#include "game/common/timeutils.h"
#include "host/call.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/net/local_server.h"

namespace {

enum Occasion { kEachDay, kEachWeek, kSettlement, kSeason };  // in the order in which they are dealt with
struct Date {
  std::int64_t next = 0;  // in seconds
  std::vector<SampleWork> works;
};
std::map<Occasion, Date> calendar;

std::int64_t Now() { return host::clocks.serverTime / 1000; }

// The first season for which that time is still to come; empty after the last one.
Ref<ConfigRow> FindSeason(const char* timeColumn) {
  for (const auto& season : TD.getTable("ct_seasons_config").m_rows) {
    if (timeutils::ToUnixTimeStamp(season->strValue(timeColumn)) > Now()) return season;
  }
  return {};
}

std::int64_t FindNext(Occasion occasion) {
  if (occasion == kEachDay) return timeutils::GetSpanDayTimeStamp(Now());
  // This function returns the time left until Monday, while the one for the day returns a point in
  // time; hence the sum here and the difference in GetSampleDayLeft.
  if (occasion == kEachWeek) return Now() + timeutils::GetNextMondayTimeStamp(Now());
  const char* column = occasion == kSeason ? "balance_over" : "balance_start";
  const auto season = FindSeason(column);
  // After the last season the date is never reached. The maximum would overflow when GoOn
  // multiplies it by 1000, but the next midnight is always earlier and is chosen instead.
  return season ? timeutils::ToUnixTimeStamp(season->strValue(column)) : std::numeric_limits<std::int64_t>::max();
}

void GoOn() {
  for (auto& [occasion, date] : calendar) {
    if (date.next > Now()) continue;
    date.next = FindNext(occasion);
    for (const SampleWork& work : date.works) host::Guarded("a new day", work);
  }
  const auto next = std::ranges::min_element(calendar, {}, [](const auto& entry) { return entry.second.next; });
  constexpr double kHalf = 0.5;  // of a millisecond, in case a fraction is cut off
  server.After((static_cast<double>(next->second.next * 1000 - host::clocks.serverTime) + kHalf) / 1000, GoOn);
}

}  // namespace

void EachSampleDay(SampleWork begin) { calendar[kEachDay].works.push_back(std::move(begin)); }
void EachSampleWeek(SampleWork begin) { calendar[kEachWeek].works.push_back(std::move(begin)); }
void AfterSampleSeason(SampleWork settle) { calendar[kSettlement].works.push_back(std::move(settle)); }
void EachSampleSeason(SampleWork begin) { calendar[kSeason].works.push_back(std::move(begin)); }

int GetSampleSeason() {
  const auto season = FindSeason("balance_over");
  // Once all seasons are over, the number of rows stands in for the id.
  return static_cast<int>(season ? season->intValue("id") : std::ssize(TD.getTable("ct_seasons_config").m_rows));
}

std::int64_t GetSampleDayLeft() { return timeutils::GetSpanDayTimeStamp(Now()) - Now(); }

void BeginSampleCalendar() {
  calendar.clear();
  // All four entries have to exist before GoOn, which dereferences the earliest one.
  for (const Occasion occasion : {kEachDay, kEachWeek, kSettlement, kSeason})
    calendar[occasion].next = FindNext(occasion);
  GoOn();
}
