// Window 215 lies beside the HUD: the tasks that can be claimed or done next, a row of quick entries, and the strip on
// which the server's news run. The city and the maps have one each.
//
// In the layout everything stands in "left_center", at the edge of the screen:
//
//   task_panel                        folds away; holds the list
//   a part with a button "task"       opens the task screen: btn_task, icon, reddot, amount
//   five with a button "kuaijie"      the quick entries, with the same parts
//   one with a button "btn"           the news: the button switches them, strip shows them
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/undo.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/hud/hud.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/panels/unlock_light.h"
#include "game/player/data_player.h"
#include "game/player/services.h"
#include "game/task/data_task.h"
#include "game/task/windows/preview/news.h"
#include "game/task/windows/preview/quick_entries.h"
#include "game/task/windows/preview/task_list.h"
#include "game/task/windows/window_500_task.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/focus_layer.h"
#include "host/ui/window.h"

using namespace EVENT_TYPE;
using namespace SCENE_TYPE;

class WindowTaskPreview final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  void UpdateUI();
  void UpdateTask(bool isKeepPosition = false);
  void UpdateTaskRedPoint();
  void FlipX();
  void OnUpdate(double delta);
  void OnButton(const Ref<Node>& button);
  void OpenTasks();
  void PointAgain();
  void PlayUnlockStartEff();

  PreviewTaskList tasks_;
  PreviewNews news_;
  PreviewQuickEntries entries_{*this};

  Ref<Node> left_center, task_anim;
  int curSceneType = 0;  // of SCENE_TYPE
  int shownLoads = 0;    // gTaskData.loads when the tasks were painted
  bool isForceNotFlipX = false, isFlipX = false;
  Ref<FocusLayer> focusLayer;     // while the guide points at the task button, the others don't respond
  Ref<FocusLayer> followedGuide;  // that the last tap on that button followed
  Ref<Node> funcUnlockEff;        // flies to what was unlocked
};

void WindowTaskPreview::InitUI() {
  AlignCenter();
  LoadLayout("task_preview.ani");
  left_center = root->At("left_center");
  left_center->setPosition(-GetSafeAreaSize().width / 2, 0);
  task_anim = ButtonAt(root, "task")->getParent();
  news_.InitUI(entries_.GetNewsStrip(), ButtonAt(root, "btn"));
  tasks_.InitUI(GetButtonFace(ButtonAt(root, "zhankai")), [this] { UpdateTask(); });
  root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
  callbackOnUpdate = [this](double delta) { OnUpdate(delta); };
}

void WindowTaskPreview::OnOpenWindow(const WindowParam&) {
  curSceneType = GetCurSceneType();
  isForceNotFlipX = !IsInCityOrOnMap();
  isFlipX = Is_FlipX && !isForceNotFlipX;
  tasks_.OnOpenWindow(curSceneType != SCENE_SLG_KVK, isForceNotFlipX);
  news_.OnOpenWindow();
  UpdateUI();
  RequestCustomerChatList();
}

void WindowTaskPreview::UpdateUI() {
  news_.UpdateHorseMsgBtnState();
  UpdateTask();
  FlipX();
}

void WindowTaskPreview::UpdateTask(bool isKeepPosition) {
  shownLoads = gTaskData.loads;
  UpdateTaskRedPoint();
  entries_.UpdateUI(curSceneType == SCENE_MAIN_CITY);
  if (curSceneType != SCENE_SLG_KVK) tasks_.UpdateTaskList(isKeepPosition);
}

void WindowTaskPreview::UpdateTaskRedPoint() {
  ShowBadge(task_anim->At("reddot"), task_anim->At("amount"),
            curSceneType == SCENE_SLG_KVK ? 0 : GetTaskRedPointCount());
}

// Pictures aren't mirrored within the mirrored panel.
void WindowTaskPreview::FlipX() {
  NodeFlipXAdaptation(root, isForceNotFlipX);
  NodeFlipXAdaptation(task_anim->Find("icon"), isForceNotFlipX);
  ButtonFlipXAdaptation(FindButton(task_anim, "task"), isForceNotFlipX);
  entries_.FlipX(isForceNotFlipX);
}

void WindowTaskPreview::OnUpdate(double delta) {
  tasks_.UpdateIdleGuide(ServerSeconds(), isFlipX);
  if (shownLoads != gTaskData.loads) UpdateTask(true);
  news_.OnUpdate(delta);
}

// ---- Buttons ----

