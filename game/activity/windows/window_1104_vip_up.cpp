/*
 * Shows the new level on an animated badge, and runs the caller's callback when the window is
 * left. The button goes through GoBack as well, so the callback isn't skipped on the way to the
 * VIP page.
 */
#include "game/activity/windows/window_1104_vip_up.h"

#include <utility>

#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowVipUp : public WindowBase {
 public:
  void InitUI() override {
    InitModal("vip_level_upgrade.ani", Size{});
    root->At("desc_label")->setString(tr("loc_vip_level_up_tips"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_button_goto_check"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() != "queren") return;
      // The order matters: the window closes and the callback runs before the VIP page is opened.
      GoBack();
      OpenWelfareMainView(ActivityType::vip);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<VipUpParam>(param);
    const Ref<Node> badge = root->At("vip_anim");
    badge->At("number_label")->setString(ToText(param_.vipLv));
    // A level without a configuration still shows its number, but starts no badge animation.
    if (const auto level = GetVipByLevel(param_.vipLv)) badge->playAnimation(level->strValue("anim"));
    root->playAnimation("up");
  }

  void GoBack() override {
    // Taking the callback out of the member makes it run once, even if GoBack is called again. It
    // is called after the closing, so a pop-up it opens follows this one.
    const auto callback = std::exchange(param_.callback, {});
    WindowBase::GoBack();
    if (callback) callback();
  }

 private:
  VipUpParam param_;
};

const RegisterWindow<WindowVipUp> kVipUp(VipUpParam::kWindow);

}  // namespace
