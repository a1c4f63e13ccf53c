/*
 * Lists the maze's tasks with their rewards and sends the claims, for one task or for all at once.
 * UpdateUI takes a new copy of the tasks at opening and at every maze update event, and the list
 * and buttons work from that copy. A claim just sends a request, so the rows stay as they are
 * until the event arrives.
 */
#include <algorithm>

#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/guide/guide.h"
#include "game/maze/data_maze.h"
#include "game/panels/reward_strip.h"
#include "host/config_table.h"

namespace {

class WindowMazeTaskReward : public WindowBase {
 public:
  void InitUI() override {
    InitModal("task_reward_popup_common1.ani");
    root->At("title/title_label")->setString(tr("loc_maze_reward"));
    SetButtonText(ButtonAt(root, "yijian"), tr("loc_claim_all"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(tasks_); },
         .file = "task_reward_popup_common1_amount_res.ani",
         .show = [this](int i, const Ref<Node>& row) { ShowTask(tasks_[i], row); },
         .click =
             [this](int i, const Ref<Node>& button) {
               if (button->buttonType() != "lingqu") return;
               // Rows are claimed by the task's id, whereas the button for all sends 0 in its
               // place. A row that isn't claimable sends nothing.
               if (tasks_[i].state == ClaimState::Claimable) RequestMazeGetReward(tasks_[i].cfg->intValue("id"));
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      // The state is tested again at the tap, so the button sends nothing while no task can be
      // claimed.
      if (button->buttonType() == "yijian" && UpdateKeyReward()) RequestMazeGetReward(0);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    UpdateUI();
    // The guide comes after UpdateUI, when the rows it may point to have been filled.
    if (GetIsTriggerGuide() && GetTriggerGuideId() == TRIGGER_GUIDE::First_Open_Maze) ShowMazeRewardGuide();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_maze_update_ui) UpdateUI();
    return true;
  }

 private:
  bool UpdateKeyReward() const { return std::ranges::count(tasks_, ClaimState::Claimable, &MazeTaskEntry::state) > 0; }

  void UpdateUI() {
    // The tasks must be replaced first, because both the button's look and the list's count read
    // tasks_.
    tasks_ = GetMazeTaskData();
    SetButtonLook(ButtonAt(root, "yijian"), UpdateKeyReward() ? "green_xc1" : "grey_xc1");
    list_->refresh();
  }

  static void ShowTask(const MazeTaskEntry& task, const Ref<Node>& row) {
    // levelId is the level being played, so it counts as passed only once the whole maze is
    // cleared. At level 5 the row shows 4 passed, or 5 if the maze is cleared; for a task of 10
    // that reads "4/10".
    const std::int64_t passed = gDataMaze.levelId - (IsMazePass().state == MazePhase::kCleared ? 0 : 1);
    row->At("name_label")->setString(tr("loc_maze_task_title", {task.progress}));
    row->At("number_label")->setString(ToText(passed) + "/" + ToText(task.progress));
    row->At("claimed_label")->setString(tr("loc_shop_item_name_month_card_reward_got"));
    const bool isClaimable = task.state == ClaimState::Claimable;
    // Claimable and unreached tasks share the button and differ in its look and text. Any other
    // state falls to the "receive" skin, where the button isn't touched.
    if (isClaimable || task.state == ClaimState::Unreached) {
      row->setSkin(isClaimable ? "ordinary" : "unlocked");
      const Ref<Node> claim = ButtonAt(row, "lingqu"), face = GetButtonFace(claim);
      face->setSkin(isClaimable ? "green0_effect" : "grey0");
      if (isClaimable) face->playLoop("effect");
      SetButtonText(claim, tr(isClaimable ? "loc_report_button_2" : "loc_not_reach"));
    } else {
      row->setSkin("receive");
    }
    // The rewards are drawn for every state, so a claimed task still shows what it gave.
    ShowRewardStrip(
        row->At("slider"),
        {.rewards = GetRewardListByCfg(task.cfg),
         .file = "btn_package_prop_single.ani",
         .icon = "",
         .width = 50,
         .isKeepPosition = true});
  }

  std::vector<MazeTaskEntry> tasks_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowMazeTaskReward> kMazeTaskReward(kMazeTasksWindow);

}  // namespace
