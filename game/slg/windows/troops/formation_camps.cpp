/*
 * Draws the hero camps and the elite camp of a troop and answers taps on them. Each update works
 * out a state per card from unlocking, construction and the troop's units, then passes it to
 * ShowState for the look and the build timer. The states are kept in camps_ and elite_, and the
 * tap handlers choose from them, so an update has to come before a tap.
 */
#include "game/slg/windows/troops/formation_camps.h"

#include <algorithm>

#include "game/building/buildable.h"
#include "game/building/data_building.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/icons/hero_parts.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "game/slg/windows/troops/formation_cards.h"
#include "game/slg/windows/troops/formation_troop.h"
#include "game/slg/windows/troops/window_1019_slg_heroheal.h"
#include "game/slg/windows/troops/window_626_slg_healing.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/window.h"

namespace {

constexpr std::int64_t kCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter;
constexpr std::int64_t kEliteCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY;
// Camp 1 has code 101. ShowState also uses the elite code to tell which model's build time to
// read.
constexpr int kCampCodes = 100, kEliteCode = 301;  // of their speed-up buttons

}  // namespace

// ---- Hero camps ----

void FormationCamps::UpdateCampHero() {
  const std::vector<TRBBuilding> buildings = FetchCamps();
  std::vector<int> slots;  // of the heroes, who fill the camps from the first one on
  for (const auto& [slot, unit] : troop_.GetSlots()) {
    // Only real heroes are collected, so gaps in the troop leave no gaps among the camps: heroes
    // in slots 2 and 5 take camps 1 and 2.
    if (unit.hero && unit.id > 0) slots.push_back(slot);
  }
  const int owned = DataBuilding.GetBuildingNum(kCamp);
  for (int camp = 1; camp <= kLineUpCamps; ++camp) {
    const auto index = static_cast<std::size_t>(camp - 1);
    // Slot 0 stands for a camp without a hero.
    ShowCamp(camp, index < buildings.size() ? &buildings[index] : nullptr, camp <= owned,
             index < slots.size() ? slots[index] : 0);
  }
  // Counted after all cards are drawn, since ShowCamp sets the states. A wounded hero's camp is
  // kWounded and so not counted as manned.
  const auto manned = std::ranges::count(camps_, kManned);
  const auto available = GetHeroCap() + std::ranges::count(camps_, kUnbuilt);
  const bool isWounded = CheckSLGFormIsWoundHero(troop_.id).has_value();
  const Ref<Node>& root = window_.root;
  root->At("hero_state")->setSkin(manned == available && !isWounded ? "complete" : "tip");
  root->At("hero_label")->setString(tr("loc_troops_setting_hero_num") + ToText(manned) + "/" + ToText(available));
  ShowButton(ButtonAt(root, "zhiliao"), isWounded);
}

int FormationCamps::GetHeroCap() const {
  // Depends on the order of CardState: the states from kBuilt on have to be those of a finished
  // camp.
  return static_cast<int>(std::ranges::count_if(camps_, [](CardState state) { return state >= kBuilt; }));
}

void FormationCamps::ShowCamp(int camp, const TRBBuilding* building, bool isOwned, int slot) {
  const Ref<Node> card = GetUnitCard(ButtonAt(window_.root, "hero", camp));
  CardState& state = camps_[camp - 1];
  // The starting state; construction, a hero or a wound may replace it further down.
  state = isOwned ? kBuilt : IsBuildingUnlocked(kCamp, camp) ? kUnbuilt : kLocked;
  Ref<HeroRecord> hero;
  if (building) {
    const int work = GetBuildingState(*building);
    if (work == BUILDING_STATE::kBuildingState_Build) state = kInBuild;
    if (work == BUILDING_STATE::kBuildingState_Normal && slot > 0) {
      hero = GetHeroDataByHeroId(troop_.GetSlots().at(slot).id);
      // If the hero's record is not found, the camp stays merely built and shows no hero.
      if (hero) state = kManned;
    }
  }
  // Drawn before the state can become kWounded, so a wounded hero's card gets the look of a manned
  // one and the wound is added on top.
  ShowState(card, state, kCampCodes + camp, building);
  if (hero) {
    ShowHeroAtHome(card->At("hero_icon"), hero);
    UpdateHeroHpBar(card->At("hp_hero"), hero->modelId, hero);
  }
  const auto wound = hero ? CheckSLGIsWoundHero(troop_.id, slot) : std::nullopt;
  if (wound) {
    state = kWounded;
    ButtonAt(card, "huifu")->SetButton("huifu", ToText(slot));
  }
  // Called without a wound too, so that the card's earlier wound display is updated.
  cards_.ShowWound(card, wound);
}

