// What the windows of the garrison draw of a commander: his attributes and his skills.
#pragma once

#include <cstdint>
#include <string>

#include "host/ref.h"

class ConfigRow;
class Node;

inline constexpr int kCommanderSkills = 4;

// A skill by its number, from 1, as a row of ct_commander_stage has it.
struct CommanderSkill {
  std::int64_t id = 0;  // 0: none
  bool isUnlocked = false;
};
CommanderSkill GetCommanderSkill(const ConfigRow& stage, int number);
// The skill that a stage brings: the last one that it unlocks, else the first.
int GetNewestSkillNumber(const ConfigRow& stage);
std::int64_t GetNewestSkill(const ConfigRow& stage);

// Shows the picture of attribute 1 or 2 of a row of ct_commander_level. Returns its kind; 0, with the line hidden, when
// the level has no such attribute.
std::int64_t ShowAttribute(const Ref<Node>& line, const Ref<ConfigRow>& level, int index);
// The same with its name and value.
void UpdateHeroAttribute(const Ref<Node>& line, const Ref<ConfigRow>& level, int index, const std::string& skin);

// On a button or an icon without one, which is hidden without a skill.
void ShowCommanderSkillIcon(const Ref<Node>& button, const CommanderSkill& skill);
// The icons of the buttons "skill" 1 to 4 in a node.
void ShowCommanderSkills(const Ref<Node>& parent, const Ref<ConfigRow>& stage);

// A tip with the skill's name and description; its icon is still to be drawn. Without a skin the badge is hidden.
Ref<Node> CreateSkillTip(std::int64_t skillId, const std::string& badgeSkin, const std::string& badgeText);
// Opens the tip beside the tapped button of a card. A friendship's tip also says that it is active.
void ShowSkillTips(const Ref<Node>& button, const CommanderSkill& skill, bool isFriendship);
