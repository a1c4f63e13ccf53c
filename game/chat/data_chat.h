// Chat: the messages of the channels, the private conversations, the block list, and the translation of what players
// write.
//
// History comes on request, everything else by push, including the player's own messages. A list holds the latest 200
// messages, oldest first. The strip on the HUD has its own lists, which hold the same records.
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "game/common/enums.h"
#include "game/common/player_text.h"
#include "game/player/player_records.h"
#include "host/ref.h"

class Node;
struct AllianceSimpleRecord;
struct ChatJumpReply;
struct ChatJumpRequest;
struct HeroEquipRecord;
struct ShareSLGPointRequest;
struct SLGUnitData;
struct TranslateReply;

// The server's channels. The lists are kept by CHAT_TYPE, which numbers some of them differently.
enum class ChatType : int {
  world = 0,
  alliance = 2,
  private_ = 4,
  transfer = 5,  // about an application to move to another server
  scrumGroup = 6,
  chatKVK = 7,
  allianceNotice = CHAT_TYPE::allianceNotice,  // only the client has it
};

// ---- Messages ----

struct ChatBaseRecord {
  std::int64_t id = 0;  // of the message, in its channel
  std::int64_t senderId = 0;
  PlayerText senderName;
  int senderLv = 0, senderNation = 0;
  int title = 0;              // in the alliance, of CORPS_JOB_TYPE; 0: none
  std::int64_t sendTime = 0;  // ms as it comes, seconds once it is stored
  CosmeticRecord headIcon, headFrame;
  Ref<AllianceSimpleRecord> alliSimple;  // empty without an alliance
};

struct ChatTextRecord {
  PlayerText content;
  std::optional<PlayerText> content2;  // its translation, kept by the client
};
struct ChatMapUnitRecord {  // a place on a shared map
  bool valid = false;
  Ref<SLGUnitData> unit;
  Ref<PlayerSimpleRecord> cityPlayer;  // whose city it is
};
struct ChatMapRallyRecord {  // a rally on a shared map
  std::int64_t marchId = 0;
};
struct ChatRallyRecord {  // an invitation to a rally of the alliance
  std::int64_t rallyId = 0;
  PlayerText msg;
};
struct ChatCfgRecord {             // a line of the system
  std::string cfgId;               // a translation key
  std::vector<PlayerText> params;  // names among them
};
// A challenge to a friendly battle. The attacker wins or loses it.
struct ChatFriendWarRecord {
  enum State { kOpen = 0, kFighting = 1, kLost = 2, kWon = 3 };
  int state = kOpen;
  Ref<PlayerSimpleRecord> attacker;
  std::int64_t replayId = 0;
};

struct ChatMessageRecord {
  static constexpr const char* kChoice[] = {
      "content", "text", "equip", "mapUnit", "mapRally", "rally", "cfg", "friendWar"};
  ChatBaseRecord baseChat;
  std::string content;  // names the member that is set: "text", "equip" ...; empty for the line of an alliance notice
  std::optional<ChatTextRecord> text;
  Ref<HeroEquipRecord> equip;
  std::optional<ChatMapUnitRecord> mapUnit;
  std::optional<ChatMapRallyRecord> mapRally;
  std::optional<ChatRallyRecord> rally;
  std::optional<ChatCfgRecord> cfg;
  std::optional<ChatFriendWarRecord> friendWar;

  // Set when it is stored.
  int channelType = 0;        // the list of its channel, of CHAT_TYPE
  std::int64_t targetId = 0;  // the partner, application or group
  int cellHeight = 0;         // of its row in the chat window
};
// The chat window's layout for a message of another player. The heights of the rows are measured with it.
inline constexpr auto kChatMessageCell = "message_popup_chat.ani";
using ChatMessageList = std::deque<Ref<ChatMessageRecord>>;

// ---- The store ----

// A private conversation, or one of the groups of the wars.
struct PrivateChatRecord {
  std::string type;  // "CHAT_FRIEND", "CHAT_SCRUM_GROUP" or "CHAT_KVK"
  std::int64_t targetId = 0;
  int unread = 0;
  bool online = false;
  Ref<ChatMessageRecord> lastMsg;
  Ref<PlayerCardRecord> player;  // empty for groups
};

struct ChatShieldRecord {
  std::int64_t banAt = 0;        // ms
  Ref<PlayerCardRecord> player;  // when the list was fetched with details
};

