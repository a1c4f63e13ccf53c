// Window 218 takes a code of up to 20 characters and closes.
#pragma once

#include <functional>
#include <string>

struct CodeInputParam {
  static constexpr int kWindow = 218;
  std::string title;                                      // empty: "loc_intro"
  std::string content;                                    // the explanation
  std::string placeHolder;                                // the hint in the empty box
  std::string btnName;                                    // empty: "loc_confirm"
  std::function<void(const std::string& text)> callback;  // never an empty text
};
