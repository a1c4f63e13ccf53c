/*
 * Opens a hero's tip in one of two forms, the ordinary card or the equipment that the hero wore.
 * The hero's growth is settled once, in a HeroTipState, either from a record or from the model at
 * its highest, and the body, the head, the frame and the skill tips all read it from there. In the
 * equipment form a tap on a piece opens the hero's tip again at a new place and the piece's tip
 * next to it in a second window. The functions outside the namespace also serve other layouts that
 * use the same node names.
 */
#include "game/tips/hero_tips.h"

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/equip_icons.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/player/config_models.h"
#include "game/tips/equip_tips.h"
#include "game/tips/skill_tips.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

std::string GetValueText(double base, double extra) {
  return GlobleFunc.FormatThousand(base) + (extra > 0 ? "{C=#83F735}+" + GlobleFunc.FormatThousand(extra) : "");
}

// Both the icons and the taps take the list from here, so the position of an icon is also the
// position of its skill.
std::vector<HeroSkillEntry> GetSkills(const HeroTipState& hero) {
  return GetHeroShowSkills(hero.heroConfig, hero.growth, hero.heroData);
}

// A record wins, and star is then ignored. Without one, star replaces the highest star while level
// and stage stay at their highest.
HeroTipState GetState(const Ref<ConfigRow>& model, const Ref<HeroRecord>& record, std::optional<int> star) {
  if (record) return {model, record, record->GetGrowth(), record->weaponLvl};
  HeroTipState state = GetFullHeroTipState(model);
  if (star) state.growth.star = *star;
  return state;
}

// ---- The equipment form ----

Ref<HeroEquipRecord> GetEquip(const HeroTipParam& param, int slot) {
  // Slots count from 1, so slot 3 is equips[2]. The list may be shorter than the number of slots;
  // a slot beyond its end, an empty Ref and a record whose id is not above 0 all count as empty.
  const bool isThere = slot >= 1 && slot <= static_cast<int>(param.equips.size()) && param.equips[slot - 1];
  return isThere && param.equips[slot - 1]->id > 0 ? param.equips[slot - 1] : Ref<HeroEquipRecord>();
}

void ShowEquips(const Ref<Node>& tip, const HeroTipParam& param) {
  for (int slot = 1; slot <= kHeroEquipSlots; ++slot) {
    const Ref<Node> icon = tip->At("icon_anim" + ToText(slot));
    const auto equip = GetEquip(param, slot);
    // Set for empty slots too, before they are skipped.
    icon->setSkin(equip ? "ordinary" : "empty");
    if (!equip) continue;
    ExtendEquipData(equip);
    ShowEquipIcon3(icon, DescribeEquip(*equip));
  }
}

// Places the hero's tip and a piece's tip side by side in the middle of the screen.
void ShowEquipBeside(Node& tip, std::int64_t heroModelId, const Ref<HeroRecord>& hero, HeroTipParam param, int slot) {
  constexpr double kEquipWidth = 220, kEquipHeight = 300;
  const auto equip = GetEquip(param, slot);
  if (!equip) return;
  const Size screen = host::screen.size;
  const double heroWidth = tip.At("tips_head")->getContentSize().width;
  // The two tips are centred as one block. On a screen 1000 wide with a hero's tip of 300 the
  // margin is 240. With the hero on the left, its right edge is at 540 and the piece's at 760;
  // with the hero on the right, the piece's left edge is at 240 and the hero's right edge at 760.
  const double margin = (screen.width - heroWidth - kEquipWidth) / 2;
  const double equipX = param.isRight ? margin : screen.width - margin;
  const double heroX = param.isRight ? margin + kEquipWidth + heroWidth : screen.width - margin - kEquipWidth;
  param.worldPos = Point{heroX, tip.getPosition().y};
  param.windowId = FloatingWindowParam::kWindow;
  // Must come before the piece's tip, which takes the root of this window as its parent. The
  // anchor is empty because worldPos gives the place.
  ShowHeroTips({}, heroModelId, hero, {}, param);
  // On a screen 700 high the piece's top edge is at 500, which centres a tip of 300. The second
  // window keeps it from taking the hero's.
  ShowEquipTips(
      {.parent = WindowManager.GetCurrentWindowManager().GetWindowByID(FloatingWindowParam::kWindow)->root,
       .equipData = equip,
       .skinName = "chat",
       .anchorPoint = Point{param.isRight ? 0.0 : 1.0, 1},
       .worldPos = Point{equipX, (screen.height - kEquipHeight) / 2 + kEquipHeight},
       .windowId = kSecondFloatingWindow});
}

}  // namespace

// The model's quality sets the highest level and stage. A model that can't rise in stars keeps its
// first star. The record stays empty and the weapon's level 0.
HeroTipState GetFullHeroTipState(const Ref<ConfigRow>& heroConfig) {
  const int quality = heroConfig->int32Value("quality");
  const bool canRise = heroConfig->intValue("up_star") == 1;
  return {.heroConfig = heroConfig,
          .growth = {.level = GetHeroMaxLevel(quality),
                     .star = canRise ? GetHeroMaxStar() : heroConfig->int32Value("init_star"),
                     .stage = GetHeroMaxStage(quality)}};
}

