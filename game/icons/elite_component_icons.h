// How the components of the elite armies are drawn: as a slot, and as an item.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"

class ConfigRow;
class Node;
struct ComponentAttr;

struct ComponentIconParam {
  Ref<ConfigRow> componentCfg;  // of ct_elite_component; nothing is drawn without one
  std::string skinName = "ordinary";
  bool isSelected = false;
  int level = 0;              // 0: the empty slot
  std::optional<int> expPro;  // the research, in percent
};
void ShowEliteComponentIcon(const Ref<Node>& node, const ComponentIconParam& param);

struct ComponentItemIconParam {
  std::int64_t itemId = 0;
  std::string skinName = "res";
};
void ShowEliteComponentItemIcon(const Ref<Node>& node, const ComponentItemIconParam& param);

// An attribute by its name and its value in percent.
void ShowComponentAttr(const Ref<Node>& name, const Ref<Node>& number, const ComponentAttr& attr);
