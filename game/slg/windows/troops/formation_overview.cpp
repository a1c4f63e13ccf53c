// The overview: the buildings that feed the troop, their work and the wounds of its heroes.
#include <algorithm>

#include "game/building/buildable.h"
#include "game/building/data_building.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/icons/hero_parts.h"
#include "game/panels/formation_units.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/slg/data_slg.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/troops/team_formation.h"
#include "game/slg/windows/troops/window_1019_slg_heroheal.h"
#include "game/slg/windows/troops/window_626_slg_healing.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

constexpr std::int64_t kCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter;
constexpr std::int64_t kEliteCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY;
// Camp 2 thus has the code 102.
constexpr int kCampCodes = 100, kEliteCode = 301;  // of their speed-up buttons

}  // namespace

// ---- The page ----

void WindowSLGTeamFormation::UpdateCampAttack() {
  // Has to come first, because the updates below register the timers of the cards anew.
  cards_.Clear();
  UpdateCampHero();
  UpdateEliteArmy();
  barracks_.UpdateSoldierArmy();
  ShowButton(ButtonAt(root, "zhiliao"), CheckSLGFormIsWoundHero(troop_.id).has_value());
}

// ---- Hero camps ----

void WindowSLGTeamFormation::UpdateCampHero() {
  const std::vector<TRBBuilding> buildings = FetchCamps();
  std::vector<int> slots;  // of the heroes, who fill the camps from the first one on
  for (const auto& [slot, unit] : troop_.GetSlots()) {
    // Heroes are matched to camps by their order, not by their slot: with heroes in slots 2 and 5,
    // camp 1 shows the one from slot 2 and camp 2 the one from slot 5.
    if (unit.hero && unit.id > 0) slots.push_back(slot);
  }
  const int owned = DataBuilding.GetBuildingNum(kCamp);
  for (int camp = 1; camp <= kLineUpCamps; ++camp) {
    const auto index = static_cast<std::size_t>(camp - 1);
    // A null building and slot 0 tell ShowCamp that there is none for this camp.
    ShowCamp(camp, index < buildings.size() ? &buildings[index] : nullptr, camp <= owned,
             index < slots.size() ? slots[index] : 0);
  }
  // A wounded hero's camp has its own state and is not counted as manned, though it counts for the
  // cap. With one manned, one wounded, one built and one unbuilt camp the cap is 3 and the label
  // says 1/4. Camps in build count in neither number.
  const auto manned = std::ranges::count(camps_, kManned);
  // Relies on the order of CardState: kBuilt and what follows it are camps that can hold a hero.
  heroCap_ = static_cast<int>(std::ranges::count_if(camps_, [](CardState state) { return state >= kBuilt; }));
  const auto available = heroCap_ + std::ranges::count(camps_, kUnbuilt);
  root->At("hero_state")
      ->setSkin(manned == available && !CheckSLGFormIsWoundHero(troop_.id).has_value() ? "complete" : "tip");
  root->At("hero_label")->setString(tr("loc_troops_setting_hero_num") + ToText(manned) + "/" + ToText(available));
  ShowPower();
}

void WindowSLGTeamFormation::ShowCamp(int camp, const TRBBuilding* building, bool isOwned, int slot) {
  // Indexed by CardState up to kManned. There is no look for kWounded, so that state may be set
  // only after the skin is chosen.
  static constexpr const char* kLooks[] = {"unlocked", "build", "under_build", "activation", "ordinary"};
  const Ref<Node> card = GetUnitCard(ButtonAt(root, "hero", camp));
  CardState& state = camps_[camp - 1];
  // The state is refined step by step: first by ownership, then by the work on the building, then
  // by the hero and last by his wound.
  state = isOwned ? kBuilt : IsBuildingUnlocked(kCamp, camp) ? kUnbuilt : kLocked;
  Ref<HeroRecord> hero;
  if (building) {
    const int work = GetBuildingState(*building);
    if (work == BUILDING_STATE::kBuildingState_Build) state = kInBuild;
    if (work == BUILDING_STATE::kBuildingState_Normal && slot > 0) {
      // A hero whose record is not found leaves the camp as built and empty.
      hero = GetHeroDataByHeroId(troop_.GetSlots().at(slot).id);
      if (hero) state = kManned;
    }
  }
  ButtonAt(card, "jiasu")->SetButton("jiasu", ToText(kCampCodes + camp));
  card->setSkin(kLooks[state]);
  // The building cannot be null here, because only a building in work leads to kInBuild.
  if (state == kInBuild) ShowBuilding(card, kCampCodes + camp, *building, kCamp);
  if (hero) {
    ShowHeroAtHome(card->At("hero_icon"), hero);
    UpdateHeroHpBar(card->At("hp_hero"), hero->modelId, hero);
  }
  const auto wound = hero ? CheckSLGIsWoundHero(troop_.id, slot) : std::nullopt;
  if (wound) {
    // Set after the skin and before UpdateCampHero counts the states.
    state = kWounded;
    ButtonAt(card, "huifu")->SetButton("huifu", ToText(slot));
  }
  // Called without a wound too, to hide what an earlier painting may have shown.
  cards_.ShowWound(card, wound);
}

