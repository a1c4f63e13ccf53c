// How the client learns of the activities, and how the player pays. What else he does in them is in
// game/activity/activity_requests.h.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

#include "game/activity/data_activity.h"
#include "game/items/award.h"

void ActivityPushHandler(int type, int msgId, std::string_view data);

// ---- Activities ----

// Adds the running activities that aren't held yet, and drops those that the server no longer lists. Activities that
// are already held stay as they are, including their times and details.
void RequestAllActivity(std::function<void()> callback = {});

// Fetches an activity's details into its held record, which is up to date when the callback runs. A reward that comes
// with them is booked and shown.
void RequestActivityById(std::int64_t activityId, std::function<void()> callback = {});

void RequestConditionGiftData(std::function<void()> callback = {});  // gifts offered when the player reaches something

// ---- Rewards ----

// The last step of every claim: shows the reward of a reply, `award` or `winAward`, has the red points drawn anew, and
// calls back. It doesn't book anything: the caller has done that with HandleRewardData.
struct ActivityRewardOptions {
  bool notSetEvent = false;                // closing the pop-up posts no e_event_activity_reward_update
  std::optional<std::int64_t> activityId;  // whose activity points it holds
};
void UpdateActivityRewardAndOpenView(const Ref<Award>& award, const std::function<void()>& callback = {},
                                     const ActivityRewardOptions& options = {});

// Opens the pop-ups waiting after a purchase, including the new one.
void OpenViewList();
void OpenViewList(PaymentPopup popup);

// ---- Payment ----

struct MoneyPayParam {
  std::int64_t activityId = 0;  // 0: none
  int rechargeType = 0;         // of RECHARGE_TYPE
  std::int64_t goodsId = 0;     // 0: none
  bool useToken = false;        // pays with token coins; the player chooses
};
// Buys for real money. With a rechargeId, a player who has token coins first chooses how to pay. Success comes later,
// as a push.
void RequestMoneyPay(const MoneyPayParam& param, std::optional<std::int64_t> rechargeId = {});

void RequestDebugPay(const MoneyPayParam& param);  // development builds: the server acts as if the store had been paid
void RequestSDKPay(const MoneyPayParam& param);    // pays in the platform's store

// ---- Given by the game's interfaces; nothing here calls them yet ----

void RequestFaceGiftData(std::function<void()> callback = {});  // gifts recommended to the player
// A reward for having registered in the store: ordered like a purchase, but free.
void RequestSDKPelmGoogleWelfare(const MoneyPayParam& param, std::function<void()> callback = {});
