/*
 * Turns the rows of the current page into list cells and answers taps on them. PrepareChatData
 * copies the page and its rows, and UpdateChatList then refreshes the list that belongs to that
 * page's area, so they must run in this order. The list calls back for each row: GetRowKind
 * decides its file and height, ShowRow fills it, and OnMessageButton handles its buttons.
 * Scrolling feeds OnRowMoved, which tracks the lowest row in view; CountNewMessage compares that
 * with the row count to decide whether a message counts as unread.
 */
#include "game/chat/windows/panel/messages.h"

#include <algorithm>
#include <string_view>

#include "game/battle/data_battle.h"
#include "game/battle/replays.h"
#include "game/chat/chat_messages.h"
#include "game/chat/windows/panel/player_actions.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/corps/alliance_records.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/elite_army/data_elite_army.h"
#include "game/equip/data_equip.h"
#include "game/gve/data_gve.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/icons/rally_target.h"
#include "game/player/player_icons.h"
#include "game/slg/data_slg.h"
#include "game/slg/map_names.h"
#include "game/slg/slg_records.h"
#include "game/tips/equip_tips.h"
#include "host/data/building.h"

namespace {

constexpr auto kOwnMessageCell = "message_self_popup_chat.ani";
constexpr std::int64_t kFriendWarSeconds = 3600;  // how long a challenge stands
constexpr int kHeadSlots = 5;                     // of a rally

// The kinds of rows. The kind of any other message is its height, which is greater than these.
namespace Row {
// These values index kHeights, so a new kind needs its height there and `other` must stay above
// the fixed kinds.
enum { time = 0, notice = 1, mapUnit = 2, mapRally = 4, friendWar = 6, friendWarOver = 7, other = 8 };
}
// The zeros at 3 and 5 only fill the gaps between the kinds.
constexpr double kHeights[] = {12, 24, 70, 0, 130, 0, 90, 55};

// Where a page lists its messages. Pages with the same look share a list.
std::string GetArea(int pageType) {
  // The result is both the name of the layout part and the key in lists_.
  if (pageType == CHAT_TYPE::private_) return "slider_private_word";
  return pageType == CHAT_TYPE::alliance ? "slider_corps" : "slider_world";
}

// The content string alone is not enough: the record it announces may be absent, so these tests
// check both before others dereference it.
bool IsNotice(const ChatMessageRecord& message) {
  return message.content == "cfg" && message.cfg && !message.cfg->cfgId.empty();
}
bool IsPlace(const ChatMessageRecord& message) {
  return message.content == "mapUnit" && message.mapUnit && message.mapUnit->valid && message.mapUnit->unit;
}
// The message holds only a march id. The rally is looked up anew on each call, so the same message
// can yield a rally now and null later.
Ref<SLGMilitaryData> GetMapRally(const ChatMessageRecord& message) {
  const bool isRally = message.content == "mapRally" && message.mapRally;
  return isRally ? GetSLGMilitaryByMarchId(message.mapRally->marchId) : Ref<SLGMilitaryData>();
}
bool IsFriendWar(const ChatMessageRecord& message) { return message.content == "friendWar" && message.friendWar; }

bool HasJoined(const SLGMilitaryData& military) {
  return std::ranges::any_of(military.joiner, [](const auto& march) { return march && IsOwnMarch(*march); });
}

void ShowHead(const ChatMessageRecord& message, const Ref<Node>& head) {
  const ChatBaseRecord& sender = message.baseChat;
  const int channel = message.channelType;
  // In channels shared by several alliances, the head shows the sender's alliance.
  const bool isOpen = channel == CHAT_TYPE::world || channel == CHAT_TYPE::scrumGroup || channel == CHAT_TYPE::chatKVK;
  const bool hasBadge = isOpen && sender.alliSimple && sender.alliSimple->alliId != 0;
  UpdatePlayerHeadAndFrame(
      head, sender.headIcon.cfgId, sender.headFrame.cfgId, hasBadge ? "corps_chat" : "world_chat", sender.senderNation);
  // Visibility is set both ways, because a cell may still show the state of the message it held
  // before.
  const Ref<Node> badge = head->At("badge_anim");
  badge->setVisible(hasBadge);
  if (hasBadge) {
    badge->At("emblem_mid")->changeTextureName(GetCorpsFlagBack(sender.alliSimple->flagBack));
    badge->At("emblem_front")->changeTextureName(GetCorpsFlagFront(sender.alliSimple->flagFront));
  }
  head->At("reddot")->setVisible(false);
  head->At("lv_label")->setString(tr("loc_hero_level", {sender.senderLv}));
}

// Only messages in the alliance channel get a title before the name, and only if the sender's job
// has one.
std::string GetSender(const ChatMessageRecord& message) {
  const std::string name = tr("loc_chat_server_name", {message.baseChat.senderName});
  const std::string title = GetCorpsJobName(message.baseChat.title);
  if (message.channelType != CHAT_TYPE::alliance || title.empty()) return name;
  const auto color = CORPS_JOB_RICH_COLOR.at(message.baseChat.title);
  return tr("loc_chat_corps_name", {color, title}) + name;
}

// Measures the label, so its text must be set first. The line count is the label's height over the
// font size of desc_label, rounded down, and adds one unit per line: a height of 36 at font size
// 12 gives 3 lines and a bubble of 36 + 24 + 3 = 63.
void ShowBubble(const Ref<Node>& cell, const char* labelName) {
  constexpr double kWidth = 175, kMargin = 24;
  const double height = cell->At(labelName)->getContentSize().height;
  const int lines = static_cast<int>(height / cell->At("desc_label")->getFontSize());
  cell->At("bubble_bg")->setContentSize({kWidth, height + kMargin + lines});
}

void ShowLost(const Ref<Node>& cell, const char* text) {
  cell->playLoop("lose");
  cell->At("lose_label")->setString(tr(text));
}

void ShowRally(const ChatMessageRecord& message, const Ref<Node>& cell) {
  constexpr double kBarWidth = 133;
  const std::int64_t id = message.rally->rallyId;
  const Ref<RallyRecord> rally = GetRallyDataById(id);
  cell->At("desc_label")->setString(message.rally->msg);
  // An unknown rally, one that has started and one whose end time has been reached all look
  // expired.
  if (!rally || rally->state == RallyRecord::kStarted || ServerSeconds() >= rally->gve.endAt) {
    cell->playLoop("expire_rally");
    cell->At("expire_label")->setString(tr("loc_gve_tips_no_team"));
    return;
  }
  cell->playLoop("battle_rally");
  const int members = GetRallyMemberCount(id), most = GetCorpsLimit(CORPS_CONST_KEY::rally_member_max);
  ShowBar(cell->At("exp_progress"), kBarWidth, GetShare(members, most));
  cell->At("exp_label")->setString(ToText(members) + "/" + ToText(most));
  // The order matters: the sender sees the text for their own rally even if they also count as a
  // member.
  cell->At("rally_btn_anim/btn_label")
      ->setString(tr(IsOwnMessage(message) ? "loc_h3o_team_info"
                     : GetIsJoinRally(id)  ? "loc_h3o_check_team"
                                           : "loc_h3o_goto_team"));
}

void ShowMapRally(const ChatMessageRecord& message, const Ref<Node>& cell) {
  const Ref<SLGMilitaryData> military = GetMapRally(message);
  // Without a rally there is nothing to read below, so the cell shows that the share has run out.
  if (!military) return ShowLost(cell, "loc_rally_share_overtime");
  cell->playLoop("muster");
  UpdateMilitaryTargetHead(cell->At("initiate_icon_anim"), cell->At("initiate_label"), *military);
  const auto& line = military->march->line;
  // The last point of the march's line is taken as the target; an empty line leaves the label
  // blank rather than reading past it.
  cell->At("coordinate_label")
      ->setString(line.empty() ? "" : tr("loc_slg_map_coordinate", {line.back().x, line.back().y}));
  const bool hasJoined = HasJoined(*military);
  // The join button and the label saying that the player has joined exclude each other.
  cell->At("muster_anim")->setVisible(!hasJoined);
  SetButtonText(ButtonAt(cell, "jijie"), tr("loc_guild_join_button_2"));
  cell->At("muster_label")->setVisible(hasJoined);
  cell->At("muster_label")->setString(tr("loc_slg_monster_assemble_info_4"));
  // All five heads are filled each time. With two joiners, slots 0 and 1 show players and slots 2
  // to 4 get the "join" skin. A march whose sender is not in the player map still takes its slot,
  // drawn from an empty record.
  for (int slot = 0; slot < kHeadSlots; ++slot) {
    const Ref<Node> head = cell->At("player_anim" + ToText(slot + 1));
    const auto march = slot < Count(military->joiner) ? military->joiner[slot] : Ref<SLGMarchData>();
    const auto found = march ? military->player.find(march->senderId) : military->player.end();
    const bool isKnown = found != military->player.end() && found->second;
    const PlayerSimpleRecord player = isKnown ? *found->second : PlayerSimpleRecord();
    UpdatePlayerHeadAndFrame(head, player.headIcon.cfgId, player.headFrame.cfgId, "ordinary", player.nation);
    if (!march) head->setSkin("join");
  }
}

}  // namespace

