/*
 * Builds the tip that describes one hero skill, and the two small tips that its buttons open. The
 * main tip first splits the skill's level into the hero's own part and the weapon's, because the
 * upgrade line and the weapon tip need them apart. It then fills the labels and lays them out from
 * their measured heights. Its click handler keeps copies of what the small tips need, and all
 * three go through OpenSkillTip to be placed.
 */
#include "game/tips/skill_tips.h"

#include <algorithm>

#include "game/common/flip_x.h"
#include "game/common/localization.h"
#include "game/heroes/hero_attributes.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/tips/skill_desc.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

constexpr int kPassive = 0, kManual = 1, kAutomatic = 2;  // in ct_hero_skill

void OpenSkillTip(const Ref<Node>& tip, const Ref<Node>& parent, const Point& offsetPos,
                  const std::optional<Point>& anchorPoint) {
  const Ref<Node> background = tip->At("tips_bg");
  if (anchorPoint) background->setAnchorPoint(*anchorPoint);
  OpenTip(tip, {.parent = parent,
                .offsetPos = offsetPos,
                .background = background,
                .edges = {{TipEdge::Left}, {TipEdge::Right}, {TipEdge::Top}},
                .levels = 3});
}

std::string LevelName(int level, std::int64_t skillId) {
  return tr("loc_hero_skill_lvl_name", {level, Local::GetCommanderSkillName(skillId)});
}

std::string GetName(const HeroSkillTipParam& param) {
  if (param.isAwakeSkill) return tr("loc_hero_waken_skill");
  if (param.skillIdx == HeroSkillTipParam::kWeaponSkill) return Local::GetCommanderSkillName(param.skillId);
  return LevelName(param.skillLevel, param.skillId);
}

// Where a skill's level next rises as its hero grows: the first step, from the current one on, whose row of the table
// has more than the current level. Empty when there is none.
std::optional<int> FindNextLevel(const char* table, const char* column, int quality, int step, int ownLevel) {
  // The first step without a row ends the search, so a gap in the table's steps would hide later
  // rises. With own level 3 at step 10, and rows 10, 11 and 12 holding 3, 3 and 4, the answer is
  // 12.
  for (;; ++step) {
    const auto row = TD.getTable(table).row(quality, step);
    if (!row) return {};
    if (row->intValue(column) > ownLevel) return step;
  }
}

struct Growth {
  const char *table, *column, *text;
  int now;
};

// Skill 2 grows with the hero's stage, skill 3 with its stars, and other indices fall to the
// hero's level. `now` must count in the steps of the table beside it, as FindNextLevel starts
// there.
Growth GetGrowth(const HeroSkillTipParam& param) {
  switch (param.skillIdx) {
    case 2: return {"ct_hero_stage", "skill2_level", "loc_hero_skill_upgrade_by_stage", param.heroStage};
    case 3: return {"ct_hero_star", "skill3_level", "loc_hero_skill_upgrade_by_star", param.heroStar};
    default: return {"ct_hero_level", "skill1_level", "loc_hero_skill_upgrade_by_level", param.heroLevel};
  }
}

// Without what the exclusive weapon adds. The awakening skill has no levels: what counts is the first skill's.
int GetOwnLevel(const HeroSkillTipParam& param, int weaponUp) {
  // A shown level of 6 with 2 from the weapon gives 4. The awakening branch ignores skillLevel and
  // never goes below 1, even without a row.
  if (!param.isAwakeSkill) return param.skillLevel - weaponUp;
  const auto row = TD.getTable("ct_hero_level").row(param.heroQuality, param.heroLevel);
  return row ? std::max(1, row->int32Value("skill1_level")) : 1;
}

// What unlocks the skill, or its next level. Empty when nothing does.
std::string GetUpgradeText(const HeroSkillTipParam& param, int ownLevel, int weaponUp) {
  const std::int64_t skill = param.skillId;
  if (!param.isUnlock) {
    if (param.isAwakeSkill) return tr("loc_hero_skill_unlock_by_awaken");
    if (param.skillIdx == HeroSkillTipParam::kWeaponSkill) {
      const int level = GetHeroWeaponUnlockSkill(skill, param.modelId);
      return level > 0 ? tr("loc_loc_hero_weapon_skill_unlock", {level}) + Local::GetCommanderSkillName(skill) : "";
    }
    const std::string needed =
        param.skillIdx == 1 ? tr("loc_hero_skill_unlock_level", {param.unlockLevel})
                            : tr("loc_hero_skill_unlock_by_star", {param.unlockStar});
    return needed + LevelName(1, skill);
  }
  // Has to come before GetGrowth, whose default would look these skills up in the level table as
  // if they were skill 1.
  if (param.isAwakeSkill || param.skillIdx == HeroSkillTipParam::kWeaponSkill) return tr("loc_hero_skill_level_max");
  const Growth growth = GetGrowth(param);
  const auto next = FindNextLevel(growth.table, growth.column, param.heroQuality, growth.now, ownLevel);
  if (!next) return tr("loc_hero_skill_level_max");
  // The table counts own levels, while the first skill is named with the weapon's part added: own
  // level 4 and 2 from the weapon make the next one level 7.
  return tr(growth.text, {*next}) + LevelName(ownLevel + 1 + (param.skillIdx == 1 ? weaponUp : 0), skill);
}

