/*
 * Puts a choice between watching an advert and paying to be rid of them. Opening the window copies
 * the request into param_ and fills the texts from it; the buttons then pass its IDs to
 * ShowFuncAdvert or start BuyAdFree. Nothing is granted here.
 */
#include "game/shop/windows/window_224_advertisment.h"

#include "game/building/speedup_advert.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/shop/ad_free.h"
#include "game/shop/data_shop.h"
#include "host/ui/window.h"

namespace {

class WindowAdvertisment : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_advertisment.ani", Size{288, 200});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi" || type == "quxiao") GoBack();
      // The window closes only if ShowFuncAdvert returns true; otherwise it stays open for another
      // choice.
      if (type == "confirm" && ShowFuncAdvert(param_.advertismentId, param_.advertismentWindowId)) GoBack();
      if (type == "buy") {
        BuyAdFree();
        GoBack();
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<AdvertWindowParam>(param);
    // The text's key ends in the advert's ID, for example loc_adv_content_3 for 3, so a new advert
    // needs a text of its own.
    const std::string content = "loc_adv_content_" + ToText(param_.advertismentId);
    const auto show = [this](const char* path, const std::string& text) { root->At(path)->setString(text); };
    show("title/title_label", tr("loc_adv_window_title"));
    show("desc_label",
         param_.advertismentId == kSpeedupAdvert ? tr(content, {param_.advertismentSpeedTime}) : tr(content));
    show("skip_label", tr("loc_adv_window_skip_adv"));
    show("offer_label", tr("loc_adv_shop_co_title"));
    SetButtonText(ButtonAt(root, "confirm"),
                  tr("loc_adv_window_play_button", {param_.lastAdvertismentCount, param_.maxAdvertismentCount}));
    SetButtonText(ButtonAt(root, "buy"), GetAdFreePriceTxt());
  }

 private:
  AdvertWindowParam param_;
};

const RegisterWindow<WindowAdvertisment> kAdvertisment(AdvertWindowParam::kWindow);

}  // namespace
