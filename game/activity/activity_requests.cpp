/*
 * Sends what the player does in activities to the server and works through the answer. Where the
 * reply brings a reward, the usual path is fixed: HandleRewardData books it, the pop-up opens, and
 * the caller's callback gets the reply to mark the activity's record. Two templates carry the
 * plain claims, one of them also refreshing the red point. Functions that must do something
 * between those steps, or show the reward differently, spell the path out themselves. Requests
 * without a reward to book hand the callback straight to SendRequest, so keeping the result is up
 * to the caller.
 */
#include "game/activity/activity_requests.h"

#include "game/activity/data_activity_server.h"
#include "game/activity/seven_tasks.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/rank/data_rank.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

template <class Reply> void Call(const OnActivityReply<Reply>& callback, const Reply& reply) {
  // Callbacks default to empty, and calling an empty std::function throws, hence the test.
  if (callback) callback(reply);
}

// Books and shows the reward.
template <class Request>
void Claim(const Request& request, const OnActivityAward& callback, const ActivityRewardOptions& options = {}) {
  // The answer comes after this function has returned, so callback and options are captured by
  // value. The inner lambda only borrows reply and callback, and must therefore run before this
  // handler ends.
  SendRequest(request, [=](const ActivityAwardReply& reply) {
    HandleRewardData(reply.award);
    UpdateActivityRewardAndOpenView(reply.award, [&] { Call(callback, reply); }, options);
  });
}

// The same for events whose red point changes with a claim. Windows see it updated when the pop-up opens, and again
// when the caller has marked what was claimed.
template <class Request>
void ClaimWithRed(const Request& request, const OnActivityAward& callback, const ActivityRewardOptions& options = {}) {
  // Works only for requests whose field is called activityId; one that names it actId, such as
  // WishRequest, doesn't compile here.
  SendRequest(request, [=, actId = request.activityId](const ActivityAwardReply& reply) {
    HandleRewardData(reply.award);
    SetActivityShowRed(actId);
    UpdateActivityRewardAndOpenView(reply.award, [&] { Call(callback, reply); }, options);
    SetActivityShowRed(actId);
  });
}

}  // namespace

// ---- Tasks ----

void RequestGetReward(const ActivityTaskRewardRequest& request, const OnActivityAward& callback, bool notEvent) {
  // Nothing here checks that either id or allClaim is set; that is up to the caller.
  Claim(request, callback, {.notSetEvent = notEvent});
}

void RequestSevenTaskBuy(const SevenTaskBuyRequest& request, const OnActivityAward& callback) {
  Claim(request, callback);
}

void RequestSevenTaskProgressRrward(const SevenTaskProgressRequest& request, const OnActivityAward& callback) {
  // Claim has no place for the extra step: the row is marked after the booking but before the
  // pop-up and the callback, so both already find it claimed.
  SendRequest(request, [=](const ActivityAwardReply& reply) {
    HandleRewardData(reply.award);
    UpdateSevenTaskClaimed(request.actId, request.id);
    UpdateActivityRewardAndOpenView(reply.award, [&] { Call(callback, reply); });
  });
}

void RequestLoopRoundReward(const LoopRoundRewardRequest& request, const OnActivityAward& callback) {
  Claim(request, callback);
}

// ---- Signing in ----

void RequestSupplySign(const SupplySignRequest& request, const OnActivityAward& callback) { Claim(request, callback); }

void RequestDailySignChangeHero(const SignHeroRequest& request, const std::function<void()>& callback) {
  SendRequest(request, callback);
}

void RequestAccSignRewrad(const AccSignRewardRequest& request, const OnActivityAward& callback) {
  Claim(request, callback);
}

// ---- Gifts and shops ----

void RequestValuePackFreeData(const ValuePackFreeRequest& request, const OnActivityAward& callback) {
  Claim(request, callback);
}

// The count only travels to the server. With a count of 5 the award is still booked once, just as
// the reply gives it.
void RequestActivityShopBuy(const ActivityShopBuyRequest& request, const OnActivityAward& callback) {
  Claim(request, callback);
}

void RequestActivityOptionalGift(const OptionalGiftRequest& request, const std::function<void()>& callback) {
  SendRequest(request, IfRead(callback));
}

void RequestActivityChangeHero(const ActivityChangeHeroRequest& request, const std::function<void()>& callback) {
  SendRequest(request, callback);
}

void RequestActivityConvertRed(const ConvertRedRequest& request, const std::function<void()>& callback) {
  SendRequest(request, IfRead(callback));
}

void RequestActivityExchange(const OrderExchangeRequest& request, const OnActivityAward& callback) {
  SendRequest(request, [callback](const ActivityAwardReply& reply) {
    HandleRewardData(reply.award);
    // The pop-up opens even when the order brings no reward.
    OpenWindow(RewardPopupParam{
        .rewardUiType = REWARD_UI_TYPES::reward_ui_custom, .rewardData = reply.award ? reply.award : MakeRef<Award>()});
    // Posted before the callback is called, so what the callback changes must not be taken for
    // granted by listeners.
    PostEvent(EVENT_TYPE::e_event_type_rice_noddles_update);
    Call(callback, reply);
  });
}

// ---- Recruitment events ----

void RequestActivitySSLoginReward(const SSLoginRewardRequest& request, const OnActivityAward& callback) {
  ClaimWithRed(request, callback);
}

void RequestActivitySSTaskReward(const SSTaskRewardRequest& request, const OnActivityAward& callback) {
  // The id serves twice: ClaimWithRed takes it from the request for the red point, and the pop-up
  // gets it as an option, which the other three claims of this group leave at its default.
  ClaimWithRed(request, callback, {.activityId = request.activityId});
}

