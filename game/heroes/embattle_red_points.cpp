// Whether the line-ups for a fight are complete: an attacker in each camp, troops in each assembly area.
#include <algorithm>

#include "game/building/buildable.h"
#include "game/building/data_building.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/common/rounding.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/maze/data_ore.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

constexpr std::int64_t kCamp = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter;
constexpr std::int64_t kAssemblyArea = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;

// The two wars keep line-ups of their own, by camp building, while CAMPS reads the garrison.
// Another kind, or a camp without a garrison entry, gives 0, which callers take as nobody.
std::int64_t GetAttacker(int emBattleType, std::int64_t buildId) {
  if (emBattleType == HERO_FORMATION::LEGION_WAR) return FindRecord(gCorpsBattleData.attackList, buildId);
  if (emBattleType == HERO_FORMATION::MINE_WAR) return FindRecord(gOreData.attackList, buildId);
  const auto camp = gPlayerData.garrisonListCache.find(buildId);
  const bool isHeld = emBattleType == HERO_FORMATION::CAMPS && camp != gPlayerData.garrisonListCache.end();
  return isHeld ? camp->second->attackHeroId : 0;
}

}  // namespace

TRBBuilding GetAssemblyArea(std::int64_t buildId, int buildLevel) {
  TRBBuilding area = GetBuildingById(buildId);
  // Set on a local copy, so the stored building keeps its own level.
  if (buildLevel > 0) area.level = buildLevel;
  return area;
}

// Divides the barracks' capacity by the space that one unit takes at the current technology level:
// 1000 places and a size of 4 give 250 units. A barracks without model or level is looked up as an
// assembly area of level 1.
std::int64_t GetBarrackRoom(const TRBBuilding& barrack, std::int64_t armyId, const char* people) {
  const auto row = GetEntityDataModel(
      barrack.modelId.value_or(kAssemblyArea), DataPlayer.GetNationType(), barrack.level.value_or(1));
  const double size = DataArmy.getArmyDataByInfoIndex(
      armyId, DataArmyTechnology.getTechnologyLevelByGroupID(armyId), ENUM_INFOTIP_TYPE::INFOTIP_UNIT_PERSONSIZE);
  // A size of 0 would divide by zero; no row or no size means no room.
  if (!row || size <= 0) return 0;
  constexpr int kMost = 1'000'000'000;  // the windows add to it
  return ToCount(BoundCell(row->doubleValue(people), 0, kMost, row->strValue(people)) / size);
}

// Compares the camps that should have an attacker with those that have a healthy one. Three built
// camps in their normal state with two healthy attackers give 3 against 2, so the point shows. A
// wounded attacker counts as wanted but not as manned, with the same result.
bool CheckEmbattleHeroRedState(int emBattleType) {
  const std::vector<TRBBuilding> camps = FetchCamps();
  const auto built = static_cast<std::size_t>(DataBuilding.GetBuildingNum(kCamp));
  int wanted = 0, manned = 0;
  for (std::size_t i = 0; i < kLineUpCamps; ++i) {
    const int state = i < camps.size() ? GetBuildingState(camps[i]) : -1;
    // A camp still being built counts on neither side, so it can't raise the point.
    if (state == BUILDING_STATE::kBuildingState_Build) continue;
    const std::int64_t hero =
        state == BUILDING_STATE::kBuildingState_Normal ? GetAttacker(emBattleType, camps[i].id.value_or(0)) : 0;
    // Positions past the built camps count once they are unlocked. The building's number starts at
    // 1, so index 3 asks for the fourth camp.
    if (hero > 0 || i < built || IsBuildingUnlocked(kCamp, static_cast<int>(i) + 1)) ++wanted;
    if (hero > 0 && !CheckIsWoundHero(hero)) ++manned;
  }
  return wanted != manned || CheckCampHeroIsWound(emBattleType);
}

bool CheckEmbattleBarrackRedState() {
  const std::vector<TRBBuilding> areas = GetBuildingsOfModel(kAssemblyArea);
  int wanted = 0, ready = 0;
  for (std::size_t i = 0; i < kLineUpBarracks; ++i) {
    const TRBBuilding area = i < areas.size() ? areas[i] : TRBBuilding{};
    const int state = i < areas.size() ? GetBuildingState(area) : -1;
    switch (state) {
      case BUILDING_STATE::kBuildingState_Build: break;
      case BUILDING_STATE::kBuildingState_Levelup:
      case BUILDING_STATE::kBuildingState_Build_Busy:
      case BUILDING_STATE::kBuildingState_Normal: ++wanted; break;
      // Reached also with -1, for an area that doesn't exist yet: it adds 1 if unlocked, else 0.
      default: wanted += IsBuildingUnlocked(kAssemblyArea, static_cast<int>(i) + 1);
    }
    // Troops in training don't count as ready, so such an area leaves the two sums unequal.
    if (area.armyModelId.value_or(0) > 0 && area.trainingArmyCount.value_or(0) == 0) ++ready;
  }
  return wanted != ready || DataBuilding.GetAttackBarracksState() != 0;
}

bool IsShowBarrackRedState() {
  std::vector<TRBBuilding> areas = GetBuildingsOfModel(kAssemblyArea);
  // Only ever shortens the list. Growing it to four would add empty records, which have no troop
  // type and would raise the point.
  areas.resize(std::min<std::size_t>(areas.size(), kLineUpBarracks));
  return std::ranges::any_of(areas, [](const TRBBuilding& area) {
    // One area is enough: with room for 250 units and 200 there, the point shows. Without areas
    // the result is false.
    const std::int64_t id = area.id.value_or(0);
    return area.armyModelId.value_or(0) == 0 || !GetHasArmyByAttackBarracksId(id) ||
           GetArmyNumByAttackBarracksId(id) < GetBarrackRoom(area, area.armyModelId.value_or(0));
  });
}
