// What is sold for real money: the goods with their prices, and the tables of the activities that sell them.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/activity/config/config_activity_model.h"

// ---- Goods: rows of ct_recharge_goods, by recharge ID ----

Ref<ConfigRow> GetRechargeCfg(std::int64_t rechargeId);

// The price as a buy button shows it; empty without a row. Builds for other countries show the store's price in the
// player's country, once it is known.
std::string GetRechargeCfgPriceTxt(std::int64_t rechargeId);
// Asks the store of an overseas build for its local prices: once, unless forced.
void RequestRechargeLocalPriceAll(bool force);

// What the store has told. It outlives the login.
struct RechargeLocalPrices {
  bool hasRequestedAll = false;
  std::string lastPayInfoText;                         // the answer that the prices were read from
  std::map<std::string, std::string> productPriceMap;  // by product
};
extern RechargeLocalPrices gRechargeLocalPrices;

// ---- Month cards: rows of ct_recharge_card ----

namespace MonthCardId {
inline constexpr std::int64_t kMarch = 2, kMarchForGood = 5;  // each lets one more troop march
inline constexpr std::int64_t kProduction = 11;               // raises the output of resources
}  // namespace MonthCardId
inline constexpr std::int64_t kJumpToMonthCards = 122;  // row of ct_jump

// ---- Rewards for recharging ----

Ref<ConfigRow> GetDiamondShopCfg(std::int64_t id);
ConfigRows GetRechargeFirstCfg(std::int64_t activityId);
ConfigRows GetRechargeAccumulateCfg(std::int64_t activityId);
ConfigRows GetAccumulateDailyCfg(std::int64_t activityId);  // by their tab
ConfigRows GetGrowthCfg();                                  // the same for every growth fund

// ---- Packs and gifts ----

Ref<ConfigRow> GetValuePackCfgById(std::int64_t id);
Ref<ConfigRow> GetValuePackCfgScoreById(std::int64_t id);  // rewards for the points that packs give
ConfigRows GetValuePackScoreCfg();

// Gifts whose content the player chooses; some are offered only in one month of the year.
ConfigRows GetRechargeOptional(std::int64_t activityId);
Ref<ConfigRow> GetRechargeOptionaGoods(std::int64_t id);  // a choice, row of ct_recharge_optional_group

// ---- What unlocks a row: 1 the level of the headquarters, 2 the days since the server opened ----

bool UnlockJudgeReward2(const Ref<ConfigRow>& row);  // all the conditions that the row names are met; true without any

// ---- Given by the game's interfaces; nothing here calls them yet ----

ConfigRows GetRechargeGoodsScore();                       // those that are listed, by their score
ConfigRows GetRechargeTotalCfg(std::int64_t activityId);  // the diamond shop's goods
Ref<ConfigRow> GetAccumulateDailyCfgByTab(std::int64_t activityId, std::int64_t tab);
Ref<ConfigRow> GetRechangeConditionGiftCfg(std::int64_t id);
ConfigRows GetValuePackCfg(std::int64_t activityId);
ConfigRows GetZeroBuy(std::int64_t activityId);
ConfigRows GetActivityTokenMall(std::int64_t activityId);

// Daily gifts: the player chooses a reward first, and then sees its gifts.
struct DailyPayChoice {
  std::int64_t rewardId = 0;  // the column `choose`
  std::int64_t order = 0;
};
std::vector<DailyPayChoice> GetDailyPayRewardSelect(std::int64_t activityId);  // those that are unlocked
ConfigRows GetDailyPay(std::int64_t activityId, std::int64_t choice);
bool UnlockJudgeReward(const Ref<ConfigRow>& row);  // for a row with a single condition; false without any
