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

// ---- quality.h ----

[[gnu::weak]] std::uint32_t GetItemQualityColorValue(int) {
  NotBuilt("GetItemQualityColorValue");
  return 0xffffffff;
}
[[gnu::weak]] std::uint32_t GetNewItemQualityColorValue(int) {
  NotBuilt("GetNewItemQualityColorValue");
  return 0xffffffff;
}
[[gnu::weak]] std::string GetItemQualityColorValue2(int) {
  NotBuilt("GetItemQualityColorValue2");
  return {};
}
[[gnu::weak]] std::string GetItemQualityBgSkinName(int) {
  NotBuilt("GetItemQualityBgSkinName");
  return {};
}

// ---- cost_text.h ----

[[gnu::weak]] std::string GetResourcesIconPath(std::int64_t) {
  NotBuilt("GetResourcesIconPath");
  return {};
}
[[gnu::weak]] std::string GetResourcesIconPathByIdx(std::int64_t) {
  NotBuilt("GetResourcesIconPathByIdx");
  return {};
}
[[gnu::weak]] std::string GetResourcesSkinName(int) {
  NotBuilt("GetResourcesSkinName");
  return {};
}
[[gnu::weak]] std::string GetResShowTxt2(std::int64_t, double) {
  NotBuilt("GetResShowTxt2");
  return {};
}
[[gnu::weak]] std::string GetResShowTxt3(std::int64_t, double) {
  NotBuilt("GetResShowTxt3");
  return {};
}
[[gnu::weak]] std::string GetResShowTxtColor(std::int64_t, double) {
  NotBuilt("GetResShowTxtColor");
  return {};
}
[[gnu::weak]] std::string GetResShowTxt(const std::string&) {
  NotBuilt("GetResShowTxt");
  return {};
}
[[gnu::weak]] std::optional<ItemResShowText> GetItemResShowTxt(const std::string&) {
  NotBuilt("GetItemResShowTxt");
  return {};
}

// ---- item_icon.h ----

[[gnu::weak]] std::string UpdateRewardIcon(const Ref<Node>&, const RewardEntry&) {
  NotBuilt("UpdateRewardIcon");
  return {};
}
[[gnu::weak]] void UpdateItemIcon(const Ref<Node>&, const ItemIconData&, bool, const std::string&, bool) {
  NotBuilt("UpdateItemIcon");
}
[[gnu::weak]] std::string UpdateResourcesIcon(const Ref<Node>&, int, double, bool) {
  NotBuilt("UpdateResourcesIcon");
  return {};
}
[[gnu::weak]] std::string UpdateExpIcon(const Ref<Node>&, std::int64_t) {
  NotBuilt("UpdateExpIcon");
  return {};
}
[[gnu::weak]] std::string UpdateBattlePassExpIcon(const Ref<Node>&, std::int64_t, const std::string&) {
  NotBuilt("UpdateBattlePassExpIcon");
  return {};
}
[[gnu::weak]] std::string GetResourcesIcon(int) {
  NotBuilt("GetResourcesIcon");
  return {};
}
[[gnu::weak]] int ChangeServerResEnumToPropId(int) {
  NotBuilt("ChangeServerResEnumToPropId");
  return 1;
}
[[gnu::weak]] void UpdateEliteArmyEquipIcon(const Ref<Node>&, std::int64_t, int, bool, const std::string&) {
  NotBuilt("UpdateEliteArmyEquipIcon");
}
[[gnu::weak]] void UpdateEquipChipIcon(const Ref<Node>&, const Ref<ConfigRow>&, int, bool, const std::string&) {
  NotBuilt("UpdateEquipChipIcon");
}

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

// ---- tip_placement.h ----

[[gnu::weak]] int OpenTip(const Ref<Node>&, const TipPlacement&) {
  NotBuilt("OpenTip");
  return 0;
}
[[gnu::weak]] Point HoldTipOnScreen(const Point& position, const Size&, const Point&, const std::vector<TipEdgeRule>&) {
  NotBuilt("HoldTipOnScreen");
  return position;
}
[[gnu::weak]] int GetTipWindowId(int) {
  NotBuilt("GetTipWindowId");
  return 202;
}

// ---- simple_tips.h ----

[[gnu::weak]] void ShowDescTips(const DescTipParam&) { NotBuilt("ShowDescTips"); }
[[gnu::weak]] void ShowArmyTips(const ArmyTipParam&) { NotBuilt("ShowArmyTips"); }
[[gnu::weak]] void ShowBattleLeaveMessageTips(const LeaveMessageTipParam&) { NotBuilt("ShowBattleLeaveMessageTips"); }
[[gnu::weak]] void ShowPlayerBubble(const PlayerBubbleParam&) { NotBuilt("ShowPlayerBubble"); }
[[gnu::weak]] void ShowExpTips(const Ref<Node>&, std::int64_t) { NotBuilt("ShowExpTips"); }
[[gnu::weak]] void ShowBattlePassExpTips(const Ref<Node>&, std::int64_t, const std::string&, const std::string&,
                                         const std::string&) {
  NotBuilt("ShowBattlePassExpTips");
}

// ---- resource_tips.h, game_tips.h ----

[[gnu::weak]] void ShowResourceTips(const Ref<Node>&, int, double) { NotBuilt("ShowResourceTips"); }
[[gnu::weak]] void ShowWeaponTips(const Ref<Node>&, std::int64_t, bool) { NotBuilt("ShowWeaponTips"); }
[[gnu::weak]] void showGameTips(const GameTipParam&) { NotBuilt("showGameTips"); }
[[gnu::weak]] void ShowTransferServerAgree(const TransferAgreeParam&) { NotBuilt("ShowTransferServerAgree"); }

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

// ---- reward_box.h, item_tips.h ----

[[gnu::weak]] bool FilterRewardBox(const Ref<ConfigRow>&) {
  NotBuilt("FilterRewardBox");
  return true;
}
[[gnu::weak]] bool FilterRewardBox2(int, const std::string&) {
  NotBuilt("FilterRewardBox2");
  return true;
}
[[gnu::weak]] std::vector<RewardBoxEntry> GetRewardBoxCfg(int, std::int64_t) {
  NotBuilt("GetRewardBoxCfg");
  return {};
}
[[gnu::weak]] std::vector<DropBagEntry> GetRewardBoxCfg2(std::int64_t) {
  NotBuilt("GetRewardBoxCfg2");
  return {};
}
[[gnu::weak]] void ShowItemTips(const Ref<Node>&, std::int64_t, std::optional<std::int64_t>) {
  NotBuilt("ShowItemTips");
}
[[gnu::weak]] void ShowRewardItemView(const Ref<Node>&, const RewardEntry&) { NotBuilt("ShowRewardItemView"); }
[[gnu::weak]] void updateRewardTipsLsit(const Ref<Node>&, const std::vector<RewardBoxEntry>&) {
  NotBuilt("updateRewardTipsLsit");
}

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
[[gnu::weak]] void ShowBenefitsTips(const BenefitsTipParam&) { NotBuilt("ShowBenefitsTips"); }
