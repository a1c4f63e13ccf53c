// What the player orders in the city: whether it can be done now, and what it costs.
#include "host/city_orders.h"

#include <algorithm>

#include "host/city.h"
#include "host/city_costs.h"
#include "host/city_jobs.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/net/deed.h"
#include "host/place.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/script_handler.h"

namespace host {

namespace {

using namespace EVENT_TYPE;

// The operation number tells what became of the building: cleared, sped up or given up. Training
// and research are told by events of their own.
void TellJob(int operation, std::int64_t buildingId) {
  event_building_message_back message;
  message.SetOperationId(operation);
  message.SetbuildingId(buildingId);
  EventManager.PushEvent_Immiditly(message.Make());
}

void TellTraining(int operation, std::int64_t buildingId) {
  event_soldier_message_back message;
  message.SetOperationId(operation);
  message.SetbuildingId(buildingId);
  EventManager.PushEvent_Immiditly(message.Make());
}

// Research is told of by its technology group, which travels in soldierID. The centre's building
// ID isn't part of the message.
void TellResearch(int operation, std::int64_t group) {
  event_army_technology_message_back message;
  message.operationID = operation;
  message.soldierID = group;
  EventManager.PushEvent_Immiditly(message.Make());
}

// Ordered begins this deed for every order. BuilderFor is added by Build and Upgrade only, so
// IsOrdered covers more than IsBuilderOrdered.
Deed OrderTo(std::int64_t buildingId) { return Deed("order in the city", buildingId); }
Deed BuilderFor(std::int64_t buildingId) { return Deed("builder", buildingId); }
constexpr bool kTakesBuilder = true;

// What is done when an order has been carried out. Until then, or until this is destroyed because the server refuses
// the order, the building is ordered nothing else: a second tap would pay again.
template <class Function> auto Ordered(std::int64_t buildingId, Function done, bool takesBuilder = false) {
  const auto deeds =
      takesBuilder ? ListDeeds(OrderTo(buildingId), BuilderFor(buildingId)) : ListDeeds(OrderTo(buildingId));
  // The deeds begin before the order goes out, as Ordered is evaluated as an argument of the
  // orders call. They end before `done`, so what `done` tells already finds the building free, and
  // the progress display is updated last. Build's answer brings a building ID and the others bring
  // nothing, hence the open parameter list.
  return InThisSession([order = DeedsUnderWay::Begin(deeds), done](const auto&... answer) {
    order->End();
    done(answer...);
    DataBuilding.updateBuildingProgressPipe();
  });
}

std::int64_t GetSelected() {
  const auto scene = SceneManager.GetCurScene();
  return scene ? scene->GetGame()->selected : 0;
}

// Selects another building after an order, unless the player has turned to something else by then.
auto SelectAfterwards() {
  // Both captures are taken when the order is given, not when its answer comes. If 5 was selected
  // then and 8 is now, the answer leaves 8 alone.
  return [wish = Wish(), before = GetSelected()](std::int64_t buildingId) {
    if (wish.IsHere() && GetSelected() == before) Select(buildingId);
  };
}

// Training and research share the busy state, so only the model tells them apart. SpeedUpJob and
// Cancel branch on this.
bool IsResearching(const TRBBuilding& building) {
  return building.modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_SoldierCenter &&
         building.state == BUILDING_STATE::kBuildingState_Build_Busy;
}

// Without a model when nothing is researched.
TRBTechnology RunningResearch() {
  // A text that can't be decoded gives an empty record too, so callers have to expect no modelId.
  return MessageCodec::Decode<TRBTechnology>(GameScriptDataCenter.GetCurrentTechnology()).value_or(TRBTechnology());
}

// Where research is done: such an order is one to the centre. Without an ID when there is none.
TRBBuilding GetResearchCentre() {
  const TRBBuilding* centre = FindResearchCentre(GameScriptDataCenter.buildings);
  return centre ? *centre : TRBBuilding();
}

void WarnOfUpgrade(const TRBBuilding& building) {
  GlobleFunc.ShowWarningMessageOnMessageLayer(GameScriptHandler.translate(
      "loc_troops_setting_in_levelup_tips", {DataBuilding.GetBuildingName(building.modelId.value_or(0))}));
}

}  // namespace

bool IsOrdered(std::int64_t buildingId) { return DeedsUnderWay::Has(OrderTo(buildingId)); }
bool IsBuilderOrdered(std::int64_t buildingId) { return DeedsUnderWay::Has(BuilderFor(buildingId)); }

// ---- Buildings ----

bool Build(std::int64_t placedId, Shortfall shortfall) {
  const TRBBuilding* placed = FindBuilding(placedId);
  if (!placed || !IsBeingPlaced(*placed)) return false;
  // The copy keeps the record as it was placed. The loop below changes the held one, while the
  // order carries this one.
  const TRBBuilding building = *placed;
  const Ref<ConfigRow> row =
      DataBuilding.GetSelfBuildingDataByGroupID(building.modelId.value_or(0), building.level.value_or(1));
  // Pay gets this with the shortfall, so that a question about missing resources knows which
  // events bring the answer back and for which building.
  event_message_box_resource_not_enough question;
  question.eventId = e_event_building_message_back_use_diamond_to_build;
  question.useItemEventId = e_event_building_message_use_item_back_to_build;
  question.cancelEventId = e_event_cancel_create_building;
  question.buildingId = placedId;
  // The queue is checked before Pay, so that a refusal here takes nothing from the player.
  if (!HasQueue(placedId, e_event_building_build_start)) return false;
  const auto paid = Pay(CostOf(row), shortfall, question);
  if (!paid) return false;
  // If the order is refused or lost, it goes when LoadPlayerData brings all buildings.
  for (TRBBuilding& held : GameScriptDataCenter.buildings) {
    if (held.id == placedId) held.startTime = clocks.serverTime;
  }

  const auto done = [placedId, select = SelectAfterwards()](std::int64_t buildingId) {
    // If 7 was placed and the answer is 90, record 7 goes and 90 is announced and selected. If the
    // answer is 7, nothing is removed.
    if (buildingId != placedId) RemoveBuilding(placedId);  // the server may have kept its number
    EventManager.PushEvent_Immiditly(e_event_building_build_start);
    event_building_net_start_building started;
    started.m_buildingId = buildingId;
    EventManager.PushEvent_Immiditly(started.Make());
    select(buildingId);
  };
  // The order is kept under placedId, the only number known until the answer comes. Without a
  // config row the building time is 0.
  orders::Build(building, row ? row->doubleValue("levelup_time") : 0, *paid, Ordered(placedId, done, kTakesBuilder));
  return true;
}

bool Upgrade(std::int64_t buildingId, Shortfall shortfall) {
  const TRBBuilding* building = FindBuilding(buildingId);
  if (!building || building->state.value_or(0) != BUILDING_STATE::kBuildingState_Normal || IsOrdered(buildingId)) {
    return false;
  }
  // The row of the level to be reached holds the price, the time and the headquarters level
  // needed: a building at level 4 reads row 5.
  const Ref<ConfigRow> row =
      DataBuilding.GetSelfBuildingDataByGroupID(building->modelId.value_or(0), building->level.value_or(0) + 1);
  if (!row) return false;  // the top level
  if (const std::int64_t needed = row->intValue("hq_level"); needed > DataBuilding.GetPlayerHQLevel()) {
    GlobleFunc.ShowWarningMessageOnMessageLayer(
        GameScriptHandler.translate("loc_upgradehq_unlock", {std::to_string(needed)}));
    return false;
  }
  event_message_box_resource_not_enough question;
  question.eventId = e_event_building_message_back_use_diamond_to_upgrade;
  question.useItemEventId = e_event_building_message_use_item_back_to_upgrade;
  question.buildingId = buildingId;
  // Like the checks above, this has to stay ahead of Pay, because nothing below gives the payment
  // back.
  if (!HasQueue(buildingId, e_event_building_upgrade_start)) return false;
  const auto paid = Pay(CostOf(row), shortfall, question);
  if (!paid) return false;
  const auto done = [buildingId] {
    event_building_upgrade_start started;
    started.m_lBuildingId = buildingId;
    EventManager.PushEvent_Immiditly(started.Make());
  };
  orders::Upgrade(buildingId, row->doubleValue("levelup_time"), *paid, Ordered(buildingId, done, kTakesBuilder));
  return true;
}

void ClearObstacle(std::int64_t buildingId, Shortfall shortfall) {
  const TRBBuilding* held = FindBuilding(buildingId);
  if (!held || IsOrdered(buildingId)) return;
  const TRBBuilding obstacle = *held;
  // An obstacle is paid for by the row of its own level, not of the next one as in Upgrade.
  const Ref<ConfigRow> row =
      DataBuilding.GetSelfBuildingDataByGroupID(obstacle.modelId.value_or(0), obstacle.level.value_or(0));
  if (row && row->intValue("hq_level") > DataBuilding.GetPlayerHQLevel()) {
    GlobleFunc.ShowWarningMessageOnMessageLayer(
        GameScriptHandler.translate("loc_clean_level_info", {std::to_string(row->intValue("hq_level"))}));
    return;
  }
  event_message_box_resource_not_enough question;
  question.eventId = e_event_building_message_back_use_diamond_to_upgrade;
  question.useItemEventId = e_event_building_message_use_item_back_to_upgrade;
  question.buildingId = buildingId;
  const auto paid = Pay(CostOf(row), shortfall, question);
  if (!paid) return;
  const auto done = [buildingId, select = SelectAfterwards()] {
    // The selection is cleared before the removal is told, so that listeners don't find the
    // removed building still selected.
    select(0);
    TellJob(e_event_building_message_back_remove_building, buildingId);
  };
  // Clearing takes neither time nor a builder: the order has no seconds and blocks only this
  // building.
  orders::Remove(buildingId, *paid, Ordered(buildingId, done));
}

void SpeedUpJob(std::int64_t buildingId) {
  const TRBBuilding* building = FindBuilding(buildingId);
  if (!building) return;
  // Research is priced and ended by its technology record, not by the centre's, so it leaves
  // before completeTime is looked at.
  if (IsResearching(*building)) return SpeedUpResearch();
  if (building->completeTime.value_or(0) == 0 || IsOrdered(buildingId)) return;
  // Noted before the order goes out, because the answer has updated the building by the time
  // `done` runs, and `done` has to know what was going on.
  const int state = building->state.value_or(0);
  const auto paid = PayDiamonds(PriceOfEnding(buildingId));
  if (!paid) return;
  const auto done = [buildingId, state] {
    // Busy means training here, as research has left above. A state that is neither this nor Build
    // is told as an upgrade.
    if (state == BUILDING_STATE::kBuildingState_Build_Busy) {
      TellTraining(e_event_soldier_message_back_speedup_train, buildingId);
    } else {
      TellJob(state == BUILDING_STATE::kBuildingState_Build
                  ? e_event_building_message_back_speedup_build
                  : e_event_building_message_back_speedup_upgrade,
              buildingId);
    }
  };
  orders::Finish(buildingId, *paid, Ordered(buildingId, done));
}

// ---- Research ----

bool Research(std::int64_t group, Shortfall shortfall) {
  // The level to be reached is the one paid for: at level 2 this reads the row of level 3, and
  // without such a row nothing is ordered.
  const Ref<ConfigRow> row =
      DataArmy.GetSelfArmyDataByGroupID(group, DataArmyTechnology.getTechnologyLevelByGroupID(group) + 1);
  const TRBBuilding centre = GetResearchCentre();
  const std::int64_t centreId = centre.id.value_or(0);
  if (!row || RunningResearch().modelId || IsOrdered(centreId)) return false;
  if (centre.state.value_or(0) != BUILDING_STATE::kBuildingState_Normal) {
    WarnOfUpgrade(centre);
    return false;
  }
  event_message_box_resource_not_enough question;
  question.eventId = e_event_army_upgrade_message_back_use_diamond_buy_resource_to_upgrade;
  question.useItemEventId = e_event_technology_message_use_item_back_to_upgrade;
  question.soldierID = group;
  const auto paid = Pay(CostOf(row), shortfall, question);
  if (!paid) return false;
  // There is nothing to tell here, but Ordered is still needed: it blocks the centre until the
  // answer comes and then refreshes the progress display.
  orders::Research(group, row->doubleValue("levelup_time"), *paid, Ordered(centreId, [] {}));
  return true;
}

void SpeedUpResearch() {
  const TRBTechnology research = RunningResearch();
  const std::int64_t centreId = GetResearchCentre().id.value_or(0);
  if (!research.modelId || IsOrdered(centreId)) return;
  // The price is for the time left: a completeTime of 5000 at a serverTime of 4400 is priced as
  // 600.
  const auto paid = PayDiamonds(PriceOfTime(research.completeTime.value_or(0) - clocks.serverTime));
  if (!paid) return;
  const std::int64_t group = *research.modelId;
  const auto done = [group] { TellResearch(e_event_army_upgrade_message_back_speedup_upgrade, group); };
  orders::FinishResearch(group, *paid, Ordered(centreId, done));
}

// ---- Barracks ----

bool FillBarracks(Shortfall shortfall) {
  event_message_box_resource_not_enough question;
  question.eventId = e_event_soldier_message_back_buy_resource_to_train_all;
  question.useItemEventId = e_event_soldier_message_back_train_all;
  // The gold for all barracks is taken as one sum before the first order goes out.
  auto paid = Pay({.gold = DataBuilding.GetAttackBarracksSupplementGoldCost()}, shortfall, question);
  if (!paid) return false;
  for (const TRBBuilding& barracks : Barracks()) {
    // With room for 5, 0 and 8, two orders go out, for 5 and for 8.
    if (const int room = GetRoom(barracks); room > 0) {
      const std::int64_t type = *barracks.armyModelId;
      orders::Train(*barracks.id, type, room, TrainingTime(type, room), *paid, Ordered(*barracks.id, [] {}));
      // With the full payment in each order, the same gold would be booked several times. The
      // shortfall stays, as a server that books for itself needs it with each order.
      paid = Payment{.shortfall = shortfall};  // the first order tells of all that was taken
    }
  }
  return true;
}

void FillAndFinishBarracks() {
  auto paid = PayDiamonds(PriceOfFillingAll());
  if (!paid) return;
  for (const TRBBuilding& barracks : Barracks()) {
    if (IsOrdered(*barracks.id)) continue;
    const int room = GetRoom(barracks);
    // A full barracks is still ordered while something runs there: room 0 with a completeTime set
    // ends the training and adds no troops.
    if (room <= 0 && barracks.completeTime.value_or(0) == 0) continue;
    orders::FillAndFinish(barracks, room, *paid, Ordered(*barracks.id, [] {}));
    // Unlike in FillBarracks no shortfall is carried on, since only diamonds pay here.
    paid = Payment();  // the first order tells of all that was taken
  }
}

// Each refusal comes before Pay or from Pay itself, so gold is taken only for an order that goes
// out.
bool Train(std::int64_t buildingId, std::int64_t armyModelId, std::optional<int> count, Shortfall shortfall) {
  const TRBBuilding* held = FindBuilding(buildingId);
  if (!held || IsOrdered(buildingId)) return false;
  if (held->state.value_or(0) != BUILDING_STATE::kBuildingState_Normal) {
    if (held->state == BUILDING_STATE::kBuildingState_Build_Busy) {
      GlobleFunc.ShowWarningMessageOnMessageLayer(GameScriptHandler.translate("loc_troops_training", {}));
    } else {
      WarnOfUpgrade(*held);
    }
    return false;
  }
  const TRBBuilding barracks = *held;
  // The type can't change while troops of the present one are out. More of the same type may still
  // be trained.
  if (barracks.armyModelId.value_or(0) != armyModelId && barracks.outArmyCount.value_or(0) > 0) {
    GlobleFunc.ShowWarningMessageOnMessageLayer(GameScriptHandler.translate("loc_troops_out", {}));
    return false;
  }
  const std::int64_t oldType = barracks.armyModelId.value_or(0);
  // A negative count is taken as 0, or it would add to the room worked out below.
  const int old = std::max(0, barracks.armyCount.value_or(0));
  const bool isSame = oldType == armyModelId;
  // Without a count the barracks is filled. With a capacity of 20 and 12 troops there, 8 more of
  // the same type are trained, but 20 of another type.
  if (!count) count = GetCapacity(barracks, armyModelId) - (isSame ? old : 0);
  if (*count <= 0) return false;
  event_message_box_resource_not_enough question;
  question.eventId = e_event_soldier_message_back_use_diamond_to_train;
  question.useItemEventId = e_event_soldier_message_use_item_back_to_train;
  question.buildingId = buildingId;
  question.soldierID = armyModelId;
  question.trainNum = *count;
  const auto paid = Pay({.gold = GetTrainingCost(armyModelId, *count)}, shortfall, question);
  if (!paid) return false;
  // If the new troops take 300 seconds and the old ones of another type took 120, 180 remain. If
  // the new ones take only 90, the result is 0 instead of a negative time.
  double seconds = TrainingTime(armyModelId, *count);
  // The old troops make room, and the time that they took to train is deducted.
  if (!isSame) seconds = std::max(0.0, seconds - TrainingTime(oldType, old));
  orders::Train(buildingId, armyModelId, *count, seconds, *paid, Ordered(buildingId, [] {}));
  return true;
}

void Cancel(std::int64_t buildingId) {
  const TRBBuilding* held = FindBuilding(buildingId);
  if (!held || IsOrdered(buildingId)) return;
  const TRBBuilding building = *held;
  const std::int64_t model = building.modelId.value_or(0);
  const int level = building.level.value_or(0);
  // The shared route for all but research. The cost is worked out before the order, as the answer
  // may change the record it comes from. It is given back only when the order has been carried
  // out, and before `tell`, so that listeners find the new amounts.
  const auto cancel = [buildingId](const CityCost& cost, auto tell) {
    orders::Cancel(buildingId, cost, Ordered(buildingId, [=] {
                     GiveBack(cost);
                     tell();
                   }));
  };
  switch (building.state.value_or(0)) {
    case BUILDING_STATE::kBuildingState_Build:
      // Build paid by the row of the building's own level, so the same row is given back.
      cancel(CostOf(DataBuilding.GetSelfBuildingDataByGroupID(model, level)), [=, select = SelectAfterwards()] {
        select(0);
        TellJob(e_event_building_message_back_remove_building, buildingId);
      });
      break;
    case BUILDING_STATE::kBuildingState_Levelup:
      // An upgrade was paid by the next level's row: one from 4 to 5 gives back the cost of 5.
      cancel(CostOf(DataBuilding.GetSelfBuildingDataByGroupID(model, level + 1)),
             [=] { TellJob(e_event_building_message_back_cancel_upgrade, buildingId); });
      break;
    case BUILDING_STATE::kBuildingState_Build_Busy:
      if (IsResearching(building)) {
        // Research is cancelled by its group, so it can't use `cancel`. It still counts as an
        // order to the centre, whose ID is buildingId here.
        const std::int64_t group = RunningResearch().modelId.value_or(0);
        const int next = DataArmyTechnology.getTechnologyLevelByGroupID(group) + 1;
        const CityCost cost = CostOf(DataArmy.GetSelfArmyDataByGroupID(group, next));
        const auto done = [=] {
          GiveBack(cost);
          TellResearch(e_event_army_upgrade_message_back_cancel_upgrade, group);
        };
        orders::CancelResearch(group, cost, Ordered(buildingId, done));
      } else {
        // Only the troops in training are given back, not those already there: with 6 in training,
        // the gold for 6 returns.
        cancel({.gold = GetTrainingCost(building.armyModelId.value_or(0), building.trainingArmyCount.value_or(0))},
               [=] { TellTraining(e_event_soldier_message_back_cancel_train, buildingId); });
      }
      break;
    default: break;
  }
}

}  // namespace host
