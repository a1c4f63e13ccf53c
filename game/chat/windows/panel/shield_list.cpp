/*
 * Shows the blocked players, latest block first, and lets the player unblock them. Each update
 * switches the skin, rebuilds the list from the shared map and then refreshes a slider that is
 * created on first use and reads its rows from that list.
 */
#include "game/chat/windows/panel/shield_list.h"

#include <algorithm>
#include <functional>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/corps/alliance_records.h"
#include "game/player/player_icons.h"

void ChatShieldList::PrepareShieldData() {
  shieldList_.clear();
  for (const auto& [playerId, shield] : gChatData.shieldMap) {
    // The rows read the player record without a check, so entries that lack one must be kept out
    // here.
    if (shield->player && shield->player->player) shieldList_.push_back(shield);
  }
  // Blocks made at 10, 30 and 20 are listed as 30, 20, 10.
  std::ranges::stable_sort(shieldList_, std::greater(), [](const auto& shield) { return shield->banAt; });
}

void ChatShieldList::UpdateShieldList() {
  chat_.root->setSkin("shield_list");
  // Must come before the empty notice and the refresh, as both depend on the new list.
  PrepareShieldData();
  PartAt(chat_.root, "shield_list_label")->setString(tr("loc_player_block_list"));
  PartAt(chat_.root, "shield_list_empty")->setString(tr("loc_player_block_no_player"));
  PartAt(chat_.root, "shield_list_empty")->setVisible(shieldList_.empty());
  if (!shieldScrollSlider_) {
    shieldScrollSlider_ = CreateList(
        PartAt(chat_.root, "slider_shield_list"),
        {.count = [this] { return Count(shieldList_); },
         .file = "private_chat_player_list_res.ani",
         .heights = {64},
         .show =
             [this](int index, const Ref<Node>& row) {
               const PlayerCardRecord& card = *shieldList_[index]->player;
               const PlayerSimpleRecord& player = *card.player;
               row->setSkin("shield");
               UpdatePlayerHeadAndFrame(
                   row->At("player_head_anim"), player.headIcon.cfgId, player.headFrame.cfgId, "", player.nation);
               UpdateAllianceIconAndName(row->At("badge_design_corps"), row->At("corps_name_label"), card.alliance);
               row->At("player_name")->setString(player.name);
               row->At("relieve_anim/btn_label")->setString(tr("loc_player_unblock"));
             },
         .click =
             [this](int index, const Ref<Node>& button) {
               const PlayerSimpleRecord& player = *shieldList_[index]->player->player;
               // Other buttons in the row do nothing.
               if (button->buttonType() != "jiecu") return;
               // The row is not removed here; it goes once the map has changed and the list is
               // updated again.
               RequestShieldPlayer(player.playerId, player.name, false);
             }});
  }
  shieldScrollSlider_->refresh(true);
}
