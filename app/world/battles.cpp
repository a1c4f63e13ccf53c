/*
 * Stands in for a battle server: each start is answered with a JSON description of the field, the
 * attackers and a script of events by tick, and the end is turned into spoils, wounds and
 * conquered map points. A start stores who fights and what is attacked and raises sampleBattle;
 * the handler for the end reads these back, so it depends on the latest start. Other parts join in
 * through two maps keyed by battle type, one asked before an attack and one called after it.
 */
#include "app/world/battles.h"

#include <algorithm>
#include <iterator>
#include <nlohmann/json.hpp>

#include "app/world.h"
#include "app/world/elite_army.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "app/world/tasks.h"
#include "game/activity/activity_requests.h"
#include "game/battle/battle_messages.h"
#include "game/common/enums.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_stats.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/player/player_records.h"
#include "host/bytes.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/data/world_map.h"
#include "host/platform.h"
#include "host/resources.h"

namespace {

// MakeSampleBattle sends the path and the MD5 of this same text, and the world's setup puts the
// text under the CDN address with that path, so the three have to change together.
constexpr char kBattleData[] = "sample battle data", kBattleDataPath[] = "battle/sample.bd";

// Scripts name an entity by its position, counted from 1: here the base is 1, the tower 2, the
// defending hero 3, and the player's first hero 4. Adding a building or a defender shifts the
// numbers used in kCourse and kSkill. MakeSampleBattle replaces the empty script and adds the
// attackers.
constexpr char kField[] = R"({
  "buildings": [
    {"entity_id": "build_base", "vars": {"build_id": 1, "model_id": 101, "level": 5, "hp": "9000D"}},
    {"entity_id": "build_tower", "vars": {"build_id": 2, "model_id": 107, "level": 3, "hp": "2500D"}}],
  "defender_heroes": [{"entity_id": "hero_1002", "vars": {"build_id": 2, "model_id": 3010, "level": 8, "hp": "1800D"}}],
  "prepare_ticks": 30, "battle_ticks": 5400, "script": []})";

// The tower falls from 2500 to 1200 and dies at tick 90, the base from 9000 to 2000 and dies at
// tick 240, when the battle is won with 3 stars.
constexpr char kCourse[] = R"([
  {"tick": 60, "entity": 2, "event": "on_hp_changed", "vars": {"cur_hp": 1200}},
  {"tick": 90, "entity": 2, "event": "on_dead"},
  {"tick": 90, "event": "on_update_team_status_done", "vars": {"destroy_rate": 0.4}},
  {"tick": 180, "entity": 1, "event": "on_hp_changed", "vars": {"cur_hp": 2000}},
  {"tick": 240, "entity": 1, "event": "on_dead"},
  {"tick": 240, "event": "on_update_team_status_done", "vars": {"destroy_rate": 1}},
  {"tick": 240, "event": "win", "vars": {"star": 3, "destroy_rate": 1}}])";

// What the first of the player's heroes adds to it.
constexpr char kSkill[] = R"([
  {"tick": 120, "entity": 4, "event": "on_energy_full", "vars": {"cur_energy": 100}},
  {"tick": 150, "entity": 4, "event": "on_use_primary_skill", "vars": {"cur_energy": 0}}])";

TeamRecord fighters;     // of the player, in his latest battle
PveStartParam attacked;  // in the player's latest battle against the computer
// The world's setup below does not clear these two maps, since that would drop what a part has
// registered before it runs.
std::map<int, std::function<bool(const PveStartParam&)>> pveRules;
std::map<int, std::function<void(const PveStartParam&, int)>> afterPve;

// A request without a type counts as an attack on a point of the campaign map, here and when the
// battle ends.
void CheckPve(const PveStartParam& param) {
  const auto rule = pveRules.find(param.pveType.value_or(BattlePveType::WorldMapPoint));
  if (rule != pveRules.end() && !rule->second(param)) throw LocalServer::Refused();
}

// An unknown model gets 1 instead of 0, so that its hero does not enter the battle without health.
// Without an owned hero, as for rivals, the weapon level counts as 0.
std::int64_t GetHealth(const BattleHeroRecord& hero, const Ref<HeroRecord>& owned = {}) {
  const auto model = GetHeroCfgById(hero.modelId);
  if (!model) return 1;
  return GetHeroTotalHpValue(model, {hero.level, hero.star, hero.stage}, owned, owned ? owned->weaponLvl : 0);
}

