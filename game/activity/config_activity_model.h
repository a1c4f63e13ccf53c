// The configuration of activities, recharges and events.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;

// Rows that are asked for all the time, kept from their first use on.
struct ActivityCfg {
  std::map<int, std::vector<Ref<ConfigRow>>> vipLevelCfg;                                        // by VIP level
  std::map<std::int64_t, std::vector<Ref<ConfigRow>>> battlePassLevelCfgs, battlePassGoodsCfgs;  // by activity
};
extern ActivityCfg gActivityCfg;

void ClearActivityCfg();

// A row of ct_activity: its module_id is the kind of the activity (ActivityType), its type the HUD entry that lists it.
Ref<ConfigRow> GetActivityCfgById(std::int64_t activityId);

// The price of a row of ct_recharge_goods, as a buy button shows it; empty without a row.
std::string GetRechargeCfgPriceTxt(std::int64_t rechargeId);
// Asks the store of an overseas build for its local prices: once, unless forced.
void RequestRechargeLocalPriceAll(bool force);
