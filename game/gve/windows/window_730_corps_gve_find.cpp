/*
 * Announces a plant that was found and offers to go there. Opening takes the point's id from the
 * parameter and reports the point as looked at; the buttons then close the window, and one of them
 * also enters the world map at that point. The id is optional throughout, so without a point the
 * window opens and closes but leads nowhere.
 */
#include "game/gve/windows/window_730_corps_gve_find.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/guide/scenes.h"
#include "game/gve/data_gve.h"
#include "host/net/records.h"

namespace {

constexpr std::int64_t kPlants = 32;  // the area of the world map

class Window_Corps_GVE_Find : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_radar_scan_gve_corps.ani", Size{450, 268});
    ClickBoundBox.x -= 23;
    SetNeedMask(true);
    root->OnClick([this](const Ref<Node>& button) {
      // Copied before GoBack, so that the jump doesn't depend on what closing does to the window's
      // own field.
      const std::optional<std::int64_t> point = pointId_;
      if (button->buttonType() == "guanbi" || button->buttonType() == "chakan") GoBack();
      if (button->buttonType() == "chakan" && point) EnterWorldMapScene(kPlants, point);
    });
    root->OnAnimationEnd("Push", [this] { root->playLoop("idle"); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Cleared first: a parameter without a point must not leave the button leading to the previous
    // plant.
    pointId_ = {};
    const auto point = ReadParam<RallyFindParam>(param)->rallyPointData;
    if (point) pointId_ = point->pointId;
    if (pointId_) RequestLookedRallyPoint(*pointId_);
    root->At("name_label")->setString(tr("loc_gve_find_h3o_title"));
    root->At("desc_label")->setString(tr("loc_gve_find_h3o_content"));
    root->At("confirm_anim/btn_label")->setString(tr("loc_button_goto_check"));
    root->playAnimation("Push");
  }

 private:
  std::optional<std::int64_t> pointId_;
};

const RegisterWindow<Window_Corps_GVE_Find> kFind(RallyFindParam::kWindow);

}  // namespace
