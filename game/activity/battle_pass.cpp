// The battle passes: what waits to be claimed.
#include <algorithm>

#include "game/activity/activity_details.h"
#include "game/activity/config/config_events.h"
#include "game/activity/page_red.h"
#include "game/activity/red_rules.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"

namespace {

// Not 0, because level 0 is a real level whose reward can wait to be claimed.
constexpr int kNone = -1;

// Of either kind of pass; null before its details have come.
const BattlePassAwards* FindAwards(const ActivityRecord& activity) {
  // The record keeps ownership of the awards, so the pointer is good only as long as the activity
  // is held.
  if (activity.battlePass) return activity.battlePass.get();
  return activity.battlePassBox.get();
}

const RegisterActivityRed kPassRed(ActivityType::battlePass, [](const ActivityRecord& activity) {
  const std::int64_t actId = activity.activityId;
  return GetBattlePassLevelRed(actId) != kNone || GetBattlePassTaskRed(actId) || GetBattlePassShopRed();
});

const RegisterActivityRed kBoxPassRed(ActivityType::battlePassBox, [](const ActivityRecord& activity) {
  const Ref<BattlePassBoxRecord> pass = activity.battlePassBox;
  // The test of pass comes first because the task lists are read from it. Daily and target tasks
  // are checked separately; one claimable task in either is enough.
  return pass && (GetBattlePassLevelRed2(activity.activityId) != kNone || GetBattlePassTaskRed2(pass->dailyTasks) ||
                  GetBattlePassTaskRed2(pass->targetTasks));
});

}  // namespace

// ---- Levels ----

int GetBattlePassLevelRed(std::int64_t actId) {
  const Ref<BattlePassRecord> pass = FindDetails(actId, &ActivityRecord::battlePass);
  // Counts up from 0 to the reached level, inclusive, and so finds the lowest waiting reward. At
  // level 2 with everything claimed for 0 and 1, it returns 2. Without details the loop doesn't
  // start.
  for (int level = 0; pass && level <= pass->level; ++level) {
    if (GetBattlePassLevelRedByLevel(actId, level)) return level;
  }
  return kNone;
}

int GetBattlePassLevelRed2(std::int64_t actId) {
  // Marks the row of the box in the level table. It equals kNone by value, but one is a level in a
  // row and the other a result.
  constexpr int kBox = -1;
  const Ref<BattlePassBoxRecord> pass = FindDetails(actId, &ActivityRecord::battlePassBox);
  if (!pass) return kNone;
  // The order of the rows matters, since the row of the box ends the search. With a score of 250
  // and rows needing 100, 200 and 300, the first two can be returned and the third is passed over.
  for (const auto& row : GetBattlePassLevelCfgList(actId)) {
    const int level = row->int32Value("level");
    const std::int64_t needed = row->intValue("exp");
    if (level == kBox) {
      if (pass->boxScore >= needed) return kNone;  // no red point for rewards after a box that can be opened
    } else if (pass->score >= needed && GetBattlePassLevelRedByLevel(actId, level)) {
      return level;
    }
  }
  return kNone;
}

bool GetBattlePassLevelRedByLevel(std::int64_t actId, int level) {
  return GetBattlePassLevelRedByType(actId, level, BattlePassReward::Free) ||
         GetBattlePassLevelRedByType(actId, level, BattlePassReward::Paid);
}

bool GetBattlePassLevelRedByType(std::int64_t actId, int level, BattlePassReward rewardType) {
  const Ref<ActivityRecord> activity = GetActivityByActId(actId);
  const BattlePassAwards* awards = activity ? FindAwards(*activity) : nullptr;
  if (!awards) return false;
  // Whether the level has been reached isn't checked here. GetBattlePassLevelRed and
  // GetBattlePassLevelRed2 make sure of that before they ask; other callers must do the same.
  if (rewardType == BattlePassReward::Free) return !Holds(awards->freeAwardId, level);
  return awards->paid && !Holds(awards->paidAwardId, level);
}

// ---- Tasks ----

bool BattlePassTaskIsUnlock(std::int64_t taskId) {
  const Ref<ConfigRow> row = GetBattlePassTaskCfg(taskId);
  const auto parts = row ? split(row->strValue("task_unlock"), ",") : std::vector<std::string>();
  // "1,10" asks for player level 10, "2,5" for headquarters level 5. A missing row, a single part
  // or an unreadable level leaves the task locked.
  const auto level = parts.size() > 1 ? ToNumber(parts[1]) : std::nullopt;
  if (!level) return false;
  switch (ToWholeNumber(parts[0]).value_or(0)) {
    case 1: return DataPlayer.GetPlayerLevel() >= *level;
    case 2: return DataBuilding.GetPlayerHQLevel() >= *level;
    default: return false;
  }
}

bool GetBattlePassTaskRed(std::int64_t actId) {
  return GetBattlePassTaskRed2(GetDetails(actId, &ActivityRecord::battlePass).tasks);
}

bool GetBattlePassTaskRed2(const std::vector<Ref<TaskRecord>>& tasks) { return HasClaimableTask(tasks); }

// ---- The shop ----

void CheckGetBattlePassShopRed(std::int64_t actId, int oldLevel, int newLevel) {
  if (!GetActivityByActId(actId)) return;
  const auto isNew = [=](const auto& goods) {
    const std::int64_t level = goods->intValue("unlock_level");
    // The old level is excluded and the new one included: a step from 3 to 5 counts goods of
    // levels 4 and 5, but not those of 3, which were there before.
    return level > oldLevel && level <= newLevel;
  };
  // Only ever switches the red point on; without new goods an earlier one stays.
  if (std::ranges::any_of(GetBattlePassGoodsCfgList(actId), isNew)) SetBattlePassShopRed(true);
}

void SetBattlePassShopRed(bool isRed) { gActivityData.battlePassShopRed = isRed; }

// The argument is ignored: one flag serves all passes.
bool GetBattlePassShopRed(std::int64_t) { return gActivityData.battlePassShopRed; }
