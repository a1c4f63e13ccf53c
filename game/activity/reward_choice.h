// An entry of a list in which rewards and heroes stand side by side: to choose from, or what a pool may give.
//
//   {{.rewardId = 11, .rewardCount = 50}, {.optional = "hero", .heroModelId = 3001, .star = 3}}
#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct RewardChoiceEntry {
  std::int64_t rewardId = 0;  // below 100 a resource code, else a row of ct_item
  std::optional<std::int64_t> rewardCount;
  std::string optional;  // "hero": a hero in place of the reward
  std::int64_t heroModelId = 0;
  int level = 1, star = 0;

  bool IsHero() const { return optional == "hero"; }
};
