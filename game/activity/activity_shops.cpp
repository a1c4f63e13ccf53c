/*
 * Tells what the selling activities offer and what the player has already bought or chosen in
 * them. The lookups join a config row with the player's record of the activity, which they read
 * through GetDetails; only UpdateOptionalReward changes a record. For gifts with slots the record
 * maps each slot to a group ID, and the row of that group gives the reward. The red point of the
 * exchange shop runs the same UpdateConvertGoods as the shop's list, so both agree on what can be
 * traded for.
 */
#include "game/activity/activity_shops.h"

#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/items/reward_filter.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// What the player has done with a gift; null if nothing yet.
const OptionalGift* FindGift(const Ref<ConfigRow>& cfg, std::int64_t actId) {
  // The result points into the map of details and is not a copy, so use it at once and don't keep
  // it across changes to the record.
  const auto& gifts = GetDetails(actId, &ActivityRecord::optionalGift).details;
  const auto found = gifts.find(cfg->intValue("id"));
  return found == gifts.end() ? nullptr : &found->second;
}

std::optional<RewardEntry> GetGroupReward(std::int64_t groupId) {
  const Ref<ConfigRow> group = GetRechargeOptionaGoods(groupId);
  if (!group || group->strValue("item").empty()) return {};
  // Only the first entry counts: "101,5|102,10" gives item 101 with count 5. The check for an
  // empty text must stay, because such a text gives an empty list, on which front() is not
  // allowed.
  return GetRewardListByCfg2(group->strValue("item")).front();
}

double GetHeld(const ConfigRow& goods) {
  const std::int64_t cost = goods.intValue("cost");
  // cost_type decides how cost is read: as a resource type for 1, as an item ID for 2. With
  // another type the player holds 0, so only a price of 0 or less can be paid.
  switch (goods.intValue("cost_type")) {
    case 1: return DataPlayer.GetResourceByType(static_cast<int>(cost));
    case 2: return static_cast<double>(GetItemNum(cost));
    default: return 0;
  }
}

const RegisterActivityRed kExchangeRed(ActivityType::convertShop, [](const ActivityRecord& activity) {
  // Without redPoint in the record the goods aren't examined at all. Their IDs come from param2 of
  // the activity's row, separated by commas.
  if (!activity.exchangeShop || !activity.exchangeShop->redPoint) return false;
  const Ref<ConfigRow> row = GetActivityCfgById(activity.activityId);
  return row && HasClaimable(UpdateConvertGoods(activity.activityId, split(row->strValue("param2"), ",")));
});

}  // namespace

// ---- Daily gifts ----

std::optional<EventGift> GetDailyOptionaGift(std::int64_t actId) {
  const ConfigRows& rows = TD.getTable("ct_activity_universal_gift").rowsInt("activity_id", actId);
  if (rows.empty()) return {};
  const bool isBought = GetDetails(actId, &ActivityRecord::dailyOptionHero).todayRecharge;
  return EventGift{rows.front(), isBought ? EventGiftState::SoldOut : EventGiftState::Open};
}

std::optional<DailyPayGift> GetDailyPayGift(std::int64_t actId, std::int64_t giftOrder) {
  const auto& gifts = GetDetails(actId, &ActivityRecord::buyout).gifts;
  const auto found = std::ranges::find(gifts, giftOrder, &DailyPayGift::id);
  return found == gifts.end() ? std::nullopt : std::optional(*found);
}

bool GetZeroBuyById(std::int64_t actId, std::int64_t cfgId) {
  return Holds(GetDetails(actId, &ActivityRecord::zeroBuy).buyIds, cfgId);
}

// ---- Gifts with slots ----

std::map<int, RewardEntry> getOptionalReward(const Ref<ConfigRow>& cfg, std::int64_t actId) {
  std::map<int, RewardEntry> rewards;
  const OptionalGift* gift = FindGift(cfg, actId);
  if (!gift) return rewards;
  // A slot whose group has no row or no item is left out, so the map can be smaller than
  // optionalIds. Look slots up by key and don't count on them being consecutive.
  for (const auto& [slot, groupId] : gift->optionalIds) {
    if (const auto reward = GetGroupReward(groupId)) rewards[slot] = *reward;
  }
  return rewards;
}

