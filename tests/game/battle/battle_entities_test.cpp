/*
 * Checks how battle entities get their values and how they appear in a running battle. The first
 * tests feed small tables to the functions that work out an entity's variables and a level's
 * heroes. The later ones start whole battles, one from a level file and one from a written config,
 * and look at the entities in the world. Entity numbers follow the order of creation from 1, and
 * the checks rely on it.
 */
#include "game/battle/battle_entities.h"

#include <nlohmann/json.hpp>

#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/script_handler.h"
#include "tests/fixture.h"

namespace {

using nlohmann::json;

TEST_F(GameTest, AnEntitysVariablesComeFromThreeTables) {
  Config("ct_entity_level_common", "entity_id,level,hp,atk\nbuild_7,2,100,5\nbuild_7,3,200,6");
  Config("ct_entity_build", "entity_id,atk,range:float,ai,level:bool\nbuild_7,9,40,guard,1\nbuild_8,1,1,none,1");
  Config("ct_entity_level_build_7", "level,hp:float,shield\n1,10.5,3\n5,50,4\n10,70,5");
  const auto vars = [](int level) {
    json context = json::object();
    SetBattleEntityParams("build_7", level, "build", context);
    return context;
  };
  // Later tables win: atk is 6 in the common table and 9 in the build table, so 9 stays. Level 3
  // falls back to row 1 of the entity's own table, whose hp and shield replace the common hp of
  // 200 and are written as text with a D. The build table's level column doesn't touch the level
  // asked for.
  EXPECT_EQ(vars(3),
            json({{"level", 3}, {"hp", "10.5D"}, {"atk", 9}, {"range", 40.0}, {"ai", "guard"}, {"shield", "3D"}}));
  // Level 7 takes row 5, the highest one not above it. For level 0 there is no such row, so the
  // shield is missing.
  EXPECT_EQ(vars(7)["hp"], "50.0D");
  EXPECT_FALSE(vars(0).contains("shield"));
  json untouched = {{"x", 1}};
  SetBattleEntityParams("unit_1", 1, "unit", untouched);
  // An entity that no table knows leaves the context alone and doesn't even add a level.
  EXPECT_EQ(untouched, json({{"x", 1}}));
}

TEST_F(GameTest, ALevelsTextNamesItsHeroes) {
  Config("ct_hero", "id,quality,hp,atk,skill2_id\n4007,3,1000,100,50");
  Config("ct_hero_level", "id,level,hp_addition:float,atk_addition:float,skill2_level\n3,8,10,10,2");
  Config("ct_hero_star", "id,star,hp_addition:float\n3,2,5");
  Config("ct_hero_skill_level", "skill_id,level,hp_addition:float\n50,2,2.5");
  // Heroes are parted by a bar. The first number is the place, then come model, level and star;
  // the sixth marks an awakened hero and may be left out.
  Config("ct_map_entity", "id,name,level_hero\n1,hill,\"2,4007,8,2,1,1|3,4007,8,2,1|4,1,1,1,1\"");
  const auto heroes = GetHeroCampDataForLevel(BattlePveType::WorldMapPoint, "hill");
  ASSERT_EQ(heroes.size(), 2u);  // the third is nobody
  // The additions are percentages and are summed before they are applied: 10 from the level, 5
  // from the star and 2.5 from the skill make 1000 * 1.175 = 1175.
  EXPECT_EQ(heroes[0].heroHP, 1175);
  EXPECT_EQ(heroes[0].heroAttack, 110);
  EXPECT_TRUE(heroes[0].isAwake);
  EXPECT_FALSE(heroes[1].isAwake);
  EXPECT_EQ(heroes[1].heroBaseIndex, 3);
  EXPECT_TRUE(GetBattleGarrisonHeroDatas("-1").empty());
  EXPECT_TRUE(GetHeroCampDataForLevel(BattlePveType::BossBattle, "hill").empty());
  // A boss battle finds no heroes under this name, yet its level data is still there.
  EXPECT_TRUE(GetPVELevelData(BattlePveType::BossBattle, "hill"));
}

struct FirstBattleTest : GameTest {
  FirstBattleTest() {
    Config("ct_battle_config", "id,value\n267,1\n276,1");
    // One unit setting and one building, so that the entities in the world can be counted by hand.
    LevelLoader.levels["zhucheng_defend"] = R"({
      "level": {"unitSettings": [{"num": 5, "level": 1, "groupID": 1101}],
                "buildings": [{"levelObject": {"posx": 10.7, "posy": 3, "gid": 9}, "groupID": 7, "unitCamp": 2}]},
      "script": [{"tick": 60, "post": 2112}]})";
    // Nation and buildings must be set before Login, which brings them into the game.
    server.player.nation = ENUM_NATION_TYPE::NATION_TYPE_JPN;
    server.buildings = {{.id = 4, .modelId = 1027, .level = 2},
                        {.id = 5, .modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy, .level = 1}};
    Login();
  }
};

