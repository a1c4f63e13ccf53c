// The HUD of the table war: its clock, both sides' scores, and the tasks.
#include <algorithm>
#include <utility>

#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/safe_area.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/corps/data_corps.h"
#include "game/corps_card/data_corps_card.h"
#include "game/guide/scenes.h"
#include "game/guide/windows/window_970_switch_scene_cloud.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/panels/hud_tasks.h"
#include "game/player/player_icons.h"
#include "game/player/services.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/enums.h"
#include "host/scene.h"
#include "host/ui/node.h"
#include "host/wrapping_sum.h"

namespace {

// The size of the whole score bar, whose width UpdateUI divides between the two sides.
constexpr double kBarWidth = 256, kBarHeight = 13;

// Adds up currScore over the points filed under the side's alliance; with no points the result is
// 0.
std::int64_t GetRemainingScore(const CorpsCardAllianceRecord& side) {
  std::int64_t sum = 0;
  for (const auto& [id, point] : GetCorpsCardPlayers(side.simple.alliId)) sum = WrappingSum(sum, point->currScore);
  return sum;
}

// UpdateUI draws the scores at opening and after each map event, while UpdateClock runs on its own
// from callbackOnUpdate. The back button and the end of the clock both go out through Leave, and
// isClosing_ keeps the clock still meanwhile.
class WindowCorpsCardHud : public WindowBase {
 public:
  void InitUI() override {
    AlignCenter();
    LoadLayout("corps_rockover_battle_ui_hud.ani");
    PlaceInSafeArea(root->At("left_top"), {0, 1});
    PlaceInSafeArea(root->At("center_top"), {0.5, 1});
    PlaceInSafeArea(root->At("left_center"), {0, 0.5});
    PlaceInSafeArea(root->At("right_bottom"), {1, 0});
    PlaceInSafeArea(root->At("left_bottom"), {0, 0});
    CoverScreen(root->At("mask"));
    const std::pair<const char*, const char*> labels[] = {
        {"zhanbao", "loc_corps_war_record"},
        {"jingjichang", "loc_troops_setting"},
        {"back", "loc_corps_war_troops_back"}};
    for (const auto& [button, label] : labels) SetButtonText(ButtonAt(root, button), tr(label));
    for (const char* button : {"zhanbao", "jingjichang"}) GetButtonMark(ButtonAt(root, button))->setVisible(false);
    PartAt(root, "state_show_anim/time_label")->setString("");
    tasks_.Install(PartAt(root, "btn_task"),
                   {.tasks = GetCorpsCardTaskShow, .claimable = GetCorpsCardTaskRed, .claim = [](std::int64_t taskId) {
                      RequestTaskReward(taskId);
                    }});
    root->OnClick([this](const Ref<Node>& button) { OnButton(button->buttonType()); });
    callbackOnUpdate = [this](double) { UpdateClock(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Both flags start over at each opening: a leftover isClosing_ would stop the clock, and a
    // leftover isThrownOut_ would end the war at once.
    isClosing_ = isThrownOut_ = false;
    tasks_.Unfold();
    UpdateUI();
    root->scheduleOnce(
        [] {
          OpenWindow(ChatPreviewParam{.offsetX = 0});
          OpenWindow(ResourceBarParam{.skinName = "rockover"});
          event_scene_camera camera;
          camera.m_nModifyFlag = 3;
          camera.m_fCameraZoom = 0.36;
          camera.m_posBase = {94, 0};
          camera.isRenderPosition = true;
          PostEvent(camera.Make());
        },
        0.01, "bars");
    root->scheduleOnce(OpenClearWarTip, 1, "cleared");
    OpenAgeWarningView();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_corps_card_update_map) UpdateUI();
    if (event.GetEvent() == EVENT_TYPE::e_event_type_activity_red_point_update) {
      tasks_.Refresh();
      // With no task left to show, the list is folded up.
      if (GetCorpsCardTaskShow().empty()) tasks_.Fold();
    }
    // Nothing is closed here. The next UpdateClock takes the remaining time as 0 and leaves; if
    // the player has an alliance again before that, the flag is simply taken back.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_is_has_corps_change) isThrownOut_ = !IsHasCorps();
    return true;
  }

 private:
  void OnButton(const std::string& type) {
    constexpr int kRecord = 1114, kTasks = 1115;
    if (type == "back") {
      // This way out hands the city scene a cached event, unlike the end of the clock, which just
      // enters the main city.
      Leave([] {
        event_cache_script cached;
        cached.m_Event = EVENT_TYPE::e_event_type_corps_card_window;
        SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, cached);
      });
    }
    if (type == "zhanbao") OpenWindow(kRecord);
    if (type == "jingjichang") OpenWindow(EmbattleWindowParam{.emBattleType = HERO_FORMATION::TABLE_WAR});
    if (type == "task") OpenWindow(kTasks);
    if (type == "zhankai") tasks_.Toggle();
    if (type == "xinxi") OpenWindow(RuleTextParam{.title = tr("loc_intro"), .content = tr("loc_corps_table_intro")});
  }

