/*
 * Keeps the chat's state in `gChatData`: messages by channel and by private partner,
 * conversations, unread counts and the block list. A message enters through UpdateOneChatMsg or
 * AddOneChatMsg, which measure its row, remember its key, put it into its list and often into a
 * preview list too, count it as unread and post an event. The lists share one record, so a change
 * to it shows in each. Blocked senders are filtered out when rows are read, not when messages are
 * stored. Times of messages are turned from milliseconds into seconds on entry, and the
 * comparisons here rely on that.
 */
#include "game/chat/data_chat.h"

#include <algorithm>

#include "game/common/crash_report.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_quality.h"
#include "game/player/transfer.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"

ChatData gChatData;

namespace {

// In messages for each list; the next one pushes out the oldest.
constexpr std::size_t kLongestList = 200;

// Turns the channel of a message into the number its list is kept under. A channel without a case
// of its own falls to the world's list.
int GetListKey(ChatType channel) {
  switch (channel) {
    case ChatType::alliance: return CHAT_TYPE::alliance;
    case ChatType::transfer: return CHAT_TYPE::migration;
    case ChatType::private_: return CHAT_TYPE::private_;
    case ChatType::scrumGroup: return CHAT_TYPE::scrumGroup;
    case ChatType::chatKVK: return CHAT_TYPE::chatKVK;
    case ChatType::allianceNotice: return CHAT_TYPE::allianceNotice;
    default: return CHAT_TYPE::world;
  }
}

// Another alliance, partner or group counts its messages anew.
std::tuple<ChatType, std::int64_t, std::int64_t> GetKey(ChatType channel, std::int64_t targetId, std::int64_t id) {
  // The caller's target is ignored for the world and the alliance. Message 5 gives {world, 0, 5}
  // whatever the target, but {private_, 7, 5} and {private_, 8, 5} for partners 7 and 8, so equal
  // ids don't collide.
  const bool isWorld = channel == ChatType::world, isAlliance = channel == ChatType::alliance;
  return {channel, isWorld ? 0 : isAlliance ? gCorpsData.corpsId : targetId, id};
}

// The list of a channel, or of a private conversation; null when there is none.
ChatMessageList* FindList(int channelType, std::int64_t targetId) {
  // Looks up without creating an entry, so asking about an unknown partner leaves the data
  // unchanged. The target counts for private messages only.
  if (channelType == CHAT_TYPE::private_) {
    const auto found = gChatData.privateMsgList.find(targetId);
    return found == gChatData.privateMsgList.end() ? nullptr : &found->second;
  }
  const auto found = gChatData.chatMsgList.find(channelType);
  return found == gChatData.chatMsgList.end() ? nullptr : &found->second;
}

// Searches the list one by one. Null means there is no such list, or that the message was dropped
// or pushed out of it.
Ref<ChatMessageRecord> FindMessage(int channelType, std::int64_t targetId, std::int64_t id) {
  const ChatMessageList* list = FindList(channelType, targetId);
  if (!list) return {};
  const auto found = std::ranges::find_if(*list, [=](const auto& message) { return message->baseChat.id == id; });
  return found == list->end() ? Ref<ChatMessageRecord>() : *found;
}

void Append(ChatMessageList& list, const Ref<ChatMessageRecord>& message) {
  // Makes room first, so the list doesn't grow past the limit. The key in `chatMsgMap` stays, and
  // a message pushed out here is still taken as known later.
  if (list.size() >= kLongestList) list.pop_front();
  list.push_back(message);
}

// The height of the message's row in the chat window, where it stands in a speech bubble below its sender's name. It
// isn't needed for rows whose look doesn't depend on a text.
int MeasureRow(const ChatMessageRecord& message) {
  constexpr int kInvitation = 86;
  if (message.content == "rally") return kInvitation;
  // One hidden cell is built at the first need and reused for measuring, since loading it for each
  // message would be wasteful. ClearChatData lets go of it.
  Ref<Node>& cell = gChatData.msgAnim;
  if (!cell) cell = Node::createNodeFromFile(kChatMessageCell);
  const char* look = message.content == "equip" ? "equip" : "talk";
  // Done only on a change, so that measuring many messages of one look doesn't restart the
  // animation each time.
  if (cell->getCurrentAnimation() != look) cell->playLoop(look);

  std::string text;
  const char* labelName = "desc_label";
  if (message.equip) {
    labelName = "equip_label";
    text = tr("loc_hero_equipment_share_word", {GetChatEquipName(*message.equip)});
  } else if (message.mapUnit || message.mapRally) {
    // What it says once the place or the rally is gone.
    labelName = "lose_label";
    text = tr(message.mapUnit ? "loc_position_share_overtime" : "loc_rally_share_overtime");
  } else {
    text = GetChatText(message);
  }
  const Ref<Node> label = cell->At(labelName);
  label->setString(text);

  constexpr int kBubble = 24, kName = 13, kSingleLine = 4, kTranslateButton = 10;
  const double height = label->getContentSize().height;
  // Rounded down to whole lines, each of which adds 1 to the height. A label 60 high with font
  // size 20 has 3 lines and gives 60 + 24 + 3 + 13 = 100; one of 20 has a single line and gives 20
  // + 24 + 1 + 13 + 4 = 62. The translate button adds 10 to either.
  const int lines = static_cast<int>(height / label->getFontSize());
  return static_cast<int>(height) + kBubble + lines + kName + (lines == 1 ? kSingleLine : 0) +
         (IsShowTranslateAni() ? kTranslateButton : 0);
}

// Private messages stay when they are older than the block.
bool IsBlocked(const ChatMessageRecord& message) {
  const Ref<ChatShieldRecord> shield = GetShieldDataByPlayerId(message.baseChat.senderId);
  // The block's time is in milliseconds and the message's already in seconds. A block at 5000
  // becomes 5, so a private message sent at 5 stays and one sent at 6 is hidden. In other channels
  // the time makes no difference.
  return shield && (message.channelType != CHAT_TYPE::private_ || message.baseChat.sendTime > shield->banAt / 1000);
}

// The strip's list that shows the message, too; 0 for none.
int GetStripList(const ChatMessageRecord& message, bool isNewMsg) {
  switch (message.channelType) {
    case CHAT_TYPE::world:
    case CHAT_TYPE::scrumGroup: return CHAT_TYPE::preview;
    case CHAT_TYPE::alliance: return CHAT_TYPE::previewAlliance;
    // A private message reaches the strip only when it is new and comes from the partner, so
    // neither history nor the player's own words appear there.
    case CHAT_TYPE::private_: return isNewMsg && !IsOwnMessage(message) ? CHAT_TYPE::preview : 0;
    default: return 0;
  }
}

void CountUnread(int channelType, std::int64_t targetId) {
  switch (channelType) {
    case CHAT_TYPE::world:
    case CHAT_TYPE::alliance:
    case CHAT_TYPE::scrumGroup:
    case CHAT_TYPE::chatKVK: ++gChatData.chatChannelRedPoints[channelType]; break;
    // Counted by target rather than by channel, because each application has its own chat. Private
    // messages are counted in their conversation instead.
    case CHAT_TYPE::migration: ++gChatData.chatTransferZoneRed[targetId]; break;
    default: break;
  }
}

// Begins a conversation with the sender.
void AddConversation(const Ref<ChatMessageRecord>& message, bool isNewMsg) {
  const ChatBaseRecord& chat = message->baseChat;
  // No player record comes with a message, so one is put together from the sender's fields that
  // the message carries.
  const auto sender = MakeRef<PlayerSimpleRecord>();
  sender->playerId = chat.senderId;
  sender->name = chat.senderName;
  sender->level = chat.senderLv;
  sender->nation = chat.senderNation;
  sender->headIcon = chat.headIcon;
  sender->headFrame = chat.headFrame;
  // The sender has just written, so he is taken to be online. An old message from the history
  // starts with nothing unread.
  UpdateOnePrivateChatData(MakeRef(PrivateChatRecord{
      .type = "CHAT_FRIEND",
      .targetId = message->targetId,
      .unread = isNewMsg ? 1 : 0,
      .online = true,
      .lastMsg = message,
      .player = MakeRef(PlayerCardRecord{sender, chat.alliSimple})}));
}

void UpdateConversation(const Ref<ChatMessageRecord>& message, bool isNewMsg) {
  // A blocked message changes neither the last message nor the unread count, and it begins no
  // conversation. The check needs the send time in seconds, so AddOneChatMsg converts it
  // beforehand.
  if (IsBlocked(*message)) return;
  const Ref<PrivateChatRecord> conversation = GetPrivateChatByPlayerId(message->targetId);
  if (conversation) {
    conversation->lastMsg = message;
    // The conversation on the screen is read as it arrives, so its messages aren't counted.
    const bool isSeen = gChatData.curPrivatChatTargetId == message->targetId;
    if (isNewMsg && !IsOwnMessage(*message) && !isSeen) ++conversation->unread;
  } else if (!IsOwnMessage(*message)) {
    // The player's own message doesn't begin a conversation, as its sender fields would describe
    // him and not the partner.
    AddConversation(message, isNewMsg);
  }
}

}  // namespace