std::string GetDescription(const HeroSkillTipParam& param) {
  if (!param.isAwakeSkill) {
    return GetHeroSkillDescText(
        "loc_hero_skill_desc_" + ToText(param.skillId), param.heroConfig, param.heroData, param.skillIdx);
  }
  // The text's key comes from the entry under 1 of kAwakeSkill, not from the skill's id. A hero
  // without that entry gets an empty description, and at(1) is only reached once the key is known
  // to exist.
  const auto& awakenings = GetHeroAwakeCfg(param.heroConfig);
  const auto ofSkill = awakenings.find(kAwakeSkill);
  if (ofSkill == awakenings.end() || !ofSkill->second.contains(1)) return "";
  return GetHeroSkillDescText(
      ofSkill->second.at(1)->strValue("desc"), param.heroConfig, param.heroData, param.skillIdx);
}

// The hero level at which the skill reached its current own level.
int FindLevelOfSkill(int quality, int heroLevel) {
  // Goes upwards from level 1, so the first row with the same skill level is where it was reached:
  // if levels 5 to 8 all give 2, a hero at 8 yields 5. With no row for the hero, or no earlier
  // match, its present level is the answer.
  const auto& table = TD.getTable("ct_hero_level");
  const auto now = table.row(quality, heroLevel);
  for (int level = 1; now && level < heroLevel; ++level) {
    const auto row = table.row(quality, level);
    if (row && row->intValue("skill1_level") == now->intValue("skill1_level")) return level;
  }
  return heroLevel;
}

// "info_node" moves with the line about the kind, and may hold what belongs to that.
Ref<Node> GetKindPart(Node& tip, const std::string& name) {
  const Ref<Node> inside = tip.Find("info_node/" + name);
  return inside ? inside : tip.At(name);
}

// Sets the background's height to fit its texts, and places them below each other.
void Arrange(const Ref<Node>& tip) {
  const Ref<Node> name = tip->At("name_label"), kind = tip->At("info_label"), desc = tip->At("desc_label"),
                  upgrade = tip->At("upgrade_label"), background = tip->At("tips_bg");
  const auto height = [](const Ref<Node>& node) { return node->getContentSize().height; };
  // Heights of 20, 14, 40 and 12 for name, kind, description and upgrade give 20 + 14 + 10 + 40 +
  // 12 + 40 = 136. The y values below are then 126 for the name, 101 for the kind, 82 for the
  // line, 77 for the description and 27 for the upgrade. This sum and those steps have to change
  // together.
  const double top = height(name) + height(kind) + 10 + height(desc) + height(upgrade) + 40;
  background->setContentSize({background->getContentSize().width, top});
  const auto place = [&](const Ref<Node>& part, double y) { PlaceOnTip(part, background, {}, y); };
  double y = top - 10;
  place(tip->At("view_anim"), top - 16);
  // From here y runs downwards and is changed inside the arguments, so each call builds on the
  // ones before it.
  place(name, y);
  place(kind, y -= height(name) + 5);
  place(tip->At("info_node"), y);
  place(tip->At("line_image"), y -= height(kind) + 5);
  place(desc, y -= 5);
  place(upgrade, y - height(desc) - 10);
}

}  // namespace