nlohmann::json ListHeroes(const TeamRecord& team) {
  auto attackers = nlohmann::json::array();
  for (const auto& [camp, hero] : DescribeSampleLineUp(team.hero)) {
    attackers.push_back(
        {{"entity_id", "hero_" + std::to_string(hero.modelId)},
         {"vars",
          {{"build_id", camp},
           {"model_id", hero.modelId},
           {"level", hero.level},
           {"hp", std::to_string(GetHealth(hero, FindSampleHero(hero.heroId))) + "D"},
           {"cast_limit", -1},
           {"cur_energy", 0},
           {"max_energy", 100}}}});
  }
  return attackers;
}

nlohmann::json ListSquads(const TeamRecord& team) {
  auto squads = nlohmann::json::array();
  for (const auto& [barracks, troop] : team.soldier) {
    // Barracks without soldiers bring no squad. The others start at full strength, with num equal
    // to max_num.
    if (troop.count <= 0) continue;
    squads.push_back({{"entity_id", "army_" + std::to_string(troop.modelId)},
                      {"max_num", troop.count},
                      {"vars", {{"build_id", barracks}, {"model_id", troop.modelId}, {"num", troop.count}}}});
  }
  return squads;
}

// The campaign map as the config tables draw it.
std::vector<WorldMapLevel> MakeWorldMap() {
  std::vector<WorldMapLevel> levels;
  for (const auto& point : TD.getTable("ct_worldmap_point").m_rows) {
    const std::int64_t id = point->intValue("id");
    const auto entity = TD.getTable("ct_map_entity").row(point->intValue("map_entity_id"));
    // The row's id becomes ctCloudId, by which Conquer finds both the level and its row again. A
    // point without a map entity is still listed, but gets no name.
    levels.push_back(
        {.areaId = point->intValue("area_id"), .type = BattlePveType::WorldMapPoint, .ownerId = id, .ctCloudId = id});
    if (entity) levels.back().levelName = entity->strValue("name");
  }
  return levels;
}

// What the map has promised for a point or an area.
void AddPromised(const Ref<ConfigRow>& row, std::vector<ItemCount>& rewards) {
  // A missing row or entity adds nothing, so callers may pass the result of a lookup unchecked.
  const auto entity = row ? TD.getTable("ct_map_entity").row(row->intValue("map_entity_id")) : nullptr;
  if (entity) std::ranges::copy(SplitItemRewards(entity->strValue("show_item")), std::back_inserter(rewards));
}

// The point that the player has attacked is his, and with its last point the area.
void Conquer(Award& award) {
  auto& levels = DataWorldMap.m_pLevel_Data;
  const auto taken = std::ranges::find(levels, DataWorldMap.selected.ctCloudId, &WorldMapLevel::ctCloudId);
  // The exchange marks the point as taken and tells whether it was already, so a second victory
  // there brings no second reward. It has to come before the check of the area, which counts this
  // point as occupied.
  if (taken == levels.end() || std::exchange(taken->isOccupied, true)) return;
  std::vector<ItemCount> rewards;
  AddPromised(TD.getTable("ct_worldmap_point").row(taken->ctCloudId), rewards);
  // Points of other areas pass at once. In an area of three points with two occupied, taking the
  // third makes this true; taking the second does not.
  const bool hasArea = std::ranges::all_of(levels, [&](const WorldMapLevel& level) {
    return level.isOccupied || level.areaId != taken->areaId;
  });
  if (hasArea) AddPromised(DataWorldMap.GetArea(taken->areaId), rewards);
  // The rewards join the gold already in the battle's award, so that one reply shows both.
  AddSampleRewards(rewards, award);
  GiveSampleRewards(rewards);
  CountSampleTasks();
}