std::optional<RewardEntry> getOptionalRewardByIndex(const Ref<ConfigRow>& cfg, std::int64_t actId, int index) {
  const auto rewards = getOptionalReward(cfg, actId);
  const auto found = rewards.find(index);
  return found == rewards.end() ? std::nullopt : std::optional(found->second);
}

std::vector<OptionalChoice> getOptionalRewardCfg(const Ref<ConfigRow>& cfg) {
  std::vector<OptionalChoice> choices;
  for (const std::string& text : split(cfg->strValue("select_group"), ",")) {
    const std::int64_t groupId = ToWholeNumber(text).value_or(0);
    const Ref<ConfigRow> group = GetRechargeOptionaGoods(groupId);
    const auto reward = GetGroupReward(groupId);
    // The reward is tested first: it exists only if the group has a row, so UnlockJudgeReward2
    // doesn't get a null one. An unreadable ID is looked up as group 0.
    if (reward && UnlockJudgeReward2(group)) choices.push_back({*reward, groupId});
  }
  return choices;
}

void UpdateOptionalReward(const Ref<ConfigRow>& cfg, std::int64_t actId, int index, std::int64_t groupId) {
  const Ref<OptionalGiftRecord> gifts = FindDetails(actId, &ActivityRecord::optionalGift);
  // Creates the gift's entry if there is none, after which IsOptionalSellOut and
  // IsBuyOptionalReward give an answer instead of nothing. A second choice for the same slot
  // replaces the first.
  if (gifts) gifts->details[cfg->intValue("id")].optionalIds[index] = groupId;
}

std::optional<bool> IsOptionalSellOut(std::int64_t actId, const Ref<ConfigRow>& cfg) {
  const OptionalGift* gift = FindGift(cfg, actId);
  return gift ? std::optional(gift->buyCount >= cfg->intValue("buy_nums")) : std::nullopt;
}

std::optional<bool> IsBuyOptionalReward(std::int64_t actId, const Ref<ConfigRow>& cfg) {
  const OptionalGift* gift = FindGift(cfg, actId);
  // Compares the number of slots with a choice to select_num: with 3 to select, choices in slots 1
  // and 2 give false.
  return gift ? std::optional(std::ssize(gift->optionalIds) == cfg->intValue("select_num")) : std::nullopt;
}

// ---- Coupons ----

std::optional<std::vector<TokenCardEntry>> GetTokenCardList() {
  const Ref<ActivityRecord> activity = GetActivityByModuleId(ActivityType::tokenMall);
  // No running activity gives an empty optional, while an activity without coupons gives an empty
  // list.
  if (!activity) return {};
  std::vector<TokenCardEntry> cards;
  for (const TokenCoupon& card : GetDetails(activity->activityId, &ActivityRecord::tokenMall).card) {
    cards.push_back({card, TD.getTable("ct_recharge_token_coupon").row(card.id)});
  }
  return cards;
}

// ---- The exchange shop ----

std::vector<ActivityRewardRow> UpdateConvertGoods(std::int64_t actId, const std::vector<std::string>& goodsIds) {
  constexpr int kNoLimit = -1;
  const auto& exchanged = GetDetails(actId, &ActivityRecord::exchangeShop).exchangeGoods;
  std::vector<ActivityRewardRow> goods;
  for (const std::string& text : goodsIds) {
    const std::int64_t id = ToWholeNumber(text).value_or(0);
    const Ref<ConfigRow> row = TD.getTable("ct_exchange_shop").row(id);
    if (!row || !FilterRewardBox(row)) continue;
    const std::int64_t limit = row->intValue("limit");
    // A limit of -1 never runs out. With a limit of 5, goods exchanged 4 times are still left, and
    // after the fifth time they are not.
    const bool isLeft = limit == kNoLimit || FindRecord(exchanged, id) < limit;
    const bool canPay = GetHeld(*row) >= row->doubleValue("origin_price");
    // Goods that are used up or too expensive stay in the list with another state; only those
    // without a row or rejected by FilterRewardBox are dropped.
    goods.push_back({.cfg = row, .state = GetReachedState(isLeft && canPay, false)});
  }
  // Goods with equal shop_item_order keep the order of goodsIds, because the sort is stable.
  std::ranges::stable_sort(goods, {}, [](const auto& entry) { return entry.cfg->intValue("shop_item_order"); });
  return goods;
}
