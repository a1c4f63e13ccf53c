/*
 * Fills a shop cell from a goods record and handles the taps on it. The number bought so far,
 * compared with the limit in the config row, settles the cell's skin, whether its price button is
 * enabled and whether a tap does more than explain the item. ShowShopGoods draws the icon and the
 * name itself and leaves limits and price to helpers. Those find buttons by type or, in layouts
 * without types, by name, and IsIcon follows the same two ways when a tap comes back.
 */
#include "game/panels/shop_goods.h"

#include <cmath>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/icons/cost_text.h"
#include "game/icons/item_icon.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "game/shop/windows/window_213_shop_buy.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

constexpr auto kIcon = "prop_anim";

std::int64_t GetBought(const ShopGoodsRecord& goods) { return GetGoodsBuyCount(goods.shopId, goods.goodsId); }

// A limit of 0 or less means no limit. With a limit of 5, the fifth purchase makes the goods
// unbuyable.
bool IsBuyable(const ShopGoodsRecord& goods) {
  const std::int64_t limit = goods.cfg->intValue("limit");
  return limit <= 0 || GetBought(goods) < limit;
}

// ---- The parts of a cell ----

void ShowLimits(const Ref<Node>& cell, const ShopGoodsRecord& goods) {
  constexpr int kServerDay = 3;
  const ConfigRow& cfg = *goods.cfg;
  const std::int64_t limit = cfg.intValue("limit");
  const Ref<Node> label = cell->At("limit_label");
  label->setVisible(limit > 0);
  label->setString(
      tr(cfg.intValue("life_limit") > 0 ? "loc_shop_limited_lifetime" : "loc_shop_limited", {GetBought(goods), limit}));

  const Ref<Node> lock = cell->Find("lock_label");
  if (!lock) return;  // most shops list no locked goods
  const std::int64_t unlock = cfg.intValue("unlock"), needed = cfg.intValue("unlock_para");
  // Goods that open on day 10 show 3 while zoneDay is 7. Once the day is reached, and for other
  // kinds of unlock, the configured number itself is shown.
  const bool waits = unlock == kServerDay && gPlayerData.zoneDay < needed;
  lock->setString(tr("loc_shop_unlock_type_" + ToText(unlock), {waits ? needed - gPlayerData.zoneDay : needed}));
}

// Where the buttons have no types, the icon and the prices are known by their names.
Ref<Node> GetIcon(const Ref<Node>& cell) {
  const Ref<Node> button = FindButton(cell, "item");
  return button ? GetButtonFace(button) : cell->At(kIcon);
}

// Each look of the price has its own button.
Ref<Node> GetPriceButton(const Ref<Node>& cell, bool isDiscount) {
  const Ref<Node> button = FindButton(cell, isDiscount ? "zhekou" : "queren");
  return button ? button : cell->At(isDiscount ? "buy_anim/discount_btn" : "buy_anim/buy_btn");
}

void ShowPrice(const Ref<Node>& cell, const ShopGoodsRecord& goods, const std::string& costPicture) {
  const ConfigRow& cfg = *goods.cfg;
  const double price = cfg.doubleValue("sell_price"), fullPrice = cfg.doubleValue("origin_price");
  const bool isBuyable = IsBuyable(goods), isFree = price == 0, isCheaper = price < fullPrice;
  // What counts is whether a value came back. It colours the price but doesn't disable the button,
  // which depends on the limit alone.
  const bool canPay = CheckShopCostIsEnough(cfg.intValue("cost"), price).has_value();

  const Ref<Node> badge = cell->At("discount_anim");
  badge->setVisible(isCheaper);
  // Rounded down: a price cut from 3 to 2 is 33.3 percent and shows -33%. The test for 0 guards
  // the division.
  if (isCheaper && fullPrice != 0) {
    badge->At("discount_label")->setString("-" + ToText(std::floor((fullPrice - price) / fullPrice * 100)) + "%");
  }

  // Free goods keep the ordinary button even if they have an original price, while their badge
  // reads -100%.
  const bool isDiscount = isCheaper && !isFree;
  const Ref<Node> button = GetPriceButton(cell, isDiscount);
  const Ref<Node> group = GroupAt(cell, {button, GetPriceButton(cell, !isDiscount)});
  group->setSkin(isDiscount ? "discount" : "ordinary");
  button->setTag(static_cast<int>(goods.goodsId));
  button->setEnabled(isBuyable);
  const std::string number = GlobleFunc.FormatThousand(price);
  if (isDiscount) {
    SetButtonLook(button, "yellow");
    group->At("origin_label")->setString(ToText(fullPrice));
    group->At("price_label")->setString(number);
    group->At("price_label")->setTextColor(canPay ? 0xffffffff : 0xec5555ff);
  } else if (isFree) {
    SetButtonLook(button, isBuyable ? "green0" : "grey0");
    SetButtonText(button, tr("loc_free"));
  } else {
    SetButtonLook(button, "yellow0");
    SetButtonText(button, "{T=" + costPicture + "}" + (canPay ? "{C=#ffffff}" : "{C=#ec5555}") + number);
  }
}

