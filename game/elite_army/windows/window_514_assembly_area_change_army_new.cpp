/*
 * Shows the soldiers of one area in one of three looks and acts on its two buttons. Show rereads
 * the area's record and picks the look: the formation when the window was opened to supplement,
 * the countdown while soldiers are in training, otherwise the form for a new training. The root's
 * skin then serves as the window's state, which the update callback and ShowCount test. Fill
 * decides from the fresh record instead of the skin, so a change since the last drawing still
 * counts.
 */
#include <algorithm>
#include <string>

#include "game/arena/windows/window_460_arena.h"
#include "game/building/building_messages.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/elite_army/windows/assembly_area.h"
#include "game/elite_army/windows/soldier_count.h"
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"
#include "game/guide/focus.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/items/windows/window_301_item_speedup.h"
#include "game/season/data_season.h"
#include "host/console.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/ui/focus_layer.h"

namespace {

constexpr char kTrain[] = "skin1", kFormation[] = "skin2", kTraining[] = "skin3";

// The soldiers of one assembly area: trains them, or sends some of them into the attack formation.
class Window_AssemblyAreaChangeArmyNew : public SoldierCountWindow {
 public:
  void InitUI() override {
    InitCount("popup_army_train.ani");
    root->OnAnimationEnd("Animation", [this] {
      if (param_.isSupplementArmy) PostEvent(EVENT_TYPE::e_event_trigger_event_enter_supply_army_ui);
    });
    // The skin test keeps the area's record from being read on each update while no countdown
    // shows.
    callbackOnUpdate = [this](double) {
      if (root->getSkin() == kTraining) CountDown();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    SetCloseableMask(!DataPlayer.IsInGuideStatus());
    param_ = ReadAssemblyArea(param);
    focusLayer.reset();
    root->setSkin("");
    Show();
  }

  // Fill's answer and GoToCity both close through here, so in supplement mode the closing event
  // goes out for either, before the base class closes the window.
  void GoBack() override {
    if (param_.isSupplementArmy) {
      PostEvent(EVENT_TYPE::e_event_trigger_event_close_supply_army_ui);
    }
    WindowBase::GoBack();
  }

 private:
  std::int64_t GetBuildId() const override { return param_.buildId; }
  TRBBuilding GetArea() const { return GetAssemblyArea(param_.buildId, param_.buildLevel); }
  static int GetRoom(const TRBBuilding& area, const char* people) {
    return static_cast<int>(GetBarrackRoom(area, area.armyModelId.value_or(0), people));
  }

  // ---- What it shows ----

  void Show() {
    HideCount();
    SetText("hint_label", tr("loc_supply_info1"));
    const TRBBuilding area = GetArea();
    const std::int64_t army = area.armyModelId.value_or(0);
    // Without a troop the rest stays unfilled: the count remains hidden and no look is chosen.
    if (army <= 0) return;
    // A reset shows the icon of the troop in armyData, while the limits below still come from the
    // troop that the area has now.
    const bool isChosen = param_.isResetArmy && param_.armyData;
    ShowSoldierIcon(root->At("curren_army_icon_anim"), isChosen ? param_.armyData->modelId : army);
    // Supplementing is tested before training, so an area that is also training still shows the
    // formation.
    if (param_.isSupplementArmy) return ShowFormation(area);
    SetText("title/title_label", tr("loc_recruit_shibing"));
    SetButtonText(ButtonAt(root, "genghuan"), tr("loc_changetroops"));
    if (area.trainingArmyCount.value_or(0) > 0) {
      ShowTraining(area);
    } else {
      ShowRoom(area);
    }
  }

  // Soldiers who are out can't be sent again: with 500 in the area and 120 out, 380 are at home,
  // and a population limit of 300 caps the count at 300. The count starts at the number already in
  // the attack formation and may go down to 0.
  void ShowFormation(const TRBBuilding& area) {
    root->setSkin(kFormation);
    const int home = area.armyCount.value_or(0) - area.outArmyCount.value_or(0);
    SetText("title/title_label", tr("loc_addedstrength"));
    SetText("count_label", tr("loc_assembly_area_army_tips_usable", {home}));
    SetText("desc_label", tr("loc_assembly_area_desc4"));
    SetButtonText(ButtonAt(root, "genghuan"), tr("loc_goto_training"));
    SetButtonText(ButtonAt(root, "buchong"), tr("loc_addedstrength"));
    SetCount(static_cast<int>(GetArmyNumByAttackBarracksId(param_.buildId)), 0,
             std::min(GetRoom(area, "population"), home));
  }

  void ShowRoom(const TRBBuilding& area) {
    root->setSkin(kTrain);
    SetText("count_label", tr("loc_assembly_area_desc1") +
                               ToText(DataBuilding.getShowSoldierNumAtBusyModeByBuildingId(param_.buildId)));
    SetText("desc_label", tr("loc_assembly_area_desc5"));
    SetButtonText(ButtonAt(root, "buchong"), tr("loc_task_content_para_4"));
    // One training is bound by its own limit and by the free places. With 100 per training, 1000
    // places and 940 soldiers, 60 can be trained, and the count starts at that maximum.
    const int most =
        std::min(GetRoom(area, "train_population"), GetRoom(area, "max_population") - area.armyCount.value_or(0));
    SetCount(most, 1, most);
  }

  void ShowTraining(const TRBBuilding& area) {
    root->setSkin(kTraining);
    SetText("desc_label", tr("loc_assembly_area_desc3") + ToText(area.trainingArmyCount.value_or(0)));
    SetButtonText(ButtonAt(root, "buchong"), tr("loc_pop_button_accelerate"));
    // Fills in the time at once instead of leaving the label as it was until the next update.
    CountDown();
  }

  // Shows the area's new state once the training is over, however it ended.
  void CountDown() {
    // The record is read anew on each call, so a training that ends elsewhere is noticed. Show
    // then changes the skin, and with it the update callback stops calling this method.
    const TRBBuilding area = GetArea();
    if (area.armyModelId.value_or(0) <= 0) return;
    if (area.trainingArmyCount.value_or(0) <= 0) return Show();
    // Whole seconds are cut, not rounded: 1999 ms shows as 1 second, and 999 ms gives 0, which
    // closes the window below. A time already past counts as 0, too.
    const std::int64_t seconds = std::max<std::int64_t>(0, MillisecondsUntil(area.completeTime.value_or(0)) / 1000);
    SetText("time_label", timeutils::FormatTimePeriod(seconds).text);
    if (seconds == 0) GoBack();
  }

  void ShowCount() override {
    // While soldiers train, the same time_label carries the countdown, so a change of the count
    // must not write over it.
    if (root->getSkin() != kTrain) return;
    const std::int64_t army = GetArea().armyModelId.value_or(0);
    // The maximum from ShowRoom falls below 0 if the area holds more soldiers than it has places;
    // time and gold are then worked out for none.
    const int count = std::max(0, GetCount());
    SetText("time_label", timeutils::FormatTimePeriod(static_cast<std::int64_t>(GetTrainSeconds(army, count))).text);
    ShowTrainGold(root->At("gold_label"), GetTrainGold(army, count));
  }

  void SetText(const char* label, const std::string& text) { root->At(label)->setString(text); }

  // ---- The buttons ----

  bool IsBlocked(const Ref<Node>& button, YXButtonEvent event) override {
    // While the guide's focus lies on this window, the focused button alone works. The others are
    // blocked for each kind of event, but just a click is logged.
    if (!IsFocusHere(focusLayer, root) || IsFocused(focusLayer, button)) return false;
    if (event == YXButtonEventClick) host::Console("Window_AssemblyAreaChangeArmyNew 新手引导中不可点击");
    return true;
  }

  void Add() override {
    // During the guide one press goes straight to the maximum. The lower limit repeats those of
    // ShowFormation (0) and ShowRoom (1) and has to change with them.
    if (DataPlayer.IsInGuideStatus()) return SetCount(GetMost(), param_.isSupplementArmy ? 0 : 1, GetMost());
    SoldierCountWindow::Add();
  }

  void OnButton(const Ref<Node>& button) override {
    if (button->buttonType() == "genghuan") {
      if (param_.isSupplementArmy) {
        GoToCity();
      } else {
        ChangeArmy();
      }
    }
    if (button->buttonType() == "buchong") {
      // The guide moves on before Fill, because Fill may close this window.
      FollowGuide(button);
      Fill();
    }
  }

  void Fill() {
    if (DataBuilding.getBuildingDataByBuildingId(param_.buildId).empty()) return;
    if (param_.isSupplementArmy) {
      // The number sent is the whole new strength, not the difference, since the count started
      // from the soldiers already there: going from 200 to 250 sends 250. The window closes with
      // the answer.
      return RequestSetAttackBarracksArmyNum(param_.buildId, GetCount(), WhileOpen([this] { GoBack(); }));
    }
    const TRBBuilding area = GetArea();
    const std::int64_t army = area.armyModelId.value_or(0);
    if (army <= 0) return;
    // The order matters: a running training leads to the speedup window even when the area is
    // full, and a new training is tried after both other cases are ruled out.
    if (area.trainingArmyCount.value_or(0) > 0) {
      OpenWindow(SpeedupWindowParam{.id = param_.buildId});
    } else if (area.armyCount.value_or(0) >= GetRoom(area, "max_population")) {
      WarnKey("loc_assembly_area_tips_full");
    } else if (DataBuilding.trainSoldier(param_.buildId, army, GetCount())) {
      GoBack();
    }
  }

  // The server is told before the player chooses another troop type.
  void ChangeArmy() {
    constexpr int kChange = 11;
    SendRequestQuietly(TrainingSpeedupRequest{.id = param_.buildId, .optType = kChange, .requestTime = ServerSeconds()},
                       WhileOpen([this] {
                         // The list gets the same area and limits, but not armyData. This window
                         // closes after the list has opened, so if it doesn't open the player
                         // remains here.
                         const auto choice = OpenWindow(
                             kArmyListWindow,
                             AssemblyAreaParam{
                                 .buildId = param_.buildId,
                                 .buildGroupID = param_.buildGroupID,
                                 .buildLevel = param_.buildLevel,
                                 .isResetArmy = param_.isResetArmy,
                                 .armyLimitList = param_.armyLimitList});
                         if (choice) GoBack();
                       }));
  }

  void GoToCity() {
    // param_ is still needed after GoBack for the building's id, so closing must not clear it. The
    // windows that may lie beneath are closed before the way to the training begins.
    GoBack();
    for (const int id : {EmbattleWindowParam::kWindow, ArenaHubParam::kWindow, kPvpSeasonWindow}) {
      WindowManager.GetCurrentWindowManager().CloseWindow(id);
    }
    GoToTraining(param_.buildId);
  }

  AssemblyAreaParam param_;
};

const RegisterWindow<Window_AssemblyAreaChangeArmyNew> kChangeArmyNew(kSoldierCountWindow);

}  // namespace
