/*
 * Plays through the window in which an army is lined up for a level, and checks both what it shows
 * and what is sent. A hero trial puts heroes into numbered slots and leaves the saved form alone
 * on Back. The trials of the city draw on buildings instead, namely hero camps, an elite army and
 * barracks, and there opening the window already corrects the saved form. Tests set up buildings,
 * form and clock, then call OpenLevel, which adds the level's row and opens the window.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/expedition/data_expedition.h"
#include "game/expedition/expedition_messages.h"
#include "game/expedition/windows/window_485_expedition_attack.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/player/data_player.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

using namespace BUILDING_STATE;
using namespace ENUM_BUILDING_MODEL_ID;

constexpr std::int64_t kNow = 1'000'000;

class ExpeditionFormationTest : public GameTest {
 protected:
  ExpeditionFormationTest() {
    Config("ct_hero", "hero_id,quality,type,hp,hp_para\n1,3,1,100,1\n2,3,2,200,1\n3,3,3,300,1\n4,3,1,400,1");
    Config("ct_hero_level", "id,level,hp_addition\n3,1,0\n3,7,100");
    Config("ct_info", "id,column\n28,size");
    Config("ct_country_model",
           "id,type,usa_data_id,usa_namekey\n111,2,1,\n1046,2,2,\n103,2,3,\n201,1,20101,rifles\n202,1,20201,tanks");
    // The unlock_level lists give one base level per slot. With the base at level 10, four of the
    // five hero camps (1|1|1|10|20) and three of the four barracks (1|1|10|20) may stand; the last
    // of each waits for level 20. The elite building asks for 10 days.
    Config("ct_new_buildings",
           "id,unlock_level,levelup_time,unlock,unlock_para,population\n"
           "1,1|1|1|10|20,100,0,0,0\n2,5,100,2,10,0\n3,1|1|10|20,100,0,0,600");
    Config("ct_new_army", "id,size\n20101,4\n20201,50");
    Text("loc_commander_battle_my_ce", "own {0}");
    Text("loc_commander_battle_op_ce", "enemy {0}");
    Text("loc_commander_battle_num", "{0}/{1}");
    Text("loc_instance_warlord_mission_unlock", "level {0}");
    Text("loc_elite_unlock", "{0} days");
    DataPlayer.nation = 1;
    GameScriptDataCenter.buildings = {{.id = 1, .modelId = BUILDING_MODEL_ID_Base, .level = 10}};
    EnterScene();
    host::clocks.serverTime = kNow;
    gPlayerData.zoneDay = 10;
    for (const std::int64_t model : {1, 2, 3, 4}) {
      UpdateOneHeroData(MakeRef(HeroRecord{.heroId = 500 + model, .modelId = model}));
    }
    // A refusal keeps the window open after a start, so that its labels and Back can still be
    // used.
    server.Refuse<ExpeditionStartRequest>();
    Forget();
  }

  // The reference points at the last building in the list, so use it before the next one is added.
  static TRBBuilding& Build(std::int64_t id, int model, int state = kBuildingState_Normal) {
    GameScriptDataCenter.buildings.push_back({.id = id, .modelId = model, .level = 1, .state = state});
    return GameScriptDataCenter.buildings.back();
  }
  // The level's limits: of heroes, of elite armies, and the troop types that it bars.
  Ref<WindowBase> OpenLevel(int type, const std::string& limits, const std::string& heroes = "-1") {
    // Every opening gets a new id. Before the call, level_ + 1 is therefore the id that the level
    // will have.
    ++level_;
    Config("ct_expedition_information", "id,name,hero,hero_limit,elite_limit,soldier_limit\n" + std::to_string(level_) +
                                            ",fort,\"" + heroes + "\"," + limits);
    gExpeditionData.curExpeditionType = type;
    return Open("expedition_arraying",
                ExpeditionLevelParam{type, TD.getTable("ct_expedition_information").row(level_)});
  }
  std::string Looks(const std::string& row, int count) const {
    std::string text;
    for (int i = 1; i <= count; ++i) {
      text += (i == 1 ? "" : " ") + Slot(row + "_anim" + std::to_string(i))->getSkin();
    }
    return text;
  }
  Ref<Node> Slot(const std::string& name) const { return Window("expedition_arraying")->root->At(name); }
  void TapHero(int entry) {
    Tap(ListIn(Window("expedition_arraying")->root->At("slider"))->ShowRow(entry)->At("hero_button"));
  }
  std::string LastMessage() const { return Messages().empty() ? "" : Messages().back(); }

  std::int64_t level_ = 0;  // that was opened last
};

// ---- The hero trial ----

TEST_F(ExpeditionFormationTest, AHeroTrialSendsWhomThePlayerLinesUp) {
  gExpeditionData.formData.hero = {{2, 501}, {9, 502}, {3, 777}};  // no such slot, and no such hero
  const auto window = OpenLevel(1, "2,0,", "5,2,1,1,0|2,3,7,1,0");
  const auto board = window->root;
  // Of the three saved entries, 501 in slot 2 is the one that counts, so the label says 1 of 2.
  EXPECT_EQ(board->At("number_label")->getString(), "1/2");
  EXPECT_EQ(board->At("limit_label")->getString(), "");
  EXPECT_TRUE(board->At("head_anim/hero_head2")->isVisible());  // where they stand, the text doesn't say
  EXPECT_FALSE(board->At("head_anim/hero_head3")->isVisible());
  const std::string own = board->At("fight_label")->getString(),
                    enemy = board->At("head_anim/fight_label")->getString();
  // The button switches the label between the enemy's strength and the player's own.
  Tap("chakan");
  EXPECT_EQ(board->At("fight_label")->getString(), enemy);
  Tap("chakan");
  EXPECT_EQ(board->At("fight_label")->getString(), own);

  TapHero(1);
  EXPECT_EQ(board->At("number_label")->getString(), "2/2");
  TapHero(2);
  EXPECT_EQ(LastMessage(), "loc_commander_battle_full_atk_tips");
  Tap("back");
  EXPECT_FALSE(IsOpen("expedition_arraying"));
  // Back drops the hero just added, and the saved form keeps even its two invalid entries, so the
  // window must have sorted out a copy.
  EXPECT_EQ(gExpeditionData.formData.hero.size(), 3u);  // as it was

  OpenLevel(1, "2,0,");
  TapHero(1);
  Tap("kaishi");
  Settle();
  const auto sent = server.Sent<ExpeditionStartRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].cfgId, level_);
  // The tapped hero takes the free slot 1, 501 keeps slot 2, and the two invalid entries aren't
  // sent.
  EXPECT_EQ(sent[0].form.hero, (std::map<std::int64_t, std::int64_t>{{1, 504}, {2, 501}}));
  EXPECT_EQ("own " + std::to_string(gExpeditionData.ownHeroAttackFight),
            LabelOf(Window("expedition_arraying"), "fight_label"));
}

TEST_F(ExpeditionFormationTest, ALevelMayForbidHeroes) {
  const auto window = OpenLevel(1, "0,0,");
  EXPECT_EQ(LabelOf(window, "limit_label"), "loc_expedition_limt_ban_hero");
  // With a limit of 0 neither a tap on a hero nor the yijian button lines anyone up, and an empty
  // line-up sends no request.
  TapHero(0);
  Tap("yijian");
  EXPECT_EQ(LabelOf(window, "number_label"), "0/0");
  Tap("kaishi");
  EXPECT_EQ(LastMessage(), "loc_commander_battle_empty_atk_tips");
  EXPECT_EQ(server.CountSent<ExpeditionStartRequest>(), 0);
}

TEST_F(ExpeditionFormationTest, ALineUpForABiggerLevelStillFights) {
  // Three heroes saved for a limit of 2 aren't cut down: the label shows 3/2, a fourth is turned
  // away, and the three are sent.
  gExpeditionData.formData.hero = {{1, 501}, {2, 502}, {3, 503}};
  // The seventh enemy adds nothing to the strength: further down the level opens with the first
  // six and shows the same number.
  const auto window = OpenLevel(1, "2,0,", "1,1,1,1,0|1,1,1,1,0|1,1,1,1,0|1,1,1,1,0|1,1,1,1,0|1,1,1,1,0|1,3,7,1,0");
  const std::string six = LabelOf(window, "head_anim/fight_label");
  EXPECT_EQ(LabelOf(window, "number_label"), "3/2");
  TapHero(3);
  EXPECT_EQ(LastMessage(), "loc_commander_battle_full_atk_tips");
  Tap("kaishi");
  Settle();
  EXPECT_EQ(server.Sent<ExpeditionStartRequest>()[0].form.hero.size(), 3u);
  Tap("back");
  OpenLevel(1, "2,0,", "1,1,1,1,0|1,1,1,1,0|1,1,1,1,0|1,1,1,1,0|1,1,1,1,0|1,1,1,1,0");
  EXPECT_EQ(LabelOf(Window("expedition_arraying"), "head_anim/fight_label"), six);  // the seventh stands nowhere
}

// ---- The trials of the city ----

TEST_F(ExpeditionFormationTest, CampsSendAsManyHeroesAsTheLevelAllows) {
  // Camps fill the slots by id, not in the order in which they were built: 21 comes first, then 22
  // and 23.
  for (const int id : {23, 21, 22}) Build(id, BUILDING_MODEL_ID_MarshalCenter);
  UpdateAllHeroCampList();
  auto& heroes = gExpeditionData.formData.soldier.hero;
  heroes = {{21, 501}, {22, 777}, {23, 503}, {24, 504}};
  OpenLevel(2, "2,0,0");
  // The skin "unlocked" marks a slot that can't be used: the third is over the level's limit of 2,
  // the fifth needs base level 20. "activation" is a camp without a hero, "build" a slot whose
  // camp may be built.
  EXPECT_EQ(Looks("hero", 5), "ordinary activation unlocked build unlocked");
  // Camp 22 loses the unknown hero 777 and camp 23 the hero beyond the limit, while the entry for
  // 24, which isn't built, stays.
  EXPECT_EQ(heroes, (std::map<std::int64_t, std::int64_t>{{21, 501}, {24, 504}}));
  EXPECT_EQ(Slot("hero_anim1/hp_hero/hero_head/lv_label")->getString(), "Lv.1");
  const std::int64_t one = gExpeditionData.ownHeroAttackFight;
  EXPECT_GT(one, 0);

  heroes[22] = 502;
  PostEvent(EVENT_TYPE::e_event_type_expedition_hero_formaiton_refresh);
  EXPECT_EQ(Looks("hero", 5), "ordinary ordinary unlocked build unlocked");
  EXPECT_GT(gExpeditionData.ownHeroAttackFight, one);
  EXPECT_EQ(Slot("own_fight_label")->getString(), "own " + std::to_string(gExpeditionData.ownHeroAttackFight));

  Tap(Slot("hero_anim3/hero_button"));
  EXPECT_EQ(LastMessage(), "该关卡不能上阵英雄");
  Tap(Slot("hero_anim5/hero_button"));
  EXPECT_EQ(LastMessage(), "level 20");
  Tap(Slot("hero_anim2/hero_button"));
  ASSERT_TRUE(IsOpen("hero_garrison_list"));
  Tap("shang");  // the third camp
  // The limit holds in this list too: a card tapped for camp 23 puts no hero into it.
  Tap(ButtonAt(ListIn(Window("hero_garrison_list")->root->At("slider"))->ShowRow(0), "card"));
  EXPECT_FALSE(heroes.contains(23));
  EXPECT_EQ(Window("hero_garrison_list")->root->getSkin(), "unselected");
}

TEST_F(ExpeditionFormationTest, AnEliteArmyNeedsItsBuildingAndTheLevelsLeave) {
  Text("该关卡无法使用精锐部队", "translated");  // it never is
  std::int64_t& elite = gExpeditionData.formData.soldier.eliteId;
  gExpeditionData.formData.elitePower = {{510, 2400}};
  // An elite limit of 0 clears the chosen army, 2 bars it but keeps the choice, and 1 allows it.
  // Without the building the player has to wait for day 10, so day 7 leaves 3 days. Once the
  // building stands, day 7 is enough.
  const struct {
    const char* limits;
    int days;
    bool isBuilt;
    const char *skin, *message;
    std::int64_t kept;
  } cases[] = {{"5,0,0", 10, true, "unlocked", "该关卡无法使用精锐部队", 0},
               {"5,2,0", 10, true, "unlocked", "该关卡无法使用精锐部队", 510},
               {"5,1,0", 7, false, "unlocked", "3 days", 510},
               {"5,1,0", 7, true, "ordinary", "", 510}};
  for (const auto& [limits, days, isBuilt, skin, message, kept] : cases) {
    // Put back in each round, because the first case sets it to 0.
    elite = 510;
    gPlayerData.zoneDay = days;
    // Leaves just the base, so that an elite building from the round before doesn't count.
    GameScriptDataCenter.buildings.resize(1);
    if (isBuilt) Build(31, BUILDING_MODEL_ID_ELITE_ARMY);
    Forget();
    OpenLevel(2, limits);
    EXPECT_EQ(Slot("elite_anim")->getSkin(), skin) << limits;
    Tap("elite");
    EXPECT_EQ(LastMessage(), message) << limits;
    EXPECT_EQ(elite, kept) << limits;
    EXPECT_EQ(gExpeditionData.ownHeroAttackFight, isBuilt && *message == 0 ? 2400 : 0) << limits;
  }
  EXPECT_TRUE(IsOpen("elite_army_list"));
}

TEST_F(ExpeditionFormationTest, BarracksFightAtFullStrength) {
  Build(41, BUILDING_MODEL_ID_AttackArmy);
  Build(42, BUILDING_MODEL_ID_AttackArmy);
  Build(-100'000, BUILDING_MODEL_ID_AttackArmy, kBuildingState_Select_Place);  // not there yet
  auto& form = gExpeditionData.formData;
  // Strength per soldier: 150 of model 201 at 3 each make the 450 below, while 202 is barred by
  // the level and adds nothing.
  form.armyPower = {{201, 3}, {202, 1000}};
  form.soldier.soldier = {{41, {.bid = 41, .modelId = 201, .count = 7}}, {42, {.bid = 42, .modelId = 202, .count = 7}}};
  form.soldier.soldier[41].unknown.bytes = "\xf8\x07\x05";  // a field that only the server knows
  gExpeditionData.passData[2] = MakeRef(ExpeditionPassRecord{.type = 2, .power = {{level_ + 1, 4300}}});
  OpenLevel(2, "0,0,202");
  EXPECT_EQ(Looks("army", 4), "ordinary activation build unlocked");
  EXPECT_EQ(Slot("army_anim1/lv_label")->getString(), "Lv:1 (150/150)");
  EXPECT_EQ(Slot("own_fight_label")->getString(), "own 450");
  EXPECT_EQ(Slot("enemy_fight_label")->getString(), "enemy 4300");
  // The barred entry 42 is removed. The other is filled from its saved 7 to 600 / 4 = 150,
  // population by army size, and its unknown bytes have to survive that change.
  ASSERT_EQ(form.soldier.soldier.size(), 1u);
  EXPECT_EQ(form.soldier.soldier[41].count, 150);
  EXPECT_FALSE(form.soldier.soldier[41].unknown.bytes.empty());
  Tap("zhandou");  // an empty camp is no reason to stay
  Settle();
  EXPECT_EQ(server.Sent<ExpeditionStartRequest>()[0].form.soldier.soldier.at(41).count, 150);

  OpenLevel(3, "5,0,0");  // defenders are no soldiers
  EXPECT_EQ(Slot("own_fight_label")->getString(), "own 0");
  EXPECT_FALSE(Slot("army_anim1")->isVisible());
}

TEST_F(ExpeditionFormationTest, ConstructionsEndOnceEach) {
  Build(21, BUILDING_MODEL_ID_MarshalCenter, kBuildingState_Build).completeTime = kNow + 2'500;
  Build(41, BUILDING_MODEL_ID_AttackArmy, kBuildingState_Build).completeTime = kNow + 50'000;
  OpenLevel(2, "5,0,0");
  Step();
  EXPECT_EQ(Looks("hero", 1) + " " + Looks("army", 1), "under_build under_build");
  EXPECT_EQ(Slot("hero_anim1/time_panel/time_label")->getString(), "2loc_second");
  // 50 of the 100 seconds in levelup_time are left, so the bar stands at half its length.
  EXPECT_NEAR(Slot("army_anim1/time_panel/progress_bar")->getContentSize().width, 35, 1);
  PostEvent(EVENT_TYPE::e_event_building_update_progress_pipe);
  EXPECT_EQ(Slot("hero_anim1/time_panel/time_label")->getString(), "2loc_second");  // in the same frame
  Tap(Slot("hero_anim1/hero_button"));
  EXPECT_EQ(LastMessage(), "loc_troops_setting_in_build_tips");
  Tap(Slot("army_anim1/jiasu_button"));
  EXPECT_TRUE(IsOpen("item_speedup"));
  Close("item_speedup");
  // Drops what was posted so far, so that the count below covers just the four seconds in which
  // the camp is finished. The refresh must come once, though frames go on after the end.
  Forget();
  Run(4);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_embattle_red_point_refresh), 1);
  EXPECT_EQ(Looks("hero", 1) + " " + Looks("army", 1), "activation under_build");
  EXPECT_FALSE(Slot("hero_anim1/time_panel")->isVisible());
  // 50 seconds less the four of Run and the frames before it leave a little under 46, shown as 45.
  EXPECT_EQ(Slot("army_anim1/time_panel/time_label")->getString(), "45loc_second");  // the other one goes on
}

TEST_F(ExpeditionFormationTest, WhatIsMissingIsBuiltInTheCity) {
  for (const int scene : {SCENE_TYPE::SCENE_MAIN_CITY, SCENE_TYPE::SCENE_WORLD_MAP}) {
    EnterScene(scene);
    // Cleared so that the second round can't pass on the value from the first.
    gPlayerData.unforcedGuideBuildingModelId = {};
    OpenLevel(2, "5,0,0");
    // A tap on a slot without a camp closes the window, changes to the city from the world map,
    // and notes the building model to guide the player to.
    Tap(Slot("hero_anim1/hero_button"));
    Settle();
    EXPECT_FALSE(IsOpen("expedition_arraying"));
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
    EXPECT_EQ(gPlayerData.unforcedGuideBuildingModelId, BUILDING_MODEL_ID_MarshalCenter);
  }
}

}  // namespace
