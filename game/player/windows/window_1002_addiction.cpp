#include "game/player/windows/window_1002_addiction.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/while_here.h"
#include "host/platform.h"
#include "host/scheduler.h"

namespace {

// Its button is the only way out.
class WindowAddiction : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(1);
    SetCloseableMask(false);
    SetAcceptBackKey(false);
    AlignCenter();
    SetCoversScreen(true);
    LoadLayout("error_panel1.ani");
    root->playAnimation("Error");
    root->At("titleLabel")->setString(tr("loc_prevent_addiction_title"));
    root->At("yesButtonAnim/btn_label")->setString(tr("loc_button_confirm"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() != "queren") return;
      isRead_ = true;
      if (param_.warning) {
        GoBack();
      } else {
        DataLibrary.DoExit();
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<AddictionParam>(param);
    isRead_ = false;
    root->At("infoLabel")
        ->setString(tr(param_.warning ? "loc_addiction_warning_content" : "loc_addiction_closing_content"));
  }

  // A change of scene closes it, but a player who has to rest must not play on, so it opens again in the new scene.
  void OnClose() override {
    if (isRead_) return;
    host::timers.Once(0, WhileSamePlayer([param = param_] {
                        if (!WindowManager.GetCurrentWindowManager().IsWindowShow(AddictionParam::kWindow))
                          OpenWindow(param);
                      }));
  }

 private:
  AddictionParam param_;
  bool isRead_ = false;  // its button was tapped
};

const RegisterWindow<WindowAddiction> kAddiction(AddictionParam::kWindow);

}  // namespace
