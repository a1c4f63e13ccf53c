/*
 * Paints hero equipment in layers and builds the rich text that panels show about it.
 * ShowEquipIcon adds frame and craft mark to ShowEquipIcon3, which adds level, type and wearer to
 * the bare picture of ShowEquipIcon2. Each of the three looks up the design for itself, so each
 * can be called alone. Additions are painted row by row from the equipment record, and the text
 * functions only return strings that the caller places.
 */
#include "game/icons/equip_icons.h"

#include <fmt/format.h>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_quality.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Gives an empty reference for a missing node as well as for an unknown design, so the painters
// need just one test before they touch the node.
Ref<ConfigRow> GetDesign(const Ref<Node>& node, const EquipIconParam& param) {
  return node ? TD.getTable("ct_hero_equipment").row(param.equipModelId) : Ref<ConfigRow>();
}

void ShowFrame(const Ref<Node>& frame, const EquipIconParam& param) {
  constexpr int kFrames = 100;  // numbered pictures, by quality
  // The caller's own frame counts only at quality 0. Quality 3 takes picture 103 even if
  // `qualityIcon` is set, and quality 0 without one takes picture 100.
  if (param.quality == 0 && !param.qualityIcon.empty()) {
    frame->changeTextureName(param.qualityIcon);
  } else {
    frame->changeTextureName(kFrames + param.quality);
  }
}

// Panels come in two layouts. If the panel has a button "add", the row is that button's face at
// this position; otherwise it is a child such as "addition_anim2".
Ref<Node> GetAdditionRow(const Ref<Node>& panel, int position) {
  const bool isExplained = static_cast<bool>(FindButton(panel, "add"));
  return isExplained ? FaceAt(panel, "add", position) : panel->At("addition_anim" + ToText(position));
}

}  // namespace

EquipIconParam DescribeEquip(const HeroEquipRecord& equip) {
  return {.equipModelId = equip.cfgId, .quality = equip.quality, .level = equip.lvl, .isForge = equip.forge};
}

void ShowEquipIcon(const Ref<Node>& node, const EquipIconParam& param) {
  // ShowEquipIcon3 doesn't report whether it drew anything, so the design is tested here too;
  // otherwise an unknown one would still get a frame.
  if (!GetDesign(node, param)) return;
  ShowEquipIcon3(node, param);
  ShowFrame(node->At("quality_frame"), param);
  node->At("make_anim")->setVisible(param.isCanMake);
}

void ShowEquipIcon2(const Ref<Node>& node, const EquipIconParam& param) {
  const auto design = GetDesign(node, param);
  if (!design) return;
  // The rank picks the skin of the frame and of the forge effect alike, so the two have to be set
  // from the same value.
  const std::string rank = design->intValue("advanced") == 1 ? "skin2" : "skin1";
  node->At("frame_anim")->setSkin(rank);
  node->At("base_anim")->setSkin("skin" + ToText(param.quality));
  node->At("icon")->changeTextureName(design->strValue("icon"));
  const Ref<Node> forged = node->At("forge_anim");
  forged->setVisible(param.isForge);
  forged->setSkin(rank);
}

void ShowEquipIcon3(const Ref<Node>& node, const EquipIconParam& param) {
  if (!GetDesign(node, param)) return;
  node->playLoop(param.animName);
  node->setSkin(param.skinName);
  ShowEquipIcon2(node->At("equip_anim"), param);
  // A level of 0 that is present is still written; only an absent one clears the label.
  node->At("lv_label")->setString(param.level ? tr("loc_hero_level", {*param.level}) : "");
  const Ref<Node> type = node->At("type_anim");
  type->setVisible(param.equipType > 0);
  if (param.equipType > 0) UpdateEquipTypeSkin(type, param.equipType);
  ShowEquipWearer(node->At("hero_anim"), param.heroId);
}

// There are three cases: no wearer hides the corner, a known hero is painted in it, and an ID
// without hero data leaves the corner visible with its parts hidden.
void ShowEquipWearer(const Ref<Node>& corner, std::int64_t heroId) {
  corner->setVisible(heroId > 0);
  if (heroId <= 0) return;
  const auto hero = GetHeroDataByHeroId(heroId);
  // The corner may still show another hero, whose head has to go.
  for (const char* part : {"head_card_icon", "frame_bottom", "quality_frame_anim"}) {
    corner->At(part)->setVisible(static_cast<bool>(hero));
  }
  // Level 0 hides the weapon badge, which would otherwise stay from the hero shown before. A
  // layout without the badge is accepted.
  if (!hero) return UpdateWeaponIcon(0, corner->Find("plus_lv_anim"));
  ShowHeroSimpleHeadIcon(
      corner, {.heroModelId = hero->modelId,
               .star = hero->star,
               .isAwake = GetHeroIsAwake(heroId),
               .skinName = "card",
               .weaponLvl = hero->weaponLvl});
}

