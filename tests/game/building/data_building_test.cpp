/*
 * Checks what a hero adds to the building he guards, how the server's answers change the two, and
 * which picture a building gets. A hero's share is worked out from the building's model, his star,
 * quality and awakening. Answers and pushes are merged into the building and hero records, and
 * events are posted for what they contained. The picture is chosen from the nation, the level and,
 * for an army group, the record's own data. It is applied to a node that keeps its look until the
 * next call.
 */
#include "game/building/data_building.h"

#include "game/building/building_messages.h"
#include "game/common/enums.h"
#include "host/data/center.h"
#include "host/data/models.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"
#include "tests/push_mutations.h"

namespace {

constexpr int kBarracks = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
constexpr int kArmyGroup = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup;

struct GarrisonTest : GameTest {
  GarrisonTest() {
    // garrison_on is the level from which a building takes a hero, and 0 means that it takes none.
    Config("ct_country_model", "id,type,garrison_on,usa_data_id\n7,2,3,701\n8,2,0,701\n103,2,0,701\n1039,2,0,701");
    // The asterisk of outfit_rule is filled in with the nation's short name, which makes usa_x for
    // nation 1. The two levels differ in their population alone.
    Config("ct_new_buildings", "id,outfit_rule,population\n701,*_x,12\n702,*_x,10");
    Config("ct_garrison",
           "model_id,star,addition_para_1,addition_para_2,a_class_para,s_class_para,ss_class_para,sss_class_para\n"
           "8,6,1,1,1,1,1,1\n7,6,10,4,1.25,1.5,2,3\n7,-1,30,9,1,1,1,1");
    DataPlayer.nation = 1;
  }
};

TEST_F(GarrisonTest, StarQualityAndAwakeningDecide) {
  // Attribute 1 reads addition_para_1 and attribute 2 reads addition_para_2. Qualities 3 to 6
  // multiply that by the a, s, ss and sss columns, and quality 2 leaves it as it is: for quality
  // 5, 4 times 2 is 8. Awakening switches to the row of star -1, so star 10 gives 30 when awake
  // and 0, for want of a row, when not.
  const struct {
    int star;
    bool isAwake;
    int quality, attribute;
    double percent;
  } cases[] = {{6, false, 3, 1, 12.5}, {6, false, 4, 1, 15}, {6, false, 5, 2, 8},  {6, false, 6, 2, 12},
               {6, false, 2, 1, 10},   {6, true, 3, 1, 30},  {10, true, 3, 1, 30}, {10, false, 3, 1, 0}};
  for (const auto& [star, isAwake, quality, attribute, percent] : cases) {
    EXPECT_DOUBLE_EQ(GetGarrisonAttrAdd(7, star, isAwake, quality, attribute), percent) << star << " " << quality;
  }
}

TEST_F(GarrisonTest, TheOverviewOpensWithTheFirstBuildingThatTakesAHero) {
  auto& buildings = GameScriptDataCenter.buildings;
  EXPECT_FALSE(GetIsShowGarrisonTotal());
  // Level 9 doesn't help model 8, which takes no hero, and model 7 is one level short.
  buildings = {TRBBuilding{.id = 1, .modelId = 8, .level = 9}, TRBBuilding{.id = 2, .modelId = 7, .level = 2}};
  EXPECT_FALSE(GetIsShowGarrisonTotal());
  buildings[1].level = 3;
  EXPECT_TRUE(GetIsShowGarrisonTotal());
}

TEST_F(GarrisonTest, AnAnswerChangesBuildingsAndHeroes) {
  constexpr int kGarrison = EVENT_TYPE::e_event_type_building_garrison_update;
  constexpr int kHeroes = EVENT_TYPE::e_event_type_hero_redpoint_upgrade;
  const auto hero = [](std::int64_t id, std::int64_t bid) {
    return MakeRef(HeroRecord{.heroId = id, .modelId = 50, .bid = bid});
  };
  GameScriptDataCenter.buildings = {TRBBuilding{.id = 1, .modelId = 7, .level = 3}};
  server.Reply<GarrisonRequest>(
      {{{.id = 1, .garrisonHero = TRBGarrisonHero{.heroId = 9, .star = 6}}}, {hero(9, 1), hero(8, 0)}});
  int calls = 0;
  RequestBuildingGarrison(0, {{1, 9}}, [&] { ++calls; });
  // The request is sent without blocking the player while the answer is on its way.
  EXPECT_FALSE(host::IsBusy());
  Settle();
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(server.Sent<GarrisonRequest>()[0].details, (std::map<std::int64_t, std::int64_t>{{1, 9}}));
  EXPECT_EQ(GameScriptDataCenter.buildings[0].garrisonHero->heroId, 9);
  EXPECT_EQ(GetHeroDataByHeroId(9)->bid, 1);
  // Two heroes came in one answer, and that makes one event.
  EXPECT_EQ(CountPosted(kHeroes), 1);
  EXPECT_EQ(CountPosted(kGarrison), 1);

  // A missing guard means that he left, so the hero's id becomes 0. A missing level means no
  // change, so it stays 3. There are no heroes in the push, hence no second hero event.
  server.Push(GarrisonPush{{{{.id = 1}}, {}}});  // without a guard
  Settle();
  EXPECT_EQ(GameScriptDataCenter.buildings[0].garrisonHero->heroId, 0);
  EXPECT_EQ(GameScriptDataCenter.buildings[0].level, 3);
  EXPECT_EQ(CountPosted(kHeroes), 1);
  EXPECT_EQ(CountPosted(kGarrison), 2);
  server.Push(TroopsAddedPush());
  Settle();
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_item_add_army_tips"});
  SendMutations(GarrisonPush{{{{.id = 1}}, {hero(9, 1)}}}, 100);
}

TEST_F(GarrisonTest, ABuildingLooksLikeItsNationAndLevel) {
  Layout(R"({"mill.ani": {"nodes": {"num": {}, "qizi": {}, "body": {}, "body/tile": {}}},
             "bu_army_group_0_usa.ani": {"nodes": {"pBody": {}, "body": {}, "body/jiqiangta": {}, "notice_arrow": {}}}})");
  for (const int group : {7, kBarracks}) {
    gGameLibrary.models[group] = MakeRef<ShowModel>();
    gGameLibrary.models[group]->anims["usa_x"] = {"mill", "stand", ""};
  }
  // One node serves the whole test, so each check reads what the last call left on it.
  const auto node = Node::create();
  const auto badge = [&](std::int64_t group, int level, const TRBBuilding* building = nullptr) {
    ChangeBuildingAnim(node, group, building, 1, level);
    return node->At("num")->getSkin();
  };
  // The badge doesn't follow the level's number: population 12 gives F3 and population 10 gives
  // F1.
  EXPECT_EQ(badge(7, 1), "F3");
  EXPECT_EQ(badge(7, 2), "F1");
  EXPECT_EQ(node->getFile(), "mill.ani");
  EXPECT_EQ(node->getCurrentAnimation(), "ui_build_ui1");
  EXPECT_EQ(node->At("qizi")->getFile(), "bu_flag_usa.ani");
  EXPECT_EQ(node->At("qizi")->getSkin(), "usa");
  EXPECT_FALSE(node->At("body/tile")->isVisible());
  const auto flag = node->At("qizi");
  // Paused on purpose: the new flag has to start playing again by itself.
  flag->pauseAnimation();
  gGameLibrary.models.erase(7);  // the building keeps its look, and its flag changes alone
  ChangeBuildingAnim(node, 7, nullptr, 2, 1);
  EXPECT_EQ(flag->getFile(), "bu_flag_deu.ani");
  Run(60);
  EXPECT_TRUE(flag->IsPlaying());  // a paused animation doesn't end
  GameScriptDataCenter.buildings = {TRBBuilding{.id = 4, .modelId = kBarracks, .level = 1}};
  EXPECT_EQ(badge(kBarracks, 1), "F1");
  // With its record given, the same building at the same level gets another badge.
  EXPECT_EQ(badge(kBarracks, 1, &GameScriptDataCenter.buildings[0]), "F2");

  // The army group's shape is that of its record, unless one is given. The first has no tower.
  TRBBuilding group{.id = 5, .modelId = kArmyGroup, .jsonExtData = R"({"armyGroupBuildingShapeType": 1})"};
  // The shape is optional because 0 is a real shape and can't stand for none. The group is
  // captured by reference, so the change to its data further down is seen.
  const auto file = [&](std::optional<int> shape = {}) {
    ChangeBuildingAnim(node, kArmyGroup, &group, 1, 1, shape);
    return node->getFile();
  };
  EXPECT_EQ(file(), "bu_army_group_1_usa.ani");
  // The shape given wins over the 1 in the record.
  EXPECT_EQ(file(0), "bu_army_group_0_usa.ani");
  EXPECT_FALSE(node->At("body/jiqiangta")->isVisible());
  EXPECT_EQ(node->At("pBody")->getSkin(), "F8");
  // Data that can't be parsed falls back to shape 0.
  group.jsonExtData = "[";
  EXPECT_EQ(file(), "bu_army_group_0_usa.ani");
}

}  // namespace
