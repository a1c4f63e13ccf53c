/*
 * Works out what a speed-up shortens and which items of the bag can do it. GetSpeedupJob turns a
 * building, its research or a symbiosis slot into one SpeedupJob with start, finish and total
 * time. The same type codes select the fitting items in GetSpeedupItems, and ChooseSpeedupItems
 * marks a count on one of them for the given seconds.
 */
#include "game/items/speedup_job.h"

#include <algorithm>
#include <string>
#include <tuple>

#include "game/building/data_building.h"
#include "game/building/speedup_requests.h"
#include "game/common/descending.h"
#include "game/common/rounding.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_symbiosis.h"
#include "game/items/windows/window_301_item_speedup.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/codec.h"

namespace {

constexpr const char* kAnyWork = "all_speedup";

int GetType(const TRBBuilding& building) {
  using namespace ENUM_BUILDING_MODEL_ID;
  const int state = GetBuildingState(building);
  if (state == BUILDING_STATE::kBuildingState_Levelup) return SPEEDUP_TYPE::UPGRADE;
  // Only a busy building is told apart by its model below; in the remaining states the job counts
  // as building.
  if (state != BUILDING_STATE::kBuildingState_Build_Busy) return SPEEDUP_TYPE::BUILD;
  switch (building.modelId.value_or(0)) {
    case BUILDING_MODEL_ID_HeroAttackArmy:
    case BUILDING_MODEL_ID_AttackArmy:
    case BUILDING_MODEL_ID_EMPLOYATTACKBARRCK: return SPEEDUP_TYPE::TRAIN;
    case BUILDING_MODEL_ID_SoldierCenter: return SPEEDUP_TYPE::RESEARCH;
    default: return SPEEDUP_TYPE::BUILD;
  }
}

const char* GetItemType(int type) {
  switch (type) {
    case SPEEDUP_TYPE::BUILD:
    case SPEEDUP_TYPE::UPGRADE: return "build_speedup";
    case SPEEDUP_TYPE::TRAIN: return "train_speedup";
    case SPEEDUP_TYPE::RESEARCH: return "study_speedup";
    default: return kAnyWork;
  }
}

// Times from the server may be anything; these can be subtracted from each other.
std::int64_t Bound(std::int64_t time) { return ToCount(static_cast<double>(time)); }

void SetTimes(SpeedupJob& job, std::int64_t finishTime, double totalSeconds) {
  job.finishTime = Bound(finishTime);
  job.totalTime = ToCount(totalSeconds * 1000);
  // The start is derived and needn't be the real one: a job of 600 s that now ends at 1,000,000 ms
  // starts at 400,000 ms, even if it began later.
  job.startTime = job.finishTime - job.totalTime;
}

bool SetResearch(SpeedupJob& job) {
  const auto tech = MessageCodec::Decode<TRBTechnology>(GameScriptDataCenter.GetCurrentTechnology());
  if (!tech || tech->modelId.value_or(0) <= 0) return false;
  job.tech = *tech;
  // The time is read from the row one level above the stored one. Without that row the total is 0
  // and the start equals the finish.
  const auto row = GetEntityDataModel(*tech->modelId, DataPlayer.GetNationType(), tech->level.value_or(0) + 1);
  SetTimes(job, tech->completeTime.value_or(0), row ? row->doubleValue("levelup_time") : 0);
  return true;
}

SpeedupJob GetSlotJob(const SpeedupWindowParam& param) {
  SpeedupJob job{.type = SPEEDUP_TYPE::SYMBIOSIS};
  const auto slot = GetHeroSymbiosisSlotInfoById(param.symbiosisSlot);
  SetTimes(job, slot ? slot->endTime : 0, ToNumber(GetHeroCommonCfg(HeroCfg::kSymbiosisRest)).value_or(0) * kMinute);
  return job;
}

}  // namespace

std::optional<SpeedupJob> GetSpeedupJob(const SpeedupWindowParam& param) {
  // An id of -1 means no building: the slot in param is used instead.
  if (param.id == -1) return GetSlotJob(param);
  SpeedupJob job{.building = GetBuildingById(param.id)};
  job.type = GetType(job.building);
  const std::int64_t finishTime = job.building.completeTime.value_or(0);
  if (job.type == SPEEDUP_TYPE::RESEARCH) {
    if (!SetResearch(job)) return {};
  } else if (job.type == SPEEDUP_TYPE::TRAIN) {
    const std::int64_t startTime = Bound(job.building.startTime.value_or(0)),
                       plannedTime = Bound(job.building.origCompleteTime.value_or(0));
    job.finishTime = Bound(finishTime);
    job.totalTime = plannedTime - startTime;
    // Training has a planned end to go by. Started at 10,000, planned to end at 16,000 and now
    // ending at 14,000, it has 2,000 saved; the start moves back to 8,000, which again is finish
    // minus total.
    job.startTime = startTime - (plannedTime - job.finishTime);
  } else {
    SetTimes(job, finishTime, GetBuildingJobSeconds(job.building));
  }
  return job;
}

std::vector<SpeedupItem> GetSpeedupItems(int type) {
  const std::string own = GetItemType(type);
  std::vector<SpeedupItem> items;
  for (const auto& item : gPlayerData.items) {
    const auto row = GetItemById(item->itemId);
    if (!row || item->count <= 0) continue;
    const std::string& itemType = row->strValue("item_type");
    if (itemType == own || itemType == kAnyWork) items.push_back({.item = item, .row = row});
  }
  std::ranges::stable_sort(items, {}, [&](const SpeedupItem& item) {
    return std::tuple(item.row->strValue("item_type") != own, item.row->intValue("item_rank"));
  });
  return items;
}

void ChooseSpeedupItems(std::vector<SpeedupItem>& items, int type, std::int64_t seconds) {
  const std::string own = GetItemType(type);
  // Pointers into items, so the marks land in the caller's list while its own order stays as it
  // is.
  std::vector<SpeedupItem*> order;
  for (SpeedupItem& item : items) {
    item.costItemCount = 0;
    // Pieces without a duration are left out, which also keeps the division below from dividing by
    // zero.
    if (GetSpeedupSeconds(item.item->itemId) > 0) order.push_back(&item);
  }
  if (order.empty()) return;
  std::ranges::stable_sort(order, {}, [&](const SpeedupItem* item) {
    return std::tuple(Descending(item->row->intValue("item_para3")), item->row->strValue("item_type") != own,
                      item->row->intValue("item_rank"));
  });
  for (SpeedupItem* item : order) {
    const std::int64_t each = GetSpeedupSeconds(item->item->itemId);
    // The longest piece that still fits wins and the rest stay unmarked: for 4000 seconds with
    // pieces of 3600 and 300, one of 3600 is marked and 400 seconds remain.
    if (each > seconds) continue;
    item->costItemCount = LimitSpeedupCount(item->item->itemId, std::min(item->item->count, seconds / each));
    return;
  }
  // The sort puts the shortest last, so one of these is marked when nothing fits.
  order.back()->costItemCount = 1;
}

std::int64_t GetSpeedupSeconds(std::int64_t itemId) {
  const auto row = GetItemById(itemId);
  return row ? std::max<std::int64_t>(row->intValue("item_para3"), 0) : 0;
}

std::int64_t LimitSpeedupCount(std::int64_t itemId, std::int64_t count) {
  const auto row = GetItemById(itemId);
  const std::int64_t most = row ? row->intValue("batch_limited") : 0;
  // Zero or less in batch_limited means no limit.
  return most > 0 ? std::min(count, most) : count;
}
