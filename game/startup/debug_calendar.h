// The activities that haven't started yet, for the developers' menu: it moves the server's time to just before one.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct UpcomingActivity {
  std::int64_t activityId = 0;
  std::int64_t startAt = 0;  // seconds
  std::string titleKey;      // may be empty

  std::string GetText() const;  // ID, title and start
};

struct DebugActivityCalendar {
  std::vector<UpcomingActivity> list;  // the next one first
  bool loaded = false;                 // a reply has arrived
  bool loading = false;                // a request is under way
  bool failed = false;                 // the latest request had no reply: the next one is for the developer to start
};
extern DebugActivityCalendar debugActivityCalendarCache;

struct ActivityCalendarEntry;
void UpdateDebugCalendar(const std::vector<ActivityCalendarEntry>& calendar);  // keeps those that start later than now
// Asks the server, unless a request is under way. `done` runs also when the server refuses or doesn't answer.
void RefreshDebugCalendar(std::function<void()> done = {});