struct ChatData {
  std::map<int, ChatMessageList> chatMsgList;              // by CHAT_TYPE, except for private chat
  std::map<std::int64_t, ChatMessageList> privateMsgList;  // by partner
  // What was stored since the login: the channel, the alliance or the partner, and the message's ID.
  std::set<std::tuple<ChatType, std::int64_t, std::int64_t>> chatMsgMap;
  Ref<ChatMessageRecord> NewChatMsgData;  // the latest one

  std::map<int, int> chatChannelRedPoints;          // unread messages by CHAT_TYPE
  std::map<std::int64_t, int> chatTransferZoneRed;  // and by the chat of an application

  std::vector<Ref<PrivateChatRecord>> privateChatList;
  std::map<std::int64_t, Ref<PrivateChatRecord>> privatChatMap;  // the same by partner
  Ref<PrivateChatRecord> chatScrumGroup, chatKVK;                // empty while the player is in no such war
  std::map<std::int64_t, Ref<ChatShieldRecord>> shieldMap;       // the players whom this one has blocked

  std::int64_t curPrivatChatTargetId = 0;  // the partner whose conversation the chat window shows
  std::int64_t curPrivateTargetId = 0;  // the partner whose conversation e_event_type_chat_skip_to_private opens there
  std::int64_t lastSendTime = 0;        // ms of server time: the last message on a channel other than private
  bool isLogin = false;                 // the strip hasn't been opened since the login
  // What the windows show outlives them.
  std::int64_t privateTargetId = 0;  // the partner of the private talk that was open; 0: the list of conversations
  int previewPageIdx = 1, previewChatType = CHAT_TYPE::world;  // the strip's page, and its first channel
  std::string typedText, typedCorpsText;                       // what the player hasn't sent yet

  Ref<Node> msgAnim;  // measures the messages
};
extern ChatData gChatData;

void ClearChatData();
void ChatPushHandler(int type, int msgId, std::string_view data);

// Stores a message; if saveChannel is given, only in that list of the strip.
void AddOneChatMsg(ChatType channel, const Ref<ChatMessageRecord>& chatMsgData, bool isNewMsg,
                   std::int64_t targetId = 0, bool lockAddMsgEvent = false, int saveChannel = 0);
// The same for a message that may already be stored; in that case its friendly battle is updated.
void UpdateOneChatMsg(ChatType channel, const Ref<ChatMessageRecord>& chatMsgData, bool isNewMsg,
                      std::int64_t targetId = 0, bool lockAddMsgEvent = false, int saveChannel = 0);
void UpdateOneChatMsgHeight(int channelType, std::int64_t id, const std::string& translateStr,
                            std::int64_t targetId = 0);
// Removes a message from its list; history brings it back.
void DropChatMsg(ChatType channel, std::int64_t id, std::int64_t targetId);
// Empties a list, and what the strip shows of it.
void ClearChatMsgByType(int channelType);

// ---- What is shown ----

struct ChatRow {
  Ref<ChatMessageRecord> message;  // empty in a time row
  bool isTime = false;
  std::int64_t sendTime = 0;  // seconds
  std::int64_t targetId = 0;
};
// Leaves out what blocked players wrote. `targetId` is the partner of a private conversation.
std::vector<ChatRow> GetChatMsgListByType(int channelType, bool isShowTime, std::int64_t targetId = 0);
bool IsOwnMessage(const ChatMessageRecord& message);  // the player has sent it
// What a player typed, with its translation, ready for a rich label.
std::string GetChatText(const ChatMessageRecord& message);
std::string GetChatEquipName(const HeroEquipRecord& equip);  // in the colour of its quality
std::string GetChatCfgText(const ChatCfgRecord& cfg);        // a line of the system
std::string GetSendTimeStr(std::int64_t sendTime);           // by the device's calendar; sendTime in seconds

// ---- Unread messages ----

// For server transfer, the index selects the applications: the player's own, or those of others.
inline constexpr int kOwnApplications = 3, kOthersApplications = 4;
int GetChatChannelRedPointNumType(int channelType, int idx = 0);
void ClearChatChannelRedPointNumType(int channelType);
bool GetChatTransferIsRed(std::int64_t targetId);
void ClearChatTransferIsRed(std::int64_t targetId);
int GetPrivateChatRedPointNum();

// ---- Private conversations and the block list ----

void UpdatePrivateChatList(const std::vector<Ref<PrivateChatRecord>>& privateChatList);
void UpdateOnePrivateChatData(const Ref<PrivateChatRecord>& privateChatData);
void DeleteOnePrivatePlayer(std::int64_t playerId);
int GetPrivateChatNum();
Ref<PrivateChatRecord> GetPrivateChatByPlayerId(std::int64_t playerId);

