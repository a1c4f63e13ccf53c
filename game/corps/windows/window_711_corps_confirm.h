// Window 711 asks before something happens to an alliance or its members. Before an alliance is dissolved the player
// has to type a word.
#pragma once

#include <functional>
#include <string>

struct AllianceConfirmParam {
  static constexpr int kWindow = 711;
  int confirmType = 0;  // of CORPS_CONFIRM_TYPE
  std::string titleText, confirmText;
  std::function<void()> callback;  // the player agrees; runs before the window closes
};
