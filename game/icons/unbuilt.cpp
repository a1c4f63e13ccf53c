#include "game/common/unbuilt.h"

#include "game/icons/attribute_sheet.h"
#include "game/icons/benefits_tip.h"
#include "game/icons/cost_text.h"
#include "game/icons/game_tips.h"
#include "game/icons/hero_attr_tips.h"
#include "game/icons/hero_icon.h"
#include "game/icons/hero_tips.h"
#include "game/icons/item_icon.h"
#include "game/icons/item_tips.h"
#include "game/icons/player_head.h"
#include "game/icons/quality.h"
#include "game/icons/resource_check.h"
#include "game/icons/resource_tips.h"
#include "game/icons/reward_box.h"
#include "game/icons/simple_tips.h"
#include "game/icons/skill_desc.h"
#include "game/icons/skill_tips.h"
#include "game/icons/tip_placement.h"

// ---- hero_attr_tips.h, attribute_sheet.h, benefits_tip.h ----

[[gnu::weak]] void ShowInfoItems(const Ref<Node>&, const AttributeSheetInfo&, int, int) { NotBuilt("ShowInfoItems"); }
[[gnu::weak]] void ShowInfoItems2(const Ref<Node>&, const AttributeSheetInfo&, int, int) { NotBuilt("ShowInfoItems2"); }
[[gnu::weak]] void ShowInfoItems3(const Ref<Node>&, const AttributeSheetInfo&, int, int, std::int64_t) {
  NotBuilt("ShowInfoItems3");
}
