/*
 * Fetches the activity calendar and keeps the activities that have yet to start, soonest first.
 * RefreshDebugCalendar lets one request run at a time and hands the reply to UpdateDebugCalendar,
 * which replaces the whole list in the shared cache. GetText turns an entry into a line of text
 * with its start in UTC.
 */
#include "game/startup/debug_calendar.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <tuple>
#include <utility>

#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "host/config_table.h"
#include "host/net/network.h"

DebugActivityCalendar debugActivityCalendarCache;

namespace {

std::string GetTitle(const std::string& key) {
  const std::string text = key.empty() ? "" : tr(key);
  if (text.empty()) return "未知活动";
  // Drops leading tags up to the last closing brace: "{a}{b}Sale" becomes "Sale". Text that
  // doesn't begin with a brace stays whole.
  const std::size_t tagEnd = text.rfind('}');
  return text[0] == '{' && tagEnd != text.npos ? text.substr(tagEnd + 1) : text;
}

}  // namespace

void UpdateDebugCalendar(const std::vector<ActivityCalendarEntry>& calendar) {
  const std::int64_t now = ServerSeconds();
  std::vector<UpcomingActivity> list;
  for (const ActivityCalendarEntry& entry : calendar) {
    // The calendar counts in milliseconds and the clock here in seconds. An activity that starts
    // in this very second is already left out.
    const std::int64_t startAt = entry.startAt / 1000;
    if (entry.startAt <= 0 || startAt <= now) continue;
    const auto row = GetActivityCfgById(entry.activityId);
    list.push_back({entry.activityId, startAt, row ? row->strValue("calendar_name") : ""});
  }
  // Entries with the same start are ordered by their id.
  std::stable_sort(list.begin(), list.end(), [](const UpcomingActivity& a, const UpcomingActivity& b) {
    return std::tie(a.startAt, a.activityId) < std::tie(b.startAt, b.activityId);
  });
  debugActivityCalendarCache.list = std::move(list);
  debugActivityCalendarCache.loaded = true;
  debugActivityCalendarCache.failed = false;
}

std::string UpcomingActivity::GetText() const {
  const CalendarDate date = timeutils::TimeStampToUTCDate(startAt);
  return fmt::format("ID:{} {} {:04}/{:02}/{:02} {:02}:{:02}", activityId, GetTitle(titleKey), date.year, date.month,
                     date.day, date.hour, date.min);
}

void RefreshDebugCalendar(std::function<void()> done) {
  DebugActivityCalendar& calendar = debugActivityCalendarCache;
  if (calendar.loading) return;
  calendar.loading = true;
  calendar.failed = true;  // until a reply says otherwise
  const auto end = std::make_shared<host::Waiter>([done = std::move(done)] {
    // Cleared before done runs, so that done may start the next refresh.
    debugActivityCalendarCache.loading = false;
    if (done) done();
  });
  const host::WaiterScope scope(end);
  RequestActivityCalendar([end](const ActivityCalendarReply& reply) {
    UpdateDebugCalendar(reply.actCalendar);
    end->Complete();
  });
}
