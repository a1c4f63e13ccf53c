// Window 405 presents a hero whom the player has just obtained.
#pragma once

#include <cstdint>
#include <functional>

struct HeroesShowParam {
  std::int64_t modelId = 0, heroId = 0;
  std::function<void()> callback;  // the player has tapped it away
};
