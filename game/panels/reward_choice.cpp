/*
 * Draws one option of a reward choice, a hero or an item, in a cell that has a node for each kind,
 * and opens the tip that fits. IsHero() selects the branch in both functions, and for items
 * GetReward supplies the same id and count to icon and tip.
 */
#include "game/panels/reward_choice.h"

#include "game/activity/reward_choice.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "host/ui/node.h"

namespace {

RewardEntry GetReward(const RewardChoiceEntry& entry) {
  return {.rewardId = entry.rewardId, .rewardCount = entry.rewardCount};
}

}  // namespace

void ShowRewardChoice(const Ref<Node>& cell, const RewardChoiceEntry& entry, bool isChosen,
                      const std::string& heroSkin) {
  const Ref<Node> hero = cell->At("item_hero"), prop = cell->At("item_prop");
  cell->setSkin(entry.IsHero() ? "hero" : "prop");
  cell->At("name_label")->setVisible(false);
  // Both nodes are set on each call, because a reused cell may last have shown the other kind.
  hero->setVisible(entry.IsHero());
  prop->setVisible(!entry.IsHero());
  if (entry.IsHero()) {
    ShowHeroHeadIcon(hero, {.heroModelId = entry.heroModelId,
                            .star = entry.star,
                            .level = entry.level,
                            .skinName = isChosen ? "reward_complete" : heroSkin});
  } else {
    UpdateRewardIcon(prop, GetReward(entry));
    // GetReward sets no skin, so the item's look is chosen here; heroSkin applies to heroes that
    // aren't chosen.
    prop->setSkin(isChosen ? "reward_complete" : "package");
  }
}

void ShowRewardChoiceTip(const Ref<Node>& anchor, const RewardChoiceEntry& entry) {
  if (entry.IsHero()) {
    ShowHeroTips(anchor, entry.heroModelId);
  } else {
    ShowRewardItemView(anchor, GetReward(entry));
  }
}
