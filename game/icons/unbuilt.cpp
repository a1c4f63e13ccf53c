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

// ---- player_head.h ----

[[gnu::weak]] void UpdatePlayerHead(const Ref<Node>&, const PlayerHead&, const std::string&) {
  NotBuilt("UpdatePlayerHead");
}

// ---- hero_icon.h ----

[[gnu::weak]] void UpdateHeroStars(const Ref<Node>&, int, int, bool) { NotBuilt("UpdateHeroStars"); }
[[gnu::weak]] void UpdateHeroStarAnim(const Ref<Node>&, int, int, int, bool) { NotBuilt("UpdateHeroStarAnim"); }
[[gnu::weak]] void UpdateSkillIcon(const Ref<Node>&, std::int64_t, bool, std::optional<int>, bool, bool) {
  NotBuilt("UpdateSkillIcon");
}
[[gnu::weak]] void UpdateSkillIcon(const Ref<Node>&, const HeroSkillEntry&) { NotBuilt("UpdateSkillIcon"); }
[[gnu::weak]] void UpdateSkillIcons(const Ref<Node>&, const std::vector<HeroSkillEntry>&) {
  NotBuilt("UpdateSkillIcons");
}
[[gnu::weak]] void UpdateStarSkillIcon(const Ref<Node>&, const StarSkillPreview&) { NotBuilt("UpdateStarSkillIcon"); }
[[gnu::weak]] void UpdateHeroModelIcon(const Ref<Node>&, const Ref<HeroRecord>&, const std::string&) {
  NotBuilt("UpdateHeroModelIcon");
}
[[gnu::weak]] void UpdateHeroHpBar(const Ref<Node>&, std::int64_t, const Ref<HeroRecord>&, const std::string&) {
  NotBuilt("UpdateHeroHpBar");
}

// ---- skill_desc.h, skill_tips.h ----

[[gnu::weak]] SkillDescParam GetHeroSkillDescParam(const Ref<ConfigRow>&, const Ref<HeroRecord>&, int) {
  NotBuilt("GetHeroSkillDescParam");
  return {};
}
[[gnu::weak]] std::string GetHeroSkillDescText(const std::string&, const Ref<ConfigRow>&, const Ref<HeroRecord>&, int) {
  NotBuilt("GetHeroSkillDescText");
  return {};
}
[[gnu::weak]] void ShowHeroSkillTips(const HeroSkillTipParam&) { NotBuilt("ShowHeroSkillTips"); }
[[gnu::weak]] HeroSkillTipParam GetHeroSkillTipParam(const HeroSkillEntry&) {
  NotBuilt("GetHeroSkillTipParam");
  return {};
}
[[gnu::weak]] void ShowHeroSkillReleaseTips(const HeroSkillReleaseTipParam&) { NotBuilt("ShowHeroSkillReleaseTips"); }
[[gnu::weak]] void ShowHeroSkillReleaseTips2(const HeroSkillWeaponTipParam&) { NotBuilt("ShowHeroSkillReleaseTips2"); }

// ---- hero_tips.h ----

[[gnu::weak]] void ShowHeroTips(const Ref<Node>&, std::int64_t, const Ref<HeroRecord>&, std::optional<int>,
                                const HeroTipParam&) {
  NotBuilt("ShowHeroTips");
}
[[gnu::weak]] HeroTipState GetFullHeroTipState(const Ref<ConfigRow>&) {
  NotBuilt("GetFullHeroTipState");
  return {};
}
[[gnu::weak]] void UpdateHeroTipBody(const Ref<Node>&, const HeroTipState&) { NotBuilt("UpdateHeroTipBody"); }
[[gnu::weak]] void ShowHeroTipSkill(const Ref<Node>&, const HeroTipState&, int) { NotBuilt("ShowHeroTipSkill"); }

// ---- hero_attr_tips.h, attribute_sheet.h, benefits_tip.h ----

[[gnu::weak]] void ShowHeroAttrDetailTips(const HeroAttrTipParam&) { NotBuilt("ShowHeroAttrDetailTips"); }
[[gnu::weak]] void ShowHeroAttrTips(const HeroAttrTipParam&) { NotBuilt("ShowHeroAttrTips"); }
[[gnu::weak]] std::vector<AttrTipRow> PrepareHeroAttrTips(const Ref<ConfigRow>&, const HeroStat&) {
  NotBuilt("PrepareHeroAttrTips");
  return {};
}
[[gnu::weak]] void ShowInfoItems(const Ref<Node>&, const AttributeSheetInfo&, int, int) { NotBuilt("ShowInfoItems"); }
[[gnu::weak]] void ShowInfoItems2(const Ref<Node>&, const AttributeSheetInfo&, int, int) { NotBuilt("ShowInfoItems2"); }
[[gnu::weak]] void ShowInfoItems3(const Ref<Node>&, const AttributeSheetInfo&, int, int, std::int64_t) {
  NotBuilt("ShowInfoItems3");
}
