/*
 * Works out a hero's numbers for a skill and turns the translated snippet into the finished
 * description. GetHeroSkillDescParam first settles the hero's growth, from the record or from the
 * limits in the config, then derives the skill's level from it and reads that level's row.
 * GetHeroSkillDescText passes the result to the script and reports a failure.
 */
#include "game/tips/skill_desc.h"

#include <algorithm>

#include "game/common/crash_report.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/tips/skill_desc_script.h"
#include "host/config_table.h"

namespace {

// Adds the weapon level to the growth, as it can raise the level of skill 1.
struct HeroState : HeroGrowth {
  int weaponLvl = 0;
};

HeroState GetState(const ConfigRow& hero, const Ref<HeroRecord>& record) {
  if (record) return {record->GetGrowth(), record->weaponLvl};
  // Without a record, level and stage are the highest for the quality, and the weapon level is the
  // number of its config rows. The star is the highest only if up_star is 1; otherwise it stays at
  // init_star.
  const int quality = hero.int32Value("quality");
  return {{.level = GetHeroLimitLevel(quality),
           .star = hero.intValue("up_star") == 1 ? GetHeroMaxStar() : hero.int32Value("init_star"),
           .stage = GetHeroMaxStage(quality)},
          static_cast<int>(GetHeroWeaponCfg(hero.intValue("hero_id")).size())};
}

// The level that a table gives the skill for a quality and a step of the hero's growth.
int ReadLevel(const char* table, const ConfigRow& hero, int step, const char* column) {
  const auto row = TD.getTable(table).row(hero.intValue("quality"), step);
  return row ? row->int32Value(column) : 0;
}

// Each of the skills 1 to 3 grows with its own step: level, stage or star. A locked skill, or
// another index such as 5, counts as level 1.
int GetSkillLevel(const ConfigRow& hero, const HeroState& state, int skillIdx, std::int64_t skillId) {
  int level = 1;
  if (skillIdx == 1 && state.level >= hero.intValue("skill1_unlock_level")) {
    // The weapon's extra levels are added to the table's: 4 from the table and 1 from the weapon
    // make 5.
    level = ReadLevel("ct_hero_level", hero, state.level, "skill1_level") +
            GetHeroWeaponUpSkill(skillId, hero.intValue("hero_id"), state.weaponLvl);
  } else if (skillIdx == 2 && state.star >= hero.intValue("skill2_unlock_star")) {
    // Unlocking depends on the star, but the level comes from the stage.
    level = ReadLevel("ct_hero_stage", hero, state.stage, "skill2_level");
  } else if (skillIdx == 3 && state.star >= hero.intValue("skill3_unlock_star")) {
    level = ReadLevel("ct_hero_star", hero, state.star, "skill3_level");
  }
  // ReadLevel returns 0 when a row is missing, and this lifts it to the lowest level.
  return std::max(level, 1);
}

// Splits at "|", so "10|20" gives two entries. An empty text gives an empty list instead of one
// entry without a number.
std::vector<std::optional<double>> ReadNumbers(const std::string& text) {
  std::vector<std::optional<double>> numbers;
  if (text.empty()) return numbers;
  for (const std::string& part : split(text, "|")) numbers.push_back(ToNumber(part));
  return numbers;
}

std::vector<std::optional<SkillDescBuff>> ReadBuffs(const std::string& ids) {
  std::vector<std::optional<SkillDescBuff>> buffs;
  for (const auto& id : ReadNumbers(ids)) {
    const auto row = id ? TD.getTable("ct_new_buff").row(static_cast<std::int64_t>(*id)) : Ref<ConfigRow>();
    // The entry is added even when the ID is no number or has no row, so that later buffs keep
    // their positions for the snippet.
    auto& buff = buffs.emplace_back();
    if (row) buff = SkillDescBuff{row->doubleValue("duration"), ReadNumbers(row->strValue("value"))};
  }
  return buffs;
}

}  // namespace

SkillDescParam GetHeroSkillDescParam(const Ref<ConfigRow>& heroConfig, const Ref<HeroRecord>& heroData, int skillIdx) {
  const ConfigRow& hero = *heroConfig;
  const HeroState state = GetState(hero, heroData);
  SkillDescParam param;
  // Health and attack don't depend on the skill's row, so they are set before the lookup that may
  // end the function early.
  param.hp = GetHeroTotalHpValue(heroConfig, state, heroData);
  param.atk = GetHeroTotalAttackValue(heroConfig, state, heroData);

  const std::int64_t skillId = hero.intValue("skill" + ToText(skillIdx) + "_id");
  const auto row = TD.getTable("ct_hero_skill_level").row(skillId, GetSkillLevel(hero, state, skillIdx, skillId));
  // The other fields keep their defaults, and the optional ones stay absent.
  if (!row) return param;
  param.skill_count = row->int32Value("skill_count");
  param.skill_time = row->doubleValue("skill_time");
  param.skill_damage_para = row->intValue("skill_damage_para");
  param.skill_para1 = row->doubleValue("skill_para1");
  param.skill_para2 = row->doubleValue("skill_para2");
  param.skill_para3 = row->doubleValue("skill_para3");
  param.hp_addition = row->doubleValue("hp_addition");
  param.atk_addition = row->doubleValue("atk_addition");
  param.cd = hero.doubleValue("cd");
  param.hp_origin = hero.intValue("hp");
  param.atk_origin = hero.intValue("atk");
  param.energy = hero.intValue("energy");
  param.energy_recovery = hero.intValue("energy_recovery");
  param.debuff = ReadBuffs(row->strValue("buff"));
  param.buff = ReadBuffs(row->strValue("teammatebuff"));
  return param;
}

std::string GetHeroSkillDescText(const std::string& descKey, const Ref<ConfigRow>& heroConfig,
                                 const Ref<HeroRecord>& heroData, int skillIdx) {
  // The translation is itself the snippet to run, so it can differ between languages; that is why
  // the report below names the language too.
  const auto text = ExcuteHeroSkillDescScript(tr(descKey), GetHeroSkillDescParam(heroConfig, heroData, skillIdx));
  if (!text) SendKeyToCrashReporter("heroSkillDescError", descKey + " " + GetLanguageCode());
  return text.value_or("");
}
