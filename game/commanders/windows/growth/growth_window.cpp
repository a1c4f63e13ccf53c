/*
 * Joins the list on the left with the panel on the right, and passes clicks and events to the part
 * that handles them. Opening the window settles the selection and the mode first, then reads the
 * list, then draws. Later changes of mode, selection or data end in UpdateUI, which redraws the
 * list and lets OnSwitchHero fill the panel for the selected commander. The mode decides what a
 * click means, so the same button can lead to a panel or start an upgrade.
 */
#include "game/commanders/windows/growth/growth_window.h"

#include "game/commanders/windows/window_400_heroes_growth.h"
#include "game/commanders/windows/window_401_commander_garrison.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/guide/focus.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "host/config_table.h"

void WindowHeroGrowth::InitUI() {
  InitScreen("ui_specifics_commander.ani");
  root->setSkin("ordinary");
  // The mask covers the whole screen, while the two halves keep to the safe area.
  root->At("mask")->setContentSize(GetScreenSize());
  // A safe width of 1200 puts the left half at -600 and the right one at 600.
  const double half = GetSafeAreaSize().width / 2;
  root->At("left_anim")->setPositionX(-half);
  const Ref<Node> right = root->At("right_anim");
  right->setPositionX(half);
  right->At("skill_label")->setString(tr("loc_commander_garrison_skills"));
  right->At("friendship_anim/title_label")->setString(tr("loc_commander_garrison_friendship"));
  right->At("recruit_label")->setString(tr("loc_commander_recruit_process"));
  list_.InitUI();
  root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
}

void WindowHeroGrowth::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  const auto opened = ReadParam<CommanderGrowthParam>(param);
  // Without a parameter, or without a commander in it, nobody is selected and the list picks its
  // first one.
  list_.Select(opened ? opened->heroId : std::nullopt);
  // An earlier opening may have left another mode behind.
  mode = kDetails;
  list_.PrepareData(true);
  UpdateUI();
}

bool WindowHeroGrowth::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_commander_data_update:
      // New data can move a commander to another section, so the rows are built again; a garrison
      // change below needs just the redrawing.
      list_.PrepareData(true);
      UpdateUI();
      break;
    case EVENT_TYPE::e_event_type_commander_garrison_success: UpdateUI(); break;
    case EVENT_TYPE::e_event_type_garrison_unlock_jump: GoBack(); break;
  }
  return true;
}

void WindowHeroGrowth::OnButton(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  if (type == "back") return GoBack();
  if (type == "dropdown") return list_.OpenSortMenu();
  // The buttons from here on concern the selected commander, and several of them read his row.
  if (!commander) return;
  if (type == "shengji" && mode == kDetails) return SetMode(kLevelUp);
  // In this mode userHero is set, because OnSwitchHero leaves it for a commander who isn't owned.
  // The line before has already handled the same button in the details.
  if (type == "shengji" && mode == kLevelUp) return levels_.UpgradeHero(*userHero, false);
  if (type == "zidongshengji" && mode == kLevelUp) return levels_.UpgradeHero(*userHero, true);
  if (type == "shouqi" && mode != kDetails) return SetMode(kDetails);
  if (type == "shengjie" && mode == kDetails) return SetMode(kStageUp);
  if (type == "jinjie" && mode == kStageUp) return stages_.StageUp(heroId);
  if (type == "exp" && mode == kLevelUp) return levels_.ShowExpItemTip(GetButtonNumber(*button));
  if (type == "zhaomu") return stages_.Recruit(heroId);
  if (type == "bukezhaomu" && IsCanOpenHeroRecruit(false, true)) OpenWindow(HeroesRecruitParam{});
  if (type == "suipian") return stages_.ShowShardTip(heroId);
  if (type == "skill") return ShowSkillTip(GetButtonNumber(*button));
  if (type == "jiban") return ShowFriendshipTip();
  if (type == "leixing") return ShowTypeTip();
  if (type == "zhushou") OpenWindow(CommanderGarrisonParam{commander->int32Value("type")});
}

void WindowHeroGrowth::SetMode(int newMode) {
  mode = newMode;
  UpdateUI();
}

void WindowHeroGrowth::UpdateUI() {
  // The list comes first, then the panel, which takes the selected id from it.
  list_.Refresh();
  OnSwitchHero();
}

namespace {
const RegisterWindow<WindowHeroGrowth> kHeroGrowth(400);
}
