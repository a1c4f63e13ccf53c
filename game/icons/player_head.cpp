/*
 * Paints a player's picture, frame and level from the ids in a PlayerHead, looking each id up in
 * its config table. Parts are restored first, so an id without a row leaves the layout's picture
 * and not the previous player's.
 */
#include "game/icons/player_head.h"

#include "game/common/localization.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"

PlayerHead GetOwnPlayerHead() {
  return {gPlayerData.useHead, gPlayerData.useFrame, DataPlayer.GetPlayerLevel(), DataPlayer.GetNationType()};
}

void UpdatePlayerHead(const Ref<Node>& headNode, const PlayerHead& player, const std::string& skin) {
  headNode->RestoreChildren({"player_head", "frame_below", "frame_upper"});
  headNode->setSkin(skin);
  // Not every layout has the dot. A caller that wants it shown must do so after this call, as the
  // radar's icons do.
  if (const Ref<Node> dot = headNode->Find("reddot")) dot->setVisible(false);
  if (player.headIcon != 0) {
    const Ref<Node> picture = headNode->At("player_head");
    const auto row = TD.getTable("ct_player_head").row(player.headIcon);
    if (row) picture->changeTextureName(row->strValue("icon"));
    // Runs after the row's picture is set, so that the nation's commander replaces it.
    if (player.headIcon == kDefaultHead) UpdateDefaultCommanderHeadIcon(picture, player.nation);
  }
  if (const auto row = TD.getTable("ct_player_frame").row(player.headFrame)) {
    headNode->At("frame_below")->changeTextureName(row->strValue("icon"));
    const std::string& hanging = row->strValue("hanging");
    if (!hanging.empty()) headNode->At("frame_upper")->changeTextureName(hanging);
  }
  headNode->At("lv_label")->setString(tr("loc_hero_level", {player.level}));
}
