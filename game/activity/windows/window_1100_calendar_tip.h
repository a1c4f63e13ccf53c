// Window 1100 describes an activity in the calendar.
#pragma once

#include <cstdint>
#include <functional>

#include "host/ref.h"

class ConfigRow;
class Node;

struct CalendarEntry {
  std::int64_t startAt = 0, duration = 0;  // seconds; -1: endless
  Ref<ConfigRow> cfg;                      // of ct_activity
};

struct CalendarTipParam {
  static constexpr int kWindow = 1100;
  CalendarEntry data;
  std::function<void(std::int64_t activityId)> callBack;  // shows an activity of the calendar's own hub
  Ref<Node> parent;                                       // the tip opens beside it
};