const SampleWorldPart kBattles([] {
  sampleBattle = 0;
  fighters = {};
  attacked = {};
  DataWorldMap.m_pLevel_Data = MakeWorldMap();
  ResourceManager.web[DataLibrary.getCDNServer() + "/" + kBattleDataPath] = kBattleData;
  server.On<PveStartRequest>([](const PveStartRequest& request) {
    // A refusal throws before anything is stored or counted, so the battle before it keeps its
    // target and its number.
    CheckPve(request);
    attacked = request;
    return MakeSampleBattle();
  });
  server.On<BeatSelfStartRequest>([](const auto&) { return MakeSampleBattle(); });
  // The number of the battle decides whether this runs: a repeated request finds the same number
  // and gets the stored reply. Before the first battle both numbers are 0, which gives an empty
  // reply.
  OnSampleBattleEnd<PveFinishRequest>([](const PveFinishRequest& request) {
    const int type = attacked.pveType.value_or(BattlePveType::WorldMapPoint);
    const auto over = afterPve.find(type);
    // Defeats are reported too, with 0 stars, so a callback has to look at the number before it
    // counts a victory.
    if (over != afterPve.end()) over->second(attacked, request.starNum);
    if (request.starNum == 0) WoundSampleAttackers();
    BattleResultReply result = GetSampleSpoils(request);
    // GetSampleSpoils fills the award only when there are stars, so the test for stars also guards
    // this dereference.
    if (request.starNum > 0 && type == BattlePveType::WorldMapPoint) Conquer(*result.award);
    return result;
  });
  server.On<BeatSelfFinishRequest>([](const auto&) { return BattleResultReply{}; });  // a rehearsal brings nothing
  // A sweep counts as a victory without a fight.
  server.On<VipMopRequest>([](const VipMopRequest& request) {
    // Only types with a callback for their end can be swept. The others get an empty reply before
    // their rule is even asked.
    const auto over = afterPve.find(request.pveType);
    if (over == afterPve.end()) return VipMopReply{};
    const PveStartParam swept{.pveType = request.pveType, .passId = request.passId, .rallyId = request.rallyId};
    CheckPve(swept);
    // A sweep counts as 3 stars and so brings 1500 gold. It leaves attacked and sampleBattle
    // alone, so a battle under way still ends with its own target.
    over->second(swept, 3);
    return VipMopReply{GetSampleSpoils({.starNum = 3}).award};
  });
  // The player's device follows the battle; the server only hears of it.
  server.On<BattleSyncRequest>([](const auto&) {});
  server.On<BattleStarRequest>([](const auto&) {});
  server.On<BattleOperationRequest>([](const auto&) {});
});

}  // namespace

std::int64_t sampleBattle = 0;

// Each type has one rule, and a later call for the same type replaces it. The rule is asked for
// sweeps as well as for attacks.
void AllowSamplePve(int pveType, std::function<bool(const PveStartParam&)> isAllowed) {
  pveRules[pveType] = std::move(isAllowed);
}

// Registering a callback also opens the type to sweeps, because their handler looks it up in this
// map.
void AfterSamplePve(int pveType, std::function<void(const PveStartParam&, int)> over) {
  afterPve[pveType] = std::move(over);
}

// Only the first hero of the latest line-up is wounded. The elite army is wounded even if that
// line-up is empty.
void WoundSampleAttackers() {
  constexpr int kHeroes = 1;
  constexpr std::int64_t kHealing = 600;  // seconds
  if (const auto heroes = DescribeSampleLineUp(fighters.hero); !heroes.empty()) {
    const std::int64_t id = heroes.begin()->second.heroId;
    const auto wound = MakeRef(WoundedHeroRecord{id, host::clocks.serverTime / 1000, kHealing, 0.4});
    // An older wound of the same hero goes first, so he is listed once and his healing starts
    // anew.
    std::erase_if(sampleHeroes.wounded, [id](const auto& held) { return held->id == id; });
    sampleHeroes.wounded.push_back(wound);
    server.Push(HeroWoundPush{kHeroes, {wound}});
  }
  WoundSampleElite(kHealing);
}

BattleResultReply GetSampleSpoils(const BattleOutcome& outcome) {
  if (outcome.starNum <= 0) return {};
  // One star brings 500 gold and three bring 1500.
  const std::int64_t gold = 500 * outcome.starNum;
  return {GiveSampleAward({.resources = {{TRBResourceType::GOLD, gold}}})};
}

