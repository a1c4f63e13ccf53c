/*
 * Counts down the time until each shop restocks and asks the server for the shop when it is due.
 * left_ holds the seconds shown; a shop without an entry begins from its record's remainTime,
 * which is how Begin and Restart take effect at the next step.
 */
#include "game/shop/windows/shop_countdowns.h"

#include <algorithm>
#include <utility>

#include "game/common/controls/countdown_steps.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/shop/data_shop.h"
#include "host/ui/window.h"

void ShopCountdowns::Install(WindowBase& window, ShopCountdownParam param) {
  window_ = &window;
  param_ = std::move(param);
}

void ShopCountdowns::Begin() {
  left_.clear();
  steppedAt_ = 0;
}

void ShopCountdowns::Update() {
  if (MillisecondsSince(steppedAt_) < kMs) return;
  const std::int64_t steps = CountSteps(steppedAt_);
  steppedAt_ = ServerMilliseconds();
  for (const int shopId : param_.shops()) {
    const auto shop = FindRecord(gShopData.shopCache, shopId);
    if (!shop || shop->remainTime < 0) {  // it never restocks
      param_.show(shopId, "");
      continue;
    }
    // Keeps a running count and reads remainTime only if there is none: 90500 ms begin as 90.
    std::int64_t& left = left_.try_emplace(shopId, shop->remainTime / kMs).first->second;
    left -= steps;
    // After a gap the record is lowered too, or a Restart would bring the lost time back: 5 steps
    // turn 60000 ms into 55000.
    if (steps > 1) shop->remainTime = std::max<std::int64_t>(shop->remainTime - steps * kMs, 0);
    if (left > 0) {
      param_.show(shopId, tr("loc_shop_reset_countdown") + timeutils::FormatTimePeriod2(left));
    } else {
      shop->remainTime = 0;  // it stays due, whatever begins the count again
      Ask(shopId);
    }
  }
}

// Repeated at each step until the server has answered. Only the first request blocks the player.
void ShopCountdowns::Ask(int shopId) {
  RequestLock& asking = asking_[shopId];
  // Read before Hold, which makes the lock busy even for the first request.
  const bool isWaiting = asking.IsBusy();
  RequestSingleShopData(shopId, asking.Hold(window_->WhileOpen([this, shopId] { Restart(shopId); })), isWaiting);
}
