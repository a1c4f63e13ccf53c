/*
 * Combines what is held of two recruitment events with their configuration rows into lists with
 * states, and derives the red points from these same lists, so a page and its red point agree.
 * GetSS and GetSSS lead to the held details, which the reading functions and the Update functions
 * share: a claim or purchase recorded there shows in the next list, as no list is cached. The
 * details must therefore have arrived before any function that goes through these two is called.
 * The two red rules check this themselves before they ask for a red point.
 */
#include "game/activity/recruit_events.h"

#include <algorithm>
#include <functional>

#include "game/activity/activity_details.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "game/shop/data_shop.h"
#include "host/config_table.h"

namespace {

// Neither the activity nor its ssGift is checked here, so both must exist. The result refers into
// the held record: writing through it is how the Update functions take effect.
SSGiftRecord& GetSS(std::int64_t activityId) { return *GetActivityByActId(activityId)->ssGift; }
// The same precondition holds for sssGift.
SSSGiftRecord& GetSSS(std::int64_t activityId) { return *GetActivityByActId(activityId)->sssGift; }

// ---- Both events alike ----

// A row's column holds the amount needed for its reward; `id` is what is listed as claimed.
template <class Claimed>
std::vector<ActivityRewardRow> ListRewards(const ConfigRows& rows, const char* amount, const char* id,
                                           std::int64_t reached, const Claimed& claimed) {
  std::vector<ActivityRewardRow> rewards;
  for (const auto& row : rows) {
    ActivityRewardRow reward{row};
    // The amount is read as text and converted, so it may fail to give a whole number. Such a row
    // counts as not reached, whatever the player has.
    const auto needed = ToWholeNumber(row->strValue(amount));
    // Reaching the exact amount is enough: with 50 needed, 50 counts and 49 does not. Whether the
    // row was claimed is looked up by the `id` column, which need not be the column of the amount.
    reward.state = GetReachedState(needed && reached >= *needed, Holds(claimed, row->intValue(id)));
    rewards.push_back(reward);
  }
  // The order of the groups comes from the numeric values of the state's enum, so renumbering it
  // reorders the pages. A stable sort keeps rows of equal state in the order in which the
  // configuration gave them.
  std::ranges::stable_sort(rewards, {}, &ActivityRewardRow::state);
  return rewards;
}

std::vector<EventGift> ListGifts(const ConfigRows& rows, const std::vector<BoughtGift>& bought) {
  std::vector<EventGift> gifts;
  for (const auto& row : rows) {
    // A gift that was never bought has no record at all, which is treated as open and not as an
    // error.
    const auto record = std::ranges::find(bought, row->intValue("id"), &BoughtGift::id);
    // A buy_type of 0 means that no limit applies and buy_nums is ignored. Otherwise, with a
    // buy_nums of 3, a buyCount of 2 leaves the gift open and a buyCount of 3 sells it out.
    const bool isSoldOut =
        row->intValue("buy_type") != 0 && record != bought.end() && record->buyCount >= row->intValue("buy_nums");
    gifts.push_back({row, isSoldOut ? EventGiftState::SoldOut : EventGiftState::Open});
  }
  // As with rewards, the enum's values decide which group comes first, and rows within a group
  // keep their order.
  std::ranges::stable_sort(gifts, {}, &EventGift::state);
  return gifts;
}

// `count` is what was bought just now, not the new total: 2 and later 3 make a buyCount of 5.
// Looking for a record first keeps one entry per gift, which ListGifts relies on because it reads
// only the first match.
void AddPurchase(std::vector<BoughtGift>& bought, std::int64_t giftId, std::int64_t count) {
  const auto record = std::ranges::find(bought, giftId, &BoughtGift::id);
  if (record == bought.end()) {
    bought.push_back({giftId, count});
  } else {
    record->buyCount += count;
  }
}

// The price has the form "resource,amount". Without an amount the gift doesn't count as free.
bool HasFreeGift(const std::vector<EventGift>& gifts) {
  return std::ranges::any_of(gifts, [](const EventGift& gift) {
    // A gift with a recharge_id is never free here, whatever its price column says, and a sold out
    // one must not keep the red point lit.
    if (gift.state != EventGiftState::Open || gift.cfg->intValue("recharge_id") != 0) return false;
    const auto price = split(gift.cfg->strValue("price"), ",");
    // Only the second part counts: "7,0" is free, "7,20" is not, and "7" alone splits into one
    // part and fails the size check, which also guards the access to price[1].
    return price.size() > 1 && ToNumber(price[1]) == 0.0;
  });
}

// The next reward for draws is reached, or a draw is free.
bool IsRecruitRed(const Ref<SRecruitRecord>& recruit,
                  const std::function<ConfigRows(std::int64_t activityId, int round)>& getProgress,
                  std::int64_t activityId) {
  // Without a recruit record there is nothing to claim or draw, so no red point.
  if (!recruit) return false;
  // Only the first unclaimed step decides, so the rows must come in rising order of `times`. With
  // steps at 10, 20 and 30, the first one claimed and a progress of 15, the test is 15 against 20,
  // and the result then depends on isFree alone.
  for (const auto& step : getProgress(activityId, recruit->round)) {
    if (Holds(recruit->claimed, step->intValue("id"))) continue;
    return recruit->isFree || recruit->progress >= step->intValue("times");
  }
  // Reached when every step of this round is claimed or the round has none; a free draw still
  // lights the red point.
  return recruit->isFree;
}

// The rule is registered when this object is constructed, during static initialization. Testing
// ssGift first is essential: GetActivitySSRed looks the activity up again by its ID and
// dereferences the details without a check.
const RegisterActivityRed kSSRed(ActivityType::ssActivity, [](const ActivityRecord& activity) {
  return activity.ssGift && GetActivitySSRed(activity.activityId);
});
const RegisterActivityRed kSSSRed(ActivityType::sssActivity, [](const ActivityRecord& activity) {
  return activity.sssGift && GetActivitySSSRed(activity.activityId);
});

}  // namespace

