// How a piece of hero equipment is drawn.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"

class Node;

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

// The icon with level, type and wearer, but without a quality frame.
void ShowEquipIcon3(const Ref<Node>& node, const EquipIconParam& param);
