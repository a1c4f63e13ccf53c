// The tips of a hero's combat attributes: all five of them, and what hit points and damage are made of.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "host/ref.h"
#include "host/ui/geometry.h"

class ConfigRow;
class Node;
struct HeroRecord;
struct HeroStat;

struct HeroAttrTipParam {
  Ref<Node> parent;           // nothing opens without one
  Ref<ConfigRow> heroConfig;  // nor without the hero's row
  Ref<HeroRecord> heroData;   // empty for a hero that the player looks at
  int level = 1, star = 0, stage = 0, weaponLvl = 0;
  std::string attrName;  // "hp" or "atk", for ShowHeroAttrTips
  Point offsetPos;
};

void ShowHeroAttrDetailTips(const HeroAttrTipParam& param);
void ShowHeroAttrTips(const HeroAttrTipParam& param);

// A line of the second tip.
struct AttrTipRow {
  std::string animName;  // "title", "name" or "add", a part of the sum before it
  std::string skinName;  // "white", or "green" for what is added to the hero's own value
  std::string title;
  std::optional<std::int64_t> value;
};
// The hero's own value and where it comes from.
std::vector<AttrTipRow> PrepareHeroAttrTips(const Ref<ConfigRow>& heroConfig, const HeroStat& valueList);
