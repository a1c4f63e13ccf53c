// The chat's requests and their answers.
#include <algorithm>

#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/chat/windows/window_322_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// Reaches the conversation by one of two paths. An open chat window is told by an event, and the
// partner travels in gChatData; otherwise a new window gets the partner as its parameter.
void ShowConversation(std::int64_t playerId) {
  if (WindowManager.GetCurrentWindowManager().IsWindowShow(ChatWindowParam::kWindow)) {
    // Must be set before the event is posted, since the event itself carries no partner.
    gChatData.curPrivateTargetId = playerId;
    PostEvent(EVENT_TYPE::e_event_type_chat_skip_to_private);
  } else {
    OpenWindow(ChatWindowParam{.pageType = CHAT_TYPE::private_, .privateTargetId = playerId});
  }
}

// Builds the entry from what the caller already knows of the player, for a conversation that has
// no record yet. It starts with no unread messages and no last message.
Ref<PrivateChatRecord> MakeConversation(const PrivateChatTargetParam& target, bool isOnline) {
  const auto player = MakeRef<PlayerSimpleRecord>();
  player->playerId = target.targetId;
  player->name = target.targetName;
  player->level = target.targetLevel;
  player->nation = target.targetNation;
  player->headIcon = target.targetHeadIcon;
  player->headFrame = target.targetHeadFrame;
  return MakeRef(PrivateChatRecord{
      .type = "CHAT_FRIEND",
      .targetId = target.targetId,
      .online = isOnline,
      .player = MakeRef(PlayerCardRecord{player, target.targetAlliance})});
}

}  // namespace

// ---- Messages ----

void RequestChatData(const ChatHistoryParam& param, std::function<void()> callback) {
  // corpsId is copied when the request is sent and compared when the answer comes. If the player
  // asked in alliance 7 and is in alliance 9 by then, nothing is stored.
  const auto onReply = [param, callback, corpsId = gCorpsData.corpsId](const ChatHistoryReply* reply) {
    // When the player leaves his alliance, its messages go, including those still on their way.
    const bool isLost = param.channel == ChatType::alliance && corpsId != gCorpsData.corpsId;
    if (reply && !isLost) {
      if (param.channel == ChatType::private_ && param.targetId != 0) {
        // The history replaces the stored conversation, so the list is emptied even when the reply
        // holds no messages.
        gChatData.privateMsgList[param.targetId].clear();
        if (!reply->messages.empty()) {
          RequestChatRead(ChatType::private_, reply->messages.back()->baseChat.id, param.targetId);
        }
      }
      for (const auto& message : reply->messages) {
        // The message may be there already: a push was faster, or the same history has come twice.
        DropChatMsg(param.channel, message->baseChat.id, param.targetId);
        // Passed as not new, because history isn't a fresh arrival.
        AddOneChatMsg(param.channel, message, false, param.targetId, param.lockAddMsgEvent);
      }
    }
    // Runs even when the reply is null or was discarded, so a caller waiting to open a window
    // isn't left hanging.
    if (callback) callback();
  };
  SendRequest(ChatHistoryRequest{param.channel, param.targetId}, onReply);
}

void ResetChatData() {
  for (const auto& [channel, group] :
       {std::pair(ChatType::scrumGroup, gChatData.chatScrumGroup), std::pair(ChatType::chatKVK, gChatData.chatKVK)}) {
    if (!group) continue;
    // Emptied before the request, so the old lines are gone while the history is on its way. The
    // cast relies on both group channels having the same number in ChatType and CHAT_TYPE.
    ClearChatMsgByType(static_cast<int>(channel));
    RequestChatData({.channel = channel, .targetId = group->targetId});
  }
}

void RequestSendChatMsg(ChatType channel, const std::string& content, std::int64_t targetId,
                        std::function<void()> callback) {
  SendRequest(ChatSendRequest{channel, content, targetId}, std::move(callback));
}

void RequestReportChatMsg(ChatType channel, std::int64_t chatId, std::function<void()> callback) {
  SendRequest(ChatReportRequest{channel, chatId}, std::move(callback));
}

void RequestChatRead(ChatType channel, std::int64_t chatId, std::int64_t targetId, std::function<void()> callback) {
  const Ref<PrivateChatRecord> read = GetPrivateChatByPlayerId(targetId);
  // Remembers how many messages were unread at the time of sending; only these are taken off when
  // the answer comes.
  const int unread = read ? read->unread : 0;
  SendRequestQuietly(ChatReadRequest{channel, chatId, targetId}, [=](const EmptyReply* reply) {
    // Looked up again, because the conversation may have been closed or replaced while the request
    // was under way. Other channels keep no count here.
    const Ref<PrivateChatRecord> conversation =
        reply && channel == ChatType::private_ ? GetPrivateChatByPlayerId(targetId) : Ref<PrivateChatRecord>();
    if (conversation) {
      // With 5 unread at sending and 2 more arriving meanwhile, 7 - 5 leaves 2. If two such
      // requests overlap, both subtract the same 5, and the floor of 0 keeps the count from going
      // negative.
      conversation->unread = std::max(conversation->unread - unread, 0);  // the partner may have written since
      PostEvent(EVENT_TYPE::e_event_type_update_private_chat_red_point);
    }
    if (callback) callback();
  });
}

