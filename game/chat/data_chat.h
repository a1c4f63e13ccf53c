// Chat: the channels, the private conversations, the block list, and the translation of what players write.
//
// The server's channels: 0 world, 2 alliance, 4 private, 5 server transfer, 6 scrum-war group, 7 cross-server group.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "game/player/player_records.h"
#include "host/ref.h"

class Node;
struct AllianceSimpleRecord;

struct ChatData {
  std::int64_t lastSendTime = 0;  // ms of server time: the last message on a channel other than private
};
extern ChatData gChatData;

void ClearChatData();
void ChatPushHandler(int type, int msgId, std::string_view data);

// ---- Messages ----

struct ChatBaseRecord {
  std::int64_t id = 0;  // of the message, in its channel
  std::int64_t senderId = 0;
  std::string senderName;
  int senderLv = 0, senderNation = 0;
  int title = 0;              // in the alliance, of CORPS_JOB_TYPE; 0: none
  std::int64_t sendTime = 0;  // ms as it comes, seconds once it is stored
  CosmeticRecord headIcon, headFrame;
  Ref<AllianceSimpleRecord> alliSimple;  // empty without an alliance
};
struct ChatMessageRecord {
  ChatBaseRecord baseChat;
};
// Stores a message in the list of its channel (of CHAT_TYPE), or in saveChannel's alone when one is given.
void AddOneChatMsg(int channel, const Ref<ChatMessageRecord>& chatMsgData, bool isNewMsg, std::int64_t targetId = 0,
                   bool lockAddMsgEvent = false, int saveChannel = 0);
void ClearChatMsgByType(int channelType);

struct ChatHistoryParam {
  int channel = 0;
  std::int64_t targetId = 0;     // the conversation; 0 for world and alliance
  bool lockAddMsgEvent = false;  // without an event a message
};
void RequestChatData(const ChatHistoryParam& param, std::function<void()> callback = {});
// The message enters the channel when the server pushes it back.
void RequestSendChatMsg(int channel, const std::string& content, std::int64_t targetId,
                        std::function<void()> callback = {});

// ---- Private chat and the block list ----

struct PrivateChatTargetParam {
  std::int64_t targetId = 0;  // the player
  std::string targetName;
  int targetLevel = 0;
  CosmeticRecord targetHeadIcon, targetHeadFrame;
  Ref<AllianceSimpleRecord> targetAlliance;  // empty without an alliance
};
// Opens the conversation with a player in the chat window.
void PrivateChatTarget(const PrivateChatTargetParam& target);
void RequestPrivateChatList(std::function<void()> callback = {});
void RequestShieldList(bool detail, std::function<void()> callback = {});  // detail: with the blocked players' records

// ---- Translation ----

struct TranslateReportMsg {  // the message left on a battle report
  int pvpType = 0;
  std::int64_t reportId = 0;
};
// What is to be translated: one of the fields.
struct TranslateParam {
  std::optional<TranslateReportMsg> reportMsg;
};

// Whether texts of players can be translated, so that there are buttons for it.
bool IsShowTranslateAni();
// Translates once: the button's skin tells how far it is ("translate", "circle", "complete"). The label, when one is
// given, shows the result. A mail also has a translated title.
void OverSeasTranslateStr(const TranslateParam& param, const Ref<Node>& button, const Ref<Node>& label,
                          std::function<void(const std::string& text, const std::string& title)> callback = {});
