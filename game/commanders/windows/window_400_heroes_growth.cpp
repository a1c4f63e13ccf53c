/*
 * Shows one selected commander at a time and lets the player raise, recruit or garrison him.
 * Opening the window, switching the mode, a new selection in the list and the commander events
 * lead to UpdateUI, which refreshes the list and then lets OnSwitchHero read the selection again
 * and redraw the right half. OnSwitchHero fills commander, userHero, heroLevel and heroStage, and
 * the Show methods and tips read these fields, so they may run only after it has found the
 * commander's row. The list, the levels and the stages are handled by three helper objects that
 * work on this same window.
 */
#include "game/commanders/windows/window_400_heroes_growth.h"

#include <algorithm>
#include <string>

#include "game/commanders/commanders.h"
#include "game/commanders/garrison.h"
#include "game/commanders/windows/growth/commander_levels.h"
#include "game/commanders/windows/growth/commander_list.h"
#include "game/commanders/windows/growth/commander_stages.h"
#include "game/commanders/windows/window_401_commander_garrison.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/guide/focus.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/icons/hero_parts.h"
#include "game/panels/commander_parts.h"
#include "game/panels/hero_figure.h"
#include "game/player/config_models.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

// The commander and all his friends are garrisoned.
bool IsFriendSkillActivated(std::int64_t heroId) { return IsGarrisonByHeroId(heroId) && IsFriendShipActive(heroId); }

// A tip whose lower right corner lies at the origin of a node.
void OpenTipAt(const Ref<Node>& tip, const Ref<Node>& node, const Point& offset = {}) {
  // Needs a tip whose layout has a part named tips_bg. The skill, friendship and type tips pass
  // through here, so a change of placement moves all three.
  OpenTip(tip, {.parent = node,
                .offsetPos = offset,
                .background = tip->At("tips_bg"),
                .edges = {{TipEdge::Left}, {TipEdge::Top}}});
}

// Its left half is the list. The right half shows the selected commander in one of three ways: his details, what the
// next level brings, or what the next stage brings. One whom the player doesn't own is shown fully grown.
class WindowHeroGrowth final : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;

 private:
  // The values serve as indices into kAnimations in OnSwitchHero, so a new mode needs an animation
  // at the same position there.
  enum Mode { kDetails, kLevelUp, kStageUp };

  void OnButton(const Ref<Node>& button);
  void SetMode(Mode newMode);
  void UpdateUI();
  void OnSwitchHero();
  void ShowHeader();
  void ShowDetails();
  void ShowFriendship();
  void ShowSkillTip(int icon);
  void ShowFriendshipTip();
  void ShowTypeTip();

  // The list and the levels get a callback to UpdateUI, so a change they make on their own redraws
  // the right half as well. The stages get none.
  CommanderList list_{*this, [this] { UpdateUI(); }};
  CommanderLevels levels_{*this, [this] { UpdateUI(); }};
  CommanderStages stages_{*this};
  Mode mode = kDetails;

  // The commander who is shown.
  std::int64_t heroId = 0;
  // Empty when the table has no row for heroId. OnSwitchHero then stops early and OnButton ignores
  // the buttons that need a commander.
  Ref<ConfigRow> commander;       // his row of ct_new_commander
  Ref<CommanderRecord> userHero;  // empty when the player doesn't own him
  // His own level and stage when he is owned, otherwise the highest ones from his row.
  int heroLevel = 0, heroStage = 0;
};

