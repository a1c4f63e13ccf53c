#include "game/activity/windows/window_975_activity_token_pay.h"

#include "game/activity/config/config_recharge.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/player/data_player.h"
#include "host/config_table.h"

namespace {

class WindowActivityTokenPay : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("activity_token_pay.ani");
    root->At("title/title_label")->setString(tr("loc_pay_choice_title"));
    root->OnClick([this](const Ref<Node>& button) { OnClick(button->buttonType()); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<TokenPayParam>(param);
    root->At("token_btn/btn_label")->setString(tr("loc_pay_choice_token", {GetTokenPrice()}));
    root->At("money_btn/btn_label")->setString(GetRechargeCfgPriceTxt(param_.rechargeId));
    // A player with too few coins can only pay with money, as for goods without a price in coins.
    const std::int64_t price = GetTokenPrice();
    root->At("token_btn")->setVisible(price > 0 && gPlayerData.tokenCoin >= static_cast<double>(price));
  }

 private:
  std::int64_t GetTokenPrice() const {
    const Ref<ConfigRow> goods = GetRechargeCfg(param_.rechargeId);
    return goods ? goods->intValue("token") : 0;
  }

  void OnClick(const std::string& type) {
    if (type == "guanbi") return GoBack();
    if (type != "token" && type != "money") return;
    CloseAfter([&type, pay = param_.callbackFun] {
      if (pay) pay(type == "token");
    });
  }

  TokenPayParam param_;
};

const RegisterWindow<WindowActivityTokenPay> kTokenPay(975);

}  // namespace
