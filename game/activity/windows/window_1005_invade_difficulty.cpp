/*
 * Lets the player step through the difficulties and then start the invasion now or go on to choose
 * an hour. Opening the window reads the activity's invasion record for the limit and the current
 * difficulty, and closes again if there is none. Choose keeps the number within the limit and
 * repaints; Start passes it either to the server or to window 1006.
 */
#include "game/activity/windows/window_1005_invade_difficulty.h"

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/activity_requests.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

class WindowActivityDifficulty : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_fixed_time.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_activity_slg_invasion_choose_difficulty"));
    root->At("desc_label")->setString(tr("loc_activity_slg_invasion_tips"));
    root->At("difficulty_label")->setString(tr("loc_activity_slg_invasion_difficulty"));
    SetButtonText(ButtonAt(root, "btn", "1"), tr("loc_activity_slg_invasion_fixed_time_button"));
    SetButtonText(ButtonAt(root, "btn", "2"), tr("loc_activity_slg_invasion_start_now_button"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "jian") Choose(difficulty_ - 1);
      if (type == "jia") Choose(difficulty_ + 1);
      // Button 2 starts at once, button 1 leads to the choice of an hour.
      if (type == "btn") Start(button->buttonID() == "2");
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    actId_ = ReadParam<InvasionParam>(param)->actId;
    const Ref<InvasionRecord> invasion = FindDetails(actId_, &ActivityRecord::slgInvasion);
    if (!invasion) return GoBack();
    maxDifficulty_ = invasion->maxDifficulty;
    // A recorded difficulty of 0 is shown as 1, the lowest that Choose allows.
    difficulty_ = invasion->difficulty == 0 ? 1 : invasion->difficulty;
    UpdateUI();
  }

 private:
  void Choose(int difficulty) {
    // The upper bound is at least 1, since std::clamp needs its bounds in order. With a limit of
    // 3, stepping up from 3 stays at 3; with a limit of 0, the number stays at 1.
    difficulty_ = std::clamp(difficulty, 1, std::max(maxDifficulty_, 1));
    UpdateUI();
  }

  void UpdateUI() {
    root->At("number_label")->setString(ToText(difficulty_));
    // The hint concerns the first difficulty beyond the limit, not the chosen one: with a limit of
    // 3 it reads row 4. After the last row it is blank.
    const auto next = TD.getTable("ct_slg_invasion_difficulty").row(maxDifficulty_ + 1);
    root->At("unlock_label")
        ->setString(next ? tr("loc_activity_slg_invasion_unlock_tips", {next->strValue("unlock_score")}) : "");
  }

  void Start(bool isNow) {
    GoBack();
    if (!isNow) {
      OpenWindow(InvasionTimeParam{{actId_}, difficulty_});
      return;
    }
    // An immediate start is sent as time 0. The callback captures nothing, so it doesn't depend on
    // this window, which has already been told to close.
    RequestInvadeStart({.actId = actId_, .time = 0, .difficulty = difficulty_}, [] {
      PostEvent(EVENT_TYPE::e_event_type_lua_view_goback);
    });
  }

  std::int64_t actId_ = 0;
  int difficulty_ = 1, maxDifficulty_ = 0;  // the chosen one, and the hardest that the alliance has opened
};

const RegisterWindow<WindowActivityDifficulty> kDifficulty(kInvasionDifficultyWindow);

}  // namespace