bool IsOwnMessage(const ChatMessageRecord& message) { return message.baseChat.senderId == DataPlayer.GetPlayerID(); }

void ClearChatData() {
  // Replaces everything at once, the measuring cell included. Pointers to lists obtained before
  // this are no longer valid.
  gChatData = {};
  gChatData.isLogin = true;
}

// ---- Messages ----

void AddOneChatMsg(ChatType channel, const Ref<ChatMessageRecord>& chatMsgData, bool isNewMsg, std::int64_t targetId,
                   bool lockAddMsgEvent, int saveChannel) {
  if (!chatMsgData) return;
  const Ref<ChatMessageRecord> message = chatMsgData;
  const int channelType = GetListKey(channel);
  // Set before the rest, because the block check, the strip's choice and the clearing of a channel
  // all read it from the record.
  message->channelType = channelType;
  message->targetId = targetId;
  // Comes before the measuring, which builds the item's name from this record.
  if (message->equip) ExtendEquipData(message->equip);
  message->cellHeight = MeasureRow(*message);
  gChatData.chatMsgMap.insert(GetKey(channel, targetId, message->baseChat.id));
  // A message for a separate list ends here: its time stays as it came, and there is no unread
  // count, conversation, strip or event.
  if (saveChannel != 0) return Append(gChatData.chatMsgList[saveChannel], message);

  // Milliseconds to seconds, 90000 to 90. The record itself is changed, so it must pass here just
  // once; a second pass would divide again.
  message->baseChat.sendTime /= 1000;
  if (isNewMsg) CountUnread(channelType, targetId);
  const bool isPrivate = channelType == CHAT_TYPE::private_;
  Append(isPrivate ? gChatData.privateMsgList[targetId] : gChatData.chatMsgList[channelType], message);
  if (isPrivate) UpdateConversation(message, isNewMsg);
  // The same record goes into the strip's list, not a copy, which lets DropChatMsg find it there.
  if (const int strip = GetStripList(*message, isNewMsg)) Append(gChatData.chatMsgList[strip], message);
  gChatData.NewChatMsgData = message;
  // Callers that add many messages can hold the event back and refresh once.
  if (!lockAddMsgEvent) PostEvent(EVENT_TYPE::e_event_type_chat_add_one_msg);
}