// ---- The elite camp ----

void WindowSLGTeamFormation::UpdateEliteArmy() {
  static constexpr const char* kLooks[] = {"unlocked", "build", "under_build", "activation", "ordinary"};
  const Ref<Node> card = GetUnitCard(ButtonAt(root, "elite"));
  const auto buildings = GetBuildingsOfModel(kEliteCamp);
  std::int64_t eliteId = 0;
  for (const auto& [slot, unit] : troop_.GetSlots()) {
    if (!unit.hero) eliteId = unit.id;
  }
  elite_ = kLocked;
  // Two locks must be open: that of the building, and the one whose text GotoEliteArmy shows to
  // the player.
  if (IsBuildingUnlocked(kEliteCamp, 1) && DescribeEliteLock().empty()) {
    if (buildings.empty()) {
      elite_ = kUnbuilt;
    } else {
      const int work = GetBuildingState(buildings.front());
      if (work == BUILDING_STATE::kBuildingState_Build) elite_ = kInBuild;
      if (work == BUILDING_STATE::kBuildingState_Normal) elite_ = eliteId > 0 ? kManned : kBuilt;
    }
  }
  eliteCap_ = elite_ >= kBuilt ? 1 : 0;
  ButtonAt(card, "jiasu")->SetButton("jiasu", ToText(kEliteCode));
  card->setSkin(kLooks[elite_]);
  if (elite_ == kInBuild) ShowBuilding(card, kEliteCode, buildings.front(), kEliteCamp);
  // The elite card shows no wound, so this hides its healing parts.
  cards_.ShowWound(card, {});
  if (elite_ != kManned) return;
  const Ref<Node> bar = card->At("hp_elite");
  refreshEliteArmyAnim(card->At("elite_icon"), eliteId);
  refreshEliteArmyHead(bar, eliteId);
  // The bar of an elite army is painted full, as no wound is looked up for it.
  FormationCards::ShowHealth(bar, 1);
}

void WindowSLGTeamFormation::ShowBuilding(const Ref<Node>& card, int code, const TRBBuilding& building,
                                          std::int64_t model) {
  // The time depends on the player's nation. Without a row it counts as 0; the countdown still
  // holds, because it runs on the finish time.
  const auto row = GetEntityDataModel(model, DataPlayer.GetNationType());
  card->At("state_label")->setString(tr("loc_troops_setting_in_build"));
  cards_.ShowBuildTimer(card, code, building, row ? row->intValue("levelup_time") : 0);
}

// ---- Taps ----

void WindowSLGTeamFormation::GotoCampView(int camp) {
  // The camp is used as an index below, so a number out of range has to end here.
  if (camp < 1 || camp > kLineUpCamps) return;
  // Goes by the state that was painted last. Built, manned and wounded camps all lead to the page
  // where the fighters are chosen.
  switch (camps_[camp - 1]) {
    case kLocked: return Warn(DescribeUnlock(kCamp, camp));
    case kUnbuilt: return FormationCards::GotoBuildNew(kCamp);
    case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {tr("loc_herobase")});
    default: ShowPage(TeamViewType::Embattle_Attack);
  }
}

void WindowSLGTeamFormation::GotoEliteArmy() {
  // Unlike for the hero camps, a locked elite camp is explained by the text of DescribeEliteLock.
  switch (elite_) {
    case kLocked: return Warn(DescribeEliteLock());
    case kUnbuilt: return FormationCards::GotoBuildNew(kEliteCamp);
    case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {DataBuilding.GetBuildingName(kEliteCamp)});
    default: ShowPage(TeamViewType::Embattle_Attack);
  }
}

void WindowSLGTeamFormation::GotoHealView(int slot) {
  const auto troop = troop_.GetData();
  if (!troop) return;
  // The window for the whole troop gets the troop itself, while the one for a single hero gets a
  // list with his wound.
  if (slot == 0) {
    OpenWindow(SLGTroopHealParam{troop});
    return;
  }
  SLGHeroHealParam param{.troopId = troop->troopId};
  // The hero may have recovered since the card was painted; the window then opens with an empty
  // list.
  if (const auto wound = CheckSLGIsWoundHero(troop_.id, slot)) {
    const auto unit = troop_.GetSlots().find(slot);
    SLGHealEntry entry{*wound};
    // The wound is looked up by slot, so the hero's id is added from the formation, or 0 if the
    // slot has been emptied.
    entry.id = unit == troop_.GetSlots().end() ? 0 : unit->second.id;
    param.treatingHeroes.push_back(entry);
  }
  OpenWindow(param);
}
