// Window 231, an adviser who talks: one page of text after another, turned by a touch anywhere.
#pragma once

#include <functional>
#include <string>
#include <vector>

struct GuideDialogParam {
  static constexpr int kWindow = 231;
  bool isLeft = false;                  // the side on which the adviser stands
  std::vector<std::string> dialogList;  // the translation key of each page
  bool isShowShadow = false;            // darkens what lies behind
  std::function<void()> callback;       // runs when the dialog has closed
};
