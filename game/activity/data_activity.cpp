/*
 * Keeps the server's activities and offered gifts in gActivityData, and answers which of them run,
 * are listed or have a reward left. Look-ups by kind go through ActivityMap::OfKind, which groups
 * the records by module_id, and then drop those that have ended. GetActivityByFuncId walks the
 * records itself and joins each with its rows to make a tab. UpdateConditionGiftData has to take
 * in the gifts first, because it works out the end times that GetConditionGiftData filters by.
 */
#include "game/activity/data_activity.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "game/activity/activity_details.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

ActivityData gActivityData;

namespace {

bool IsRunning(const ActivityRecord& record, double now) {
  // An endless activity may have -1 as its end time, which would look long past, so its duration
  // is asked as well.
  return record.duration == ActivityRecord::kEndless || record.endTime > now;
}

// A reward of the growth fund that the player's level has opened, whether he has bought the fund or not.
const RegisterActivityRed kGrowthRed(ActivityType::growth, [](const ActivityRecord& activity) {
  // At level 12, an unclaimed row with player_lv 10 gives the red point, and one with 15 doesn't.
  return std::ranges::any_of(GetGrowthCfg(), [&](const auto& row) {
    return row->intValue("player_lv") <= DataPlayer.GetPlayerLevel() &&
           !IsReceiveGrowthReward(activity.activityId, row->intValue("id"));
  });
});

}  // namespace

void ClearPayActivityCommandData() {
  // A login brings what was bought before it, and may be that of another player: nobody waits for it any more.
  const int credited = gActivityData.paySuccess + 1;
  // This resets paySuccess too, so the raised count is put back afterwards: 4 before the login
  // becomes 5.
  gActivityData = {};
  gActivityData.paySuccess = credited;
}

// ---- Activities ----

const std::vector<Ref<ActivityRecord>>& ActivityMap::OfKind(int activityType) const {
  const ConfigTable& table = TD.getTable("ct_activity");
  const Ref<ConfigRow> firstRow = table.m_rows.empty() ? Ref<ConfigRow>() : table.m_rows.front();
  // The index is empty after a record was added or erased. Another first row means that the table
  // was reloaded, and the kinds may differ.
  if (byKind_.empty() || firstRow != firstRow_) {
    byKind_.clear();
    firstRow_ = firstRow;
    for (const auto& [id, record] : records_) {
      const Ref<ConfigRow> row = table.row(id);
      if (row && record) byKind_[row->int32Value("module_id")].push_back(record);
    }
  }
  // A kind without records gets an empty list here, so there is always one to refer to. The
  // reference holds only until the index is next cleared: don't add or erase activities while
  // using it.
  return byKind_[activityType];
}

Ref<ActivityRecord> GetActivityByActId(std::int64_t actId) {
  const auto found = gActivityData.activities.find(actId);
  return found == gActivityData.activities.end() ? Ref<ActivityRecord>() : found->second;
}

bool GetActivityIsOpen(std::int64_t activityId) { return static_cast<bool>(GetActivityByActId(activityId)); }

bool checkActivityBossJoinHero(std::int64_t actId, std::int64_t heroModelId) {
  return Holds(GetDetails(actId, &ActivityRecord::bossChallenge).heroModelId, heroModelId);
}

int GetInvasionDifficulty(std::int64_t score) {
  // With unlock scores 0, 100 and 300 for the IDs 1 to 3, a score of 150 gives 2. The rows may be
  // in any order.
  std::int64_t difficulty = 1;
  for (const auto& row : TD.getTable("ct_slg_invasion_difficulty").m_rows) {
    if (row->intValue("unlock_score") <= score) difficulty = std::max(difficulty, row->intValue("id"));
  }
  return static_cast<int>(difficulty);
}

std::vector<Ref<ActivityRecord>> GetActivityListByModuleId(int activityType) {
  std::vector<Ref<ActivityRecord>> running;
  // One time for the whole list, so that all records are judged by the same moment.
  const double now = ExactServerSeconds();
  for (const auto& record : gActivityData.activities.OfKind(activityType)) {
    if (IsRunning(*record, now)) running.push_back(record);
  }
  return running;
}

Ref<ActivityRecord> GetActivityByModuleId(int activityType) {
  const double now = ExactServerSeconds();
  for (const auto& record : gActivityData.activities.OfKind(activityType)) {
    if (IsRunning(*record, now)) return record;
  }
  return {};
}

