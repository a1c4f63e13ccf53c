// The button that skips the tutorial. The HUD offers it, and the host decides when the skip has happened.
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/scene.h"

namespace {

constexpr int kSkippedGuideValue = 200;

void ReturnToCity() {
  // The city replaces the scene from the clouds' callback, so the switch happens behind them.
  OpenWindow(SwitchSceneCloudParam{
      .anim = "enter", .callBack = [] {
        SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_MAIN_CITY, event_cache_script(), true);
      }});
}

class WindowSkipGuide : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(20);
    AlignCenter();
    // Neither a touch beside the button nor the back key may close this window; it goes when one
    // of the two events in OnDoEvent arrives.
    SetCloseableMask(false);
    SetAcceptBackKey(false);
    LoadLayout("facilitator_novice_guide_skip_btn.ani");
    PartAt(root, "btn_anim/name_label")->setString(tr("loc_skip_tutorial"));
    const Point centre = GetScreenCenter();
    const Size safe = GetSafeAreaSize();
    // The safe area's top right corner: with the centre at (640, 360) and an area of 1200 by 720
    // it is (1240, 720), then converted because children are placed in root's own coordinates.
    root->At("right_top")
        ->setPosition(root->convertToNodeSpace({centre.x + safe.width / 2, centre.y + safe.height / 2}));
    root->OnClick([](const Ref<Node>& button) {
      // The click just saves the value. The window stays until e_event_type_skip_guide confirms
      // the skip.
      if (button->buttonType() == "skip") DataPlayer.saveGuideValueToServer(kSkippedGuideValue);
    });
  }

  void OnOpenWindow(const WindowParam&) override {}

  bool OnDoEvent(const Event& event) override {
    // A skip closes the button and returns to the city; a guide that has ended closes the button
    // and leaves the scene as it is.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_skip_guide) {
      GoBack();
      ReturnToCity();
    } else if (event.GetEvent() == EVENT_TYPE::e_event_trigger_action_guide_end) {
      GoBack();
    }
    return true;
  }
};

const RegisterWindow<WindowSkipGuide> kSkipGuide(230);

}  // namespace
