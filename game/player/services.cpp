/*
 * Opens the windows of the player's side services and exchanges their messages with the server.
 * Replies are stored in gPlayerData, and the functions that open windows decide by what is stored
 * there, so the matching request has to be answered first: RequestPlayerComment fills what
 * OpenPlayerComment tests, and RequestCustomerChatList sets the ticket whose messages are loaded
 * next. Handlers that take the reply as a pointer test it for null and run the callback either
 * way, so a callback alone doesn't prove success.
 */
#include "game/player/services.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/service_messages.h"
#include "game/task/data_task.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// ---- The rating prompt ----

// Whether there is a store that takes ratings.
bool CanRate() {
  constexpr int kFirstTestServer = 10'000;
  const std::string platform = PlatformHelper.getPlatform();
  // On iOS the zone decides: 9999 still passes, 10000 doesn't. On Windows it is the publisher's
  // name, and an unknown platform gives false.
  if (platform == "ios") return DataLibrary.GetZoneID() < kFirstTestServer;
  if (platform == "win") return ClientVersion.getPublisherName() == "solvane";
  return platform == "android";
}

bool IsCommentDue(int stage) {
  // The number of prompts shown so far is also the next stage: after one prompt only stage 1 can
  // be due. Asking for a stage too early or too late gives false.
  if (gPlayerData.commentTimes != stage) return false;
  // Both times are in seconds. If no prompt was shown yet, beforeTime is 0 and the wait comes out
  // huge.
  const double waited = ExactServerSeconds() - gPlayerData.beforeTime;
  switch (stage) {
    case 0: return gTaskData.dailyTask.totalScore >= kActiveDay;
    case 1: return gPlayerData.playerComment && waited > 2 * kDay;
    case 2: return waited > 3 * kDay;
    default: return false;
  }
}

}  // namespace

void OpenPlayerComment(int stage, std::function<void()> callback) {
  constexpr int kCommentWindow = 967;
  if (!gPlayerData.openPanel || gPlayerData.openPanelHaAwarded) return;
  if (CanRate() && IsCommentDue(stage)) {
    // Cleared before the window opens, so a second call at stage 1 finds nothing due even if
    // commentTimes hasn't been updated by a reply yet.
    if (stage == 1) gPlayerData.playerComment = false;
    OpenWindow(kCommentWindow);
  }
  // Runs as soon as the window was asked to open, not when the player closes it.
  if (callback) callback();
}

void RequestPlayerComment(int type, std::function<void()> callback) {
  SendRequest(PlayerCommentRequest{type}, [](const PlayerCommentReply& reply) {
    gPlayerData.commentTimes = reply.times;
    // From milliseconds to the seconds that IsCommentDue works with; the division drops the rest,
    // so 5999 becomes 5.
    gPlayerData.beforeTime = reply.beforeTime / 1000;
    gPlayerData.openPanel = reply.openPanel;
    gPlayerData.openPanelHaAwarded = reply.awarded;
  });
  if (callback) callback();
}

void RequestPlayerCommentReward(std::function<void()> callback) {
  SendRequest(CommentRewardRequest{}, [callback](const CommentRewardReply* reply) {
    // Null both when no reply came and when the reply has no award.
    if (const Ref<Award> award = reply ? reply->award : nullptr) {
      HandleRewardData(award);
      // Booked in any case, but shown only if there are goods or experience to show.
      if (award->HasGoods() || award->exp > 0 || award->actExp > 0) ShowReward(award);
    }
    if (callback) callback();
  });
}

// ---- The reward for a pre-registration ----

void OpenAppointMentView(std::function<void()> callback) {
  // During the guide neither the window opens nor the callback runs.
  if (DataPlayer.IsInGuideStatus()) return;
  OpenWindow(kAppointmentWindow);
  if (callback) callback();
}

void RequestAppointMentRewardIsGet(std::function<void()> callback) {
  SendRequestQuietly(AppointMentStateRequest{}, [callback](const AppointMentStateReply* reply) {
    gPlayerData.appointMentIsShow = reply && reply->isShow;
    if (callback) callback();
  });
}

void RequestAppointMentReward(std::function<void(const Ref<Award>& award)> callback) {
  SendRequestQuietly(AppointMentRewardRequest{}, [callback](const AppointMentRewardReply* reply) {
    // Changed before the event goes out, so that whoever redraws the icon on it reads the new
    // value.
    gPlayerData.appointMentIsShow = false;
    PostEvent(EVENT_TYPE::e_event_type_update_home_activity_icon);
    const Ref<Award> award = reply ? reply->award : nullptr;
    if (award) HandleRewardData(award);
    // The award may be null here, so the callback has to test it.
    if (callback) callback(award);
  });
}

// ---- The recharge rebate ----

