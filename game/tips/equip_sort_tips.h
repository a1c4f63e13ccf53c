// The filter over lists of hero equipment: 1 all types, 2 to 4 the types 1 to 3.
#pragma once

#include <functional>
#include <string>

#include "host/ref.h"

class ConfigRow;
class Node;

std::string GetEquipSortName(int sortIdx);
bool PassesEquipSort(const ConfigRow& equipCfg, int sortIdx);  // a row of ct_hero_equipment

// The menu opens where the node stands, and closes with the choice.
void ShowEquipSortTips(const Ref<Node>& place, std::function<void(int sortIdx)> choose);