std::vector<ActivityTab> GetActivityByFuncId(int funcId) {
  // Rice noodle orders can only be traded in on one channel.
  const auto isListed = [](std::int64_t kind, std::int64_t activityId) {
    switch (kind) {
      case ActivityType::growth: return GrowthIsOpen(activityId);
      case ActivityType::riceNoddles: return PreferencesStore.getStringForKey("userChannelKey") == "morvastile";
      default: return true;
    }
  };
  std::vector<ActivityTab> tabs;
  for (const auto& [id, record] : gActivityData.activities) {
    // The activity's row names its HUD entry and kind, and the row of that kind gives the order
    // and layout of the tab. Without both there is no tab.
    const Ref<ConfigRow> row = GetActivityCfgById(id);
    if (!record || !row || row->intValue("type") != funcId) continue;
    const std::int64_t kind = row->intValue("module_id");
    const Ref<ConfigRow> module = GetActivityModuleCfg(kind);
    // An entry disappears in the last second of its activity.
    const bool isRunning =
        record->duration == ActivityRecord::kEndless || std::floor(record->endTime - ExactServerSeconds()) > 0;
    if (!module || !isRunning || !isListed(kind, id)) continue;
    tabs.push_back(
        {.tOrder = module->intValue("order"),
         .data = row,
         .showRed = record->showRed,
         .activityId = id,
         .aniName = module->strValue("ui_type")});
  }
  // The order of the kind goes before that of the activity: (2, 9) stands before (3, 1). Ties keep
  // the ascending IDs of the map.
  const auto place = [](const ActivityTab& tab) { return std::tuple(tab.tOrder, tab.data->intValue("order")); };
  std::ranges::stable_sort(tabs, {}, place);
  return tabs;
}

void DeleteActivityByCode(std::int64_t code) {
  for (const auto& record : gActivityData.activities.OfKind(ActivityType::vipContect)) {
    // Copied, because erasing clears the index that this loop runs over. The loop must end right
    // after that for the same reason, so one call drops one activity at most.
    const std::int64_t id = record->activityId;
    // The row exists, since OfKind leaves out records without one. A param2 that is no number
    // matches no code.
    if (ToNumber(GetActivityCfgById(id)->strValue("param2")) != static_cast<double>(code)) continue;
    gActivityData.activities.erase(id);
    PostEvent(EVENT_TYPE::e_event_type_activity_delete);
    return;
  }
}

// ---- Offered gifts ----

void UpdateConditionGiftData(const std::vector<Ref<ConditionGiftRecord>>& gifts) {
  auto& held = gActivityData.facConditionGift;
  for (const auto& gift : gifts) {
    // The start is in milliseconds and the duration in seconds: 1500 and 60 give 61.5.
    gift->endTime = gift->startAt / 1000.0 + gift->duration;
    const auto same = std::ranges::find(held, gift->id, [](const auto& one) { return one->id; });
    if (same == held.end()) {
      held.push_back(gift);
    } else {
      *same = gift;
    }
  }
  // Sorted again after each update, since a replaced gift may bring a new start.
  std::ranges::stable_sort(held, std::ranges::greater(), [](const auto& gift) { return gift->startAt; });
}

std::vector<Ref<ConditionGiftRecord>> GetConditionGiftData() {
  std::vector<Ref<ConditionGiftRecord>> gifts = gActivityData.facConditionGift;
  // This filters a copy: gifts that are sold out or over stay in facConditionGift.
  std::erase_if(gifts, [now = ExactServerSeconds()](const auto& gift) {
    return gift->buyNum >= gift->maxNum || gift->endTime <= now;
  });
  return gifts;
}

void UpdateConditionGiftCount(std::int64_t id) {
  for (const auto& gift : gActivityData.facConditionGift) {
    // The records are shared, so a list that GetConditionGiftData returned earlier sees the new
    // number too.
    if (gift->id == id) ++gift->buyNum;
  }
}

// ---- The growth fund ----

bool GetGrowthIsPay(std::int64_t actId) { return GetDetails(actId, &ActivityRecord::growth).recharge; }

bool IsReceiveGrowthReward(std::int64_t actId, std::int64_t rewardId) {
  return Holds(GetDetails(actId, &ActivityRecord::growth).claimed, rewardId);
}

bool GrowthIsOpen(std::int64_t actId) {
  const Ref<ActivityRecord> record = GetActivityByActId(actId);
  if (!record || !record->growth) return true;
  // Rewards above the player's level count as well, so the fund stays open until every row is
  // claimed.
  return std::ranges::any_of(TD.getTable("ct_recharge_growth").m_rows, [&](const auto& row) {
    return !IsReceiveGrowthReward(actId, row->intValue("id"));
  });
}
