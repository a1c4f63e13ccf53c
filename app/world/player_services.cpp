// Customer service, the rating prompt and the small rewards of the sample player.
#include <memory>
#include <utility>

#include "app/world.h"
#include "app/world/items.h"
#include "game/player/service_messages.h"
#include "host/clock.h"
#include "host/platform.h"

namespace {

constexpr std::int64_t kTicket = 1;

// Every message from the player is answered at once, and marked as read when he looks at the conversation.
void AnswerCustomers(LocalServer& server) {
  struct Conversation {
    std::vector<CustomerMessage> messages;
    bool isUnread = false;
  };
  const auto held = std::make_shared<Conversation>();
  server.On<CustomerTicketsRequest>([held](const CustomerTicketsRequest&) {
    CustomerTicketsReply reply;
    if (!held->messages.empty()) reply.ticket.push_back({.id = kTicket, .red = held->isUnread});
    return reply;
  });
  server.On<CustomerMessagesRequest>([held](const CustomerMessagesRequest& request) {
    if (request.id != kTicket) return CustomerMessagesReply{};
    held->isUnread = false;
    return CustomerMessagesReply{held->messages};
  });
  server.On<CustomerSendRequest>([held](const CustomerSendRequest& request) {
    const std::int64_t now = host::clocks.serverTime;
    held->messages.push_back({.content = request.content, .time = now});
    held->messages.push_back({.content = "Thank you. We are looking into it.", .time = now, .sys = true});
    held->isUnread = true;
    return EmptyReply{};
  });
}

void GiveRewards(LocalServer& server) {
  const auto isRated = std::make_shared<bool>(false);
  server.On<PlayerCommentRequest>(
      [isRated](const PlayerCommentRequest&) { return PlayerCommentReply{.openPanel = true, .awarded = *isRated}; });
  server.On<CommentRewardRequest>([&server, isRated](const CommentRewardRequest&) {
    return CommentRewardReply{std::exchange(*isRated, true) ? nullptr : GiveSampleDiamonds(server, 50)};
  });

  const auto isWaiting = std::make_shared<bool>(true);
  server.On<AppointMentStateRequest>(
      [isWaiting](const AppointMentStateRequest&) { return AppointMentStateReply{*isWaiting}; });
  server.On<AppointMentRewardRequest>([&server, isWaiting](const AppointMentRewardRequest&) {
    return AppointMentRewardReply{std::exchange(*isWaiting, false) ? GiveSampleDiamonds(server, 100) : nullptr};
  });

  server.On<ShareSocialRequest>([&server](const ShareSocialRequest& request) {
    constexpr int kClaim = 2;
    return ShareSocialReply{request.type == kClaim ? GiveSampleDiamonds(server, 20) : nullptr};
  });
}

void KeepPushSwitches(LocalServer& server) {
  const auto switches = std::make_shared<std::map<std::int64_t, int>>();
  server.On<PushSwitchRequest>([switches](const PushSwitchRequest&) { return PushSwitchReply{*switches}; });
  server.On<SetPushSwitchRequest>([switches](const SetPushSwitchRequest& request) {
    *switches = request.all;
    return EmptyReply{};
  });
}

const SampleWorldPart kServices([](LocalServer& server) {
  AnswerCustomers(server);
  GiveRewards(server);
  KeepPushSwitches(server);
  WordFilter.words = {"idiot", "moron", "gamemaster"};  // in no name and no notice
});

}  // namespace
