#include "game/common/unbuilt.h"

#include "game/icons/equip_icons.h"
#include "game/icons/hero_icons.h"

[[gnu::weak]] void ShowHeroHeadIcon(const Ref<Node>&, const HeroIconParam&) { NotBuilt("ShowHeroHeadIcon"); }
[[gnu::weak]] void ShowEquipIcon3(const Ref<Node>&, const EquipIconParam&) { NotBuilt("ShowEquipIcon3"); }
