// The numbers of a hero from which the description of its skill is worked out, and the finished description.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;
struct HeroRecord;

struct SkillDescBuff {
  double buff_duration = 0;
  std::vector<std::optional<double>> buff_value;  // an entry that is no number keeps its place
};

// Snippets read it as `hero`, by these names.
struct SkillDescParam {
  std::int64_t hp = 0;
  double atk = 0;
  int skill_count = 1;
  double skill_time = 0;
  std::int64_t skill_damage_para = 0;
  double skill_para1 = 0, skill_para2 = 0, skill_para3 = 0;
  // Absent when the skill has no such level.
  std::optional<double> hp_addition, atk_addition, cd;
  std::optional<std::int64_t> hp_origin, atk_origin, energy, energy_recovery;
  std::vector<std::optional<SkillDescBuff>> debuff, buff;  // on the enemy, and on the hero's own side
};

// skillIdx: 1 to 3, or 5 for a skill of the exclusive weapon. Without a record the hero counts as fully grown.
SkillDescParam GetHeroSkillDescParam(const Ref<ConfigRow>& heroConfig, const Ref<HeroRecord>& heroData, int skillIdx);

// The description behind a translation key: "loc_hero_skill_desc_" and the skill's ID, or the `desc` of an awakening's
// row. Empty when the snippet fails; the crash reporter is told the key.
std::string GetHeroSkillDescText(const std::string& descKey, const Ref<ConfigRow>& heroConfig,
                                 const Ref<HeroRecord>& heroData, int skillIdx);
