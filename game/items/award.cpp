/*
 * Books what an award grants and turns awards into pop-ups and lists. HandleRewardData collects
 * items and hero fragments in one list, books them through ModifyItemNum, adds the resources, and
 * posts its events last, when the stores are up to date. ShowReward and convertRewardData read the
 * same award without booking it.
 */
#include "game/items/award.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/data_hero.h"
#include "game/items/windows/window_203_custom_reward.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "host/config_table.h"
#include "host/place.h"

namespace {

// What a hero is worth in fragments; an itemId of 0 when the model has none.
ItemRecord GetFragments(std::int64_t modelId) {
  ItemRecord fragments;
  if (const Ref<ConfigRow> hero = GetHeroCfgById(modelId)) fragments.itemId = hero->intValue("shard_exchange_1");
  // Without a hero row the count stays 0, and HandleRewardData skips such a record.
  if (const Ref<ConfigRow> item = GetItemById(fragments.itemId)) fragments.count = item->intValue("item_para2");
  return fragments;
}

}  // namespace

// Server type 4 (diamonds) becomes 11, not 5. Unlisted types fall back to 1, like gold.
int ChangeServerResEnumToPropId(int serverType) {
  switch (serverType) {
    case TRBResourceType::WOOD: return 2;
    case TRBResourceType::OIL: return 3;
    case TRBResourceType::STEEL: return 4;
    case TRBResourceType::CONTRIBUTE: return 6;
    case TRBResourceType::DIAMOND: return 11;
    case TRBResourceType::TOKEN: return 13;
    default: return 1;
  }
}

void HandleRewardData(Ref<Award> award, bool isHeroExchangeFragment) {
  if (!award) return;
  // A copy, because the fragments appended below must not show up in the award that a pop-up may
  // share.
  std::vector<ItemRecord> items = award->items;
  for (const auto& hero : award->heroes) {
    if (isHeroExchangeFragment && GetHeroDataByHeroId(hero->modelId)) {  // who grows by fragments has his model's ID
      items.push_back(GetFragments(hero->modelId));
    } else {
      UpdateOneHeroData(hero, true);
    }
  }
  for (const ItemRecord& item : items) {
    // A count of 0 for an item not held would make ModifyItemNum throw. Its event is held back in
    // favour of the single one below.
    if (item.count > 0) ModifyItemNum(item.itemId, item.count, false);
  }
  if (!award->heroes.empty()) RequestHeroData();
  for (const AwardResource& resource : award->resources) {
    if (const auto code = GetResourceCode(resource.type)) AddPlayerResource(*code, static_cast<double>(resource.count));
  }
  if (!items.empty()) PostEvent(EVENT_TYPE::e_event_type_items_updated);
  if (!award->heroes.empty()) PostEvent(EVENT_TYPE::e_event_type_hero_redpoint_upgrade);
}

void ShowReward(const Ref<Award>& award) {
  const RewardPopupParam popup{.rewardUiType = REWARD_UI_TYPES::reward_ui_custom, .rewardData = award};
  OpenOnTop(popup);
}

std::vector<RewardEntry> convertRewardData(const Ref<Award>& award) {
  std::vector<RewardEntry> entries;
  if (!award) return entries;
  for (const ItemRecord& item : award->items) {
    if (item.count > 0) entries.push_back({.rewardId = item.itemId, .rewardCount = item.count});
  }
  for (const AwardResource& resource : award->resources) {
    const auto code = GetResourceCode(resource.type);
    if (!code || *code == ResourceType::Token) continue;
    // Booking uses code 5 for diamonds, lists use 11.
    const int listed = *code == RESOURCE_CODE::DIAMOND ? RESOURCE_CODE::LISTED_DIAMOND : *code;
    entries.push_back({.rewardId = listed, .rewardCount = resource.count});
  }
  return entries;
}
