// Window 208 shows the rules of a feature.
#pragma once

#include <string>

struct RuleTextParam {
  std::string title;    // empty: "loc_intro"
  std::string content;  // rich text
};
