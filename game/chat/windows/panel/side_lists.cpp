// The lists beside the messages: blocked players and private conversations.
#include <algorithm>
#include <functional>

#include "game/chat/windows/panel/chat_window.h"
#include "game/chat/windows/panel/player_actions.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/alliance_records.h"
#include "game/icons/player_head.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "game/player/transfer.h"
#include "game/tips/window_bubbles.h"
#include "host/data/player.h"

namespace {

// Gives 0 when nothing has been written yet, which places such a conversation behind all that have
// a message with a positive time.
std::int64_t GetLastTime(const PrivateChatRecord& conversation) {
  return conversation.lastMsg ? conversation.lastMsg->baseChat.sendTime : 0;
}

// Shared by both lists: blocked players use the empty default skin, private rows name one for
// players with or without an alliance.
void ShowHead(const Ref<Node>& head, const PlayerSimpleRecord& player, const std::string& skin = "") {
  UpdatePlayerHeadAndFrame(head, player.headIcon.cfgId, player.headFrame.cfgId, skin, player.nation);
}

}  // namespace

// ---- Blocked players ----

void WindowChat::PrepareShieldData() {
  // Rebuilt from nothing each time, so players unblocked since the last call drop out.
  shieldList_.clear();
  for (const auto& [playerId, shield] : gChatData.shieldMap) {
    // Entries without a player record are passed over, because drawing and clicking a row both
    // read it unchecked.
    if (shield->player && shield->player->player) shieldList_.push_back(shield);
  }
  // The latest block comes first; blocks of the same time keep the order of the map.
  std::ranges::stable_sort(shieldList_, std::greater(), [](const auto& shield) { return shield->banAt; });
}

// Draws the list as it stands and does not gather it, so PrepareShieldData has to run beforehand
// whenever the map has changed.
void WindowChat::UpdateShieldList(bool isKeepPosition) {
  PartAt(root, "shield_list_label")->setString(tr("loc_player_block_list"));
  PartAt(root, "shield_list_empty")->setString(tr("loc_player_block_no_player"));
  // The notice and the rows exclude each other: one entry is enough to hide it.
  PartAt(root, "shield_list_empty")->setVisible(shieldList_.empty());
  // Created on the first call only. The callbacks capture this window and read the member list
  // when they run, so they see the data of later updates too.
  if (!shieldScrollSlider_) {
    shieldScrollSlider_ = CreateList(
        PartAt(root, "slider_shield_list"),
        {.count = [this] { return Count(shieldList_); },
         .file = "private_chat_player_list_res.ani",
         .heights = {64},
         .show =
             [this](int index, const Ref<Node>& row) {
               const PlayerCardRecord& card = *shieldList_[index]->player;
               row->setSkin("shield");
               ShowHead(row->At("player_head_anim"), *card.player);
               UpdateAllianceIconAndName(row->At("badge_design_corps"), row->At("corps_name_label"), card.alliance);
               row->At("player_name")->setString(card.player->name);
               row->At("relieve_anim/btn_label")->setString(tr("loc_player_unblock"));
             },
         .click =
             [this](int index, const Ref<Node>& button) {
               const PlayerSimpleRecord& player = *shieldList_[index]->player->player;
               // Only the unblock button has an effect in these rows.
               if (button->buttonType() != "jiecu") return;
               RequestShieldPlayer(player.playerId, player.name, false);
             }});
  }
  // The slider's flag is the opposite of the parameter: keeping the position passes false.
  shieldScrollSlider_->refresh(!isKeepPosition);
}

// ---- Private conversations ----

void WindowChat::PreparePrivateData() {
  // The copy shares the records with the chat data but has its own order, so sorting does not
  // disturb the original.
  privateList_ = gChatData.privateChatList;
  std::ranges::stable_sort(privateList_, std::greater(), [](const auto& conversation) {
    return GetLastTime(*conversation);
  });
}