void UpdateHeroTipBody(const Ref<Node>& tip, const HeroTipState& hero) {
  const auto& [model, record, growth, weaponLvl] = hero;
  tip->At("attribute_label")->setString(tr("loc_hero_attribute"));
  const double hp = GetHeroHpValue(model, growth).value;
  tip->At("attribute_addition1/desc_label")->setString(tr("loc_hero_hp"));
  tip->At("attribute_addition1/number_label")->setString(GetValueText(hp, GetHeroExtraHpValue(hp, model, growth)));
  // Not shown itself: the bonus is worked out from the plain attack, while both numbers on the
  // label are damage per second.
  const double attack = GetHeroBaseAttack(model, growth, {}, weaponLvl).value;
  tip->At("attribute_addition2/desc_label")->setString(tr("loc_hero_dps"));
  tip->At("attribute_addition2/number_label")
      ->setString(GetValueText(GetHeroSecondAtkValue(model, growth).value,
                               GetHeroExtraSecondAtkValue(attack, model, growth, weaponLvl).value));
  tip->At("skill_label")->setString(tr("loc_hero_skill"));
  UpdateSkillIcons(tip, GetSkills(hero));
  tip->At("skill_anim")->setSkin("label" + model->strValue("type"));
  tip->At("country_anim")->setSkin(GetNationName(model->int32Value("nation")));
}

void ShowHeroTipSkill(const Node& tip, const HeroTipState& hero, int skillPosition) {
  const auto skills = GetSkills(hero);
  const Ref<Node> icon = tip.getChildByName("skill_anim" + ToText(skillPosition));
  // Position 2 is skills[1]; a position past the hero's last skill, or without an icon in the
  // layout, opens nothing.
  if (!icon || skillPosition < 1 || skillPosition > static_cast<int>(skills.size())) return;
  HeroSkillTipParam param = GetHeroSkillTipParam(skills[skillPosition - 1]);
  param.parent = icon;
  param.heroQuality = hero.heroConfig->int32Value("quality");
  param.heroLevel = hero.growth.level;
  param.heroStage = hero.growth.stage;
  param.heroStar = hero.growth.star;
  param.heroConfig = hero.heroConfig;
  param.heroData = hero.heroData;
  param.modelId = hero.heroConfig->intValue("hero_id");
  param.weaponLvl = hero.weaponLvl;
  param.offsetPos = {18, 18};
  ShowHeroSkillTips(param);
}

void ShowHeroTips(const Ref<Node>& anchor, std::int64_t heroModelId, const Ref<HeroRecord>& heroData,
                  std::optional<int> star, const HeroTipParam& param) {
  const auto model = GetHeroCfgById(heroModelId);
  if (!model) return;
  // Without a record the equipment form is not available and the ordinary one opens instead.
  const bool isShowEquip = param.isShowEquip && heroData;
  const HeroTipState state = GetState(model, heroData, star);
  const Ref<Node> tip =
      Node::createNodeFromFile(isShowEquip ? "tips_commander_equip_battle_report_popup.ani" : "tips_hero.ani");
  if (isShowEquip) {
    ShowEquips(tip, param);
    // Type and nation are set here because this form skips UpdateHeroTipBody, which sets them for
    // the other.
    tip->At("skill_anim")->setSkin("label" + model->strValue("type"));
    tip->At("country_anim")->setSkin(GetNationName(model->int32Value("nation")));
  } else {
    tip->At("type_label")->setString(tr("loc_commander_type_tips_" + model->strValue("type")));
    UpdateHeroTipBody(tip, state);
  }
  tip->playAnimation("head");
  const Ref<Node> head = tip->At("head_anim");
  head->changeFile("popup_consume_material_hero_small_card_item.ani");
  // Level 1 is passed whatever the hero's level is, and the card's number is hidden afterwards.
  // The card's layout has to be loaded before either step.
  ShowHeroHeadIcon(head, {.heroModelId = heroModelId, .star = state.growth.star, .level = 1});
  head->At("number_label")->setVisible(false);
  tip->setSkin(GetHeroCardFrameSkinName(model->int32Value("quality"), state.growth.star));
  tip->At("name_label")->setString(Local::GetCommanderName(heroModelId));

  // The state and the parameters are copied, since a tap comes long after the caller's own have
  // gone.
  tip->OnClick([tip = tip.get(), heroModelId, heroData, param, state, isShowEquip](const Ref<Node>& button) {
    const int position = GetButtonNumber(*button);
    if (button->buttonType() == "skill" && !isShowEquip) ShowHeroTipSkill(*tip, state, position);
    if (button->buttonType() == "icon" && isShowEquip) ShowEquipBeside(*tip, heroModelId, heroData, param, position);
  });

  const Ref<Node> background = tip->At("tips_head");
  if (param.bgAnchorPoint) background->setAnchorPoint(*param.bgAnchorPoint);
  OpenTip(tip, {.parent = anchor,
                .offsetPos = param.offsetPos,
                .worldPos = param.worldPos,
                .background = background,
                .edges = {{TipEdge::LeftSafe, TipWhen::Always}, {TipEdge::Top}, {TipEdge::Bottom}},
                .levels = 3,
                .windowId = param.windowId,
                .isKeepOpen = true});
}
