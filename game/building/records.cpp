// The descriptions of this feature's records for the codec: a new field or record has its name here.
#include "game/building/data_attribute_buff.h"
#include "game/building/data_build_task.h"
#include "game/building/data_city_layout.h"
#include "game/building/windows/window_310_building_info.h"
#include "game/building/windows/window_800_soldier_upgrade_list.h"
#include "game/building/windows/window_946_build_task.h"
#include "host/net/describe_record.h"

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
