// The sample shop: every payment, however it is made, is credited once and shows in the activities.
#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <utility>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/corps.h"
#include "app/world/items.h"
#include "app/world/shop.h"
#include "game/activity/activity_messages.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/player/player_pushes.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/store.h"

// Decides what can be bought and hands over what has been paid for. A request is first checked
// against the offer that its type or activity describes. Payments by token and those of the debug
// request are credited on the spot, while a store order waits in unpaid until the store reports it
// as paid. Crediting records the purchase in its activity, adds the price to the totals of the
// activities being held, and pushes the reward.
std::int64_t sampleTokenCoins = 0;

namespace {

std::map<std::string, MoneyPayParam> unpaid;  // by the order ID that the store gets

// Adds a record when the ID is new. The reference may dangle once the vector grows, so use it
// before the next call on the same records.
template <class Record> Record& Find(std::vector<Record>& records, std::int64_t id) {
  const auto found = std::ranges::find(records, id, &Record::id);
  return found == records.end() ? records.emplace_back(Record{.id = id}) : *found;
}

// ---- What is for sale ----

struct Offer {
  // RefuseUnlessForSale needs both fields: an empty price means unknown goods, while a price with
  // isLeft false means that the goods exist but can't be bought now.
  Ref<ConfigRow> price;  // row of ct_recharge_goods; empty when it isn't sold at all
  bool isLeft = true;
};

Offer At(std::int64_t rechargeId, bool isLeft = true) { return {GetRechargeCfg(rechargeId), isLeft}; }
Offer At(const Ref<ConfigRow>& row, bool isLeft = true) {
  return row ? At(row->intValue("recharge_id"), isLeft) : Offer();
}
// With buy_nums at 3, a purchase is open after 0, 1 or 2 earlier ones. A missing row counts as
// nothing left.
bool HasMore(const Ref<ConfigRow>& row, std::int64_t bought) { return row && bought < row->intValue("buy_nums"); }

Offer FindCard(const MonthCardRecord& cards, std::int64_t cardId) {
  const auto card = std::ranges::find(cards.detail, cardId, &MonthCardEntry::cardId);
  if (card == cards.detail.end()) return {};
  // Other cards can be bought again to prolong them; this one is sold while it has no expiry yet,
  // which means once.
  return At(TD.getTable("ct_recharge_card").row(cardId), cardId != MonthCardId::kMarchForGood || card->expireTime == 0);
}

// Once the player has chosen all that it shall hold.
Offer FindOptionalGift(const OptionalGiftRecord& gifts, std::int64_t giftId) {
  const Ref<ConfigRow> row = TD.getTable("ct_recharge_optional").row(giftId);
  const auto gift = gifts.details.find(giftId);
  // A gift that is half chosen stays closed: with select_num at 3 and two choices made, isLeft is
  // false.
  return At(row, gift != gifts.details.end() && HasMore(row, gift->second.buyCount) &&
                     std::ssize(gift->second.optionalIds) == row->intValue("select_num"));
}

Offer FindOffer(const MoneyPayParam& order) {
  constexpr std::int64_t kTransfer = 3001, kAdFree = 3002, kBuildQueue = 3003;
  // These three types belong to no activity, so they are settled before the activity is looked up.
  switch (order.rechargeType) {
    case RECHARGE_TYPE::RECHARGE_AD_FREE: return At(kAdFree, !isSampleAdFree);
    case RECHARGE_TYPE::RECHARGE_BUILD_QUEUE: return At(kBuildQueue);
    case RECHARGE_TYPE::RECHARGE_MIGRATION: return At(kTransfer);
    default: break;
  }
  const auto activity = FindSampleActivity(order.activityId);
  if (!activity) return {};
  const std::int64_t id = order.goodsId;
  // The record that the activity holds tells what goodsId means and which table it points into.
  // Sell chooses in the same way, so a new kind of goods needs a branch in both.
  if (activity->monthCard) return FindCard(*activity->monthCard, id);
  if (activity->diamondMall) return At(GetDiamondShopCfg(id));
  if (const auto& packs = activity->superGift) {
    const Ref<ConfigRow> row = GetValuePackCfgById(id);
    // The row is tested before HasMore although HasMore tests it too: its arguments are evaluated
    // first, and Find would add a record for an ID that no table knows.
    return At(row, row && HasMore(row, Find(packs->detail, id).buyCount));
  }
  if (const auto& first = activity->firstRecharge) {
    return At(TD.getTable("ct_recharge_first").row(id),
              std::ranges::count(first->detail, id, &FirstRechargeGoods::id) == 0);
  }
  if (activity->optionalGift) return FindOptionalGift(*activity->optionalGift, id);
  if (const auto& surprise = activity->doubleSurprise) {
    const Ref<ConfigRow> row = TD.getTable("ct_activity_recharge_task").row(id);
    // Here, too, the test of the row comes first, because looking up the ID in tasks may create an
    // entry.
    return At(row, row && HasMore(row, surprise->tasks[id].completedTimes));
  }
  if (const auto& bought = activity->zeroBuy) {
    return At(TD.getTable("ct_activity_zero").row(id), !Holds(bought->buyIds, id));
  }
  return activity->growth ? At(kGrowthFundRecharge, !activity->growth->recharge) : Offer();
}

// Nobody pays for what wouldn't come, or with token coins that he doesn't have.
void RefuseUnlessForSale(const MoneyPayParam& order) {
  const Offer offer = FindOffer(order);
  // The price is tested first, as the token cost is read from it. With 40 coins, goods for 40 can
  // be bought and goods for 41 are refused.
  const bool isPayable = offer.price && (!order.useToken || sampleTokenCoins >= offer.price->intValue("token"));
  if (!isPayable || !offer.isLeft) throw LocalServer::Refused();
}

// ---- What has been paid for, comes ----

std::string SellCard(MonthCardRecord& cards, std::int64_t cardId) {
  // Used without a test for the end: Credit calls Sell after FindOffer has found this card among
  // the details.
  const auto card = std::ranges::find(cards.detail, cardId, &MonthCardEntry::cardId);
  const Ref<ConfigRow> row = TD.getTable("ct_recharge_card").row(cardId);
  // Time that is left isn't lost: a card with 10 days to go that lasts 30 then runs for 40, while
  // one that has expired starts from now.
  card->expireTime = std::max(card->expireTime, host::clocks.serverTime) + row->intValue("duration_time") * kMs;
  return row->strValue("res_reward");
}

std::string SellDiamonds(DiamondMallRecord& mall, std::int64_t goodsId) {
  const Ref<ConfigRow> row = GetDiamondShopCfg(goodsId);
  // Reads the old flag and sets it in one step, so the bonus of these goods is paid at most once.
  // With diamond at 500 and first_reward at 200, the first purchase gives 700 and the next one
  // 500.
  const bool hadBonus = std::exchange(Find(mall.goods, goodsId).firstRecharge, true);
  return "11," + std::to_string(row->intValue("diamond") + (hadBonus ? 0 : row->intValue("first_reward")));
}

std::string SellPack(SuperGiftRecord& packs, std::int64_t packId) {
  const Ref<ConfigRow> row = GetValuePackCfgById(packId);
  ++Find(packs.detail, packId).buyCount;
  packs.score += row->intValue("score");
  return row->strValue("item_reward");
}

std::string SellOptionalGift(OptionalGift& gift) {
  ++gift.buyCount;
  std::string reward;
  // Joins the chosen items with a bar, so A and B become "A|B". A choice whose row is missing is
  // skipped and leaves no stray bar.
  for (const auto& [slot, groupId] : gift.optionalIds) {
    const Ref<ConfigRow> group = GetRechargeOptionaGoods(groupId);
    if (group) reward += (reward.empty() ? "" : "|") + group->strValue("item");
  }
  return reward;
}

// Returns what comes at once, as config tells it. Other rewards wait in their activity.
std::string Sell(const MoneyPayParam& order) {
  switch (order.rechargeType) {
    case RECHARGE_TYPE::RECHARGE_AD_FREE: isSampleAdFree = true; return "";
    case RECHARGE_TYPE::RECHARGE_BUILD_QUEUE: return "";
    case RECHARGE_TYPE::RECHARGE_MIGRATION: return GetBattelCfgValueById(BattleCfg::kTransferCards);
    default: break;
  }
  const std::int64_t id = order.goodsId;
  // Dereferenced without a test, so Sell may be called only for an order for which FindOffer has
  // found a price.
  ActivityRecord& activity = *FindSampleActivity(order.activityId);
  if (activity.monthCard) return SellCard(*activity.monthCard, id);
  if (activity.diamondMall) return SellDiamonds(*activity.diamondMall, id);
  if (activity.superGift) return SellPack(*activity.superGift, id);
  if (activity.optionalGift) return SellOptionalGift(activity.optionalGift->details[id]);
  // This branch and the next two don't return a reward: they note the purchase, from which the
  // activity later knows what may be claimed.
  if (activity.firstRecharge) Find(activity.firstRecharge->detail, id) = {id, host::clocks.serverTime, {}};
  if (activity.doubleSurprise) ++activity.doubleSurprise->tasks[id].completedTimes;
  if (activity.growth) activity.growth->recharge = true;
  if (!activity.zeroBuy) return "";
  ClaimOnce(activity.zeroBuy->buyIds, id);
  return TD.getTable("ct_activity_zero").row(id)->strValue("item_reward");
}

void Credit(const MoneyPayParam& order) {
  // Looked up before Sell changes the records. If the activity has gone since the order was made,
  // there is no price and nothing is credited.
  const Ref<ConfigRow> goods = FindOffer(order).price;
  if (!goods) return;
  const std::string reward = Sell(order);
  if (order.useToken) {
    sampleTokenCoins -= goods->intValue("token");
    server.Push(ResourcePush{TRBResourceType::TOKEN, static_cast<double>(sampleTokenCoins)});
  }
  // A purchase counts in whichever held activities keep such totals, not just in the one where it
  // was made. A price of 5 adds 5 to each total; the alliance's share grows only while the player
  // belongs to one.
  for (const auto& [id, activity] : sampleActivities) {
    if (!IsSampleActivityHeld(id)) continue;
    for (const auto& sum : {activity->accRecharge, activity->dailyRecharge}) {
      if (sum) sum->addPrice += goods->doubleValue("price");
    }
    if (const auto& treasure = activity->allianceTreasure) {
      treasure->mineProgress += goods->doubleValue("price");
      if (GetSampleAllianceId() != 0) treasure->allianceProgress += goods->doubleValue("price");
    }
  }
  server.Push(PaymentPush{.award = GiveSampleRewards(GetRewardListByCfg2(reward)), .rechargeType = order.rechargeType});
  // What an event that has just ended brings for it can't be claimed there any more.
  if (FindSampleActivity(order.activityId) && !IsSampleActivityHeld(order.activityId)) {
    MailSampleLeftovers(order.activityId);
  }
}

const SampleWorldPart kPayments([] {
  sampleTokenCoins = 40;
  unpaid.clear();
  // Stands in for the store, too: there the player may close the page without paying.
  server.On<DebugPayRequest>([](const DebugPayRequest& request) {
    RefuseUnlessForSale(request);
    // The flag is used up by one payment, so the next goes through again. A payment by token
    // doesn't open the store's page and leaves the flag as it is.
    const bool isPaid = request.useToken || !std::exchange(host::store.isClosedUnpaid, false);
    if (isPaid) Credit(request);
  });
  server.On<StorePayRequest>([number = 0](const StorePayRequest& request) mutable {
    RefuseUnlessForSale(request);
    if (request.useToken) {
      Credit(request);
      return StorePayReply{};
    }
    // The whole JSON text, such as {"order":1}, is the key in unpaid, so the store has to hand
    // back exactly this string.
    const std::string order = nlohmann::json{{"order", ++number}}.dump();
    unpaid[order] = request;
    return StorePayReply{.orderJson = order};
  });
  // Stands in for the cards' own page, which asks for its details after a purchase.
  EventManager.Listen(EVENT_TYPE::e_event_type_pay_success, [](const Event&) {
    for (const auto& [id, activity] : sampleActivities) {
      if (activity->monthCard && GetActivityByActId(id)) RequestActivityById(id);
    }
  });
  server.onPay = [](const std::string& order) {
    // Taking the entry out is what keeps an order from being credited twice: a second report of
    // it, or an unknown order, finds nothing.
    if (const auto paid = unpaid.extract(order)) Credit(paid.mapped());
  };
});

}  // namespace

// Tells nothing about the price: goods that aren't sold at all also count as left, since an empty
// offer keeps the default.
bool IsSampleOfferLeft(const MoneyPayParam& order) { return FindOffer(order).isLeft; }