void UpdateOneChatMsg(ChatType channel, const Ref<ChatMessageRecord>& chatMsgData, bool isNewMsg, std::int64_t targetId,
                      bool lockAddMsgEvent, int saveChannel) {
  if (!chatMsgData) return;
  const std::int64_t id = chatMsgData->baseChat.id;
  // A known key means the message was stored before, so storing it again would show it twice and
  // count it twice.
  if (!gChatData.chatMsgMap.contains(GetKey(channel, targetId, id))) {
    return AddOneChatMsg(channel, chatMsgData, isNewMsg, targetId, lockAddMsgEvent, saveChannel);
  }
  const Ref<ChatMessageRecord> held = FindMessage(GetListKey(channel), targetId, id);
  // Known but no longer in its list, for example pushed out by newer ones: it must not come back.
  if (!held) return;
  // The one part taken from the newer copy. The rest keeps its converted time and measured height.
  held->friendWar = chatMsgData->friendWar;
  PostEvent(EVENT_TYPE::e_event_type_chat_update_msg);
}

void UpdateOneChatMsgHeight(int channelType, std::int64_t id, const std::string& translateStr, std::int64_t targetId) {
  const Ref<ChatMessageRecord> message = FindMessage(channelType, targetId, id);
  if (!message) return;
  // An empty translation changes no text and just has the row measured again. With one,
  // GetChatText joins it to the original, so the height must follow.
  if (message->text && !translateStr.empty()) message->text->content2 = translateStr;
  message->cellHeight = MeasureRow(*message);
}

