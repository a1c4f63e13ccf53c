/*
 * Lists the running activities and buys what they sell. Both need details that the server sends
 * only on request, so they ask for an activity, let the host settle and then read the record. A
 * purchase goes from the activity's details to a goods table, from its row to a recharge ID, and
 * then to a payment or to the request for a free pack. FetchActivity is the way in for commands
 * that work on a single activity.
 */
#include "app/commands/activities.h"

#include "app/command.h"
#include "app/world/activities.h"
#include "game/activity/activity_requests.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "host/config_table.h"
#include "host/host.h"

namespace {

std::string GetTitle(std::int64_t id) {
  const Ref<ConfigRow> row = GetActivityCfgById(id);
  return row ? tr(row->strValue("title")) : "not known to this version";
}

std::string PrintActivities() {
  // The list alone doesn't tell what there is to do.
  for (const auto& [id, activity] : gActivityData.activities) RequestActivityById(id);
  // The loop above just sends the requests; their answers have to be in before the next loop reads
  // end times and red marks.
  host::Settle();
  std::string text;
  for (const auto& [id, activity] : gActivityData.activities) {
    const auto left = ToWholeSeconds(activity->endTime - ExactServerSeconds());
    text += "  " + ToText(id) + " " + GetTitle(id);
    // A duration of -1 stands for no end, so no time is shown.
    if (activity->duration != -1) text += left > 0 ? ", " + Local::FormatRestTime(left) + " left" : ", over";
    const bool hasPage = GetActivityCfgById(id) && !DescribePage(id).empty();
    text += !hasPage ? ", no page here\n" : activity->showRed ? ", something to do\n" : "\n";
  }
  return text.empty() ? "No activity is running.\n" : text;
}

// Null for an activity that sells nothing.
const char* GetGoodsTable(const ActivityRecord& activity) {
  // The first detail that is present decides, so the order matters if a record has several.
  if (activity.monthCard) return "ct_recharge_card";
  if (activity.diamondMall) return "ct_recharge_mall";
  if (activity.superGift) return "ct_recharge_super";
  if (activity.optionalGift) return "ct_recharge_optional";
  if (activity.doubleSurprise) return "ct_activity_recharge_task";
  if (activity.zeroBuy) return "ct_activity_zero";
  if (activity.firstRecharge) return "ct_recharge_first";
  return nullptr;
}

// The recharge for something that an activity sells; 0 when it is free, or when the activity doesn't sell it.
std::int64_t GetRechargeId(const ActivityRecord& activity, std::int64_t goodsId) {
  // The fund has a single recharge, whatever goods number was entered.
  if (activity.growth) return kGrowthFundRecharge;
  if (activity.monthCard && !GetMonthCard(activity.activityId, goodsId)) return 0;  // the other store sells it
  const char* table = GetGoodsTable(activity);
  const Ref<ConfigRow> row = table ? TD.getTable(table).row(goodsId) : Ref<ConfigRow>();
  return row ? row->intValue("recharge_id") : 0;
}

std::string Buy(const CommandLine& line) {
  const int id = line.Whole(1, "of which activity? \"activities\" lists them");
  const Ref<ActivityRecord> activity = FetchActivity(id);
  const int goodsId = line.Whole(2, "which of its goods? See: page " + ToText(id));
  const std::int64_t rechargeId = GetRechargeId(*activity, goodsId);
  // A recharge ID of 0 can mean free or not sold. It is free only if the activity has packs and
  // this number is one of them.
  const bool isFree = rechargeId == 0 && activity->superGift && GetValuePackCfgById(goodsId);
  if (rechargeId == 0 && !isFree)
    throw Refusal("it doesn't sell item " + ToText(goodsId) + "; see: page " + ToText(id));
  const int type = activity->monthCard ? RECHARGE_TYPE::RECHARGE_MONTH_CARD : 0;
  const MoneyPayParam order{.activityId = id, .rechargeType = type, .goodsId = goodsId};
  // Asked before anything is sent, so a sold-out offer leads to a refusal and not to a payment.
  if (!IsSampleOfferLeft(order)) {
    throw Refusal(activity->optionalGift
                      ? "it is sold out, or you haven't chosen what is in it; see: page " + ToText(id)
                      : "you have it already, or it is sold out");
  }
  if (isFree) {
    // A free pack goes without a payment, and its reply has the activity's details fetched again.
    RequestValuePackFreeData({{.activityId = id, .id = goodsId}}, [id](const auto&) { RequestActivityById(id); });
  } else {
    RequestMoneyPay(order, rechargeId);
  }
  LetGameAnswer();
  // Nothing to tell: what has changed is shown after the command anyway.
  return {};
}

const RegisterCommand kBuy({
    .usage = "buy ACTIVITY GOODS",
    .purpose = "buy, for money, what an activity sells; the month cards of 3201, the diamonds of 1901, the packs of\n"
               "3501, the fund 2401",
    .run = Buy,
    .any =
        [](Dice& dice) {
          return std::string("buy ") + dice.Pick({"3201", "1901", "3501", "2301", "2401", "2001", "4801", "4901"}) +
                 " " + std::to_string(1 + dice.Roll(6));
        },
});

const RegisterCommand kActivities({
    .usage = "activities",
    .purpose = "the activities that are running; \"page ID\" stands in for the page of one",
    .run = [](const CommandLine&) { return PrintActivities(); },
});

}  // namespace

Ref<ActivityRecord> FetchActivity(std::int64_t id) {
  RequestActivityById(id);
  host::Settle();
  const Ref<ActivityRecord> activity = GetActivityByActId(id);
  // The config row is required as well as the record, because code behind this, such as GetKind,
  // reads the row without a check.
  if (!activity || !GetActivityCfgById(id)) throw Refusal("no activity " + ToText(id) + " runs; see: activities");
  return activity;
}
