// In window 736 the player writes the alliance's invitation to a rally.
#pragma once

#include <functional>
#include <string>

struct RallyInviteTextParam {
  static constexpr int kWindow = 736;
  std::function<void(const std::string& text)> callback;
};
