// The sample shop: every payment, however it is made, is credited once and shows in the activities.
#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "app/world.h"
#include "app/world/activities.h"
#include "app/world/items.h"
#include "game/activity/activity_messages.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/player/player_pushes.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/enums.h"

std::int64_t sampleTokenCoins = 0;

namespace {

// What is sold, and for which recharge.
struct Sale {
  std::int64_t rechargeId = 0;
  std::string reward;  // as config tells it
};

template <class Record> Record& Find(std::vector<Record>& records, std::int64_t id) {
  const auto found = std::ranges::find(records, id, &Record::id);
  return found == records.end() ? records.emplace_back(Record{.id = id}) : *found;
}

Sale SellCard(MonthCardRecord& cards, std::int64_t cardId) {
  constexpr std::int64_t kMonth = 30LL * 86'400'000;
  const Ref<ConfigRow> row = TD.getTable("ct_recharge_card").row(cardId);
  const auto card = std::ranges::find(cards.detail, cardId, &MonthCardEntry::cardId);
  if (!row || card == cards.detail.end()) return {};
  card->expireTime = std::max(card->expireTime, host::clocks.serverTime) + kMonth;
  return {row->intValue("recharge_id"), row->strValue("res_reward")};
}

Sale SellDiamonds(DiamondMallRecord& mall, std::int64_t goodsId) {
  const Ref<ConfigRow> row = GetDiamondShopCfg(goodsId);
  if (!row) return {};
  DiamondGoods& goods = Find(mall.goods, goodsId);
  const std::int64_t bonus = goods.firstRecharge ? 0 : row->intValue("first_reward");
  goods.firstRecharge = true;
  return {row->intValue("recharge_id"), "11," + std::to_string(row->intValue("diamond") + bonus)};
}

Sale SellPack(SuperGiftRecord& packs, std::int64_t packId) {
  const Ref<ConfigRow> row = GetValuePackCfgById(packId);
  if (!row) return {};
  BoughtGift& pack = Find(packs.detail, packId);
  if (pack.buyCount >= row->intValue("buy_nums")) return {};
  ++pack.buyCount;
  packs.score += row->intValue("score");
  return {row->intValue("recharge_id"), row->strValue("item_reward")};
}

// The rewards wait in the activity, one for each day.
Sale SellFirstRecharge(FirstRechargeRecord& record, std::int64_t goodsId) {
  const ConfigRows& rows = TD.getTable("ct_recharge_first").m_rows;
  const auto row = std::ranges::find(rows, goodsId, [](const auto& one) { return one->intValue("id"); });
  if (row == rows.end()) return {};
  Find(record.detail, goodsId).time = host::clocks.serverTime;
  return {(*row)->intValue("recharge_id"), ""};
}

// The gift holds what the player has chosen for it.
Sale SellOptionalGift(OptionalGiftRecord& gifts, std::int64_t giftId) {
  const Ref<ConfigRow> row = TD.getTable("ct_recharge_optional").row(giftId);
  if (!row) return {};
  OptionalGift& gift = gifts.details[giftId];
  if (gift.buyCount >= row->intValue("buy_nums") || std::ssize(gift.optionalIds) != row->intValue("select_num")) {
    return {};
  }
  ++gift.buyCount;
  std::string reward;
  for (const auto& [slot, groupId] : gift.optionalIds) {
    const Ref<ConfigRow> group = GetRechargeOptionaGoods(groupId);
    if (group) reward += (reward.empty() ? "" : "|") + group->strValue("item");
  }
  return {row->intValue("recharge_id"), reward};
}

// The reward waits in the activity.
Sale SellTask(DoubleSurpriseRecord& surprise, std::int64_t taskId) {
  const Ref<ConfigRow> row = TD.getTable("ct_activity_recharge_task").row(taskId);
  if (!row) return {};
  ++surprise.tasks[taskId].completedTimes;
  return {row->intValue("recharge_id"), ""};
}

Sale SellPaidBack(ZeroBuyRecord& bought, std::int64_t id) {
  const Ref<ConfigRow> row = TD.getTable("ct_activity_zero").row(id);
  if (!row || std::ranges::count(bought.buyIds, id) > 0) return {};
  bought.buyIds.push_back(id);
  return {row->intValue("recharge_id"), row->strValue("item_reward")};
}

Sale Sell(const MoneyPayParam& order) {
  switch (order.rechargeType) {
    case RECHARGE_TYPE::RECHARGE_AD_FREE: return {3002, ""};
    case RECHARGE_TYPE::RECHARGE_BUILD_QUEUE: return {3003, ""};
    case RECHARGE_TYPE::RECHARGE_MIGRATION: return {3001, GetBattelCfgValueById(259)};
    default: break;
  }
  const auto activity = FindSampleActivity(order.activityId);
  if (!activity) return {};
  ActivityRecord& record = *activity;
  if (record.monthCard) return SellCard(*record.monthCard, order.goodsId);
  if (record.diamondMall) return SellDiamonds(*record.diamondMall, order.goodsId);
  if (record.superGift) return SellPack(*record.superGift, order.goodsId);
  if (record.firstRecharge) return SellFirstRecharge(*record.firstRecharge, order.goodsId);
  if (record.optionalGift) return SellOptionalGift(*record.optionalGift, order.goodsId);
  if (record.doubleSurprise) return SellTask(*record.doubleSurprise, order.goodsId);
  if (record.zeroBuy) return SellPaidBack(*record.zeroBuy, order.goodsId);
  if (!record.growth) return {};
  record.growth->recharge = true;
  return {24, ""};
}

void Credit(LocalServer& server, const MoneyPayParam& order) {
  const Sale sale = Sell(order);
  const Ref<ConfigRow> goods = GetRechargeCfg(sale.rechargeId);
  if (!goods) return;
  if (order.useToken) {
    sampleTokenCoins -= goods->intValue("token");
    server.Push(ResourcePush{TRBResourceType::TOKEN, static_cast<double>(sampleTokenCoins)});
  }
  for (const auto& [id, activity] : sampleActivities) {
    for (const auto& sum : {activity->accRecharge, activity->dailyRecharge}) {
      if (sum) sum->addPrice += goods->doubleValue("price");
    }
    if (const auto& treasure = activity->allianceTreasure) {
      treasure->mineProgress += goods->doubleValue("price");
      treasure->allianceProgress += goods->doubleValue("price");
    }
  }
  server.Push(PaymentPush{.award = GrantSampleReward(server, GetRewardListByCfg2(sale.reward)),
                          .rechargeType = order.rechargeType});
}

const SampleWorldPart kPayments([](LocalServer& server) {
  sampleTokenCoins = 40;
  const auto unpaid = std::make_shared<std::map<std::string, MoneyPayParam>>();  // by the order ID that the store gets
  server.On<DebugPayRequest>([&server](const DebugPayRequest& request) {
    Credit(server, request);
    return EmptyReply{};
  });
  server.On<StorePayRequest>([&server, unpaid, number = 0](const StorePayRequest& request) mutable {
    if (request.useToken) {
      Credit(server, request);
      return StorePayReply{};
    }
    const std::string order = nlohmann::json{{"order", ++number}}.dump();
    (*unpaid)[order] = request;
    return StorePayReply{.orderJson = order};
  });
  // Stands in for the cards' own page, which asks for its details after a purchase.
  EventManager.Listen(EVENT_TYPE::e_event_type_pay_success, [](const Event&) {
    for (const auto& [id, activity] : sampleActivities) {
      if (activity->monthCard && GetActivityByActId(id)) RequestActivityById(id);
    }
  });
  server.onPay = [&server, unpaid](const std::string& order) {
    if (const auto paid = unpaid->extract(order)) Credit(server, paid.mapped());
  };
});

}  // namespace
