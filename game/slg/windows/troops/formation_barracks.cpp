/*
 * Draws the line-up's barracks and changes the soldiers they send with the troop.
 * UpdateSoldierArmy fetches the barracks and stores a state for each card; the supply check, the
 * filling and the taps then work from these stored values, so it has to run before them. Filling
 * sends the whole troop form in one request, while a tap opens the army window, gives a refusal or
 * leads to the city.
 */
#include "game/slg/windows/troops/formation_barracks.h"

#include <algorithm>

#include "game/building/data_building.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/common/while_here.h"
#include "game/elite_army/windows/window_515_assembly_area_change_army_new2.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/troops/formation_cards.h"
#include "game/slg/windows/troops/formation_troop.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/scene.h"
#include "host/ui/window.h"

namespace {

constexpr std::int64_t kBarrack = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;

// 0 means that no soldiers are assigned; such a barrack is neither counted as manned nor filled.
std::int64_t GetArmy(const TRBBuilding& barrack) { return barrack.armyModelId.value_or(0); }

std::int64_t GetWorkSeconds(const TRBBuilding& barrack, bool isLevelup) {
  // A level-up takes its time from the row of the next level, so a barrack at level 4 reads row 5.
  // A new building reads row 1.
  const int level = isLevelup ? barrack.level.value_or(1) + 1 : 1;
  const auto row = GetEntityDataModel(kBarrack, DataPlayer.GetNationType(), level);
  return row ? row->intValue("levelup_time") : 0;
}

}  // namespace

void FormationBarracks::UpdateSoldierArmy() {
  barracks_ = GetBuildingsOfModel(kBarrack);
  if (barracks_.size() > kLineUpBarracks) barracks_.resize(kLineUpBarracks);
  // The cards come first, because ShowBarrack fills states_, which the count below reads.
  for (int number = 1; number <= kLineUpBarracks; ++number) ShowBarrack(number);
  const auto manned = std::ranges::count_if(barracks_, [](const auto& barrack) { return GetArmy(barrack) > 0; });
  // Unbuilt places count as available, so the label shows what the player could man now; locked
  // places and those under construction do not.
  const auto available = std::ranges::count_if(states_, [](BarrackState state) {
    return state != kBarrackLocked && state != kBarrackInBuild;
  });
  const Ref<Node>& root = window_.root;
  root->At("army_label")->setString(tr("loc_troops_setting_soldier_num") + ToText(manned) + "/" + ToText(available));
  root->At("army_state")->setSkin(ShowOneKeySupplyArmy() ? "tip" : "complete");
  ShowSpeedUpBtn();
}

void FormationBarracks::ShowBarrack(int number) {
  const auto index = static_cast<std::size_t>(number - 1);
  const int code = 200 + number;  // of the speed-up button
  const Ref<Node> card = GetUnitCard(ButtonAt(window_.root, "army", number));
  // Null for a card beyond the barracks the player has; GetBarrackLook then works from the number
  // alone.
  const TRBBuilding* barrack = index < barracks_.size() ? &barracks_[index] : nullptr;
  const BarrackLook look = GetBarrackLook(barrack, number);
  states_[index] = look.state;
  // Work in progress needs a real barrack, as the timer dereferences it. The state tells which
  // duration applies, building or level-up.
  if (!look.work.empty()) {
    cards_.ShowBuildTimer(card, code, *barrack, GetWorkSeconds(*barrack, look.state == kBarrackInLevelup));
  }
  const Ref<Node> speedUp = ButtonAt(card, "jiasu");
  // The button carries the same code as the timer, 201 for the first card, so the two belong
  // together.
  speedUp->SetButton("jiasu", ToText(code));
  ShowButton(speedUp, !look.work.empty());
  card->At("time_panel")->setVisible(!look.work.empty());
  card->At("state_label")->setString(look.work);

  const std::int64_t army = barrack ? GetArmy(*barrack) : 0;
  // An assigned army overrides the look of the state, and without one the labels below have
  // nothing to show.
  card->setSkin(army > 0 ? "ordinary" : look.skin);
  if (army <= 0) return;
  const int level = DataArmyTechnology.getTechnologyLevelByGroupID(army);
  ShowSoldierModel(card->At("army_icon"), army);
  card->At("name_label")->setString(GetArmyName(army));
  const int count = CapitalGetTeamArmyNum(troop_.id, *barrack);
  const int most = GetMostTeamSoldiers(*barrack);
  // Below 30 percent the count turns red: 29 of 100 is short, 30 of 100 is not. The test of most
  // prevents a division by zero.
  const bool isShort = most > 0 && static_cast<double>(count) / most < 0.3;
  card->At("lv_label")
      ->setString(tr("loc_hero_level", {level}) + " (" + (isShort ? "{C=#ff201a}" : "{C=#ffffff}") + ToText(count) +
                  "/" + ToText(most) + "{C=#ffffff})");
}

