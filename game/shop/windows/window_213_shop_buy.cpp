/*
 * Runs the purchase of one shop offer. Opening the window reads the offer and works out the
 * highest count that may be chosen. The count buttons all go through Step, which clamps the count,
 * derives the total and redraws the price, so the three change together. Buy checks that total
 * against what the player holds and sends the request. If the check fails, the window stays as it
 * is, and an event can later enter Buy again with the same count.
 */
#include "game/shop/windows/window_213_shop_buy.h"

#include <algorithm>
#include <cmath>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/warnings.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/panels/shop_goods.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

constexpr int kResourceCost = 1;  // in cost_type; else it is an item

class WindowShopBuy : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_shop_buy.ani");
    root->At("title/title_label")->setString(tr("loc_shop_buy_item_title"));
    SetButtonText(ButtonAt(root, "jian10"), "-10");
    SetButtonText(ButtonAt(root, "jia10"), "+10");
    SetButtonText(ButtonAt(root, "zuida"), tr("loc_num_max"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "jian10") Step(-10);
      if (type == "jian") Step(-1);
      if (type == "jia") Step(1);
      if (type == "jia10") Step(10);
      // Adding the whole maximum to the current count may overshoot; Step cuts it back to the
      // highest count allowed.
      if (type == "zuida") Step(most_);
      if (type == "mai") Buy(false);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<ShopBuyParam>(param);
    // Leaves before the row is read: ShowOffer, Step and Buy dereference cfg without a check of
    // their own.
    if (!param_.data.cfg) return GoBack();
    // Set before ShowOffer, whose Step(0) clamps and prices whatever count_ holds.
    count_ = 1;
    ShowOffer();
  }

  // The player can pay for what he lacked.
  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      // The flag reaches both the payment check and the request. After the item event the ordinary
      // check simply runs again.
      case EVENT_TYPE::e_event_type_use_diamond_continue_shop_buy: Buy(true); break;
      case EVENT_TYPE::e_event_type_use_item_continue_shop_buy: Buy(false); break;
    }
    return true;
  }

 private:
  void ShowOffer() {
    constexpr std::int64_t kMostAtOnce = 99;
    const std::int64_t limit = param_.data.cfg->intValue("limit");
    const std::int64_t bought = GetGoodsBuyCount(param_.data.shopId, param_.data.goodsId);
    // A limit of 0 or less means none, and then 99 is the ceiling. With a limit of 5 and 3 bought,
    // most_ is 2; when the limit is used up it is 0, not negative.
    most_ = limit > 0 ? std::max<std::int64_t>(limit - bought, 0) : kMostAtOnce;
    ShowGoods();
    root->At("limit_label")->setVisible(limit > 0);
    root->At("limit_label")->setString(tr("loc_shop_limited", {bought, limit}));
    Step(0);
  }

  void ShowGoods() {
    const SoldItem sold = GetSoldItem(*param_.data.cfg);
    UpdateItemIcon(root->At("prop_anim"), {.row = GetItemById(sold.itemId), .count = sold.count}, false, "reward");
    root->At("name_label")->setString(Local::GetItemName(sold.itemId));
    root->At("desc_label")->setString(Local::GetItemDesc(sold.itemId));
    root->At("own_label")->setString(tr("loc_bag_owned", {GetItemNum(sold.itemId)}));
  }

  // No more than the player can pay for, but at least one, so that its price shows him what he lacks.
  void Step(std::int64_t difference) {
    const ConfigRow& goods = *param_.data.cfg;
    const double price = goods.doubleValue("sell_price");
    auto count = static_cast<double>(count_ + difference);
    // Free goods skip this, which would divide by zero, and are bounded by most_ alone. With 250
    // held and a price of 100, floor(2.5) allows 2.
    if (price > 0) count = std::min(count, std::floor(GetShopCostHeld(goods.intValue("cost")) / price));
    // most_ is applied last and so beats the minimum of one: an offer whose limit is used up ends
    // at 0, which Buy tests for.
    count_ = std::min(static_cast<std::int64_t>(std::max(count, 1.0)), most_);
    // Rounded after multiplying, so that a fractional unit price isn't cut for each piece.
    total_ = RoundDown(price * static_cast<double>(count_));
    root->At("number_label")->setString(ToText(count_));
    ShowPrice();
  }

  void ShowPrice() {
    const ConfigRow& goods = *param_.data.cfg;
    const std::int64_t cost = goods.intValue("cost");
    // When the price isn't a resource, cost holds an item's ID, which is why the branch below can
    // look up an icon and an owned number by it.
    const bool isExchange = param_.isShowExchange && goods.intValue("cost_type") != kResourceCost;
    const Ref<Node> exchange = root->At("exchange_anim"), label = GetButtonLabel(ButtonAt(root, "mai"));
    exchange->setVisible(isExchange);
    if (isExchange) {
      const auto item = GetItemById(cost);
      exchange->At("icon")->changeTextureName(item ? item->strValue("item_icon") : "");
      exchange->At("number_label")->setString(ToText(total_) + "/" + ToText(GetItemNum(cost)));
      return label->setString(tr("loc_confirm"));
    }
    const bool canPay = CheckShopCostIsEnough(cost, total_).has_value();
    label->setString(
        "{T=" + GetShopCostPicture(goods) + "}" + (canPay ? "{C=#ffffff}" : "{C=#ec5555}") + ToText(total_));
  }

  // The player covers a missing resource in a separate window, which then lets this one continue.
  void Buy(bool useDiamond) {
    const ShopGoodsRecord& goods = param_.data;
    // The count is 0 only when the limit is used up, since Step otherwise keeps at least one.
    if (count_ < 1) return WarnKey("loc_growth_fund_button_already_buy");
    const auto payment = CheckShopCostIsEnough(goods.cfg->intValue("cost"), total_, true, useDiamond);
    if (!payment) return;
    // The payment is captured by value, because the callback may outlive this call. It is booked
    // before the event is posted, so that listeners that redraw find it already booked.
    const auto book = [payment, close = WhileOpen([this] { GoBack(); })] {
      payment->Book();
      PostEvent(EVENT_TYPE::e_event_type_shop_resource_update);
      close();
    };
    RequestShopBuy(goods.shopId, goods.goodsId, count_, useDiamond, book);
  }

  ShopBuyParam param_;
  // most_ comes from the purchase limit alone; what the player can afford is worked out anew at
  // each step.
  std::int64_t count_ = 0, most_ = 0;
  double total_ = 0;  // the price of the count
};

const RegisterWindow<WindowShopBuy> kShopBuy(ShopBuyParam::kWindow);

}  // namespace
