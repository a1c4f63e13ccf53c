// Window 736 asks for the words that invite the alliance to a rally.
#pragma once

#include <functional>
#include <string>

struct RallyInviteTextParam {
  static constexpr int kWindow = 736;
  std::function<void(const std::string& text)> callback;
};
