/*
 * Fills the private tab of the chat, which shows either one open conversation or the list of them
 * all, depending on the target id in the shared chat data. Each update of the list copies and
 * sorts the conversations before the slider draws its rows from that copy. A click on a row opens
 * the conversation, shows the partner's bubble or asks to delete. Opening waits for two server
 * answers before it sets the target and repaints the chat.
 */
#include "game/chat/windows/panel/private_tab.h"

#include <algorithm>
#include <functional>

#include "game/chat/windows/panel/player_actions.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/alliance_records.h"
#include "game/player/player_icons.h"
#include "host/data/player.h"

namespace {

// A conversation without a message counts as time 0 and so sinks to the end of the list, which
// puts the newest first.
std::int64_t GetLastTime(const PrivateChatRecord& conversation) {
  return conversation.lastMsg ? conversation.lastMsg->baseChat.sendTime : 0;
}

// The conversation must carry a player card with its player record, as both are read without a
// check. Alliance and last message may be missing.
void ShowPrivateRow(const PrivateChatRecord& conversation, const Ref<Node>& row) {
  const PlayerSimpleRecord& player = *conversation.player->player;
  const auto& alliance = conversation.player->alliance;
  // An alliance record may be there with id 0, which also means no alliance.
  const bool hasAlliance = alliance && alliance->alliId != 0;
  row->setSkin("private");
  const Ref<Node> head = row->At("player_head_anim");
  UpdatePlayerHeadAndFrame(
      head, player.headIcon.cfgId, player.headFrame.cfgId, hasAlliance ? "corps_chat" : "world_chat", player.nation);
  if (hasAlliance) UpdateAllianceIconAndName(head->At("badge_anim"), {}, alliance);
  head->At("badge_anim")->setVisible(hasAlliance);
  head->At("lv_label")->setString(tr("loc_hero_level", {player.level}));
  row->At("player_state")->setSkin(conversation.online ? "no" : "off");
  row->At("player_name")->setString(player.name);

  const Ref<ChatMessageRecord>& last = conversation.lastMsg;
  // Only text messages give a preview; for other kinds the line stays blank while the time is
  // still shown.
  const bool isText = last && last->content == "text" && last->text;
  row->At("word_label")->setString(isText ? last->text->content : "");
  row->At("countdown_label")->setString(last ? GetSendTimeStr(last->baseChat.sendTime) : "");
  row->At("num")->setString(ToText(conversation.unread));
  // With 0 unread both the mark and the number are hidden, so the "0" written above is not seen.
  for (const char* part : {"notify", "num"}) row->At(part)->setVisible(conversation.unread > 0);
}

}  // namespace

void ChatPrivateTab::UpdateUI(bool isKeepPosition) {
  // Ids above 0 select a conversation; 0 leads to the list.
  if (gChatData.privateTargetId > 0) return ShowConversation();
  chat_.root->setSkin("private_list");
  PreparePrivateData();
  UpdatePrivateList(isKeepPosition);
}

void ChatPrivateTab::ShowConversation() const {
  chat_.root->setSkin("private_word");
  const Ref<PrivateChatRecord> conversation = GetPrivateChatByPlayerId(gChatData.privateTargetId);
  // If the conversation is not known locally, name and state keep what they had, but the current
  // target below is set all the same.
  if (conversation) {
    PartAt(chat_.root, "player_name_label")->setString(conversation->player->player->name);
    PartAt(chat_.root, "player_state")->setSkin(conversation->online ? "no" : "off");
  }
  gChatData.curPrivatChatTargetId = gChatData.privateTargetId;
}

void ChatPrivateTab::PreparePrivateData() {
  // Sorting a copy leaves the shared list in its own order. Times of 50, 0 and 70 come out as 70,
  // 50, 0, and equal times keep their order.
  privateList_ = gChatData.privateChatList;
  std::ranges::stable_sort(privateList_, std::greater(), [](const auto& conversation) {
    return GetLastTime(*conversation);
  });
}

void ChatPrivateTab::UpdatePrivateList(bool isKeepPosition) {
  PartAt(chat_.root, "private_list_label")->setString(tr("loc_1v1_chat_list"));
  // The slider is made once. Its callbacks reach the list through this object, so later updates
  // need only a refresh.
  if (!privateScrollSlider_) {
    privateScrollSlider_ = CreateList(
        PartAt(chat_.root, "slider_private_list"),
        {.count = [this] { return Count(privateList_); },
         .file = "private_chat_player_list_res.ani",
         .heights = {64},
         .show = [this](int index, const Ref<Node>& row) { ShowPrivateRow(*privateList_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               // Holds its own reference, so the record outlives a rebuild of the list during the
               // click.
               const Ref<PrivateChatRecord> conversation = privateList_[index];
               OnPrivateButton(*conversation, privateScrollSlider_->GetItem(index), button->buttonType());
             }});
  }
  privateScrollSlider_->refresh(!isKeepPosition);
}

void ChatPrivateTab::OnPrivateButton(const PrivateChatRecord& conversation, const Ref<Node>& row,
                                     const std::string& type) const {
  // Copied, because the callbacks below run when the conversation passed in may no longer exist.
  const std::int64_t partner = conversation.targetId;
  if (type == "btn") {
    // The target changes only at the end of the chain, so the list stays on screen until the
    // messages have arrived.
    const std::function<void()> show = chat_.WhileOpen([partner] {
      gChatData.privateTargetId = partner;
      RedrawChat();
    });
    RequestOpenOrClosePrivateChat(partner, false, [partner, show](bool isOnline) {
      // Fetched anew by id, since the list may have changed during the request; if the partner is
      // not in it, only the online state is skipped.
      if (const Ref<PrivateChatRecord> opened = GetPrivateChatByPlayerId(partner)) opened->online = isOnline;
      RequestChatData({.channel = ChatType::private_, .targetId = partner, .lockAddMsgEvent = true}, show);
    });
  } else if (type == "player") {
    if (partner == DataPlayer.GetPlayerID()) return;
    ShowPrivatePlayerTips(row->At("player_head_anim/player_head"), partner, conversation.player->player->name);
  } else if (type == "guanbi") {
    // Nothing is deleted before the player confirms. The flag true closes the conversation, where
    // opening sends false, and the repaint keeps the list's place.
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_1v1_chat_delete_title"),
        .content = tr("loc_1v1_chat_delete_content"),
        .buttons = {tr("loc_confirm"), tr("loc_cancel")},
        .onOK = [partner] { RequestOpenOrClosePrivateChat(partner, true, [](bool) { RedrawChat(true); }); }});
  }
}
