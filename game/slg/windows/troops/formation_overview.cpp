// The overview: the buildings that feed the troop, their work and the wounds of its heroes.
#include <algorithm>

#include "game/building/buildable.h"
#include "game/building/data_building.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/icons/hero_parts.h"
#include "game/items/windows/window_301_item_speedup.h"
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
constexpr Size kHpBar{58, 10}, kWorkBar{70, 10};

void ShowWork(const Ref<Node>& bar, double share) { bar->setContentSize({kWorkBar.width * share, kWorkBar.height}); }

// The part of the card that is there for the button that heals, with the texts beside it.
Ref<Node> GetHealPanel(const Ref<Node>& card) {
  const Ref<Node> button = ButtonAt(card, "huifu"), face = GetButtonFace(button);
  Ref<Node> panel = face == card ? button : face;
  while (!panel->Find("time_label") && panel->getParent() != card &&
         FindPartsWithButtons(panel->getParent()).size() == 1) {
    panel = panel->getParent();
  }
  return panel;
}

void ShowHealPanel(const Ref<Node>& card, bool isShown) {
  ButtonAt(card, "huifu")->setVisible(isShown);  // it may lie beside the panel
  GetHealPanel(card)->setVisible(isShown);
}

void ShowHurt(const Ref<Node>& card, const SLGTreatingHero& hero) {
  card->setSkin(hero.isBadly ? "serious_hurt" : "minor_hurt");
  GetHealPanel(card)
      ->At("hurt_label")
      ->setString(tr(hero.isBadly ? "loc_slg_monster_report_9" : "loc_slg_monster_report_3"));
}

void ShowHealth(const Ref<Node>& card, double share) {
  const Ref<Node> bar = card->At("hp_hero");
  bar->setSkin(share >= 0.5 ? "green" : "red");
  bar->At("hpbar_hero_hud")->setContentSize({kHpBar.width * share, kHpBar.height});
}

}  // namespace

// ---- The page ----

void WindowSLGTeamFormation::UpdateCampAttack() {
  buildTimers_.clear();
  woundTimers_.clear();
  UpdateCampHero();
  UpdateEliteArmy();
  UpdateSoldierArmy();
  ShowSpeedUpBtn();
  ShowButton(ButtonAt(root, "zhiliao"), CheckSLGFormIsWoundHero(troop_.id).has_value());
}

// ---- Hero camps ----

void WindowSLGTeamFormation::UpdateCampHero() {
  campBuildings_ = FetchCamps();
  std::vector<int> slots;  // of the heroes, who fill the camps from the first one on
  for (const auto& [slot, unit] : troop_.GetSlots()) {
    if (unit.hero && unit.id > 0) slots.push_back(slot);
  }
  const int owned = DataBuilding.GetBuildingNum(kCamp);
  for (int camp = 1; camp <= kLineUpCamps; ++camp) {
    const auto index = static_cast<std::size_t>(camp - 1);
    ShowCamp(camp, index < campBuildings_.size() ? &campBuildings_[index] : nullptr, camp <= owned,
             index < slots.size() ? slots[index] : 0);
  }
  const auto manned = std::ranges::count(camps_, kManned);
  heroCap_ = static_cast<int>(std::ranges::count_if(camps_, [](CardState state) { return state >= kBuilt; }));
  const auto available = heroCap_ + std::ranges::count(camps_, kUnbuilt);
  root->At("hero_state")
      ->setSkin(manned == available && !CheckSLGFormIsWoundHero(troop_.id).has_value() ? "complete" : "tip");
  root->At("hero_label")->setString(tr("loc_troops_setting_hero_num") + ToText(manned) + "/" + ToText(available));
  ShowPower();
}

