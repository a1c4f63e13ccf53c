/*
 * Decides for each troop type whether the area can take it, what its card says and what happens
 * when it is chosen. isResetArmy splits all of this in two. In the city a choice is an order to
 * train soldiers who replace those present; for the expedition it is only written into the line-up
 * of gExpeditionData, and a refresh event is posted. Both ways check the choice again instead of
 * relying on what the card showed, and end in Leave once it is accepted.
 */
#include "game/elite_army/windows/window_511_assembly_area_army_list.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/rounding.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/elite_army/windows/assembly_area.h"
#include "game/expedition/data_expedition.h"
#include "game/heroes/data_embattle.h"
#include "game/panels/army_picker.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

class Window_AssemblyAreaArmyList : public ArmyPickerWindow {
 public:
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = ReadAssemblyArea(param);
    ShowArmies(param_.buildId, param_.buildGroupID, param_.buildLevel);
  }

 private:
  // The troops that the area shows, which make room for the new ones.
  struct Present {
    std::int64_t army = 0;
    int count = 0;
  };
  // Gives either a troop type with a positive count or zeros for both, so callers need to test
  // only the count.
  Present GetPresent() const {
    const std::int64_t army = GetBarrack().armyModelId.value_or(0);
    const int count = DataBuilding.getShowSoldierNumAtBusyModeByBuildingId(param_.buildId);
    return army > 0 && count > 0 ? Present{army, count} : Present();
  }

  // How many soldiers of this type the player would get. The expedition fills the whole room, and
  // an empty area takes what its training population allows. Otherwise the troops present are
  // exchanged by size: 30 soldiers of size 2 take up 60, which makes 20 of size 3. A type without
  // a size gives 0, which also avoids dividing by zero.
  std::int64_t GetCount(std::int64_t army) const override {
    if (param_.isResetArmy) return GetBarrackRoom(GetBarrack(), army);
    const Present present = GetPresent();
    if (present.count == 0) return GetBarrackRoom(GetBarrack(), army, "train_population");
    const double size = GetSoldierSize(army);
    return size > 0 ? ToCount(present.count * GetSoldierSize(present.army) / size) : 0;
  }
  std::int64_t GetMost(std::int64_t army) const { return GetBarrackRoom(GetBarrack(), army, "max_population"); }

  // ---- The cards ----

  void ShowState(std::int64_t army, const Ref<Node>& card) const override {
    if (param_.isResetArmy) {
      ShowExpeditionState(army, card);
    } else {
      ShowCityState(army, card);
    }
  }

  void ShowCityState(std::int64_t army, const Ref<Node>& card) const {
    const TRBBuilding area = GetBarrack();
    // The first reason that applies is the one shown, so a locked type names the level it needs
    // even if it wouldn't fit either.
    if (const std::int64_t lock = GetLock(army); lock > 0) return Refuse(card, tr("loc_plevel_need_01", {lock}));
    if (GetMost(army) == 0) return Refuse(card, tr("loc_population_not_enough"), "upgrade");
    if (area.armyModelId.value_or(0) == army) {
      return Refuse(card, tr(area.trainingArmyCount.value_or(0) > 0 ? "loc_troops_training" : "loc_currenttroops"));
    }
    const Present present = GetPresent();
    const auto count = static_cast<double>(GetCount(army));
    // Time already spent on the troops present is credited to the new ones: 300 seconds for the
    // new less 200 for the old shows 100. The gold is not reduced in this way.
    const double spent = present.count > 0 ? GetTrainSeconds(present.army, present.count) : 0;
    Offer(card, "pingshi", GetTrainGold(army, count), GetTrainSeconds(army, count) - spent);
  }

  void ShowExpeditionState(std::int64_t army, const Ref<Node>& card) const {
    const BarrackTroopRecord* chosen = FindChosen();
    if (IsBarred(army)) return Refuse(card, tr("loc_expedition_limt_ban_battle"));
    if (const std::int64_t lock = GetLock(army); lock > 0) return Refuse(card, tr("loc_plevel_need_01", {lock}));
    if (chosen && chosen->modelId == army) return Refuse(card, tr("loc_currenttroops"));
    const TRBBuilding area = GetBarrack();
    // The line-up's type is valued at the soldiers standing and training in the building, not at
    // the count kept in the line-up. If they are worth 300 gold, a new troop of 500 is offered at
    // 200; Offer shows a negative difference as 0.
    const double held =
        chosen ? GetTrainGold(chosen->modelId, area.armyCount.value_or(0) + area.trainingArmyCount.value_or(0)) : 0;
    Offer(card, "expedition", GetTrainGold(army, static_cast<double>(GetCount(army))) - held,
          GetTrainSeconds(army, static_cast<double>(GetMost(army))));
  }

  static void Refuse(const Ref<Node>& card, const std::string& why, const std::string& skin = "huise") {
    card->setSkin(skin);
    card->At("up_level_tip")->setString(why);
  }
  static void Offer(const Ref<Node>& card, const std::string& skin, double gold, double seconds) {
    card->setSkin(skin);
    ShowTrainGold(card->At("gold_label"), std::max(gold, 0.0));
    card->At("time_label")
        ->setString(timeutils::FormatTimePeriod(static_cast<std::int64_t>(std::max(seconds, 0.0))).text);
  }

  // ---- The choice ----

  void Choose(std::int64_t army) override {
    if (param_.isResetArmy) {
      ChooseForExpedition(army);
    } else {
      ChangeArmy(army);
    }
  }

  void ChangeArmy(std::int64_t army) {
    if (const std::int64_t lock = GetLock(army); lock > 0) {
      // During the guide a locked type is refused without a warning.
      if (!DataPlayer.IsInGuideStatus()) WarnKey("loc_plevel_need_04", {lock});
      return;
    }
    if (GetBarrack().armyModelId.value_or(0) == army) {
      // The tutorial's choice was paid for in window 209, so the player must not be held up here.
      return IsGuided() ? Leave() : WarnKey("loc_plevel_need_05");
    }
    // A few small soldiers may not make room for a single large one.
    const auto count = static_cast<int>(GetCount(army));
    if (GetMost(army) == 0 || count == 0) return WarnKey("loc_plevel_need_02");
    // The list stays open if the order isn't accepted, so the player can choose again.
    if (DataBuilding.trainSoldier(param_.buildId, army, count)) Leave();
  }

  void Leave() {
    FollowGuide();
    GoBack();
    CloseOlderWindow();
  }

  // ---- The expedition's line-up ----

  bool IsBarred(std::int64_t army) const { return std::ranges::count(param_.armyLimitList, army) > 0; }
  // The result points into the line-up itself and is null if this building has no entry. Use it at
  // once, and don't keep it across a change of the line-up.
  const BarrackTroopRecord* FindChosen() const {
    const auto& soldiers = gExpeditionData.formData.soldier.soldier;
    const auto found = soldiers.find(param_.buildId);
    return found == soldiers.end() ? nullptr : &found->second;
  }
  void ChooseForExpedition(std::int64_t army) {
    // No warning is needed, as the card already gives the reason. The type already in the line-up
    // is let through, and its entry is written again with the present count.
    if (IsBarred(army) || GetLock(army) > 0) return;
    // Adds the building's entry or replaces it. This must come before the event, so that whoever
    // handles the refresh reads the new line-up.
    gExpeditionData.formData.soldier.soldier[param_.buildId] = {
        .bid = param_.buildId, .modelId = army, .count = GetCount(army)};
    PostEvent(EVENT_TYPE::e_event_type_expedition_elite_formaiton_refresh);
    Leave();
  }

  AssemblyAreaParam param_;
};

const RegisterWindow<Window_AssemblyAreaArmyList> kArmyList(kArmyListWindow);

}  // namespace
