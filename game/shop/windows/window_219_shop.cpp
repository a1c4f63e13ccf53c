// Window 219 shows the goods of a single shop under the resource bar.
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/panels/shop_goods.h"
#include "game/shop/data_shop.h"
#include "game/shop/windows/shop_countdowns.h"
#include "game/shop/windows/shop_list.h"
#include "game/shop/windows/window_212_shop_list.h"

namespace {

// Keeps one shop's goods in goods_, from which the list draws its cells and resolves clicks.
// Opening the window and a shop update both end in UpdateUI, which reloads goods_ before it
// refreshes the list.
class WindowShop : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_chiefcommander_battle_store.ani");
    // The callbacks read goods_ when they run, not a copy taken here, so an index is valid only
    // for its current contents.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(goods_); },
         .file = "ui_chiefcommander_battle_store_res_line.ani",
         .heights = {146},
         .columns = 4,
         .cell = "goods_anim",
         .show = [this](int index, const Ref<Node>& cell) { ShowListedGoods(cell, goods_.at(index)); },
         .click = [this](int index, const Ref<Node>& button) { OnShopGoodsClick(button, goods_.at(index)); }});
    root->OnClick(GoBackOn("back"));
    countdowns_.Install(
        *this, {.shops = [] { return GetCountedShops(); },
                .show =
                    [this](int shopId, const std::string& text) {
                      // Several shops count down at once but share one label, so the texts of the
                      // others are dropped.
                      if (shopId == curSelectShopId_) root->At("store_time_label")->setString(text);
                    }});
    callbackOnUpdate = [this](double) { countdowns_.Update(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Must be set before UpdateUI, which picks the goods, the button's name and the countdown by
    // it.
    curSelectShopId_ = ReadParam<ShopListParam>(param)->ShopType;
    OpenWindow(ResourceBarParam{.frontWindowId = OnGetWindowType()});
    InitGoodsList();
    countdowns_.Begin();
    UpdateUI(false);
  }

  bool OnDoEvent(const Event& event) override {
    // Keeps the player's place in the list, while opening passes false and starts afresh.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_shop_update) UpdateUI(true);
    return true;
  }

 private:
  // All but the equipment shop, which counts down in its own window.
  static std::vector<int> GetCountedShops() {
    std::vector<int> shops;
    for (const auto& [shopId, shop] : gShopData.shopCache) {
      if (shopId != ShopType::EquipShop) shops.push_back(shopId);
    }
    return shops;
  }

  void UpdateUI(bool isKeepPosition) {
    root->playAnimation("idle");
    SetButtonText(ButtonAt(root, "back"), tr("loc_shop_name_" + ToText(curSelectShopId_)));
    // Removes the time of a shop shown earlier. On an update the old text stays until the
    // countdown replaces it.
    if (!isKeepPosition) root->At("store_time_label")->setString("");
    goods_ = ListShopGoods(curSelectShopId_, isKeepPosition);
    list_->refresh(!isKeepPosition);
    // Restarted before Update, so that the update already works with the new countdown and needn't
    // wait for the window's next tick.
    countdowns_.Restart(curSelectShopId_);
    countdowns_.Update();
  }

  int curSelectShopId_ = ShopType::MysteryShop;
  std::vector<ShopGoodsRecord> goods_;
  Ref<GUIScrollSlider> list_;
  ShopCountdowns countdowns_;
};

const RegisterWindow<WindowShop> kShop(kShopWindow);

}  // namespace
