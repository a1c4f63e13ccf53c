/*
 * Shows the applications for a server transfer: the player's own, if there are any, or else those
 * of others that he can vote on. The update functions read the application data, pick the matching
 * skin and slider, and fill the rows with votes, red dots and countdowns. Votes on a single
 * application and the default vote both go through the same small choice bubble, and local data
 * changes only after the server has answered.
 */
#include "game/chat/windows/panel/transfer_tab.h"

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/while_shown.h"
#include "game/corps/alliance_records.h"
#include "game/icons/player_head.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "game/player/transfer.h"
#include "game/tips/window_bubbles.h"
#include "host/data/player.h"

namespace {

constexpr int kOpensVotes = 1;  // the tag around a button for the default vote

// Whatever is not "reject" reads as agreement, an empty vote included.
std::string GetVoteName(const std::string& vote) {
  return tr(vote == "reject" ? "loc_chat_trans_application_disagree" : "loc_chat_trans_application_agree");
}

// For 3 accepted out of 5 the text receives "3/5".
std::string GetVotes(int accepted, int most) {
  return tr("loc_chat_trans_application_pass_state", {ToText(accepted) + "/" + ToText(most)});
}

}  // namespace

void ChatTransferTab::InitUI() {
  PartAt(chat_.root, "convert_examine_label")->setString(tr("loc_chat_trans_application_initial"));
  const Ref<Node> votes = PartAt(chat_.root, "sort_anim/align");
  votes->At("label1/sort_label")->setString(GetVoteName("accept"));
  votes->At("label2/sort_label")->setString(GetVoteName("reject"));
  // OnButton looks for this tag on the parent of the pressed button, so these nodes must be tagged
  // before the default vote can be opened from them.
  for (const auto& opener : {PartAt(chat_.root, "sort_anim/dropdown"), votes->At("label1"), votes->At("label2")}) {
    opener->setTag(kOpensVotes);
  }
}

void ChatTransferTab::UpdateUI() const {
  // One application of his own is enough to switch from examining others to the plea view.
  chat_.root->setSkin(GetTransferZoneApply().empty() ? "convert_examine" : "convert_plea");
  PartAt(chat_.root, "sort_anim/sort_label")->setString(GetVoteName(gPlayerData.defaultVote));
}

// ---- The applications ----

