/*
 * Explains a hero's combat attributes at two depths. The first tip has five rows with the hero's
 * own value and, for hit points and damage, the bonus; a tap on one of these two opens the second
 * tip, a tap on the others a plain description. The second tip is a list of AttrTipRow: a title,
 * the hero's own total with its parts, then the total of the bonuses with theirs. The list is
 * complete before any node is made, because its length decides the background's height. Both tips
 * work from the same HeroAttrTipParam.
 */
#include "game/tips/hero_attr_tips.h"

#include <cmath>
#include <tuple>

#include "game/activity/data_activity.h"
#include "game/building/data_attribute_buff.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/player/func_unlock.h"
#include "game/tips/simple_tips.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/ui/node.h"

namespace {

// Used both for the background's growth and for the step from row to row, which have to agree.
constexpr double kRowHeight = 18;

void OpenAttrTip(const Ref<Node>& tip, const HeroAttrTipParam& param, int levels) {
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = tip->At("tips_bg"),
                .edges = {{TipEdge::Left, TipWhen::Always}, {TipEdge::Bottom, TipWhen::Always}},
                .levels = levels});
}

HeroGrowth GetGrowth(const HeroAttrTipParam& param) {
  return {.level = param.level, .star = param.star, .stage = param.stage};
}

// Rounded down, like the sum that it is part of.
AttrTipRow Extra(const char* title, double value) { return {"add", "green", tr(title), ToCount(std::floor(value))}; }

// ---- What is added to the hero's own value ----

void AddHpRows(std::vector<AttrTipRow>& rows, const HeroAttrTipParam& param) {
  // std::tie makes these names references into param, so nothing is copied and they last as long
  // as param does.
  const auto& [hero, record, weaponLvl] = std::tie(param.heroConfig, param.heroData, param.weaponLvl);
  const HeroGrowth growth = GetGrowth(param);
  const HeroStat hp = GetHeroHpValue(hero, growth, record, weaponLvl);
  const auto own = PrepareHeroAttrTips(hero, hp);
  rows.insert(rows.end(), own.begin(), own.end());
  const double extra = GetHeroExtraHpValue(hp.value, hero, growth, weaponLvl);
  rows.push_back({"name", "green", tr("loc_hero_add_attribute"), ToCount(extra)});

  const double skins = GetCitySkinAddHpPro();
  // Rounded down before the test below, so a bonus of 0.6 counts as 0 and gets no row.
  const double vip = std::floor(GetVipBuffValue(hp.value, ENUM_BUFFER_TYPE::BUFFER_TYPE_MAX_Hp_Up, GetVipLevel()));
  const double skill = GetHeroSkillAddHp(hp.value, hero, growth);
  const double weapon = GetHeroWeaponSkillAdd(hp.value, hero->intValue("hero_id"), weaponLvl, "hp");
  // The skins' bonus is a percentage: with 1255 hit points and 10 percent the part is 125.5, shown
  // as 125.
  if (skins > 0) rows.push_back(Extra("loc_player_skin", hp.value * skins / 100));
  if (vip > 0) rows.push_back(Extra("loc_vip", vip));
  if (skill > 0) rows.push_back(Extra("loc_hero_skill", skill));
  if (weapon > 0) rows.push_back(Extra("loc_loc_hero_weapon_skill_bonus", weapon));
}

