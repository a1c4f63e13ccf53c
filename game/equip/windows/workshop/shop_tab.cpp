// The tab of the equipment shop: its goods, and when it restocks.
#include <algorithm>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/equip/windows/workshop/workshop.h"
#include "game/panels/shop_goods.h"
#include "game/shop/data_shop.h"
#include "host/event.h"
#include "host/ui/node.h"

namespace {

constexpr char kOtherCost[] = "rich/level_label_hero_s_09.png";

// The list's callbacks index goodsList_ directly, so whoever replaces the goods must refresh the
// list before it is painted or tapped again.
class ShopTab final : public WorkshopTab {
 public:
  ShopTab(WindowEquipMake& window, const Ref<Node>& panel) : WorkshopTab(window, panel) {
    list_ = CreateList(
        panel,
        {.count = [this] { return Count(goodsList_); },
         .file = "commander_equip_store_res_line.ani",
         .heights = {150},
         .columns = 4,
         .cell = "goods_anim",
         .show = [this](int index, const Ref<Node>& cell) { ShowShopGoods(cell, goodsList_[index], kOtherCost); },
         .click = [this](int index, const Ref<Node>& button) { OnShopGoodsClick(button, goodsList_[index]); }});
    // Zero means no known end, so the label stays empty until the first answer brings a time.
    StartCountdown(0);
  }

  void OnEnter() override {
    // On a return the tab's own copy is shown at once, while the request made below fetches newer
    // goods.
    if (isLoaded_) list_->refresh(true);
    RequestShopList(window.WhileOpen([this] { SortEquipGoodsData(); }));
  }
  void OnDoEvent(const Event& event) override {
    // This only repaints the cells. The goods stay those in goodsList_; SortEquipGoodsData alone
    // replaces them.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_shop_update && isLoaded_) list_->refresh();
  }
  void OnUpdate() override { countdown_.Update(); }

 private:
  void SortEquipGoodsData();
  void StartCountdown(std::int64_t seconds);

  std::vector<ShopGoodsRecord> goodsList_;  // as they were loaded; others may load the shops anew
  Ref<GUIScrollSlider> list_;
  CountdownLabels countdown_;
  bool isLoaded_ = false;
};

void ShopTab::SortEquipGoodsData() {
  if (!IsShown()) return;  // it is loaded again when the player comes back
  isLoaded_ = true;
  InitGoodsList();
  const auto shop = FindRecord(gShopData.shopCache, ShopType::EquipShop);
  goodsList_ = shop ? shop->goodsList : std::vector<ShopGoodsRecord>();
  list_->refresh(true);
  // The time comes in thousandths of a second: 90500 gives 90 - 1 = 89. With 1500 the result would
  // be 0, which StartCountdown takes as no end, so it is raised to 1. A missing shop or a negative
  // time does give 0.
  StartCountdown(shop && shop->remainTime >= 0 ? std::max<std::int64_t>(1, shop->remainTime / 1000 - 1) : 0);
}

// Without an end the label is empty.
void ShopTab::StartCountdown(std::int64_t seconds) {
  const Ref<Node> label = PartAt(window.root, "store_time_label");
  if (seconds == 0) {
    countdown_.Clear();
    return label->setString("");
  }
  // The short countdown is set before the request, so an answer can replace it with the real time.
  // Because OnUpdate runs only for the current tab, the asking pauses while another tab is shown.
  const auto ask = [this] {
    StartCountdown(1);  // and again each second, until the answer comes
    RequestSingleShopData(ShopType::EquipShop, window.WhileOpen([this] { SortEquipGoodsData(); }));
  };
  countdown_.Set(
      label,
      {.endTime = ServerSeconds() + seconds,
       .text =
           [](std::int64_t left) {
             return tr("loc_shop_reset_countdown") + timeutils::FormatTimePeriod2(std::max<std::int64_t>(1, left));
           },
       .ended = ask});
  // Fills the label now rather than with the next frame.
  countdown_.Update();
}

}  // namespace

std::unique_ptr<WorkshopTab> CreateShopTab(WindowEquipMake& window, const Ref<Node>& panel) {
  return std::make_unique<ShopTab>(window, panel);
}
