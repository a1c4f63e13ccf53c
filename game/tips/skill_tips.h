// The tip of a hero's skill, and the two small ones that open from it.
#pragma once

#include <cstdint>
#include <optional>

#include "host/ref.h"
#include "host/ui/geometry.h"

class ConfigRow;
class Node;
struct HeroRecord;
struct HeroSkillEntry;

struct HeroSkillTipParam {
  static constexpr int kWeaponSkill = 5;

  Ref<Node> parent;  // nothing opens without one

  // The skill, as GetHeroShowSkills lists it.
  std::int64_t skillId = 0;
  int skillIdx = 0;    // 1 to 3, or kWeaponSkill for one of the exclusive weapon
  int skillLevel = 1;  // with what the weapon adds
  bool isUnlock = false, isAwakeSkill = false;
  int unlockLevel = 0, unlockStar = 0;

  // Its hero, as shown.
  int heroQuality = 0, heroLevel = 1, heroStage = 0, heroStar = 0;
  Ref<ConfigRow> heroConfig;
  Ref<HeroRecord> heroData;  // empty for a hero that the player looks at
  std::int64_t modelId = 0;
  int weaponLvl = 0;

  Point offsetPos;
  std::optional<Point> bgAnchorPoint;
};

void ShowHeroSkillTips(const HeroSkillTipParam& param);
// The parameters for a listed skill; parent, hero and place are still to be filled in.
HeroSkillTipParam GetHeroSkillTipParam(const HeroSkillEntry& skill);

// How often the skill can be used in a battle.
struct HeroSkillReleaseTipParam {
  Ref<Node> parent;
  Ref<ConfigRow> heroSkillCfg;  // of ct_hero_skill
  Point offsetPos;
  std::optional<Point> bgAnchorPoint;
};
void ShowHeroSkillReleaseTips(const HeroSkillReleaseTipParam& param);

// What the exclusive weapon adds to the skill's level.
struct HeroSkillWeaponTipParam {
  Ref<Node> parent;
  std::int64_t skillId = 0;
  int heroStar = 0;            // in spite of its name the hero level that brought the skill's own level
  int skillLevel = 1;          // the skill's own
  int weaponUpSkillLevel = 0;  // the weapon's part
  Point offsetPos;
  std::optional<Point> bgAnchorPoint;
};
void ShowHeroSkillReleaseTips2(const HeroSkillWeaponTipParam& param);
