// Battle worlds: what hangs over those who fight, the configuration that the host gets, and the level's triggers.
#include "game/battle/game_battle.h"

#include <nlohmann/json.hpp>

#include "game/battle/battle_json.h"
#include "game/battle/battle_loading.h"
#include "game/battle/data_battle.h"
#include "game/battle/game_battle_live.h"
#include "game/common/cache.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "host/bytes.h"
#include "host/clock.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

using Vars = BattleContext::Vars;

// Builds battles from small JSON configurations and drives them by sending events to single
// entities. The bar sizes in the layout are full widths, from which the tests work out the
// expected ones.
class GameBattleTest : public GameTest {
 protected:
  GameBattleTest() {
    Config("ct_battle_config", "id,value\n267,30\n276,1");
    Layout(R"({"test_bar.ani": {"nodes": {
      "hpbar_build": {"size": [80, 8]}, "hpbar_hero_battle": {"size": [60, 6]}, "hpbar_soldier": {"size": [30, 4]},
      "energy_progress_bar": {"size": [50, 4]}}}})");
  }

  // A battle in its scene. The config's entities carry a bar of the test's layout.
  Ref<GameBattleLive> Enter(const std::string& config) {
    BattleStartReply reply;
    reply.battleJson.text = config;
    const auto world = LoadArena(reply);
    // The game's own callback runs last, because it looks for the barNode under the entity's node
    // and the bar has to hang there by then. The wrapper is set before the scene starts, so that
    // it is in place when the entities connect.
    world->callbackOnEntityConnect = [connect = world->callbackOnEntityConnect](
                                         BattleEntity entity, const Ref<Node>& show, const BattleContext& context) {
      if (show) {
        const auto bar = Node::createNodeFromFile("test_bar.ani");
        bar->setName("barNode");
        bar->setVisible(false);
        show->addChild(bar);
      }
      connect(entity, show, context);
    };
    event_create_battle_scene command;
    command.game_battle = world;
    // Gives the command a reference of its own, to be released with the scene. One too many would
    // keep the world alive and fail TheWorldIsLetGoWithItsScene.
    addref(world);
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_BATTLE, command.Make());
    Step();
    return world;
  }
  static Ref<GameBattleLive> LoadArena(const BattleStartReply& reply) {
    return RefCast<GameBattleLive>(GameBattleArena::createGame("hero_arena", MakeRef<BattleStartReply>(reply)));
  }
  static Ref<Node> Show(BattleEntity entity) { return host::GetBattle()->GetWorld()->GetEntityShow(entity); }
  static Ref<Node> Bar(BattleEntity entity) { return Show(entity)->getChildByName("barNode"); }
  static double Width(BattleEntity entity, const char* part) { return Bar(entity)->At(part)->getContentSize().width; }
  static void Send(BattleEntity entity, const char* event, const Vars& vars = {}) {
    host::GetBattle()->GetWorld()->Send(entity, event, vars);
  }
};

TEST_F(GameBattleTest, BarsFollowTheHealthOfBuildingsAndUnits) {
  // With this setting off, the unit's bar stays hidden when it is hit, yet its width must still
  // follow the health: 5 of 10 on a bar of 30 gives 15.
  PreferencesStore.setBoolForKey("game_show_units_hp", false);
  const auto game = Enter(R"({"buildings": [
    {"team_id": 1, "vars": {"build_id": 7, "hp": "900D"}},
    {"vars": {"build_id": 8, "sub_type": 3}},
    {"vars": {"entity_type": 3, "hp": "10D"}}]})");
  // Entities are numbered from 1 in the order of the configuration, so build_id 7 is entity 1 and
  // the unit is entity 3. The answer 0 means that none was found.
  EXPECT_EQ(game->GetBuidingEntity(7), 1);
  EXPECT_EQ(game->GetBuidingEntity(8), 0);  // scenery
  EXPECT_EQ(Bar(1)->getSkin(), "green");
  EXPECT_FALSE(Bar(1)->isVisible());

  Send(1, "on_hp_changed", {{"cur_hp", 300}});
  EXPECT_TRUE(Bar(1)->isVisible());
  // 300 of 900 leaves a third of the 80 wide bar.
  EXPECT_NEAR(Width(1, "hpbar_build"), 80 / 3.0, 1e-9);
  // Once a building has been hit, its bar stays visible even at full health; its death is what
  // hides it.
  Send(1, "on_hp_changed", {{"cur_hp", 900}});
  EXPECT_TRUE(Bar(1)->isVisible());
  Send(1, "on_dead");
  EXPECT_FALSE(Bar(1)->isVisible());

  Send(3, "on_hp_changed", {{"cur_hp", 5}});
  EXPECT_FALSE(Bar(3)->isVisible());
  EXPECT_EQ(Width(3, "hpbar_soldier"), 15);
}

