/*
 * Offers the hours at which an invasion can start and sends the chosen one together with the
 * difficulty from the window's parameter. The hour list does the display and calls Start with the
 * player's hour. Each opening replaces the parameter before the hours are offered, so that Start
 * uses the current activity and difficulty.
 */
#include "game/activity/activity_requests.h"
#include "game/activity/windows/window_1005_invade_difficulty.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/register_window.h"
#include "game/panels/start_hours.h"
#include "host/ui/window.h"

namespace {

class WindowActivityInvadeTime : public WindowBase {
 public:
  void InitUI() override {
    hours_.Install(*this, {.titleKey = "loc_activity_slg_invasion_choose_time",
                           .confirmKey = "loc_button_confirm",
                           .start = [this](int hour) { Start(hour); }});
    SetNeedMask(true);
    SetClickBoundBoxSizeCenter({366, 248});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<InvasionTimeParam>(param);
    hours_.Offer();
  }

 private:
  void Start(int hour) {
    // The hour goes out unchanged as the time. When the request calls back, an event is posted;
    // the callback itself needs nothing of the window.
    RequestInvadeStart({.actId = param_.actId, .time = hour, .difficulty = param_.difficulty}, [] {
      PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
    });
  }

  InvasionTimeParam param_;
  StartHours hours_;
};

const RegisterWindow<WindowActivityInvadeTime> kInvadeTime(InvasionTimeParam::kWindow);

}  // namespace
