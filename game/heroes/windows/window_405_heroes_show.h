// Window 405 presents a hero whom the player has just obtained, or a commander.
#pragma once

#include <cstdint>
#include <functional>

struct HeroesShowParam {
  static constexpr int kWindow = 405;
  std::int64_t modelId = 0, heroId = 0;  // without a model: a commander
  std::function<void()> callback;        // the player has tapped it away
};