void DropChatMsg(ChatType channel, std::int64_t id, std::int64_t targetId) {
  const int channelType = GetListKey(channel);
  const Ref<ChatMessageRecord> message = FindMessage(channelType, targetId, id);
  if (!message) return;
  // The list can't be null here, since the message was just found in it. `message` holds the
  // record while it is erased from both lists.
  std::erase(*FindList(channelType, targetId), message);
  // Asked as if the message were new, because a private one may have entered the strip that way;
  // erasing what isn't there does no harm.
  if (const int strip = GetStripList(*message, true)) std::erase(gChatData.chatMsgList[strip], message);
}

void ClearChatMsgByType(int channelType) {
  if (channelType == CHAT_TYPE::private_) gChatData.privateMsgList.clear();
  gChatData.chatMsgList[channelType].clear();
  gChatData.chatChannelRedPoints.erase(channelType);
  // The alliance's notices are removed along with its messages.
  if (channelType == CHAT_TYPE::alliance) gChatData.chatMsgList[CHAT_TYPE::previewAlliance].clear();
  // This list mixes several channels, so messages are taken out by their own channel instead of
  // emptying it.
  std::erase_if(gChatData.chatMsgList[CHAT_TYPE::preview], [=](const auto& message) {
    return message->channelType == channelType;
  });
}

// ---- What is shown ----

std::vector<ChatRow> GetChatMsgListByType(int channelType, bool isShowTime, std::int64_t targetId) {
  constexpr std::int64_t kBetweenTimes = 300;  // seconds
  const ChatMessageList* list = FindList(channelType, targetId);
  if (!list) return {};
  const std::int64_t now = ServerSeconds();
  std::int64_t lastTime = 0;
  std::vector<ChatRow> rows;
  rows.reserve(list->size());
  for (const auto& message : *list) {
    // Filtered at reading time, so messages of a blocked player that are still stored show again
    // once the block is lifted.
    if (IsBlocked(*message) || (message->content == "mapRally" && IsOwnMessage(*message))) continue;
    const std::int64_t sendTime = message->baseChat.sendTime;
    // A time row needs a message at least 300 seconds old and as far from the last time row. With
    // now 10000, messages at 9000, 9200, 9400 and 9800 get one before 9000 and one before 9400:
    // 9200 is too near to 9000, and 9800 is too recent.
    if (isShowTime && now - sendTime >= kBetweenTimes && sendTime - lastTime >= kBetweenTimes) {
      rows.push_back({.isTime = true, .sendTime = sendTime, .targetId = message->targetId});
      lastTime = sendTime;
    }
    rows.push_back({.message = message, .sendTime = sendTime, .targetId = message->targetId});
  }
  return rows;
}

