// How the client learns of the activities, and what the server tells unasked; payments. What the player does in them is
// asked for in game/activity/activity_requests.h.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "game/activity/data_activity.h"
#include "game/items/award.h"

void ActivityPushHandler(int type, int msgId, std::string_view data);

// ---- Activities ----

// Adds the running activities that aren't held yet, and drops those that the server no longer lists. What is held
// already stays as it is, its time and its details included.
void RequestAllActivity(std::function<void()> callback = {});

// Brings the details of an activity into its held record, which the callback finds renewed. A reward that comes with
// them is booked and shown.
void RequestActivityById(std::int64_t activityId, std::function<void()> callback = {});

void RequestConditionGiftData(std::function<void()> callback = {});  // gifts offered when the player reaches something
void RequestFaceGiftData(std::function<void()> callback = {});       // gifts recommended to the player

// ---- Rewards ----

// The last step of every claim: shows the reward of a reply, `award` or `winAward`, has the red points drawn anew, and
// calls back. It books nothing: the caller has done that with HandleRewardData.
struct ActivityRewardOptions {
  bool notSetEvent = false;                // closing the pop-up posts no e_event_activity_reward_update
  std::optional<std::int64_t> activityId;  // whose activity points it holds
};
void UpdateActivityRewardAndOpenView(const Ref<Award>& award, const std::function<void()>& callback = {},
                                     const ActivityRewardOptions& options = {});

// Opens what waits after a purchase, and the new one with it.
void OpenViewList();
void OpenViewList(PaymentPopup popup);

// ---- Payment ----

struct MoneyPayParam {
  std::int64_t activityId = 0;  // 0: none
  int rechargeType = 0;         // of RECHARGE_TYPE
  std::int64_t goodsId = 0;     // 0: none
  bool useToken = false;        // pays with token coins; the player chooses
};
// Buys for real money. A player with token coins chooses first how to pay when the recharge ID tells what is bought.
// Success comes later, as a push.
void RequestMoneyPay(const MoneyPayParam& param, std::optional<std::int64_t> rechargeId = {});

void RequestDebugPay(const MoneyPayParam& param);  // development builds: the server acts as if the store had been paid
void RequestSDKPay(const MoneyPayParam& param);    // the store's road
// A reward for having registered in the store: ordered alike, and nothing is paid.
void RequestSDKPelmGoogleWelfare(const MoneyPayParam& param, std::function<void()> callback = {});
