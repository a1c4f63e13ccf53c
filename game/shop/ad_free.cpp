/*
 * Gives the price text of the purchase that ends adverts and starts its payment, both with the
 * recharge id from one setting, so that price and purchase match.
 */
#include "game/shop/ad_free.h"

#include "game/activity/config/config_events.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"

namespace {

std::int64_t GetAdFreeRecharge() {
  constexpr std::int64_t kSetting = 46;  // row of ct_activity_config
  return static_cast<std::int64_t>(GetCommonActivityNumber(kSetting));
}

}  // namespace

std::string GetAdFreePriceTxt() { return GetRechargeCfgPriceTxt(GetAdFreeRecharge()); }

void BuyAdFree() { RequestMoneyPay({.rechargeType = RECHARGE_TYPE::RECHARGE_AD_FREE}, GetAdFreeRecharge()); }