// ---- The SS event ----

Ref<ActivityRecord> GetActivitySSData(std::int64_t activityId) { return GetActivityByActId(activityId); }

std::vector<ActivityRewardRow> GetActivitySSLogin(std::int64_t activityId) {
  const SSLoginRecord& login = GetSS(activityId).login;
  // `days` serves both as the amount and as the claimed ID, since claims are stored as day counts.
  // With 3 days signed in and 1 and 2 claimed, row 3 can be claimed and row 4 is not reached yet.
  return ListRewards(
      GetActivityCommonCfg("ct_recharge_ss_login", activityId, "days"), "days", "days", login.days, login.claimed);
}

// `days` must be the value of the row's `days` column, not a row ID, or the reward would still be
// listed as claimable. Recording it twice changes nothing, because only its presence is looked up.
void UpdateActivitySSLogin(std::int64_t activityId, int days) { GetSS(activityId).login.claimed.push_back(days); }

std::vector<ActivityRewardRow> GetActivitySSTask(std::int64_t activityId) {
  const SSTaskRecord& task = GetSS(activityId).task;
  // Here the amount and the claimed ID come from different columns, so UpdateActivitySSTask has to
  // be given the row's `id`, not its activation points.
  return ListRewards(GetActivityCommonCfg("ct_recharge_ss_task", activityId, "activation"), "activation", "id",
                     task.value, task.claimed);
}

std::int64_t GetActivitySSTaskActivation(std::int64_t activityId) { return GetSS(activityId).task.value; }

void UpdateActivitySSTask(std::int64_t activityId, std::int64_t taskId) {
  GetSS(activityId).task.claimed.push_back(taskId);
}

std::vector<EventGift> GetActivitySSGift(std::int64_t activityId) {
  return ListGifts(GetActivityCommonCfg("ct_recharge_ss_gift", activityId), GetSS(activityId).gifts);
}

void UpdateActivitySSGift(std::int64_t activityId, std::int64_t giftId, std::int64_t count) {
  AddPurchase(GetSS(activityId).gifts, giftId, count);
}

Ref<SRecruitRecord> GetActivitySSRecruitData(std::int64_t activityId) { return GetSS(activityId).recruit; }

void UpdateActivitySSRecruitData(std::int64_t activityId, const Ref<SRecruitRecord>& recruit) {
  // Replaces the whole record, including round, progress and claims. An empty one is stored as
  // well and turns the red point for draws off.
  GetSS(activityId).recruit = recruit;
}

ConfigRows GetActivitySSRecruit(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_recharge_ss_recruit", activityId);
}

