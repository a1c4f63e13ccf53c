/*
 * Fills the panel of the advert shop and handles its buttons. UpdateAdShopView sets the texts, the
 * button for getting rid of adverts and the reward box, and UpdateAdShopGoodsView lists the goods.
 * Both read the shop's state anew, while adTask_ and goods_ keep what was shown last for the
 * clicks that follow. A watched advert is remembered per goods until the purchase that it pays for
 * has been answered.
 */
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/icons/item_icon.h"
#include "game/panels/shop_goods.h"
#include "game/player/config_models.h"
#include "game/shop/ad_free.h"
#include "game/shop/windows/shop_list.h"
#include "game/shop/windows/window_1056_common_task_reward2.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

bool IsLimited(const ShopGoodsRecord& goods) { return goods.cfg->intValue("limit") > 0; }
bool IsLeft(const ShopGoodsRecord& goods) {
  return GetGoodsBuyCount(goods.shopId, goods.goodsId) < goods.cfg->intValue("limit");
}

// Whether a player without adverts still has goods to take.
bool isAdShopReward() { return std::ranges::any_of(ListShopGoods(ShopType::AdShop, true), IsLeft); }

}  // namespace

void AdvertPage::UpdateAdShopView(bool isKeepPosition) {
  if (!isKeepPosition) {
    panel_->playAnimation("ad_serving");
    ShowCountdown("");
  }
  const std::string price = GetAdFreePriceTxt();
  const char* skin = "yellow0";
  std::string label = price;
  // Once adverts are gone, the same button collects goods: green while some are below their limit,
  // grey when none are, and then OnAdFreeButton ignores the click.
  if (gShopData.adFree) {
    const bool isMore = isAdShopReward();
    skin = isMore ? "green0" : "grey0";
    label = tr(isMore ? "loc_claim_all" : "loc_shop_item_name_month_card_reward_got");
  }
  const Ref<Node> button = ButtonAt(panel_, "ad");
  SetButtonLook(button, skin);
  SetButtonText(button, label);
  panel_->At("title_label")->setString(tr("loc_adv_shop_title"));
  panel_->At("desc_label")->setString(tr("loc_adv_shop_co_title", {price}));
  ShowRewardBox();
}

void AdvertPage::ShowCountdown(const std::string& text) { panel_->At("time_label")->setString(text); }

// The reward waiting to be claimed, or else the next one.
void AdvertPage::ShowRewardBox() {
  // A shop that isn't cached counts as no adverts watched and no rewards claimed.
  const auto shop = FindRecord(gShopData.shopCache, ShopType::AdShop);
  const int adCount = shop ? shop->adCount : 0;
  adTask_ = GetAdvertisementRewardCfg(adCount, shop ? shop->adClaimed : std::vector<std::int64_t>());
  const Ref<Node> button = ButtonAt(panel_, "lingqu"), box = GetButtonFace(button),
                  progress = panel_->At("progress_label");
  // Looking at the first entry is enough because the list is sorted: if that one is already
  // claimed, nothing is left to claim or to reach.
  const bool isShown = !adTask_.empty() && adTask_.front().state != ClaimState::Claimed;
  ShowButton(button, isShown);
  progress->setVisible(isShown);
  // Played on each call, so that a box which showed the effect of a claimable reward returns to
  // its plain look after the claim.
  box->playAnimation("Push");
  if (!isShown) return;
  const AdvertRewardEntry& next = adTask_.front();
  // With 7 adverts watched and a reward at 10, the box reads 7/10 and the progress label names the
  // 3 still to watch. Once the reward is claimable the count stands in brackets.
  const std::string count = ToText(adCount) + "/" + ToText(next.progressMax);
  const bool isClaimable = next.state == ClaimState::Claimable;
  if (isClaimable) box->playAnimation("effect");
  box->At("number_label")->setString(isClaimable ? "(" + count + ")" : count);
  progress->setString(
      isClaimable ? tr("loc_function_reward_state_1") : tr("loc_adv_shop_acc_reward", {next.progressMax - adCount}));
}

