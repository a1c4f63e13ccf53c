// The configuration of activities, recharges and events.
#pragma once

#include <cstdint>
#include <string>

#include "host/ref.h"

class ConfigRow;

// A row of ct_activity: its module_id is the kind of the activity (ActivityType), its type the HUD entry that lists it.
Ref<ConfigRow> GetActivityCfgById(std::int64_t activityId);

// The price of a row of ct_recharge_goods, as a buy button shows it; empty without a row.
std::string GetRechargeCfgPriceTxt(std::int64_t rechargeId);
// Asks the store of an overseas build for its local prices: once, unless forced.
void RequestRechargeLocalPriceAll(bool force);
