/*
 * Shows one radar task in a popup, with its name, picture, rewards, energy cost and remaining
 * time, and leads the player to its goal. OnOpenWindow keeps the task, and UpdateUI fills the
 * layout from the task's config row; it sets type_ first, because the button, the picture and the
 * way there depend on it. ShowTime runs again on each update. On confirm, Go asks the server,
 * closes the windows once the answer is there and hands over to GoToTask, which works without the
 * window.
 */
#include "game/radar/windows/window_1022_slg_radar_task_goto.h"

#include <cmath>

#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/common/while_here.h"
#include "game/icons/item_icon.h"
#include "game/icons/radar_icons.h"
#include "game/items/award.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/place.h"
#include "host/ui/node.h"

namespace {

// ---- The way there ----

// Monsters are everywhere, and the server knows the nearest. If there is none, the task's own place will do.
void GoToTask(std::int64_t taskId, int type) {
  // Looked up by ID at this moment, since the window that held the record is closed by now. A task
  // that is gone leaves no point, but a monster search can still find a tile.
  const auto task = ArdarGetTaskDataByTaskId(taskId);
  // Takes a copy of the point, because a search calls this later, after GoToTask has returned.
  // With neither a found tile nor a point, the map stays where it is.
  const auto go = [point = task ? task->point : std::nullopt](const std::optional<TilePoint>& found) {
    const auto tile = found ? found : point;
    if (tile && host::IsAskedHere()) PointAtSLGTile(*tile);
  };
  switch (type) {
    case RadarTaskType::mapMonster: return RequestSLGSearch(SLGSearchType::Monster, 1, go);
    case RadarTaskType::assembleMonster: return RequestSLGSearch(SLGSearchType::AssembleMonster, 1, go);
    // Kinds without a search go straight to the task's own point, in the same call.
    default: return go(std::nullopt);
  }
}

// ---- The window ----

class WindowSLGRadarTaskGoto : public WindowBase {
 public:
  void InitUI() override {
    LoadLayout("popup_task_slg_rader.ani");
    AlignCenter();
    SetNeedMask(true);
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "confirm") Go();
    });
    // The time step is ignored: ShowTime reads the clock afresh, so skipped updates add no error.
    callbackOnUpdate = [this](double) { ShowTime(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    task_ = ReadParam<RadarTaskGotoParam>(param)->task;
    if (!task_) return GoBack();
    UpdateUI();
  }

 private:
  void UpdateUI() {
    const auto row = RadarGetTaskCfg(task_->configId);
    // Without a config row the layout keeps its initial texts and type_ stays 0.
    if (!row) return;
    type_ = row->int32Value("type");
    root->At("title/title_label")->setString(tr(row->strValue("task_name")));
    root->At("name_label")->setString(tr(row->strValue("task_desc")));
    if (const auto kind = RadarGetTaskTypeCfg(type_)) ShowButton(*kind);
    ShowPicture(row->intValue("task_building"));
    const Ref<Node> bubble = root->At("bubble_icon_anim");
    RadarUpdateTaskIcon(bubble, task_, true);
    bubble->playLoop("ui_build_ui1");
    ShowRewards(GetRewardListByCfg2(row->strValue("item_reward")));
    ShowTime();
  }

  void ShowButton(const ConfigRow& kind) {
    const std::int64_t energy = kind.intValue("cost_power");
    root->At("confirm_btn/btn_label")->setString(tr(kind.strValue("button_desc")));
    // A task without a cost gets the other skin and an empty cost label.
    root->setSkin(energy > 0 ? "skin1" : "skin2");
    root->At("brawn_label")->setVisible(true);
    root->At("brawn_label")->setString(energy > 0 ? "{T=rich/icon_slg_brawn_9.png}" + ToText(energy) : "");
  }

  void ShowTime() {
    double left = 0;
    // Updates may call this before a task is set. No task, no timing and an endless one all leave
    // 0, which empties the label.
    if (task_ && task_->lifeTiming && !task_->lifeTiming->IsEndless()) {
      const double now = ExactServerSeconds();
      // Rounds down twice, so the label never promises more than is left: an end of 100.7 at 97.2
      // gives floor(100 - 97.2) = 2. In the last second, at 99.5, it gives 0 and the label
      // disappears.
      left = std::floor(std::floor(task_->lifeTiming->EndTime()) - now);
    }
    // A lambda, so the period is only formatted when there is time left.
    const auto time = [&] { return timeutils::FormatTimePeriod2(ToWholeSeconds(left)); };
    root->At("time_label")->setString(left > 0 ? "{T=rich/btn_consume_09_time.png}" + time() : "");
  }

  // ---- The goal: a row of the table of its kind ----

  void ShowPicture(std::int64_t goal) {
    // The goal is an ID whose table depends on type_: a resource, a box, an assemble monster or a
    // plain monster. A help task doesn't use it and shows the friend's city instead.
    const Ref<Node> building = root->At("building_anim"), monster = root->At("npc_icon"),
                    name = root->At("player_name_label");
    const bool isMonster = type_ == RadarTaskType::mapMonster || type_ == RadarTaskType::assembleMonster ||
                           type_ == RadarTaskType::monster;
    building->setVisible(!isMonster);
    monster->setVisible(isMonster);
    name->setVisible(type_ == RadarTaskType::help);
    switch (type_) {
      case RadarTaskType::help:
        name->setString(task_->friend_ ? task_->friend_->name : "");
        DataSLGCreateUnit::ShowCityLook(building, task_->friend_, true);
        building->playAnimation("ui_build_yuandi");
        break;
      case RadarTaskType::resource: ShowFile(building, GetSLGResourceCfgById(goal), "model"); break;
      case RadarTaskType::box:
      case RadarTaskType::otherBox:
        ShowFile(building, RadarGetBoxCfg(goal), "ani");
        building->At("lv_label")->setString("");
        break;
      case RadarTaskType::assembleMonster: ShowMonster(monster, GetAssembleMonsterById(goal)); break;
      default: ShowMonster(monster, GetMonsterById(goal)); break;
    }
  }

  // A goal that isn't in its table leaves the picture as it was.
  static void ShowFile(const Ref<Node>& picture, const Ref<ConfigRow>& row, std::string_view column) {
    if (row) picture->changeFile(row->strValue(column));
  }
  static void ShowMonster(const Ref<Node>& picture, const Ref<ConfigRow>& row) {
    if (row) CommanderTexPool.ShowFrame(picture, row->strValue("ui_model"));
  }

  void ShowRewards(const std::vector<RewardEntry>& rewards) {
    ShowList(
        root->At("slider"),
        {.count = [count = Count(rewards)] { return count; },
         .file = "btn_package_prop_scaling8.ani",
         .heights = {40},
         .show =
             [rewards](int index, const Ref<Node>& row) {
               // The captured rewards are const here, so the skin is set on a copy.
               RewardEntry entry = rewards[index];
               entry.skin = "reward";
               UpdateRewardIcon(row->At("item1"), entry);
             },
         .click =
             [rewards](int index, const Ref<Node>& button) {
               if (button->buttonType() == "item") ShowRewardItemView(button, rewards[index]);
             },
         .direction = GetReadingDirection()});
  }

  // The server puts the goal on the map before the player goes there.
  void Go() {
    // The ID and the type are copied because the answer closes this window, and task_ and type_
    // may not outlive it. Go needs a task; OnOpenWindow leaves the window at once when there is
    // none.
    RequestRadarGotoTask(task_->taskId, WhileHere([taskId = task_->taskId, type = type_] {
                           for (const int window : {kRadarWindow, RadarTaskGotoParam::kWindow})
                             WindowManager.GetCurrentWindowManager().CloseWindow(window);
                           DoOnSLGMap([=] { GoToTask(taskId, type); });
                         }));
  }

  Ref<RadarTaskRecord> task_;
  int type_ = 0;  // of RadarTaskType
};

const RegisterWindow<WindowSLGRadarTaskGoto> kRadarTaskGoto(RadarTaskGotoParam::kWindow);

}  // namespace
