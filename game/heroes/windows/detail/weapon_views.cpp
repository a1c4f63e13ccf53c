/*
 * Turns weapon level rows into lists and tips. The attribute list compares two levels line by
 * line, while the skill list takes its entries from the highest level and lights those that the
 * given level also has. The callbacks given to the lists hold copies of the prepared data, so they
 * don't depend on the caller's rows after the call.
 */
#include "game/heroes/windows/detail/weapon_views.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_weapon.h"
#include "game/icons/hero_parts.h"
#include "game/player/config_models.h"
#include "game/tips/skill_tips.h"
#include "host/config_table.h"

namespace {

// With the levels that it adds to the hero's first skill.
std::vector<AttrDisplayEntry> GetAttrs(const ConfigRow& level) {
  auto attrs =
      GetCommonAttrStr(level.Parsed("attribute_type", SplitAtBar), level.Parsed("attribute_value", SplitAtBar));
  if (const auto skillLevels = level.intValue("skill1_max_lv"); skillLevels > 0) {
    // Added last, so the ordinary attributes keep their positions and can be compared between
    // levels by index. A value of 2 reads "+2".
    attrs.push_back({.attrId = -1, .title = tr("loc_hero_weapon_active_skill"), .valueStr = "+" + ToText(skillLevels)});
  }
  return attrs;
}

}  // namespace

void ShowWeaponAttrs(const Ref<Node>& area, const std::string& file, const ConfigRow& level,
                     const Ref<ConfigRow>& next) {
  const auto attrs = GetAttrs(level);
  // Stays empty without a next level, so no line counts as raised.
  const auto nextAttrs = next ? GetAttrs(*next) : std::vector<AttrDisplayEntry>();
  const auto list = ShowList(
      area, {.count = [attrs] { return Count(attrs); },
             .file = file,
             .heights = {15},
             .show =
                 [attrs, nextAttrs](int index, const Ref<Node>& row) {
                   const std::string& value = attrs[index].valueStr;
                   // Lines are matched by position and compared as text, so both levels have to
                   // list their attributes in the same order. "120" against "150" shows the second
                   // value; equal texts leave it blank.
                   const bool isRaised = index < Count(nextAttrs) && nextAttrs[index].valueStr != value;
                   row->At("name_label")->setString(attrs[index].title);
                   row->At("number_label")->setString(value);
                   const Ref<Node> nextValue = row->Find("next_number_label");  // only in the tab
                   if (nextValue) nextValue->setString(isRaised ? nextAttrs[index].valueStr : "");
                 }});
  list->jumpToRow(0);
}

void ShowWeaponSkills(const Ref<Node>& area, const std::string& file, const ConfigRow& highest, const ConfigRow& level,
                      std::function<void(const Ref<Node>& icon, std::int64_t skillId, bool isLit)> click) {
  constexpr double kWidth = 50;
  const auto skills = GetHeroWeaponSkills(highest), lit = GetHeroWeaponSkills(level);
  // Looks for the skill's id, so the order of the two lists doesn't matter here.
  const auto isLit = [lit](std::int64_t skill) { return Holds(lit, skill); };
  ListParam param{
      .count = [skills] { return Count(skills); },
      .file = file,
      .heights = {kWidth},
      .show = [skills,
               isLit](int index, const Ref<Node>& icon) { UpdateSkillIcon(icon, skills[index], isLit(skills[index])); },
      .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT};
  // Calling an empty std::function throws, so the list gets a click handler only when the caller
  // gave one.
  if (click) {
    param.click = [skills, isLit, click = std::move(click)](int index, const Ref<Node>& button) {
      click(button, skills[index], isLit(skills[index]));
    };
  }
  const auto list = ShowList(area, std::move(param));
  // Centres the row: 4 skills take 200, so an area 300 wide starts them at 50. When they need more
  // room than there is, the start stays at 0.
  list->setPositionX(std::max(0.0, (area->getContentSize().width - kWidth * Count(skills)) / 2));
}

void ShowWeaponSkillTip(const Ref<Node>& icon, std::int64_t skillId, bool isUnlock, std::int64_t modelId,
                        const Ref<HeroRecord>& heroData) {
  // The caller decides whether the skill is unlocked. The level, star, stage and quality set here
  // are fixed at 1, whatever the hero has.
  ShowHeroSkillTips(
      {.parent = icon,
       .skillId = skillId,
       .skillIdx = HeroSkillTipParam::kWeaponSkill,
       .isUnlock = isUnlock,
       .unlockLevel = 1,
       .unlockStar = 1,
       .heroQuality = 1,
       .heroStage = 1,
       .heroStar = 1,
       .heroConfig = GetHeroCfgById(modelId),
       .heroData = heroData,
       .modelId = modelId});
}