std::string GetChatText(const ChatMessageRecord& message) {
  if (!message.text) return "";
  const auto& [content, content2] = *message.text;
  // A translation follows the original after two blank lines.
  return content2 ? content + "\n\n\n" + *content2 : std::string(content);
}

std::string GetChatEquipName(const HeroEquipRecord& equip) {
  const Ref<ConfigRow> kind = TD.getTable("ct_hero_equipment").row(equip.cfgId);
  // An item missing from the table gives empty brackets instead of failing.
  return GetEquipNameQualityRichColor(equip.quality) + "[" + (kind ? tr(kind->strValue("name")) : "") + "]";
}

std::string GetChatCfgText(const ChatCfgRecord& cfg) {
  // Yields an empty text past the end, so a notice with too few parameters still gets its
  // sentence.
  const auto param = [&](std::size_t idx) { return idx < cfg.params.size() ? cfg.params[idx] : PlayerText(); };
  const auto tech = [&](std::size_t idx) {
    // The parameter is a row's number written as text; one that isn't a number looks up row 0.
    // With parameters {"P", "12"}, notice 4 names player P and the technology of row 12.
    const Ref<ConfigRow> row = TD.getTable("ct_corps_tech").row(ToWholeNumber(param(idx)).value_or(0));
    return row ? tr(row->strValue("name")) : "";
  };
  const std::string& key = cfg.cfgId;
  if (key == "loc_chat_corps_notice_5") return tr(key, {tech(0)});
  const PlayerText player = param(0);
  if (key == "loc_chat_corps_notice_4") return tr(key, {player, tech(1)});
  if (key == "loc_chat_corps_notice_6" || key == "loc_chat_corps_notice_7") {
    return tr(key, {player, GetCorpsJobName(ToWholeNumber(param(1)).value_or(0))});
  }
  // Other notices take their parameters as they are, in order.
  std::vector<TextArg> args;
  for (const PlayerText& text : cfg.params) args.emplace_back(text);
  return tr(key, args);
}

std::string GetSendTimeStr(std::int64_t sendTime) {
  const auto midnight = [](CalendarDate date) {
    date.hour = date.min = date.sec = 0;
    return timeutils::DateToTimeStamp(date);
  };
  const CalendarDate now = timeutils::TimeStampToDate(ServerSeconds()), sent = timeutils::TimeStampToDate(sendTime);
  const std::int64_t today = midnight(now);
  // An hour before today's midnight lies in yesterday whatever that day's length, so taking its
  // midnight is right even when the clocks change.
  std::int64_t yesterday = midnight(timeutils::TimeStampToDate(today - kHour));
  if (yesterday < 0) {
    // Reached only when the server's time lies near the start of 1970; the bound then becomes 0.
    SendKeyToCrashReporter("chatTimeError", today - kHour);
    yesterday = 0;
  }
  // The nearest case goes first. On 1 January a message from 31 December counts as yesterday's,
  // though its year differs; one from 30 December gets the form with the year.
  if (sendTime >= today) return FillPattern(tr("loc_chat_time_show1"), {sent.hour, sent.min});
  if (sendTime >= yesterday) return FillPattern(tr("loc_chat_time_show2"), {sent.hour, sent.min});
  if (sent.year == now.year) {
    return FillPattern(tr("loc_chat_time_show3"), {sent.month, sent.day, sent.hour, sent.min});
  }
  return FillPattern(tr("loc_chat_time_show4"), {sent.year, sent.month, sent.day, sent.hour, sent.min});
}

// ---- Unread messages ----