ConfigRows GetActivitySSProgress(std::int64_t activityId, int round) {
  ConfigRows rows = GetActivityCommonCfg("ct_recharge_ss_progress", activityId, "times");
  // A row belongs to exactly one round. The rows are erased from this function's own list, and
  // their order is kept, as IsRecruitRed needs.
  std::erase_if(rows, [round](const auto& row) { return row->intValue("round") != round; });
  return rows;
}

std::vector<std::int64_t> GetActivityHeroList(std::int64_t activityId, const std::string& column) {
  const Ref<ConfigRow> activity = GetActivityCfgById(activityId);
  // An activity without a configuration row gives an empty list, so callers need no check of their
  // own.
  return activity ? SplitIds(activity->strValue(column)) : std::vector<std::int64_t>();
}

bool GetActivitySSRedRecruit(std::int64_t activityId) {
  return IsRecruitRed(GetSS(activityId).recruit, GetActivitySSProgress, activityId);
}
bool GetActivitySSRedLogin(std::int64_t activityId) { return HasClaimable(GetActivitySSLogin(activityId)); }
bool GetActivitySSRedTask(std::int64_t activityId) { return HasClaimable(GetActivitySSTask(activityId)); }
bool GetActivitySSRedGift(std::int64_t activityId) { return HasFreeGift(GetActivitySSGift(activityId)); }

bool GetActivitySSRed(std::int64_t activityId) {
  // The checks only read, so their order does not affect the result. Each later one builds its
  // list anew and is skipped once an earlier one is true.
  return GetActivitySSRedRecruit(activityId) || GetActivitySSRedLogin(activityId) || GetActivitySSRedTask(activityId) ||
         GetActivitySSRedGift(activityId);
}

std::vector<EventAwardEntry> GetActivitySSReward(const Award& award) {
  std::vector<EventAwardEntry> entries;
  for (const auto& hero : award.heroes) entries.push_back({"hero", hero});
  for (const ItemRecord& item : award.items) entries.push_back({"item", item});
  for (const AwardResource& resource : award.resources) {
    // Resources with a count of zero or less are left out, while heroes and items are listed
    // unconditionally.
    if (resource.count > 0) entries.push_back({"res", resource});
  }
  // The last two kinds have no record to show: rewardData stays std::monostate and the amount goes
  // into expCount. A reader must look at rewardType before it takes a value from the variant.
  if (award.exp > 0) entries.push_back({"exp", {}, award.exp});
  if (award.actExp > 0) entries.push_back({"battlepass", {}, award.actExp});
  return entries;
}

// ---- The SSS event ----

Ref<ActivityRecord> GetActivitySSSData(std::int64_t activityId) { return GetActivityByActId(activityId); }

Ref<SRecruitRecord> GetActivitySSSRecruitData(std::int64_t activityId) { return GetSSS(activityId).recruit; }

void UpdateActivitySSSRecruitData(std::int64_t activityId, const Ref<SRecruitRecord>& recruit) {
  GetSSS(activityId).recruit = recruit;
}

std::int64_t GetActivitySSSRecruitHeroId(std::int64_t activityId) { return GetSSS(activityId).taskHeroModelId; }

std::vector<std::int64_t> GetActivitySSSHero(std::int64_t activityId) {
  return GetActivityHeroList(activityId, "param2");
}

ConfigRows GetActivitySSSRecruit(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_universal_recruit", activityId);
}

ConfigRows GetActivitySSSProgress(std::int64_t activityId, int round) {
  ConfigRows rows = GetActivityCommonCfg("ct_activity_universal_progress", activityId, "times");
  // The round is tested with IsWithinBounds here, not for equality as in GetActivitySSProgress, so
  // the `round` columns of the two tables are not read alike.
  std::erase_if(rows, [round](const auto& row) { return !IsWithinBounds(*row, "round", round); });
  return rows;
}

std::map<int, Ref<RankRow>> GetActivitySSSRankData(std::int64_t activityId) {
  std::map<int, Ref<RankRow>> byRank;
  const Ref<RankReply>& rank = GetSSS(activityId).rank;
  // Without a ranking the loop runs over an empty list and the map stays empty. If two rows share
  // a rank, the later one replaces the earlier. The conditional expression yields a temporary
  // list, which the range-based for keeps alive until the loop ends.
  for (const auto& row : rank ? rank->rank : std::vector<Ref<RankRow>>()) byRank[row->rank] = row;
  return byRank;
}

