/*
 * Weak fallback for ShowEquipTips; a strong definition elsewhere replaces it when linking.
 */
#include "game/common/unbuilt.h"

#include "game/tips/equip_tips.h"

[[gnu::weak]] void ShowEquipTips(const EquipTipParam&) { NotBuilt("ShowEquipTips"); }
