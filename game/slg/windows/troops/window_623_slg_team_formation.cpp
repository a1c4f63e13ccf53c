// The frame of the window: the troops' tabs and the two pages.
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/slg/data_slg.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/troops/team_formation.h"
#include "game/tips/slg_tips.h"
#include "host/data/building.h"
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
  callbackOnUpdate = [this](double) { cards_.OnUpdate(); };
}

void WindowSLGTeamFormation::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  param_ = *ReadParam<SLGFormationParam>(param);
  troop_.id = std::clamp(param_.curSelectTab, 1, kTabs);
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
      cards_.OnUpdate();  // before the repaint, which forgets the countdowns that have just ended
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
  ShowPower();
  cards_.OnUpdate();
}

void WindowSLGTeamFormation::UpdateCampAttack() {
  cards_.Clear();
  camps_.UpdateCampHero();
  camps_.UpdateEliteArmy();
  barracks_.UpdateSoldierArmy();
}

void WindowSLGTeamFormation::ShowPage(TeamViewType page) {
  page_ = page;
  UpdateUI();
}

void WindowSLGTeamFormation::ShowPower() const {
  const std::string power = tr("loc_troops_setting_ce") + GlobleFunc.FormatThousand(GetSLGFormTotalFight(troop_.id));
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
  if (type == "zhanli") ShowSLGTeamHeroFight({.parent = button->getParent(), .teamIndex = troop_.id});
  if (type == "zhiliao") camps_.GotoHealView(0);
  if (type == "huifu") camps_.GotoHealView(number);
  if (type == "hero") camps_.GotoCampView(number);
  if (type == "elite") camps_.GotoEliteArmy();
  if (type == "army") barracks_.GotoArmyView(number);
  if (type == "jiasu") cards_.GotoSpeedUp(number);
  if (type == "speed") DataBuilding.speedupAllTrain();
  if (type == "bubing") barracks_.OneKeySupplyArmy();
  if (type == "xiazhen" && !drag_.WasDragged() && troop_.IsTaken(number)) troop_.TakeOff(number);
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
    SetButtonLook(button, !isUnlock ? "unlocked" : tab == troop_.id ? "select" : "ordinary");
    if (isUnlock) SetButtonText(button, tr("loc_slg_map_formation_" + ToText(tab)));
  }
}

void WindowSLGTeamFormation::SelectTab(int tab) {
  if (tab == troop_.id || tab < 1 || tab > kTabs) return;
  const TroopTabLock& lock = tabLocks_[tab - 1];
  if (!lock.isUnlock) return Warn(lock.unlockStr);
  troop_.id = tab;
  UpdateUI();
}
