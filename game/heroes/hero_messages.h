// What the hero requests ask, and what the server answers.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "game/heroes/data_hero.h"

struct HeroBooksReply {
  std::vector<Ref<HeroBookRecord>> books;
};
struct HeroBooksRequest {
  static constexpr auto kMessage = "Protocol3412";
  using Reply = HeroBooksReply;
};

struct HeroBookUpReply {
  Ref<HeroBookRecord> book;
};
struct HeroBookUpRequest {
  static constexpr auto kMessage = "Protocol3413";
  using Reply = HeroBookUpReply;
  std::int64_t modelId = 0;
};

struct HeroWeaponUpReply {
  std::optional<int> weaponLvl;  // the new level
};
struct HeroWeaponUpRequest {
  static constexpr auto kMessage = "Protocol3460";
  using Reply = HeroWeaponUpReply;
  std::int64_t heroId = 0;
  std::map<std::int64_t, std::int64_t> useItems;  // item to count
};
