/*
 * Shows one shop at a time, with tabs for the others, counters for what the shop is paid with and
 * a countdown. Opening the window, choosing a tab and a shop update all lead to UpdateUI, which
 * chooses the layout by curSelectShopId_ and leaves the exchange and the advert shop to their page
 * objects. A click on goods stores their cost in costTypeId_, and the resource update after the
 * purchase uses it to find the counter whose number has to roll.
 */
#include "game/shop/windows/window_212_shop_list.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/utils.h"
#include "game/items/award.h"
#include "game/panels/shop_goods.h"
#include "game/player/resources.h"
#include "game/shop/windows/shop_countdowns.h"
#include "game/shop/windows/shop_list.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// What a shop is paid with, as the counters above its goods show it.
struct Currency {
  std::int64_t cost = 0;
  const char* skin = "";
};
// Entry i is shown by button i of kCounterButtons, so a list must not be longer than that array. A
// shop that isn't named here gets an empty list, which hides the counters.
std::vector<Currency> GetCurrencies(int shopId) {
  constexpr Currency kDiamond{RESOURCE_CODE::LISTED_DIAMOND, "diamond"};
  constexpr int kTournamentShop = 11;
  switch (shopId) {
    case ShopType::MysteryShop:
    case ShopType::ResourceShop:
    case ShopType::ExchangeShop:
    case ShopType::AdShop: return {kDiamond};
    case ShopType::CorpsShop: return {{RESOURCE_CODE::CONTRIBUTION, "contribution"}};
    case ShopType::AbundanceShop: return {{ITEM_TYPES::item_lucky_medal, "luckmedal"}};
    case ShopType::RecruitShop: return {kDiamond, {ITEM_TYPES::item_sss_point, "sss"}};
    case ShopType::OreShop: return {{ResourceType::Munition, "munition"}};
    case ShopType::ExpeditionShop: return {{ITEM_TYPES::item_expedition_medal, "expedition"}};
    case kTournamentShop: return {{180460001, "scuffle_competition"}};
    default: return {};
  }
}

// The buttons of the counters, from the first one on.
constexpr const char* kCounterButtons[] = {"zuanshi", "gangcai", "shiyou", "mucai", "jinbi"};

class WindowShopList : public WindowBase {
 public:
  void InitUI() override;

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    curSelectShopId_ = ReadParam<ShopListParam>(param)->ShopType;
    // The server may list other shops than the button that led here.
    if (!gShopData.shopCache.contains(curSelectShopId_)) curSelectShopId_ = ShopType::MysteryShop;
    // Stays as it is when the player changes tabs, since the tab list aims at the shop that was
    // opened, not at the selected one.
    openedShopId_ = curSelectShopId_;
    InitGoodsList();
    // Before UpdateUI, which already steps the countdowns and would otherwise go on with the
    // counts of the previous opening.
    countdowns_.Begin();
    UpdateUI(false);
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      // The same shop is painted again, so the order of its goods and the scroll position are
      // kept.
      case EVENT_TYPE::e_event_type_shop_update: UpdateUI(true); break;
      case EVENT_TYPE::e_event_type_shop_resource_update: UpdateResourcesNumWithAnim(); break;
      // Sets the numbers at once; a purchase in the shop makes them roll instead.
      case EVENT_TYPE::e_event_type_pay_success: UpdateResourcesShow(); break;
    }
    return true;
  }

 private:
  void UpdateUI(bool isKeepPosition);
  void UpdateShopTabList();
  void UpdateGoodsList(bool isKeepPosition);
  void UpdateResourcesShow();
  void UpdateResourcesNumWithAnim();
  void OnCurrency(const Ref<Node>& button);
  Ref<Node> GetCounter(std::size_t index) const { return GetButtonFace(ButtonAt(root, kCounterButtons[index])); }

  int curSelectShopId_ = ShopType::MysteryShop, openedShopId_ = ShopType::MysteryShop;
  std::int64_t costTypeId_ = 0;  // the cost of the goods about which the player was asked last
  std::vector<int> tabs_;        // the shops
  std::vector<Currency> currencies_;
  std::vector<ShopGoodsRecord> goods_;
  Ref<Node> panel_;
  Ref<GUIScrollSlider> tabList_;
  ExchangePage exchange_;
  AdvertPage adverts_;
  ShopCountdowns countdowns_;
};

