// What window 400 shows of the selected commander.
#include <algorithm>

#include "game/commanders/garrison.h"
#include "game/commanders/windows/growth/growth_window.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/common/utils.h"
#include "game/icons/hero_parts.h"
#include "game/panels/commander_parts.h"
#include "game/panels/hero_figure.h"
#include "game/player/config_models.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"

namespace {

constexpr const char* kAnimations[] = {"details", "upgrade", "advance"};  // by mode

// A tip whose lower right corner lies at the origin of a node.
void OpenTipAt(const Ref<Node>& tip, const Ref<Node>& node, const Point& offset = {}) {
  OpenTip(tip, {.parent = node,
                .offsetPos = offset,
                .background = tip->At("tips_bg"),
                .edges = {{TipEdge::Left}, {TipEdge::Top}}});
}

// The commander and all his friends are garrisoned.
bool IsFriendSkillActivated(std::int64_t heroId) { return IsGarrisonByHeroId(heroId) && IsFriendShipActive(heroId); }

}  // namespace

void WindowHeroGrowth::OnSwitchHero() {
  heroId = list_.GetSelected();
  commander = TD.getTable("ct_new_commander").row(heroId);
  // With commander empty, OnButton ignores everything but going back and the sort menu, so nothing
  // works on a commander without a row.
  if (!commander) return;
  const int topLevel = commander->int32Value("level");
  const int topStage = commander->int32Value("stage");
  userHero = GetHeroData(heroId);
  // Somebody not owned is shown as he would be at his top level and top stage. Because of that,
  // the buttons for rising stay hidden for him.
  heroLevel = userHero ? userHero->level : topLevel;
  heroStage = userHero ? userHero->stage : topStage;
  // Reaching the top ends the mode: with a top level of 60, the step from 59 to 60 leads back to
  // the details. It also protects the dereference of userHero below, since a commander who isn't
  // owned counts as being at the top and never stays in kLevelUp.
  if ((mode == kLevelUp && heroLevel >= topLevel) || (mode == kStageUp && heroStage >= topStage)) mode = kDetails;

  root->At("right_anim")->playAnimation(kAnimations[mode]);
  ShowHeader();
  if (mode == kDetails) ShowDetails();
  if (mode == kLevelUp) levels_.ShowLevelUp(*userHero);
  if (mode == kStageUp) stages_.ShowStageUp(heroId, heroStage);
}

void WindowHeroGrowth::ShowHeader() {
  constexpr const char* kPlates[] = {"green", "blue", "pink", "orange"};
  // One name serves twice, as the animation of nation_eff and as the skin of nation_anim.
  const std::string nation = GetNationName(commander->int32Value("nation"));
  ShowHeroBackground(root->At("bg"), *commander);
  root->At("nation_eff")->playAnimation(nation);
  const Ref<Node> plate = root->At("name_anim");
  plate->playAnimation("commander_info");
  const std::int64_t quality = commander->intValue("quality");
  // Qualities 1 to 4 pick plates 0 to 3. Any other quality leaves the skin as it is, instead of
  // reading outside the array.
  if (quality >= 1 && quality <= std::ssize(kPlates)) plate->setSkin(kPlates[quality - 1]);
  plate->At("star_anim")->setSkin("stars" + commander->strValue("star"));
  // The stage is added for owned commanders only, because heroStage of the others is the top stage
  // and not one they have reached.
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
  // These are the values of the present level alone, without a look at the next one.
  for (const int index : {1, 2}) {
    UpdateHeroAttribute(panel->At("attribute_anim" + ToText(index)), heroId, heroLevel, false, index);
  }
  for (const auto& levelUp : FindButtons(root, "shengji")) {  // one for both modes, or one for each
    // False at the top level, and so for everybody whom the player doesn't own.
    ShowButton(levelUp, heroLevel < commander->intValue("level"));
    SetButtonText(levelUp, tr("loc_commander_level_up"));
  }
  const Ref<Node> stageUp = ButtonAt(root, "shengjie");
  ShowButton(stageUp, heroStage < commander->intValue("stage"));
  SetButtonText(stageUp, tr("loc_commander_stage_up"));
  ShowFriendship();
  root->At("portrait_anim")->setSkin("light");
  panel->At("lv_label")->setString(tr("loc_commander_level", {heroLevel}));
  // Owned commanders get the garrison button, the others the shards and the recruiting button.
  // ShowRecruit also stores the price that Recruit needs, so it has to run whenever such a
  // commander is shown.
  if (userHero) {
    const Ref<Node> garrison = ButtonAt(root, "zhushou");
    SetButtonText(garrison, tr("loc_commander_garrison"));
    GetButtonMark(garrison)->setVisible(IsShowCommonderGarrisonRedPoint(heroId));
  } else {
    stages_.ShowRecruit(heroId);
  }
  // For somebody not owned this is the top stage, so his skills appear as they are at the end of
  // his growth.
  const auto stage = TD.getTable("ct_commander_stage").row(heroId, heroStage);
  for (int number = 1; number <= kCommanderSkills; ++number) {
    // A missing row gives empty skills instead of ending the loop, so that no icon of the
    // commander shown before remains.
    const CommanderSkill skill = stage ? GetCommanderSkill(*stage, number) : CommanderSkill();
    UpdateSkillIcon(FaceAt(root, "skill", number), skill.id, skill.isUnlocked);
  }
}

