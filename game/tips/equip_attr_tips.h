// The tips that explain what equipment adds: one addition, all that a design can roll, what forging can reach, what a
// score means, and what his six pieces give a hero.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"
#include "host/ui/geometry.h"

class ConfigRow;
class Node;
struct HeroEquipRecord;
struct HeroRecord;

struct EquipAdditionTipParam {
  Ref<Node> parent;
  Ref<ConfigRow> additionCfg;  // of ct_hero_equipment_addition; nothing opens without one
  Point offsetPos;
};
void ShowEquipAdditionAttrTips(const EquipAdditionTipParam& param);

struct EquipAdditionListTipParam {
  Ref<Node> parent;
  std::int64_t additionBagId = 0;  // nothing opens without one
  std::string title;
  Point offsetPos;
};
void ShowEquipTotalAdditionAttrTips(const EquipAdditionListTipParam& param);

// The ranges that forging can reach with the qualities 4 to 6, at level 1 and at the highest.
struct EquipForgeTipParam {
  Ref<Node> parent;
  Ref<HeroEquipRecord> equipData;  // nothing opens without one
  int maxLevel = 1;
  int attrIdx = 1;  // 1 hit points, 2 attack
  Point offsetPos;
};
void ShowEquipForgeAttrTips(const EquipForgeTipParam& param);

// The scores from which ordinary and senior equipment has the qualities S, SS and SSS.
struct EquipQualityTipParam {
  Ref<Node> parent;
  std::string file;  // the tip's layout
  Point offsetPos;
};
void ShowEquipAttrQualityTips(const EquipQualityTipParam& param);

struct HeroEquipTipParam {
  Ref<Node> parent;
  Ref<HeroRecord> heroData;  // nothing opens without one
  std::optional<Point> anchorPoint;
  Point offsetPos;
};
void ShowEquipResonanceTips(const HeroEquipTipParam& param);
void ShowHeroEquipTotalAttrTips(const HeroEquipTipParam& param);