// InitScreen has to come first, because the later steps reach into the layout that it loads under
// root.
void WindowHeroGrowth::InitUI() {
  InitScreen("ui_specifics_commander.ani");
  root->setSkin("ordinary");
  // The mask takes the full screen size, while the two halves below keep to the safe area.
  root->At("mask")->setContentSize(GetScreenSize());
  const double half = GetSafeAreaSize().width / 2;
  // The halves are placed from the root's origin: with a safe area 1200 wide, the left one goes to
  // -600 and the right one to 600.
  root->At("left_anim")->setPositionX(-half);
  const Ref<Node> right = root->At("right_anim");
  right->setPositionX(half);
  right->At("skill_label")->setString(tr("loc_commander_garrison_skills"));
  right->At("friendship_anim/title_label")->setString(tr("loc_commander_garrison_friendship"));
  right->At("recruit_label")->setString(tr("loc_commander_recruit_process"));
  list_.InitUI();
  root->OnClick([this](const Ref<Node>& button) { OnButton(button); });
}

// The selection is set before the list prepares its data, and UpdateUI comes last because it reads
// the selection back. The mode is reset, so the window opens on the details even if it was left in
// another mode.
void WindowHeroGrowth::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  const auto opened = ReadParam<CommanderGrowthParam>(param);
  list_.Select(opened ? opened->heroId : std::nullopt);
  mode = kDetails;
  list_.PrepareData();
  UpdateUI();
}

// A data update rebuilds the list before the redraw, since records may have changed. A garrison
// success touches only what the right half shows, so a redraw is enough. The jump event comes from
// window 401 when it leads the player elsewhere, and this window then closes too.
bool WindowHeroGrowth::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_commander_data_update:
      list_.PrepareData();
      UpdateUI();
      break;
    case EVENT_TYPE::e_event_type_commander_garrison_success: UpdateUI(); break;
    case EVENT_TYPE::e_event_type_garrison_unlock_jump: GoBack(); break;
  }
  return true;
}

// The meaning of a button depends on its type and often on the mode as well, so a type that
// doesn't fit the current mode does nothing. Going back and the sort menu come before the check
// for a commander and work without one.
void WindowHeroGrowth::OnButton(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  if (type == "back") return GoBack();
  if (type == "dropdown") return list_.OpenSortMenu();
  if (!commander) return;
  // The return matters here. SetMode changes the mode at once, so without it the next line would
  // match the same tap and start an upgrade right after opening the level view.
  if (type == "shengji" && mode == kDetails) return SetMode(kLevelUp);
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
  // The commander's type selects the page of window 401, so one of type 2 opens the second page.
  if (type == "zhushou") OpenWindow(CommanderGarrisonParam{commander->int32Value("type")});
}

// The new mode is only a wish: OnSwitchHero, reached through UpdateUI, puts it back to the details
// if the commander is already at the top.
void WindowHeroGrowth::SetMode(Mode newMode) {
  mode = newMode;
  UpdateUI();
}

void WindowHeroGrowth::UpdateUI() {
  list_.Refresh();
  OnSwitchHero();
}

// Without a row the method returns before drawing, so the previous contents stay, although heroId
// has already changed.
void WindowHeroGrowth::OnSwitchHero() {
  heroId = list_.GetSelected();
  commander = TD.getTable("ct_new_commander").row(heroId);
  if (!commander) return;
  const int topLevel = commander->int32Value("level");
  const int topStage = commander->int32Value("stage");
  userHero = GetHeroData(heroId);
  // One who isn't owned gets the top level and stage, which also makes the comparisons with the
  // top fail, so no raising is offered for him.
  heroLevel = userHero ? userHero->level : topLevel;
  heroStage = userHero ? userHero->stage : topStage;
  // With a top level of 60, a commander who reaches 60 in the level view drops back to the details
  // on the next redraw. An unowned one counts as being at the top, so kLevelUp survives this line
  // only with a userHero. ShowLevelUp below and UpgradeHero in OnButton dereference it on that
  // ground.
  if ((mode == kLevelUp && heroLevel >= topLevel) || (mode == kStageUp && heroStage >= topStage)) mode = kDetails;

  constexpr const char* kAnimations[] = {"details", "upgrade", "advance"};
  root->At("right_anim")->playAnimation(kAnimations[mode]);
  ShowHeader();
  if (mode == kDetails) ShowDetails();
  if (mode == kLevelUp) levels_.ShowLevelUp(*userHero);
  if (mode == kStageUp) stages_.ShowStageUp(heroId, heroStage);
}