void RequestActivitySSGiftReward(const SSGiftRewardRequest& request, const OnActivityAward& callback) {
  ClaimWithRed(request, callback);
}

void RequestActivitySSProgressReward(const SSProgressRewardRequest& request, const OnActivityAward& callback) {
  ClaimWithRed(request, callback);
}

void RequestActivitySSRecruit(const SSRecruitRequest& request, const OnActivityAward& callback) {
  SendRequest(request, [callback, actId = request.activityId](const ActivityAwardReply& reply) {
    HandleRewardData(reply.award);
    Call(callback, reply);
    // Comes last so that the red point reflects what the callback has marked. With no pop-up in
    // between, once is enough.
    SetActivityShowRed(actId);
  });
}

void RequestSRecruitStart(const RecruitRequest& request, const OnActivityReply<RecruitReply>& callback) {
  SendRequest(request, [callback](const RecruitReply& reply) {
    constexpr bool kExchangesHeroes = true;
    // The only booking here that passes this flag; it turns heroes the player already has into
    // fragments.
    HandleRewardData(reply.award, kExchangesHeroes);
    Call(callback, reply);
    PostEvent(EVENT_TYPE::e_event_trigger_event_hero_recruit_success);
  });
}

void RequestSReceuitReward(const SRecruitRewardRequest& request, const std::function<void()>& callback) {
  SendRequest(request, [callback](const SRecruitRewardReply& reply) {
    HandleRewardData(reply.award);
    // A reply without recruit leaves the held state as it is. Otherwise it is renewed before the
    // pop-up opens and the callback runs.
    if (reply.recruit) UpdateSRecruitInfo({reply.recruit});
    UpdateActivityRewardAndOpenView(reply.award, callback);
  });
}

void RequestSReceuitHero(const SRecruitHeroRequest& request, const std::function<void()>& callback) {
  SendRequest(request, IfRead(callback));
}

// The reply carries no award, so nothing is booked or shown here.
void RequestActivityOverSendReward(const ActivityOverRequest& request, const std::function<void()>& callback) {
  SendRequest(request, callback);
}

// ---- Draws and boards ----

void RequestTurnTableChangeReward(const TurnTableRewardRequest& request, const std::function<void()>& callback) {
  SendRequest(request, IfRead(callback));
}

void RequestActivityWishReward(const WishRequest& request, const OnActivityReply<WishReply>& callback) {
  SendRequest(request, [callback, actId = request.actId](const WishReply& reply) {
    // The pool only gives items, and lists them one by one.
    const std::vector<ItemRecord> items = reply.award ? reply.award->items : std::vector<ItemRecord>();
    // Books a new Award holding just the items; anything else in the reply's award is left out.
    // Without an award the list is empty, and no message appears.
    HandleRewardData(MakeRef(Award{.items = items}));
    // Entries aren't merged: 2 and 3 of the same item give two messages, not one of 5.
    for (const ItemRecord& item : items) {
      GlobleFunc.ShowNormalMessageOnMessageLayer(
          tr("loc_wishing_pool_get_tips", {Local::GetItemName(item.itemId), item.count}));
    }
    // Looked up only now, since the activity may have gone while the request was under way. The
    // pool is replaced before the event, so listeners read the new one.
    if (const Ref<ActivityRecord> activity = GetActivityByActId(actId)) activity->wishPool = reply.wishPool;
    // Closing the reward pop-up normally posts this event. No pop-up opens here, so it is posted
    // directly.
    PostEvent(EVENT_TYPE::e_event_activity_reward_update);
    Call(callback, reply);
  });
}

// Unlike a wish, this doesn't store the wishPool it receives; only the callback sees it.
void RequestActivityWishDiamond(const WishDiamondRequest& request, const OnActivityReply<WishDiamondReply>& callback) {
  SendRequest(request, callback);
}

// The award isn't booked here, so a call without a callback would leave it unbooked.
void RequestMonopolyUsingItem(const MonopolyUsingItemRequest& request, const OnActivityReply<MonopolyReply>& callback) {
  SendRequest(request, callback);
}

// ---- Events of the alliance ----

void RequestInvadeStart(const InvadeStartRequest& request, const std::function<void()>& callback) {
  SendRequest(request, callback);
}

void RequestSLGCorpsStart(const SLGCorpsStartRequest& request, const std::function<void()>& callback) {
  SendRequest(request, IfRead(callback));
}

void RequestSLGCorpsStartReservation(const SLGReservationRequest& request, const std::function<void()>& callback) {
  SendRequest(request, IfRead(callback));
}

void RequestGetCapitalBuildList(const OnActivityReply<CapitalBuildListReply>& callback) {
  SendRequest(CapitalBuildListRequest{}, callback);
}

// ---- Rankings, the calendar, and battles that needn't be fought ----

void RequestActivityRank(const ActivityRankRequest& request, const OnActivityReply<RankReply>& callback) {
  SendRequest(request, callback);
}

void RequestActivityCalendar(const OnActivityReply<ActivityCalendarReply>& callback) {
  SendRequest(ActivityCalendarRequest{}, callback);
}

void RequestVipMop(const VipMopRequest& request, const OnActivityReply<VipMopReply>& callback) {
  SendRequest(request, [callback](const VipMopReply& reply) {
    // The award is called winAward in this reply, so Claim, which reads award, can't serve; the
    // steps and their order are the same.
    HandleRewardData(reply.winAward);
    UpdateActivityRewardAndOpenView(reply.winAward, [&] { Call(callback, reply); });
  });
}
