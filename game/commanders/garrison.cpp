/*
 * Decides which garrison slots are open and free, and from that whether idle commanders deserve a
 * red point. The slots come from the config, the occupants from the lookups in gPlayerData that
 * UpdatePlayerGarrisonInfo rebuilds, so that must have run before the answers are right. The red
 * points check IsUnlockGarrison themselves, while CountWanted and GetCanGarrisonIdxNum leave that
 * to their callers.
 */
#include "game/commanders/garrison.h"

#include <algorithm>

#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/guide/scenes.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/task/data_task.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/scene.h"

namespace {

// One area within the radar's reach is enough: with radar level 5, areas of levels 4 and 7 pass.
// An entity without areas doesn't count as passed.
bool IsHistoryBattlePassed(std::int64_t entityId) {
  const int radar = DataBuilding.getFirstBuildingLevel(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Radar);
  const auto& areas = TD.getTable("ct_worldmap_area").rowsInt("map_entity_id", entityId);
  return std::ranges::any_of(areas, [&](const auto& area) { return area->intValue("radar_level") <= radar; }) &&
         !DataWorldMap.isInCurHistoryBattle(entityId);
}

// The translation of a text of the row that a condition names; its number when there is no such row.
std::string GetTarget(const char* table, std::int64_t id, const char* column) {
  const auto row = TD.getTable(table).row(id);
  return row ? tr(row->strValue(column)) : ToText(id);
}

int GetType(std::int64_t heroId) {
  const auto commander = TD.getTable("ct_new_commander").row(heroId);
  // An unknown commander gets type 0, which is none of the garrison types.
  return commander ? commander->int32Value("type") : 0;
}

int CountIdle(int type) {
  return static_cast<int>(std::ranges::count_if(gPlayerData.heroes, [type](const auto& commander) {
    return GetType(commander->heroId) == type && !IsGarrisonByHeroId(commander->heroId);
  }));
}

// Assumes that the garrison is open.
int CountWanted(int type) {
  const int idle = CountIdle(type);
  // Each commander needs a slot of his own, so the smaller number counts: 4 idle and 2 free slots
  // give 2. With nobody idle the slots are not checked at all.
  return idle == 0 ? 0 : std::min(idle, GetCanGarrisonIdxNum(type));
}

}  // namespace

bool IsUnlockGarrison() {
  constexpr std::int64_t kNeededLevel = 218;
  const double need = GetBattelCfgNumberById(kNeededLevel);
  const int level = DataBuilding.GetCommanderBuildingLevel();
  // Only an equal level needs a closer look. If 1 is needed and the level is 1, the building may
  // still be going up, so its state in the scene decides; without a scene or a centre in it the
  // garrison stays closed.
  if (level != need) return level > need;
  if (need > 1) return true;
  // A building has its first level while it is still under construction.
  const auto game = GetCurGame();
  const auto centre =
      game ? game->GetObjectByObjType(ENUM_OBJECT_TYPE::OBJECT_BUILDING_COMMANDER_CENTER) : Ref<SceneObject>();
  return centre && centre->GetState() != BUILDING_STATE::kBuildingState_Build;
}

GarrisonSlotState IsGarrisonUnlock(const ConfigRow& slot) {
  const std::int64_t kind = slot.intValue("unlock"), wanted = slot.intValue("unlock_para");
  // A slot with a kind not listed below stays locked.
  bool isUnlocked = false;
  // The bare number serves kinds 1, 2 and 5; the others put a name in its place.
  std::string target = ToText(wanted);
  switch (kind) {
    case 1: isUnlocked = DataPlayer.GetPlayerLevel() >= wanted; break;
    case 2: isUnlocked = DataBuilding.GetPlayerHQLevel() >= wanted; break;
    case 3:
      isUnlocked = IsHistoryBattlePassed(wanted);
      target = GetTarget("ct_map_entity", wanted, "level_name");
      break;
    case 4:
      isUnlocked = GetChapterIsUnlock(wanted);
      target = GetTarget("ct_chapter_list", wanted, "name");
      break;
    case 5: isUnlocked = DataPlayer.GetMaxBadge() >= static_cast<double>(wanted); break;
  }
  return {isUnlocked, tr("loc_commander_garrison_unlock_" + ToText(kind), {target})};
}

const std::vector<Ref<ConfigRow>>& GetGarrisonSlots(int type) {
  return TD.getTable("ct_commander_garrison").rowsInt("type", type);
}

int GetCanGarrisonIdxNum(int type) {
  // A type without garrisoned commanders has no entry, and then none of its slots is taken. Of 5
  // slots with 2 taken and 1 of the rest locked, 2 are counted.
  const auto group = gPlayerData.garrisonIdxCache.find(type);
  return static_cast<int>(std::ranges::count_if(GetGarrisonSlots(type), [&](const auto& slot) {
    const bool isTaken = group != gPlayerData.garrisonIdxCache.end() && group->second.contains(slot->intValue("id"));
    return !isTaken && IsGarrisonUnlock(*slot).isUnlocked;
  }));
}

// ---- Red points ----

bool IsShowCommonderGarrisonRedPoint(std::optional<std::int64_t> heroId) {
  // The lookup comes first, so the slots' conditions are worked out only for a commander who is
  // idle.
  return heroId && !IsGarrisonByHeroId(*heroId) && IsUnlockGarrison() && GetCanGarrisonIdxNum(GetType(*heroId)) > 0;
}

int GetGarrisonTypeRedPointNum(int type) { return IsUnlockGarrison() ? CountWanted(type) : 0; }

bool IsShowGarrisonRedPoint() {
  if (!IsUnlockGarrison()) return false;
  for (int type = 1; type <= kGarrisonTypes; ++type) {
    // The first type that wants a commander settles the answer, and the remaining ones are not
    // counted.
    if (CountWanted(type) > 0) return true;
  }
  return false;
}

void UpdateGarrisonRedPointToBuildingMain() {
  event_building_main_update_garrison_bubble command;
  command.m_bIsShowGarrisonBubble = IsShowGarrisonRedPoint();
  // Posted for false as well, so that the host also learns when nothing is wanted any more.
  PostEvent(command.Make());
}