void WindowHeroGrowth::ShowHeader() {
  constexpr const char* kPlates[] = {"green", "blue", "pink", "orange"};
  const std::string nation = GetNationName(commander->int32Value("nation"));
  ShowHeroBackground(root->At("bg"), *commander);
  root->At("nation_eff")->playAnimation(nation);
  const Ref<Node> plate = root->At("name_anim");
  plate->playAnimation("commander_info");
  const std::int64_t quality = commander->intValue("quality");
  // Quality counts from 1 and the array from 0, so quality 3 takes "pink". A value outside 1 to 4
  // leaves the plate's skin as it was.
  if (quality >= 1 && quality <= std::ssize(kPlates)) plate->setSkin(kPlates[quality - 1]);
  plate->At("star_anim")->setSkin("stars" + commander->strValue("star"));
  // An owned commander at stage 3 gets "+3" as the second argument. For an unowned one it is
  // empty, although heroStage then holds the top stage.
  plate->At("name_label")
      ->setString(tr(
          "loc_commander_name", {Local::GetCommanderName(heroId), userHero ? "+" + ToText(heroStage) : std::string()}));
  plate->At("alias_label")->setString(Local::GetCommanderAlias(heroId));
  plate->At("nation_anim")->setSkin(nation);
  SetButtonLook(ButtonAt(root, "leixing"), "label" + commander->strValue("type"));
  CommanderTexPool.ShowFrame(root->At("portrait_anim/commander_portrait"), commander->strValue("portrait"));
}

// ---- Details ----

void WindowHeroGrowth::ShowDetails() {
  const Ref<Node> panel = root->At("right_anim");
  for (const int index : {1, 2}) {
    CommanderLevels::UpdateHeroAttribute(panel->At("attribute_anim" + ToText(index)), heroId, heroLevel, false, index);
  }
  for (const auto& levelUp : FindButtons(root, "shengji")) {  // one for both modes, or one for each
    // Visible at level 30 of 60, hidden at 60 of 60, and hidden for an unowned commander because
    // his shown level equals the top.
    ShowButton(levelUp, heroLevel < commander->intValue("level"));
    SetButtonText(levelUp, tr("loc_commander_level_up"));
  }
  const Ref<Node> stageUp = ButtonAt(root, "shengjie");
  ShowButton(stageUp, heroStage < commander->intValue("stage"));
  SetButtonText(stageUp, tr("loc_commander_stage_up"));
  ShowFriendship();
  root->At("portrait_anim")->setSkin("light");
  panel->At("lv_label")->setString(tr("loc_commander_level", {heroLevel}));
  // Garrisoning needs an owned commander. For the others the recruiting part is filled instead.
  if (userHero) {
    const Ref<Node> garrison = ButtonAt(root, "zhushou");
    SetButtonText(garrison, tr("loc_commander_garrison"));
    GetButtonMark(garrison)->setVisible(IsShowCommonderGarrisonRedPoint(heroId));
  } else {
    stages_.ShowRecruit(heroId);
  }
  // Skills depend on the stage, not on the level. If the table has no row for this stage, each
  // icon gets an empty skill that isn't unlocked.
  const auto stage = TD.getTable("ct_commander_stage").row(heroId, heroStage);
  for (int number = 1; number <= kCommanderSkills; ++number) {
    const CommanderSkill skill = stage ? GetCommanderSkill(*stage, number) : CommanderSkill();
    UpdateSkillIcon(FaceAt(root, "skill", number), skill.id, skill.isUnlocked);
  }
}

