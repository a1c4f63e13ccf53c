#include "game/player/windows/window_1002_addiction.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/platform.h"

namespace {

// There is one way out, its button.
class WindowAddiction : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(1);
    SetCloseableMask(false);
    SetAcceptBackKey(false);
    AlignCenter();
    LoadLayout("error_panel1.ani");
    root->playAnimation("Error");
    root->At("titleLabel")->setString(tr("loc_prevent_addiction_title"));
    root->At("yesButtonAnim/btn_label")->setString(tr("loc_button_confirm"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() != "queren") return;
      if (warning_) {
        GoBack();
      } else {
        DataLibrary.DoExit();
      }
    });
  }

  int OnGetWindowType() const override { return 1002; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    warning_ = ReadParam<AddictionParam>(param)->warning;
    root->At("infoLabel")->setString(tr(warning_ ? "loc_addiction_warning_content" : "loc_addiction_closing_content"));
  }

  bool OnTouchBegan(const Touch&) override { return true; }

 private:
  bool warning_ = false;
};

const RegisterWindow<WindowAddiction> kAddiction(1002);

}  // namespace