Ref<RankRow> GetActivitySSSRankSelf(std::int64_t activityId) {
  const Ref<RankReply>& rank = GetSSS(activityId).rank;
  return rank ? rank->self : Ref<RankRow>();
}

void UpdateActivitySSSRankData(std::int64_t activityId, const Ref<RankReply>& rank) {
  if (rank) GetSSS(activityId).rank = rank;
}

ConfigRows GetSSSRankReward(std::int64_t activityId) {
  return GetActivityCommonCfg("ct_activity_universal_rank", activityId, "id");
}

Ref<ConfigRow> GetSSSRankRewardByRank(std::int64_t activityId, int rank) {
  return FindRankRow(GetSSSRankReward(activityId), rank);
}

std::vector<ActivityRewardRow> GetActivitySSSTask(std::int64_t activityId) {
  const SSTaskRecord& task = GetSSS(activityId).task;
  // The amount needed is in `para2` for this table, and claims are again kept by the row's `id`.
  return ListRewards(
      GetActivityCommonCfg("ct_activity_universal_task", activityId), "para2", "id", task.value, task.claimed);
}

void UpdateActivitySSSTask(std::int64_t activityId, std::int64_t taskId) {
  GetSSS(activityId).task.claimed.push_back(taskId);
}

std::vector<EventGoods> GetActivitySSSGoods(std::int64_t activityId) {
  constexpr int kNoLimit = -1;
  const SSSShopRecord& shop = GetSSS(activityId).shopInfo;
  std::vector<EventGoods> goods;
  for (const ShopGoodsRecord& offered : GetGoodsListByShopId(static_cast<int>(shop.shopId))) {
    EventGoods entry{offered.cfg, FindRecord(shop.buyInfo, offered.goodsId)};
    const std::int64_t limit = entry.cfg->intValue("limit");
    // The limit is tested before the price, so a free item that is used up shows as sold out. With
    // a limit of 1 and a price of 0, it is Free at a buyCount of 0 and SoldOut at 1. A limit of -1
    // never sells out, whereas a limit of 0 is sold out from the start.
    if (limit != kNoLimit && entry.buyCount >= limit) {
      entry.state = EventGoodsState::SoldOut;
    } else if (entry.cfg->doubleValue("sell_price") == 0) {
      entry.state = EventGoodsState::Free;
    }
    goods.push_back(entry);
  }
  // Unlike rewards and gifts, goods are not grouped by state: a sold out item keeps its place in
  // the shop.
  std::ranges::stable_sort(goods, {}, [](const EventGoods& entry) { return entry.cfg->intValue("shop_item_order"); });
  return goods;
}

void UpdateActivitySSSGoods(const EventPurchase& purchase) {
  // buyCount is added to what is already recorded, so it must be the number of this purchase and
  // not the total.
  GetSSS(purchase.actId).shopInfo.buyInfo[purchase.goodsId] += purchase.buyCount;
}

std::vector<EventGift> GetActivitySSSGift(std::int64_t activityId) {
  return ListGifts(GetActivityCommonCfg("ct_activity_universal_gift", activityId), GetSSS(activityId).gifts);
}

void UpdateActivitySSSGift(std::int64_t activityId, std::int64_t giftId, std::int64_t count) {
  AddPurchase(GetSSS(activityId).gifts, giftId, count);
}

bool GetActivitySSSRedRecruit(std::int64_t activityId) {
  // The rule is the one used for the SS event; only the source of the steps differs, and it has to
  // give them in rising order of `times` as well.
  return IsRecruitRed(GetSSS(activityId).recruit, GetActivitySSSProgress, activityId);
}
bool GetActivitySSSRedTask(std::int64_t activityId) { return HasClaimable(GetActivitySSSTask(activityId)); }
bool GetActivitySSSRedGift(std::int64_t activityId) { return HasFreeGift(GetActivitySSSGift(activityId)); }

bool GetActivitySSSRed(std::int64_t activityId) {
  // GetActivitySSSGoods is not asked, so an item in the state Free does not light the red point,
  // although a free gift does.
  return GetActivitySSSRedRecruit(activityId) || GetActivitySSSRedTask(activityId) || GetActivitySSSRedGift(activityId);
}