// ---- Filling all of them at once ----

bool FormationBarracks::ShowOneKeySupplyArmy() const {
  // Supply makes sense if a manned barrack is below both limits: the soldiers the city can give
  // and the most the troop may take from it.
  return std::ranges::any_of(barracks_, [this](const TRBBuilding& barrack) {
    const int count = CapitalGetTeamArmyNum(troop_.id, barrack);
    return GetArmy(barrack) > 0 && count < getCityUseArmyNumByBuildingId(barrack.id.value_or(0)) &&
           count < GetMostTeamSoldiers(barrack);
  });
}

void FormationBarracks::ShowSpeedUpBtn() const {
  ShowButton(ButtonAt(window_.root, "bubing"), !DataPlayer.IsInGuideStatus() && ShowOneKeySupplyArmy());
}

void FormationBarracks::OneKeySupplyArmy() {
  const auto troop = troop_.GetData();
  // Starts from the troop's present form, so what it already holds besides the soldiers is sent
  // along unchanged.
  SLGTroopForm form = troop && troop->form ? *troop->form : SLGTroopForm();
  for (const TRBBuilding& barrack : barracks_) {
    if (GetArmy(barrack) <= 0) continue;
    const std::int64_t id = barrack.id.value_or(0);
    const std::int64_t room = std::min(getCityUseArmyNumByBuildingId(id), GetMostTeamSoldiers(barrack));
    BarrackTroopRecord& soldiers = form.armies[id];
    soldiers.bid = id;
    soldiers.modelId = GetArmy(barrack);
    // Filling never takes soldiers away: with 500 in the troop and room for 400, the count stays
    // 500.
    soldiers.count = std::max(soldiers.count, room);
  }
  RequestSLGCreateTeam(troop_.id, form, false);
}

// ---- Taps ----

void FormationBarracks::GotoArmyView(int number) const {
  const auto troop = troop_.GetData();
  // A troop without heroes is refused before the barrack's own state is considered.
  if (!troop || GetSLGTeamTroopHeroes(*troop) <= 0) return WarnKey("loc_slg_go_into_battle");
  if (number < 1 || number > kLineUpBarracks) return;
  const auto index = static_cast<std::size_t>(number - 1);
  const BarrackState state = states_[index];
  if (state == kBarrackUnbuilt) return FormationCards::GotoBuildNew(kBarrack);
  // Unbuilt and refused places return before barracks_ is indexed, since there may be no barrack
  // behind them.
  if (const auto refusal = DescribeBarrackRefusal(state, number)) return Warn(*refusal);
  const TRBBuilding& barrack = barracks_[index];
  const std::int64_t id = barrack.id.value_or(0);
  if (GetArmy(barrack) > 0) {
    OpenWindow(AssemblyAreaSLGArmyParam{
        .buildId = id,
        .buildLevel = barrack.level.value_or(1),
        .armyModelId = GetArmy(barrack),
        .modelId = barrack.modelId.value_or(0),
        .armyNum = CapitalGetTeamArmyNum(troop_.id, barrack),
        .curSelectTab = troop_.id});
    return;
  }
  // Soldiers are trained in the city.
  RequestSLGLeaveMap(WhileHere([id] {
    // The order matters: leaving the map, the quit event, the change of scene, and only then the
    // hint and focus, which need the city. The lambdas copy the id because the barrack's reference
    // may not last that long.
    PostEvent(EVENT_TYPE::e_event_type_slg_quit);
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, ThenInScene([id] {
                                WarnKey("loc_assembly_area_tips_train2");
                                TryFocusOneObjectByBuildingId(id, {.speed = 100, .showArrow = false});
                              }));
  }));
}
