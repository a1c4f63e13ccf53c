/*
 * Prices a draw, checks that new heroes fit and counts down to a pool's next free draw.
 * GetRecruitCost compares the price with the bag, and GetRecruitCostText colours the number by
 * that result. FreeDrawTimer needs Start for the pool first; HasEnded and IsFree then work on the
 * time it stored.
 */
#include "game/heroes/windows/roster/recruit_draws.h"

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/recruit.h"
#include "game/items/items.h"
#include "host/config_table.h"
#include "host/ui/node.h"

RecruitCost GetRecruitCost(const ConfigRow& pool, int recruitType) {
  RecruitCost cost{.itemId = pool.intValue("required_item"),
                   .requireNum = pool.intValue(recruitType == RecruitType::ten ? "multi_cost" : "single_cost")};
  cost.sufficient = GetItemNum(cost.itemId) >= cost.requireNum;
  return cost;
}

std::string GetRecruitCostText(const RecruitCost& cost) {
  const char* picture =
      cost.itemId == ITEM_TYPES::item_commander_recruit_common
          ? "{T=rich/btn_consume_11_recruit_low.png}"
          : "{T=rich/btn_consume_11_recruit_high.png}";
  return std::string(picture) + (cost.sufficient ? "{C=#FFFFFF} X" : "{C=#ef201a} X") + ToText(cost.requireNum);
}

bool HasRoomForHeroes(int draws) {
  // With 95 heroes and a capacity of 100, one draw passes and ten are refused.
  if (static_cast<int>(gHeroData.heroes.size()) + draws <= gHeroData.capacity) return true;
  WarnKey("loc_shard_compose_space_not_enough");
  return false;
}

void FreeDrawTimer::Start(const RecruitPoolRecord& pool) {
  // With a free draw left or the time already past, the timer doesn't run and HasEnded reports
  // nothing.
  const bool isWaiting = pool.freeTimes <= 0 && pool.refreshTime > ServerMilliseconds();
  freeTime_ = isWaiting ? pool.refreshTime : 0;
  label_->setVisible(isWaiting);
}

bool FreeDrawTimer::HasEnded() {
  if (freeTime_ == 0) return false;
  const std::int64_t rest = freeTime_ - ServerMilliseconds();
  if (rest <= 0) {
    // Makes later calls return false and lets IsFree say yes.
    freeTime_ = 0;
    return true;
  }
  label_->setString(tr("loc_commander_recruit_freetime_count", {timeutils::FormatTimePeriod(rest / 1000).text}));
  return false;
}

bool FreeDrawTimer::IsFree(const ConfigRow& pool) const {
  constexpr int kNever = -1;
  // Such a pool has no free draws, even with the timer at rest.
  return freeTime_ == 0 && pool.intValue("free_time") != kNever;
}
