// The messages of the player's small services (game/player/services.h).
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/common/player_text.h"
#include "game/items/award.h"
#include "game/player/services.h"
#include "host/net/deed.h"
#include "host/net/records.h"

// ---- The rating prompt ----

struct PlayerCommentReply {
  int times = 0;                // how often the prompt was shown
  std::int64_t beforeTime = 0;  // ms, when it last was
  // OpenPlayerComment does nothing while openPanel is false or once awarded is true.
  bool openPanel = false, awarded = false;
};
struct PlayerCommentRequest {
  static constexpr auto kMessage = "Protocol1162";
  using Reply = PlayerCommentReply;
  int type = 0;  // 1: only asks
};

struct CommentRewardReply {
  // May be null; RequestPlayerCommentReward then books and shows nothing, but still calls back.
  Ref<Award> award;
};
struct CommentRewardRequest {
  static constexpr auto kMessage = "Protocol1132";
  using Reply = CommentRewardReply;
};

// ---- The reward for a pre-registration ----

struct AppointMentStateReply {
  // No reply at all counts as false in RequestAppointMentRewardIsGet.
  bool isShow = false;
};
struct AppointMentStateRequest {
  static constexpr auto kMessage = "Protocol1127";
  using Reply = AppointMentStateReply;
};

struct AppointMentRewardReply {
  Ref<Award> award;
};
struct AppointMentRewardRequest {
  static constexpr auto kMessage = "Protocol1128";
  using Reply = AppointMentRewardReply;

  // The key has no parameters, so every claim names the same deed.
  host::Deed Once() const { return host::Deed("appointment reward"); }
};

// ---- Push notifications ----

struct PushSwitchReply {
  // By push ID. OpenPushSwitch merges these entries into the stored ones, so an ID that isn't
  // listed keeps its former value.
  std::map<std::int64_t, int> closed;
};
struct PushSwitchRequest {
  static constexpr auto kMessage = "Protocol1124";
  using Reply = PushSwitchReply;
};

struct SetPushSwitchRequest {
  static constexpr auto kMessage = "Protocol1125";
  using Reply = EmptyReply;
  // Sent just as the caller of SetPushSwitch passes it, without merging in the stored switches.
  std::map<std::int64_t, int> all;
};

// ---- Customer service ----

struct CustomerTicketsReply {
  // Only the front entry is kept, as gPlayerData.customerChat.
  std::vector<CustomerTicket> ticket;  // the current one first
};
struct CustomerTicketsRequest {
  static constexpr auto kMessage = "Protocol1190";
  using Reply = CustomerTicketsReply;
};

struct CustomerMessagesReply {
  // Replaces the stored messages as a whole, so it isn't a list of additions.
  std::vector<CustomerMessage> detail;
};
struct CustomerMessagesRequest {
  static constexpr auto kMessage = "Protocol1191";
  using Reply = CustomerMessagesReply;
  // RequestCustomerChatById sends nothing for an ID of 0.
  std::int64_t id = 0;
};

struct CustomerSendRequest {
  static constexpr auto kMessage = "Protocol1192";
  using Reply = EmptyReply;
  PlayerText content;
  std::optional<std::string> id;  // empty: opens a ticket

  // A second tap opens no second ticket; another text doesn't wait.
  host::Deed Once() const { return host::Deed("customer service", std::string(content)); }
};

// ---- Reports ----

struct ShareSocialReply {
  // Handed to the caller as it is, or as null if no reply came.
  Ref<Award> shareAward;
};
struct ShareSocialRequest {
  static constexpr auto kMessage = "Protocol1129";
  using Reply = ShareSocialReply;
  int type = 0, channelId = 0;

  // Both values are part of the key: types 1 and 2 on the same channel are different deeds, and so
  // is one type on two channels.
  host::Deed Once() const { return host::Deed("share reward", type, channelId); }
};

struct BindAccountRequest {
  static constexpr auto kMessage = "Protocol1131";
  using Reply = EmptyReply;
};

struct ShownUIRequest {
  static constexpr auto kMessage = "Protocol1173";
  using Reply = EmptyReply;
  std::string uiId;
  // Left unset, not sent as an empty text, when RequestUIParam gets no parameter.
  std::optional<std::string> uiParam;
};
