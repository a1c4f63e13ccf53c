// Window 947 opens when the player lacks rare recruitment orders, and lists every shop's offers of them for diamonds.
#include <set>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "game/panels/shop_goods.h"
#include "game/player/resources.h"
#include "game/shop/data_shop.h"
#include "host/config_table.h"

namespace {

// Goods count as an offer if they are priced in diamonds and their first reward is the rare order.
// An order that stands second in a bundle doesn't count. The rewards are parsed for goods with the
// right price alone.
bool IsOffer(const ConfigRow& goods) {
  return goods.intValue("cost") == RESOURCE_CODE::LISTED_DIAMOND &&
         goods.Parsed("goods", SplitItemRewards).front().id == ITEM_TYPES::item_commander_recruit_rare;
}

std::vector<ShopGoodsRecord> FindOffers() {
  // The config tells which shops can have such an offer, and the set asks each of them once,
  // however many of its goods match.
  std::set<int> shops;
  for (const auto& goods : TD.getTable("ct_shop_goods").m_rows) {
    if (IsOffer(*goods)) shops.insert(goods->int32Value("shop_id"));
  }
  std::vector<ShopGoodsRecord> offers;
  for (const int shop : shops) {
    for (const ShopGoodsRecord& goods : GetGoodsListByShopId(shop)) {
      // The goods list of a shop may hold other goods too, so the same test is applied again: a
      // shop with one matching item among five adds that one.
      if (IsOffer(*goods.cfg)) offers.push_back(goods);
    }
  }
  SortGoodsList(offers);
  return offers;
}

// Opening shows the offers known so far, then requests the shops and shows them again with the
// answer. A shop update while the window is open takes the same path, so the offers are always
// rebuilt as a whole and never changed one by one.
class WindowHeroesRecruitDiamond : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_recruit_order_buy.ani");
    root->At("title/title_label")->setString(Local::GetItemName(ITEM_TYPES::item_commander_recruit_rare));
    root->OnClick(GoBackOn("guanbi"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(offers_); },
         .file = "popup_recruit_order_buy_line.ani",
         .columns = 3,
         .cell = "goods_anim",
         .show = [this](int index, const Ref<Node>& cell) { ShowShopGoods(cell, offers_.at(index)); },
         .click = [this](int index, const Ref<Node>& button) { OnShopGoodsClick(button, offers_.at(index)); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    Show();
    // WhileOpen ties the answer to the open window, since the answer may come after the player has
    // left.
    RequestShopList(WhileOpen([this] { Show(); }));  // how many are left
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_shop_update) Show();
    return true;
  }

  // The window below recounts its orders.
  void GoBack() override {
    WindowBase::GoBack();
    PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
  }

 private:
  void Show() {
    // The offers are replaced before the refresh, because both list callbacks fetch them by index.
    offers_ = FindOffers();
    list_->refresh();
  }

  std::vector<ShopGoodsRecord> offers_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroesRecruitDiamond> kRecruitDiamond(kBuyTicketsWindow);

}  // namespace
