/*
 * Receives the server's pushes about activities and purchases, brings the held data up to date and
 * then tells the interface through events and popups. ActivityPushHandler picks the Take overload
 * by the kind of message. Data is written before the event that announces it, because listeners
 * read the shared data.
 */
#include "game/activity/activity_messages.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/push_rows.h"
#include "game/common/record_list.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// ---- After a purchase ----

void Take(const PaymentPush& push) {
  if (push.rechargeType == RECHARGE_TYPE::RECHARGE_AD_FREE) gShopData.adFree = true;
  HandleRewardData(push.award);
  if (push.award) OpenViewList({.viewType = PaymentPopup::kAward, .award = push.award});
  PostEvent(EVENT_TYPE::e_event_type_pay_success);
  PostEvent(EVENT_TYPE::e_event_type_items_updated);
  // The push names no changed activity record, so all activities are requested anew.
  RequestAllActivity();
  switch (push.rechargeType) {
    case RECHARGE_TYPE::RECHARGE_AD_FREE:
      // Only a shop already in the cache can be out of date here.
      if (gShopData.shopCache.contains(ShopType::AdShop)) RequestSingleShopData(ShopType::AdShop);
      break;
    case RECHARGE_TYPE::RECHARGE_BUILD_QUEUE:
      GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_queue_payment_success"));
      break;
    default: break;
  }
}

// ---- Other pushes ----

void Take(const ActivityRedPush& push) {
  // The flag needs a held activity, but the events below depend only on the configuration row and
  // are posted even if the activity isn't held.
  if (const Ref<ActivityRecord> held = GetActivityByActId(push.activityId)) {
    held->showRed = push.red;
    PostEvent(EVENT_TYPE::e_event_type_activity_red_point_update);
  }
  const Ref<ConfigRow> row = GetActivityCfgById(push.activityId);
  switch (row ? row->intValue("module_id") : 0) {
    case ActivityType::invade: return PostEvent(EVENT_TYPE::e_event_type_activity_invade_wave_update);
    case ActivityType::topPvp: return PostEvent(EVENT_TYPE::e_event_type_top_arena_update_data);
    default: return;
  }
}

// The newest first, eleven at most.
void AddToLog(std::vector<RecruitLogEntry>& log, const RecruitLogEntry& draw) {
  constexpr std::size_t kKept = 10;
  // A log of 10 grows to 11; from then on the oldest entry makes room for each new one.
  if (log.size() > kKept) log.pop_back();
  log.insert(log.begin(), draw);
  PostEvent(EVENT_TYPE::e_event_ss_recruit_log);
}

void Take(const VipPush& push) {
  if (!push.vip) return;
  const int level = push.vip->level;
  // Compared before the new level is stored, otherwise the popup would never open.
  if (gPlayerData.vipLv != level) OpenViewList({.viewType = PaymentPopup::kVip, .vip = level});
  gPlayerData.vipLv = level;
  if (const Ref<ActivityRecord> held = GetActivityByActId(push.activityId)) held->vip = push.vip;
}

void Take(const SSLogPush& push) { AddToLog(gActivityData.ssLog[push.activityId], push.log); }
void Take(const RecruitLogPush& push) {
  // A draw for a pool that isn't in the cache is dropped.
  if (const auto pool = FindRecord(gPlayerData.recruitInfoCache, push.id)) AddToLog(pool->logs, push.log);
}

void Take(const ConditionGiftPush& push) {
  if (!push.gift) return;
  gActivityData.firstConditionGiftIsOpen = true;
  UpdateConditionGiftData({push.gift});
  PostEvent(EVENT_TYPE::e_event_type_condition_gift_push);
  PostEvent(EVENT_TYPE::e_event_type_update_home_activity_icon);
}

}  // namespace

void ActivityPushHandler(int type, int, std::string_view data) {
  ReadPush(
      type, data,
      {
          On<PaymentPush>([] { ++gActivityData.paySuccess; }),
          On<PaymentPush>(Take),
          On<ConditionGiftPush>(Take),
          On<ActivityRedPush>(Take),
          On<SSLogPush>(Take),
          On<RecruitLogPush>(Take),
          On<VipPush>(Take),
      });
}
