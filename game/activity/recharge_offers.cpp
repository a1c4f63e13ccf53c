/*
 * Works out what recharge activities offer and which of their rewards can be claimed. The states
 * come from comparing configuration rows with the activity's record, and the pages' getters also
 * feed the red rules, so both judge a reward alike. The first recharge goes by days since the
 * purchase, the other rewards by an amount or a score. Packs recommended to the player are kept
 * apart, in gActivityData: a reply fills that store, single updates change it, and the getter
 * filters it by time and purchases left.
 */
#include "game/activity/recharge_offers.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>

#include "game/activity/activity_details.h"
#include "game/activity/activity_messages.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "host/config_table.h"

namespace {

using Ids = std::vector<std::int64_t>;

// A claim outweighs the amount, so a claimed reward never turns back to TooLittle. Reaching the
// needed amount exactly is enough.
RechargeRewardState GetState(bool isClaimed, double reached, double needed) {
  if (isClaimed) return RechargeRewardState::Claimed;
  return reached >= needed ? RechargeRewardState::Claimable : RechargeRewardState::TooLittle;
}

RechargeRewardState GetScoreState(const Ids& claimed, std::int64_t score, std::int64_t scoreId) {
  const Ref<ConfigRow> row = GetValuePackCfgScoreById(scoreId);
  // A score row that is missing needs an infinite score, so its reward can't become claimable,
  // whereas a needed score of 0 would open it to everyone.
  return GetState(Holds(claimed, scoreId), static_cast<double>(score), row ? row->doubleValue("score") : HUGE_VAL);
}

// Tries days 1 to 3 of every goods row until one state fits. Without rows the answer is false, so
// an activity without configuration is neither open nor red.
bool HasFirstReward(std::int64_t actId, bool (*isMeant)(FirstRewardState state)) {
  return std::ranges::any_of(GetRechargeFirstCfg(actId), [=](const auto& row) {
    return std::ranges::any_of(std::array{1, 2, 3}, [&](int day) {
      return isMeant(GetFirstRewardState(actId, row->intValue("id"), day));
    });
  });
}

// A row whose reward is waiting.
bool HasClaimable(const ConfigRows& rows,
                  const std::function<RechargeRewardState(const Ref<ConfigRow>& row)>& getState) {
  return std::ranges::any_of(rows, [&](const auto& row) { return getState(row) == RechargeRewardState::Claimable; });
}

const RegisterActivityRed kFirstPayRed(ActivityType::firstpay, [](const ActivityRecord& activity) {
  return GetFirstActivityRed(activity.activityId);
});

// The total counts without its decimals.
const RegisterActivityRed kAccumulateRed(ActivityType::accumulate, [](const ActivityRecord& activity) {
  const std::int64_t actId = activity.activityId;
  // A total of 6.99 counts as 6 here: a row asking for 6 is claimable, one asking for 7 isn't.
  const double paid = std::floor(GetDetails(actId, &ActivityRecord::accRecharge).addPrice);
  return HasClaimable(GetRechargeAccumulateCfg(actId), [=](const auto& row) {
    return GetRewardState1(actId, paid, row);
  });
});
const RegisterActivityRed kDailyAccumulateRed(ActivityType::dailyAccumulate, [](const ActivityRecord& activity) {
  const std::int64_t actId = activity.activityId;
  // Unlike the total above, the daily amount is compared with its decimals.
  const double paid = GetDetails(actId, &ActivityRecord::dailyRecharge).addPrice;
  return HasClaimable(GetAccumulateDailyCfg(actId), [=](const auto& row) { return GetRewardState2(actId, paid, row); });
});

// A free pack, or a reward for the points of the others.
const RegisterActivityRed kPackRed(ActivityType::packGift, [](const ActivityRecord& activity) {
  const std::int64_t actId = activity.activityId;
  const auto isFree = [](const GiftPack& pack) {
    // A recharge_id of 0 marks a pack that costs no money; it gives a red point only while its
    // purchase limit isn't used up. The row can be read without a check because
    // GetGiftTotalByActivityId leaves out packs that have none.
    return pack.cfg->intValue("recharge_id") == 0 && GetPackIsPay(pack.data);
  };
  return std::ranges::any_of(GetGiftTotalByActivityId(actId), isFree) ||
         HasClaimable(GetValuePackScoreCfg(), [=](const auto& row) {
           return GetPackRewardState(actId, row->intValue("id"));
         });
});

}  // namespace

