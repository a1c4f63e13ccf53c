// Window 1021, the radar: its level and store, the city in the middle, and around it the tasks, each on its side of the
// map. Below are the special units on the map.
#include <algorithm>
#include <cmath>
#include <map>
#include <random>
#include <string>
#include <utility>
#include <vector>

#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/icons/radar_icons.h"
#include "game/player/data_player.h"
#include "game/radar/data_radar.h"
#include "game/radar/windows/window_1022_slg_radar_task_goto.h"
#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "game/tips/radar_tips.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

// The width of a full bar, for experience and energy alike.
constexpr double kBarWidth = 96;

// Gives 0, which is none of the RadarTaskType values, when the task has no config row.
int GetTypeOf(const RadarTaskRecord& task) {
  const auto row = RadarGetTaskCfg(task.configId);
  return row ? row->int32Value("type") : 0;
}

// Gives 0 for an unknown type, which then costs nothing and takes up no place among the tasks
// shown.
std::int64_t GetOfType(int type, std::string_view column) {
  const auto row = RadarGetTaskTypeCfg(type);
  return row ? row->intValue(column) : 0;
}

// The position of a task: on its side of the city, but at any distance. The same task always has the same position.
Point GetPlaceOf(const RadarTaskRecord& task) {
  // Seeding with the ID makes the draws repeat for the same task. The low 32 bits of the ID are
  // enough for that.
  std::mt19937 random(static_cast<std::uint32_t>(task.taskId));
  // Both ends are included: draw(100, 270) is 100 plus a remainder from 0 to 170. A plain
  // remainder gives the same numbers with any standard library, which
  // std::uniform_int_distribution doesn't promise.
  const auto draw = [&random](unsigned least, unsigned most) {
    return static_cast<double>(least + random() % (most - least + 1));
  };
  // A task without a point counts as lying at the city, which puts it on the negative x side with
  // a y from 0 to 80.
  const TilePoint city = gRadarData.selfPoint, goal = task.point.value_or(city);
  const double x = draw(100, 270);
  // With the city at (500, 500), a goal at (620, 480) gets an x from 100 to 270 and a y from 0 to
  // 80; one at (400, 530) gets an x from -270 to -100 and a y from -90 to 0. As x is at least 100
  // either way, the middle stays free for the city.
  return {goal.x > city.x ? x : -x, goal.y <= city.y ? draw(0, 80) : -draw(0, 90)};
}