// As with the blocked players, the sorted list must be ready; this only creates the slider if
// needed and redraws.
void WindowChat::UpdatePrivateList(bool isKeepPosition) {
  PartAt(root, "private_list_label")->setString(tr("loc_1v1_chat_list"));
  if (!privateScrollSlider_) {
    privateScrollSlider_ = CreateList(
        PartAt(root, "slider_private_list"),
        {.count = [this] { return Count(privateList_); },
         .file = "private_chat_player_list_res.ani",
         .heights = {64},
         .show = [this](int index, const Ref<Node>& row) { ShowPrivateRow(*privateList_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               // A counted reference rather than a plain one, so that the record stays valid if
               // the click leads to a new list.
               const Ref<PrivateChatRecord> conversation = privateList_[index];
               // The row is passed along with the button because the bubble is anchored to the
               // head in that row.
               OnPrivateButton(*conversation, privateScrollSlider_->GetItem(index), button->buttonType());
             }});
  }
  privateScrollSlider_->refresh(!isKeepPosition);
}

// Rows are filled for whichever conversation is drawn, so parts that do not apply are blanked or
// hidden instead of being left as they were.
void WindowChat::ShowPrivateRow(const PrivateChatRecord& conversation, const Ref<Node>& row) {
  const PlayerSimpleRecord& player = *conversation.player->player;
  const auto& alliance = conversation.player->alliance;
  // Both a missing record and one with id 0 mean that the player has no alliance; the badge is
  // then hidden and not updated.
  const bool hasAlliance = alliance && alliance->alliId != 0;
  row->setSkin("private");
  const Ref<Node> head = row->At("player_head_anim");
  ShowHead(head, player, hasAlliance ? "corps_chat" : "world_chat");
  if (hasAlliance) UpdateAllianceIconAndName(head->At("badge_anim"), {}, alliance);
  head->At("badge_anim")->setVisible(hasAlliance);
  head->At("lv_label")->setString(tr("loc_hero_level", {player.level}));
  row->At("player_state")->setSkin(conversation.online ? "no" : "off");
  row->At("player_name")->setString(player.name);

  const Ref<ChatMessageRecord>& last = conversation.lastMsg;
  // All three conditions are needed: a message exists, it is of the text kind, and its text part
  // is there to be read.
  const bool isText = last && last->content == "text" && last->text;
  row->At("word_label")->setString(isText ? last->text->content : "");
  row->At("countdown_label")->setString(last ? GetSendTimeStr(last->baseChat.sendTime) : "");
  row->At("num")->setString(ToText(conversation.unread));
  // The mark and the count appear together from 1 unread message on.
  for (const char* part : {"notify", "num"}) row->At(part)->setVisible(conversation.unread > 0);
}

// The button's type chooses between opening the conversation, showing the partner's bubble and
// deleting after a confirmation; other types are ignored.
void WindowChat::OnPrivateButton(const PrivateChatRecord& conversation, const Ref<Node>& row, const std::string& type) {
  // Taken by value for the callbacks, which outlast the reference to the conversation.
  const std::int64_t partner = conversation.targetId;
  if (type == "btn") {
    // Touches this window after two server answers, hence WhileOpen. The target is set before
    // UpdateUI so that the repaint finds it.
    const std::function<void()> show = WhileOpen([this, partner] {
      gChatData.privateTargetId = partner;
      UpdateUI();
    });
    RequestOpenOrClosePrivateChat(partner, false, [partner, show](bool isOnline) {
      // The answer may find a different list than the one clicked, so the conversation is searched
      // again by its partner's id.
      if (const Ref<PrivateChatRecord> opened = GetPrivateChatByPlayerId(partner)) opened->online = isOnline;
      // The messages are requested only after the conversation has been opened on the server, and
      // the page is shown once they are in.
      RequestChatData({.channel = ChatType::private_, .targetId = partner, .lockAddMsgEvent = true}, show);
    });
  } else if (type == "player") {
    // The player gets no bubble for himself.
    if (partner == DataPlayer.GetPlayerID()) return;
    ShowPrivatePlayerTips(row->At("player_head_anim/player_head"), partner, conversation.player->player->name);
  } else if (type == "guanbi") {
    // The request to close goes out only from the confirm button, and the chat is repainted after
    // the answer with the list kept in place.
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_1v1_chat_delete_title"),
        .content = tr("loc_1v1_chat_delete_content"),
        .buttons = {tr("loc_confirm"), tr("loc_cancel")},
        .onOK = [partner] { RequestOpenOrClosePrivateChat(partner, true, [](bool) { RedrawChat(true); }); }});
  }
}
