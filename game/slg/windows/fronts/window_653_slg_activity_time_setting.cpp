// The hour at which the resource war starts: one of those that are left of the server's day.
#include "game/activity/activity_requests.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/register_window.h"
#include "game/panels/start_hours.h"
#include "game/slg/windows/fronts/window_650_slg_activity_reward.h"
#include "host/ui/window.h"

namespace {

// StartHours shows the hours and calls back with the chosen one. The window itself only remembers
// the activity and the difficulty that window 652 passed on, and adds them to the request.
class WindowSLGActivityTimeSetting : public WindowBase {
 public:
  void InitUI() override {
    hours_.Install(*this, {.titleKey = "loc_activity_slg_res_war_choose_time",
                           .confirmKey = "loc_login_error_ok_1",
                           .start = [this](int hour) { Start(hour); }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Copied before the hours are offered, because Start reads it as soon as one is chosen.
    param_ = *ReadParam<ResourceWarTimeParam>(param);
    hours_.Offer();
  }

 private:
  void Start(int hour) {
    // The same request as in window 652, but with the chosen hour as its time instead of 0.
    RequestSLGCorpsStart({.actId = param_.actId, .time = hour, .difficulty = param_.difficulty}, [] {
      PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
    });
  }

  ResourceWarTimeParam param_;
  StartHours hours_;
};

const RegisterWindow<WindowSLGActivityTimeSetting> kTime(ResourceWarTimeParam::kWindow);

}  // namespace
