/*
 * Keeps the state of the alliance's rallies in one global store, where lists hold the order and
 * maps by id serve the lookups. Both refer to the same records, so a change made through one shows
 * in the other. The update functions have to change list and map together; some also pass plants
 * to the host's map or post events for the windows.
 */
#include "game/gve/data_gve.h"

#include <algorithm>
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/guide/scenes.h"
#include "game/gve/windows/window_730_corps_gve_find.h"
#include "game/player/func_unlock.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/net/codec.h"
#include "host/net/network.h"
#include "host/scene.h"
#include "host/ui/window.h"

GVEData gGVEData;

void ClearGVEData() { gGVEData = GVEData(); }

// ---- Looking up ----

Ref<TRBGvePoint> GetRallyPointDataByPointId(std::int64_t pointId) {
  return FindRecord(gGVEData.rallyPointCache, pointId);
}

Ref<TRBGvePoint> GetNotLookedRallyPointData() {
  const auto found = std::ranges::find_if(gGVEData.rallyPointList, [now = ServerSeconds()](const auto& point) {
    // The end is exclusive: a plant from 100 to 200 is found at 100 and at 199, but not at 200. A
    // rallyId of -1 marks it as new; looking at it or creating a rally on it replaces that value.
    return point->startAt.value_or(0) <= now && now < point->endAt.value_or(0) && point->rallyId == -1;
  });
  return found == gGVEData.rallyPointList.end() ? Ref<TRBGvePoint>() : *found;
}

void ShowFoundPlant() {
  const auto plant = GetNotLookedRallyPointData();
  const std::int64_t id = plant ? plant->pointId.value_or(0) : 0;
  if (id == 0) gGVEData.toldPlant = 0;  // the next one may come to the same point
  // Covers both no plant (0 equals the 0 just stored) and a plant already told of. If point 7 is
  // new, 7 differs from 0 and the checks go on; once told, 7 equals 7 in the next frames.
  if (id == gGVEData.toldPlant) return;
  if (GetCurSceneType() != SCENE_TYPE::SCENE_MAIN_CITY || !IsSceneView() || DataPlayer.IsInGuideStatus()) return;
  if (SceneManager.IsSwitching() || host::IsBusy()) return;  // he may be leaving, and would hardly see it
  if (!IsHasCorps()) return;                                 // nobody to go there with
  // Stored only after all the checks, so a plant that appears at a bad moment is announced later,
  // if it is still new and standing.
  gGVEData.toldPlant = id;
  OpenWindow(RallyFindParam{plant});
}

int GetCorpsRallyRedPointNum() {
  return IsFuncOpen(FUNC_UNLOCK_TYPE::corpsAssemble) ? static_cast<int>(gGVEData.notReadRallyIdList.size()) : 0;
}

Ref<RallyRecord> GetRallyDataById(std::int64_t rallyId) { return FindRecord(gGVEData.rallyCache, rallyId); }

int GetRallyMemberCount(std::int64_t rallyId) {
  const auto rally = GetRallyDataById(rallyId);
  return rally ? rally->joined : 0;
}

Ref<RallyRecord> GetRallyDataByPointId(std::int64_t pointId) {
  const auto found = std::ranges::find_if(gGVEData.rallyList, [pointId](const auto& rally) {
    // leaderInfo is optional, so a rally without it is passed over, even if the player leads it.
    return rally->leaderInfo && rally->leaderInfo->initiator.playerId == DataPlayer.GetPlayerID() &&
           rally->leaderInfo->mapPointId == pointId;
  });
  return found == gGVEData.rallyList.end() ? Ref<RallyRecord>() : *found;
}

Ref<RallyDetail> GetRallyDetailDataById(std::int64_t rallyId) { return FindRecord(gGVEData.rallyDetailCache, rallyId); }