TEST_F(GameBattleTest, AHerosEnergyShowsInTheFieldUnlessThePlayerFiresHisSkill) {
  const char* config = R"({"attacker_heroes": [
    {"vars": {"cast_limit": -1, "cast_count": 0, "cur_energy": 25, "max_energy": 100, "level": 4, "model_id": 1001}},
    {"vars": {"cast_limit": 2, "cast_count": 1, "cur_energy": 25, "max_energy": 100}}]})";
  Text("loc_hero_level", "Lv. {0}");
  Enter(config);
  EXPECT_TRUE(Bar(1)->isVisible());
  EXPECT_EQ(Bar(1)->At("hero_head/lv_label")->getString(), "Lv. 4");
  // Without a cast limit the bar shows the energy: 25 of 100 on a width of 50 is 12.5. With a
  // limit of 2 and one cast made, the bar is full whatever the energy, and the next cast empties
  // it.
  EXPECT_EQ(Width(1, "energy_progress_bar"), 12.5);
  EXPECT_EQ(Width(2, "energy_progress_bar"), 50);
  for (const BattleEntity hero : {1, 2}) Send(hero, "on_energy_full");
  EXPECT_TRUE(Show(1)->getChildByName("frontEffect")->isVisible());
  EXPECT_FALSE(Show(2)->getChildByName("frontEffect")->isVisible());
  for (const BattleEntity hero : {1, 2}) Send(hero, "on_use_primary_skill");
  EXPECT_FALSE(Show(1)->getChildByName("frontEffect")->isVisible());
  EXPECT_EQ(Width(1, "energy_progress_bar"), 12.5);  // casts without limit leave it to the host
  EXPECT_EQ(Width(2, "energy_progress_bar"), 0);

  gBattleData.battleMode = BattleMode::PVP;
  // Set before the battle is entered, because the bars are filled as the heroes connect. In this
  // mode the hero with a cast limit shows his energy too, so his width is 12.5 rather than 50.
  gBattleData.battleType = BattlePvpType::TopArena;
  Enter(config);
  EXPECT_EQ(Width(2, "energy_progress_bar"), 12.5);
  Send(2, "on_energy_full");
  EXPECT_TRUE(Show(2)->getChildByName("frontEffect")->isVisible());
}

TEST_F(GameBattleTest, SummoningFillsABarInCycles) {
  Config("ct_country_model", "id,entity_id\n1024,camp\n1,wall");
  const auto game = Enter(R"({"buildings": [{"vars": {"build_id": 7, "model_id": 1024}}, {"vars": {"model_id": 1}}]})");
  const Ref<Node> progress = Show(1)->getChildByName("progressNode");
  ASSERT_TRUE(progress);
  // Model 1024 is a camp in the table and gets a progress bar, while the wall gets none.
  EXPECT_FALSE(Show(2)->getChildByName("progressNode"));
  const auto width = [&] { return progress->At("progressBar_1")->getContentSize().width; };
  // Time passes for the simulation alone, so that its ticks can be told apart.
  const auto runTo = [&](std::int64_t tick) {
    while (game->GetWorld()->elapsed() < tick) Step();
    // The clock stood still during the steps above. Moving it on by a second lets the next step
    // bring the bar up to date at the wanted tick.
    host::clocks.serverTime += 1000;
    Step();
  };
  Send(1, "show_progress", {{"cast_time", 100}});
  EXPECT_TRUE(progress->isVisible());
  host::clocks.serverTime += 1000;
  Step();
  // The ticks are counted from here, after the first second has passed, and not from the
  // show_progress event.
  const std::int64_t start = game->GetWorld()->elapsed();
  runTo(start + 49);
  // 49 and 99 of 100 ticks fill about half and nearly the whole bar, and at tick 100 the next
  // cycle begins at 0.
  EXPECT_EQ(width(), 86);
  runTo(start + 99);
  EXPECT_EQ(width(), 173);
  runTo(start + 100);
  EXPECT_EQ(width(), 0);
  Send(2, "on_dead");  // any building's death stops all bars
  runTo(start + 160);
  // At this tick a running bar would stand at 60 of 100, so a width of 0 proves that it was
  // stopped.
  EXPECT_EQ(width(), 0);
}

