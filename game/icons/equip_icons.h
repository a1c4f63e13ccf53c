// How a piece of hero equipment is drawn: the player's own, another player's, or a design that isn't owned.
//
// The painters fill a node that the caller has made from a layout. A design that ct_hero_equipment doesn't know leaves
// it as it is.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "host/ref.h"

class ConfigRow;
class Node;
struct HeroEquipRecord;

struct EquipIconParam {
  std::int64_t equipModelId = 0;  // its row of ct_hero_equipment; nothing is drawn without one
  std::string animName = "Push", skinName = "ordinary";
  int quality = 0;          // 0: a design that isn't owned
  std::string qualityIcon;  // the frame for quality 0
  std::optional<int> level;
  int equipType = 0;        // 0: no type corner
  std::int64_t heroId = 0;  // the wearer; 0: nobody
  bool isForge = false, isCanMake = false;
};
EquipIconParam DescribeEquip(const HeroEquipRecord& equip);  // with its level, but without type and wearer

void ShowEquipIcon(const Ref<Node>& node, const EquipIconParam& param);
// The picture alone, as it stands inside the others ("equip_anim").
void ShowEquipIcon2(const Ref<Node>& node, const EquipIconParam& param);
// The icon with level, type and wearer, but without a quality frame.
void ShowEquipIcon3(const Ref<Node>& node, const EquipIconParam& param);

// One of a piece's additions, a row of ct_hero_equipment_addition: its picture, and its name in the colour of its
// level. What follows the name takes the same colour.
void ShowEquipAddition(const Ref<Node>& node, const ConfigRow& addition, const std::string& behindName = "");
// All three additions of a piece, in the rows of the buttons "add" or, where none is tapped, "addition_anim1" to
// "addition_anim3"; without any, the first row says so. Rows that have room for it explain theirs. With `known`, what
// isn't among those is marked as new.
void ShowEquipAdditions(const Ref<Node>& panel, const HeroEquipRecord& equip,
                        const std::optional<std::vector<std::int64_t>>& known = {}, int rows = 3);
std::string GetEquipAdditionDesc(const ConfigRow& addition);
// The head of the hero who wears a piece, in a corner that is hidden when it isn't worn.
void ShowEquipWearer(const Ref<Node>& corner, std::int64_t heroId);

// ---- What panels write about a piece, as rich text ----

std::string GetEquipForgeText(const HeroEquipRecord& equip);  // whether it is awakened
std::string GetEquipScoreText(const HeroEquipRecord& equip);  // with the picture of its quality
// An attribute in percent, in the colour of its gear; then a remark, and the picture of the gear's quality.
std::string GetEquipAttrText(const Ref<ConfigRow>& gearCfg, double percent, const std::string& remark);
std::string GetEquipAttrRangeText(double lowest, double highest);  // such a remark: "(+2.000%~+3.000%)"
inline constexpr char kBetterMark[] = "{T=rich/arrow_upper_green2_11.png}";
std::string GetEquipCompareMark(double shown, double other);  // an arrow up or down; nothing for equal values

// The two attributes below their heading, a translation key.
void ShowEquipAttributes(const Ref<Node>& panel, const std::string& headingKey, const std::string& hp,
                         const std::string& atk);
