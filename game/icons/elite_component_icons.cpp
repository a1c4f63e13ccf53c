/*
 * Paints elite army components on nodes made from a layout: as a slot that may be empty, as an
 * item, or as an attribute line. The two icon painters look up what they draw first and return
 * before touching the node if it or the config row is absent. Both share the frame pictures, which
 * are numbered one above the quality.
 */
#include "game/icons/elite_component_icons.h"

#include <fmt/format.h>

#include <array>

#include "game/common/localization.h"
#include "game/elite_army/elite_components.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Number 0 is the frame of an empty slot, so callers add 1 to a real quality: quality 3 takes
// pack_dikuang4.
std::string GetFrame(std::int64_t quality) { return fmt::format("elite_module_icon/pack_dikuang{}.png", quality); }

// Positions count from 1, so 3 gives "ammo"; outside 1 to 6 the name is empty.
std::string GetEmptyPicture(std::int64_t position) {
  constexpr std::array kSlots = {"radar", "nightvision", "ammo", "armor", "cannon", "medical"};
  if (position < 1 || position > std::ssize(kSlots)) return "";
  return fmt::format("elite_module_icon/icon_module_{}_0.png", kSlots[position - 1]);
}

}  // namespace

void ShowEliteComponentIcon(const Ref<Node>& node, const ComponentIconParam& param) {
  if (!node || !param.componentCfg) return;
  const ConfigRow& row = *param.componentCfg;
  const bool isFitted = param.level > 0;
  node->setSkin(param.skinName);
  node->At("select_light")->setVisible(param.isSelected);
  node->At("baseicon")->changeTextureName(GetFrame(isFitted ? row.intValue("quality") + 1 : 0));
  node->At("resicon")->changeTextureName(isFitted ? row.strValue("icon") : GetEmptyPicture(row.intValue("position")));
  // The level shown comes from the config row; `param.level` only decides whether the slot is
  // fitted.
  node->At("lv_label")->setString(isFitted ? tr("loc_hero_level", {row.intValue("level")}) : "");
  const Ref<Node> progress = node->At("progress_abel");
  progress->setVisible(isFitted && param.expPro);
  if (param.expPro) progress->setString(ToText(*param.expPro) + "%");
}

void ShowEliteComponentItemIcon(const Ref<Node>& node, const ComponentItemIconParam& param) {
  const auto item = GetItemById(param.itemId);
  if (!node || !item) return;
  node->setSkin(param.skinName);
  node->At("baseicon")->changeTextureName(GetFrame(item->intValue("item_quality") + 1));
  node->At("resicon")->changeTextureName(item->strValue("item_icon"));
  node->At("lv_label")->setString(tr("loc_hero_level", {item->intValue("item_para3")}));
}

void ShowComponentAttr(const Ref<Node>& name, const Ref<Node>& number, const ComponentAttr& attr) {
  name->setString(tr("loc_elite_equip_attribute_" + ToText(attr.attrType)));
  // The value is already in percent and isn't multiplied: 2.5 becomes "2.50%".
  number->setString(fmt::format("{:.2f}%", attr.attrValue));
}