// ---- The first recharge ----

std::optional<FirstRechargeGoods> GetFirstPayTabData(std::int64_t activityId, std::int64_t goodsId) {
  // Returns a copy, so changing the result doesn't touch the record. Goods that were never bought
  // give an empty optional.
  const auto& bought = GetDetails(activityId, &ActivityRecord::firstRecharge).detail;
  const auto found = std::ranges::find(bought, goodsId, &FirstRechargeGoods::id);
  return found == bought.end() ? std::nullopt : std::optional(*found);
}

FirstRewardState GetFirstRewardState(std::int64_t activityId, std::int64_t goodsId, int day) {
  const auto goods = GetFirstPayTabData(activityId, goodsId);
  if (!goods) return FirstRewardState::NotBought;
  if (std::ranges::count(goods->claimedDay, day) > 0) return FirstRewardState::Claimed;
  // The time of purchase is in milliseconds and the server's clock in seconds. The day of purchase
  // is day 1: with a difference of 0 days, day 1 is claimable and day 2 is DayAhead; with a
  // difference of 1, both are open. A day that was missed stays claimable.
  const std::int64_t today = timeutils::diffDayNum(goods->time / 1000, ServerSeconds()) + 1;
  return today >= day ? FirstRewardState::Claimable : FirstRewardState::DayAhead;
}

bool GetFirstActivityIsOpen(const Ref<ConfigRow>& activity) {
  const std::int64_t actId = activity->intValue("activity_id");
  const Ref<ActivityRecord> record = GetActivityByActId(actId);
  // Goods not yet bought count as unclaimed, so the activity stays open until all three days of
  // every goods row are claimed. Without the record of the first recharge it is closed.
  return record && record->firstRecharge &&
         HasFirstReward(actId, [](FirstRewardState state) { return state != FirstRewardState::Claimed; });
}

bool GetFirstActivityRed(std::int64_t actId) {
  return HasFirstReward(actId, [](FirstRewardState state) { return state == FirstRewardState::Claimable; });
}

// ---- Rewards for an amount ----

bool IsRewardAccu(std::int64_t actId, std::int64_t goodsId) {
  return Holds(GetDetails(actId, &ActivityRecord::accRecharge).claimedId, goodsId);
}

bool IsRewardAccuDaily(std::int64_t actId, std::int64_t goodsId) {
  return Holds(GetDetails(actId, &ActivityRecord::dailyRecharge).claimedId, goodsId);
}

// The caller decides about rounding. The red point passes the total without decimals, so a page
// passing 6.99 for a row of 6.5 would show it claimable with no red point.
RechargeRewardState GetRewardState1(std::int64_t actId, double curNum, const Ref<ConfigRow>& cfg) {
  return GetState(IsRewardAccu(actId, cfg->intValue("id")), curNum, cfg->doubleValue("add_price"));
}

// The same comparison as GetRewardState1, but with the claims of the daily record; the two lists
// of claimed ids must not be mixed up.
RechargeRewardState GetRewardState2(std::int64_t actId, double curNum, const Ref<ConfigRow>& cfg) {
  return GetState(IsRewardAccuDaily(actId, cfg->intValue("id")), curNum, cfg->doubleValue("add_price"));
}

