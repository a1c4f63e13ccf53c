// The red points of the activities. Most kinds' rules are with their data (game/activity/red_rules.h); here are those
// that only need to look at the record.
#include <algorithm>
#include <map>

#include "game/activity/activity_details.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/page_red.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/items/items.h"
#include "game/task/data_task.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/config_table.h"

namespace {

// The rules by module ID. The map is made on first use because RegisterActivityRed objects in
// several source files fill it during static initialization, whose order across files isn't set; a
// plain global might not exist yet.
std::map<int, RegisterActivityRed::Rule>& GetRules() {
  static std::map<int, RegisterActivityRed::Rule> rules;
  return rules;
}

// A missing key and a stored false both count as not set.
template <class Key> bool IsSet(const std::map<Key, bool>& marks, Key key) {
  const auto found = marks.find(key);
  return found != marks.end() && found->second;
}

// ---- Rules ----

const RegisterActivityRed kContact(ActivityType::vipContect, [](const ActivityRecord&) { return true; });

const RegisterActivityRed kNoodles(ActivityType::riceNoddles, [](const ActivityRecord&) {
  return GetItemNum(Rice_Noddle_ItemId) > 0;
});

const RegisterActivityRed kBingo(ActivityType::bingo, [](const ActivityRecord& activity) {
  return GetBingoRed(activity.activityId);
});

const RegisterActivityRed kLimitGift(ActivityType::limitGift, [](const ActivityRecord& activity) {
  return GetLimitGift(activity.activityId);
});

// A channel that the player has joined rewards him once.
const RegisterActivityRed kCommunity(ActivityType::community, [](const ActivityRecord& activity) {
  constexpr int kChannels = 3;
  if (!activity.community) return false;
  // Channels count from 1. If channel 2 is in channelDetails and awardDetails has no true mark for
  // it, the red point shows whatever the other channels say.
  for (int channel = 1; channel <= kChannels; ++channel) {
    if (activity.community->channelDetails.contains(channel) && !IsSet(activity.community->awardDetails, channel)) {
      return true;
    }
  }
  return false;
});

const RegisterActivityRed kBind(ActivityType::bind, [](const ActivityRecord& activity) {
  return activity.bind && activity.bind->isBind && !activity.bind->awarded;
});

const RegisterActivityRed kLoginReward(ActivityType::loginReward, [](const ActivityRecord& activity) {
  return activity.accLogin2 && HasClaimableTask(activity.accLogin2->tasks);
});

// Only the server knows.
bool KeepRed(const ActivityRecord& activity) { return activity.showRed; }
// These rules hand back the stored showRed, so SetActivityShowRed writes the same value again and
// only its event has an effect.
const RegisterActivityRed kCorpsSLG(ActivityType::corpSLG, KeepRed);
const RegisterActivityRed kHeroStar(ActivityType::heroStar, KeepRed);

const RegisterActivityRed kTournament(ActivityType::topPvp, [](const ActivityRecord& activity) {
  if (!activity.topArena) return false;
  const bool isHero = IsTopPvpHeroKind(activity.activityId);
  // A copy of the clock, so the change of stage below counts for this check only.
  TopPvpClock clock = GetTopPvpClock(*activity.topArena, isHero);
  // Between two stages the player can set up his teams for the next one.
  if (clock.stateNum == TopPvpClock::kOver) clock.stateNum = TopPvpClock::kTeams;
  return TopPvpGetTabRed(*activity.topArena, clock, isHero);
});

}  // namespace

// One rule for each type: a second registration of the same type replaces the first.
RegisterActivityRed::RegisterActivityRed(int activityType, Rule isRed) { GetRules()[activityType] = isRed; }

// ---- The activities ----

bool UpdateActivityRed(std::int64_t actId) {
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  const Ref<ConfigRow> row = GetActivityCfgById(actId);
  if (!activity || !row) return false;
  // The way to a rule is activity ID, config row, module_id, rule. A type without a rule has no
  // red point.
  const auto rule = GetRules().find(row->int32Value("module_id"));
  return rule != GetRules().end() && rule->second(*activity);
}

void SetActivityShowRed(std::int64_t actId) {
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  if (!activity) return;
  // Stored before the event goes out, so that listeners reading showRed see the new value. The
  // event is posted even if the value hasn't changed.
  activity->showRed = UpdateActivityRed(actId);
  PostEvent(EVENT_TYPE::e_event_type_activity_red_point_update);
}

bool GetActivityHUDRed(int funcId) {
  // Reads the stored showRed and runs no rules, so it is as recent as the last SetActivityShowRed.
  // funcId is matched with the row's type, not with its module_id.
  return std::ranges::any_of(gActivityData.activities, [funcId](const auto& held) {
    const Ref<ConfigRow> row = GetActivityCfgById(held.first);
    return row && row->intValue("type") == funcId && held.second && held.second->showRed;
  });
}

bool HasClaimableTask(const std::vector<Ref<TaskRecord>>& tasks) {
  return std::ranges::any_of(tasks, [](const auto& task) { return task && task->state == TaskRecord::kClaimable; });
}

// ---- Bingo ----

bool GetBingoRed(std::int64_t actId) {
  constexpr int kLines = 9;
  for (int line = 1; line <= kLines; ++line) {
    if (GetBingoRedRewardByIdx(actId, line)) return true;
  }
  return false;
}

bool GetBingoRedRewardByIdx(std::int64_t actId, int idx) {
  const Ref<BingoRecord> bingo = FindDetails(actId, &ActivityRecord::bingo);
  return bingo && bingo->totalScore >= idx && !Holds(bingo->claimed, idx);
}

// ---- Limited gifts ----

bool GetLimitGift(std::int64_t actId) {
  if (!GetActivityByActId(actId)) return false;
  const auto& bought = GetDetails(actId, &ActivityRecord::limitGift).gifts;
  return std::ranges::any_of(
      TD.getTable("ct_activity_universal_gift").rowsInt("activity_id", actId), [&](const auto& row) {
        // Gifts with a recharge_id don't count for the red point.
        if (row->intValue("recharge_id") > 0) return false;
        const auto gift = std::ranges::find(bought, row->intValue("id"), &BoughtGift::id);
        // A gift that isn't in the bought list counts as bought 0 times. With buy_nums 2, a
        // buyCount of 1 still shows red and 2 doesn't.
        return (gift == bought.end() ? 0 : gift->buyCount) < row->intValue("buy_nums");
      });
}
