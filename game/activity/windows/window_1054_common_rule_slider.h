// Window 1054 lists the rules or the chances of an activity.
#pragma once

#include <string>
#include <vector>

struct RuleListParam {
  static constexpr int kWindow = 1054;
  std::vector<std::string> words;  // ready texts, one a row
};
