// Customer service, the rating prompt and the small rewards of the sample player.
#include <map>
#include <utility>
#include <vector>

#include "app/world.h"
#include "app/world/items.h"
#include "game/player/service_messages.h"
#include "host/clock.h"
#include "host/platform.h"

namespace {

// Answers requests about customer service, one-time rewards, sharing and push switches from a
// single Services record. Sending a message stores it with a ready-made answer and sets the unread
// mark, which opening the conversation clears. kServices empties the record before it registers
// the handlers, and also fills the word list of WordFilter.
constexpr std::int64_t kTicket = 1;

struct Services {
  std::vector<CustomerMessage> messages;
  bool isUnread = false;                                  // the last of them
  bool isRatingPaid = false, isRegistrationPaid = false;  // each brings its reward once
  std::map<std::int64_t, int> pushSwitches;
};
Services services;

// Every message from the player is answered at once, and marked as read when he looks at the conversation.
void AnswerCustomers() {
  server.On<CustomerTicketsRequest>([](const CustomerTicketsRequest&) {
    CustomerTicketsReply reply;
    // There is one ticket at most, and none before the player has written something.
    if (!services.messages.empty()) reply.ticket.push_back({.id = kTicket, .red = services.isUnread});
    return reply;
  });
  server.On<CustomerMessagesRequest>([](const CustomerMessagesRequest& request) {
    // Any other ticket gets an empty conversation and leaves the unread mark as it is.
    if (request.id != kTicket) return CustomerMessagesReply{};
    services.isUnread = false;
    return CustomerMessagesReply{services.messages};
  });
  server.On<CustomerSendRequest>([](const CustomerSendRequest& request) {
    // Read once, so that question and answer carry the same time. Their order in the list tells
    // which came first.
    const std::int64_t now = host::clocks.serverTime;
    services.messages.push_back({.content = request.content, .time = now});
    services.messages.push_back({.content = "Thank you. We are looking into it.", .time = now, .sys = true});
    services.isUnread = true;
  });
}

void GiveRewards() {
  server.On<PlayerCommentRequest>([](const PlayerCommentRequest&) {
    return PlayerCommentReply{.openPanel = true, .awarded = services.isRatingPaid};
  });
  server.On<CommentRewardRequest>([](const CommentRewardRequest&) {
    // The exchange returns the old flag and sets it in one step: the first request finds false and
    // brings 50 diamonds, later ones find true and get null.
    return CommentRewardReply{std::exchange(services.isRatingPaid, true) ? nullptr : GiveSampleDiamonds(50)};
  });

  server.On<AppointMentStateRequest>([](const AppointMentStateRequest&) {
    // True as long as the reward is still to be had, so the flag is reversed here, unlike in the
    // reply about the rating.
    return AppointMentStateReply{!services.isRegistrationPaid};
  });
  server.On<AppointMentRewardRequest>([](const AppointMentRewardRequest&) {
    return AppointMentRewardReply{std::exchange(services.isRegistrationPaid, true) ? nullptr : GiveSampleDiamonds(100)};
  });

  server.On<ShareSocialRequest>([](const ShareSocialRequest& request) {
    constexpr int kClaim = 2;
    // Only a claim brings diamonds; other types are answered with null.
    return ShareSocialReply{request.type == kClaim ? GiveSampleDiamonds(20) : nullptr};
  });
}

void KeepPushSwitches() {
  server.On<PushSwitchRequest>([](const PushSwitchRequest&) { return PushSwitchReply{services.pushSwitches}; });
  // The request carries the whole set. Replacing the map also drops switches that the request no
  // longer names.
  server.On<SetPushSwitchRequest>([](const SetPushSwitchRequest& request) { services.pushSwitches = request.all; });
}

const SampleWorldPart kServices([] {
  services = {};
  AnswerCustomers();
  GiveRewards();
  KeepPushSwitches();
  WordFilter.words = {"idiot", "moron", "gamemaster"};  // in no name and no notice
});

}  // namespace