std::vector<int> GetShowShop() {
  std::vector<int> shops;
  // A shop needs both a cached record and a row in ct_shop that doesn't hide it. The tabs rely on
  // this, as they read the row without checking for it, and hidden shops get no countdown either.
  for (const auto& [shopId, shop] : gShopData.shopCache) {
    const auto row = TD.getTable("ct_shop").row(shopId);
    if (row && row->intValue("shoplist_show") != 1) shops.push_back(shopId);
  }
  return shops;
}

void WindowShopList::InitUI() {
  InitScreen("ui_diamond_recharge_activity.ani");
  panel_ = root->At("panel_anim");
  panel_->changeFile("ui_diamond_recharge_activity_res_anim3.ani");
  SetButtonText(ButtonAt(root, "fanhui"), tr("loc_shop_ui_title"));
  std::vector<Ref<Node>> counters;
  for (const char* type : kCounterButtons) counters.push_back(ButtonAt(root, type));
  GroupAt(root, counters)->setSkin("hud");
  // The exchange page reports the cost of a trade here, as goods clicked in UpdateGoodsList do, so
  // that the counters treat both alike.
  exchange_.Install(panel_, [this](std::int64_t costId) { costTypeId_ = costId; });
  adverts_.Install(panel_);
  tabList_ = CreateList(
      root->At("slider_tag"),
      {.count = [this] { return Count(tabs_); },
       .file = "tag_btn_diamond_recharge_activity.ani",
       .heights = {46},
       .show =
           [this](int index, const Ref<Node>& row) {
             const int shopId = tabs_.at(index);
             const bool isSelected = shopId == curSelectShopId_;
             row->At("icon_anim")->setSkin(TD.getTable("ct_shop").row(shopId)->strValue("skin"));
             SetButtonText(row, tr("loc_shop_name_" + ToText(shopId)));
             GetButtonMark(row)->setVisible(false);
             row->setSkin(isSelected ? "select" : "ordinary");
             row->playLoop(isSelected ? "Push" : "Release");
           },
       .click =
           [this](int index, const Ref<Node>&) {
             // Without this, a click on the selected tab would sort the goods again and scroll
             // back to the top.
             if (tabs_.at(index) == curSelectShopId_) return;
             curSelectShopId_ = tabs_.at(index);
             UpdateUI(false);
           }});
  // The shops of the other tabs count down too, and are requested when they are due, but
  // time_label on the root shows the selected shop alone.
  countdowns_.Install(*this, {.shops = GetShowShop, .show = [this](int shopId, const std::string& text) {
                                if (shopId == curSelectShopId_) root->At("time_label")->setString(text);
                                if (shopId == ShopType::AdShop) adverts_.ShowCountdown(text);
                              }});
  callbackOnUpdate = [this](double) { countdowns_.Update(); };
  root->OnClick([this](const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "fanhui") return GoBack();
    if (type == "ad") return adverts_.OnAdFreeButton();
    if (type == "lingqu") return adverts_.OnRewardBox();
    OnCurrency(button);
  });
}

void WindowShopList::UpdateUI(bool isKeepPosition) {
  const bool isExchange = curSelectShopId_ == ShopType::ExchangeShop, isAdverts = curSelectShopId_ == ShopType::AdShop;
  // The panel's animation is chosen before the lists are filled, because the pages look up their
  // nodes in that panel.
  if (isAdverts) {
    adverts_.UpdateAdShopView(isKeepPosition);
  } else {
    panel_->playAnimation(isExchange ? "diamond_store_exchange" : "diamond_store1");
    if (isExchange) panel_->At("name_label")->setString(tr("shop_task_name_8"));
  }
  UpdateResourcesShow();
  UpdateShopTabList();
  if (isExchange) {
    exchange_.UpdateExchangeGoodsList(isKeepPosition);
  } else if (isAdverts) {
    adverts_.UpdateAdShopGoodsView(isKeepPosition);
  } else {
    UpdateGoodsList(isKeepPosition);
  }
  // The countdown may not step for up to a second, and until then the label would show the time of
  // the shop selected before.
  if (!isKeepPosition) root->At("time_label")->setString("");
  // Drops the count of this shop, so that the next step begins from its record, which an answer
  // may just have replaced. Right after Begin the following Update steps at once; otherwise it
  // waits until a second has passed.
  countdowns_.Restart(curSelectShopId_);
  countdowns_.Update();
}