BattleStartReply MakeSampleBattle(const TeamRecord& attackers, const std::string& script) {
  fighters = attackers;
  auto field = nlohmann::json::parse(kField);
  // These references stay valid while more keys are added below, because nlohmann::json keeps its
  // objects in a std::map, which doesn't move its elements.
  auto& heroes = field["attacker_heroes"] = ListHeroes(attackers);
  auto& course = field["script"] = nlohmann::json::parse(script.empty() ? kCourse : script);
  // The skill belongs to entity 4, which exists only if the player has sent a hero. Its steps are
  // appended, so the list is not in order of ticks: 120 and 150 come after 240.
  if (script.empty() && !heroes.empty()) {
    for (auto& step : nlohmann::json::parse(kSkill)) course.push_back(std::move(step));
  }
  field["attacker_squads"] = ListSquads(attackers);
  BattleStartReply reply;
  reply.battleJson.text = field.dump();
  // The first battle gets number 1. The new number is what lets OnSampleBattleEnd accept another
  // end.
  reply.battleJson.recordId = ++sampleBattle;
  reply.battleJson.battleBinPath = kBattleDataPath;
  reply.battleJson.battleBinMd5 = host::Md5(kBattleData);
  reply.enemyPlayer = MakeRef<PlayerSimpleRecord>(DescribeSamplePerson(2001));
  return reply;
}

BattleStartReply MakeSampleHeroBattle(int pvpType, const std::map<std::int64_t, std::int64_t>& own,
                                      const std::map<int, BattleHeroRecord>& rivals) {
  using nlohmann::json;
  constexpr int kFull = 100;
  // This list hides the TeamRecord of the same name at the top of the file, which MakeSampleBattle
  // sets further down.
  json fighters = json::array(), script = json::array();
  // Returns the fighter's position counted from 1, which is his entity in the script. So a fighter
  // is added before his events are written.
  const auto add = [&](bool isOwn, std::int64_t slot, const BattleHeroRecord& hero, std::int64_t health) {
    // Every other hero of the player waits for his order.
    const int castLimit = isOwn && fighters.size() % 2 == 0 ? 3 : -1;
    fighters.push_back(
        {{"entity_id", "hero_" + std::to_string(hero.modelId)},
         {"team_id", isOwn ? 1 : 2},
         {"side_id", isOwn ? 2 : 1},
         {"vars",
          {{"build_id", slot},
           {"model_id", hero.modelId},
           {"level", hero.level},
           {"hp", std::to_string(health) + "D"},
           {"heroType", isOwn ? "Attacker" : "Defender"},
           {"cast_limit", castLimit},
           {"cur_energy", 0},
           {"max_energy", kFull}}}});
    return static_cast<int>(fighters.size());
  };
  const auto happen = [&](int tick, int entity, const char* event, const json& vars) {
    script.push_back({{"tick", tick}, {"entity", entity}, {"event", event}, {"vars", vars}});
  };
  for (const auto& [slot, hero] : DescribeSampleLineUp(own)) {
    const std::int64_t health = GetHealth(hero, FindSampleHero(hero.heroId));
    const int entity = add(true, slot, hero, health);
    // Entity 1 has full energy at tick 90 and loses half his health at 120; entity 3 follows at
    // 150 and 180.
    happen(60 + 30 * entity, entity, "on_energy_full", {{"cur_energy", kFull}});
    happen(90 + 30 * entity, entity, "on_hp_changed", {{"cur_hp", health / 2}});
  }
  // The first rival drops to a third of his health at tick 70 and dies at 120, the second at 160
  // and 210. After two rivals the tick stands at 300, so the win comes 90 ticks after the last
  // death; without rivals it comes at 120.
  int tick = 120;
  for (const auto& [slot, hero] : rivals) {
    const std::int64_t health = GetHealth(hero);
    const int entity = add(false, slot, hero, health);
    happen(tick - 50, entity, "on_hp_changed", {{"cur_hp", health / 3}});
    happen(tick, entity, "on_hp_changed", {{"cur_hp", 0}});
    happen(tick, entity, "on_dead", json::object());
    tick += 90;
  }
  // Entities count from 1, so 0 names none of the fighters.
  happen(tick, 0, "win", json::object());
  // Called for the new battle number, the enemy and the battle file. Its text is then replaced as
  // a whole, and both sides go into defender_heroes, told apart by team_id.
  BattleStartReply reply = MakeSampleBattle();
  reply.battleJson.text = json{
      {"pvpType", pvpType},
      {"defender_heroes", fighters},
      {"prepare_ticks", 30},
      {"battle_ticks", 5400},
      {"script", script}}.dump();
  return reply;
}