// The bonuses apply to the attack; the rows show them as damage per second.
void AddAtkRows(std::vector<AttrTipRow>& rows, const HeroAttrTipParam& param) {
  const auto& [hero, record, weaponLvl] = std::tie(param.heroConfig, param.heroData, param.weaponLvl);
  const HeroGrowth growth = GetGrowth(param);
  const auto own = PrepareHeroAttrTips(hero, GetHeroSecondAtkValue(hero, growth, record, weaponLvl));
  rows.insert(rows.end(), own.begin(), own.end());
  // The rows above hold damage per second, but the bonuses are worked out from the plain attack.
  // That is why the parts below are tested as attack and converted by AtkChangeToSecondAtk just
  // before they are shown.
  const double attack = GetHeroBaseAttack(hero, growth, record, weaponLvl).value;
  const HeroExtraAttack extra = GetHeroExtraSecondAtkValue(attack, hero, growth, weaponLvl);
  rows.push_back({"name", "green", tr("loc_hero_add_attribute"), ToCount(extra.value)});

  // Comes from the same call as the total above and is shown without the conversion that the parts
  // below get.
  if (GetHeroSkinAddAtkPro() > 0) rows.push_back(Extra("loc_player_skin", extra.skinPart));
  const std::pair<const char*, double> parts[] = {
      {"loc_vip", GetVipBuffValue(attack, ENUM_BUFFER_TYPE::BUFFER_TYPE_Attack_Up, GetVipLevel())},
      {"loc_hero_skill", GetHeroSkillAddAtk(attack, hero, growth)},
      {"loc_loc_hero_weapon_skill_bonus", GetHeroWeaponSkillAdd(attack, hero->intValue("hero_id"), weaponLvl, "atk")}};
  for (const auto& [title, part] : parts) {
    if (part > 0) rows.push_back(Extra(title, AtkChangeToSecondAtk(hero, part)));
  }
}

// The animation's name also decides which labels are filled: "add" has a pair of its own, while
// "name" and the title differ in the text label but share number_label.
void ShowRow(const Ref<Node>& node, const AttrTipRow& row) {
  const bool isPart = row.animName == "add";
  node->At(isPart ? "add_name" : row.animName == "name" ? "name_label" : "title_label")->setString(row.title);
  // The title row has no value and leaves the number as the layout has it.
  if (row.value) node->At(isPart ? "add_number" : "number_label")->setString(ToText(*row.value));
  node->setSkin(row.skinName);
  node->playAnimation(row.animName);
}

}  // namespace

void ShowHeroAttrDetailTips(const HeroAttrTipParam& param) {
  if (!param.parent || !param.heroConfig) return;
  const auto& [hero, record, weaponLvl] = std::tie(param.heroConfig, param.heroData, param.weaponLvl);
  const HeroGrowth growth = GetGrowth(param);
  const double hp = RoundDown(GetHeroHpValue(hero, growth, record, weaponLvl).value);
  const double attack = GetHeroBaseAttack(hero, growth, record, weaponLvl).value;
  const struct {
    const char* name;
    std::string value;
    std::optional<double> extra;
  } rows[] = {{"loc_hero_hp", ToText(hp), GetHeroExtraHpValue(hp, hero, growth, weaponLvl)},
              {"loc_hero_dps", ToText(ToCount(GetHeroSecondAtkValue(hero, growth, record, weaponLvl).value)),
               GetHeroExtraSecondAtkValue(attack, hero, growth, weaponLvl).value},
              {"loc_hero_speed", DataArmy.GetSpeedStr(hero->doubleValue("speed")), {}},
              {"loc_hero_range", DataArmy.GetGunRangeStr(hero->doubleValue("range_max")), {}},
              {"loc_hero_atk_cd", ToText(hero->doubleValue("true_cd")), {}}};

  const Ref<Node> tip = Node::createNodeFromFile("tips_attribute_specifics_hero.ani");
  tip->At("attribute_label")->setString(tr("loc_hero_attribute_info"));
  int position = 0;
  for (const auto& [name, value, extra] : rows) {
    const Ref<Node> row = tip->At("attr" + ToText(++position));
    row->At("name_label")->setString(tr(name));
    // The test is for a bonus being there, not for its size: 1200 with a bonus of 300 ends in
    // "+300" and a bonus of 0 in "+0", while speed, range and cooldown have none and get no plus
    // sign.
    row->At("addition_label")->setString(value + "{C=#83f735}" + (extra ? "+" + ToText(ToCount(*extra)) : ""));
  }

  HeroAttrTipParam kept = param;
  kept.parent = {};  // the tapped node may go before the tip
  kept.offsetPos = {-77, 10};
  // The closure is kept by the tip itself, so it takes a plain pointer; an owning Ref would make
  // the tip hold itself.
  tip->OnClick([tip = tip.get(), kept](const Ref<Node>& button) {
    constexpr const char* kTexts[] = {"loc_hero_speed_tips", "loc_hero_range_tips", "loc_hero_atk_cd_tips"};
    const int row = GetButtonNumber(*button);
    // The number is used for a node's name and for an index, so anything outside the five rows
    // stops here.
    if (button->buttonType() != "shuxing" || row < 1 || row > 5) return;
    HeroAttrTipParam opened = kept;
    opened.parent = tip->At("attr" + ToText(row));
    opened.attrName = row == 1 ? "hp" : "atk";
    // Rows 1 and 2 must leave before kTexts is read: row 3 is its index 0 and row 5 its index 2.
    if (row <= 2) return ShowHeroAttrTips(opened);
    ShowDescTips({.parent = opened.parent,
                  .desc = tr(kTexts[row - 3]),
                  .bgWidth = 208,
                  .offsetPos = opened.offsetPos,
                  .bgAnchorPoint = Point{1, 1}});
  });
  OpenAttrTip(tip, param, 1);
}