// UpdateUI is the centre of this window: it copies the radar, works out the times and the calls
// for help, and repaints all parts. It runs on opening, on the task event and after replies.
// OnUpdate keeps the times running in between and asks the server when new tasks are due. Clicks
// look tasks up again by ID, because an update replaces their records.
class WindowSLGRadar : public WindowBase {
 public:
  void InitUI() override {
    LoadLayout("slg_radar.ani");
    AlignCenter();
    SetNeedMask(true);
    root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
    callbackOnUpdate = [this](double) { OnUpdate(); };
    units_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(unitList_); },
         .file = "icon_task_slg_radar_refreshtime_btn.ani",
         .heights = {120},
         .show = [this](int index, const Ref<Node>& row) { ShowUnit(*unitList_[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "icon") GoToUnit(*unitList_[index]);
             },
         .direction = GetReadingDirection()});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // A new record has a curCount of 0, which hides the HUD's bubble. The units themselves stay in
    // gRadarData for the list below.
    ArdarUpdateUnitDetailsBubble(MakeRef<RadarUnitDetails>());
    UpdateUI();
    // Comes from a timer, so after this method has ended and UpdateUI has made the icons.
    root->scheduleOnce([] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_radar_ui); }, 0.01);
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      // Energy touches neither tasks nor times, so its bar alone is repainted.
      case EVENT_TYPE::e_event_type_slg_update_energy: ShowEnergy(); break;
      case EVENT_TYPE::e_event_type_radar_update_task: UpdateUI(); break;
      case EVENT_TYPE::e_event_trigger_action_focus_slg_radar_near_task: FocusNearTask(); break;
    }
    return true;
  }

 private:
  void OnButton(const Ref<Node>& button) {
    const std::string& type = button->buttonType();
    if (type == "guanbi") GoBack();
    if (type == "info") OpenWindow(RuleTextParam{tr("loc_intro"), tr("loc_radar_help_tips")});
    if (type == "exp") RadarOpenLevelInfo({.parent = button}, radar_);
    if (type == "brawn") OpenWindow(kBuyEnergyWindow);
    if (type == "help") SendAllHelp();
  }

  void UpdateUI() {
    const auto radar = ArdarGetData();
    // Until the radar has been fetched, an empty record stands in. The steps below read radar_ and
    // radarCfg_, so these two come first.
    radar_ = radar ? *radar : RadarRecord();
    radarCfg_ = RadarGetCfg(radar_.level);
    FindHelpTasks();
    PlanRefresh();
    ShowLevel();
    ShowEnergy();
    UpdateMap();
    ShowCity();
    // The list takes its count and its rows from unitList_, so this must be set before the
    // refresh.
    unitList_ = ArdarGetUnitDetails();
    units_->refresh();
  }

  std::int64_t OfLevel(std::string_view column) const { return radarCfg_ ? radarCfg_->intValue(column) : 0; }

  // ---- The level, the store and the energy ----

  void ShowLevel() {
    const std::int64_t needed = OfLevel("upgrade_exp");
    // At the last level upgrade_exp is -1: a text replaces the numbers, and the bar is full
    // instead of a share of -1.
    const bool isLast = needed == -1;
    const std::string exp = ToText(radar_.exp) + "/" + ToText(needed);
    root->At("exp_anim/exp_label")->setString(isLast ? tr("loc_friendship_star_max") : exp);
    ShowBar(root->At("exp_anim/progress_bar"), kBarWidth,
            isLast ? 1 : GetShare(static_cast<double>(radar_.exp), static_cast<double>(needed)));
    root->At("exp_anim/lv_label")->setString(tr("loc_hero_level", {radar_.level}));
    root->At("exp_anim/number_label")->setString(ToText(radar_.stashNum) + "/" + ToText(OfLevel("save_task_num")));
  }

  void ShowEnergy() {
    // Shows the default values of SLGEnergy while no energy data is there.
    const SLGEnergy energy = gSLGData.energyData.value_or(SLGEnergy());
    root->At("brawn_anim/exp_label")->setString(ToText(energy.value) + "/" + ToText(energy.maxValue));
    ShowBar(root->At("brawn_anim/progress_bar"), kBarWidth, GetShare(energy.value, energy.maxValue));
  }

  // ---- New tasks ----

  void PlanRefresh() {
    // More than 3 seconds have passed since 0, so the next OnUpdate that gets to the line flips
    // the flag at once and starts with the time left to the next tasks.
    intervalTime_ = 0;
    showsFullTime_ = true;
    // Tasks whose type has another task_count don't use up the places of show_task_num.
    const auto isCounted = [](const auto& entry) { return GetOfType(GetTypeOf(*entry.second), "task_count") == 1; };
    const std::int64_t shown = std::ranges::count_if(ArdarGetTaskData(), isCounted);
    // Free places in store plus free places on the map. Each part stops at 0, so that too many in
    // one don't eat up the room in the other. With 3 of 10 stored and 4 of 6 shown, room is 7 + 2
    // = 9.
    const std::int64_t room = std::max<std::int64_t>(0, OfLevel("save_task_num") - radar_.stashNum) +
                              std::max<std::int64_t>(0, OfLevel("show_task_num") - shown);
    // At least 1, since the batch is a divisor below.
    const std::int64_t period = OfLevel("refresh_time"), batch = std::max<std::int64_t>(1, OfLevel("recover_task_num"));
    if (room > 0) {
      refreshEnd_ = radar_.refreshTime / 1000 + period;
      // Rounds the number of refreshes up; the first one is already in refreshEnd_. A room of 9
      // with a batch of 4 needs 3 refreshes, so with a period of 600 everything is full 1200
      // seconds after refreshEnd_.
      refreshTotalEnd_ = refreshEnd_ + period * ((room + batch - 1) / batch - 1);
    }
    isMax_ = radarCfg_ && radar_.stashNum >= OfLevel("save_task_num");
  }

  void OnUpdate() {
    countdowns_.Update();
    const std::int64_t now = ServerSeconds();
    const Ref<Node> line = root->At("tips_label");
    // A full store ends the update here, so nothing is asked of the server meanwhile.
    if (isMax_) {
      line->setString(tr("loc_radar_tips_task_max"));
      return;
    }
    // The server tells of new tasks only when it is asked.
    if (now > refreshEnd_ && std::exchange(askedFor_, refreshEnd_) != refreshEnd_) {
      // Asked once for each refreshEnd_: the exchange notes the time, so later updates find it
      // equal until a reply brings another one. While both are still 0, nothing is asked.
      RequestRadarInfo(WhileOpen([this](const RadarInfoReply&) { UpdateUI(); }));
    }
    if (SecondsSince(intervalTime_) > 3) {  // the line shows the two times in turn
      intervalTime_ = now;
      showsFullTime_ = !showsFullTime_;
    }
    if (showsFullTime_) {
      if (refreshTotalEnd_ > 0)
        line->setString(
            tr("loc_radar_recover_max", {timeutils::FormatDateAndTime(timeutils::TimeStampToDate(refreshTotalEnd_))}));
    } else if (refreshEnd_ > 0) {
      // The time may already have passed while the reply is on its way, so it stops at 0.
      const std::string left = timeutils::FormatTimePeriod2(std::max<std::int64_t>(0, refreshEnd_ - now));
      line->setString(tr("loc_radar_recover_num", {left, OfLevel("recover_task_num")}));
    }
  }

  // ---- The map: the city, and the tasks around it ----

  void ShowCity() {
    // ShowCityLook draws from a player's record, so one is put together with the level, the nation
    // and the castle skin of the player himself.
    PlayerSimpleRecord own{.baseLevel = DataBuilding.GetPlayerHQLevel(), .nation = DataPlayer.GetNationType()};
    own.curSkins.skins[SKIN_TYPE::CASTLE] = gPlayerData.useCastleSkin;
    const Ref<Node> city = root->At("city_anim");
    DataSLGCreateUnit::ShowCityLook(city, MakeRef<PlayerSimpleRecord>(own), true);
    city->playAnimation("ui_build_yuandi");
  }

  void UpdateMap() {
    // The icon must leave the scene before its entry goes, as the parent node would go on showing
    // it.
    std::erase_if(taskAnim_, [](const auto& entry) {
      if (ArdarGetTaskDataByTaskId(entry.first)) return false;
      entry.second->removeFromParent();
      return true;
    });
    for (const auto& [taskId, task] : ArdarGetTaskData()) {
      const int type = GetTypeOf(*task);
      // A new task gets an empty Ref here, which the branch below fills through the reference.
      Ref<Node>& icon = taskAnim_[taskId];
      if (icon) {
        // An icon that is already there keeps its position and is just repainted.
        RadarUpdateTaskIcon(icon->At("icon_anim"), task);
      } else {
        icon = CreateIcon(task, type);
      }
      icon->setSkin(type == RadarTaskType::help ? "player" : "icon");
    }
  }

  Ref<Node> CreateIcon(const Ref<RadarTaskRecord>& task, int type) {
    const Ref<Node> icon = Node::createNodeFromFile("icon_btn_task_slg_rader_ui.ani"), picture = icon->At("icon_anim");
    icon->setPosition(GetPlaceOf(*task));
    RadarUpdateTaskIcon(picture, task);
    if (task->isDoing && !task->isCompleted && type > RadarTaskType::help) picture->setSkin("icon2");
    // Where icons overlap, rewards to claim lie on top, then tasks under way, then the rest.
    root->At("city_node")->addChild(icon, task->isCompleted ? 300 : task->isDoing ? 200 : 100);
    // Keeps the ID and not the record, which may have been replaced by the time of the click.
    icon->OnClick([this, taskId = task->taskId](const Ref<Node>& button) {
      if (button->buttonType() == "icon") OpenTask(taskId);
    });
    return icon;
  }

  void OpenTask(std::int64_t taskId) {
    // The task may be gone since its icon was made; the click then does nothing.
    const auto task = ArdarGetTaskDataByTaskId(taskId);
    if (!task) return;
    if (task->isCompleted) {
      RequestRadarTaskReward(taskId, WhileOpen([this] { UpdateUI(); }));
    } else {
      OpenWindow(RadarTaskGotoParam{task});
    }
  }

  void FocusNearTask() {
    // Measures from the origin of the icons' parent, not on the map. As GetPlaceOf draws the
    // distances, the nearest icon needn't have the nearest goal.
    const auto distance = [](const auto& entry) {
      return std::hypot(entry.second->getPosition().x, entry.second->getPosition().y);
    };
    const auto nearest = std::ranges::min_element(taskAnim_, {}, distance);
    if (nearest == taskAnim_.end()) return;
    event_trigger_layer_focus_button focus;
    focus.m_pButtonNode = nearest->second;
    PostEvent(focus.Make());
  }

  // ---- All calls for help at once ----

  void FindHelpTasks() {
    // Not a level but the ID of the config number that holds it.
    constexpr int kLowestLevel = 445;
    helpTasksId_.clear();
    for (const auto& [taskId, task] : ArdarGetTaskData()) {
      // Tasks already under way are left out, so they are neither paid for nor sent again.
      const bool isOpen = !task->isCompleted && !task->isDoing;
      if (isOpen && GetTypeOf(*task) == RadarTaskType::help) helpTasksId_.push_back(taskId);
    }
    // Three calls at a cost of 10 each make 30. A total of 0, from no calls or no cost, hides the
    // button.
    totalCostHelp_ = Count(helpTasksId_) * GetOfType(RadarTaskType::help, "cost_power");
    const bool isOffered = totalCostHelp_ > 0 && radar_.level >= GetSLGCfgNumberById(kLowestLevel);
    for (const char* part : {"help", "help_anim", "help_label"}) root->At(part)->setVisible(isOffered);
    root->At("help_label")->setString(tr("loc_auto_send_desc", {totalCostHelp_}));
    root->At("help_anim/name_label")->setString(tr("loc_auto_send_button"));
  }

  void SendAllHelp() {
    // Missing energy data counts as too little. This window stays open under the purchase, so the
    // player can try again.
    if (!gSLGData.energyData || gSLGData.energyData->value < totalCostHelp_) {
      OpenWindow(kBuyEnergyWindow);
      return;
    }
    // Copies the IDs and doesn't hold this window, since it is handed to DoOnSLGMap after the
    // window has been left.
    const auto send = [tasks = helpTasksId_] {
      MoveSLGCamera(gRadarData.selfPoint);
      // The event carries a number, so the tasks go into a table and their address goes with the
      // event.
      const int address = GetAddressFromTable(RadarOneKeyParam{tasks});
      PostEvent(event_script{EVENT_TYPE::e_event_type_radar_one_key, address}.Make());
    };
    GoBack();
    DoOnSLGMap(send);
  }

  // ---- Special units ----

  void ShowUnit(const RadarUnitDetails& unit, const Ref<Node>& row) {
    // The cannon has a row even after it has gone; the count tells the two states apart.
    const bool isCannonThere = unit.type == RadarUnitDetails::kCannon && unit.curCount > 0;
    const Ref<Node> label = row->At("number_label"), time = row->At("time_label");
    row->setSkin(isCannonThere ? "skin2" : "skin1");
    if (isCannonThere) {
      const TilePoint tile = unit.point.value_or(TilePoint());
      label->setString(tr("loc_slg_map_coordinate", {tile.x, tile.y}));
    } else if (unit.type != RadarUnitDetails::kCannon) {
      label->setString(ToText(unit.curCount) + "/" + ToText(RadarGetUnitDetailsMax(unit)));
    } else if (unit.deleteType == 1) {
      label->setString(tr("loc_slg_boss_giantcannon_status_short_3"));
    } else if (unit.deleteType == 2) {
      label->setString(tr("loc_slg_boss_giantcannon_status_short_2"));
    }
    RadarGetUnitDetailsIcon(unit, row->At("icon_anim"));

    time->setString("");
    const auto end = unit.timing.EndSecond();
    // For a cannon that is there the time runs until it disappears, otherwise until the next units
    // come.
    const char* key = isCannonThere ? "loc_slg_disappear_countdown" : "loc_slg_refresh_countdown";
    // A time that is over or has no end is passed on as 0, so no countdown runs for it.
    const bool isOver = end <= ServerSeconds() || unit.timing.IsEndless();
    // The lambda is mutable to remember its last text: after "1 second left" a call with 0 returns
    // that same text, and one that never got a positive number returns an empty text.
    const auto describe = [key, last = std::string()](std::int64_t seconds) mutable {
      if (seconds > 0) last = tr(key, {timeutils::FormatTimePeriod2(seconds)});
      return last;  // at the end it stays
    };
    countdowns_.Set(time, {.endTime = isOver ? 0 : end, .text = describe});
  }

  void GoToUnit(const RadarUnitDetails& unit) {
    // A click leads somewhere just for a cannon that is there and whose place is known.
    if (unit.type != RadarUnitDetails::kCannon || unit.curCount <= 0 || !unit.point) return;
    const TilePoint tile = *unit.point;  // the list may change as the window closes
    GoBack();
    JumpSLGMapPos(tile);
  }

  // A copy, so the methods can read it without asking whether a radar is there.
  RadarRecord radar_;
  Ref<ConfigRow> radarCfg_;  // of its level

  std::int64_t refreshEnd_ = 0, refreshTotalEnd_ = 0;  // seconds: when the next tasks come, and when the store is full
  std::int64_t askedFor_ = 0;                          // the refreshEnd_ after which the server was asked
  std::int64_t intervalTime_ = 0;                      // the second in which the line has changed
  bool showsFullTime_ = false, isMax_ = false;         // the store is full

  // UpdateMap keeps these in step with gRadarData.tasks, under the same IDs.
  std::map<std::int64_t, Ref<Node>> taskAnim_;  // the icons by task
  std::vector<std::int64_t> helpTasksId_;       // that nobody has answered
  std::int64_t totalCostHelp_ = 0;              // energy for all of them

  // Taken over in UpdateUI. The rows find their unit by index, so a change here needs a refresh of
  // units_.
  std::vector<Ref<RadarUnitDetails>> unitList_;
  Ref<GUIScrollSlider> units_;
  CountdownLabels countdowns_;
};

const RegisterWindow<WindowSLGRadar> kRadar(kRadarWindow);

}  // namespace
