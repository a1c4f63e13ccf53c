/*
 * Shows a hint in a bubble at a given point of the screen until the next touch.
 */
#include "game/radar/windows/window_1023_radar_map_tip.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"

namespace {

class WindowRadarMapTip : public WindowBase {
 public:
  void InitUI() override {
    LoadLayout("slg_rader_building_bubble_word.ani");
    AlignCenter();
    SetCloseableMask(true);
    SetClickBoundBox({});  // any touch closes it
    root->At("word_label")->setString(tr("loc_radar_map_tips"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // A node's position counts from its parent, so the screen point is converted into the parent's
    // space first.
    root->setPosition(root->getParent()->convertToNodeSpace(ReadParam<RadarMapTipParam>(param)->worldPos));
  }
};

const RegisterWindow<WindowRadarMapTip> kRadarMapTip(RadarMapTipParam::kWindow);

}  // namespace