void ChatMessages::OnOpenWindow() {
  // Countdowns from the last time the window was open would otherwise go on updating labels of old
  // rows.
  curChannelNewMsgNum_ = 0;
  countdowns_.Clear();
}

// ---- The list ----

void ChatMessages::PrepareChatData(const ChatPage& page) {
  page_ = page;
  const bool isPrivate = page.type == CHAT_TYPE::private_;
  // Only private conversations are picked by a target here; other pages ask with 0.
  chatMsgList_ = GetChatMsgListByType(page.type, true, isPrivate ? gChatData.privateTargetId : 0);
  // The conversations about all applications share a list.
  if (page.type == CHAT_TYPE::migration) {
    // Drops the rows of other applications, so that only the conversation of this page's target
    // remains.
    std::erase_if(chatMsgList_, [&](const ChatRow& row) { return row.targetId != page.targetId; });
  }
}

void ChatMessages::UpdateChatList(bool isKeepPosition) {
  Ref<GUIScrollSlider>& list = lists_[GetArea(page_.type)];
  // A list is made when its area is first shown and then reused by each page that maps to the
  // area.
  if (!list) list = CreateMessageList(PartAt(chat_.root, GetArea(page_.type)));
  // With no rows, zero equals the row count, so CountNewMessage treats the player as being at the
  // newest message.
  if (chatMsgList_.empty()) curShowMaxIdx_ = curChannelNewMsgNum_ = 0;
  list->refresh();
  if (!isKeepPosition && !chatMsgList_.empty()) list->jumpToRow(Count(chatMsgList_) - 1);
}

