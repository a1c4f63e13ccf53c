// Window 208 shows the rules of a feature.
#pragma once

#include <string>

struct RuleTextParam {
  static constexpr int kWindow = 208;
  std::string title;    // empty: "loc_intro"
  std::string content;  // rich text
};
