// Paints parts of a hero: its stars, its skills, its model on a formation grid and the bar above that. Whole heads and
// cards stand in game/icons/hero_icons.h.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "host/ref.h"

class Node;
struct HeroRecord;
struct HeroSkillEntry;

// ---- Stars ----

// The row "star_anim1" to "star_anim5" below a node. upStar: the model's `up_star`; unless it is 1, the places of
// missing stars are hidden.
void UpdateHeroStars(const Ref<Node>& parent, int upStar, int star, bool isGrey = false);
void UpdateHeroStarAnim(const Ref<Node>& starNode, int upStar, int star, int position, bool isGrey = false);

// ---- Skills ----

// Skill 0 hides the icon.
void UpdateSkillIcon(const Ref<Node>& skillNode, std::int64_t skillId, bool isUnlock,
                     std::optional<int> skillLevel = {}, bool isNew = false, bool isAwakeSkill = false);
void UpdateSkillIcon(const Ref<Node>& skillNode, const HeroSkillEntry& skill);
// The icon of a skill, counted from 1: "skill_anim1" and so on, elsewhere the face of the button "skill".
Ref<Node> GetSkillIcon(const Ref<Node>& parent, int number);
// Paints the four icons in a node; those without a skill are hidden.
void UpdateSkillIcons(const Ref<Node>& parent, const std::vector<HeroSkillEntry>& skills);

// A skill before or after its hero grows, with a line on what that changes.
struct StarSkillPreview {
  std::int64_t skillId = 0;
  int skillLevel = 1;  // now
  bool isUnlock = false;
  int curStar = 0, unlockStar = 0;
  int curStage = 0;
  std::optional<int> nextSkillLevelStar, nextSkillLevelStage;  // where the level rises next; absent at the highest

  // Which of the four it is.
  bool isBeforeUpStar = false, isAfterUpStar = false;
  bool isBeforeUpStage = false, isAfterUpStage = false;
};

void UpdateStarSkillIcon(const Ref<Node>& skillNode, const StarSkillPreview& skill);

// ---- On formation grids ----

// direction: "rightTop" for the player's heroes, "leftBottom" for the opponent's.
void UpdateHeroModelIcon(const Ref<Node>& modelNode, const Ref<HeroRecord>& heroData, const std::string& direction);
void UpdateHeroHpBar(const Ref<Node>& barNode, std::int64_t heroModelId, const Ref<HeroRecord>& heroData,
                     const std::string& animName = "hero_hud");