void ShowHeroSkillTips(const HeroSkillTipParam& param) {
  const auto skill = TD.getTable("ct_hero_skill").row(param.skillId);
  if (!param.parent || !skill) return;
  const int weaponUp = GetHeroWeaponUpSkill(param.skillId, param.modelId, param.weaponLvl);
  const int ownLevel = GetOwnLevel(param, weaponUp);
  const auto type = skill->intValue("type");
  const bool isPassive = type == kPassive || param.isAwakeSkill;

  const Ref<Node> tip = Node::createNodeFromFile("tips_skill_hero.ani");
  // The weapon's skin wins over the other two: a passive skill raised by the weapon is drawn as
  // "active_plus" too.
  tip->setSkin(weaponUp > 0 ? "active_plus" : isPassive ? "passive" : "active");
  const Ref<Node> desc = tip->At("desc_label");
  const Ref<Node> release = GetKindPart(*tip, "release_label");
  for (const Ref<Node>& label : {tip->At("name_label"), tip->At("info_label"), tip->At("upgrade_label"), release}) {
    LabelFliptHAlignmentAdaptation(label, {}, true);
  }
  desc->SetRightToLeft(Is_FlipX);
  LabelFlipXAdaptation(desc, {}, true);

  tip->At("name_label")->setString(GetName(param));
  tip->At("info_label")->setString(tr(isPassive ? "loc_hero_skill_passive" : "loc_hero_skill_active"));
  if (!isPassive && (type == kManual || type == kAutomatic)) {
    release->setString(tr(type == kManual ? "loc_hero_skill_manual" : "loc_hero_skill_auto"));
  }
  desc->setString(GetDescription(param));
  tip->At("upgrade_label")->setString(GetUpgradeText(param, ownLevel, weaponUp));
  // Comes after all the texts, as Arrange measures the labels.
  Arrange(tip);

  HeroSkillWeaponTipParam weaponTip{
      .skillId = param.skillId,
      .skillLevel = param.isUnlock ? ownLevel : 1,
      .weaponUpSkillLevel = weaponUp,
      .offsetPos = {11, 15}};
  // Holds the tip by plain pointer, since a Ref inside the tip's own handler would keep the tip
  // alive. `param` may be gone by the time of a click, so the values needed from it are copied.
  tip->OnClick([tip = tip.get(), skill, weaponTip, quality = param.heroQuality,
                level = param.heroLevel](const Ref<Node>& button) {
    if (button->buttonType() == "info") {
      ShowHeroSkillReleaseTips(
          {.parent = GetKindPart(*tip, "info_anim"), .heroSkillCfg = skill, .offsetPos = {11, -11}});
    } else if (button->buttonType() == "view") {
      // A copy, because captures are const in a lambda that isn't mutable. weaponTip itself stays
      // without parent and heroStar.
      HeroSkillWeaponTipParam opened = weaponTip;
      opened.parent = tip->At("view_anim");
      opened.heroStar = FindLevelOfSkill(quality, level);
      ShowHeroSkillReleaseTips2(opened);
    }
  });
  OpenSkillTip(tip, param.parent, param.offsetPos, param.bgAnchorPoint);
}

HeroSkillTipParam GetHeroSkillTipParam(const HeroSkillEntry& skill) {
  return {.skillId = skill.skillId,
          .skillIdx = skill.skillIdx,
          .skillLevel = skill.skillLevel,
          .isUnlock = skill.isUnlock,
          .isAwakeSkill = skill.isAwakeSkill,
          .unlockLevel = skill.unlockLevel.value_or(0),
          .unlockStar = skill.unlockStar.value_or(0)};
}

void ShowHeroSkillReleaseTips(const HeroSkillReleaseTipParam& param) {
  if (!param.parent || !param.heroSkillCfg) return;
  constexpr int kUnlimited = -1;
  const Ref<Node> tip = Node::createNodeFromFile("tips_skill_desc_info_hero.ani");
  const auto times = param.heroSkillCfg->intValue("times");
  // A `times` of -1 picks the text without a number, while 3 is put into the other text as 3. The
  // second pair has the unlimited text whatever `times` holds.
  const std::pair<const char*, std::string> lines[] = {
      {"name_label1", tr("loc_hero_skill_limited_battle")},
      {"desc_label1",
       times == kUnlimited ? tr("loc_hero_skill_limited_none") : tr("loc_hero_skill_limited_once", {times})},
      {"name_label2", tr("loc_hero_skill_limited_jjc")},
      {"desc_label2", tr("loc_hero_skill_limited_none")}};
  for (const auto& [label, text] : lines) {
    LabelFliptHAlignmentAdaptation(tip->At(label), {}, true);
    tip->At(label)->setString(text);
  }
  OpenSkillTip(tip, param.parent, param.offsetPos, param.bgAnchorPoint);
}

void ShowHeroSkillReleaseTips2(const HeroSkillWeaponTipParam& param) {
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_skill_lv_view_desc_hero.ani");
  // An own level of 4 and a weapon part of 2 make 6, which goes into the title and the second
  // text; the first text gets the hero level and the 4.
  const int level = param.skillLevel + param.weaponUpSkillLevel;
  const std::pair<const char*, std::string> lines[] = {
      {"name_label1", LevelName(level, param.skillId)},
      {"desc_label1", tr("loc_loc_hero_weapon_skill_tips1", {param.heroStar, param.skillLevel})},
      {"desc_label2", tr("loc_loc_hero_weapon_skill_tips2", {level})}};
  for (const auto& [label, text] : lines) {
    LabelFliptHAlignmentAdaptation(tip->At(label), {}, true);
    tip->At(label)->setString(text);
  }
  OpenSkillTip(tip, param.parent, param.offsetPos, param.bgAnchorPoint);
}
