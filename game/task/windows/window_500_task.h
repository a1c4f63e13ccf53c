// Window 500, the task screen. Request the tasks before opening it (requestTaskData).
#pragma once

#include <optional>
#include <string>

struct TaskScreenParam {
  static constexpr int kWindow = 500;
  std::optional<int> pageIndex;  // the tab shown first, from 1 among those that are there
  std::string openViewName;      // "func" asks for the function tasks
};