TEST_F(GameBattleTest, ListenersOfAHudHearWhoConnectedBefore) {
  const auto game = Enter(R"({"attacker_heroes": [{}], "attacker_squads": [{"vars": {"build_id": 5}},
                              {"team_id": 2, "vars": {"build_id": 6}}]})");
  // The hero is entity 1 and the squads are 2 and 3. The squad of team 2 is found by its build_id,
  // while the one without a team gives 0.
  EXPECT_EQ(game->GetEliteEntity(5), 0);
  EXPECT_EQ(game->GetEliteEntity(6), 3);
  std::string heard;
  game->heroEventListener = [&](BattleEntity entity, const std::string& event, const BattleContext&) {
    heard += std::to_string(entity) + event;
    // Assigning a new function destroys the old one with its captures, so the caller must run a
    // copy, and heard is written before this line. The second on_dead of the hero goes to the
    // empty listener and adds nothing.
    game->heroEventListener = [](BattleEntity, const std::string&, const BattleContext&) {};  // replaced while it runs
  };
  game->squadEventListener = [&](BattleEntity entity, const std::string& event, const BattleContext&) {
    heard += " " + std::to_string(entity) + event;
  };
  Send(1, "on_dead");
  Send(1, "on_dead");
  Send(2, "on_retreat");
  EXPECT_EQ(heard, "1on_dead 2on_retreat");
}

TEST_F(GameBattleTest, TheWorldIsLetGoWithItsScene) {
  // Enter's strong reference ends with this statement, so afterwards the scene is what keeps the
  // world alive.
  std::weak_ptr<GameBattle> world = Enter("{}").weak();
  EXPECT_FALSE(world.expired());
  EnterScene();
  EXPECT_TRUE(world.expired());
}

TEST_F(GameBattleTest, TheConfigurationIsTheServersWithWhatTheClientKnows) {
  PlatformHelper.platform = "ios";
  LevelLoader.levels["hero_arena"] =
      R"({"map": {"mapOriginX": -5, "mapOriginY": 2.5, "mapWidth": 40, "mapHeight": 30}})";
  BattleStartReply reply;
  reply.battleJson.text = R"({"isPvP": false})";
  // The same fields are given more than once to show which source wins. The packed text beats the
  // plain one, so isPvP is true, and the reply's own recordId 7 beats the 5 inside the packed
  // text.
  reply.battleJson.gzip = host::Deflate(R"({"recordId": 5, "isPvP": true, "secret": {"a": {}}, "defender_heroes": [
    {"side_id": 2, "vars": {"heroType": "Attacker", "hp": "1200.5D", "cast_limit": -1, "build_id": 3}}, {"vars": {}}]})");
  reply.battleJson.recordId = 7;
  reply.bin_filepath = "/replays/7.bd";
  const auto world = LoadArena(reply);
  const auto& config = *world->initConfig;
  EXPECT_EQ(config.recordId, 7);
  EXPECT_TRUE(config.isPvP);
  ASSERT_EQ(config.defender_heroes.size(), 2u);
  // The number is read without the D at its end.
  EXPECT_EQ(config.defender_heroes[0].vars.hp, 1200.5);
  EXPECT_EQ(config.defender_heroes[0].vars.cast_limit, -1);
  EXPECT_EQ(config.pveType, 1);
  EXPECT_EQ(CrashReporter.userValues["last_battle_id"], "7");

  // What the host gets, by way of the builder.
  EXPECT_EQ(WriteBattleJson(nlohmann::json::parse(R"({"vars": {}, "list": [{}, {"a": {}}], "text": ""})")),
            R"({"list":[[],{"a":[]}],"text":"","vars":[]})");
  // A reply without any configuration still gives a game, with recordId 0.
  EXPECT_EQ(LoadArena({})->initConfig->recordId, 0);
}