void WindowHeroGrowth::ShowFriendship() {
  const Ref<Node> block = root->At("right_anim/friendship_anim");
  const std::int64_t skill = commander->intValue("friendship_skill");
  // Set in both directions, because the block may still be hidden or shown from the commander
  // selected before.
  block->setVisible(skill != 0);
  if (skill == 0) return;
  // ShowFriendshipTip asks the same function, which keeps the panel and the tip in agreement.
  const bool isActive = IsFriendSkillActivated(heroId);
  block->At("name_label")->setString(Local::GetCommanderSkillName(skill));
  block->At("desc_label")->setString(Local::GetCommanderSkillDesc(skill));
  UpdateSkillIcon(GetButtonFace(ButtonAt(root, "jiban")), skill, isActive);
  block->At("activation_anim")->setSkin(isActive ? "activated" : "not_activated");
  block->At("activation_anim/activation_label")
      ->setString(tr(isActive ? "loc_commander_friendship_enabled" : "loc_commander_friendship_disabled"));
}

// ---- Tips ----

void WindowHeroGrowth::ShowSkillTip(int number) {
  // The number comes from the button that was clicked, so it is checked before it chooses a skill.
  if (number < 1 || number > kCommanderSkills) return;
  const ConfigTable& stages = TD.getTable("ct_commander_stage");
  const CommanderSkill skill = GetCommanderSkill(*stages.row(heroId, heroStage), number);
  if (skill.id == 0) return;  // its icon is hidden, but the button may lie beside it
  // The first stage that brings it has this quality.
  const auto& all = stages.rowsInt("id", heroId);
  // This takes the first match in the order of rowsInt, so the answer is right as long as the rows
  // come by rising stage. If the skill is locked at stages 0 to 2 and unlocked at 3, the quality
  // of the row for stage 3 goes into the tip.
  const auto first =
      std::ranges::find_if(all, [&](const auto& stage) { return GetCommanderSkill(*stage, number).isUnlocked; });
  // Zero when no stage unlocks the skill. The value is used just in the tip of a locked skill.
  const std::int64_t quality = first == all.end() ? 0 : (*first)->intValue("quality");
  const Ref<Node> tip =
      skill.isUnlocked
          ? CreateSkillTip(skill.id, "", "")
          : CreateSkillTip(skill.id, "not_activated", tr("loc_commander_garrison_skills_unlock_tips", {quality}));
  UpdateSkillIcon(tip->At("skill_anim"), skill.id, skill.isUnlocked);
  OpenTipAt(tip, FaceAt(root, "skill", number));
}

void WindowHeroGrowth::ShowFriendshipTip() {
  const std::int64_t skill = commander->intValue("friendship_skill");
  // Zero means that he has no friendship skill; the block is hidden then, and there is nothing to
  // explain.
  if (skill == 0) return;
  const bool isActive = IsFriendSkillActivated(heroId);
  const Ref<Node> tip = isActive ? CreateSkillTip(skill, "activated", tr("loc_commander_friendship_enabled"))
                                 : CreateSkillTip(skill, "not_activated", tr("loc_commander_friendship_disabled"));
  UpdateSkillIcon(tip->At("skill_anim"), skill, isActive);
  OpenTipAt(tip, GetButtonFace(ButtonAt(root, "jiban")));
}

void WindowHeroGrowth::ShowTypeTip() {
  const Ref<Node> tip = Node::createNodeFromFile("popup_goFight_specifics_commander.ani");
  // The type is the end of the text's key, so each type in the table needs a text of its own.
  tip->At("desc_label")->setString(tr("loc_commander_type_" + commander->strValue("type")));
  OpenTipAt(tip, GetButtonFace(ButtonAt(root, "leixing")), {-10, 0});
}