void ChatTransferTab::UpdateTarnsferList(bool isKeepPosition) {
  // Kept as members because the slider callbacks index them later; both are replaced together on
  // each update.
  zoneApply_ = GetTransferZoneApply();
  zoneApprove_ = GetTransferZoneApprove();
  if (zoneApply_.empty() && zoneApprove_.empty()) return;
  // Own applications win: if both lists have entries, those of others are not drawn.
  const bool isOwn = !zoneApply_.empty();
  const Ref<Node> area = PartAt(chat_.root, isOwn ? "slider_convert_plea" : "slider_convert_examine");
  area->setVisible(chat_.root->getSkin() != "shield_list");  // which may lie over it
  // A reference to the member, so the slider created below is stored and found again next time.
  // Each kind has its own, since row height and callbacks differ.
  Ref<GUIScrollSlider>& list = isOwn ? pleaSlider_ : examineSlider_;
  if (!list && isOwn) {
    list = CreateList(
        area,
        {.count = [this] { return Count(zoneApply_); },
         .file = "convert_server_chat_res_btn.ani",
         .heights = {64},
         .show = [this](int index, const Ref<Node>& row) { ShowOwnApplication(*zoneApply_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "liaotian") openChat_(zoneApply_[index]->audit->chatId, GetOwnName());
             }});
  } else if (!list) {
    list = CreateList(
        area,
        {.count = [this] { return Count(zoneApprove_); },
         .file = "convert_server_chat_res_btn.ani",
         .heights = {117},
         .show = [this](int index, const Ref<Node>& row) { ShowOthersApplication(*zoneApprove_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               // The entry is shared, not copied: the answer to a vote writes into it, and the
               // next repaint shows the new choice.
               const Ref<TransferApprovalEntry> entry = zoneApprove_[index];
               if (button->buttonType() == "dropdown") {
                 Vote(entry, examineSlider_->GetItem(index)->At("res_anim/sort_anim"));
               } else if (button->buttonType() == "liaotian") {
                 const auto& player = entry->base.player.player;
                 // The card may lack a player record; the chat then opens with an empty name.
                 openChat_(entry->base.chatId, player ? player->name : "");
               }
             }});
  }
  list->refresh();
  // Unless the place is kept, the list goes to its end: with 5 rows that is index 4.
  if (!isKeepPosition) list->jumpToRow(list->GetRowCount() - 1);
}

void ChatTransferTab::ShowOwnApplication(const TransferZoneRecord& zone, const Ref<Node>& row) {
  const Ref<Node> item = row->At("res_anim");
  row->setSkin("plea");
  item->At("zone_label")->setString(tr("loc_commander_battle_server2", {zone.id}));
  // Without a leader on record, the row shows the player's own head, frame, level and nation.
  const bool hasLeader = zone.top1 && zone.top1->player;
  UpdatePlayerHead(item->At("player_head_anim"),
                   hasLeader ? PlayerHead(*zone.top1->player)
                             : PlayerHead(gPlayerData.useHead, gPlayerData.useFrame, DataPlayer.GetPlayerLevel(),
                                          gPlayerData.playerInfo.nation));
  item->At("rate_label")->setString(GetVotes(zone.audit->acceptCount, zone.audit->voteMax));
  item->At("chat_anim/reddot")->setVisible(GetChatTransferIsRed(zone.audit->chatId));
  CountDown(item->At("countdown_label"), zone.endTime);
}

void ChatTransferTab::ShowOthersApplication(const TransferApprovalEntry& entry, const Ref<Node>& row) {
  const Ref<Node> item = row->At("res_anim");
  const PlayerCardRecord& card = entry.base.player;
  // A default record stands in for a missing player, so the lines below can fill the whole row
  // without further checks.
  const PlayerSimpleRecord player = card.player ? *card.player : PlayerSimpleRecord();
  row->setSkin("examine");
  UpdatePlayerHead(item->At("player_head_anim"), player);
  UpdateAllianceIconAndName(item->At("badge_design_corps"), item->At("corps_name_label"), card.alliance);
  item->At("name_label")->setString(player.name);
  item->At("pass_label")->setString(GetVotes(entry.base.acceptCount, entry.base.voteMax));
  item->At("fight_label")->setString(tr("loc_expedition_power") + ToText(player.power));
  item->At("select_label")->setString(tr("loc_chat_trans_application_my_choice"));
  // The player's vote on this very application, not his default one.
  item->At("sort_anim/sort_label")->setString(GetVoteName(entry.vote));
  item->At("chat_anim/reddot")->setVisible(GetChatTransferIsRed(entry.base.chatId));
  CountDown(item->At("time_label"), entry.endTime);
}

// The end time comes in seconds; the exact end is handed over in milliseconds alongside it. When
// the time is up, redrawSoon_ is called.
void ChatTransferTab::CountDown(const Ref<Node>& label, std::int64_t endTime) {
  const auto text = [](std::int64_t seconds) {
    return tr("loc_chat_trans_application_countdown", {timeutils::FormatTimePeriod2(seconds)});
  };
  countdowns_.Set(label, {.endTime = endTime, .text = text, .ended = redrawSoon_, .exactEnd = ToMilliseconds(endTime)});
  // Called right after the label is set, so that a freshly drawn row does not wait for the next
  // update to get its text.
  countdowns_.Update();
}

// ---- The player's votes ----

void ChatTransferTab::Vote(const Ref<TransferApprovalEntry>& entry, const Ref<Node>& place) {
  // Choice 1 accepts and any other number rejects. Without a player record there is no id to vote
  // on, so nothing is sent.
  const auto choose = [entry](int choice) {
    const auto& player = entry->base.player.player;
    if (!player) return;
    const std::string vote = choice == 1 ? "accept" : "reject";
    // The vote is noted only once the server has answered, and the repaint keeps the list where
    // the player left it.
    RequestTransferServerVote(player->playerId, vote, [entry, vote] {
      entry->vote = vote;
      RedrawChat(true);
    });
  };
  ShowTransferServerAgree({.parent = place, .skin = "down", .callback = chat_.WhileOpen(choose), .offsetPos = {0, -8}});
}

void ChatTransferTab::OnButton(const Ref<Node>& button) {
  // The rows have buttons of the type "dropdown" as well, but those are handled by the slider's
  // click; the tag on the parent singles out the ones for the default vote.
  if (button->buttonType() != "dropdown" || button->getParent()->getTag() != kOpensVotes) return;
  const auto choose = [this](int choice) {
    const std::string vote = choice == 1 ? "accept" : "reject";
    // Guarded separately from the choice, because it runs later still, after the server's answer,
    // and touches the window's label.
    const auto show = WhileShown(&chat_, [vote](auto& chat) {
      PartAt(chat.root, "sort_anim/sort_label")->setString(GetVoteName(vote));
    });
    RequestTransferServerDefVote(vote, [vote, show] {
      // Stored even if the chat has been closed by then; only the label depends on the window
      // being shown.
      gPlayerData.defaultVote = vote;
      show();
    });
  };
  // The bubble opens upward from the bottom control, while the one for a row uses the skin "down"
  // and an offset of the opposite sign.
  ShowTransferServerAgree(
      {.parent = PartAt(chat_.root, "sort_anim"),
       .skin = "up",
       .callback = chat_.WhileOpen(choose),
       .offsetPos = {0, 18}});
}
