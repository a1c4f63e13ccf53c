#include "game/building/data_attribute_buff.h"

#include <algorithm>

AttributeBuffData gAttributeBuff;

void ClearAttributeData() { gAttributeBuff = {}; }

int GetTechEquipLevelByPos(int pos) {
  const auto found = gAttributeBuff.techEquipList.find(pos);
  return found == gAttributeBuff.techEquipList.end() ? 1 : std::max(found->second, 1);
}
