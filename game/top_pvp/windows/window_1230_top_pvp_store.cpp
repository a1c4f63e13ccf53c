// The tournament's store, which takes the coins won by cheering.
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/controls/request_lock.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/panels/shop_goods.h"
#include "game/shop/data_shop.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/windows/window_1220_top_pvp_main.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

class WindowTopPvpStore : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("ui_chiefcommander_battle_store.ani");
    NodeFlipXAdaptation(root);
    NodeFlipXAdaptation(root->At("slider"));
    root->At("store_time_label")->setString("");  // no countdown
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(goods_); },
         .file = "ui_chiefcommander_battle_store_res_line.ani",
         .heights = {150},
         .columns = 4,
         .cell = "goods_anim",
         .show = [this](int index, const Ref<Node>& cell) { ShowGoods(cell, goods_[index]); },
         .click = [this](int index, const Ref<Node>& button) { OnShopGoodsClick(button, goods_[index]); }});
    root->OnClick(GoBackOn("back"));
    callbackOnUpdate = [this](double) { Tick(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const std::int64_t actId = ReadParam<TopPvpMainParam>(param)->actId;
    OpenWindow(ResourceBarParam{.skinName = "skin1", .frontWindowId = OnGetWindowType()});
    if (const auto bar = GetResourcesBar()) bar->UpdateViewSkin("skin1", {ToText(kCheerCoin)}, OnGetWindowType());
    const auto activity = TD.getTable("ct_activity").row(actId);
    shop_ = activity ? static_cast<int>(ToWholeNumber(activity->strValue("param2")).value_or(0)) : 0;
    SetButtonText(ButtonAt(root, "back"), tr(IsTopPvpHeroKind(actId) ? "loc_toparena_shop" : "loc_topsiege_shop"));
    Sort();
    list_->refresh(true);
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_shop_update) {
      list_->refresh();  // in their places: nothing else slides under the finger
    }
    return true;
  }

 private:
  static void ShowGoods(const Ref<Node>& cell, const ShopGoodsRecord& goods) {
    ShowShopGoods(cell, goods);
    // This store words all its limits alike, also those for life.
    const std::int64_t bought = GetGoodsBuyCount(goods.shopId, goods.goodsId);
    cell->At("limit_label")->setString(tr("loc_shop_limited", {bought, goods.cfg->intValue("limit")}));
  }

  void Sort() {
    InitGoodsList();
    const auto shop = gShopData.shopCache.find(shop_);
    goods_.clear();
    renewsAt_ = 0;
    if (shop == gShopData.shopCache.end()) return;
    goods_ = shop->second->goodsList;
    // Whole seconds are counted, and the first one is over at once.
    const std::int64_t left = shop->second->remainTime;
    if (left != -1) {
      renewsAt_ = ServerTiming{ServerMilliseconds(), std::max<std::int64_t>(left / 1000, 1) - 1}.EndMillisecond();
    }
  }

  // The shop restocks. The server may still be a little behind, so it is asked once a second, with only one request at
  // a time.
  void Tick() {
    constexpr std::int64_t kSpacing = 1000;
    const std::int64_t now = ServerMilliseconds();
    if (renewsAt_ == 0 || now < renewsAt_ || MillisecondsSince(askedAt_) < kSpacing || asking_.IsBusy()) return;
    askedAt_ = now;
    RequestSingleShopData(shop_, asking_.Hold(WhileOpen([this] {
      Sort();
      list_->refresh(true);
    })));
  }

  int shop_ = 0;
  std::vector<ShopGoodsRecord> goods_;
  std::int64_t renewsAt_ = 0, askedAt_ = 0;  // server time in ms; 0: never
  RequestLock asking_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowTopPvpStore> kStore(kTopPvpStoreWindow);

}  // namespace
