/*
 * Takes in what the server sends unasked about queues, buildings and city bonuses. Each of the
 * three handlers drops a message whose state isn't 0, then gives ReadPush a list that pairs push
 * types with functions. Queues go to UpdateBuildTaskData, buildings to the host through
 * UpdateBuilding, and bonuses into gAttributeBuff. A new kind of push needs a function and an
 * entry in a handler's list.
 */
#include <algorithm>

#include "game/building/building_messages.h"
#include "game/building/data_attribute_buff.h"
#include "game/building/data_build_task.h"
#include "game/building/data_building.h"
#include "game/common/crash_report.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/push_rows.h"
#include "game/guide/scenes.h"
#include "game/player/data_player.h"
#include "game/player/resources.h"
#include "host/data/building.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/scene.h"

namespace {

// ---- Queues and buildings ----

void OnQueues(const std::vector<BuildTaskRecord>& queues) {
  if (!queues.empty()) UpdateBuildTaskData(queues);
}

// The building isn't stored here; its ID, model, level and nation only go to the crash reporter,
// as in "1201,30,4,2".
void OnOperation(const BuildQueuePush& push) {
  OnQueues(push.buildTask);
  if (!push.building) return;
  const TRBBuilding& building = *push.building;
  SendKeyToCrashReporter(
      "last_build_data", ToText(building.id.value_or(0)) + "," + ToText(building.modelId.value_or(0)) + "," +
                             ToText(building.level.value_or(0)) + "," + ToText(building.nation.value_or(0)));
}

void Take(const TroopCardPush& push) {
  for (const TRBBuilding& building : push.armyBuildings) UpdateBuilding(building);
  // Posted once, after all the buildings are stored.
  if (!push.armyBuildings.empty()) PostEvent(EVENT_TYPE::e_event_attack_barracks_full_ok);
  // Overwrites the counts of the barracks named; the others stay.
  for (const auto& [barracks, count] : push.dispatchTroops) gPlayerData.dispatchTroops[barracks] = count;
}

void ShowChange(const TRBBuilding& building) {
  constexpr int kChanged = 7;
  // The scene is checked first because GetCurGame's result is used below without a test for null.
  if (GetCurSceneType() != SCENE_TYPE::SCENE_MAIN_CITY || building.flag.value_or(0) != 0) return;
  const Ref<SceneObject> object = GetCurGame()->GetBuildingByGid(1, building.id.value_or(0));
  if (!object) return;
  object->DoChangeEffect(kChanged);
  DataBuilding.updateBuildingProgressPipe();
}

void Take(const BuildingUpdatePush& push) {
  for (const TRBBuilding& building : push.building) {
    // Stored before the event and the effect, so that both meet the new record.
    UpdateBuilding(building);
    PostEvent(EVENT_TYPE::e_event_army_group_change_shape_success);
    for (const auto& [code, amount] : push.resources) SetPlayerResource(code, amount);
    ShowChange(building);
  }
}

// ---- What raises the city's values ----

void StoreChips(std::map<int, int>& levels, const std::vector<TechEquipRecord>& chips) {
  // Merged by position: slots that the push doesn't name keep their level, and the last of two
  // chips in one slot wins.
  for (const TechEquipRecord& chip : chips) levels[chip.pos] = chip.level;
}

void Take(const ChipLoginPush& push) { StoreChips(gAttributeBuff.techEquipList, push.techEquipList); }

void Take(const AllianceBenefitPush& push) {
  // Each benefit replaces the one at the same index.
  auto& held = gAttributeBuff.alncBenefits;
  // Makes room for the copy but never shrinks: with 3 held and 2 sent, the third stays; with 1
  // held and 3 sent, the list grows to 3.
  held.resize(std::max(held.size(), push.alncBenefits.size()));
  std::ranges::copy(push.alncBenefits, held.begin());
}

void Take(const VisitedBuffPush& push) {
  AttributeBuffData& held = gAttributeBuff;
  // A field missing from the push leaves the value held from before.
  if (push.nation) held.otherNation = *push.nation;
  if (push.vipLv) held.otherVipLv = *push.vipLv;
  // Replaced as a whole, unlike the player's own benefits, which are merged by index.
  if (!push.alncBenefits.empty()) held.enemyAlncBenefits = push.alncBenefits;
  StoreChips(held.otherTechEquipList, push.techEquipList);
}

}  // namespace

void BuildTaskPushHandler(int mesType, int, std::string_view data, int state) {
  if (state != 0) return;
  // A queue push and an operation push both end in OnOperation; the lambda passes the second on as
  // a BuildQueuePush. Where Take is named, the push type picks the overload.
  ReadPush(mesType, data,
           {
               On<BuildQueueLoginPush>([](const BuildQueueLoginPush& push) { OnQueues(push.buildTasks); }),
               On<BuildQueuePush>(OnOperation),
               On<BuildOperationPush>([](const BuildOperationPush& push) { OnOperation(push); }),
               On<BuildQueueUpdatePush>([](const BuildQueueUpdatePush& push) { OnQueues(push.buildTask); }),
               On<TroopCardPush>(Take),
               On<BuildingUpdatePush>(Take),
           });
}

void AttributeHandler(int mesType, int, std::string_view data, int state) {
  if (state == 0) {
    ReadPush(mesType, data, {On<ChipLoginPush>(Take), On<AllianceBenefitPush>(Take), On<VisitedBuffPush>(Take)});
  }
}

void BuildingPushHandler(int type, int, std::string_view data, int state) {
  if (state != 0) return;
  // A garrison push takes the same path as the reply to a garrison request. The one about added
  // troops stores nothing and only shows a message.
  ReadPush(type, data,
           {On<GarrisonPush>([](const GarrisonPush& push) { UpdateGarrisons(push); }),
            On<TroopsAddedPush>([] { GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_item_add_army_tips")); })});
}
