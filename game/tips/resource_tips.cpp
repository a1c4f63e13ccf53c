/*
 * Opens the tips of resources and weapons, both built from one layout file. Each function fills in
 * the icon and texts and then hands the tip to OpenBesideIcon, which holds the placement they
 * share. An ID without a config row still opens a tip, just with less filled in.
 */
#include "game/tips/resource_tips.h"

#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/icons/item_icon.h"
#include "game/icons/quality.h"
#include "game/player/config_models.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

void OpenBesideIcon(const Ref<Node>& tip, const Ref<Node>& anchor, int levels) {
  OpenTip(tip, {.parent = anchor,
                .background = tip->At("tips_bg"),
                .anchorOverTip = Point{1, 1},  // it hangs down from its place
                .edges = {{TipEdge::JumpRight, TipWhen::Always}, {TipEdge::Top, TipWhen::Always}},
                .levels = levels});
}

}  // namespace

void ShowResourceTips(const Ref<Node>& anchor, int resourceType, double count) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_common_reward_prop.ani");
  tip->playAnimation("item");
  // This call draws the icon and also returns the name for the label.
  tip->At("name_label")->setString(UpdateResourcesIcon(tip->At("itemAnim"), resourceType, count));
  const auto row = TD.getTable("ct_prop").row(resourceType);
  // Without a row the description is cleared, so no placeholder of the layout can show.
  tip->At("descLabel")->setString(row ? tr(row->strValue("prop_desc")) : "");
  tip->setSkin(GetItemQualityBgSkinName(1));
  OpenBesideIcon(tip, anchor, 3);
}

void ShowWeaponTips(const Ref<Node>& anchor, std::int64_t weaponModelId, bool) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_common_reward_prop.ani");
  tip->playAnimation("item");
  tip->setSkin("super_weapon");
  tip->At("super_weapon/new")->setVisible(false);
  // The model is looked up by the player's nation as well as by the ID. Without one, the icon and
  // both texts stay as the layout has them.
  if (const auto weapon = GetEntityDataModel(weaponModelId, DataPlayer.GetNationType())) {
    CommanderTexPool.ShowFrame(tip->At("super_weapon/super_weapon_icon"), weapon->strValue("model_icon") + "_bg.png");
    tip->At("name_label")->setString(tr(weapon->strValue("namekey")));
    tip->At("descLabel")->setString(tr(weapon->strValue("note")));
  }
  OpenBesideIcon(tip, anchor, 1);
}
