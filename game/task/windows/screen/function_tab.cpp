/*
 * Shows a row of icons for the function groups and, for the selected one, either its tasks with a
 * box that rewards finishing them all, or the reason why it is locked. OnOpenWindow fetches the
 * groups and selects the first; UpdateFunctionTask then reads that group's tasks and paints the
 * page, and SelectFunction calls it after a change. The groups stay as they were at the opening,
 * while the tasks are read again at each update. Box and list both work on functionTasks, so it
 * has to be filled before either is painted.
 */
#include "game/task/windows/screen/function_tab.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/utils.h"
#include "game/corps/windows/services/window_715_corps_donate_bubble.h"
#include "game/icons/item_icon.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/task/task_messages.h"
#include "game/task/task_text.h"
#include "game/task/windows/screen/task_row.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

namespace {

std::int64_t GetFunctionId(const FuncGroupEntry& group) { return group.data->funcId; }

std::string GetLockText(const ConfigRow& function) {
  const std::int64_t para = function.intValue("unlock_para");
  switch (function.intValue("unlock")) {
    case UnlockKind::kPlayerLevel: return tr("loc_function_unlock_player_level", {para});
    // Shows the days that are left, not the day itself: para 7 on zone day 5 gives 2.
    case UnlockKind::kServerDay: return tr("loc_elite_unlock", {para - gPlayerData.zoneDay});
    case UnlockKind::kBuilding: {
      // The parameter isn't the id of a model yet. It is resolved with the player's nation first,
      // and the name is read from the model found.
      const std::int64_t building = GetEntityDataModelId(para, DataPlayer.GetNationType(), 1).id;
      return tr("loc_function_unlock_build", {GetBuildingName(GetBuildingEntityDataModel(building))});
    }
    default: return "";
  }
}

// A load may have replaced the group since the opening.
bool IsFunctionBoxClaimed(std::int64_t funcId) {
  const auto group = gTaskData.functionTask.find(funcId);
  // A group that is no longer there counts as not claimed.
  return group != gTaskData.functionTask.end() && group->second->boxClaimed;
}

// ShowTaskState is given the server's numbers, so the local state is translated. Whatever is
// neither claimable nor claimed becomes unfinished.
int GetServerState(ClaimState state) {
  if (state == ClaimState::Claimable) return TaskRecord::kClaimable;
  if (state == ClaimState::Claimed) return TaskRecord::kClaimed;
  return TaskRecord::kUnfinished;
}

void ShowFunctionTask(const FuncTaskEntry& task, const Ref<Node>& row) {
  const TaskRewards rewards = ReadTaskRewards(*task.cfg);
  const Ref<Node> reward = ButtonAt(row, "tanchuang"), cell = GetButtonFace(reward);
  NodeFlipXAdaptation(row);
  row->At("name_label")->setString(tr("loc_task_name_type_" + ToText(task.cfg->intValue("task_type"))));
  row->At("desc_label")->setString(GetTaskDescById(task.cfg));
  // A task without any recorded progress shows 0.
  ShowTaskProgress(row, task.progress.value_or(0), task.maxProgress);
  // The row has a single cell, for the first item only. Without items the button is hidden and
  // items[0] must not be read.
  ShowButton(reward, !rewards.items.empty());
  if (!rewards.items.empty()) UpdateRewardIcon(cell, rewards.items[0]);
  NodeFlipXAdaptation(cell);
  ShowTaskState(GetTaskStatePart(row), {.state = GetServerState(task.state), .claimText = "loc_achievement_claim"});
}

}  // namespace

void TaskFunctionTab::InitUI() { page_ = PanelAt(window_.root, "gongneng", "queren"); }

bool TaskFunctionTab::OnOpenWindow() {
  functionGroups.clear();
  if (IsFuncOpen(FUNC_UNLOCK_TYPE::funcTask)) functionGroups = GetAllFuncTaskData();
  // On false the groups are empty, so a later UpdateFunctionTask finds no selected group and
  // returns without painting.
  if (functionGroups.empty()) return false;
  selectedFunction = GetFunctionId(functionGroups[0]);
  return true;
}

// Everything except Unreached counts, so claimable and claimed tasks are both finished: 6 tasks
// with 2 unreached give 4.
int TaskFunctionTab::CountFinished() const {
  return Count(functionTasks) -
         static_cast<int>(std::ranges::count(functionTasks, ClaimState::Unreached, &FuncTaskEntry::state));
}

void TaskFunctionTab::UpdateFunctionTask() {
  const auto group = std::ranges::find(functionGroups, selectedFunction, GetFunctionId);
  if (group == functionGroups.end()) return;
  const ConfigRow& function = *group->cfg;
  // Has to come before the box and the list are painted, as both read functionTasks.
  functionTasks = GetFuncTaskByFuncId(selectedFunction);
  ShowFunctionGroups();
  page_->At("banner")->changeTextureName(function.strValue("func_banner"));
  page_->At("box_label")->setString(tr("loc_function_reward_state_1"));
  page_->At("name_label")->setString(tr(function.strValue("func_name")));
  page_->At("desc_label")->setString(tr(function.strValue("func_intro")));

  const bool isOpen = IsFuncOpen(selectedFunction);
  window_.root->setSkin(isOpen ? "function" : "function_empty");
  page_->At("locked_label")->setString(isOpen ? "" : GetLockText(function));
  // For a locked function the box and the list aren't painted; the text from GetLockText stands on
  // the page instead.
  if (isOpen) {
    ShowFunctionBox();
    ShowFunctionTasks();
  }
}