void ChatMessages::UpdateChatInfo() const {
  // The other views list players, notices or applications.
  constexpr std::string_view kViews[] = {"world", "convert_chat", "private_word", "corps", "corps_plus"};
  // The skin of the root tells which view shows; the notice stays hidden in views without
  // messages, even if the count is above zero.
  const bool hasMessages = Holds(kViews, chat_.root->getSkin());
  PartAt(chat_.root, "tips_up")->setVisible(false);
  PartAt(chat_.root, "tips_down")->setVisible(hasMessages && curChannelNewMsgNum_ > 0);
  PartAt(chat_.root, "tips_down/number_label1")->setString(tr("loc_chat_new_massage", {curChannelNewMsgNum_}));
}

bool ChatMessages::CountNewMessage() {
  // Compares with the rows loaded at this moment, so call it before PrepareChatData adds the new
  // one. With 10 rows and the tenth in view the count becomes 0 and the result is false; with the
  // eighth in view the count grows by one. After a reload to 11 rows, a reader at 10 would wrongly
  // seem to be behind.
  const bool isAtNewest = curShowMaxIdx_ == Count(chatMsgList_);
  curChannelNewMsgNum_ = isAtNewest ? 0 : curChannelNewMsgNum_ + 1;
  return !isAtNewest;
}

