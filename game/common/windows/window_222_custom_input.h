// Window 222 takes a text and counts its length. Confirming doesn't close it: the opener checks the text, acts on it,
// and then posts e_event_type_close_input_window.
#pragma once

#include <functional>
#include <string>

struct TextInputParam {
  static constexpr int kWindow = 222;
  std::string skin = "button1";
  std::string title;
  int maxLength = 100;  // in characters; the counter shows the display width, where some count double
  std::string defaultText = "请点击输入";                        // the hint over the empty box
  std::string confirmText;                                       // empty: "loc_confirm"
  std::string cancelText;                                        // empty: "loc_cancel"
  std::function<void(const std::string& text)> confirmCallback;  // on every tap
  std::function<void()> cancelCallback;                          // the cancel button alone
};