void ShowEquipAddition(const Ref<Node>& node, const ConfigRow& addition, const std::string& behindName) {
  node->setSkin("ordinary");
  node->At("icon")->changeTextureName(addition.strValue("icon"));
  const Ref<Node> name = node->At("name_label");
  name->setTextColor(GetEquipAdditionAttrColor(addition.int32Value("level")));
  // Both parts go into one label, so a colour tag in `behindName` takes over from the label's
  // colour from there on.
  name->setString(tr(addition.strValue("name")) + behindName);
}

void ShowEquipAdditions(const Ref<Node>& panel, const HeroEquipRecord& equip,
                        const std::optional<std::vector<std::int64_t>>& known, int rows) {
  // Positions count from 1, while the record's list of additions counts from 0; hence the
  // `position - 1` below.
  for (int position = 1; position <= rows; ++position) {
    const Ref<Node> row = GetAdditionRow(panel, position);
    const auto addition = GetEquipAddition(equip, position);
    // The first row stays visible even without an addition, because it carries the text that there
    // are none.
    row->setVisible(addition || position == 1);
    row->RestoreChildren({"icon", "name_label", "desc_label", "empty_label"});
    if (addition) {
      // Without `known` nothing is marked. With an empty list every addition present counts as
      // new.
      const bool isNew = known && !Holds(*known, equip.addition[position - 1]);
      ShowEquipAddition(row, *addition, isNew ? "  {C=#84FF00}" + tr("loc_server_new") : "");
      if (const auto desc = row->Find("desc_label")) desc->setString(GetEquipAdditionDesc(*addition));
    } else if (position == 1) {
      row->setSkin("empty");
      row->At("empty_label")->setString(tr("loc_guild_none"));
    }
  }
}

std::string GetEquipAdditionDesc(const ConfigRow& addition) {
  // `buff_para` is passed as the argument of the translated description.
  return tr(addition.strValue("desc"), {addition.doubleValue("buff_para")});
}

std::string GetEquipForgeText(const HeroEquipRecord& equip) {
  // The keys are swapped, and so are their texts: an awakened piece says that it is awakened.
  return tr(equip.forge ? "loc_hero_equipment_no_awake" : "loc_hero_equipment_already_awake");
}

std::string GetEquipScoreText(const HeroEquipRecord& equip) {
  return tr("loc_hero_equipment_class") + ToText(equip.score) + " {T=" + GetEquipGearQualityIconPath(equip.quality) +
         "}";
}

// Without a gear row the quality is 0, for the colour and the picture alike. A percent of 2.5 is
// written as "+2.500%", followed directly by the remark, which must bring its own spacing.
std::string GetEquipAttrText(const Ref<ConfigRow>& gearCfg, double percent, const std::string& remark) {
  const int quality = gearCfg ? gearCfg->int32Value("quality") : 0;
  return GetEquipNameQualityRichColor(quality) + fmt::format("+{:.3f}%", percent) + remark +
         "  {T=" + GetEquipGearQualityIconPath(quality) + "}";
}

std::string GetEquipAttrRangeText(double lowest, double highest) {
  return fmt::format("(+{:.3f}%~+{:.3f}%)", lowest, highest);
}

// The values are compared exactly, not as rounded for display: 5 against 3 gives the arrow up, 3
// against 5 the arrow down.
std::string GetEquipCompareMark(double shown, double other) {
  return shown > other ? kBetterMark : shown < other ? "{T=rich/arrow_down_red2_11.png}" : "";
}

// `hp` and `atk` are finished texts and are set as they are; only the heading is translated from
// its key. Hit points belong to the first row and attack to the second.
void ShowEquipAttributes(const Ref<Node>& panel, const std::string& headingKey, const std::string& hp,
                         const std::string& atk) {
  panel->At("attribute_label")->setString(tr(headingKey));
  panel->At("attribute_anim1/name_label")->setString(tr("loc_commander_initial_hp"));
  panel->At("attribute_anim1/number_label")->setString(hp);
  panel->At("attribute_anim2/name_label")->setString(tr("loc_commander_initial_atk"));
  panel->At("attribute_anim2/number_label")->setString(atk);
}
