// The difficulty of the resource war. The alliance's leader starts it here, at once or at an hour that he then chooses.
#include <algorithm>

#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/slg/windows/fronts/window_650_slg_activity_reward.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

// Two buttons move the choice between 1 and the hardest level allowed, and every change redraws
// the texts from that level's row. The choice then leaves the window in one of two ways: it is
// handed to window 653, which asks for the hour, or it is sent to the server at once.
class WindowSLGActivitySelectSetting : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_select_difficulty_corps_imperialism.ani");
    root->At("title/title_label")->setString(tr("loc_activity_slg_res_war_choose_level"));
    const char* captions[] = {"loc_activity_slg_res_war_member_required", "loc_activity_slg_res_war_npc_level_2",
                              "loc_activity_slg_res_war_npc_num", "loc_activity_slg_res_war_occupy_buff"};
    // The labels count from 1 and the array from 0. UpdateUI fills value_label1 to value_label4 by
    // the same numbers, so the order of the captions has to match the order of the values there.
    for (int i = 0; i < std::ssize(captions); ++i) {
      root->At("caption_label" + ToText(i + 1))->setString(tr(captions[i]));
    }
    SetButtonText(ButtonAt(root, "btn", "1"), tr("loc_activity_slg_invasion_fixed_time_button"));
    SetButtonText(ButtonAt(root, "btn", "2"), tr("loc_activity_slg_invasion_start_now_button"));
    // Both start buttons have the type "btn" and differ only by their id: 2 starts at once, 1 asks
    // for an hour.
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "jian") ChangeDiff(-1);
      if (button->buttonType() == "jia") ChangeDiff(1);
      if (button->buttonType() == "btn") Start(button->buttonID() == "2");
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<ResourceWarParam>(param);
    if (!opened->actData) return GoBack();
    actId = opened->actId;
    // UpdateUI takes the row at curNum - 1, so the rows have to stand in the order of their
    // levels, from 1 and without gaps.
    cfgList = GetActivityCommonCfg("ct_activity_res_war", actId, "level");
    // The inner max keeps the upper bound at 1 or more, as std::clamp requires, even when the
    // table is empty. With 5 levels, a record that says 8 gives 5, and one that says 0 gives 1.
    curNumMax = std::clamp(opened->actData->maxDifficulty, 1, std::max(static_cast<int>(cfgList.size()), 1));
    curNum = curNumMax;
    UpdateUI();
  }

 private:
  void ChangeDiff(int num) {
    // At either end the clamp gives the present level back, and nothing is redrawn.
    const int next = std::clamp(curNum + num, 1, curNumMax);
    if (next == curNum) return;
    curNum = next;
    UpdateUI();
  }

  void UpdateUI() {
    const auto level = static_cast<std::size_t>(curNum - 1);
    // With an empty table curNum is still 1, so the index 0 has no row and the values stay blank.
    const auto curCfg = level < cfgList.size() ? cfgList[level] : nullptr;
    const char* columns[] = {"num", "level", "enemy_num"};
    for (int i = 0; i < std::ssize(columns); ++i) {
      root->At("value_label" + ToText(i + 1))->setString(curCfg ? curCfg->strValue(columns[i]) : "");
    }
    root->At("value_label4")->setString(curCfg ? DescribeBonus(*curCfg) : "");
    root->At("number_label")->setString(ToText(curNum));
    // The hint names the chosen level and the next one, so the hardest has none: with 5 levels,
    // level 4 gives 4 and 5, and level 5 gives an empty text.
    root->At("desc_label")
        ->setString(
            curNum < std::ssize(cfgList) ? tr("loc_activity_slg_res_war_difficulty_tips", {curNum, curNum + 1}) : "");
  }

  // What the front brings, and until when: the bonus lasts for some time after the event's end.
  std::string DescribeBonus(const ConfigRow& level) const {
    // The activity's param2 picks the text. The end is turned into whole seconds before "cd" is
    // added, so "cd" counts in seconds too: an end at 1000 and a "cd" of 600 give the date of
    // second 1600.
    const auto activity = GetActivityCfgById(actId);
    const auto record = GetActivityByActId(actId);
    const std::int64_t end = record ? ToWholeSeconds(record->endTime) : 0;
    if (!activity) return "";
    return tr("loc_activity_slg_res_war_buff_" + activity->strValue("param2"),
              {level.doubleValue("res_speed"), timeutils::FormatUTCDate(end + activity->intValue("cd"))});
  }

  void Start(bool isNow) {
    // This comes before the choice between the two ways, so a member who isn't the leader doesn't
    // get to the hours from here either.
    if (gCorpsData.selfTitle != CORPS_JOB_TYPE::leader) {
      return WarnKey("loc_crops_tips_insufficientPermissions");
    }
    if (!isNow) {
      OpenWindow(ResourceWarTimeParam{actId, curNum});
      return;
    }
    // The request is filled before GoBack, so nothing is read from the window after it has been
    // told to close. The callback captures nothing for the same reason. A time of 0 stands for an
    // immediate start.
    const SLGCorpsStartRequest request{.actId = actId, .time = 0, .difficulty = curNum};
    GoBack();
    RequestSLGCorpsStart(request, [] { PostEvent(EVENT_TYPE::e_event_type_lua_view_goback); });
  }

  std::int64_t actId = 0;
  ConfigRows cfgList;             // the levels
  int curNum = 1, curNumMax = 1;  // the chosen one, and the hardest that the alliance may choose; the first is 1
};

const RegisterWindow<WindowSLGActivitySelectSetting> kSetting(kResourceWarStartWindow);

}  // namespace