// The tab of the shop for which the window was opened is in sight.
void WindowShopList::UpdateShopTabList() {
  constexpr int kTabsInSight = 6;
  tabs_ = GetShowShop();
  tabList_->refresh();
  // Shop 8, for example, jumps to row 2.
  if (openedShopId_ > kTabsInSight) tabList_->jumpToRow(openedShopId_ - kTabsInSight);
}

void WindowShopList::UpdateGoodsList(bool isKeepPosition) {
  goods_ = ListShopGoods(curSelectShopId_, isKeepPosition);
  const auto list = ShowList(
      panel_->At("slider"),
      {.count = [this] { return Count(goods_); },
       .file = "diamond_store_res_anim_line.ani",
       .heights = {146},
       .columns = 3,
       .cell = "goods_anim",
       .show = [this](int index, const Ref<Node>& cell) { ShowListedGoods(cell, goods_.at(index)); },
       .click =
           [this](int index, const Ref<Node>& button) {
             // A copy, because handling the click may lead to a repaint that replaces goods_ and
             // would leave a reference dangling.
             const ShopGoodsRecord goods = goods_.at(index);
             // A click on the item itself is no purchase, so the cost noted last stays.
             if (button->buttonType() != "item") costTypeId_ = goods.cfg->intValue("cost");
             OnShopGoodsClick(button, goods);
           }});
  if (!isKeepPosition) list->refresh(true);
}

// ---- The counters ----

void WindowShopList::UpdateResourcesShow() {
  currencies_ = GetCurrencies(curSelectShopId_);
  // Runs over all the buttons, not just the shop's currencies, so that counters used by the shop
  // before are hidden again.
  for (std::size_t i = 0; i < std::size(kCounterButtons); ++i) {
    const Ref<Node> counter = GetCounter(i);
    ShowButton(ButtonAt(root, kCounterButtons[i]), i < currencies_.size());
    for (const char* pipe : {"progress_bar", "progress_bar_full"}) {
      counter->At(pipe)->setVisible(false);
      counter->At(pipe)->setContentSize({0, 0});
    }
    const Ref<Node> number = counter->At("numLabel");
    const std::string skin = i < currencies_.size() ? currencies_[i].skin : "";
    // A number that is still rolling goes on, unless another currency has taken its place.
    if (counter->getSkin() != skin) number->stopAllActions();
    if (skin.empty()) continue;
    // Only after the comparison above, which needs the old skin to notice that another currency
    // has moved in.
    counter->setSkin(skin);
    // If a roll is still going on, its next step overwrites this number.
    number->setString(GlobleFunc.FormatThousand(GetShopCostHeld(currencies_[i].cost)));
  }
}

void WindowShopList::UpdateResourcesNumWithAnim() {
  constexpr double kRoll = 1.4;
  // The player may have changed to a shop without a counter for this cost; then there is nothing
  // to roll.
  const auto paid = std::ranges::find(currencies_, costTypeId_, &Currency::cost);
  if (paid == currencies_.end()) return;
  const Ref<Node> number = GetCounter(paid - currencies_.begin())->At("numLabel");
  // Starts from the number on the screen, so that a second purchase during a roll goes on from
  // where the first had got to. Text that can't be read counts as 0.
  const double shown = FormatThousandToNumber(number->getString()).value_or(0);
  number->stopAllActions();
  // Halfway from 1000 to 600 the counter shows 800. The amount held is read at each step, so the
  // roll ends at the current value even if it changes on the way. The node runs this tween itself,
  // hence the plain pointer: with a Ref the two would keep each other alive.
  number->tween(kRoll, [number = number.get(), shown, cost = costTypeId_](double share) {
    number->setString(GlobleFunc.FormatThousand(shown + (GetShopCostHeld(cost) - shown) * share));
  });
}

void WindowShopList::OnCurrency(const Ref<Node>& button) {
  // For a button that isn't a counter the search ends at index 5. No shop above has more than two
  // currencies, so the check below returns, as it does for an unused counter.
  const auto found = std::ranges::find(kCounterButtons, button->buttonType());
  const auto index = static_cast<std::size_t>(found - kCounterButtons);
  if (index >= currencies_.size()) return;
  const std::int64_t cost = currencies_[index].cost;
  ShowRewardItemView(button, {.rewardId = cost, .rewardCount = static_cast<std::int64_t>(GetShopCostHeld(cost))});
}

const RegisterWindow<WindowShopList> kShopList(kShopListWindow);

}  // namespace