void WindowSLGTeamFormation::ShowCamp(int camp, const TRBBuilding* building, bool isOwned, int slot) {
  static constexpr const char* kLooks[] = {"unlocked", "build", "under_build", "activation", "ordinary"};
  const Ref<Node> card = GetUnitCard(ButtonAt(root, "hero", camp));
  CardState& state = camps_[camp - 1];
  state = isOwned ? kBuilt : IsBuildingUnlocked(kCamp, camp) ? kUnbuilt : kLocked;
  Ref<HeroRecord> hero;
  if (building) {
    const int work = GetBuildingState(*building);
    if (work == BUILDING_STATE::kBuildingState_Build) state = kInBuild;
    if (work == BUILDING_STATE::kBuildingState_Normal && slot > 0) {
      hero = GetHeroDataByHeroId(troop_.GetSlots().at(slot).id);
      if (hero) state = kManned;
    }
  }
  ButtonAt(card, "jiasu")->SetButton("jiasu", ToText(kCampCodes + camp));
  card->setSkin(kLooks[state]);
  if (state == kInBuild) ShowBuilding(card, *building, kCamp);
  if (hero) {
    ShowHeroAtHome(card->At("hero_icon"), hero);
    UpdateHeroHpBar(card->At("hp_hero"), hero->modelId, hero);
  }
  const bool isWounded = hero && ShowWound(card, slot);
  if (isWounded) state = kWounded;
  ShowHealPanel(card, isWounded);
}

bool WindowSLGTeamFormation::ShowWound(const Ref<Node>& card, int slot) {
  const auto wound = CheckSLGIsWoundHero(troop_.id, slot);
  if (!wound) return false;
  ButtonAt(card, "huifu")->SetButton("huifu", ToText(slot));
  ShowHurt(card, *wound);
  if (wound->startAt > 0) {
    woundTimers_.push_back({card, *wound});
  } else {
    GetHealPanel(card)->At("time_label")->setString("");
    ShowHealth(card, GetSLGHeroHealth(*wound));
  }
  return true;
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
  eliteBuilding_ = 0;
  if (IsBuildingUnlocked(kEliteCamp, 1) && DescribeEliteLock().empty()) {
    if (buildings.empty()) {
      elite_ = kUnbuilt;
    } else {
      const int work = GetBuildingState(buildings.front());
      eliteBuilding_ = buildings.front().id.value_or(0);
      if (work == BUILDING_STATE::kBuildingState_Build) elite_ = kInBuild;
      if (work == BUILDING_STATE::kBuildingState_Normal) elite_ = eliteId > 0 ? kManned : kBuilt;
    }
  }
  eliteCap_ = elite_ >= kBuilt ? 1 : 0;
  ButtonAt(card, "jiasu")->SetButton("jiasu", ToText(kEliteCode));
  card->setSkin(kLooks[elite_]);
  if (elite_ == kInBuild) ShowBuilding(card, buildings.front(), kEliteCamp);
  ShowHealPanel(card, false);
  if (elite_ != kManned) return;
  const Ref<Node> bar = card->At("hp_elite");
  refreshEliteArmyAnim(card->At("elite_icon"), eliteId);
  refreshEliteArmyHead(bar, eliteId);
  bar->setSkin("green");
  bar->At("hpbar_hero_hud")->setContentSize(kHpBar);
}

// ---- What takes time ----

void WindowSLGTeamFormation::ShowBuilding(const Ref<Node>& card, const TRBBuilding& building, std::int64_t model) {
  const auto row = GetEntityDataModel(model, DataPlayer.GetNationType());
  card->At("state_label")->setString(tr("loc_troops_setting_in_build"));
  ShowBuildTimer(card, building, row ? row->intValue("levelup_time") : 0);
}

void WindowSLGTeamFormation::ShowBuildTimer(const Ref<Node>& card, const TRBBuilding& building, std::int64_t seconds) {
  const std::int64_t total = seconds * 1000, finish = building.completeTime.value_or(0);
  const Ref<Node> panel = card->At("time_panel");
  panel->At("time_label")->setString(timeutils::FormatTimePeriod2(0));
  ShowWork(panel->At("progress_bar"), 1);
  // Work that should be ready waits for the server.
  if (finish <= ServerMilliseconds()) return;
  buildTimers_.push_back({panel->At("time_label"), panel->At("progress_bar"), finish - total, total, finish});
}

