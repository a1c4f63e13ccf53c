// What the windows about a hero's growth have in common: the skills that a step affects, and his card.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/icons/hero_parts.h"

class ConfigRow;

struct GrownSkill {
  int skillIdx = 0;  // 2 or 3
  StarSkillPreview preview;
};

// The second skill grows with the stage, the third with the stars. 0 without a row, though windows show at least 1.
int GetStageSkillLevel(const ConfigRow& hero, int stage);
int GetStarSkillLevel(const ConfigRow& hero, int star);
// Such a skill at a star of the hero; nothing when the model lacks it.
std::optional<GrownSkill> GetGrownSkill(const ConfigRow& hero, int skillIdx, int star, int level);

// Into the icons "skill1", "skill2" of "skill_star_anim", which has a look for each number of them and is hidden
// without any. Where a layout calls them otherwise, they are the faces of the buttons "jineng".
void ShowGrownSkills(const Ref<Node>& root, const std::vector<GrownSkill>& skills);
// Of the skill with that number, from 1.
void ShowGrownSkillTip(const Ref<Node>& root, const std::vector<GrownSkill>& skills, int number,
                       const Ref<HeroRecord>& hero);

// One side of "before" and "after": the picture, a name and a level.
void ShowSkillStep(const Ref<Node>& anim, std::int64_t skillId, const std::string& name, int level);

// The card of a hero who goes from one stage to another.
void ShowStageCard(const Ref<Node>& card, const HeroRecord& hero, const std::string& skin, int from, int to);
