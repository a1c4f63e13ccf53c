/*
 * Keeps the mine war's state in gOreData and answers what the windows and the HUD ask of it.
 * ClearOreData starts a fresh store and fills in the counters' limits from the settings, so it has
 * to run before replies are taken into the counters. Mines enter through UpdateOrePointList, which
 * files them by kind and ID and follows which one is the player's own. The war's main window opens
 * only when its data has been fetched, and the red point is worked out anew from the store at each
 * call.
 */
#include "game/maze/data_ore.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/while_here.h"
#include "game/guide/function_guide.h"
#include "game/guide/guide.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/ui/window.h"

OreData gOreData;

namespace {

// A missing or unreadable setting gives 0. The unit is applied before the conversion to a whole
// number, so a fraction survives: 1.5 with a unit of 1000 gives 1500.
std::int64_t GetSetting(std::int64_t row, std::int64_t unit = 1) {
  return ToCount(ToNumber(GetBattelCfgValueById(row)).value_or(0) * static_cast<double>(unit));
}

std::int64_t GetOwnId() { return DataPlayer.GetPlayerID().value_or(0); }

// Once a week, and at the player's first entry on this device.
void ShowGrouping() {
  constexpr int kGroupingWindow = 776;
  const auto own = DataPlayer.GetPlayerID();
  // The player's ID is part of the key, so two players on one device don't share the time. Without
  // an ID the bare prefix is used.
  const std::string key = "Ore_Next_Time_" + (own ? ToText(*own) : "");
  const auto nextTime = static_cast<std::int64_t>(ToNumber(PreferencesStore.getStringForKey(key, "0")).value_or(0));
  const std::int64_t now = ServerSeconds();
  // A missing entry reads as 0 and counts as due. If 1500 is stored, the window stays away up to
  // and including second 1500 and shows again from 1501.
  if (nextTime != 0 && now <= nextTime) return;
  OpenWindow(kGroupingWindow);
  PreferencesStore.setStringForKey(key, ToText(now + timeutils::GetNextMondayTimeStamp(now)));
}

}  // namespace

void ClearOreData() {
  // The assignment also wipes the counters, so the limits below have to follow it. Replies bring
  // only remain and nextTime and would never restore them.
  gOreData = OreData();
  gOreData.refresh.max = static_cast<int>(GetSetting(BattleCfg::kMineRefreshes));
  gOreData.refresh.interval = GetSetting(BattleCfg::kMineRefreshMinutes, kMinute * kMs);
  gOreData.challenge.max = static_cast<int>(GetSetting(BattleCfg::kMineChallenges));
  gOreData.challenge.interval = GetSetting(BattleCfg::kMineChallengeMinutes, kMinute * kMs);
  // Gathering gets no interval, so its interval stays 0, which OreCounter takes as not told.
  gOreData.gather.max = static_cast<int>(GetSetting(BattleCfg::kMineGatherings));
}

// ---- The board ----

bool OrePointRecord::IsHeldBy(std::int64_t playerId) const {
  // A mine without an occupier, or whose occupier's card has no player, is held by nobody,
  // whatever ID is asked for.
  return occupier && occupier->player.player && occupier->player.player->playerId == playerId;
}

// The kind is looked up with find, so asking for an unknown one adds nothing to the board. The
// empty record is new at each call and not on the board either; changes made to it are lost.
Ref<OrePointRecord> GetOrePointData(int oreType, std::optional<std::int64_t> pointId) {
  const auto kind = gOreData.orePointDataList.find(oreType);
  const auto point =
      kind != gOreData.orePointDataList.end() && pointId ? FindRecord(kind->second, *pointId) : Ref<OrePointRecord>();
  return point ? point : MakeRef<OrePointRecord>();
}

// The point must not be null. One with ID 0 only replaces ownPointData and isn't filed under its
// kind.
void UpdateOrePointList(const Ref<OrePointRecord>& point, bool refresh) {
  auto& ofKind = gOreData.orePointDataList[point->type];
  if (point->id == 0) {
    gOreData.ownPointData = point;
  } else {
    ofKind[point->id] = point;
    const bool wasOwn = gOreData.ownPointData && gOreData.ownPointData->id == point->id;
    // A mine becomes the player's own when the player holds it, and the own mine stays so when it
    // merely has no occupier. If the own mine is 7, an update of 7 with another occupier empties
    // ownPointData, while an update of 9 held by the player makes 9 the own one.
    if (point->IsHeldBy(GetOwnId()) || (wasOwn && !point->occupier)) {
      gOreData.ownPointData = point;
    } else if (wasOwn) {
      gOreData.ownPointData = nullptr;
    }
  }
  if (refresh) PushPointDataRefresh(point->id);
}

void PushPointDataRefresh(std::optional<std::int64_t> pointId) {
  // A missing ID is treated like a negative one and posts nothing. 0 does pass, since it stands
  // for the player's own point.
  if (pointId.value_or(-1) < 0) return;
  PostEvent(EVENT_TYPE::e_event_type_ore_point_refresh, OrePointEvent{*pointId});
}

// ---- Windows ----

void OpenOreMainWindow(std::function<void()> callback, int oreType, int seniorPage) {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::ore, true)) return;
  // This runs after the replies with the main data and the formations, so the window finds both in
  // the store. The tasks are requested alongside and may come later.
  RequestOreMainData(WhileHere([=] {
    OpenWindow(OreMainParam{oreType, seniorPage});
    ShowGrouping();
    if (gOreData.stayOreType > 0) PostEvent(EVENT_TYPE::e_event_type_ore_detail_window);
    FinishUnlockGuide(TRIGGER_GUIDE::Ore_Unlock, FUNC_UNLOCK_TYPE::ore);
    if (callback) callback();
  }));
}

void ShowOreUnlockGuide() {
  ShowFunctionGuide({.guideId = TRIGGER_GUIDE::Ore_Unlock,
                     .functionId = FUNC_UNLOCK_TYPE::ore,
                     .dialogText = "loc_guide_factory_speak_1"});
}

bool CheckOreBattleHaveAttackHero() { return CheckHeroHaveAttackHero2(true, gOreData.attackList); }

int GetOreTaskRewardNum() {
  return static_cast<int>(std::ranges::count_if(gOreData.taskList, [](const auto& entry) {
    return entry.second.state == ClaimState::Claimable;
  }));
}

bool IsShowOreRedPoint() {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::ore)) return false;
  // Claimable tasks are known from two places, the pushed IDs and the fetched list. Either is
  // enough, so a push shows the point before the list is fetched again.
  return !gOreData.reciveTaskIdList.empty() || GetOreTaskRewardNum() > 0 ||
         CheckEmbattleHeroRedState(HERO_FORMATION::MINE_WAR) || IsShowBarrackRedState() ||
         !gOreData.reportIdList.empty();
}