void ShowHeroAttrTips(const HeroAttrTipParam& param) {
  if (!param.parent || !param.heroConfig) return;
  // Any other name than "hp" is treated as damage.
  const bool isHp = param.attrName == "hp";
  std::vector<AttrTipRow> rows{{"title", "white", tr(isHp ? "loc_hero_hp" : "loc_hero_dps"), {}}};
  if (isHp) {
    AddHpRows(rows, param);
  } else {
    AddAtkRows(rows, param);
  }

  const Ref<Node> tip = Node::createNodeFromFile("tips_attribute_source_hero.ani");
  const Ref<Node> background = tip->At("tips_bg");
  Size size = background->getContentSize();
  // The layout already has room for one row, so 12 rows add 11 times 18, or 198. The title is
  // always in the list, so the subtraction can't go below zero.
  size.height += static_cast<double>(rows.size() - 1) * kRowHeight;
  background->setContentSize(size);
  // Starts one step too high because the loop subtracts before it places. With 12 rows y starts at
  // 212, the title stands at 194 and the last row at -4, which is where the last row ends up for
  // any number of rows.
  double y = static_cast<double>(rows.size()) * kRowHeight - 4;
  for (const AttrTipRow& row : rows) {
    const Ref<Node> node = Node::createNodeFromFile("tips_attribute_source_hero_row.ani");
    ShowRow(node, row);
    tip->At("slider")->addChild(node);
    node->setPositionY(y -= kRowHeight);
  }
  OpenAttrTip(tip, param, 2);
}

// The total comes first and its parts follow. Level, star, stage and weapon are listed even at 0.
// Awakening, skin and equipment depend on whether the hero or the player has that feature, not on
// the amount, and the collection appears only above 0. The order of the table is the order on the
// screen.
std::vector<AttrTipRow> PrepareHeroAttrTips(const Ref<ConfigRow>& heroConfig, const HeroStat& valueList) {
  const struct {
    const char* title;
    double value;
    bool isShown;
  } parts[] = {
      {"loc_level", valueList.level, true},
      {"loc_collection_addition_star", valueList.star, true},
      {"loc_collection_addition_stage", valueList.stage, true},
      {"loc_hero_waken", valueList.awake, heroConfig->intValue("is_awake") == 1},
      {"loc_hero_skin", valueList.skin, IsHeroHaveSKin(heroConfig->intValue("hero_id"))},
      {"loc_function_name_hero_equipment", valueList.equip, IsFuncOpen(FUNC_UNLOCK_TYPE::heroEquip)},
      {"loc_hero_collection", valueList.book, valueList.book > 0},
      {"loc_hero_weapon", valueList.weapon, true}};
  std::vector<AttrTipRow> rows{{"name", "white", tr("loc_hero_base_attribute"), ToCount(valueList.value)}};
  for (const auto& [title, value, isShown] : parts) {
    if (isShown) rows.push_back({"add", "white", tr(title), ToCount(value)});
  }
  return rows;
}