// The callbacks keep `this` and read chatMsgList_ when called, so this object must outlive its
// lists, and each list shows whatever rows were prepared last.
Ref<GUIScrollSlider> ChatMessages::CreateMessageList(const Ref<Node>& area) {
  const auto list = CreateList(
      area,
      {.count = [this] { return Count(chatMsgList_); },
       .fileOf = [](int kind) -> std::string {
         if (kind == Row::time) return "time_popup_chat.ani";
         return kind == Row::notice ? "tips_messages_3type_chat.ani" : kChatMessageCell;
       },
       .height = [](int kind) { return kind < Row::other ? kHeights[kind] : kind; },
       .kind = [this](int index) { return GetRowKind(index); },
       .show = [this](int index, const Ref<Node>& row) { ShowRow(index, row); },
       .click =
           [this](int index, const Ref<Node>& button) {
             // Time rows carry no message, so taps on them end here.
             const Ref<ChatMessageRecord> message = chatMsgList_[index].message;
             const Ref<Node> cell = lists_[GetArea(page_.type)]->GetItem(index);
             if (message) OnMessageButton(message, cell, button->buttonType());
           }});
  list->callbackSliderUpdatePosition =
      [this](const Ref<GUIScrollSlider>& moved, int index, const Ref<Node>& row, double) {
        OnRowMoved(moved, index, row);
      };
  return list;
}

int ChatMessages::GetRowKind(int index) const {
  // An index past the end counts as a time row, which keeps the lookup below within the rows.
  if (index >= Count(chatMsgList_) || chatMsgList_[index].isTime) return Row::time;
  const ChatMessageRecord& message = *chatMsgList_[index].message;
  // The first match wins. A place or rally that is no longer valid fails its test and falls
  // through to the message's own height.
  if (IsNotice(message)) return Row::notice;
  if (IsPlace(message)) return Row::mapUnit;
  if (GetMapRally(message)) return Row::mapRally;
  if (IsFriendWar(message)) {
    // Sent at 1000, a challenge is open up to 4599 and over from 4600. ShowFriendWar uses the same
    // limit, so height and look change together.
    return ServerSeconds() < message.baseChat.sendTime + kFriendWarSeconds ? Row::friendWar : Row::friendWarOver;
  }
  // Here the kind is the height itself. The lower bound keeps small heights from being read as a
  // fixed kind: 64 stays 64, while 0 becomes 8 and not a time row.
  return std::max<int>(message.cellHeight, Row::other);
}

// The newest row is in view once its lower end has come up to the list's own.
void ChatMessages::OnRowMoved(const Ref<GUIScrollSlider>& list, int index, const Ref<Node>& row) {
  const int count = Count(chatMsgList_);
  if (index >= count) return;
  const ChatRow& entry = chatMsgList_[index];
  const bool isNotice = entry.message && IsNotice(*entry.message);
  // Time rows have no end node, so they leave curShowMaxIdx_ as it was.
  const Ref<Node> end = entry.isTime ? Ref<Node>() : row->Find(isNotice ? "tips" : "bubble_bg");
  if (end) {
    const double distance = end->GetWorldBoundingBox().y - list->GetWorldBoundingBox().y;
    // The bottom edge may lie a little off the list's own: 0 to 20 units above it for a bubble, 6
    // either way for a notice.
    const double lowest = isNotice ? -6 : 0, highest = isNotice ? 6 : 20;
    const bool isAbove = distance > highest && index == count - 1;
    // For the last of 10 rows, index 9, a bubble 12 above the edge gives 10, which equals the
    // count. At -5 it is still cut off and gives 9. The last row also counts when it lies higher
    // than the range, as in a list that is not full.
    curShowMaxIdx_ = (distance >= lowest && distance <= highest) || isAbove ? index + 1 : index;
  }
  // Redraws the notice only when the end is reached and something was unread, not on every
  // movement.
  if (curShowMaxIdx_ != count || curChannelNewMsgNum_ == 0) return;
  curChannelNewMsgNum_ = 0;
  UpdateChatInfo();
}

// ---- The rows ----

void ChatMessages::ShowRow(int index, const Ref<Node>& row) {
  const ChatRow& entry = chatMsgList_[index];
  if (entry.isTime) return row->At("time_label")->setString(GetSendTimeStr(entry.sendTime));
  const ChatMessageRecord& message = *entry.message;
  if (!IsNotice(message)) return ShowMessage(message, row);
  const std::string& key = message.cfg->cfgId;
  row->setSkin(key == "loc_chat_corps_notice_1" ? "green" : key == "loc_chat_corps_notice_2" ? "red" : "blue");
  row->At("desc_label")->setString(GetChatCfgText(*message.cfg));
}

