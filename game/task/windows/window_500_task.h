// Window 500, the task screen. Whoever opens it asks for the tasks first (requestTaskData).
#pragma once

#include <optional>
#include <string>

struct TaskScreenParam {
  static constexpr int kWindow = 500;
  std::optional<int> pageIndex;  // the tab shown first, from 1 among those that are there
  std::string openViewName;      // "func" asks for the function tasks
};
