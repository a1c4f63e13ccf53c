/*
 * Weak fallback that reports through NotBuilt unless a strong definition is linked.
 */
#include "game/common/unbuilt.h"

#include "game/icons/equip_icons.h"

[[gnu::weak]] void ShowEquipIcon3(const Ref<Node>&, const EquipIconParam&) { NotBuilt("ShowEquipIcon3"); }