void ChatMessages::ShowMessage(const ChatMessageRecord& message, const Ref<Node>& cell) {
  // The list creates each message row from the other players' file, so the player's own messages
  // are switched here. This comes before any label is looked up, since the change replaces the
  // cell's layout.
  const std::string file = IsOwnMessage(message) ? kOwnMessageCell : kChatMessageCell;
  if (cell->getFile() != file) cell->changeFile(file);
  ShowHead(message, cell->At("player_head"));
  cell->At("name_label")->setString(GetSender(message));

  // Each special kind returns early. One whose record is missing ends up as plain text, except a
  // shared place or map rally, which shows as lost.
  if (message.content == "rally" && message.rally) return ShowRally(message, cell);
  if (IsFriendWar(message)) return ShowFriendWar(message, cell);
  if (message.content == "mapUnit") {
    if (!IsPlace(message)) return ShowLost(cell, "loc_position_share_overtime");
    const ChatMapUnitRecord& place = *message.mapUnit;
    cell->playLoop("coordinate");
    cell->At("desc_label")->setString(tr("loc_guild_share_position_title"));
    cell->At("info_label")->setString(place.cityPlayer ? place.cityPlayer->name : GetSLGUnitName(*place.unit));
    cell->At("coordinate_label")->setString(tr("loc_slg_map_coordinate", {place.unit->point.x, place.unit->point.y}));
    return;
  }
  if (message.content == "mapRally") {
    ShowMapRally(message, cell);
    return ShowBubble(cell, "desc_label");
  }
  if (message.content == "equip" && message.equip) {
    cell->playLoop("equip");
    cell->At("equip_label")->setString(tr("loc_hero_equipment_share_word", {GetChatEquipName(*message.equip)}));
    // This look has its text in equip_label, so the bubble is sized by that label.
    return ShowBubble(cell, "equip_label");
  }
  cell->playLoop("talk");
  cell->At("desc_label")->setString(GetChatText(message));
  // The button is optional in the layout, hence Find and the test; the translation mark is touched
  // only along with it.
  if (const Ref<Node> button = cell->Find("translate_anim")) {
    const bool isTranslated = message.text && message.text->content2;
    IsShowTranslateBtn(button, isTranslated);
    cell->At("decorat")->setVisible(isTranslated);
  }
  ShowBubble(cell, "desc_label");
}

void ChatMessages::ShowFriendWar(const ChatMessageRecord& message, const Ref<Node>& cell) {
  const ChatFriendWarRecord& war = *message.friendWar;
  const std::int64_t end = message.baseChat.sendTime + kFriendWarSeconds;
  cell->At("desc_label")->setString(tr("loc_chat_simple_war"));
  if (ServerSeconds() >= end) {
    cell->playLoop("battle_friendship2");
    cell->At("expire_label")->setString(tr("loc_mail_corps_recommend_expired"));
    return;
  }
  cell->playLoop("battle_friendship1");
  const std::string attacker = war.attacker ? war.attacker->name : "";
  const Ref<Node> state = cell->At("friendship_anim"), fight = state->At("battle_btn_anim");
  // The sender's button is grey, and OnMessageButton ignores "kaizhan" on own messages to match.
  fight->setSkin(IsOwnMessage(message) ? "grey0" : "blue0");
  fight->At("btn_label")->setString(tr("loc_toparena_info_title6"));
  std::string result;
  switch (war.state) {
    case ChatFriendWarRecord::kFighting: result = attacker + tr("loc_guild_friendwar_matching"); break;
    case ChatFriendWarRecord::kLost: result = tr("loc_guild_friendwar_lose", {attacker}); break;
    case ChatFriendWarRecord::kWon: result = tr("loc_guild_friendwar_win", {attacker}); break;
    // In any other state the result stays empty, which also clears a text left from an earlier
    // message.
    default: break;
  }
  const bool isOver = war.state == ChatFriendWarRecord::kLost || war.state == ChatFriendWarRecord::kWon;
  state->setSkin(war.state == ChatFriendWarRecord::kFighting ? "skin2" : isOver ? "skin3" : "skin1");
  // Its labels stand in the cell, or with the rest of the battle.
  const auto labelAt = [&](const char* name) { return (state->Find(name) ? state : cell)->At(name); };
  labelAt("battle_label")->setString(result);
  // At the end the chat is redrawn, and GetRowKind then gives the row its lower, expired form.
  countdowns_.Set(
      labelAt("time_label"),
      {.endTime = end,
       .text =
           [](std::int64_t seconds) {
             return tr("loc_guild_friendwar_countdown", {timeutils::FormatTimePeriod2(seconds)});
           },
       .ended = redrawSoon_,
       .exactEnd = ToMilliseconds(end)});
  // Fills the label now instead of leaving it until the next frame's OnUpdate.
  countdowns_.Update();
}

