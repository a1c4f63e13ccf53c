/*
 * Reads a commander's skills and attributes from configuration rows and draws them. A stage row
 * supplies the skills and a level row the attributes, each through columns whose names are built
 * from a number. A missing entry reads as ID or kind 0, and the drawing functions then hide its
 * part, so callers can pass a slot without checking it first. The skill's tip reuses the icon
 * drawing of the windows.
 */
#include "game/panels/commander_parts.h"

#include <cmath>

#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/logger.h"
#include "game/common/texture_pool.h"
#include "game/tips/tip_placement.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// A whole value keeps its decimal: 5.0.
std::string FormatReal(double value) { return ToText(value) + (value == std::floor(value) ? ".0" : ""); }

}  // namespace

// Number 2 reads "skill2_id" and "skill2_unlock"; only the value 1 counts as unlocked.
CommanderSkill GetCommanderSkill(const ConfigRow& stage, int number) {
  const std::string column = "skill" + ToText(number);
  return {stage.intValue(column + "_id"), stage.intValue(column + "_unlock") == 1};
}

// Searches from the highest number down, so with 1 and 3 unlocked it returns 3, although 2 is
// locked. Number 1 is never tested: it is the answer when nothing is unlocked.
int GetNewestSkillNumber(const ConfigRow& stage) {
  int number = kCommanderSkills;
  while (number > 1 && !GetCommanderSkill(stage, number).isUnlocked) --number;
  return number;
}

std::int64_t GetNewestSkill(const ConfigRow& stage) { return GetCommanderSkill(stage, GetNewestSkillNumber(stage)).id; }

std::int64_t ShowAttribute(const Ref<Node>& line, const Ref<ConfigRow>& level, int index) {
  // A missing level counts as one without this attribute. Index 1 reads "ability1_type".
  const std::int64_t kind = level ? level->intValue("ability" + ToText(index) + "_type") : 0;
  line->setVisible(kind != 0);
  if (kind == 0) return 0;
  const auto attribute = TD.getTable("ct_commander_attribute").row(kind);
  if (!attribute) logger.error("no commander attribute %lld", static_cast<long long>(kind));
  line->At("icon")->changeTextureName(attribute->strValue("skin"));
  return kind;
}

// A value of 5 is shown as the attribute's name followed by " +5.0%".
void UpdateHeroAttribute(const Ref<Node>& line, const Ref<ConfigRow>& level, int index, const std::string& skin) {
  const std::int64_t kind = ShowAttribute(line, level, index);
  // Past this check the level can't be null, because ShowAttribute returns 0 for a missing one.
  if (kind == 0) return;
  line->setSkin(skin);
  line->At("label")->setString(Local::GetCommanderAttributeName(kind) + " +" +
                               FormatReal(level->doubleValue("ability" + ToText(index) + "_number")) + "%");
}

void ShowCommanderSkillIcon(const Ref<Node>& button, const CommanderSkill& skill) {
  const Ref<Node> icon = GetButtonFace(button);
  // The mark gets its text but starts hidden; a caller that wants it must show it after this call.
  icon->At("new")->setVisible(false);
  icon->At("new/new_label")->setString(tr("loc_base_upgrade_new"));
  // Set on each call, so a button that was hidden for an empty slot appears again once it has a
  // skill.
  ShowButton(button, skill.id != 0);
  if (skill.id == 0) return;
  icon->RestoreChildren({"skill_icon"});
  const auto row = TD.getTable("ct_commander_skill").row(skill.id);
  if (row) CommanderTexPool.ShowFrame(icon->At("skill_icon"), row->strValue("icon"));
  icon->setSkin(skill.isUnlocked ? "skill" : "skill_gray");
}

// Without a stage each slot gets an empty skill, which hides all four buttons.
void ShowCommanderSkills(const Ref<Node>& parent, const Ref<ConfigRow>& stage) {
  for (int number = 1; number <= kCommanderSkills; ++number) {
    ShowCommanderSkillIcon(
        ButtonAt(parent, "skill", number), stage ? GetCommanderSkill(*stage, number) : CommanderSkill());
  }
}

Ref<Node> CreateSkillTip(std::int64_t skillId, const std::string& badgeSkin, const std::string& badgeText) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_item_specifics_popup.ani");
  tip->playAnimation("skill");
  tip->At("name_label")->setString(Local::GetCommanderSkillName(skillId));
  tip->At("descLabel")->setString(Local::GetCommanderSkillDesc(skillId));
  const Ref<Node> badge = tip->At("activation_anim");
  // The skin and text are set even on a hidden badge, so its visibility depends on the skin's name
  // alone.
  badge->setVisible(!badgeSkin.empty());
  badge->setSkin(badgeSkin);
  badge->At("activation_label")->setString(badgeText);
  return tip;
}

// There are three cases: a friendship's unlocked skill has the active badge with text, any other
// unlocked skill has that badge without text, and a locked skill has the inactive badge with its
// text, whether or not it belongs to a friendship.
void ShowSkillTips(const Ref<Node>& button, const CommanderSkill& skill, bool isFriendship) {
  constexpr double kLeast = 245;  // from the left of the screen
  const Ref<Node> tip =
      skill.isUnlocked
          ? CreateSkillTip(skill.id, "activated", isFriendship ? tr("loc_commander_friendship_enabled") : "")
          : CreateSkillTip(skill.id, "not_activated", tr("loc_commander_friendship_disabled"));
  // CreateSkillTip leaves the icon undrawn; this draws it, gray for a locked skill.
  ShowCommanderSkillIcon(tip->At("skill_anim"), skill);
  OpenTip(tip, {.parent = button->getParent(),
                .offsetPos = {-22, 22},
                .background = tip->At("tips_bg"),
                .edges = {{TipEdge::PointLeft, TipWhen::Always, kLeast}}});
}