void WindowSLGTeamFormation::OnUpdate() {
  if (buildTimers_.empty() && woundTimers_.empty()) return;
  const std::int64_t now = ServerMilliseconds(), second = now / 1000;
  const auto built = std::erase_if(buildTimers_, [=](const BuildTimer& timer) { return timer.finish <= now; });
  const auto healed = std::erase_if(woundTimers_, [=](const WoundTimer& timer) {
    return timer.hero.GetHealing().EndSecond() < second;
  });
  if (built + healed > 0) {
    UpdateUI();  // which calls OnUpdate again for the other timers
    if (built > 0) PostEvent(EVENT_TYPE::e_event_type_embattle_red_point_refresh);
    return;
  }
  for (BuildTimer& timer : buildTimers_) {
    const std::int64_t left = (timer.finish - now) / 1000;
    if (std::exchange(timer.shown, left) != left) timer.label->setString(timeutils::FormatTimePeriod2(left));
    ShowWork(timer.bar, GetShare(static_cast<double>(now - timer.start), static_cast<double>(timer.total), 1));
  }
  for (WoundTimer& timer : woundTimers_) {
    const SLGTreatingHero& hero = timer.hero;
    const std::int64_t left = hero.GetHealing().EndSecond() - second;
    if (std::exchange(timer.shown, left) != left) {
      GetHealPanel(timer.card)
          ->At("time_label")
          ->setString(tr("loc_troops_setting_hero_recovering") + " " + timeutils::FormatTimePeriod2(left));
    }
    ShowHealth(timer.card, GetSLGHeroHealth(hero));
  }
}

// ---- Taps ----

void WindowSLGTeamFormation::GotoCampView(int camp) {
  if (camp < 1 || camp > kLineUpCamps) return;
  switch (camps_[camp - 1]) {
    case kLocked: return Warn(DescribeUnlock(kCamp, camp));
    case kUnbuilt: return GotoBuildNew(kCamp);
    case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {tr("loc_herobase")});
    default: ShowPage(TeamViewType::Embattle_Attack);
  }
}

void WindowSLGTeamFormation::GotoEliteArmy() {
  switch (elite_) {
    case kLocked: return Warn(DescribeEliteLock());
    case kUnbuilt: return GotoBuildNew(kEliteCamp);
    case kInBuild: return WarnKey("loc_troops_setting_in_build_tips", {DataBuilding.GetBuildingName(kEliteCamp)});
    default: ShowPage(TeamViewType::Embattle_Attack);
  }
}

void WindowSLGTeamFormation::GotoBuildNew(std::int64_t modelId) {
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) return PointAtBuildingList(modelId);
  RequestSLGLeaveMap([modelId] { EnterCityToBuild(modelId); });
}

void WindowSLGTeamFormation::GotoSpeedUp(int code) {
  const auto speedUp = [](std::int64_t buildingId) { OpenWindow(SpeedupWindowParam{.id = buildingId}); };
  if (code == kEliteCode) {
    if (elite_ == kInBuild) speedUp(eliteBuilding_);
    return;
  }
  const bool isCamp = code < kBarrackCodes;
  const int number = code - (isCamp ? kCampCodes : kBarrackCodes);
  const auto& buildings = isCamp ? campBuildings_ : barracks_;
  const auto index = static_cast<std::size_t>(number - 1);
  if (number < 1 || number > (isCamp ? kLineUpCamps : kLineUpBarracks) || index >= buildings.size()) return;
  if (!isCamp || camps_[index] == kInBuild) speedUp(buildings[index].id.value_or(0));
}

void WindowSLGTeamFormation::GotoHealView(int slot) {
  const auto troop = troop_.GetData();
  if (!troop) return;
  if (slot == 0) {
    OpenWindow(SLGTroopHealParam{troop});
    return;
  }
  SLGHeroHealParam param{.troopId = troop->troopId};
  if (const auto wound = CheckSLGIsWoundHero(troop_.id, slot)) {
    const auto unit = troop_.GetSlots().find(slot);
    SLGHealEntry entry{*wound};
    entry.id = unit == troop_.GetSlots().end() ? 0 : unit->second.id;
    param.treatingHeroes.push_back(entry);
  }
  OpenWindow(param);
}