// ---- Taps on a message ----

void ChatMessages::OnMessageButton(const Ref<ChatMessageRecord>& message, const Ref<Node>& cell,
                                   const std::string& type) {
  // Tapping one's own head does nothing.
  if (type == "player" && !IsOwnMessage(*message)) ShowOtherPlayerTips(cell->At("player_head"), message, page_.type);
  // The button of a rally has no type of its own.
  if (type != "player" && message->rally) GoToRally(chat_, message->rally->rallyId);
  if (type == "equip" && message->equip) {
    constexpr double kPanelWidth = 290;
    ShowEquipTips(
        {.parent = chat_.root,
         .equipData = message->equip,
         .skinName = "chat",
         .anchorPoint = Point{0, 1},
         .worldPos = Point{kPanelWidth, chat_.GetScreenSize().height},
         .isTouchEndClose = true});
  }
  if (type == "fanyi") Translate(*message, cell->At("translate_anim"));
  if (type == "coordinate") JumpToPoint(*message);
  if (type == "jijie") {
    const Ref<SLGMilitaryData> military = GetMapRally(*message);
    // Joining is tested again at the tap, as the rally may have changed since the cell was drawn.
    if (military && !HasJoined(*military)) InitiateClick(chat_, *military);
  }
  if (type == "kaizhan" && !IsOwnMessage(*message)) FightFriend(*message);
  if (type == "huifang" && message->friendWar) RequestBattleReplayByID(message->friendWar->replayId);
}

void ChatMessages::Translate(const ChatMessageRecord& message, const Ref<Node>& button) const {
  // With no text or a translation already there, a redraw is enough and no request is made.
  if (!message.text || message.text->content2) return RedrawChat(true);
  const auto [channel, target] = GetAddress(page_);
  OverSeasTranslateStr(
      {.chat = TranslateChat{channel, target, {message.baseChat.id}}}, button, {},
      [page = page_.type, id = message.baseChat.id, target = target](const PlayerText& text, const PlayerText&) {
        UpdateOneChatMsgHeight(page, id, text, target);
        RedrawChat(true);
      });
}

void ChatMessages::JumpToPoint(const ChatMessageRecord& message) const {
  // Pages other than the alliance's and private ones keep the request's default type and the
  // page's own target. A private page takes its target from gChatData, as PrepareChatData does.
  ChatJumpRequest request{.targetId = page_.targetId, .msgId = message.baseChat.id};
  if (page_.type == CHAT_TYPE::alliance) request.type = ChatType::alliance;
  if (page_.type == CHAT_TYPE::private_) {
    request.type = ChatType::private_;
    request.targetId = gChatData.privateTargetId;
  }
  RequestChatJumpSLGPoint(request, [](const ChatJumpReply& reply) {
    if (reply.valid) JumpSLGMapPos(reply.point);
  });
}

void ChatMessages::FightFriend(const ChatMessageRecord& message) const {
  // Copied into the callback, so the battle keeps its target and message even if the page changes
  // while the player picks a line-up.
  const FriendBattleParam battle{.type = 2, .targetId = page_.targetId, .msgId = message.baseChat.id};
  OpenEmbattleWindow(EmbattleWindowParam{
      .emBattleType = 1, .callback = [battle] {
        // Refused only if all three checks fail: a hero, an army or an elite formation alone is
        // enough to attack.
        if (!CheckHeroCampHaveAttackHero() && !DataBuilding.hasArmyAvailableAttack() &&
            !CheckEliteArmyAttackFormation()) {
          return WarnKey("loc_no_army");
        }
        RequestBattleFirendData(battle);
      }});
}
