// Window 624, in which the player chooses among his heroes: the best one of each model is offered.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

struct SLGHeroPickParam {
  static constexpr int kWindow = 624;
  std::function<void(const std::vector<std::int64_t>& heroIds)> callback;  // when he confirms
  bool isMainHero = false;                                                 // another choice replaces the previous one
  int selectHeroNum = 1;                                                   // the most
  std::vector<std::int64_t> excludeHeroModelIds;
  std::vector<std::int64_t> selectCards;  // chosen before, by hero ID; these are offered in any case
};
