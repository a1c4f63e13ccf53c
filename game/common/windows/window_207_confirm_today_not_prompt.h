// Window 207 asks like a confirm dialog, and offers not to ask again today.
//
// The window remembers nothing. The opener saves the time of the opt-out in the preferences, as text in whole seconds,
// and doesn't ask while that is today (isSameDay).
#pragma once

#include <functional>
#include <string>

class Event;
class WindowBase;

struct DailyConfirmParam {
  static constexpr int kWindow = 207;
  std::string title;                                                    // empty: "loc_title_tips"
  std::string content;                                                  // rich text
  std::string okStr;                                                    // empty: "loc_confirm"
  std::function<void(bool notToday)> onOK;                              // notToday: don't ask again today
  std::function<void()> onCancel;                                       // the cancel button alone
  std::function<void()> onQuit;                                         // the close button alone
  std::function<bool(WindowBase& window, const Event& event)> onEvent;  // as in ConfirmDialogParam
};