void TaskFunctionTab::ShowFunctionGroups() const {
  // The skin's name carries the number of groups: four groups take "icon4". The icons are numbered
  // from 1, the vector from 0.
  GroupAt(window_.root, "gongneng")->setSkin("icon" + ToText(Count(functionGroups)));
  for (int i = 0; i < Count(functionGroups); ++i) {
    const Ref<Node> icon = FaceAt(window_.root, "gongneng", i + 1);
    const std::int64_t funcId = GetFunctionId(functionGroups[i]);
    const int red = GetFuncTaskRedNum(funcId);
    icon->At("pic")->changeTextureName(functionGroups[i].cfg->strValue("func_icon"));
    icon->setSkin(funcId == selectedFunction ? "select" : "ordinary");
    icon->At("reddot")->setVisible(red > 0);
    // Also written when it is 0, as the dot around it is hidden then.
    icon->At("reddot/num")->setString(ToText(red));
    NodeFlipXAdaptation(icon);
  }
}

// Mirrored back within the mirrored window.
void TaskFunctionTab::FlipX() const {
  NodeFlipXAdaptation(page_->At("banner"));
  NodeFlipXAdaptation(GetButtonFace(ButtonAt(window_.root, "function")));
}

// Positions start at 1: with four groups, 0 and 5 are refused. True means that the selection
// changed and the page has been painted again; tapping the selected icon gives false.
bool TaskFunctionTab::SelectFunction(int position) {
  if (position < 1 || position > Count(functionGroups)) return false;
  const std::int64_t funcId = GetFunctionId(functionGroups[position - 1]);
  if (funcId == selectedFunction) return false;
  selectedFunction = funcId;
  UpdateFunctionTask();
  return true;
}

// ---- The box ----

void TaskFunctionTab::ShowFunctionBox() const {
  const Ref<Node> box = GetButtonFace(ButtonAt(window_.root, "function"));
  const int finished = CountFinished(), count = Count(functionTasks);
  // Claimed is tested first, because a claimed box normally has all its tasks finished too and
  // would otherwise play "effect". With 4 of 6 finished it plays "unlocked" and the label reads
  // "4/6".
  box->playAnimation(IsFunctionBoxClaimed(selectedFunction) ? "receive" : finished == count ? "effect" : "unlocked");
  box->At("number_label")->setString(ToText(finished) + "/" + ToText(count));
  ShowBar(box->At("bar"), GetShare(finished, count, 1));
}

void TaskFunctionTab::ClickFunctionBox(const Ref<Node>& button) const {
  // With all tasks finished a tap asks the server for the box's reward, and updateBoxes_ is handed
  // over for the answer. Before that, a tap only opens a bubble with the rewards, placed by the
  // button's parent.
  if (CountFinished() >= Count(functionTasks)) {
    requestReceiveTaskData({SERVER_TASK_TYPE::func, selectedFunction}, window_.WhileOpen(updateBoxes_));
    return;
  }
  const Ref<ConfigRow> function = GetFuncUnlockCfg(selectedFunction);
  if (!function) return;
  OpenWindow(CorpsDonateBubbleParam{
      .rewards = function->strValue("task_reward"), .position = button->getParent()->convertToWorldSpace({10, 8})});
}

// ---- The tasks ----

void TaskFunctionTab::ShowFunctionTasks() {
  // Built when an unlocked function is shown for the first time, then kept for the others. The
  // callbacks read functionTasks by index, so a refresh is enough after the vector was replaced.
  if (!functionList) {
    functionList = CreateList(
        page_->At("slider"),
        {.count = [this] { return Count(functionTasks); },
         .file = "res_specifics_task_function.ani",
         .heights = {58},
         .show = [this](int index, const Ref<Node>& row) { ShowFunctionTask(functionTasks[index], row); },
         .click = [this](int index, const Ref<Node>& button) { ClickFunctionTask(functionTasks[index], button); }});
  }
  functionList->refresh();
}

void TaskFunctionTab::ClickFunctionTask(FuncTaskEntry task, const Ref<Node>& button) const {
  const std::string& type = button->buttonType();
  if (type == "qianwang") window_.CloseAfter([&task] { TaskGoToFunction(task.cfg); });
  if (type == "confirm") {
    // Unlike the claim of a chapter task, this one also names the function that the task belongs
    // to.
    RequestTaskReward(SERVER_TASK_TYPE::func, task.cfg->intValue("id"), RewardPopup::Last, selectedFunction);
  }
  // The position is fixed at 1, since ShowFunctionTask shows the first item only.
  if (type == "tanchuang") ShowRewardTips(button, ReadTaskRewards(*task.cfg), 1);
}
