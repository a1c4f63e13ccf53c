/*
 * Shows the soldiers that stand in one assembly area and, beside them, either those still in
 * training or the room that is left, with the time and gold to fill it. Show picks one of three
 * skins from the building's record, and the skin then serves as the window's state: the update
 * callback works only under the training skin and goes back to Show once training is over. The
 * buttons open the troop list or order more soldiers of the same type.
 */
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/elite_army/windows/assembly_area.h"
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"
#include "game/heroes/data_embattle.h"
#include "game/player/config_models.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/net/records.h"
#include "host/ui/node.h"

namespace {

constexpr char kTraining[] = "recruit", kShort[] = "replenish", kFull[] = "curren";

// The soldiers of one assembly area, and those that it lacks or trains.
class Window_AssemblyAreaChangeArmy : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_army_change.ani", Size{460, 266});
    root->OnClick([this](const Ref<Node>& button) { OnButton(button->buttonType()); });
    callbackOnUpdate = [this](double) {
      if (root->getSkin() == kTraining) OnUpdate();
    };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = ReadAssemblyArea(param);
    // Show can return before it picks a skin, so the one from an earlier opening is dropped first.
    root->setSkin("");
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      case EVENT_TYPE::e_event_soldier_message_back:
      case EVENT_TYPE::e_event_type_resource_not_enough_close: GoBack(); break;
    }
    return true;
  }

 private:
  TRBBuilding GetArea() const { return GetAssemblyArea(param_.buildId, param_.buildLevel); }
  int GetPresent() const { return DataBuilding.getShowSoldierNumAtBusyModeByBuildingId(param_.buildId); }

  // ---- What it shows ----

  void Show() {
    SetText("title/title_label", tr("loc_changetroops_tital"));
    root->At("change_photo")->setSkin(GetNationName(DataPlayer.GetNationType()));
    SetText("curren_label", tr("loc_currenttroops"));
    SetText("hint_label", tr("loc_supply_info1"));
    SetButtonText(ButtonAt(root, "genghuan"), tr("loc_changetroops"));
    const TRBBuilding area = GetArea();
    const std::int64_t army = area.armyModelId.value_or(0);
    // Without a troop type there is nothing to count or price. The texts and the change button are
    // set by now, so the player can still go and choose one.
    if (army <= 0) return;
    ShowIcon("curren_army_icon_anim", army);
    ShowPresent();
    // Capacity less the soldiers present: room for 40 with 25 standing leaves 15. It can fall
    // below 0 when more stand there than fit, which counts as full below.
    const int room = static_cast<int>(GetBarrackRoom(area, army)) - GetPresent();
    // Training is tested first, so it is shown even when there is also room left or when the
    // window serves the expedition.
    if (area.trainingArmyCount.value_or(0) > 0) {
      root->setSkin(kTraining);
      SetText("recruit_label", tr("loc_troops_training"));
      ShowIcon("recruit_army_icon_anim", army);
      ShowTraining(area);
    } else if (room <= 0 || param_.isResetArmy) {
      root->setSkin(kFull);
    } else {
      root->setSkin(kShort);
      SetText("recruit_label", tr("loc_availablespace"));
      ShowIcon("recruit_army_icon_anim", army);
      ShowNumber("recruit_army_icon_anim", room);
      ShowTime(GetTrainSeconds(army, room));
      SetText("gold_label", ToText(GetTrainGold(army, room)));
      SetButtonText(ButtonAt(root, "buchong"), tr("loc_addedstrength"));
    }
  }

  void ShowIcon(const char* icon, std::int64_t army) {
    // For the expedition the icon is that of the troops in the line-up, while the numbers beside
    // it still come from the building.
    ShowSoldierIcon(root->At(icon), param_.isResetArmy && param_.armyData ? param_.armyData->modelId : army);
  }
  void ShowNumber(const std::string& icon, std::int64_t number) {
    const Ref<Node> label = root->At(icon + "/number_label");
    label->setString("X" + ToText(number));
    label->setVisible(number > 0);
  }
  void ShowPresent() { ShowNumber("curren_army_icon_anim", GetPresent()); }
  void ShowTime(double seconds) {
    SetText("time_label", timeutils::FormatTimePeriod(static_cast<std::int64_t>(seconds)).text);
  }

  void ShowTraining(const TRBBuilding& area) {
    // The completion time may have passed before the record changes; the time left then stays at 0
    // instead of turning negative.
    const std::int64_t seconds = std::max<std::int64_t>(0, MillisecondsUntil(area.completeTime.value_or(0)) / 1000);
    const double one = GetTrainSeconds(area.armyModelId.value_or(0), 1);
    ShowTime(static_cast<double>(seconds));
    // The number left is worked out from the time left, plus one for the soldier in progress. With
    // 20 seconds left at 10 a soldier it is 2 + 1, shown as X3. At 0 seconds, or for a type
    // without a training time, it is still 1, so the label isn't hidden while training lasts.
    ShowNumber("recruit_army_icon_anim", (one > 0 ? ToCount(static_cast<double>(seconds) / one) : 0) + 1);
  }

  void OnUpdate() {
    const TRBBuilding area = GetArea();
    if (area.armyModelId.value_or(0) <= 0) return;
    // Show sets one of the other two skins here, which also ends these updates.
    if (area.trainingArmyCount.value_or(0) <= 0) return Show();  // it is over, however it ended
    ShowPresent();
    ShowTraining(area);
  }

  void SetText(const char* label, const std::string& text) { root->At(label)->setString(text); }

  // ---- The buttons ----

  void OnButton(const std::string& type) {
    if (type == "guanbi") {
      GoBack();
    } else if (type == "genghuan") {
      AssemblyAreaParam choice = param_;
      // Only the copy loses armyData; param_ keeps it, because ShowIcon needs it whenever this
      // window is painted again.
      choice.armyData.reset();
      OpenWindow(kArmyListWindow, choice);
    } else if (type == "buchong") {
      const std::int64_t army = GetArea().armyModelId.value_or(0);
      // If the order isn't accepted the window stays open, and the events in OnDoEvent can still
      // close it.
      if (army > 0 && DataBuilding.trainSoldier(param_.buildId, army)) GoBack();
    }
  }

  AssemblyAreaParam param_;
};

const RegisterWindow<Window_AssemblyAreaChangeArmy> kChangeArmy(kChangeArmyWindow);

}  // namespace
