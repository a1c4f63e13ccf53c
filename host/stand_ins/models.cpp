// What buildings and troops are, can do and look like, and what the campaign's points yield: here by columns and a
// table that are made up. The log names those that are missing.
//
//   ct_country_model   object_type: the kind of a building, of ENUM_OBJECT_TYPE, where its ID and row don't tell it
//   ct_info            column: where rows of buildings and troops have the attribute; name_key: what it is called
//   ct_show_model      how a model group looks: model_id, outfit, file, animation, skin
//   ct_worldmap_point  resource_type: what a point yields, of ENUM_RSOURCE_PROP_TYPE
//
// The texts and files of the alliance's headquarters have made-up names, too. Yours may know all this from elsewhere.
#include "host/data/models.h"

#include <fmt/format.h>

#include <algorithm>

#include "host/city.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/script_handler.h"

namespace host {

int ObjectTypeOf(std::int64_t group) {
  using namespace ENUM_BUILDING_MODEL_ID;
  using namespace ENUM_OBJECT_TYPE;
  constexpr std::int64_t kPatrolCamp = 1027, kEquipBuilding = 1038;
  switch (group) {
    case BUILDING_MODEL_ID_AttackArmy: return OBJECT_ATTACK_BARRACKS;
    case BUILDING_MODEL_ID_ArmyGroup: return OBJECT_BUILDING_ARMYGROUP;
    case BUILDING_MODEL_ID_Commander_Center: return OBJECT_BUILDING_COMMANDER_CENTER;
    case BUILDING_MODEL_ID_ELITE_ARMY: return OBJECT_ELITE_ARMY;
    case BUILDING_MODEL_ID_MarshalCenter: return OBJECT_HERO_CAMP;
    case kPatrolCamp: return OBJECT_PATROL_CAMP;
    case kEquipBuilding: return OBJECT_BUILDING_EQUIP;
    default: break;
  }
  const Ref<ConfigRow> model = TD.getTable("ct_country_model").row(group);
  if (const int type = model ? model->int32Value("object_type") : 0; type != 0) return type;
  const Ref<ConfigRow> row = DataBuilding.GetSelfBuildingDataByGroupID(group, 1);
  if (row && row->intValue("sub_type") == ENUM_BUILDING_SUBTYPE::EBS_REMOVABLE) return OBJECT_OBSTACLE;
  return GetOutputType(group) != 0 ? OBJECT_BUILDING_RESOURCE : 0;
}

std::map<int, double> InfoOfRow(const Ref<ConfigRow>& row) {
  std::map<int, double> values;
  if (!row) return values;
  for (const auto& info : TD.getTable("ct_info").m_rows) {
    const std::string& column = info->strValue("column");
    if (!column.empty() && row->HasColumn(column) && !row->strValue(column).empty()) {
      values[info->int32Value("id")] = row->doubleValue(column);
    }
  }
  return values;
}

}  // namespace host

std::string HostDataArmy::getInfoKeyByID(int infoId) const {
  const Ref<ConfigRow> row = TD.getTable("ct_info").row(infoId);
  return row ? row->strValue("name_key") : "";
}

void LoadGameLibrary() {
  gGameLibrary = {};
  for (const auto& row : TD.getTable("ct_show_model").m_rows) {
    Ref<ShowModel>& model = gGameLibrary.models[row->intValue("model_id")];
    if (!model) model = MakeRef<ShowModel>();
    model->anims[row->strValue("outfit")] = {row->strValue("file"), row->strValue("animation"), row->strValue("skin")};
  }
}

// ---- The shapes of the alliance's headquarters ----

std::string HostDataArmyGroup::GetShapeName(int shape) const {
  return GameScriptHandler.translate(fmt::format("loc_army_group_shape_{}", shape));
}
std::string HostDataArmyGroup::GetShapeDesc(int shape) const {
  return GameScriptHandler.translate(fmt::format("loc_army_group_shape_{}_desc", shape));
}
std::string HostDataArmyGroup::GetShapeDetailDesc(int shape) const {
  return GameScriptHandler.translate(fmt::format("loc_army_group_shape_{}_detail", shape));
}
std::string HostDataArmyGroup::GetShapeAnimName(int shape, int nation) const {
  return fmt::format("bu_army_group_{}_{}.ani", shape, host::NationKey(nation));
}

// ---- The player's islands on the campaign map, by what they yield ----

static int CountIslands(int resource) {
  return static_cast<int>(std::ranges::count_if(DataWorldMap.m_pLevel_Data, [resource](const WorldMapLevel& level) {
    const Ref<ConfigRow> point = TD.getTable("ct_worldmap_point").row(level.ctCloudId);
    return level.isOccupied && point && point->intValue("resource_type") == resource;
  }));
}

int HostDataWorldMap::GetGoldIslandSize() const {
  return CountIslands(ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_GOLD);
}
int HostDataWorldMap::GetWoodIslandSize() const {
  return CountIslands(ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_WOOD);
}
int HostDataWorldMap::GetOilIslandSize() const { return CountIslands(ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_OIL); }
int HostDataWorldMap::GetIronIslandSize() const {
  return CountIslands(ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_IRON);
}
