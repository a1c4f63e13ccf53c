// Window 1054 lists the rules or the chances of an activity.
#pragma once

#include <string>
#include <vector>

struct RuleListParam {
  std::vector<std::string> words;  // ready texts, one a row
};
