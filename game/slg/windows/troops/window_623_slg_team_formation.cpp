// Sets up the player's troops for the shared maps, one at a time.
//
// The overview shows the buildings that feed a troop: the hero camps, each of which carries a hero, the elite camp and
// the barracks. On the other page the player puts heroes and elite armies into the troop's six places.
#include "game/slg/windows/troops/window_623_slg_team_formation.h"

#include <algorithm>
#include <string>
#include <vector>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/slg/data_slg.h"
#include "game/slg/troop_strength.h"
#include "game/slg/windows/troops/formation_barracks.h"
#include "game/slg/windows/troops/formation_camps.h"
#include "game/slg/windows/troops/formation_cards.h"
#include "game/slg/windows/troops/formation_places.h"
#include "game/slg/windows/troops/formation_troop.h"
#include "game/tips/slg_tips.h"
#include "host/data/building.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

enum class TeamViewType { Camp_Attack = 1, Embattle_Attack = 2 };

class WindowSLGTeamFormation final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void GoBack() override;

 private:
  static constexpr int kTabs = 5;

  // The defaults describe an open tab, so BuildTabLocks can fill entries for usable troops with
  // {}.
  struct TroopTabLock {
    bool isUnlock = true;
    std::string unlockStr;  // what the player is told
  };

  void UpdateUI();
  void UpdateCampAttack();
  void ShowPage(TeamViewType page);
  void ShowPower() const;
  void OnButton(const Ref<Node>& button, YXButtonEvent event);

  void BuildTabLocks();
  void UpdateTabs();
  void SelectTab(int tab);

  SLGFormationParam param_;
  TeamViewType page_ = TeamViewType::Camp_Attack;
  std::vector<TroopTabLock> tabLocks_;

  // The parts below hold this object and cards_, so both must be declared, and thus constructed,
  // before them. Changing troop_.id switches all the parts to another troop at the next UpdateUI.
  FormationTroop troop_;
  FormationCards cards_{[this] { UpdateUI(); }};
  FormationCamps camps_{*this, troop_, cards_, [this] { ShowPage(TeamViewType::Embattle_Attack); }};
  FormationBarracks barracks_{*this, troop_, cards_};
  FormationPlaces places_{*this, troop_};
};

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
  // OnButton reads these numbers back to tell which camp, barracks or place was touched.
  for (const char* type : {"hero", "army", "xiazhen"}) NumberButtons(root, type);
  places_.InitUI();
  // The raw button callback is used instead of OnClick because the places also need the touch
  // down, not just the click.
  root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) { OnButton(button, event); };
  callbackOnUpdate = [this](double) { cards_.OnUpdate(); };
}

void WindowSLGTeamFormation::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  param_ = *ReadParam<SLGFormationParam>(param);
  // Brings the tab into 1 to 5, as UpdateTabs and the parts expect: 0 becomes 1 and 7 becomes 5.
  troop_.id = std::clamp(param_.curSelectTab, 1, kTabs);
  page_ = TeamViewType::Camp_Attack;
  // Must come before UpdateUI, since UpdateTabs reads an entry for each of the five tabs.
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
  // Copied first, so that the call below doesn't depend on param_ once the window has closed. It
  // runs last, because the troop list uses it to open a tip, which belongs after this window is
  // gone.
  const auto callback = param_.callback;
  WindowBase::GoBack();
  if (callback) callback();
}

// Repaints the tabs, the current page and the power from the present data, so any change of troop,
// page or troop state can simply call it. The skin is chosen before the page is filled.
void WindowSLGTeamFormation::UpdateUI() {
  UpdateTabs();
  const bool isOverview = page_ == TeamViewType::Camp_Attack;
  root->setSkin(isOverview ? "slg" : "position");
  if (isOverview) {
    UpdateCampAttack();
  } else {
    // The limits on heroes and elite armies come from the camps, so the page of places depends on
    // camps_ even though the camps aren't painted there.
    places_.UpdateEmbattleHero(camps_.GetHeroCap(), camps_.GetEliteCap());
  }
  ShowPower();
  // Brings the cards up to date at once instead of leaving them until the next frame.
  cards_.OnUpdate();
}

void WindowSLGTeamFormation::UpdateCampAttack() {
  // The camps and the barracks share cards_, so it is emptied once before they fill it; clearing
  // inside one of them would lose the cards of the others.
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
  // A place is picked on touch down, and the click that may follow reaches TapSlot below. The
  // other buttons react to clicks alone.
  if (event == YXButtonEventTouchDown && type == "xiazhen") places_.PickSlot(number);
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
  if (type == "xiazhen") places_.TapSlot(number);
}

// ---- The tabs ----

void WindowSLGTeamFormation::BuildTabLocks() {
  // Usable troops come first, then the locked ones with their reasons, in the same order as the
  // rows of the troop list. With two usable and three locks, tabs 1 and 2 are open and 3 to 5 are
  // locked. The lower bound of 0 keeps a negative count from turning into a huge size.
  tabLocks_.assign(static_cast<std::size_t>(std::max(0, GetUnlockTeamNumSLG().count)), {});
  for (const SLGTroopLock& lock : GetSLGTroopLocks()) tabLocks_.push_back({false, lock.unlockStr});
  // Exactly one entry per tab, so tab - 1 is a valid index whatever the two sources return.
  tabLocks_.resize(kTabs);
}

void WindowSLGTeamFormation::UpdateTabs() {
  for (int tab = 1; tab <= kTabs; ++tab) {
    const Ref<Node> button = ButtonAt(root, "tag", tab);
    const bool isUnlock = tabLocks_[tab - 1].isUnlock;
    // Despite its name, the look "unlocked" is the one for a locked tab. Such a tab gets no text.
    SetButtonLook(button, !isUnlock ? "unlocked" : tab == troop_.id ? "select" : "ordinary");
    if (isUnlock) SetButtonText(button, tr("loc_slg_map_formation_" + ToText(tab)));
  }
}

void WindowSLGTeamFormation::SelectTab(int tab) {
  // The range is checked before the index is used. Tapping the current tab is ignored, which
  // spares a repaint.
  if (tab == troop_.id || tab < 1 || tab > kTabs) return;
  const TroopTabLock& lock = tabLocks_[tab - 1];
  // A locked tab tells its reason and leaves the current troop selected.
  if (!lock.isUnlock) return Warn(lock.unlockStr);
  troop_.id = tab;
  UpdateUI();
}

const RegisterWindow<WindowSLGTeamFormation> kTeamFormation(SLGFormationParam::kWindow);

}  // namespace
