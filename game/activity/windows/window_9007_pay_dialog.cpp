/*
 * Offers the two ways to pay and makes sure that the caller hears of a lost dialog only when the
 * player made no decision. Buttons and going back all pass through Choose, which disarms onLost
 * before closing; any other way of closing leaves it armed for OnClose.
 */
#include "game/activity/windows/window_9007_pay_dialog.h"

#include "game/activity/activity_messages.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/platform.h"

namespace {

class WindowPayDialog : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("pay_dialog.ani");
    root->At("title/title_label")->setString(tr("loc_pay_page_title"));
    root->At("desc_label")->setString(tr("loc_pay_page_content"));
    SetButtonText(ButtonAt(root, "store"), tr("loc_pay_page_store"));
    SetButtonText(ButtonAt(root, "web"), tr("loc_pay_page_web"));
    root->OnClick([this](const Ref<Node>& button) { OnClick(button->buttonType()); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<PayDialogParam>(param);
  }

  void GoBack() override { Choose({}); }

  void OnClose() override {
    WindowBase::OnClose();
    if (param_.onLost) param_.onLost();
  }

 private:
  void OnClick(const std::string& type) {
    // Without a reply there is neither an order nor a page to open, so each button just closes.
    if (type == "guanbi" || !param_.resp) return GoBack();
    if (type == "web") Choose([resp = param_.resp] { PlatformHelper.openURL(resp->rechargeUrl); });
    // The lambda holds its own copy of the parameter, so it needs nothing from the window.
    if (type == "store") Choose([param = param_] { param.callBack(param.resp->orderJson, param.isSubscribe); });
  }

  void Choose(const std::function<void()>& way) {
    // This has to come before closing, or OnClose would report a choice as a loss.
    param_.onLost = {};
    CloseAfter(way);
  }

  PayDialogParam param_;
};

const RegisterWindow<WindowPayDialog> kPayDialog(PayDialogParam::kWindow);

}  // namespace
