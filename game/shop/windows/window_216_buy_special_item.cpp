/*
 * Lets the player choose a count within a period's allowance and prices it in diamonds. Opening
 * the window turns the caller's numbers into allowed_, Choose clamps the count and redraws what
 * depends on it, and Confirm checks the funds before handing count and price to the callback. The
 * price is derived from count_ whenever it is needed, so the label, its colour and the final
 * amount agree.
 */
#include "game/shop/windows/window_216_buy_special_item.h"

#include <algorithm>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/icons/cost_text.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "host/ui/window.h"

namespace {

class WindowBuySpecialItem : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_buy_special_item.ani", Size{366, 248});
    SetButtonText(ButtonAt(root, "jian10"), tr("loc_num_min"));
    SetButtonText(ButtonAt(root, "jia10"), tr("loc_num_max"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "jian10") Choose(1);
      if (type == "jian") Choose(count_ - 1);
      if (type == "jia") Choose(count_ + 1);
      if (type == "jia10") Choose(allowed_);
      if (type == "mai") Confirm();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<BuySpecialItemParam>(param);
    // Keeps allowed_ from going negative: 7 bought of 5 counts as 5 and leaves 0. The inner max
    // also keeps clamp's upper bound from falling below its lower one, which would be undefined.
    param_.hasBuyNum = std::clamp(param_.hasBuyNum, 0, std::max(param_.maxBuyNum, 0));  // whatever the server counts
    allowed_ = std::max(param_.maxBuyNum, 0) - param_.hasBuyNum;
    root->At("title/title_label")->setString(param_.title);
    UpdateItemIcon(root->At("prop_anim"), {.row = GetItemById(param_.itemId), .count = 1}, false, "reward");
    root->At("name_label")->setString(Local::GetItemName(param_.itemId));
    root->At("desc_label")->setString(Local::GetItemDesc(param_.itemId));
    root->At("own_label")->setString(tr("loc_bag_owned", {GetItemNum(param_.itemId)}));
    Choose(1);
  }

 private:
  // From 1 to what the period still allows.
  void Choose(int count) {
    // allowed_ is applied after the minimum of 1, so a used-up period gives 0. The buttons can
    // therefore pass count_ - 1 or count_ + 1 unchecked.
    count_ = std::min(std::max(count, 1), allowed_);
    const bool isLess = count_ > 1, isMore = count_ < allowed_;
    SetButtonLook(ButtonAt(root, "jian10"), isLess ? "blue1" : "grey1");
    SetButtonLook(ButtonAt(root, "jian"), isLess ? "reduce_blue1" : "reduce_grey1");
    SetButtonLook(ButtonAt(root, "jia"), isMore ? "plus_blue1" : "plus_grey1");
    SetButtonLook(ButtonAt(root, "jia10"), isMore ? "blue1" : "grey1");
    root->At("number_label")->setString(ToText(count_));
    root->At("bought_label")
        ->setString(
            tr("loc_corps_war_battle_buy_act_tips") + ToText(param_.hasBuyNum) + "/" + ToText(param_.maxBuyNum));
    SetButtonText(ButtonAt(root, "mai"), "{T=" + GetResourcesIconPathByIdx(RESOURCE_CODE::DIAMOND) + "}" +
                                             (CanPay() ? "{C=#ffffff}" : "{C=#ec5555}") + ToText(GetPrice()));
  }

  // The pieces already bought set where the sum starts. With prices 10, 20 and 30, one bought and
  // two chosen, it is 20 + 30 = 50.
  std::int64_t GetPrice() const { return SumPrices(param_.buyCostRes, param_.hasBuyNum, count_); }
  bool CanPay() const { return GetPlayerResource(RESOURCE_CODE::DIAMOND) >= static_cast<double>(GetPrice()); }

  void Confirm() {
    // Here count_ is 0 and there is nothing to charge, so this comes before the funds are looked
    // at.
    if (allowed_ == 0) {
      return WarnKey("loc_corps_war_battle_buy_max_tips");
    }
    if (!Cover({.diamonds = static_cast<double>(GetPrice())})) return;
    // Count and price are copied, since the members they come from belong to the window that is
    // closing.
    CloseAfter([callback = param_.callback, count = count_, price = GetPrice()] {
      if (callback) callback(count, price);
    });
  }

  BuySpecialItemParam param_;
  int allowed_ = 0, count_ = 0;
};

const RegisterWindow<WindowBuySpecialItem> kBuySpecialItem(BuySpecialItemParam::kWindow);

}  // namespace
