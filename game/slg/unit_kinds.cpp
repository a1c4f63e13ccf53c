/*
 * Finds the kind that is set in a unit and pairs its config id with the function that looks it up,
 * plus the monster if there is one, so that callers need no tests of their own.
 */
#include "game/slg/unit_kinds.h"

#include "game/radar/data_radar.h"
#include "game/slg/slg_config.h"

// Kinds are tried from top to bottom and the first one set wins. A city matches none of them and
// gets an empty result, whose findCfg is null.
SLGUnitKind GetSLGUnitKind(const SLGUnitKinds& unit) {
  // A new kind has to be named here, or this doesn't compile. If config describes it, it gets a line below.
  const auto& [city, shadowCity, monster, assembleMonster, placementBoss, rebelsBoss, resource, box, radarUnit, front,
               alliFront, kvkAlliBase, kvkFlag, kvkDoor, kvkFront, kvkThrone, capitalBuilding, capitalCenter] = unit;
  if (resource) return {resource->cfgId, GetSLGResourceCfgById};
  if (box) return {box->cfgId, RadarGetBoxCfg};
  if (monster) return {monster->cfgId, GetMonsterById, monster};
  if (rebelsBoss) return {rebelsBoss->cfgId, GetMonsterById, rebelsBoss};
  if (assembleMonster) return {assembleMonster->cfgId, GetAssembleMonsterById, assembleMonster};
  if (placementBoss) return {placementBoss->cfgId, GetAssembleMonsterById, placementBoss};
  if (front) return {front->cfgId, GetSLGBuildingCfgById};
  if (alliFront) return {alliFront->cfgId, GetSLGBuildingCfgById};
  for (const auto* building :
       {&kvkAlliBase, &kvkFlag, &kvkDoor, &kvkFront, &kvkThrone, &capitalBuilding, &capitalCenter}) {
    if (*building) return {(*building)->cfgId, GetSLGBuildingCfgById};
  }
  // Only the two goals are passed on, never radarUnit, so this goes just one level deep.
  if (radarUnit) return GetSLGUnitKind({.monster = radarUnit->monster, .resource = radarUnit->resource});
  return {};
}

Ref<SLGMonster> GetRallyBoss(const SLGUnitKinds& unit) {
  return unit.assembleMonster ? unit.assembleMonster : unit.placementBoss;
}