// ---- The elite camp ----

void FormationCamps::UpdateEliteArmy() {
  const Ref<Node> card = GetUnitCard(ButtonAt(window_.root, "elite"));
  const auto buildings = GetBuildingsOfModel(kEliteCamp);
  std::int64_t eliteId = 0;
  for (const auto& [slot, unit] : troop_.GetSlots()) {
    // The elite army is the unit of the troop that is not a hero; without one the id stays 0.
    if (!unit.hero) eliteId = unit.id;
  }
  elite_ = kLocked;
  // The building's own unlocking and the further elite conditions both have to be met, otherwise
  // the card stays locked.
  if (IsBuildingUnlocked(kEliteCamp, 1) && DescribeEliteLock().empty()) {
    if (buildings.empty()) {
      elite_ = kUnbuilt;
    } else {
      const int work = GetBuildingState(buildings.front());
      if (work == BUILDING_STATE::kBuildingState_Build) elite_ = kInBuild;
      if (work == BUILDING_STATE::kBuildingState_Normal) elite_ = eliteId > 0 ? kManned : kBuilt;
    }
  }
  ShowState(card, elite_, kEliteCode, buildings.empty() ? nullptr : &buildings.front());
  // The elite card is always passed an empty wound.
  cards_.ShowWound(card, {});
  if (elite_ != kManned) return;
  const Ref<Node> bar = card->At("hp_elite");
  refreshEliteArmyAnim(card->At("elite_icon"), eliteId);
  refreshEliteArmyHead(bar, eliteId);
  // The elite army's bar is given the fixed value 1, not one read from a record.
  FormationCards::ShowHealth(bar, 1);
}

void FormationCamps::ShowState(const Ref<Node>& card, CardState state, int code, const TRBBuilding* building) {
  static constexpr const char* kLooks[] = {"unlocked", "build", "under_build", "activation", "ordinary"};
  ButtonAt(card, "jiasu")->SetButton("jiasu", ToText(code));
  card->setSkin(kLooks[state]);
  // Only a camp under construction goes on, and both callers set that state only for an existing
  // building, so the dereference below holds.
  if (state != kInBuild) return;
  const auto row = GetEntityDataModel(code == kEliteCode ? kEliteCamp : kCamp, DataPlayer.GetNationType());
  card->At("state_label")->setString(tr("loc_troops_setting_in_build"));
  cards_.ShowBuildTimer(card, code, *building, row ? row->intValue("levelup_time") : 0);
}

// ---- Taps ----

void FormationCamps::GotoCampView(int camp) const {
  if (camp < 1 || camp > kLineUpCamps) return;
  switch (camps_[camp - 1]) {
    case kLocked: return Warn(DescribeUnlock(kCamp, camp));
    case kUnbuilt: return FormationCards::GotoBuildNew(kCamp);
    case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {tr("loc_herobase")});
    // Built, manned and wounded camps all lead to the same view.
    default: showPlaces_();
  }
}

void FormationCamps::GotoEliteArmy() const {
  switch (elite_) {
    case kLocked: return Warn(DescribeEliteLock());
    case kUnbuilt: return FormationCards::GotoBuildNew(kEliteCamp);
    case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {DataBuilding.GetBuildingName(kEliteCamp)});
    default: showPlaces_();
  }
}

void FormationCamps::GotoHealView(int slot) const {
  const auto troop = troop_.GetData();
  if (!troop) return;
  // Slot 0 asks for healing the whole troop; any other slot means a single hero.
  if (slot == 0) {
    OpenWindow(SLGTroopHealParam{troop});
    return;
  }
  SLGHeroHealParam param{.troopId = troop->troopId};
  // If the hero is no longer wounded, the window still opens, with an empty list of heroes to
  // treat.
  if (const auto wound = CheckSLGIsWoundHero(troop_.id, slot)) {
    SLGHealEntry entry{*wound};
    // The wound gives the other values of the entry; the hero's id is taken from the troop's slot.
    entry.id = FindRecord(troop_.GetSlots(), slot).id;
    param.treatingHeroes.push_back(entry);
  }
  OpenWindow(param);
}
