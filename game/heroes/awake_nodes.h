// What the talent nodes of a hero's awakening raise, in the player's words: for the map, and when one is activated.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/heroes/data_hero.h"

struct AwakeNodeAttr {
  std::int64_t attrId = 0;
  std::string name;  // a translation key
  int showType = 0;  // how the config wants it shown
  double value = 0;  // that the node adds
  bool IsPercent() const;
};
std::vector<AwakeNodeAttr> GetAwakeNodeAttrs(const ConfigRow& node);  // of ct_hero_awake

// The hero's value of such an attribute: his whole hit points or attack, or what the awakening has added to any other.
double GetHeroAwakeAttrValue(const Ref<HeroRecord>& heroData, std::int64_t attrId);