void WindowHeroGrowth::ShowFriendship() {
  const Ref<Node> block = root->At("right_anim/friendship_anim");
  const std::int64_t skill = commander->intValue("friendship_skill");
  // A skill of 0 means that he has no friendship. The block is hidden and the method leaves before
  // it looks up a name for that ID.
  block->setVisible(skill != 0);
  if (skill == 0) return;
  const bool isActive = IsFriendSkillActivated(heroId);
  block->At("name_label")->setString(Local::GetCommanderSkillName(skill));
  block->At("desc_label")->setString(Local::GetCommanderSkillDesc(skill));
  UpdateSkillIcon(GetButtonFace(ButtonAt(root, "jiban")), skill, isActive);
  block->At("activation_anim")->setSkin(isActive ? "activated" : "not_activated");
  block->At("activation_anim/activation_label")
      ->setString(tr(isActive ? "loc_commander_friendship_enabled" : "loc_commander_friendship_disabled"));
}

// ---- Tips ----

void WindowHeroGrowth::ShowSkillTip(int icon) {
  if (icon < 1 || icon > kCommanderSkills) return;
  const ConfigTable& stages = TD.getTable("ct_commander_stage");
  // Before a promotion, the first icon shows the skill that the next stage brings.
  const bool isNext = mode == kStageUp && icon == 1;
  // At stage 2 in the stage view, icon 1 reads the row of stage 3 and takes the newest skill
  // there, while the other icons still read stage 2. The next row is asked for only in kStageUp,
  // which OnSwitchHero keeps only below the top stage.
  const Ref<ConfigRow> shown = stages.row(heroId, isNext ? heroStage + 1 : heroStage);
  const int number = isNext ? GetNewestSkillNumber(*shown) : icon;
  const CommanderSkill skill = GetCommanderSkill(*shown, number);
  if (skill.id == 0) return;  // its icon is hidden, but the button may lie beside it
  // The first stage that brings it has this quality.
  const auto& all = stages.rowsInt("id", heroId);
  // The search takes the first match in the order in which the table returns the rows. If no stage
  // unlocks the skill, the quality falls back to 0.
  const auto first =
      std::ranges::find_if(all, [&](const auto& stage) { return GetCommanderSkill(*stage, number).isUnlocked; });
  const std::int64_t quality = first == all.end() ? 0 : (*first)->intValue("quality");
  const Ref<Node> tip =
      skill.isUnlocked
          ? CreateSkillTip(skill.id, "", "")
          : CreateSkillTip(skill.id, "not_activated", tr("loc_commander_garrison_skills_unlock_tips", {quality}));
  UpdateSkillIcon(tip->At("skill_anim"), skill.id, skill.isUnlocked);
  // The tip hangs on the icon that was tapped, not on the skill number, which can differ from it
  // in the stage view.
  OpenTipAt(tip, FaceAt(root, "skill", icon));
}

void WindowHeroGrowth::ShowFriendshipTip() {
  const std::int64_t skill = commander->intValue("friendship_skill");
  if (skill == 0) return;
  // The same test as in ShowFriendship, so the tip and the block agree on whether the skill is
  // active.
  const bool isActive = IsFriendSkillActivated(heroId);
  const Ref<Node> tip = isActive ? CreateSkillTip(skill, "activated", tr("loc_commander_friendship_enabled"))
                                 : CreateSkillTip(skill, "not_activated", tr("loc_commander_friendship_disabled"));
  UpdateSkillIcon(tip->At("skill_anim"), skill, isActive);
  OpenTipAt(tip, GetButtonFace(ButtonAt(root, "jiban")));
}

void WindowHeroGrowth::ShowTypeTip() {
  const Ref<Node> tip = Node::createNodeFromFile("popup_goFight_specifics_commander.ani");
  tip->At("desc_label")->setString(tr("loc_commander_type_" + commander->strValue("type")));
  OpenTipAt(tip, GetButtonFace(ButtonAt(root, "leixing")), {-10, 0});
}

// Ties the class to window number 400. Other code needs only CommanderGrowthParam, as the class
// itself stays inside this file.
const RegisterWindow<WindowHeroGrowth> kHeroGrowth(CommanderGrowthParam::kWindow);

}  // namespace
