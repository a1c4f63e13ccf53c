/*
 * Works out which skills a growth step affects and at what level, and draws them, their tips and
 * the hero's card. The level functions read the tables for a stage or star, GetGrownSkill turns
 * such a level into a preview, and a list of these previews goes to ShowGrownSkills.
 * ShowGrownSkillTip needs the same list again, because it finds a skill by its place there.
 */
#include "game/heroes/windows/growth/growth_views.h"

#include <algorithm>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "game/tips/skill_tips.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Rows are found by the hero's quality and the step together, so heroes of different quality can
// have different skill levels at the same stage or star.
int GetSkillLevel(const ConfigRow& hero, const char* table, const char* column, int step) {
  const auto row = TD.getTable(table).row(hero.intValue("quality"), step);
  return row ? row->int32Value(column) : 0;
}

constexpr char kIcons[] = "skill_star_anim", kButton[] = "jineng";

// By its number, from 1.
Ref<Node> GetIcon(const Ref<Node>& root, int number) {
  // "skill_star_anim/skill1" for number 1. The inner brackets join the text first, since two plain
  // character arrays can't be added. Where that part is absent, the face of the button with the
  // same number is used.
  const Ref<Node> icon = FindPart(root, kIcons + ("/skill" + ToText(number)));
  return icon ? icon : FaceAt(root, kButton, number);
}

}  // namespace

int GetStageSkillLevel(const ConfigRow& hero, int stage) {
  return GetSkillLevel(hero, "ct_hero_stage", "skill2_level", stage);
}
int GetStarSkillLevel(const ConfigRow& hero, int star) {
  return GetSkillLevel(hero, "ct_hero_star", "skill3_level", star);
}

// The index picks the columns: 3 reads "skill3_id" and "skill3_unlock_star". A level of 0, which
// stands for a missing row, is raised to 1, and a star equal to the unlock star already counts as
// unlocked.
std::optional<GrownSkill> GetGrownSkill(const ConfigRow& hero, int skillIdx, int star, int level) {
  const std::string name = "skill" + ToText(skillIdx);
  const std::int64_t skillId = hero.intValue(name + "_id");
  const int unlockStar = hero.int32Value(name + "_unlock_star");
  if (skillId <= 0) return {};
  return GrownSkill{
      skillIdx,
      {.skillId = skillId,
       .skillLevel = std::max(1, level),
       .isUnlock = star >= unlockStar,
       .curStar = star,
       .unlockStar = unlockStar}};
}

// Icons are numbered by place in the list, not by skillIdx: if a hero has just the third skill, it
// appears in icon 1 with the look "skin1".
void ShowGrownSkills(const Ref<Node>& root, const std::vector<GrownSkill>& skills) {
  const Ref<Node> named = FindPart(root, kIcons), icons = named ? named : GroupAt(root, kButton);
  icons->setVisible(!skills.empty());
  if (skills.empty()) return;
  icons->setSkin("skin" + ToText(skills.size()));
  int number = 0;
  for (const GrownSkill& skill : skills) UpdateStarSkillIcon(GetIcon(root, ++number), skill.preview);
}

// The number has to come from the icons as ShowGrownSkills laid them out. A number outside the
// list is ignored. The skill's level and lock come from the list, but the hero's level, stage and
// star come from his record, so the two can differ when the list describes another star.
void ShowGrownSkillTip(const Ref<Node>& root, const std::vector<GrownSkill>& skills, int number,
                       const Ref<HeroRecord>& hero) {
  if (number < 1 || number > static_cast<int>(skills.size())) return;
  const auto& [skillIdx, skill] = skills[number - 1];
  const auto model = GetHeroCfgById(hero->modelId);
  ShowHeroSkillTips(
      {.parent = GetIcon(root, number),
       .skillId = skill.skillId,
       .skillIdx = skillIdx,
       .skillLevel = skill.skillLevel,
       .isUnlock = skill.isUnlock,
       .unlockStar = skill.unlockStar,
       .heroQuality = model->int32Value("quality"),
       .heroLevel = hero->level,
       .heroStage = hero->stage,
       .heroStar = hero->star,
       .heroConfig = model,
       .heroData = hero,
       .offsetPos = {-25, -22}});
}

// A skill without a row gets an empty icon name, while its name and level are still shown.
void ShowSkillStep(const Ref<Node>& anim, std::int64_t skillId, const std::string& name, int level) {
  const auto row = TD.getTable("ct_hero_skill").row(skillId);
  CommanderTexPool.ShowFrame(anim->At("skill_icon"), row ? row->strValue("icon") : "");
  anim->At("name_label")->setString(name);
  anim->At("lv_label")->setString(tr("loc_hero_level", {level}));
}

// The card is drawn at the new stage by changing the description, not the hero's record. Going
// from 3 to 4 draws stage 4 and writes "+3", an arrow and "+4".
void ShowStageCard(const Ref<Node>& card, const HeroRecord& hero, const std::string& skin, int from, int to) {
  HeroIconParam icon = DescribeHero(hero, skin);
  icon.stage = to;
  ShowHeroCardIcon(card, icon);
  card->At("name_label")->setString("+" + ToText(from) + "{T=rich/arrow_left_yellow_13.png}{C=#83f735}+" + ToText(to));
}