// The icon explains what is sold; every other button in a cell sells it.
bool IsIcon(const Ref<Node>& button) {
  if (button->buttonType() == "item") return true;
  // The tapped button may lie inside the icon, so its parents are searched by name up to the root.
  for (Ref<Node> node = button; node; node = node->getParent()) {
    if (node->getName() == kIcon) return true;
  }
  return false;
}

}  // namespace

SoldItem GetSoldItem(const ConfigRow& goods) {
  // The column holds the item's id, then its count. An id alone leaves count empty rather than 0,
  // and an empty column leaves the id at 0.
  const auto& numbers = goods.Parsed("goods", SplitNumberArray);
  SoldItem sold;
  if (numbers.size() >= 1) sold.itemId = static_cast<std::int64_t>(numbers[0]);
  if (numbers.size() >= 2) sold.count = static_cast<std::int64_t>(numbers[1]);
  return sold;
}

std::string GetShopCostPicture(const ConfigRow& goods, const std::string& otherCostPicture, bool isScrapOther) {
  constexpr int kResource = 1;
  const std::int64_t cost = goods.intValue("cost");
  // Must come first: here cost is the index of a resource, while below it is read as an item's id.
  if (goods.intValue("cost_type") == kResource) return GetResourcesIconPathByIdx(cost);
  if (cost == ITEM_TYPES::item_scrap && !isScrapOther) return "rich/btn_consume_12_warmerit_unpack.png";
  // Scrap gets this far only with isScrapOther, and then takes the default. The named cases ignore
  // otherCostPicture.
  switch (cost) {
    case ITEM_TYPES::item_lucky_medal: return "rich/btn_consume_12_180140001.png";
    case 180140002: return "rich/btn_consume_12_draw_key_silver.png";
    case ITEM_TYPES::item_sss_point: return GetResourcesIconPath(cost);
    case ITEM_TYPES::item_expedition_medal: return "rich/btn_consume_12_expedition.png";
    default: return otherCostPicture.empty() ? GetResourcesIconPath(cost) : otherCostPicture;
  }
}

void ShowShopGoods(const Ref<Node>& cell, const ShopGoodsRecord& goods, const std::string& otherCostPicture,
                   bool isScrapOther) {
  const ConfigRow& cfg = *goods.cfg;
  const SoldItem sold = GetSoldItem(cfg);
  const bool isBuyable = IsBuyable(goods);
  cell->setSkin(isBuyable ? "ordinary" : "purchased");
  cell->At("purchased_label")->setString(isBuyable ? "" : tr("loc_growth_fund_button_already_buy"));
  UpdateItemIcon(GetIcon(cell), {.row = GetItemById(sold.itemId), .count = sold.count}, false, "reward");
  cell->At("name_label")->setString(Local::GetItemName(sold.itemId));
  ShowLimits(cell, goods);
  ShowPrice(cell, goods, GetShopCostPicture(cfg, otherCostPicture, isScrapOther));
  // The shop has nothing free to offer any more.
  const bool isTaken = GetBought(goods) >= cfg.intValue("limit");
  if (cfg.doubleValue("sell_price") == 0 && isTaken) gShopData.redPointState[goods.shopId] = 0;
}

void OnShopGoodsClick(const Ref<Node>& button, const ShopGoodsRecord& goods) {
  // Tested before the limit, so the icon still explains goods that are sold out.
  if (IsIcon(button)) return ShowItemTips(button, GetSoldItem(*goods.cfg).itemId);
  if (!IsBuyable(goods)) return;
  // Free goods are requested at once, one per tap, without the window that asks for a number.
  if (goods.cfg->doubleValue("sell_price") == 0) return RequestShopBuy(goods.shopId, goods.goodsId, 1);
  OpenWindow(ShopBuyParam{.data = goods});
}