TEST_F(GameBattleTest, TheLevelsTriggersMoveTheBattle) {
  const auto game = Enter("{}");
  const auto post = [](const auto& command) { PostEvent(command.Make()); };
  // Reads the newest posted event as the type of the command passed in; the values of that
  // argument are not used.
  const auto last = [](auto command) { return *EventManager.posted.back().As<decltype(command)>(); };
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_show_area_grid), 1);

  event_trigger_aciton_set_battle_can_place_army place;
  post(place);
  EXPECT_FALSE(game->allowPlaceArmy);
  PostEvent(EVENT_TYPE::e_event_trigger_action_delay_battle_end);
  EXPECT_TRUE(game->isDelayResult);

  event_use_support_weapon weapon;
  weapon.m_nWeaponID = 2;
  weapon.m_posTargetPos = {4, 0, 6};
  post(weapon);
  event_trigger_action_add_attack_unit_at_point unit;
  unit.m_armyIndex = 3;
  unit.m_placePos = {8, 9};
  post(unit);
  const auto& triggers = game->GetWorld()->triggers;
  ASSERT_EQ(triggers.size(), 2u);
  // Weapon ids and army indexes count from 1 and slots from 0, so weapon 2 is slot 1 and army 3 is
  // slot 2.
  EXPECT_EQ(triggers[0].slots + std::to_string(triggers[0].slot), "weapon1");
  // The target is a point in space, of which x and z make up the point on the field; the height is
  // dropped.
  EXPECT_EQ(triggers[0].point, (Point{4, 6}));
  EXPECT_EQ(triggers[1].slots + std::to_string(triggers[1].slot), "squad2");

  // The camera, from the middle of the screen.
  const Point middle = game->WorldToRenderPosition({host::screen.size.width / 2, host::screen.size.height / 2});
  // The time is distance by speed: 500 at 250 takes 2 seconds. A speed of 0 falls back to 100,
  // which gives 5 seconds, and a move over no distance still takes 0.1. The flag is 1 for the
  // position alone and 3 when a scale is set as well.
  const struct {
    double distance, speed, scale, seconds;
    int flag;
  } moves[] = {{500, 0, 0, 5, 1}, {500, 250, 1.5, 2, 3}, {0, 100, 0, 0.1, 1}};
  for (const auto& [distance, speed, scale, seconds, flag] : moves) {
    game->MoveCamera(0, middle.x + distance, middle.y, scale, speed);
    const auto camera = last(event_scene_camera());
    EXPECT_DOUBLE_EQ(camera.m_fTransitionTime, seconds);
    EXPECT_EQ(camera.m_nModifyFlag, flag);
    EXPECT_EQ(camera.m_posBase, (Point{middle.x + distance, middle.y}));
  }
  event_trigger_action_move_battle_field move;
  // The trigger with this index waits for the camera. The first end of a camera move reports it as
  // finished and forgets it, so a second end posts nothing.
  move.m_callTriggerIndex = 4;
  post(move);
  Forget();
  PostEvent(EVENT_TYPE::e_event_scene_camera_end);
  EXPECT_EQ(last(event_trigger_finish_hold_state()).m_triggerIndex, 4);
  PostEvent(EVENT_TYPE::e_event_scene_camera_end);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_finish_hold_state), 1);

  PostEvent(EVENT_TYPE::e_event_trigger_action_do_battle_end);
  Settle();
  EXPECT_TRUE(DataPlayer.defenceBack);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

}  // namespace
