// What guides the player: the newbie guide, which the host runs; the non-forced guide, an arrow that a task's go-to
// leaves and that may be ignored; and the trigger guide, shown once when a function unlocks.
//
// Both arrows point at a building of a model group, or at one operation in the menu of a building on the scene. Setting
// nothing clears a target.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

// ---- The newbie guide ----

bool GetTriggerVar();                      // whether the host is running it
bool IsInNewbieGuide();                    // whether the player has yet to finish it
inline constexpr int kGuideFinished = 37;  // its first step that no longer counts

// Set by the tutorial: the page that the city's building list opens, and the building group that it lists first as the
// only one that may be built.
extern std::optional<std::int64_t> gTriggerNextPageIdx, gTriggerBuildingId;

// Shows the ring over a node that a feature has named in gPlayerData, and the way to the hero camps.
void InstallGuideFocus();

// ---- The non-forced guide ----

void SetIsUnforcedGuide(bool flag);
bool GetIsInUnforcedGuide();
void SetUnforcedGuideBuildingModelId(std::optional<std::int64_t> id);
std::optional<std::int64_t> GetUnforcedGuideBuildingModelId();
void SetUnforcedGuideBuildingObjId(std::optional<std::int64_t> id);
std::optional<std::int64_t> GetUnforcedGuideBuildingObjId();
void SetUnforcedGuideBuildingOperationType(std::optional<int> op);  // of BUILDING_MENU_OPERATION
std::optional<int> GetUnforcedGuideBuildingOperationType();
void SetUnforcedGuideWorldMapAreaId(std::optional<std::int64_t> id);
std::optional<std::int64_t> GetUnforcedGuideWorldMapAreaId();
void SetJumpTaskType93(bool flag);  // on the way to the formation window
bool GetJumpTaskType93();
void ClearUnforcedGuideData();

// The rally point to focus on arrival at the world map.
void SetAutoGvePointIdId(std::optional<std::int64_t> pointId);
std::optional<std::int64_t> GetAutoGvePointIdId();

// ---- The trigger guide ----

void SetIsTriggerGuide(bool flag);
bool GetIsTriggerGuide();
void SetTriggerGuideId(std::optional<int> id);  // of TRIGGER_GUIDE
std::optional<int> GetTriggerGuideId();
void SetTriggerGuideBuildingModelId(std::optional<std::int64_t> id);
std::optional<std::int64_t> GetTriggerGuideBuildingModelId();
void SetTriggerGuideBuildingObjId(std::optional<std::int64_t> id);
std::optional<std::int64_t> GetTriggerGuideBuildingObjId();
void SetTriggerGuideBuildingOperationType(std::optional<int> op);
std::optional<int> GetTriggerGuideBuildingOperationType();
void SetTriggerGuideFunctionId(std::optional<std::int64_t> id);  // of FUNC_UNLOCK_TYPE
std::optional<std::int64_t> GetTriggerGuideFunctionId();
void ClearTriggerGuideData();

// Which guides were shown is kept on the server: nothing or 0 for a guide that wasn't, 1 for one that was.
std::optional<int> GetTriggerGuideValue(int guideId);
// The value counts from the reply on.
void RequestSetTriggerGuideValue(int guideId, int value, std::function<void()> callback = {});
// The player has found a function, so it no longer has to be announced: `guideId` remembers that.
void FinishUnlockGuide(int guideId, std::int64_t functionId);

// The highest level that the headquarters of the player's nation can have; nothing when the nation has none.
std::optional<int> GetMaxBaseLevel();