void AdvertPage::OnAdFreeButton() {
  if (!gShopData.adFree) return BuyAdFree();
  if (isAdShopReward()) RequestOneKeyReceive(ShopType::AdShop);
}

void AdvertPage::OnRewardBox() {
  // The window gets a copy of adTask_, so claims made there don't change this one. The box catches
  // up through the shop update that the window posts on closing.
  OpenWindow(TaskRewardListParam{
      .taskList = adTask_, .titleKey = "loc_adv_shop_acc_reward_title", .taskDescKey = "loc_adv_shop_acc_reward_task"});
}

// ---- Goods ----

void AdvertPage::UpdateAdShopGoodsView(bool isKeepPosition) {
  // Must be replaced before the list is shown: the functions below look goods up by index in
  // goods_ at the time a cell is painted or clicked.
  goods_ = ListShopGoods(ShopType::AdShop, isKeepPosition);
  const auto list = ShowList(
      panel_->At("slider"),
      {.count = [this] { return Count(goods_); },
       .file = "ad_serving_store_res_line.ani",
       .heights = {150},
       .columns = 4,
       .cell = "goods_anim",
       .show = [this](int index, const Ref<Node>& cell) { RefreshAdGoodsData(cell, goods_.at(index)); },
       .click = [this](int index, const Ref<Node>& button) { OnGoodsButton(button, goods_.at(index)); }});
  if (!isKeepPosition) list->refresh(true);
}

void AdvertPage::RefreshAdGoodsData(const Ref<Node>& cell, const ShopGoodsRecord& goods) {
  const SoldItem sold = GetSoldItem(*goods.cfg);
  cell->setSkin("ordinary");
  UpdateItemIcon(
      GetButtonFace(ButtonAt(cell, "item")), {.row = GetItemById(sold.itemId), .count = sold.count}, false, "reward");
  cell->At("name_label")->setString(Local::GetItemName(sold.itemId));
  const Ref<Node> limit = cell->At("limit_label"), button = ButtonAt(cell, "guankan");
  limit->setVisible(IsLimited(goods));
  limit->setString(
      tr("loc_shop_limited", {GetGoodsBuyCount(goods.shopId, goods.goodsId), goods.cfg->intValue("limit")}));
  const auto show = [&button](const char* skin, const std::string& label) {
    SetButtonLook(button, skin);
    SetButtonText(button, label);
  };
  // Sold out is tested first here, but OnGoodsButton tests for the watched advert first. Goods
  // with a limit of 1 that were bought once look grey, yet a click still requests them if another
  // advert was watched for them.
  if (IsLimited(goods) && !IsLeft(goods)) {
    show("grey0", tr("loc_shop_item_name_month_card_reward_got"));
  } else if (IsGoodsAdvertWatched(goods.goodsId)) {
    show("green0", tr("loc_report_button_2"));
  } else {
    show("blue0", "{T=rich/btn_12_playback1.png}");
  }
}

// A watched video is never wasted: its goods are requested even if the shop shows none left.
void AdvertPage::OnGoodsButton(const Ref<Node>& button, const ShopGoodsRecord& goods) {
  if (button->buttonType() == "item") return ShowItemTips(button, GetSoldItem(*goods.cfg).itemId);
  if (button->buttonType() != "guankan") return;
  // Copied, because the callback runs after the answer, when a repaint may have replaced goods_
  // and with it the record that the reference points to.
  const std::int64_t goodsId = goods.goodsId;
  if (IsGoodsAdvertWatched(goodsId)) {
    // The mark is removed in the callback and not before the request, so that the watched advert
    // still counts if the purchase isn't answered.
    RequestShopBuy(ShopType::AdShop, goodsId, 1, false, [goodsId] { SetGoodsAdvertWatched(goodsId, false); });
  } else if (IsLeft(goods)) {
    ShowGoodsAdvert(goodsId);
  }
}
