// What the recharge activities offer and what has been earned in them, as their pages show it.
//
// All functions read the details of an activity (RequestActivityById). Before these have arrived, nothing counts as
// bought or claimed.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/activity/data_activity.h"

// ---- The first recharge: each of its goods brings rewards on three days ----

enum class FirstRewardState { NotBought = 1, Claimed = 2, Claimable = 3, DayAhead = 4 };

std::optional<FirstRechargeGoods> GetFirstPayTabData(std::int64_t activityId, std::int64_t goodsId);  // once bought
// Day 1 is the day of the purchase.
FirstRewardState GetFirstRewardState(std::int64_t activityId, std::int64_t goodsId, int day);
bool GetFirstActivityRed(std::int64_t actId);  // a reward waits

// ---- Rewards for an amount ----

enum class RechargeRewardState { Claimed = 1, Claimable = 2, TooLittle = 3 };

// The state of a reward when curNum has been paid: a row of the accumulated recharge (1) or of the daily one (2).
RechargeRewardState GetRewardState1(std::int64_t actId, double curNum, const Ref<ConfigRow>& cfg);
RechargeRewardState GetRewardState2(std::int64_t actId, double curNum, const Ref<ConfigRow>& cfg);
bool IsRewardAccu(std::int64_t actId, std::int64_t goodsId);
bool IsRewardAccuDaily(std::int64_t actId, std::int64_t goodsId);

// ---- Packs ----

struct GiftPack {
  Ref<ConfigRow> cfg;  // of ct_recharge_super
  BoughtGift data;
};
std::vector<GiftPack> GetGiftTotalByActivityId(std::int64_t activityId);  // sold out ones last
bool GetPackIsPay(const BoughtGift& gift);                                // it can still be bought

// The state of a reward for the points that packs give, a row of ct_recharge_super_score.
RechargeRewardState GetPackRewardState(std::int64_t actId, std::int64_t scoreId);

// ---- Packs recommended to the player ----

std::vector<FaceGiftEntry> GetFaceSuperGifts();  // those that can still be bought

// ---- Given by the game's interfaces; nothing here calls them yet ----

bool GetDiamondIsFisrt(std::int64_t actId, std::int64_t goodsId);  // the bonus of the first purchase waits
void UpdateFaceSuperGift(const FaceGiftRecord& gift);              // of one that is held

// The same as GetPackRewardState, for packs whose content is chosen.
RechargeRewardState GetOptionalPackRewardState(std::int64_t actId, std::int64_t scoreId);
