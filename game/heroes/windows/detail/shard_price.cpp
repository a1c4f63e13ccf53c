/*
 * Shows what a step costs in shards and turns the button the player tapped into the items to be
 * paid. The panel and the payment both rest on IsUniversalOffered and GetShares, so a change to
 * either helper alters what is shown and what is charged together. The bag is read anew on each
 * call, so the answer may differ from what was drawn earlier. PayShardPrice deducts nothing; it
 * only gives the cost to its caller.
 */
#include "game/heroes/windows/detail/shard_price.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/texture_pool.h"
#include "game/common/warnings.h"
#include "game/guide/jump_func.h"
#include "game/items/award.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

constexpr char kEnough[] = "{C=#83f735}", kShort[] = "{C=#ff3d3d}", kPlain[] = "{C=#ffffff}";

// How a price is shared between the two kinds of shards.
struct Shares {
  std::int64_t own = 0, universal = 0;
};
// Own shards go first and universal ones fill the gap: for a need of 10, 3 own ones give {3, 7}
// and 12 give {10, 0}. The universal part may be more than the player holds, so callers have to
// compare it.
Shares GetShares(const ShardPrice& price) {
  const std::int64_t own = std::min(GetItemNum(price.own), price.need);
  return {own, price.need - own};
}

// Universal shards are offered only where own ones are missing.
bool IsUniversalOffered(const ShardPrice& price) {
  return price.universal > 0 && GetItemNum(price.own) < price.need && GetItemNum(price.universal) > 0;
}

}  // namespace

void ShowShards(const Ref<Node>& price, int number, std::int64_t item, const std::string& text) {
  const auto row = GetItemById(item);
  CommanderBGTexPool.ShowFrame(price->At("icon" + ToText(number)), row ? row->strValue("item_icon") : "");
  price->At("number_label" + ToText(number))->setString(text);
}

ShardPrice GetShardPrice(const Ref<ConfigRow>& heroConfig, std::int64_t need) {
  return {heroConfig->intValue("shard_exchange_1"), heroConfig->intValue("shard_universal"), need};
}

void ShowShardPrice(const Ref<Node>& panel, const ShardPrice& price, const std::string& buttonText) {
  const Ref<Node> node = GroupAt(panel, "consume");
  const std::int64_t own = GetItemNum(price.own), universal = GetItemNum(price.universal);
  const bool isUniversal = IsUniversalOffered(price), isMixed = isUniversal && own > 0;
  // With a need of 10, no own shards but some universal ones give "skin2", 3 own ones beside them
  // give "skin3", and 10 own ones give "skin1".
  node->setSkin(isMixed ? "skin3" : isUniversal ? "skin2" : "skin1");
  ShowShards(node, 1, price.own, GetNeedColor(price.own, price.need));
  for (const char* way : {"1", "2"}) SetButtonText(ButtonAt(panel, "consume", way), buttonText);
  if (!isUniversal) return;
  const std::int64_t need = GetShares(price).universal;
  const char* enough = isMixed ? kEnough : kPlain;
  ShowShards(node, 2, price.universal,
             (universal < need ? kShort : enough) + ToText(universal) + enough + "/" + ToText(need));
  // All own shards are used in the mix, so this part is always met, as in 3/3.
  if (isMixed) ShowShards(node, 3, price.own, kEnough + ToText(own) + "/" + ToText(own));
}

std::optional<HeroItems> PayShardPrice(const ShardPrice& price, int way) {
  enum Way { kOwn = 1, kToppedUp = 2 };
  // Way 2 is checked again here, since the bag may have changed after the panel was drawn. A
  // refusal at this point leads nowhere and warns of nothing.
  if (way != kOwn && (way != kToppedUp || !IsUniversalOffered(price))) return {};
  // Way 1 asks for the full need even when own shards are short, so that the loop below finds the
  // shortage.
  const auto [own, universal] = way == kOwn ? Shares{price.need, 0} : GetShares(price);
  // The first shortage ends the payment. With a need of 10, 3 own and 5 universal shards, way 2
  // asks for 3 and 7, and the 7 lead to the source of universal ones. The warning is only for when
  // no such view opens.
  for (const auto& [item, count] : {std::pair{price.own, own}, {price.universal, universal}}) {
    if (count <= GetItemNum(item)) continue;
    if (!OpenSourceJumpView(SourceCfgType::item, item)) {
      WarnKey("loc_superweapon_lack_material");
    }
    return {};
  }
  HeroItems cost;
  // A share of zero gets no entry, so the cost holds only what is really paid.
  if (own > 0) cost[price.own] = own;
  if (universal > 0) cost[price.universal] = universal;
  return cost;
}

std::string GetNeedColor(std::int64_t itemId, std::int64_t needNum) {
  const std::int64_t held = GetItemNum(itemId);
  const bool isEnough = held >= needNum;
  return (isEnough ? kEnough : kShort) + ToText(held) + (isEnough ? kEnough : kPlain) + "/" + ToText(needNum);
}

void TakeReturnedMaterial(const Ref<Award>& award) {
  if (!award || !award->HasGoods()) return;
  HandleRewardData(award);
  OpenWindow(RewardPopupParam{.rewardUiType = REWARD_UI_TYPES::reward_ui_nurturance_return, .rewardData = award});
}
