// The hour at which the resource war starts: one of those that are left of the server's day.
#include <fmt/format.h>

#include "game/activity/activity_requests.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/slg/windows/fronts/window_650_slg_activity_reward.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

constexpr int kHoursOfDay = 24;

class WindowSLGActivityTimeSetting : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("confirm_window_select_time.ani");
    root->At("title/title_label")->setString(tr("loc_activity_slg_res_war_choose_time"));
    root->At("btn_anim/btn_label")->setString(tr("loc_login_error_ok_1"));
    list_ = CreateList(root->At("slider"), {.count = [this] { return kHoursOfDay - curIndex; },
                                            .file = "confirm_window_select_time_res_btn.ani",
                                            .heights = {45},
                                            .show = [this](int index, const Ref<Node>& row) { ShowHour(index, row); },
                                            .click =
                                                [this](int index, const Ref<Node>& button) {
                                                  if (button->buttonType() != "tick") return;
                                                  timeIndex = curIndex + index;
                                                  list_->refresh();
                                                }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") Start();
    });
  }

  int OnGetWindowType() const override { return 653; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<ResourceWarTimeParam>(param);
    curTime = GameNetRequest.getServerTime() / 1000;
    curIndex = timeIndex = timeutils::TimeStampToUTCDate(curTime).hour + 1;
    list_->refresh(true);
  }

 private:
  void ShowHour(int index, const Ref<Node>& row) {
    const CalendarDate now = timeutils::TimeStampToDate(curTime);
    const CalendarDate local = timeutils::TimeStampToDate(timeutils::DateToTimeStamp(
        {.year = now.year, .month = now.month, .day = now.day, .hour = now.hour + index + 1}));
    row->At("time_label")
        ->setString(tr("loc_activity_slg_invasion_time_list", {fmt::format("{:02}:00:00", curIndex + index)}));
    row->At("local_label")
        ->setString(tr("loc_activity_slg_invasion_local_time",
                       {fmt::format("{:04}/{:02}/{:02} {:02}:{:02}:{:02}", local.year, local.month, local.day,
                                    local.hour, local.min, local.sec)}));
    row->At("tick_anim")->setSkin(curIndex + index == timeIndex ? "activation" : "not_activation");
  }

  void Start() {
    const SLGCorpsStartRequest request{.actId = param_.actId, .time = timeIndex, .difficulty = param_.difficulty};
    GoBack();
    RequestSLGCorpsStart(request, [] { EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_lua_view_goback); });
  }

  ResourceWarTimeParam param_;
  std::int64_t curTime = 0;         // when the window opened; the hours don't follow the clock
  int curIndex = 0, timeIndex = 0;  // the first hour that is offered, and the chosen one
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSLGActivityTimeSetting> kTime(653);

}  // namespace
