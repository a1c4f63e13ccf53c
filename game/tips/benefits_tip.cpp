/*
 * Shows the current bonus level with its effect and, while a rise is possible, the next level's
 * effect and condition. The level picks the look and the texts, which are read from the config row
 * of the same number; a missing row gives an empty effect or a need of 0.
 */
#include "game/tips/benefits_tip.h"

#include "game/common/localization.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

constexpr int kTopLevel = 3;

std::string NameOf(int level) { return tr("loc_corps_war_buff_name_level" + ToText(level)); }

std::string EffectOf(int level) {
  const auto row = TD.getTable("ct_corps_war_addition").row(level);
  return tr("loc_corps_war_buff_active_effection", {row ? row->strValue("addition") : ""});
}

std::string RequestOf(int level) {
  const auto row = TD.getTable("ct_corps_war_addition").row(level);
  return tr("loc_corps_war_buff_active_request",
            {gCorpsBattleData.occupyPointNum, row ? row->intValue("pos_need") : 0});
}

}  // namespace

void ShowBenefitsTips(const BenefitsTipParam& param) {
  if (!param.parent) return;
  const int level = GetBenefitsLevel();
  // Levels 1 and 2 can rise, and just in the preparation stage. At other times they get the "max"
  // look below, though their name still says activated and not the highest level.
  const bool canRise =
      level > 0 && level < kTopLevel && gCorpsBattleData.stage == CorpsBattleStage::Stage_Battle_PrePare;
  const Ref<Node> tip = Node::createNodeFromFile("tips_defense_attribute_corps_battle.ani");
  tip->setSkin(level == 0 ? "unlocked" : canRise ? "upgrade" : "max");
  const Ref<Node> name = tip->At("name_label");
  // Level 0 has no bonus yet, so the tip describes level 1: its name, what it requires and,
  // further down, its effect.
  if (level == 0) {
    name->setString(NameOf(1) + " {C=#A4A4A4}" + tr("loc_corps_war_buff_unactivated2"));
    tip->At("condition_label")->setString(RequestOf(1));
  } else if (level == kTopLevel) {
    name->setString("{C=#FE465B}" + NameOf(level) + " {C=#84E662}" + tr("loc_corps_war_buff_maxlevel2"));
  } else {
    name->setString(NameOf(level) + " {C=#84E662}" + tr("loc_corps_war_buff_activated"));
  }
  if (canRise) {
    tip->At("condition_label")
        ->setString(NameOf(level + 1) + " " + tr("loc_corps_war_buff_upgradeable2") + "{N}" + RequestOf(level + 1));
    tip->At("upgrade_lable")->setString(EffectOf(level + 1));
  }
  tip->At("result_label")->setString(EffectOf(level == 0 ? 1 : level));
  OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos, .edges = {{TipEdge::Left}, {TipEdge::Top}}});
}
