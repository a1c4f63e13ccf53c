/*
 * Composes the configuration of the tutorial's battle on the client and starts a world from it.
 * The level supplies the attacking squads and some buildings, the player's own data supply the
 * city, and one support weapon is added for the attackers. Each Make function builds one JSON
 * entry, with SetBattleEntityParams working on its vars; MakeConfig gathers the entries inside the
 * loader's callback. The resulting World answers triggers as the server-described battles do,
 * except for the grid and the choice of weapon.
 */
#include "game/battle/game_battle_tutorial_defend.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <optional>

#include "game/battle/battle_entities.h"
#include "game/battle/battle_json.h"
#include "game/battle/game_battle_live.h"
#include "game/common/enums.h"
#include "game/player/config_models.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/records.h"
#include "host/platform.h"

using nlohmann::json;
using namespace GAME_ENTITY_SIDE;
using namespace GAME_ENTITY_TEAM;

namespace {

// Chooses the opponent by the player's nation, for example GER for USA and USA for GER. For a
// nation not listed the result is empty, and the callers then leave the nation's key out instead
// of writing a default.
std::optional<int> GetAttackerNation(int nation) {
  using namespace ENUM_NATION_TYPE;
  switch (nation) {
    case NATION_TYPE_USA:
    case NATION_TYPE_SOV: return NATION_TYPE_GER;
    case NATION_TYPE_GER:
    case NATION_TYPE_JPN: return NATION_TYPE_USA;
    case NATION_TYPE_ME: return NATION_TYPE_ENG;
    default: return {};
  }
}

// A plain cast would round towards zero and put both -0.5 and 0.5 on 0; floor puts -0.5 on -1.
std::int64_t RoundDown(double place) { return static_cast<std::int64_t>(std::floor(place)); }

// The player defends here, so the squads are the enemy's team on the attacking side. The unit's
// number serves both as max_num and as the starting size in vars.
json MakeSquad(const TRBLevelUnit& unit, const std::optional<int>& nation) {
  const std::string entity = GetEntityId(unit.groupID);
  json vars = {{"build_id", unit.sourceBuildingID}, {"num", unit.num}};
  if (nation) vars["nation"] = *nation;
  SetBattleEntityParams(entity, unit.level, "unit", vars);
  return {{"max_num", unit.num},
          {"entity_id", entity},
          {"team_id", GAME_ENTITY_TEAM_ENEMY},
          {"enemy_team_id", GAME_ENTITY_TEAM_PLAYER},
          {"side_id", GAME_ENTITY_SIDE_ATTACKER},
          {"vars", vars}};
}

json MakeBuildingVars(const std::string& entity, std::int64_t id, std::int64_t model, int level) {
  json vars = {
      {"build_id", id},
      {"model_id", model},
      {"level", level},
      {"nation", DataPlayer.GetNationType()},
      {"star", 0},
      {"quality", 0},
      {"garrison_awake", 0},
      {"garrison_hp_addition", 0},
      {"garrison_atk_addition", 0},
      {"hp_addition_all", 1},
      {"atk_addition_all", 1},
      {"hq_skin", ""}};
  SetBattleEntityParams(entity, level, "build", vars);
  // Has to follow SetBattleEntityParams, so that the starting value equals the final hp. Without
  // hp there is no initial_hp either.
  if (vars.contains("hp")) vars["initial_hp"] = vars["hp"];
  return vars;
}

json MakeLevelBuilding(const TRBLevelBuilding& building) {
  constexpr int kEnemy = 1, kOwn = 2;
  const TRBLevelObject object = building.levelObject.value_or(TRBLevelObject());
  const std::string entity = GetEntityId(building.groupID);
  json made = {{"x", RoundDown(object.posx)},
               {"y", RoundDown(object.posy)},
               {"entity_id", entity},
               {"vars", MakeBuildingVars(entity, object.gid, building.groupID, building.unitLevel)}};
  // Camp 1 is the enemy's and 2 the player's; both stand on the defending side. With another camp
  // the entry carries no team or side keys.
  if (building.unitCamp == kEnemy || building.unitCamp == kOwn) {
    const bool isEnemy = building.unitCamp == kEnemy;
    made["team_id"] = isEnemy ? GAME_ENTITY_TEAM_ENEMY : GAME_ENTITY_TEAM_PLAYER;
    made["enemy_team_id"] = isEnemy ? GAME_ENTITY_TEAM_PLAYER : GAME_ENTITY_TEAM_ENEMY;
    made["side_id"] = GAME_ENTITY_SIDE_DEFENDER;
  }
  return made;
}

json MakeCityBuilding(const TRBBuilding& building) {
  constexpr std::int64_t kPatrolCamp = 1027, kArmyGroup = 1039;
  const std::int64_t model = building.modelId.value_or(0);
  std::string entity = GetEntityId(model);
  if (model == kArmyGroup && building.jsonExtData) {
    // With exceptions turned off, unreadable text gives a discarded value that is no object, and
    // the entity keeps its plain ID.
    const json extra = json::parse(*building.jsonExtData, nullptr, false);
    if (extra.is_object() && extra.contains("armyGroupBuildingShapeType")) {
      const json& shape = extra["armyGroupBuildingShapeType"];
      // dump() would put quotes around a string, so strings are taken as they are: "2" and 2 both
      // end in "_2". The suffix must be in place before MakeBuildingVars, which sets the
      // parameters by entity ID.
      entity += "_" + (shape.is_string() ? shape.get<std::string>() : shape.dump());
    }
  }
  json vars = MakeBuildingVars(entity, building.id.value_or(0), model, building.level.value_or(0));
  if (model == kPatrolCamp) {
    // The first two keep what the tables say.
    vars.emplace("squad_ai", "entity_group_defender");
    vars.emplace("gid", 1);
    // Assignment, unlike emplace, replaces a value that is already there.
    vars["unit_atk"] = 30;
  }
  return {{"x", RoundDown(building.x.value_or(0))},
          {"y", RoundDown(building.y.value_or(0))},
          {"entity_id", entity},
          {"team_id", GAME_ENTITY_TEAM_PLAYER},
          {"enemy_team_id", GAME_ENTITY_TEAM_ENEMY},
          {"side_id", GAME_ENTITY_SIDE_DEFENDER},
          {"vars", vars}};
}

// The models that MakeConfig leaves out when it copies the city into the battle.
bool IsAttackBarracks(std::int64_t model) {
  using namespace ENUM_BUILDING_MODEL_ID;
  return model == BUILDING_MODEL_ID_AttackArmy || model == BUILDING_MODEL_ID_HeroAttackArmy ||
         model == BUILDING_MODEL_ID_EMPLOYATTACKBARRCK;
}

json MakeWeapon(const std::optional<int>& nation) {
  const char entity[] = "weapon_3001";
  const json side = {{"team_id", GAME_ENTITY_TEAM_ENEMY},
                     {"enemy_team_id", GAME_ENTITY_TEAM_PLAYER},
                     {"side_id", GAME_ENTITY_SIDE_ATTACKER}};
  json vars = json::object();
  SetBattleEntityParams(entity, 1, "weapon", vars);
  if (nation) vars["nation"] = *nation;
  // Comes after SetBattleEntityParams, so these team and side values win over any that it has set.
  vars.update(side);
  json weapon = {{"entity_id", entity}, {"level", 1}, {"vars", vars}};
  weapon.update(side);  // as squads and buildings tell theirs
  return weapon;
}

json MakeConfig(const std::string& levelBytes) {
  // Unreadable level data count as an empty level, without squads or buildings of its own.
  const auto level = MessageCodec::Decode<TRBDataLevel>(levelBytes).value_or(TRBDataLevel());
  const auto city =
      MessageCodec::Decode<TRBBuildingList>(GameScriptDataCenter.GetAllBuildings()).value_or(TRBBuildingList());
  const int nation = DataPlayer.GetNationType();
  const auto attacker = GetAttackerNation(nation);
  // The support weapons are an array with a single entry, so its slot is 0, the one that
  // hasOneWeapon makes OnDoEvent use.
  json config = {
      {"terrain_type", DataLibrary.getCityTerrain(nation)},
      {"battle_entity_id", "battle_tutorial_defend"},
      {"vars", {{"init_supply", 1000}, {"init_destroy_rate", 0}}},
      {"defender_nation", nation},
      {"attacker_squads", json::array()},
      {"buildings", json::array()},
      {"defender_heroes", json::array()},
      {"support_weapons", {MakeWeapon(attacker)}}};
  if (attacker) config["attacker_nation"] = *attacker;
  for (const TRBLevelUnit& unit : level.unitSettings) config["attacker_squads"].push_back(MakeSquad(unit, attacker));
  for (const TRBLevelBuilding& building : level.buildings) config["buildings"].push_back(MakeLevelBuilding(building));
  // The city's buildings follow the level's in the same array. One without a model ID is looked up
  // as model 0.
  for (const TRBBuilding& building : city.allBuildings) {
    if (!IsAttackBarracks(building.modelId.value_or(0))) config["buildings"].push_back(MakeCityBuilding(building));
  }
  return config;
}

class World : public GameBattleLive {
 public:
  // A trigger that names weapon 3 therefore fires slot 0 instead of slot 2.
  World() : GameBattleLive({.showsGrid = false, .hasOneWeapon = true}) {}
  void OnInitCallback() override { GetWorld()->ignoreEntryAreaCheck(false); }
};

}  // namespace

Ref<GameBattle> GameBattleTutorialDefend::createGame() {
  const auto world = MakeRef<World>();
  // The callback's first argument holds the level's bytes; the map, its second, isn't needed
  // because this configuration has no mapRegion.
  LoadWorldConfig(*world, LevelLoader.loadGame("zhucheng_defend", [](const std::string& level, const std::string&) {
    return WriteBattleJson(MakeConfig(level));
  }));
  return world;
}
