// Functions that the player gets to know through tasks: each has a group of them, and a box for the whole group.
#include <algorithm>

#include "game/common/controls/list.h"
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
#include "game/task/windows/screen/task_window.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

std::string GetLockText(const ConfigRow& function) {
  const std::int64_t para = function.intValue("unlock_para");
  switch (function.intValue("unlock")) {
    case UnlockKind::kPlayerLevel: return tr("loc_function_unlock_player_level", {para});
    case UnlockKind::kServerDay: return tr("loc_elite_unlock", {para - gPlayerData.zoneDay});
    case UnlockKind::kBuilding: {
      const std::int64_t building = GetEntityDataModelId(para, DataPlayer.GetNationType(), 1).id;
      return tr("loc_function_unlock_build", {GetBuildingName(GetBuildingEntityDataModel(building))});
    }
    default: return "";
  }
}

// A load may have replaced the group since the opening.
bool IsFunctionBoxClaimed(std::int64_t funcId) {
  const auto group = gTaskData.functionTask.find(funcId);
  return group != gTaskData.functionTask.end() && group->second->boxClaimed;
}

int GetServerState(ClaimState state) {
  if (state == ClaimState::Claimable) return TaskRecord::kClaimable;
  if (state == ClaimState::Claimed) return TaskRecord::kClaimed;
  return TaskRecord::kUnfinished;
}

}  // namespace

int Window_Task::CountFinished() const {
  return Count(functionTasks) -
         static_cast<int>(std::ranges::count(functionTasks, ClaimState::Unreached, &FuncTaskEntry::state));
}

void Window_Task::UpdateFunctionTask() {
  const auto group = std::ranges::find(functionGroups, selectedFunction, GetFunctionId);
  if (group == functionGroups.end()) return;
  const ConfigRow& function = *group->cfg;
  functionTasks = GetFuncTaskByFuncId(selectedFunction);
  ShowFunctionGroups();
  functionPage->At("banner")->changeTextureName(function.strValue("func_banner"));
  functionPage->At("box_label")->setString(tr("loc_function_reward_state_1"));
  functionPage->At("name_label")->setString(tr(function.strValue("func_name")));
  functionPage->At("desc_label")->setString(tr(function.strValue("func_intro")));

  const bool isOpen = IsFuncOpen(selectedFunction);
  root->setSkin(isOpen ? "function" : "function_empty");
  functionPage->At("locked_label")->setString(isOpen ? "" : GetLockText(function));
  if (isOpen) {
    ShowFunctionBox();
    ShowFunctionTasks();
  }
}

void Window_Task::ShowFunctionGroups() {
  GroupAt(root, "gongneng")->setSkin("icon" + ToText(Count(functionGroups)));
  for (int i = 0; i < Count(functionGroups); ++i) {
    const Ref<Node> icon = FaceAt(root, "gongneng", i + 1);
    const std::int64_t funcId = GetFunctionId(functionGroups[i]);
    const int red = GetFuncTaskRedNum(funcId);
    icon->At("pic")->changeTextureName(functionGroups[i].cfg->strValue("func_icon"));
    icon->setSkin(funcId == selectedFunction ? "select" : "ordinary");
    icon->At("reddot")->setVisible(red > 0);
    icon->At("reddot/num")->setString(ToText(red));
    NodeFlipXAdaptation(icon);
  }
}

void Window_Task::SelectFunction(int position) {
  if (position < 1 || position > Count(functionGroups)) return;
  const std::int64_t funcId = GetFunctionId(functionGroups[position - 1]);
  if (funcId == selectedFunction) return;
  selectedFunction = funcId;
  UpdateFunctionTask();
  UpdateTabButtons();
}

// ---- The box ----

void Window_Task::ShowFunctionBox() {
  const Ref<Node> box = GetButtonFace(ButtonAt(root, "function"));
  const int finished = CountFinished(), count = Count(functionTasks);
  box->playAnimation(IsFunctionBoxClaimed(selectedFunction) ? "receive" : finished == count ? "effect" : "unlocked");
  box->At("number_label")->setString(ToText(finished) + "/" + ToText(count));
  ShowBar(box->At("bar"), GetShare(finished, count, 1));
}

void Window_Task::ClickFunctionBox(const Ref<Node>& button) {
  if (CountFinished() >= Count(functionTasks)) {
    requestReceiveTaskData({SERVER_TASK_TYPE::func, selectedFunction}, WhileOpen([this] {
                             UpdateRedPoint();
                             if (GetTabType() == SERVER_TASK_TYPE::func) UpdateFunctionTask();
                           }));
    return;
  }
  const Ref<ConfigRow> function = GetFuncUnlockCfg(selectedFunction);
  if (!function) return;
  OpenWindow(CorpsDonateBubbleParam{
      .rewards = function->strValue("task_reward"), .position = button->getParent()->convertToWorldSpace({10, 8})});
}

// ---- The tasks ----

void Window_Task::ShowFunctionTasks() {
  if (!functionList) {
    functionList = CreateList(
        functionPage->At("slider"),
        {.count = [this] { return Count(functionTasks); },
         .file = "res_specifics_task_function.ani",
         .heights = {58},
         .show = [this](int index, const Ref<Node>& row) { ShowFunctionTask(functionTasks[index], row); },
         .click = [this](int index, const Ref<Node>& button) { ClickFunctionTask(functionTasks[index], button); }});
  }
  functionList->refresh();
}

void Window_Task::ShowFunctionTask(const FuncTaskEntry& task, const Ref<Node>& row) {
  const TaskRewards rewards = ReadTaskRewards(*task.cfg);
  const Ref<Node> reward = ButtonAt(row, "tanchuang"), cell = GetButtonFace(reward);
  NodeFlipXAdaptation(row);
  row->At("name_label")->setString(tr("loc_task_name_type_" + ToText(task.cfg->intValue("task_type"))));
  row->At("desc_label")->setString(GetTaskDescById(task.cfg));
  ShowTaskProgress(row, task.progress.value_or(0), task.maxProgress);
  ShowButton(reward, !rewards.items.empty());
  if (!rewards.items.empty()) UpdateRewardIcon(cell, rewards.items[0]);
  NodeFlipXAdaptation(cell);
  ShowTaskState(GetTaskStatePart(row), {.state = GetServerState(task.state), .claimText = "loc_achievement_claim"});
}

void Window_Task::ClickFunctionTask(FuncTaskEntry task, const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  if (type == "qianwang") CloseAfter([&task] { TaskGoToFunction(task.cfg); });
  if (type == "confirm") {
    RequestTaskReward(SERVER_TASK_TYPE::func, task.cfg->intValue("id"), RewardPopup::Last, selectedFunction);
  }
  if (type == "tanchuang") ShowRewardTips(button, ReadTaskRewards(*task.cfg), 1);
}
