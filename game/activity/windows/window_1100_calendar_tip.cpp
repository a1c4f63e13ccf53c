/*
 * Places a tip at the corner of a calendar cell, fills it from the entry's configuration, and
 * leads on to the page for the entry's type. Opening copies the parameter, because the button
 * needs it later, and gives up if the configuration or the cell is missing. The start time decides
 * the skin, and the skin in turn decides whether the button reacts.
 */
#include "game/activity/windows/window_1100_calendar_tip.h"

#include "game/activity/activity_pages.h"
#include "game/activity/data_activity.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/panels/reward_strip.h"
#include "game/tips/tip_placement.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/ui/window.h"
#include "host/wrapping_sum.h"

namespace {

// Set on opening and compared on a click, so both must use the same name.
constexpr char kBegun[] = "btn";  // the look with the button to its page

// The last second belongs to the activity, hence the 1 taken off: 86,400 seconds from midnight end
// at 23:59:59, and both dates name the same day. An endless entry has no end to compute and shows
// its start alone.
std::string GetDatesText(const CalendarEntry& entry) {
  if (entry.duration == ActivityRecord::kEndless) return timeutils::FormatUTCDate(entry.startAt);
  return tr("loc_actv_during_time", {timeutils::FormatUTCDate(entry.startAt),
                                     timeutils::FormatUTCDate(WrappingSum(entry.startAt, entry.duration - 1))});
}

class WindowCalendarTip : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(2);
    LoadLayout("event_calendar_tips_activity.ani");
    SetCloseableMask(true);
    root->At("reward_label")->setString(tr("loc_actv_reward_title"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_button_goto_check"));
    root->OnClick([this](const Ref<Node>& button) {
      // The closure owns a copy of the parameter, and GoTo is static, so the jump doesn't depend
      // on the window's members once it has closed.
      if (button->buttonType() == "queren" && root->getSkin() == kBegun) CloseAfter([param = param_] { GoTo(param); });
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<CalendarTipParam>(param);
    // Place uses the parent, and the code below and GoTo use the configuration without further
    // checks.
    if (!param_.data.cfg || !param_.parent) return GoBack();
    Place();
    const ConfigRow& activity = *param_.data.cfg;
    // The start is in seconds and the server's clock in milliseconds, so one is converted. An
    // entry that starts at this very millisecond still counts as not begun.
    root->setSkin(ToMilliseconds(param_.data.startAt) < ServerMilliseconds() ? kBegun : "empty");
    root->At("name_label")->setString(tr(activity.strValue("calendar_name")));
    root->At("time_label")->setString(GetDatesText(param_.data));
    root->At("desc_label")->setString(tr(activity.strValue("calendar_intro")));
    ShowRewards(activity);
  }

 private:
  // The board is placed on the side of the cell's corner where it has room.
  void Place() {
    const Point place = param_.parent->convertToWorldSpace({0, 0});
    const Ref<Node> board = root->At("tips_bg");
    const Size size = board->getContentSize(), screen = GetScreenSize();
    // Each axis is decided by itself. A cell at x 300 with a board 200 wide on a screen of 480
    // would reach 500, so the anchor becomes 1.0 and the board extends to the other side of the
    // corner.
    MoveWithBoard(board, [&] {
      board->setAnchorPoint(
          {place.x + size.width > screen.width ? 1.0 : 0.0, place.y + size.height > screen.height ? 1.0 : 0.0});
    });
    root->setPosition(place);
    root->playAnimation("Animation");
  }

  void ShowRewards(const ConfigRow& activity) {
    std::vector<RewardEntry> rewards;
    // The ids are parsed as doubles; the cast back is exact for whole numbers up to 2^53.
    for (const double id : SplitNumberArray(activity.strValue("preview_reward"))) {
      rewards.push_back({.rewardId = static_cast<std::int64_t>(id)});
    }
    ShowRewardStrip(root->At("slider"), {.rewards = std::move(rewards), .width = 50});
  }

  static void GoTo(const CalendarTipParam& param) {
    const std::int64_t activityId = param.data.cfg->intValue("activity_id");
    const int function = param.data.cfg->int32Value("type");
    // A type without a case leaves the tip closed and opens nothing.
    switch (function) {
      case FUNC_UNLOCK_TYPE::activity:
        if (param.callBack) param.callBack(activityId);
        break;
      case FUNC_UNLOCK_TYPE::welfare: OpenWelfareMainView({}, activityId); break;
      case FUNC_UNLOCK_TYPE::specialOfferGift:
      case FUNC_UNLOCK_TYPE::newServer:
      case FUNC_UNLOCK_TYPE::limitTime:
        // These pages lie outside the calendar's hub, which is closed before their view opens.
        WindowManager.GetCurrentWindowManager().CloseWindow(kActivityHubWindow);
        OpenActivityMainView3(function, {}, activityId);
        break;
      case FUNC_UNLOCK_TYPE::topPvp:
      case FUNC_UNLOCK_TYPE::topPvpCity: OpenTopPvpMainView(function); break;
      default: break;
    }
  }

  CalendarTipParam param_;
};

const RegisterWindow<WindowCalendarTip> kCalendarTip(CalendarTipParam::kWindow);

}  // namespace
