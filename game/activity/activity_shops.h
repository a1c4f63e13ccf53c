// The activities that sell something: daily gifts, gifts whose content the player chooses, coupons, and the shop where
// he trades in what he has collected.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/activity/activity_records.h"
#include "game/activity/reward_rows.h"
#include "game/items/award.h"

// ---- Gifts with slots for what the player chooses ----
//
// Each is a row of ct_recharge_optional (GetRechargeOptional). Slots count from 1.

std::map<int, RewardEntry> getOptionalReward(const Ref<ConfigRow>& cfg, std::int64_t actId);  // the choices, by slot
std::optional<RewardEntry> getOptionalRewardByIndex(const Ref<ConfigRow>& cfg, std::int64_t actId, int index);

struct OptionalChoice {
  RewardEntry reward;
  std::int64_t groupId = 0;  // row of ct_recharge_optional_group
};
std::vector<OptionalChoice> getOptionalRewardCfg(const Ref<ConfigRow>& cfg);  // what it offers to this player

// Notes a choice here; the page sends all choices with RequestActivityOptionalGift.
void UpdateOptionalReward(const Ref<ConfigRow>& cfg, std::int64_t actId, int index, std::int64_t groupId);

// ---- The exchange shop ----

// Those of the goods that are offered now, in their order. State 1: the player can trade for it.
std::vector<ActivityRewardRow> UpdateConvertGoods(std::int64_t actId, const std::vector<std::string>& goodsIds);

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::optional<EventGift> GetDailyOptionaGift(std::int64_t actId);  // with fragments of a hero whom the player chooses
std::optional<DailyPayGift> GetDailyPayGift(std::int64_t actId, std::int64_t giftOrder);
bool GetZeroBuyById(std::int64_t actId, std::int64_t cfgId);  // that row of ct_activity_zero was bought

// Empty for a gift that has been neither bought nor filled yet.
std::optional<bool> IsOptionalSellOut(std::int64_t actId, const Ref<ConfigRow>& cfg);
std::optional<bool> IsBuyOptionalReward(std::int64_t actId, const Ref<ConfigRow>& cfg);  // every slot is filled

struct TokenCardEntry {
  TokenCoupon data;
  Ref<ConfigRow> cfg;  // of ct_recharge_token_coupon
};
std::optional<std::vector<TokenCardEntry>> GetTokenCardList();  // of the running activity; nothing without one
