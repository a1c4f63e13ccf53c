#include "game/shop/windows/shop_countdowns.h"

#include <algorithm>
#include <utility>

#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/shop/data_shop.h"
#include "host/ui/window.h"

namespace {

// In seconds; nothing for a shop that never begins anew.
std::optional<std::int64_t> GetRemaining(int shopId) {
  const auto shop = FindRecord(gShopData.shopCache, shopId);
  if (!shop || shop->remainTime < 0) return {};
  return (shop->remainTime - std::max<std::int64_t>(ServerMilliseconds() - shop->toldAt, 0)) / 1000;
}

}  // namespace

void ShopCountdowns::Install(WindowBase& window, ShopCountdownParam param) {
  window_ = &window;
  param_ = std::move(param);
}

void ShopCountdowns::Update() {
  constexpr std::int64_t kStep = 1000;
  const std::int64_t now = ServerMilliseconds();
  if (now - steppedAt_ < kStep) return;
  steppedAt_ = now;
  for (const int shopId : param_.shops()) {
    if (const auto remaining = GetRemaining(shopId)) {
      Step(shopId, *remaining);
    } else {
      param_.show(shopId, "");
    }
  }
}

void ShopCountdowns::Step(int shopId, std::int64_t remaining) {
  if (remaining <= 1) return Ask(shopId);
  param_.show(shopId, tr("loc_shop_reset_countdown") + timeutils::FormatTimePeriod2(remaining - 1));
}

// A server that refuses, or is still a little behind, is asked at growing distances.
void ShopCountdowns::Ask(int shopId) {
  constexpr int kLongestPause = 2;  // as a power of two: some seconds, for the server may be back
  Shop& shop = shops_[shopId];
  if (shop.asking.IsBusy() || shop.pause-- > 0) return;
  shop.pause = (1 << std::min(shop.asked++, kLongestPause)) - 1;
  RequestSingleShopData(shopId, shop.asking.Hold(window_->WhileOpen([this, shopId] {
    if (GetRemaining(shopId).value_or(0) > 1) shops_[shopId].asked = shops_[shopId].pause = 0;
    param_.renewed(shopId);
  })));
}