TEST_F(FirstBattleTest, ANewPlayerDefendsHisCity) {
  host::Tell("first battle", GameScriptHandler.callbackOnFirstBattle);
  Step(3);
  const auto battle = RefCast<GameBattle>(host::GetBattle());
  ASSERT_TRUE(battle);
  const auto world = battle->GetWorld();
  ASSERT_EQ(world->CountEntities(), 3);  // the level's building, the patrol camp, the squad
  // The camp's build_id is 4, the first of the player's two buildings, and not the 9 of the
  // level's own building.
  world->getEntityEvaluator(2, [](const BattleContext& camp) {
    EXPECT_EQ(camp.getVarInt("unit_atk"), 30);
    EXPECT_EQ(camp.getVarInt("build_id"), 4);
  });
  world->getEntityEvaluator(3, [](const BattleContext& squad) {
    // The player is of another nation than the squad, so this value can't have come from him.
    EXPECT_EQ(squad.getVarInt("nation"), ENUM_NATION_TYPE::NATION_TYPE_USA);
    EXPECT_EQ(squad.getVarInt("num"), 5);
  });
  // Nobody ends the battle here: it has to finish by itself and lead back to the city.
  Run(5);
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

TEST_F(FirstBattleTest, DevelopersSeeWhatAHeroIsWorth) {
  PreferencesStore.setBoolForKey("game_show_hero_hp_text", true);
  Config("ct_hero", "id,quality,hp,atk\n4007,3,1000,1200");
  Config("ct_hero_level", "id,level\n3,1");
  const auto hero = MakeRef<HeroRecord>();
  hero->heroId = 501;
  hero->modelId = 4007;
  hero->level = 1;
  gHeroData.heroesCache[501] = hero;
  // This ties the battle's hero to the player's: build_id 21 leads to camp 21, its attackHeroId to
  // record 501, and that to model 4007 with his basic attack.
  gPlayerData.garrisonListCache[21] = MakeRef(HeroCampRecord{.bid = 21, .attackHeroId = 501});
  const auto battle = MakeRef<GameBattle>();
  battle->LoadConfig(R"({"buildings": [{"entity_id": "build_1", "vars": {"build_id": 1}}],
    "attacker_heroes": [{"entity_id": "h", "team_id": 1,
                         "vars": {"build_id": 21, "model_id": 4007, "atk": 1500.4, "hp": "900D"}}]})");
  event_create_battle_scene command;
  command.game_battle = battle;
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE, command.Make());
  Step(3);
  const auto world = battle->GetWorld();
  const auto text = [&](BattleEntity entity, const std::string& label) {
    const auto shown = world->GetEntityShow(entity)->getChildByName("barNode")->getChildByName(label);
    return shown->isVisible() ? shown->getString() : "(hidden)";
  };
  world->Send(1, "on_hp_changed", {{"cur_hp", 1234.5}, {"max_hp", 2000.0}});
  // Half points are rounded up, so 1234.5 is shown as 1235. Without any state a dash stands in the
  // text.
  EXPECT_EQ(text(1, "hp_text_label"), "hp:1235/2000 状态:-");
  world->Send(2, "on_hp_changed", {{"cur_hp", 900.0}, {"max_hp", 900.0}});
  world->Send(2, "on_invincible_changed", {{"is_invincible", 1.0}});
  world->Send(2, "on_rooted_changed", {{"is_rooted", 1.0}});
  // The states have a fixed order in the text: the hero became invincible first, but rooted is
  // named before it.
  EXPECT_EQ(text(2, "hp_text_label"), "hp:900/900 状态:定身|无敌");
  // The attack of 1500.4 is shown as 1500 and split into the table's 1200 and the 300 that the
  // battle added.
  EXPECT_EQ(text(2, "atk_source_label"), "atk:1500(基础:1200 战场:300)");
  world->Send(1, "on_damaged", {{"damage", 1620.0}, {"damage_source", std::int64_t{2}}});
  // Entity 1 is hit, but the label belongs to entity 2, named as the source of the damage.
  EXPECT_NE(text(2, "damage_source_label"), "dmg:--");
}

}  // namespace
