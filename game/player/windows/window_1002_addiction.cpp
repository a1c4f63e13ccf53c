#include "game/player/windows/window_1002_addiction.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/while_here.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/scheduler.h"

namespace {

// A change of scene closes the window, but a player who has to rest must not play on. So it opens again in the next
// scene, unless somebody else has logged in by then.
void OpenInNextScene(const AddictionParam& param) {
  host::timers.Once(0, WhileSamePlayer([param] {
                      if (!SceneManager.GetCurScene()) return OpenInNextScene(param);
                      if (!WindowManager.GetCurrentWindowManager().IsWindowShow(AddictionParam::kWindow))
                        OpenWindow(param);
                    }));
}

// Its button is the only way out.
class WindowAddiction : public WindowBase {
 public:
  void InitUI() override {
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

  void OnClose() override {
    if (!isRead_) OpenInNextScene(param_);
  }

 private:
  AddictionParam param_;
  bool isRead_ = false;  // its button was tapped
};

const RegisterWindow<WindowAddiction> kAddiction(AddictionParam::kWindow);

}  // namespace
