#include "game/guide/guide.h"

#include "game/guide/guide_messages.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/network.h"

// ---- The newbie guide ----

std::optional<std::int64_t> gTriggerNextPageIdx, gTriggerBuildingId;

bool GetTriggerVar() { return DataPlayer.IsInGuideStatus(); }

bool IsInNewbieGuide() { return gPlayerData.guideValue < kGuideFinished; }

// ---- The non-forced guide ----

void SetIsUnforcedGuide(bool flag) { gPlayerData.isInUnforcedGuide = flag; }
bool GetIsInUnforcedGuide() { return gPlayerData.isInUnforcedGuide; }
void SetUnforcedGuideBuildingModelId(std::optional<std::int64_t> id) { gPlayerData.unforcedGuideBuildingModelId = id; }
std::optional<std::int64_t> GetUnforcedGuideBuildingModelId() { return gPlayerData.unforcedGuideBuildingModelId; }
void SetUnforcedGuideBuildingObjId(std::optional<std::int64_t> id) { gPlayerData.unforcedGuideBuildingObjId = id; }
std::optional<std::int64_t> GetUnforcedGuideBuildingObjId() { return gPlayerData.unforcedGuideBuildingObjId; }
void SetUnforcedGuideBuildingOperationType(std::optional<int> op) {
  gPlayerData.unforcedGuideBuildingOperationType = op;
}
std::optional<int> GetUnforcedGuideBuildingOperationType() { return gPlayerData.unforcedGuideBuildingOperationType; }
void SetUnforcedGuideWorldMapAreaId(std::optional<std::int64_t> id) { gPlayerData.unforcedGuideWorldMapAreaId = id; }
std::optional<std::int64_t> GetUnforcedGuideWorldMapAreaId() { return gPlayerData.unforcedGuideWorldMapAreaId; }
void SetJumpTaskType93(bool flag) { gPlayerData.JumpTaskType93 = flag; }
bool GetJumpTaskType93() { return gPlayerData.JumpTaskType93; }

void ClearUnforcedGuideData() {
  SetIsUnforcedGuide(false);
  SetUnforcedGuideBuildingModelId({});
  SetUnforcedGuideBuildingObjId({});
  SetUnforcedGuideBuildingOperationType({});
  SetUnforcedGuideWorldMapAreaId({});
  SetJumpTaskType93(false);
}

void SetAutoGvePointIdId(std::optional<std::int64_t> pointId) { gPlayerData.autoGvePointIdId = pointId; }
std::optional<std::int64_t> GetAutoGvePointIdId() { return gPlayerData.autoGvePointIdId; }

// ---- The trigger guide ----

void SetIsTriggerGuide(bool flag) { gPlayerData.isTriggerGuide = flag; }
bool GetIsTriggerGuide() { return gPlayerData.isTriggerGuide; }
void SetTriggerGuideId(std::optional<int> id) { gPlayerData.triggerGuideId = id; }
std::optional<int> GetTriggerGuideId() { return gPlayerData.triggerGuideId; }
void SetTriggerGuideBuildingModelId(std::optional<std::int64_t> id) { gPlayerData.triggerGuideBuildingModelId = id; }
std::optional<std::int64_t> GetTriggerGuideBuildingModelId() { return gPlayerData.triggerGuideBuildingModelId; }
void SetTriggerGuideBuildingObjId(std::optional<std::int64_t> id) { gPlayerData.triggerGuideBuildingObjId = id; }
std::optional<std::int64_t> GetTriggerGuideBuildingObjId() { return gPlayerData.triggerGuideBuildingObjId; }
void SetTriggerGuideBuildingOperationType(std::optional<int> op) { gPlayerData.triggerGuideBuildingOperationType = op; }
std::optional<int> GetTriggerGuideBuildingOperationType() { return gPlayerData.triggerGuideBuildingOperationType; }
void SetTriggerGuideFunctionId(std::optional<std::int64_t> id) { gPlayerData.triggerGuideFunctionId = id; }
std::optional<std::int64_t> GetTriggerGuideFunctionId() { return gPlayerData.triggerGuideFunctionId; }

void ClearTriggerGuideData() {
  SetIsTriggerGuide(false);
  SetTriggerGuideId({});
  SetTriggerGuideBuildingModelId({});
  SetTriggerGuideBuildingObjId({});
  SetTriggerGuideBuildingOperationType({});
  SetTriggerGuideFunctionId({});
}

std::optional<int> GetTriggerGuideValue(int guideId) {
  const auto found = gPlayerData.triggerGuides.find(guideId);
  return found == gPlayerData.triggerGuides.end() ? std::nullopt : std::optional<int>(found->second);
}

void RequestSetTriggerGuideValue(int guideId, int value, std::function<void()> callback) {
  SendRequest(TriggerGuideValueRequest{guideId, value}, [=] {
    gPlayerData.triggerGuides[guideId] = value;
    if (callback) callback();
  });
}

void FinishUnlockGuide(int guideId, std::int64_t functionId) {
  if (GetTriggerGuideValue(guideId).value_or(0) != 0) return;
  DeleteFuncUnlock(functionId);
  RequestSetTriggerGuideValue(guideId, 1);
}

std::optional<int> GetMaxBaseLevel() {
  constexpr int kLevels = 1000;  // more than any table has
  if (gPlayerData.maxBaseLevel) return gPlayerData.maxBaseLevel;
  const int nation = DataPlayer.GetNationType();
  for (int level = 1; level <= kLevels; ++level) {
    if (!GetEntityDataModel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, nation, level)) break;
    gPlayerData.maxBaseLevel = level;
  }
  return gPlayerData.maxBaseLevel;
}