int GetNewRecordNumByRallyId(std::int64_t rallyId) {
  const auto found = gGVEData.rallyMapDataCache.find(rallyId);
  // Records can stay in the cache after the player has left, since UpdateMyJoinRallyId doesn't
  // drop them. They no longer count then.
  if (!GetIsJoinRally(rallyId) || found == gGVEData.rallyMapDataCache.end()) return 0;
  return static_cast<int>(found->second.size());
}

// ---- Storing what the server sends ----

void TellRallyPoint(const TRBGvePoint& point) { GameScriptDataCenter.UpdateGvePointData(MessageCodec::Encode(point)); }

void UpdateRallyPointList(std::vector<Ref<TRBGvePoint>> list) {
  auto& cache = gGVEData.rallyPointCache;
  cache.clear();
  // Filled before the list is moved away below. Points without an id would share the key 0, where
  // the last one wins.
  for (const auto& point : list) cache[point->pointId.value_or(0)] = point;
  gGVEData.rallyPointList = std::move(list);
  // The host's points are cleared first, so that plants missing from the new list vanish from its
  // map. The loop reads the stored list because the parameter has been moved from.
  DataWorldMap.ClearGvePointData();
  for (const auto& point : gGVEData.rallyPointList) TellRallyPoint(*point);
}

void UpdateMyJoinRallyId(std::vector<std::int64_t> ids) {
  // The set copies the ids before the vector is moved; the other way round it would stay empty.
  gGVEData.myJoinRallyCache = {ids.begin(), ids.end()};
  gGVEData.myJoinRallyIds = std::move(ids);
}

void UpdateRallyList(std::vector<Ref<RallyRecord>> list) {
  StoreRecords(gGVEData.rallyList, gGVEData.rallyCache, &RallyRecord::rallyId, std::move(list));
}

void DeleteOneRally(std::int64_t rallyId) {
  DropRecord(gGVEData.rallyList, gGVEData.rallyCache, &RallyRecord::rallyId, rallyId);
}

void UpdateOneRallyDetailData(const Ref<RallyDetail>& detail, bool isUpdateRallyList) {
  if (!detail || !detail->rally) return;
  const Ref<RallyRecord> rally = detail->rally;
  // The detail is kept in either case. Answers to the player's own requests stop after this and
  // leave the alliance's list and the unread ids alone.
  gGVEData.rallyDetailCache[rally->rallyId] = detail;
  if (!isUpdateRallyList) return;
  // Has to be read before StoreRecord, which would make every rally look known.
  const bool isNew = !gGVEData.rallyCache.contains(rally->rallyId);
  StoreRecord(gGVEData.rallyList, gGVEData.rallyCache, &RallyRecord::rallyId, rally);
  if (!isNew) return PostEvent(EVENT_TYPE::e_event_type_gve_update_rally_detail);
  // A new rally counts as unread only if the player could still join it for a reward. With a limit
  // of 3, being in 2 rallies passes and being in 3 doesn't. The events below are posted either
  // way.
  const bool canJoin = std::ssize(gGVEData.myJoinRallyIds) < GetCorpsLimit(CORPS_CONST_KEY::rally_join_max);
  if (gGVEData.todayRewardRemain > 0 && canJoin) gGVEData.notReadRallyIdList.push_back(rally->rallyId);
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_add_new_rally);
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_update_not_read_rally_num);
}

void AddOneRecrodByRallyId(std::int64_t rallyId, const RallyBattleRecord& record) {
  if (GetIsJoinRally(rallyId)) gGVEData.rallyMapDataCache[rallyId].push_back(record);
}

void ClearNewRecordNumByRallyId(std::int64_t rallyId) {
  const auto found = gGVEData.rallyMapDataCache.find(rallyId);
  if (found == gGVEData.rallyMapDataCache.end()) return;
  found->second.clear();
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_update_hud_record);
}

void ClearNotReadRallyIdList() {
  gGVEData.notReadRallyIdList.clear();
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_update_not_read_rally_num);
}

void SetRallyDataLooked(std::int64_t rallyId) {
  const auto rally = GetRallyDataById(rallyId);
  if (rally && rally->leaderInfo) rally->leaderInfo->isLooked = true;
}
