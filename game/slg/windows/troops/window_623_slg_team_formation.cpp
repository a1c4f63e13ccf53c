// The frame of the window: the troops' tabs, the two pages, and how a change is made.
#include <algorithm>
#include <string_view>

#include "game/building/data_building.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/troops/team_formation.h"
#include "game/tips/slg_tips.h"
#include "host/data/building.h"
#include "host/enums.h"
#include "host/platform.h"

namespace {

const RegisterWindow<WindowSLGTeamFormation> kTeamFormation(623);

}  // namespace

// ---- The window ----

void WindowSLGTeamFormation::InitUI() {
  AlignCenter();
  SetNeedMask(true);  // a touch beside a button would close the troop list below
  LoadLayout("slg_popup_team_formation.ani");
  root->At("title/title_label")->setString(tr("loc_slg_map_formation"));
  SetButtonText(ButtonAt(root, "zhiliao"), tr("loc_troops_setting_heal_hero_all"));
  ShowButton(ButtonAt(root, "zhiliao"), false);
  SetButtonText(ButtonAt(root, "zhanwei"), tr("loc_grass_button_position"));
  SetButtonText(ButtonAt(root, "bubing"), tr("loc_troops_setting_train_soldier_all"));
  root->At("tips_label")->setString(tr("loc_troops_setting_set_tips"));
  root->At("front_label")->setString(tr("loc_arena_deploy_front"));
  for (const char* type : {"hero", "army", "xiazhen"}) NumberButtons(root, type);
  InitPlaces();
  root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { OnButton(button, event); };
  callbackOnUpdate = [this](double) { OnUpdate(); };
}

void WindowSLGTeamFormation::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  param_ = *ReadParam<SLGFormationParam>(param);
  tab_ = std::clamp(param_.curSelectTab, 1, kTabs);
  page_ = TeamViewType::Camp_Attack;
  BuildTabLocks();
  root->playAnimation("Push");
  UpdateUI();
}

bool WindowSLGTeamFormation::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_slg_update_hud_team_state:
    case EVENT_TYPE::e_event_type_slg_team_healing_success: UpdateUI(); break;
    case EVENT_TYPE::e_event_building_update_progress_pipe:
      OnUpdate();  // before the repaint, which forgets the countdowns that have just ended
      UpdateUI();
      break;
  }
  return true;
}

void WindowSLGTeamFormation::GoBack() {
  const auto callback = param_.callback;
  WindowBase::GoBack();
  if (callback) callback();
}

void WindowSLGTeamFormation::UpdateUI() {
  UpdateTabs();
  const bool isOverview = page_ == TeamViewType::Camp_Attack;
  root->setSkin(isOverview ? "slg" : "position");
  if (isOverview) {
    UpdateCampAttack();
  } else {
    UpdateEmbattleHero();
  }
  OnUpdate();
}

void WindowSLGTeamFormation::ShowPage(TeamViewType page) {
  page_ = page;
  UpdateUI();
}

void WindowSLGTeamFormation::ShowPower() const {
  const std::string power = tr("loc_troops_setting_ce") + GlobleFunc.FormatThousand(GetSLGFormTotalFight(tab_));
  for (const char* label : {"fight_label1", "fight_label2"}) root->At(label)->setString(power);
}

void WindowSLGTeamFormation::OnButton(const Ref<Node>& button, YXButtonEvent event) {
  const std::string& type = button->buttonType();
  const int number = GetButtonNumber(*button);
  if (event == YXButtonEventTouchDown && type == "xiazhen") PickSlot(number);
  if (event != YXButtonEventClick) return;
  if (type == "guanbi") GoBack();
  if (type == "tag") SelectTab(number);
  if (type == "zhanwei") ShowPage(TeamViewType::Embattle_Attack);
  if (type == "fanhui") ShowPage(TeamViewType::Camp_Attack);
  if (type == "zhanli") ShowSLGTeamHeroFight({.parent = button->getParent(), .teamIndex = tab_});
  if (type == "zhiliao") GotoHealView(0);
  if (type == "huifu") GotoHealView(number);
  if (type == "hero") GotoCampView(number);
  if (type == "elite") GotoEliteArmy();
  if (type == "army") GotoArmyView(number);
  if (type == "jiasu") GotoSpeedUp(number);
  if (type == "speed") DataBuilding.speedupAllTrain();
  if (type == "bubing") OneKeySupplyArmy();
  if (type == "xiazhen" && !drag_.WasDragged() && IsTaken(number)) TakeOff(number);
}