  // Opens the cloud first and makes the change in its callback. If another scene switch is under
  // way by then, the change is dropped and isClosing_ becomes false, so that UpdateClock can try
  // again later.
  void Leave(std::function<void()> change) {
    OpenWindow(SwitchSceneCloudParam{.callBack = WhileOpen([this, change = std::move(change)] {
                                       isClosing_ = !SceneManager.IsSwitching();
                                       if (isClosing_) change();
                                     })});
  }

  // ---- The war ----

  void UpdateUI() {
    // The last table war found is kept when the activity is gone or has none, so the clock still
    // knows the end time it was counting to.
    if (const auto activity = GetActivityByModuleId(ActivityType::rockoverBattle); activity && activity->tableWar) {
      tableWar_ = activity->tableWar;
    }
    // The full score comes from the battle stage's row and is shown as 0 when the table has no
    // such row.
    const auto stage = TD.getTable("ct_corps_table_stage").row(TableWarActivityRecord::kBattle);
    const std::int64_t fullScore = stage ? stage->intValue("score") : 0;
    const CorpsCardAllianceRecord &own = GetCorpsCardMineAlli(), &other = GetCorpsCardOtherAlli();
    const auto show = [&](const std::string& color, const CorpsCardAllianceRecord& side, int cleared) {
      PartAt(root, color + "_number_label")->setString(tr("loc_corps_table_refresh_times", {cleared}));
      PartAt(root, color + "_name_label")->setString(side.simple.name);
      UpdateAllianceIconAndName(PartAt(root, "badge_" + color), {}, side.simple);
      PartAt(root, color + "_integral_label")
          ->setString(tr("loc_corps_table_score_residue", {GetRemainingScore(side), fullScore}));
    };
    // Each side shows how often it has cleared the other board.
    show("blue", own, other.defeated);
    show("red", other, own.defeated);
    PartAt(root, "exp_label1")->setString(ToText(own.score));
    PartAt(root, "exp_label2")->setString(ToText(other.score));
    // Both are made double before adding, so two very large scores can't overflow an integer sum.
    const double sum = static_cast<double>(own.score) + static_cast<double>(other.score);
    // The player's part of both scores: 300 against 100 gives 300 / 400 = 0.75. With no score on
    // either side the bar is split evenly, which also avoids dividing by 0. The clamp keeps both
    // widths below from turning negative.
    const double share = sum > 0 ? std::clamp(static_cast<double>(own.score) / sum, 0.0, 1.0) : 0.5;
    PartAt(root, "exp_progress1")->setContentSize({kBarWidth * share, kBarHeight});
    PartAt(root, "exp_progress2")->setContentSize({kBarWidth * (1 - share), kBarHeight});
    // The effect sits where the two parts meet, measured from the middle of the bar. A share of
    // 0.75 makes the parts 192 and 64 wide and puts it at 192 - 128 = 64; an even share puts it at
    // 0.
    PartAt(root, "bar_eff")->setPositionX(kBarWidth * share - kBarWidth / 2);
    tasks_.Refresh();
  }

  void UpdateClock() {
    if (isClosing_ || SceneManager.IsSwitching()) return;  // a loading fight isn't interrupted
    // Before any table war was found there is no end time, and that must not be taken for a war
    // that is over. A player thrown out of the alliance needs no end time.
    if (!tableWar_ && !isThrownOut_) return;
    // The flag is asked first because tableWar_ may be null when it is set.
    const double left = isThrownOut_ ? 0 : tableWar_->stateTiming.EndTime() - ExactServerSeconds();
    if (left > 0) {
      PartAt(root, "state_show_anim/time_label")
          ->setString(tr("loc_activity_loop_countdown", {timeutils::FormatTimePeriod2(ToWholeSeconds(left))}));
      return;
    }
    // Set before Leave, so that updates arriving before the cloud's callback don't start leaving
    // again.
    isClosing_ = true;
    Leave([] { EnterMainCityScene(); });
  }

  Ref<TableWarActivityRecord> tableWar_;
  HudTaskList tasks_;
  bool isClosing_ = false;
  bool isThrownOut_ = false;  // of the alliance: the war is over for the player
};

const RegisterWindow<WindowCorpsCardHud> kHud(1111);

}  // namespace
