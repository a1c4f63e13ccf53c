/*
 * Asks for one of two ways to pay and passes the answer to the caller as a flag, true for coins.
 * Opening reads the parameter first, as both button texts come from its rechargeId.
 */
#include "game/activity/windows/window_975_activity_token_pay.h"

#include "game/activity/config/config_recharge.h"
#include "game/common/layout_parts.h"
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
    SetButtonText(ButtonAt(root, "money"), GetRechargeCfgPriceTxt(param_.rechargeId));
    ShowTokenPrice();
  }

 private:
  // A player with too few coins can only pay with money, as for goods without a price in coins. If the table has no
  // such prices, only the server knows them.
  void ShowTokenPrice() {
    const Ref<ConfigRow> goods = GetRechargeCfg(param_.rechargeId);
    // The price counts as unknown both when the goods have no row and when their table has no such
    // column.
    const bool isKnown = goods && goods->HasColumn("token");
    const std::int64_t price = isKnown ? goods->intValue("token") : 0;
    const Ref<Node> button = ButtonAt(root, "token");
    SetButtonText(button, isKnown ? tr("loc_pay_choice_token", {price}) : tr("loc_pay_choice_tokens"));
    // With a price of 100, 100 coins are enough and 99 aren't. A known price of 0 means not for
    // sale in coins, while an unknown price leaves the button on.
    ShowButton(button, !isKnown || (price > 0 && gPlayerData.tokenCoin >= static_cast<double>(price)));
  }

  void OnClick(const std::string& type) {
    if (type == "guanbi") return GoBack();
    if (type != "token" && type != "money") return;
    CloseAfter([&type, pay = param_.callbackFun] {
      // The callback may be empty; the choice then only closes the window.
      if (pay) pay(type == "token");
    });
  }

  TokenPayParam param_;
};

const RegisterWindow<WindowActivityTokenPay> kTokenPay(TokenPayParam::kWindow);

}  // namespace
