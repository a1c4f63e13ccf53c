/*
 * Paints the chief's equipment, its gems and its buff lines into nodes supplied by the caller. For
 * a piece, the skin is chosen first and decides which pictures are set; a piece with an active gem
 * also has its sockets filled by the strip painter, which can be called on its own as well. Names
 * of picture files are built from a position or a quality, with a fallback for values out of
 * range.
 */
#include "game/icons/chief_equip_icons.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "game/common/localization.h"
#include "game/equip/data_chief_equip.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

constexpr char kPictures[] = "chiefcommander_equip_icons/chiefcommander_equip_";

// One gem above level 0 is enough: levels 0, 0 and 3 count as active.
bool HasActiveGem(const ChiefEquipRecord& piece) {
  return std::ranges::any_of(piece.gems, [](const ChiefGemRecord& gem) { return gem.lv > 0; });
}

// A null withGems hides the sockets by means of "skin0"; otherwise the record supplies the gem
// levels.
void ShowPiece(const Ref<Node>& icon, const ConfigRow& cfg, const ChiefEquipRecord* withGems) {
  icon->At("quality_bg")->changeTextureName(GetChiefEquipQualityBg(cfg.int32Value("quality")));
  icon->At("icon")->changeTextureName(cfg.strValue("icon"));
  icon->At("star_anim")->setSkin("skin" + ToText(cfg.intValue("star")));
  const std::string& tier = cfg.strValue("Tier");
  icon->At("tier_label")->setString(tier.empty() ? "" : tr(tier));
  const Ref<Node> gems = icon->At("gem_anim");
  gems->setSkin(withGems ? "skin3" : "skin0");
  if (withGems) ShowChiefGemStrip(gems, *withGems);
}

}  // namespace

std::string GetChiefEquipDefaultIconByPos(int pos) {
  // The letters follow the positions, not the alphabet: position 2 gives "icon_d_0.png". Anything
  // outside 1 to 6 falls back to the letter of position 1.
  constexpr std::array kLetters{'a', 'd', 'b', 'f', 'e', 'c'};
  const char letter = kLetters[pos >= 1 && pos <= static_cast<int>(kLetters.size()) ? pos - 1 : 0];
  return std::string(kPictures) + "icon_" + letter + "_0.png";
}

std::string GetChiefEquipQualityBg(int quality) {
  constexpr std::array kColors{"grey", "green", "blue", "purple", "orange", "red", "gold"};
  // Entry 0 is both grey and the fallback, so 5 gives red, while 7 or -1 gives grey.
  const char* color = kColors[quality >= 1 && quality < static_cast<int>(kColors.size()) ? quality : 0];
  return std::string(kPictures) + "bottom_" + color + ".png";
}

void ShowChiefEquipIcon(const Ref<Node>& icon, const ChiefEquipIconParam& param) {
  const Ref<ChiefEquipRecord>& piece = param.chiefEquipData;
  // With neither a record nor a table ID the node is left exactly as it was.
  if (!icon || (!piece && param.chiefEquipCfgId == 0)) return;
  const Ref<ConfigRow> cfg = piece ? piece->chiefEquipCfg : TD.getTable("ct_chief_equip").row(param.chiefEquipCfgId);
  const bool hasGems = piece && !param.isNotShowGem && HasActiveGem(*piece);
  // A record overrides param.skinName. Its level is tested before its gems, so a piece at level 0
  // is "empty" even with active gems.
  const std::string skin = !piece ? param.skinName : piece->lv <= 0 ? "empty" : hasGems ? "quality" : "ordinary";
  const bool isEmpty = skin == "empty";
  icon->playLoop(param.animName);
  icon->setSkin(skin);
  if (isEmpty) {
    icon->At("icon")->changeTextureName(GetChiefEquipDefaultIconByPos(piece ? piece->pos : param.pos));
  } else if (cfg) {
    ShowPiece(icon, *cfg, hasGems ? piece.get() : nullptr);
  }
  // Both marks are set on each call, so painting a node again also removes an old dot or
  // selection.
  icon->At("reddot")->setVisible(param.isShowRedPoint);
  icon->At("select_anim")->setVisible(param.isShowSelect);
}

void ShowChiefGemIcon(const Ref<Node>& icon, const ChiefGemIconParam& param) {
  // A missing node gives an empty row, so the one check below covers both cases.
  const auto cfg = icon ? TD.getTable("ct_chief_gems").row(param.chiefGemCfgId) : Ref<ConfigRow>();
  if (!cfg) return;
  const bool isEmpty = param.skinName == "empty", isInactive = isEmpty || param.skinName == "activation";
  icon->playLoop(param.animName);
  icon->setSkin(param.skinName);
  if (isInactive) {
    icon->At("empty_label")->setString(tr(isEmpty ? "loc_corps_war_buff_unactivated" : "loc_activatable"));
  } else {
    icon->At("icon")->changeTextureName(cfg->strValue("icon"));
    // Without a level the label is cleared, so none remains from an earlier gem.
    icon->At("lv_label")->setString(param.lv ? tr("loc_hero_level", {*param.lv}) : "");
  }
  icon->At("select_anim")->setVisible(param.isSelect);
}

void ShowChiefGemStrip(const Ref<Node>& strip, const ChiefEquipRecord& chiefEquip) {
  for (int slot = 1; slot <= kChiefGems; ++slot) {
    const Ref<Node> gem = strip->At("gem_anim" + ToText(slot));
    const int level = GetChiefGemLevel(chiefEquip, slot);
    gem->setSkin(level > 0 ? "skin2" : "skin1");
    // An inactive socket gets its skin and nothing more; its picture and label aren't touched.
    if (level <= 0) continue;
    // The row is found by piece and level, without the slot, so sockets of equal level share a
    // picture.
    if (const auto cfg = GetChiefGemCfg(chiefEquip, level)) gem->At("icon")->changeTextureName(cfg->strValue("icon"));
    // Find is used because some layouts have no room for this label.
    if (const auto label = gem->Find("lv_label")) label->setString(tr("loc_hero_level", {level}));
  }
}

void ShowChiefBuff(const Ref<Node>& line, const ChiefBuffEntry& buff) {
  line->At("name_label")->setString(tr("loc_chief_addition_" + ToText(buff.buffId)));
  // The value is printed as it is, not multiplied by 100: a percentage of 12.5 gives "+12.50%".
  line->At("number_label")
      ->setString(fmt::format("+{:.2f}", buff.buffValue) + (buff.buffType == ChiefBuffEntry::kPercentage ? "%" : ""));
}