// True until the record holds these goods with the flag firstRecharge set, thus also for goods it
// doesn't list at all.
bool GetDiamondIsFisrt(std::int64_t actId, std::int64_t goodsId) {
  return std::ranges::none_of(GetDetails(actId, &ActivityRecord::diamondMall).goods, [goodsId](const auto& goods) {
    return goods.id == goodsId && goods.firstRecharge;
  });
}

// ---- Packs ----

std::vector<GiftPack> GetGiftTotalByActivityId(std::int64_t activityId) {
  std::vector<GiftPack> packs;
  for (const BoughtGift& gift : GetDetails(activityId, &ActivityRecord::superGift).detail) {
    // Bought packs without a configuration row are dropped here, which lets the sort below and the
    // callers read cfg directly.
    if (const Ref<ConfigRow> row = GetValuePackCfgById(gift.id)) packs.push_back({row, gift});
  }
  std::ranges::stable_sort(packs, {}, [](const auto& pack) {
    // False sorts before true, so packs that can still be bought come first, each group by its
    // order. A pack of order 1 that is used up comes after those of order 3 and 5.
    return std::pair(!GetPackIsPay(pack.data), pack.cfg->intValue("order"));
  });
  return packs;
}

// Tells whether the pack can still be bought, not whether it was paid for: 2 of 3 purchases give
// true, 3 of 3 false. A pack without a row gives false.
bool GetPackIsPay(const BoughtGift& gift) {
  const Ref<ConfigRow> row = GetValuePackCfgById(gift.id);
  return row && gift.buyCount < row->intValue("buy_nums");
}

RechargeRewardState GetPackRewardState(std::int64_t actId, std::int64_t scoreId) {
  const SuperGiftRecord& packs = GetDetails(actId, &ActivityRecord::superGift);
  return GetScoreState(packs.scoreId, packs.score, scoreId);
}

// Shares the score rows' logic with GetPackRewardState but reads another record, so points and
// claims of the two kinds of packs stay separate.
RechargeRewardState GetOptionalPackRewardState(std::int64_t actId, std::int64_t scoreId) {
  const OptionalGiftRecord& packs = GetDetails(actId, &ActivityRecord::optionalGift);
  return GetScoreState(packs.scoreId, packs.score, scoreId);
}

// ---- Packs recommended to the player ----

void UpdateFaceGiftData(const FaceGiftsReply& data) {
  for (const FaceGiftGroup& group : data.details) {
    // Only groups of this type are read for superGift; the others are passed over.
    if (group.type != RecommendType::recommend_super) continue;
    for (const FaceGiftRecord& gift : group.superGift.superGifts) {
      // Overwrites the entry of the same id and leaves those that the reply doesn't name. The row
      // may be empty here; GetFaceSuperGifts filters such entries out.
      gActivityData.faceSuperGift[gift.id] = {gift, GetValuePackCfgById(gift.id)};
    }
  }
}

std::vector<FaceGiftEntry> GetFaceSuperGifts() {
  std::vector<FaceGiftEntry> gifts;
  const double now = ExactServerSeconds();
  for (const auto& [id, gift] : gActivityData.faceSuperGift) {
    // The check for a row must stay in front: it guards this comparison and also the sort below,
    // which reads cfg of every gift that is kept.
    const bool isLeft = gift.cfg && gift.cfg->intValue("buy_nums") > gift.data.buyCount;
    // The end time is in seconds, and a gift is gone from the very moment it is reached.
    if (isLeft && gift.data.endTime > now) gifts.push_back(gift);
  }
  std::ranges::stable_sort(gifts, {}, [](const auto& gift) { return gift.cfg->intValue("recommend_order"); });
  return gifts;
}

void UpdateFaceSuperGift(const FaceGiftRecord& gift) {
  const auto held = gActivityData.faceSuperGift.find(gift.id);
  // Only the data is replaced; the configuration row found earlier stays. A gift that isn't held
  // is ignored, not added.
  if (held != gActivityData.faceSuperGift.end()) held->second.data = gift;
}