// Stores the line locally and sends nothing to the server. Needs gCorpsData.corpsInfo to be set,
// as it is dereferenced without a check.
void SendOneTestChatMsg() {
  const auto message = MakeRef<ChatMessageRecord>();
  message->baseChat = {
      .id = 100'000,
      .senderId = DataPlayer.GetPlayerID().value_or(0),
      .senderName = GetOwnName(),
      .senderLv = 10,
      .title = 1,
      .sendTime = ServerMilliseconds(),
      .headIcon = gPlayerData.useHead,
      .headFrame = gPlayerData.useFrame,
      .alliSimple = GetSimpleAlliance(*gCorpsData.corpsInfo)};
  message->baseChat.alliSimple->alliId = gCorpsData.corpsId;
  message->content = "text";
  message->text = ChatTextRecord{.content = "123"};
  AddOneChatMsg(ChatType::alliance, message, true);
}

// ---- Private conversations ----

void PrivateChatTarget(const PrivateChatTargetParam& target) {
  // The server opens the conversation first, and its answer tells whether the partner is online. A
  // known conversation loads its history before it is shown; a new one gets a local record and is
  // shown at once.
  RequestOpenOrClosePrivateChat(target.targetId, false, [target](bool isOnline) {
    const auto show = [playerId = target.targetId] { ShowConversation(playerId); };
    if (const Ref<PrivateChatRecord> conversation = GetPrivateChatByPlayerId(target.targetId)) {
      conversation->online = isOnline;
      RequestChatData({.channel = ChatType::private_, .targetId = target.targetId, .lockAddMsgEvent = true}, show);
    } else {
      // Stored before it is shown, so that the window can find the conversation by its partner.
      UpdateOnePrivateChatData(MakeConversation(target, isOnline));
      show();
    }
  });
}

void RequestPrivateChatList(std::function<void()> callback) {
  SendRequest(PrivateChatListRequest{}, [callback](const PrivateChatListReply* reply) {
    // An empty reply doesn't mean an empty list: a conversation that has just begun stays.
    if (reply && !reply->group.empty()) UpdatePrivateChatList(reply->group);
    if (callback) callback();
  });
}

void RequestOpenOrClosePrivateChat(std::int64_t playerId, bool isClose, std::function<void(bool)> callback) {
  SendRequest(PrivateChatOpenRequest{playerId, isClose}, [=](const PrivateChatOpenReply& reply) {
    // Record and messages are dropped only once the server has answered. Opening changes nothing
    // here; the caller creates the record if it needs one.
    if (isClose) {
      DeleteOnePrivatePlayer(playerId);
      gChatData.privateMsgList.erase(playerId);
      // The closed conversation's unread messages no longer count towards the total.
      PostEvent(EVENT_TYPE::e_event_type_update_private_chat_red_point);
    }
    if (callback) callback(reply.targetOnline);
  });
}

// ---- The block list ----

void RequestShieldList(bool detail, std::function<void()> callback) {
  SendRequest(ShieldListRequest{detail}, [callback](const ShieldListReply* reply) {
    // An empty reply leaves the stored block list as it is. Unblocking therefore removes its entry
    // itself instead of fetching the list again.
    if (reply && !reply->banAt.empty()) UpdateShieldData(reply->banAt, reply->players);
    if (callback) callback();
  });
}

void RequestShieldPlayer(std::int64_t playerId, const std::string& playerName, bool ban,
                         std::function<void()> callback) {
  if (ban && GetShieldDataByPlayerId(playerId)) {
    return WarnKey("loc_player_blocked_tips", {playerName});
  }
  SendRequest(ShieldPlayerRequest{playerId, ban}, [=](const EmptyReply&) {
    // Shared last step of both branches. It must run after the block list has changed, so that
    // listeners to the event read the new state.
    const auto finish = [callback] {
      PostEvent(EVENT_TYPE::e_event_type_shield_list_change);
      if (callback) callback();
    };
    if (ban) {
      WarnKey("loc_player_block_succ_tips", {playerName});
      // The answer to a block is empty, while a stored entry needs its banAt, so the list is
      // fetched again and finish waits for it.
      RequestShieldList(false, finish);
    } else {
      GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_player_unblock_tips", {playerName}));
      RemoveShieldDataByPlayerId(playerId);
      finish();
    }
  });
}

// ---- Places on the shared maps ----

void RequestChatJumpSLGPoint(const ChatJumpRequest& param, std::function<void(const ChatJumpReply&)> callback) {
  // The wrapper lets a caller pass an empty callback, which would throw if it were called.
  SendRequest(param, [callback](const ChatJumpReply& reply) {
    if (callback) callback(reply);
  });
}

void RequestShareSLGPoint(const ShareSLGPointRequest& param, std::function<void()> callback) {
  SendRequest(param, std::move(callback));
}
