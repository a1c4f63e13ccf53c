// Small services beside the game proper: the rating prompt, customer service, the recharge rebate, notices.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "game/common/player_text.h"
#include "host/ref.h"

struct Award;

// ---- The rating prompt ----

// Stages: 0 after a day's tasks, 1 and 2 some days after the previous prompt. The callback runs whether or not the
// prompt opens, except where the server allows no prompt or has already given the reward.
void OpenPlayerComment(int stage, std::function<void()> callback = {});
// Calls back at once; the reply comes later.
void RequestPlayerComment(int type, std::function<void()> callback = {});

// ---- The reward for a pre-registration ----

inline constexpr int kAppointmentWindow = 977;  // takes nothing
void OpenAppointMentView(std::function<void()> callback = {});
void RequestAppointMentRewardIsGet(std::function<void()> callback = {});

// ---- The recharge rebate ----

inline constexpr int kPayRebateWindow = 953, kPayRebateReceiveWindow = 956;  // these take nothing
// Opens once after each login; isOpen opens it in any case.
void OpenPayRebateWindow(bool isOpen = false, std::function<void()> yieldBack = {});
void OpenPayRebateReceiveWindow();

// ---- Customer service ----

struct CustomerTicket {
  std::int64_t id = 0;
  bool red = false;  // an answer wasn't read yet
};

struct CustomerMessage {
  PlayerText content;
  std::int64_t time = 0;  // ms
  bool sys = false;       // false: written by the player
};

void OpenCustomerView();
void RequestCustomerChatList(std::function<void()> callback = {});
// Loads the messages of the current ticket. Without a ticket there is no callback.
void RequestCustomerChatById(std::function<void()> callback = {});

// ---- Reports and notices ----

// Tells the server that a window or a page of it was shown, or that the player ran short of something ("resNull").
void RequestUIParam(const std::string& uiId, const std::string& uiParam = "");
inline void RequestUIParam(int windowId, const std::string& uiParam = "") {
  RequestUIParam(std::to_string(windowId), uiParam);
}

void GameSDKDoAction(const std::string& actionName);  // a tracking point; it sends nothing
void OpenAgeWarningView();                            // in the builds that need the notice

// ---- Given by the game's interfaces; nothing here calls them yet ----

void RequestPlayerCommentReward(std::function<void()> callback = {});                       // for a rating
void RequestAppointMentReward(std::function<void(const Ref<Award>& award)> callback = {});  // the award is booked
void RequestCustomerSendMsg(const std::string& content, std::function<void()> callback = {});

// Push notifications, by their ID.
void OpenPushSwitch(std::function<void()> callback = {});  // fetches the switches
void SetPushSwitch(const std::map<std::int64_t, int>& list);

// `type` 1: a share was made, 2: claim its reward. The callback gets the award, which isn't booked.
void RequestShareSocialReward(int type, int channelId, std::function<void(const Ref<Award>& shareAward)> callback = {});
void RequestBindAccount(std::function<void()> callback = {});
void OpenHorseRaceLampWindow();  // nothing: the HUD shows the marquee
