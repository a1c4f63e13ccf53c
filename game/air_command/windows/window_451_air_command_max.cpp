/*
 * Fills a popup with two fixed localized texts and plays its opening animation. It reads no
 * progress itself, so the opener decides whether it applies, as the map button of window 452 does
 * by isPass.
 */
#include "game/air_command/data_air_command.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/ui/window.h"

namespace {

// Every chapter of the air command is done.
class WindowAirCommandMax : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_maxed_airport.ani", Size{});
    root->At("chixu_label")->setString(tr("loc_air_command_all_finished"));
    root->At("desc_label")->setString(tr("loc_task_chapter_finished_2"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->playAnimation("Push");
  }
};

const RegisterWindow<WindowAirCommandMax> kAirCommandMax(kAirCommandFinishedWindow);

}  // namespace
