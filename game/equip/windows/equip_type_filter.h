// The filter of the equipment windows: 1 shows everything, 2 to 4 the equipment of type 1 to 3.
#pragma once

#include <functional>
#include <string>

#include "host/ref.h"

class ConfigRow;
class Node;

bool PassesEquipTypeFilter(const ConfigRow& equipCfg, int filter);
std::string GetEquipTypeFilterName(int filter);
// Offers them at a node of the window, and closes when one is chosen.
void ShowEquipTypeFilter(const Ref<Node>& align, std::function<void(int filter)> choose);