int GetChatChannelRedPointNumType(int channelType, int idx) {
  int sum = 0;
  switch (channelType) {
    case CHAT_TYPE::world:
    case CHAT_TYPE::alliance: return FindRecord(gChatData.chatChannelRedPoints, channelType);
    case CHAT_TYPE::migration:
      // Unread counts are kept by chat, so the total is summed over the applications of the asked
      // side. Any other `idx` gives 0.
      if (idx == kOwnApplications) {
        for (const auto& zone : GetTransferZoneApply())
          sum += FindRecord(gChatData.chatTransferZoneRed, zone->audit->chatId);
      } else if (idx == kOthersApplications) {
        for (const auto& entry : GetTransferZoneApprove()) {
          sum += FindRecord(gChatData.chatTransferZoneRed, entry->base.chatId);
        }
      }
      return sum;
    default: return 0;
  }
}

void ClearChatChannelRedPointNumType(int channelType) { gChatData.chatChannelRedPoints.erase(channelType); }

bool GetChatTransferIsRed(std::int64_t targetId) {
  // Looks up without adding an entry for a chat that has no count.
  const auto found = gChatData.chatTransferZoneRed.find(targetId);
  return found != gChatData.chatTransferZoneRed.end() && found->second > 0;
}

void ClearChatTransferIsRed(std::int64_t targetId) { gChatData.chatTransferZoneRed.erase(targetId); }

int GetPrivateChatRedPointNum() {
  int sum = 0;
  for (const auto& conversation : gChatData.privateChatList) sum += conversation->unread;
  return sum;
}

// ---- Private conversations ----

void UpdatePrivateChatList(const std::vector<Ref<PrivateChatRecord>>& privateChatList) {
  // The new list replaces the old one, so both containers are emptied together; they hold the same
  // conversations, in order and by partner.
  gChatData.privateChatList.clear();
  gChatData.privatChatMap.clear();
  for (const auto& group : privateChatList) {
    // The two group chats are kept apart and don't enter the private list, which takes friends
    // with a complete player record only.
    if (group->type == "CHAT_SCRUM_GROUP") gChatData.chatScrumGroup = group;
    if (group->type == "CHAT_KVK") gChatData.chatKVK = group;
    if (group->type != "CHAT_FRIEND" || !group->player || !group->player->player) continue;
    // These messages don't pass through AddOneChatMsg, so their time is converted here.
    if (group->lastMsg) group->lastMsg->baseChat.sendTime /= 1000;
    UpdateOnePrivateChatData(group);
  }
}

void UpdateOnePrivateChatData(const Ref<PrivateChatRecord>& privateChatData) {
  if (!privateChatData) return;
  // The server's unread count is bounded before it is stored.
  privateChatData->unread = BoundLevel(privateChatData->unread);
  // Writes the list and the map in one step, keyed by the partner; changing just one would let
  // them disagree.
  StoreRecord(gChatData.privateChatList, gChatData.privatChatMap, &PrivateChatRecord::targetId, privateChatData);
}

void DeleteOnePrivatePlayer(std::int64_t playerId) {
  DropRecord(gChatData.privateChatList, gChatData.privatChatMap, &PrivateChatRecord::targetId, playerId);
}

int GetPrivateChatNum() { return static_cast<int>(gChatData.privateChatList.size()); }

Ref<PrivateChatRecord> GetPrivateChatByPlayerId(std::int64_t playerId) {
  return FindRecord(gChatData.privatChatMap, playerId);
}

// ---- The block list ----

void UpdateShieldData(const std::map<std::int64_t, std::int64_t>& banAt,
                      const std::map<std::int64_t, Ref<PlayerCardRecord>>& players) {
  gChatData.shieldMap.clear();
  for (const auto& [playerId, time] : banAt) {
    // Each blocked player gets a record even if `players` lacks his card, since the block check
    // needs only the time.
    gChatData.shieldMap[playerId] = MakeRef(ChatShieldRecord{time, FindRecord(players, playerId)});
  }
}

Ref<ChatShieldRecord> GetShieldDataByPlayerId(std::int64_t playerId) {
  return FindRecord(gChatData.shieldMap, playerId);
}

void RemoveShieldDataByPlayerId(std::int64_t playerId) { gChatData.shieldMap.erase(playerId); }
