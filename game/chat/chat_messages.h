// The messages of the chat (game/chat/data_chat.h).
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "game/chat/data_chat.h"
#include "game/common/player_text.h"
#include "game/player/transfer.h"
#include "game/slg/slg_records.h"
#include "host/net/records.h"

// ---- Messages ----

struct ChatHistoryReply {
  // The order matters to whoever stores them: data_chat.cpp appends at the back and drops from the
  // front, so feeding them in this order keeps the newest.
  std::vector<Ref<ChatMessageRecord>> messages;  // oldest first
};
// Like the other requests here, it names its message in `kMessage` and the type of the answer in
// `Reply`.
struct ChatHistoryRequest {
  static constexpr auto kMessage = "Protocol2900";
  using Reply = ChatHistoryReply;
  ChatType channel = ChatType::world;
  std::int64_t targetId = 0;
};

struct ChatSendRequest {
  static constexpr auto kMessage = "Protocol2901";
  using Reply = EmptyReply;
  ChatType channel = ChatType::world;
  PlayerText content;
  std::int64_t targetId = 0;
};
struct ChatReportRequest {
  static constexpr auto kMessage = "Protocol2902";
  using Reply = EmptyReply;
  ChatType channel = ChatType::world;
  std::int64_t chatId = 0;  // of the message
};
struct ChatReadRequest {
  static constexpr auto kMessage = "Protocol2906";
  using Reply = EmptyReply;
  ChatType channel = ChatType::world;
  std::int64_t chatId = 0;  // the newest message that was read
  std::int64_t targetId = 0;
  // The underscore is there because `delete` is a keyword.
  bool delete_ = false;
};

// ---- Private conversations and the block list ----

struct PrivateChatListReply {
  // Not only conversations between two players: UpdatePrivateChatList also finds the scrum group
  // and the KVK chat here by their type.
  std::vector<Ref<PrivateChatRecord>> group;
};
// Has no fields, since the list asked for is the player's own.
struct PrivateChatListRequest {
  static constexpr auto kMessage = "Protocol2903";
  using Reply = PrivateChatListReply;
};
struct PrivateChatOpenReply {
  bool targetOnline = false;
};
struct PrivateChatOpenRequest {
  static constexpr auto kMessage = "Protocol2904";
  using Reply = PrivateChatOpenReply;
  std::int64_t targetPid = 0;
  // False by default, so a request that sets nothing but the partner opens the conversation.
  bool close = false;
};

struct ShieldPlayerRequest {
  static constexpr auto kMessage = "Protocol2905";
  using Reply = EmptyReply;
  std::int64_t targetPid = 0;
  bool ban = false;
};
struct ShieldListReply {
  // Decides who is blocked. A player who is missing from `players` is blocked all the same, merely
  // without a card. The time stays in milliseconds, and the comparison with a message converts it.
  std::map<std::int64_t, std::int64_t> banAt;  // by player, ms
  std::map<std::int64_t, Ref<PlayerCardRecord>> players;
};
struct ShieldListRequest {
  static constexpr auto kMessage = "Protocol2907";
  using Reply = ShieldListReply;
  bool detail = false;
};

// ---- Places on the shared maps ----

struct ChatJumpReply {
  // To be checked before `point`, which otherwise may be just the default tile.
  bool valid = false;  // it is still there
  TilePoint point;
};
struct ChatJumpRequest {
  static constexpr auto kMessage = "Protocol2908";
  using Reply = ChatJumpReply;
  ChatType type = ChatType::world;
  std::int64_t targetId = 0;
  std::int64_t msgId = 0;  // the message that shared the place
};

namespace ShareSLGType {
inline constexpr int unit = 1;
inline constexpr int friendWar = 2;  // a challenge to a friendly battle
}  // namespace ShareSLGType
struct ShareSLGPointRequest {
  static constexpr auto kMessage = "Protocol2909";
  using Reply = EmptyReply;
  // Tells which fields count: the map and unit ids below mean nothing for a friendly battle.
  int type = ShareSLGType::unit;
  ChatType channel = ChatType::world;
  std::int64_t targetId = 0;
  std::int64_t mapId = 0, unitId = 0;  // for a unit only
};

// ---- Translation: see TranslateParam ----

struct TranslatedText {
  PlayerText translated;
};
struct TranslateReply {
  std::vector<TranslatedText> chat;  // by message
  // Each kind of text has its own field, and one that is absent has no translation in this reply.
  std::optional<TranslatedText> alliNotice, mail, reportMsg, alliAnnounce, slgMarkMsg;
  std::optional<TranslatedText> mailTitle;
};

// ---- Pushes ----

struct ChatPush {
  // Pushes have no `Reply`, because the server sends them unasked.
  static constexpr auto kMessage = "Protocol12960";
  ChatType channel = ChatType::world;
  // May be null: AddOneChatMsg and UpdateOneChatMsg return at once for a missing message.
  Ref<ChatMessageRecord> newMsg;
  std::int64_t targetId = 0;
};
struct TransferApplicationPush {
  static constexpr auto kMessage = "Protocol21167";
  std::optional<TransferApplicationRecord> migrateIn;
};
// Carries no data; its arrival is the whole news.
struct CustomerAnsweredPush {
  static constexpr auto kMessage = "Protocol21190";
};