// ---- The tabs ----

void WindowSLGTeamFormation::BuildTabLocks() {
  tabLocks_.assign(static_cast<std::size_t>(std::max(0, GetUnlockTeamNumSLG().count)), {});
  for (const SLGTroopLock& lock : GetSLGTroopLocks()) tabLocks_.push_back({false, lock.unlockStr});
  tabLocks_.resize(kTabs);
}

void WindowSLGTeamFormation::UpdateTabs() {
  for (int tab = 1; tab <= kTabs; ++tab) {
    const Ref<Node> button = ButtonAt(root, "tag", tab);
    const bool isUnlock = tabLocks_[tab - 1].isUnlock;
    SetButtonLook(button, !isUnlock ? "unlocked" : tab == tab_ ? "select" : "ordinary");
    if (isUnlock) SetButtonText(button, tr("loc_slg_map_formation_" + ToText(tab)));
  }
}

void WindowSLGTeamFormation::SelectTab(int tab) {
  if (tab == tab_ || tab < 1 || tab > kTabs) return;
  const TroopTabLock& lock = tabLocks_[tab - 1];
  if (!lock.isUnlock) return Warn(lock.unlockStr);
  tab_ = tab;
  UpdateUI();
}

// ---- The shown troop ----

Ref<SLGTroopData> WindowSLGTeamFormation::GetTroop() const { return GetSLGTroopById(tab_); }

const WindowSLGTeamFormation::Slots& WindowSLGTeamFormation::GetSlots() const {
  static const Slots kNone;
  const auto troop = GetTroop();
  return troop && troop->form ? troop->form->heroOrElite : kNone;
}

int WindowSLGTeamFormation::GetFreeSlot() const {
  for (int slot = 1; slot <= kSlots; ++slot) {
    if (!IsTaken(slot)) return slot;
  }
  return 0;
}

int WindowSLGTeamFormation::CountPlaced(bool heroes) const {
  return static_cast<int>(std::ranges::count_if(GetSlots(), [=](const auto& slot) {
    return slot.second.hero == heroes && (!heroes || GetHeroDataByHeroId(slot.second.id));
  }));
}

bool WindowSLGTeamFormation::IsCanChangeFormation(bool showTip) const {
  constexpr std::string_view kAway[] = {SLGTroopState::marching, SLGTroopState::battling, SLGTroopState::garrisoning,
                                        SLGTroopState::backing, SLGTroopState::assembling};
  const auto troop = GetTroop();
  if (!troop || !Holds(kAway, troop->state)) return true;
  if (showTip) WarnKey("loc_troop_in_march");
  return false;
}

void WindowSLGTeamFormation::PutOn(const SlotListEntry& entry, int slot) {
  if (!IsCanChangeFormation(true) || slot == 0) return;
  Slots slots = GetSlots();
  slots[slot] = entry.MakeSlot();
  RefreshFormation(slots);
}

void WindowSLGTeamFormation::TakeOff(int slot) {
  if (!IsCanChangeFormation(true)) return;
  Slots slots = GetSlots();
  const auto taken = slots.find(slot);
  if (taken == slots.end()) return;
  // The last hero has to stay, to lead the troop.
  if (taken->second.hero && GetHeroDataByHeroId(taken->second.id) && CountPlaced(true) <= 1) {
    return WarnKey("loc_troops_setting_no_hero");
  }
  slots.erase(taken);
  RefreshFormation(slots);
}

void WindowSLGTeamFormation::RefreshFormation(const Slots& slots) {
  SLGTroopForm form{.heroOrElite = slots};
  for (const TRBBuilding& barrack : GetBuildingsOfModel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy)) {
    const std::int64_t id = barrack.id.value_or(0);
    form.armies[id] = {
        .bid = id, .modelId = barrack.armyModelId.value_or(0), .count = CapitalGetTeamArmyNum(tab_, barrack)};
  }
  // The troop that comes back repaints the window.
  RequestSLGCreateTeam(tab_, form, false, [](const Ref<SLGTroopData>& troop) {
    if (troop) GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_slg_map_formation_tips_5"));
  });
}