void UpdateShieldData(const std::map<std::int64_t, std::int64_t>& banAt,
                      const std::map<std::int64_t, Ref<PlayerCardRecord>>& players);
Ref<ChatShieldRecord> GetShieldDataByPlayerId(std::int64_t playerId);
void RemoveShieldDataByPlayerId(std::int64_t playerId);

// ---- Requests ----

struct ChatHistoryParam {
  ChatType channel = ChatType::world;
  std::int64_t targetId = 0;     // the conversation; 0 for world and alliance
  bool lockAddMsgEvent = false;  // posts no event for each message
};
void RequestChatData(const ChatHistoryParam& param, std::function<void()> callback = {});
// Refreshes the groups of the wars, whenever chat comes into view.
void ResetChatData();
inline constexpr int kWorldChatLevel = 15;  // the player's, from which he may write to everybody
// The message enters the channel when the server pushes it back.
void RequestSendChatMsg(ChatType channel, const std::string& content, std::int64_t targetId,
                        std::function<void()> callback = {});
void RequestReportChatMsg(ChatType channel, std::int64_t chatId, std::function<void()> callback = {});
void RequestChatRead(ChatType channel, std::int64_t chatId, std::int64_t targetId, std::function<void()> callback = {});

struct PrivateChatTargetParam {
  std::int64_t targetId = 0;  // the player
  PlayerText targetName;
  int targetLevel = 0, targetNation = 0;
  CosmeticRecord targetHeadIcon, targetHeadFrame;
  Ref<AllianceSimpleRecord> targetAlliance;  // empty without an alliance
};
// Opens the conversation with a player in the chat window.
void PrivateChatTarget(const PrivateChatTargetParam& target);
void RequestPrivateChatList(std::function<void()> callback = {});
void RequestOpenOrClosePrivateChat(std::int64_t playerId, bool isClose,
                                   std::function<void(bool targetOnline)> callback = {});

void RequestShieldList(bool detail, std::function<void()> callback = {});  // detail: with the blocked players' records
// Blocks or unblocks a player. No callback when he was already blocked.
void RequestShieldPlayer(std::int64_t playerId, const std::string& playerName, bool ban,
                         std::function<void()> callback = {});

// Where a shared place is now.
void RequestChatJumpSLGPoint(const ChatJumpRequest& param, std::function<void(const ChatJumpReply& reply)> callback);
void RequestShareSLGPoint(const ShareSLGPointRequest& param, std::function<void()> callback = {});

// ---- Translation ----

struct TranslateChat {
  ChatType type = ChatType::world;
  std::int64_t targetId = 0;
  std::vector<std::int64_t> msgId;
};
struct TranslateAlliNotice {  // an alliance's notice board
  std::int64_t alliId = 0;
};
struct TranslateReportMsg {  // the message left on a battle report
  int pvpType = 0;
  std::int64_t reportId = 0;
};
struct TranslateMail {
  std::int64_t mailId = 0;
  int type = 0;  // of MailType
};
struct TranslateAlliAnnounce {  // a notice to all members
  std::int64_t alliId = 0, id = 0;
};
struct TranslateMapMark {  // a mark on a shared map; the rally point has the objId -1
  std::int64_t alliId = 0, objId = 0;
};
// What to translate: exactly one of the fields is set.
struct TranslateParam {
  static constexpr auto kMessage = "Protocol2910";
  using Reply = TranslateReply;
  std::optional<TranslateChat> chat;
  std::optional<TranslateAlliNotice> alliNotice;
  std::optional<TranslateReportMsg> reportMsg;
  std::optional<TranslateMail> mail;
  std::optional<TranslateAlliAnnounce> alliAnnounce;
  std::optional<TranslateMapMark> slgMarkMsg;
};

// For several chat messages, the first one's translation. A mail also has a translated title.
using TranslateCallback = std::function<void(const PlayerText& text, const PlayerText& title)>;

// Whether texts of players can be translated, so that there are buttons for it.
bool IsShowTranslateAni();
void IsShowTranslateBtn(const Ref<Node>& btn, bool isTranslated = false);  // shows the button if so, or hides it
void RequestTranslateData(const TranslateParam& param, TranslateCallback callback);
// Translates once; the button's skin shows the progress ("translate", "circle", "complete"). The label, when one is
// given, shows the result.
void OverSeasTranslateStr(const TranslateParam& param, const Ref<Node>& button, const Ref<Node>& label,
                          TranslateCallback callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

void SendOneTestChatMsg();  // for developers: a line in the alliance's chat that nobody wrote