void OpenPayRebateWindow(bool isOpen, std::function<void()> yieldBack) {
  // isOpen overrides the once-only flag, but not the guide and not the unlock test below.
  if (DataPlayer.IsInGuideStatus() || (!gPlayerData.payRebateIsOpen && !isOpen)) return;
  // Used up before the unlock test, so a call that stops there also counts as the one opening.
  gPlayerData.payRebateIsOpen = false;
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::payRebate)) return;
  OpenWindow(kPayRebateWindow);
  if (yieldBack) yieldBack();
}

void OpenPayRebateReceiveWindow() {
  if (DataPlayer.IsInGuideStatus() || !gPlayerData.isPayRebatOpen) return;
  // One reason is enough: diamonds still waiting, or the common part not claimed yet.
  if (gPlayerData.payRebatDiamond > 0 || !gPlayerData.commonClaimed) OpenWindow(kPayRebateReceiveWindow);
}

// ---- Customer service ----

void OpenCustomerView() {
  constexpr int kCustomerServiceWindow = 9006;
  WindowManager.GetCurrentWindowManager().ToggleWindow(kCustomerServiceWindow);
  // A known ticket lets the messages load at once. Otherwise the list must come first, because the
  // message request needs the ticket's ID; if the list is empty, the second step returns without
  // sending.
  if (gPlayerData.customerChat) {
    RequestCustomerChatById();
  } else {
    RequestCustomerChatList([] { RequestCustomerChatById(); });
  }
}

void RequestCustomerChatList(std::function<void()> callback) {
  SendRequestQuietly(CustomerTicketsRequest{}, [callback](const CustomerTicketsReply* reply) {
    if (reply) {
      // Reset first, so that an empty list also removes a former ticket. Without a reply the old
      // one stays.
      gPlayerData.customerChat.reset();
      if (!reply->ticket.empty()) gPlayerData.customerChat = reply->ticket.front();
      PostEvent(EVENT_TYPE::e_event_type_customer_point);
    }
    if (callback) callback();
  });
}

void RequestCustomerChatById(std::function<void()> callback) {
  const auto& ticket = gPlayerData.customerChat;
  if (!ticket || ticket->id == 0) return;
  // The ID is copied into the handler, because `ticket` refers to shared data that may change
  // before the reply arrives.
  SendRequestQuietly(CustomerMessagesRequest{ticket->id}, [callback, id = ticket->id](CustomerMessagesReply* reply) {
    // By now another ticket may be the current one, or another account.
    if (reply && gPlayerData.customerChat && gPlayerData.customerChat->id == id) {
      gPlayerData.customerChatMsg = std::move(reply->detail);
      PostEvent(EVENT_TYPE::e_event_type_customer_msg);
    }
    if (callback) callback();
  });
}

void RequestCustomerSendMsg(const std::string& content, std::function<void()> callback) {
  const auto& ticket = gPlayerData.customerChat;
  const std::string id = ticket && ticket->id != 0 ? std::to_string(ticket->id) : "";
  SendRequestQuietly(CustomerSendRequest{content, id}, [=] {
    // The reply is empty, so the message is added here with the current server time. `sys` keeps
    // its default of false, which marks it as the player's. The handler holds its own copy of the
    // text, since it runs after this function has returned.
    gPlayerData.customerChatMsg.push_back({.content = content, .time = ServerMilliseconds()});
    if (callback) callback();
  });
}

// ---- Push notifications ----

void OpenPushSwitch(std::function<void()> callback) {
  SendRequestQuietly(PushSwitchRequest{}, [callback](const PushSwitchReply* reply) {
    if (reply) {
      // Merged entry by entry, so IDs missing from the reply keep their value.
      for (const auto& [pushId, value] : reply->closed) gPlayerData.pushSwithList[pushId] = value;
    }
    if (callback) callback();
  });
}

// Leaves gPlayerData.pushSwithList alone; a caller that shows the switches has to update it or
// fetch them again.
void SetPushSwitch(const std::map<std::int64_t, int>& list) { SendRequestQuietly(SetPushSwitchRequest{list}); }

// ---- Reports and notices ----

void RequestUIParam(const std::string& uiId, const std::string& uiParam) {
  ShownUIRequest request{uiId, {}};
  if (!uiParam.empty()) request.uiParam = uiParam;
  SendRequestQuietly(request);
}

void RequestShareSocialReward(int type, int channelId, std::function<void(const Ref<Award>& shareAward)> callback) {
  SendRequestQuietly(ShareSocialRequest{type, channelId}, [callback](const ShareSocialReply* reply) {
    // The callback gets null if no reply came.
    if (callback) callback(reply ? reply->shareAward : nullptr);
  });
}

void RequestBindAccount(std::function<void()> callback) { SendRequestQuietly(BindAccountRequest{}, callback); }

void GameSDKDoAction(const std::string&) {}

void OpenAgeWarningView() {
  constexpr int kAgeWarningWindow = 8888;
  // Publisher and channel must both match; one alone doesn't open the window.
  if (ClientVersion.getPublisherName() == "vantor_overseas" && ClientVersion.getChannelName() == "dirune")
    OpenWindow(kAgeWarningWindow);
}

void OpenHorseRaceLampWindow() {}
