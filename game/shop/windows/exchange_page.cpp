/*
 * Lists the trades of the exchange shop and opens the purchase window for one of them. Each
 * repaint takes the shop's goods, drops those whose conditions in the config row don't hold at the
 * moment, and draws a row with the item to give and the item to get. Install must come first, as
 * it sets the panel and the function that learns what a trade costs.
 */
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/panels/shop_goods.h"
#include "game/player/config_models.h"
#include "game/shop/windows/shop_list.h"
#include "game/shop/windows/window_213_shop_buy.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

// A date like "2024-5-1": its first second on the device.
bool HasBegun(const std::string& date) {
  // No date means no restriction.
  if (date.empty()) return true;
  const auto parts = split(date, "-");
  const auto part = [&parts](std::size_t index) {
    // A part that is absent or isn't a number counts as 1, so "2024-5" begins on the first of May.
    return index < parts.size() ? static_cast<int>(ToWholeNumber(parts[index]).value_or(1)) : 1;
  };
  const std::int64_t now = ServerSeconds();
  return now >= timeutils::DateToTimeStamp({.year = part(0), .month = part(1), .day = part(2)});
}

bool IsListed(const ConfigRow& goods) {
  // Such goods are listed while the player holds at least one of the item they cost. It needn't be
  // enough: with a price of 5, holding 1 is sufficient to see the row.
  const bool needsItem = goods.intValue("delete_para_2") == 1;
  return (!needsItem || GetItemNum(goods.intValue("cost")) > 0) && HasBegun(goods.strValue("delete_para_3"));
}

}  // namespace

void ExchangePage::Install(const Ref<Node>& panel, std::function<void(std::int64_t costId)> trade) {
  panel_ = panel;
  trade_ = std::move(trade);
}

// What is listed depends on what the player currently has.
void ExchangePage::UpdateExchangeGoodsList(bool isKeepPosition) {
  goods_ = ListShopGoods(ShopType::ExchangeShop, isKeepPosition);
  // Filters the page's own copy. The cached list keeps the hidden goods, so they can appear at a
  // later repaint, for instance when the player has got the item.
  std::erase_if(goods_, [](const ShopGoodsRecord& goods) { return !IsListed(*goods.cfg); });
  const auto list = ShowList(
      panel_->At("slider"),
      {.count = [this] { return Count(goods_); },
       .file = "diamond_store_exchange_res_btn.ani",
       .heights = {75},
       .show = [this](int index, const Ref<Node>& row) { ShowTrade(row, goods_.at(index)); },
       .click = [this](int index, const Ref<Node>& button) { OnButton(button, goods_.at(index)); }});
  if (!isKeepPosition) list->refresh(true);
}

void ExchangePage::ShowTrade(const Ref<Node>& row, const ShopGoodsRecord& goods) {
  const ConfigRow& cfg = *goods.cfg;
  const SoldItem sold = GetSoldItem(cfg);
  const std::int64_t cost = cfg.intValue("cost"), price = cfg.intValue("sell_price");
  // Number 1 is what the player gives and number 2 what he gets; OnButton relies on these numbers
  // to choose the item for the tip.
  UpdateItemIcon(FaceAt(row, "daoju", 1), {.row = GetItemById(cost), .count = price}, false, "reward");
  UpdateItemIcon(FaceAt(row, "daoju", 2), {.row = GetItemById(sold.itemId), .count = sold.count}, false, "reward");
  SetButtonText(ButtonAt(row, "duihuan"), tr("loc_exchange_shop_exchange_button"));
}

void ExchangePage::OnButton(const Ref<Node>& button, const ShopGoodsRecord& goods) {
  constexpr int kCost = 1;
  const std::int64_t cost = goods.cfg->intValue("cost");
  if (button->buttonType() == "daoju") {
    const std::int64_t item = GetButtonNumber(*button) == kCost ? cost : GetSoldItem(*goods.cfg).itemId;
    ShowItemTips(button, item, GetItemNum(item));
  } else if (button->buttonType() == "duihuan") {
    // Told before the window opens, so that the owner already knows the cost when the purchase
    // changes the player's resources.
    trade_(cost);
    OpenWindow(ShopBuyParam{.data = goods, .isShowExchange = true});
  }
}