void WindowTaskPreview::OnButton(const Ref<Node>& button) {
  if (IsFocusHere(focusLayer, root) ? !IsFocused(focusLayer, button) : DataPlayer.IsInGuideStatus()) return;
  const std::string& type = button->buttonType();
  if (type == "zhankai") tasks_.FoldTasks();
  if (type == "btn") news_.SwitchHorseMsg();
  if (type == "kuaijie") entries_.ClickQuickEntry(GetButtonNumber(*button), button);
  if (type == "task") {
    const Ref<FocusLayer> guide = focusLayer;
    followedGuide = FollowFocus(focusLayer, button) ? guide : Ref<FocusLayer>();
    OpenTasks();
  }
}

void WindowTaskPreview::OpenTasks() {
  if (curSceneType == SCENE_SLG_KVK) {
    OpenWindow(kWarTasksWindow);
    return;
  }
  const UndoIfRefused undo(WhileOpen([this] { PointAgain(); }));
  requestTaskData(undo.Unless([update = WhileOpen([this] { UpdateTask(true); })] {
    OpenWindow(TaskScreenParam{});
    OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = TaskScreenParam::kWindow});
    update();
  }));
}

// The guide waits for the task screen, which doesn't come: without another try the player would be stuck.
void WindowTaskPreview::PointAgain() {
  if (!followedGuide || followedGuide->getFocusButtonNode()) return;  // it has ended meanwhile, or points elsewhere
  followedGuide->setLockScreen(false);
  focusLayer = HoldFocus(task_anim, isFlipX);
}

// ---- Events ----

bool WindowTaskPreview::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    // Another window may want the HUD back at once.
    case e_event_type_hide_hud_ui: scheduleOnce([this] { setVisible(false); }, 0.01, "hide"); break;
    case e_event_type_show_hud_ui:
      unschedule("hide");
      setVisible(true);
      break;

    case e_event_type_task_updated: UpdateTask(); break;
    case e_event_type_task_redpoint_updated: UpdateTaskRedPoint(); break;
    case e_event_type_player_level_up: UpdateUI(); break;
    case e_event_type_function_unlock_update: PlayUnlockStartEff(); break;

    case e_event_mail_data_modify: entries_.UpdateMailRedPoint(); break;
    case e_event_type_rank_reward_red_point: entries_.UpdateRankRedPoint(); break;
    case e_event_type_customer_point: entries_.UpdateCustomerRedPoint(); break;
    case e_event_type_queue_red_point:
    case e_event_gm_upgrate_success:
    case e_event_type_build_queue_update:
    case e_event_type_slg_update_gather_queue: entries_.UpdateQueueRedPoint(); break;
    case e_event_type_horse_race_lamp_refresh: news_.StartHorseRaceLamp(); break;

    case e_event_scene_touch_begin:
    case e_event_scene_clicked:
    case e_event_scene_hold:
    case e_event_scene_wheel_zoom: tasks_.ResettingIdleGuideTime(); break;

    // ---- The guide ----
    case e_event_type_garrison_guide_task: FocusOneButton(tasks_.GetPanel(), 3, {16, -13}, isFlipX); break;
    case e_event_trigger_action_focus_hud_task_button: focusLayer = HoldFocus(task_anim, isFlipX); break;
    case e_event_trigger_action_guide_end:
      focusLayer.reset();
      followedGuide.reset();
      break;
    case e_event_trigger_action_hide_show_main_city_ui_by_part:
      if (const auto* part = event.As<event_trigger_action_hide_show_main_city_ui_by_part>()) {
        if (part->m_iUIPartId == 0) left_center->setVisible(!part->m_bHide);
        if (part->m_iUIPartId == 103) tasks_.GetPanel()->setVisible(!part->m_bHide);
      }
      break;
    default: break;
  }
  return true;
}

void WindowTaskPreview::PlayUnlockStartEff() {
  if (!gPlayerData.funcUnlockEff) return;
  const auto target = split(gPlayerData.funcUnlockEff->strValue("eff_target"), ",");
  if (target.size() < 3 || target[0] != ToText(kTaskPreviewWindow) || target[1] != "1") return;
  const Ref<Node> button = FindPart(root, target[2] + "/btn_task");
  if (button) FlyUnlockLight(root, funcUnlockEff, button->convertToWorldSpace({0, 0}));
}

namespace {
const RegisterWindow<WindowTaskPreview> kTaskPreview(kTaskPreviewWindow);
}
