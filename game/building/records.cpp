// The descriptions of this feature's records for the codec. A new field or record must be named here, too.
#include "game/building/building_messages.h"
#include "game/building/data_attribute_buff.h"
#include "game/building/data_build_task.h"
#include "game/building/data_city_layout.h"
#include "game/building/windows/window_310_building_info.h"
#include "game/building/windows/window_800_soldier_upgrade_list.h"
#include "game/building/windows/window_946_build_task.h"
#include "host/net/describe_record.h"

// Lists for the codec what the feature's records consist of: a record's type, then in the first
// parentheses the record it extends, then its own fields. BuildOperationPush extends
// BuildQueuePush and GarrisonPush extends GarrisonReply, and both leave the last list empty
// because they add nothing. TroopsAddedPush and CityLayoutsRequest leave both lists empty, so the
// message itself is all they say. Window parameters stand beside the network messages:
// BuildingInfoParam, for one, is what window 310 gets back from ReadParam when it opens. An
// inherited field belongs to the entry of the base, so a change to BuildQueuePush reaches
// BuildOperationPush without a second edit.
DESCRIBE_RECORD(AllianceBenefit, (), (buffType, valueType, value))
DESCRIBE_RECORD(TechEquipRecord, (), (pos, level))
DESCRIBE_RECORD(BuildTaskRecord, (), (queue, bid, expireTime))
DESCRIBE_RECORD(CityLayoutRecord, (), (isUse, detail))
DESCRIBE_RECORD(SoldierUpgradeListParam, (), (buildId, tabIndex, equipPos, sliderId))
DESCRIBE_RECORD(BuildTaskParam, (), (buildTaskType, buildingId, eventType))
DESCRIBE_RECORD(BuildingInfoParam, (),
                (m_lBuildingId, m_bFromResourcePointBuilding, m_nShape, m_bNeedBack, isFromSoldierUpgradeList,
                 m_iSoldierID, buildId, buildLevel))
DESCRIBE_RECORD(BuildingGarrisonParam, (), (buildingId))
DESCRIBE_RECORD(BuildingGarrisonRuleParam, (), (modelId))

DESCRIBE_RECORD(ChipLoginPush, (), (techEquipList))
DESCRIBE_RECORD(AllianceBenefitPush, (), (alncBenefits))
DESCRIBE_RECORD(VisitedBuffPush, (), (nation, vipLv, alncBenefits, techEquipList))
DESCRIBE_RECORD(EquipChipUpReply, (), (equipment))
DESCRIBE_RECORD(EquipChipUpRequest, (), (pos))

DESCRIBE_RECORD(BuildQueueLoginPush, (), (buildTasks))
DESCRIBE_RECORD(BuildQueuePush, (), (buildTask, building))
DESCRIBE_RECORD(BuildOperationPush, (BuildQueuePush), ())
DESCRIBE_RECORD(BuildQueueUpdatePush, (), (buildTask))
DESCRIBE_RECORD(TroopCardPush, (), (armyBuildings, dispatchTroops))
DESCRIBE_RECORD(BuildingUpdatePush, (), (building, resources))
DESCRIBE_RECORD(BuyBuildTaskReply, (), (buildTask))
DESCRIBE_RECORD(BuyBuildTaskRequest, (), (queue))

DESCRIBE_RECORD(GarrisonReply, (), (buildings, heroes))
DESCRIBE_RECORD(GarrisonRequest, (), (type, details))
DESCRIBE_RECORD(GarrisonPush, (GarrisonReply), ())
DESCRIBE_RECORD(TroopsAddedPush, (), ())

DESCRIBE_RECORD(CityLayoutsReply, (), (mapData))
DESCRIBE_RECORD(CityLayoutsRequest, (), ())
DESCRIBE_RECORD(SaveCityLayoutRequest, (), (layoutId, detail))
DESCRIBE_RECORD(UseCityLayoutRequest, (), (layoutId))

DESCRIBE_RECORD(BuildingSpeedupReply, (), (playerInfo, building))
DESCRIBE_RECORD(BuildingSpeedupRequest, (),
                (id, useDiamondForRes, optType, newGuideValue, speedupDiamond, requestTime, items))
DESCRIBE_RECORD(TrainingSpeedupReply, (), (playerInfo, armyBuildings))
DESCRIBE_RECORD(TrainingSpeedupRequest, (),
                (id, modelId, trainType, useDiamondForRes, optType, newGuideValue, speedupDiamond, requestTime, items,
                 buildingIds, costDiamonds))
DESCRIBE_RECORD(ResearchSpeedupReply, (), (playerInfo, buildingObject, techObject))
DESCRIBE_RECORD(ResearchSpeedupRequest, (), (modelId, useDiamondForRes, optType, items))
