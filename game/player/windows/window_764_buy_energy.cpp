/*
 * Lets the player choose how many times to buy energy and hands the choice to whoever opened the
 * window. Opening brings the limits into range and chooses 1; the plus and minus buttons go
 * through Choose, which updates the count and the price. Buy makes no request itself: it checks
 * the limit and the diamonds, then closes and calls the callback.
 */
#include "game/player/windows/window_764_buy_energy.h"

#include <algorithm>

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/icons/cost_text.h"
#include "game/items/price.h"
#include "game/player/resources.h"
#include "host/ui/node.h"

namespace {

class WindowBuyEnergy : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_buy_energy.ani");
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "jia") Choose(count_ + 1);
      if (button->buttonType() == "jian") Choose(count_ - 1);
      if (button->buttonType() == "goumai") Buy();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<BuyEnergyParam>(param);
    // Has to come before the clamp below, which needs an upper bound of at least 0. With a limit
    // of 5 and 7 bought, hasBuyNum becomes 5 and nothing is left.
    param_.maxBuyNum = std::max<std::int64_t>(param_.maxBuyNum, 0);
    param_.hasBuyNum = std::clamp<std::int64_t>(param_.hasBuyNum, 0, param_.maxBuyNum);  // whatever the server counts
    root->At("title/title_label")->setString(param_.title);
    Choose(1);
  }

 private:
  std::int64_t GetLeft() const { return param_.maxBuyNum - param_.hasBuyNum; }
  std::int64_t GetPrice() const { return SumPrices(param_.buyCostRes, param_.hasBuyNum, count_); }

  void Choose(std::int64_t count) {
    // The count stays at 1 even when nothing is left, and Buy then refuses.
    count_ = std::clamp<std::int64_t>(count, 1, std::max<std::int64_t>(GetLeft(), 1));
    root->At("count_label")->setString(ToText(count_));
    root->At("remain_label")->setString(ToText(GetLeft()) + "/" + ToText(param_.maxBuyNum));
    root->At("buy_anim/btn_label")
        ->setString(GetResShowTxt2(RESOURCE_CODE::LISTED_DIAMOND, static_cast<double>(GetPrice())));
  }

  void Buy() {
    if (GetLeft() == 0) {
      WarnKey("loc_corps_war_battle_buy_max_tips");
    } else if (Cover({.diamonds = static_cast<double>(GetPrice())})) {
      // Count and price are captured as values here, so the callback doesn't depend on the window
      // after it closes.
      CloseAfter([callback = param_.callback, count = count_, price = GetPrice()] {
        if (callback) callback(count, price);
      });
    }
  }

  BuyEnergyParam param_;
  std::int64_t count_ = 1;
};

const RegisterWindow<WindowBuyEnergy> kBuyEnergy(BuyEnergyParam::kWindow);

}  // namespace
