// The ways onto the map and off it. Each one refreshes the player's own state there.
#include <utility>

#include "game/capital/data_capital.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/undo.h"
#include "game/common/while_here.h"
#include "game/guide/scenes.h"
#include "game/player/func_unlock.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/map_messages.h"
#include "host/net/network.h"
#include "host/place.h"
#include "host/scene.h"

namespace {

void BuildLayout() {
  DataSLGCreateUnit::ClearDecorationData();
  DataSLGCreateUnit::InitDecorationData();
  gSLGData.isLoadMapData = false;
}

// Which map the player is on.
void StoreMap(const SLGEnterReply& reply) {
  // A player who enters it again before it has loaded needs its layout all the same.
  gSLGData.isLoadMapData = reply.mapId > 0 && (gSLGData.isLoadMapData || reply.mapId != gSLGData.mapId);
  if (reply.mapId != gSLGData.mapId) ArdarForgetUnitDetails();
  gSLGData.mapId = reply.mapId;
  gSLGData.movedTo.reset();
  if (!reply.mapDesc.empty()) gSLGData.mapDesc = reply.mapDesc;
  gSLGData.freeMigrate = reply.freeMigrate;
  const SLGMapDesc* desc = GetCurrentSLGMapDesc();
  if (!desc) return;
  gSLGData.isKVk = desc->type == "kvk";
  gSLGData.isCapital = desc->type == "capital";
  gSLGData.migrateCount = desc->migrateCount;
}

void StoreSnapshot(const SLGEnterReply& reply) {
  UpdateSLGTroop(reply.troop);
  UpdateSLGMarch(reply.march);
  if (!reply.kvkAlliInfo.empty()) UpdateSLGKVKAlliInfo(reply.kvkAlliInfo);
  UpdateCapitalAlliInfo(reply.capitalAlliInfo);
  if (!reply.member.empty()) UpdateSLGKVKMemberPos(reply.member);
  if (!reply.flags.empty()) UpdateSLGKVKFlag(reply.flags);
  if (reply.task) UpdateSLGKVKTask(*reply.task);
  ArdarUpdateUnitDetails(reply.details);
  UpdatePartSLGUnit({reply.selfCity});
  gCapitalData.capitalInfo = reply.capitalAlliance ? *reply.capitalAlliance : CapitalAllianceRecord();
  gSLGData.energyData = reply.energy;
  gSLGData.assemblePower = reply.assemblePower;
  gSLGData.selfShadowPoint = reply.selfShadowPoint;
  gSLGData.mapCapitalFreeMigrateCfgId = reply.mapCapitalFreeMigrateCfgId;
}

int GetSceneOfMap() {
  if (gSLGData.isKVk) return SCENE_TYPE::SCENE_SLG_KVK;
  return gSLGData.isCapital ? SCENE_TYPE::SCENE_SLG_CAPITAL : SCENE_TYPE::SCENE_SLG_UNION;
}

void GoToMap(std::function<void()> callback) {
  constexpr int kOrder = 50, kNoEvent = -1;
  SceneManager.PushLoadingCommand(kOrder, "Load SLG Map Data", kNoEvent, [] {
    if (gSLGData.isLoadMapData) BuildLayout();
    UpdateBuildingAlliInfo();
  });
  const int scene = GetSceneOfMap();
  if (GetCurSceneType() == scene) SceneManager.UnloadScene(scene);
  if (callback) {
    SceneManager.ReplaceScene(scene, ThenInScene(std::move(callback)));
  } else {
    SceneManager.ReplaceScene(scene);
  }
}

void GoHome() { SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY); }

}  // namespace

void RequestIntoSLGMap(bool isFirst, std::function<void()> callback) {
  const auto enter = [isFirst, callback = std::move(callback)](const SLGEnterReply* reply) {
    if (!reply) return;
    ClearEnterSLGData();
    StoreMap(*reply);
    if (isFirst && reply->mapId > 0) BuildLayout();
    StoreSnapshot(*reply);
    PostEvent(EVENT_TYPE::e_event_type_slg_update_energy);
    if (!reply->march.empty()) PostEvent(EVENT_TYPE::e_event_type_slg_update_march);
    if (callback) callback();
  };
  SendRequest(SLGEnterRequest{isFirst}, gSLGData.change.Hold(enter));
}

void EnterSLGMap(std::function<void()> callback, std::function<void()> lockedCallback) {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::SLGMap, true)) {
    if (lockedCallback) lockedCallback();
    return;
  }
  const UndoIfRefused stay(lockedCallback);
  RequestIntoSLGMap(false, stay.Unless([callback = std::move(callback), lockedCallback] {
    if (host::IsAskedHere()) return GoToMap(callback);
    // He is elsewhere. On his way he may be going to this very map: then whatever waits for it goes on there.
    if (lockedCallback && !SceneManager.IsSwitching()) lockedCallback();
  }));
}

void DoOnSLGMap(std::function<void()> action) {
  if (IsOnSLGMap()) return action();
  EnterSLGMap(std::move(action));
}

void RequestSLGLeaveMap(std::function<void()> callback) {
  SendRequest(SLGLeaveRequest{}, gSLGData.change.Hold([callback = std::move(callback)] {
    ClearEnterSLGData();
    if (callback) callback();
  }));
}

void FollowToSLGMap() {
  const bool isElsewhere = gSLGData.movedTo && gSLGData.movedTo != gSLGData.mapId;
  // A player who is already on his way elsewhere isn't brought back; a map asks again each half second.
  if (!isElsewhere || !IsOnSLGMap() || gSLGData.change.IsBusy() || SceneManager.IsSwitching()) return;
  const auto follow = WhileHere([] {
    PostEvent(EVENT_TYPE::e_event_type_slg_quit);
    // A player whom the new map doesn't let in is on no map: his old one is gone.
    EnterSLGMap({}, WhileHere(GoHome));
  });
  const UndoIfRefused withoutLeave(follow);  // the server has moved him already
  RequestSLGLeaveMap(withoutLeave.Unless(follow));
}

void QuitSLGMap() {
  RequestSLGLeaveMap(WhileHere([] {
    PostEvent(EVENT_TYPE::e_event_type_slg_quit);
    GoHome();
  }));
}
