// Month cards and VIP, which the rest of the game needs for every bonus.
#include <algorithm>

#include "game/activity/config/config_activity_model.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

enum Card { kAppleCard = 3, kAndroidCard = 4 };

// Two of the cards are each sold in only one store.
bool IsListed(const MonthCardEntry& card) {
  // isShow is checked first, so a card hidden by it stays hidden in its own store too. On a
  // platform other than these two, neither store card is listed.
  if (!card.isShow) return false;
  if (card.cardId == kAppleCard) return PlatformHelper.getPlatform() == "ios";
  if (card.cardId == kAndroidCard) return PlatformHelper.getPlatform() == "android";
  return true;
}

// Both sides are in milliseconds. A card whose expireTime equals the server time is already over.
bool IsRunning(const MonthCardEntry& card) { return card.expireTime > ServerMilliseconds(); }

Ref<ConfigRow> GetCardRow(std::int64_t cardId) { return TD.getTable("ct_recharge_card").row(cardId); }

// Of the running VIP activity; empty before its details have come.
Ref<VipRecord> GetVipRecord() {
  const Ref<ActivityRecord> activity = GetActivityByModuleId(ActivityType::vip);
  return activity ? activity->vip : Ref<VipRecord>();
}

// Goes through GetMonthCardAll rather than the record, so a card that isn't listed can't raise the
// red point.
const RegisterActivityRed kCardRed(ActivityType::monthCard, [](const ActivityRecord& activity) {
  return std::ranges::any_of(GetMonthCardAll(activity.activityId), [](const auto& card) {
    return IsRunning(card) && !card.claimed;
  });
});
const RegisterActivityRed kVipRed(ActivityType::vip, [](const ActivityRecord& activity) {
  return activity.vip && !activity.vip->todayAward;
});

}  // namespace

// ---- Month cards ----

std::vector<MonthCardEntry> GetMonthCardAll(std::int64_t actId) {
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  if (!activity || !activity->monthCard) return {};
  // A copy: the filter and the sort below leave the record's own list whole and in its order.
  std::vector<MonthCardEntry> cards = activity->monthCard->detail;
  std::erase_if(cards, [](const auto& card) { return !IsListed(card); });
  // Stable, so cards with the same order keep the sequence of the record. A card without a row
  // counts as 0 and comes before those with a positive order.
  std::ranges::stable_sort(cards, {}, [](const auto& card) {
    const Ref<ConfigRow> row = GetCardRow(card.cardId);
    return row ? row->intValue("order") : 0;
  });
  return cards;
}

std::optional<MonthCardEntry> GetMonthCard(std::int64_t actId, std::int64_t cardId) {
  for (const MonthCardEntry& card : GetMonthCardAll(actId)) {
    if (card.cardId == cardId) return card;
  }
  return {};
}

bool IsMonthSubCard() {
  constexpr int kSubscription = 3;
  const Ref<ActivityRecord> activity = GetActivityByModuleId(ActivityType::monthCard);
  if (!activity) return false;
  return std::ranges::any_of(GetMonthCardAll(activity->activityId), [](const auto& card) {
    const Ref<ConfigRow> row = GetCardRow(card.cardId);
    return row && row->intValue("card_type") == kSubscription && IsRunning(card);
  });
}

BoughtCard IsCardIsBuy(std::int64_t cardId) {
  using MonthCardId::kMarchForGood;
  for (const auto& activity : GetActivityListByModuleId(ActivityType::monthCard)) {
    if (!activity->monthCard) continue;
    for (const MonthCardEntry& card : activity->monthCard->detail) {
      if (card.cardId != cardId || !IsListed(card)) continue;
      // For kMarchForGood any expireTime above 0 means bought, even one in the past: with 5000
      // stored and a server time of 9000 it counts as bought, while another card with these times
      // doesn't.
      if (cardId == kMarchForGood && card.expireTime > 0) return {.isBought = true};
      if (cardId != kMarchForGood && IsRunning(card)) return {.isBought = true, .expireTime = card.expireTime};
    }
  }
  return {};
}

// ---- VIP ----

int GetVipLevel() {
  const Ref<VipRecord> vip = GetVipRecord();
  // Until the details have come, the level held with the player's data stands in.
  return vip ? vip->level : gPlayerData.vipLv;
}

double GetVipBuffById(std::int64_t buffId) {
  const Ref<VipRecord> vip = GetVipRecord();
  if (!vip) return 0;
  // A buff is text such as "12,0.5": the part before the first comma is compared with buffId, the
  // part after the last is the value, so 12 gives 0.5. The first match wins, and a value that
  // isn't a number gives 0.
  for (const auto& row : GetVipBuffByLevel(vip->level)) {
    const auto buff = split(row->strValue("buff"), ",");
    if (ToWholeNumber(buff.front()) == buffId) return ToNumber(buff.back()).value_or(0);
  }
  return 0;
}

void GetVipMsg(std::function<void()> callback) {
  const Ref<ActivityRecord> activity = GetActivityByModuleId(ActivityType::vip);
  // Details already held aren't fetched again. The callback goes with the request, so it doesn't
  // run when none is sent.
  if (activity && !activity->vip) RequestActivityById(activity->activityId, callback);
}
