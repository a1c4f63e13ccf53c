// What the host asks about the cities, and the windows that it has the layer open.
#include "game/air_command/data_air_command.h"
#include "game/battle/battle_units.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/windows/window_520_elite_army_list.h"
#include "game/heroes/windows/window_430_hero_garrison_list.h"
#include "game/items/windows/window_225_resource_limited.h"
#include "game/player/data_player.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/script_handler.h"
#include "tests/fixture.h"

namespace {

// Keeps the parameter that it was opened with.
class NotingWindow : public WindowBase {
 public:
  // The slot is static because the tests never hold the window itself; each opening overwrites it,
  // so only the latest parameter can be read.
  void OnOpenWindow(const WindowParam& param) override { taken = host::TakeAnyHandle(param.tableAddress); }
  static inline host::AnyTable taken;
};

// The table is held without its type, so the typeid beside it is compared before the cast. The
// reference is good only until another window opens.
template <class Param> const Param& Taken() {
  EXPECT_TRUE(NotingWindow::taken.type && *NotingWindow::taken.type == typeid(Param));
  return *static_cast<const Param*>(NotingWindow::taken.table.get());
}

class CityCallbacksTest : public GameTest {
 protected:
  // The factory now ignores the window's number and makes a NotingWindow for each, so no real
  // window runs, while IsOpen still finds them by name.
  CityCallbacksTest() {
    SceneManager.GetWindowFactory().callbackOnCreateWindow = [](int) {
      return Ref<WindowBase>(MakeRef<NotingWindow>());
    };
  }
  ~CityCallbacksTest() override { NotingWindow::taken = {}; }
  HostScriptHandler& handler = GameScriptHandler;
};

// Camp 20 has hero 0 on both sides, which means nobody, and is dropped. One hero on either side is
// enough, and the answer is ordered by building, not by entry: 10, then 30.
TEST_F(CityCallbacksTest, OnlyCampsWithHeroesAreListed) {
  const auto camp = [](std::int64_t bid, std::int64_t attacker, std::int64_t defender) {
    const HeroCampRecord record{
        .bid = bid,
        .attackHeroId = attacker,
        .defenseHeroId = defender,
        .attackHeroData = {.heroId = attacker},
        .defenseHeroData = {.heroId = defender}};
    gPlayerData.garrisonListCache[bid] = MakeRef<HeroCampRecord>(record);
  };
  camp(30, 0, 7);
  camp(10, 5, 0);
  camp(20, 0, 0);
  const auto camps = handler.callbackGetPlayerGarrisonHeroDatas();
  ASSERT_EQ(camps.size(), 2u);
  EXPECT_EQ(camps[0].buildId, 10);
  EXPECT_EQ(camps[0].attackHeroData.heroId, 5);
  EXPECT_EQ(camps[1].attackHeroData.heroId, 0);
  EXPECT_EQ(camps[1].defenseHeroData.heroId, 7);
}

// The count is the building's population divided by one elite's, rounded down. Building 1 reads
// row 1000 and holds 50. Elite 501 starts at row 2000 and moves on one row with each level: level
// 3 reads 2002, and 50 / 12 gives 4; level 1 reads 2000, and 50 / 7 gives 7.
TEST_F(CityCallbacksTest, TheBuildingHoldsAsManyElitesAsFit) {
  Config("ct_country_model", "id,type,usa_data_id\n1046,2,1000\n501,5,2000");
  Config("ct_new_buildings", "id,population\n1000,50");
  Config("ct_new_elite_army", "id,population\n2000,7\n2002,12");
  DataPlayer.SetNationType(1);
  GameScriptDataCenter.buildings = {TRBBuilding{.id = 1, .modelId = 1046, .level = 1}};
  const auto troop = MakeRef(EliteTroopRecord{.eliteId = 501, .level = 3});
  // The garrison's first id attacks, the second defends. A side without a troop answers level 0,
  // and a troop that the player doesn't own answers level 1. Without a model the level is still 1,
  // but the count is 0.
  const struct {
    EliteArmyGarrison garrison;
    bool isOwned;
    int attackLevel, defenseLevel;
    double count;
  } cases[] = {
      {{501, 0}, true, 3, 0, 0},
      {{0, 501}, true, 0, 3, 4},
      {{0, 501}, false, 0, 1, 7},
      {{0, 999}, false, 0, 1, 0},  // without a model
  };
  for (const auto& [garrison, isOwned, attackLevel, defenseLevel, count] : cases) {
    gEliteArmyData.eliteGarrison = garrison;
    gEliteArmyData.eliteArmysCache.clear();
    if (isOwned) gEliteArmyData.eliteArmysCache[501] = troop;
    const auto answer = handler.callbackGetEliteArmyGrrrisonData();
    ASSERT_EQ(answer.size(), 1u);
    EXPECT_EQ(answer[0].attackEliteArmyData.level, attackLevel);
    EXPECT_EQ(answer[0].defenseEliteArmyData.level, defenseLevel);
    EXPECT_EQ(answer[0].defenseEliteArmyData.count, count);
  }
}

TEST_F(CityCallbacksTest, TheAirCommandsBubble) {
  // The first three parts cost nothing, the others more than the player has.
  Config("ct_air_command",
         "id,stage_id,item_cost\n1,1,\"7,0\"\n1,2,\"180470001,0\"\n1,3,\n1,4,\"7,3\"\n1,5,\"7,3\"\n"
         "2,1,\"7,3\"\n2,2,\"7,0\"");
  // State 0 is a part still to be paid for, 1 a part whose reward waits, 2 a finished one. Bubble
  // 1 stands for a chapter without parts yet, 2 for a part that can be paid for, 3 for a waiting
  // reward. A passed chapter shows 0 although its first part costs nothing.
  const struct {
    int chapter;
    std::vector<int> states;
    bool isPass;
    int bubble;
  } cases[] = {
      {0, {}, false, 0},
      {1, {}, false, 1},
      {1, {0, 0, 0, 0, 0}, true, 0},
      {1, {1, 0}, false, 2},           // fuel, and it comes before the reward
      {1, {2, 2, 0, 0, 0}, false, 0},  // a part without a price
      {1, {1, 2, 2, 0, 0}, false, 3},
      {1, {2, 2, 2, 2, 2}, false, 0},
      {2, {0, 0}, false, 0},  // the second part has to wait for the first
  };
  for (const auto& [chapter, states, isPass, bubble] : cases) {
    gAirCommandData = {.chapterId = chapter, .isPass = isPass};
    for (const int state : states) gAirCommandData.tasks.push_back({.state = state});
    EXPECT_EQ(handler.callbackOnGetAirCommandIconState(), bubble) << chapter << ", " << states.size() << " parts";
    EXPECT_EQ(handler.callbackOnAirCommandIsMax(), isPass);
  }
}

// A cost equal to the storage of 100 still fits. 101 and 200 are both too much, yet they share one
// window, whose list names types 1 and 3.
TEST_F(CityCallbacksTest, CostsBeyondTheStorageOpenOneWindow) {
  DataPlayer.maxGold = DataPlayer.maxWood = DataPlayer.maxOil = 100;
  EXPECT_TRUE(handler.checkResourceMaxLimit(100, 100, {}, 0));
  EXPECT_FALSE(IsOpen("resource_limited"));
  EXPECT_FALSE(handler.checkResourceMaxLimit(101, {}, 200, 0));
  EXPECT_TRUE(IsOpen("resource_limited"));
  EXPECT_EQ(Taken<ResourcesLimitedParam>().resTypeList, (std::vector{1, 3}));
}

// Even with nobody visited the elite list has one entry, so its element 0 can be read as in the
// next test.
TEST_F(CityCallbacksTest, ThereIsAnAnswerWithoutAVisit) {
  EXPECT_TRUE(handler.callbackGetVisitHeroList().empty());
  EXPECT_EQ(handler.callbackHeroCampHeroIndex(1), 0);
  EXPECT_EQ(handler.callbackGetVisitEliteArmyList().size(), 1u);
  EXPECT_EQ(handler.callbackOnGetVisitCastleSkinId(), kDefaultSkin);
  EXPECT_EQ(handler.callbackOnGetPlayerCastleSkinId(), kDefaultSkin);
}

TEST_F(CityCallbacksTest, AVisitedCityAsTheServerDescribesIt) {
  Config("ct_hero_skin", "id,hero_id,order,model_name\n41,4,1,plain.skel\n42,4,2,gold.v2.skel");
  Config("ct_air_command", "id,stage_id,item_cost,main_air_command\n3,1,\"7,1\",first.ani");
  OtherPlayerInfoRecord city;
  city.defense = {{.bid = 9, .heroId = 1, .modelId = 4}, {.bid = 3, .heroId = 2, .modelId = 4, .skinId = 42, .hp = 50}};
  city.elite = MakeRef(BattleEliteRecord{.modelId = 501, .level = 2, .fightCount = 10, .lostCount = 3});
  city.airCmd = MakeRef(AirCommandRecord{.chapterId = 3, .tasks = {{.state = 1}}});
  city.curSkins.skins[SKIN_TYPE::CASTLE] = {.cfgId = 10005};
  // Passing through the codec as a server's reply would, the record keeps only what the wire
  // carries.
  gPlayerData.otherPlayerInfo =
      MakeRef<OtherPlayerInfoRecord>(MessageCodec::Decode<OtherPlayerInfoRecord>(MessageCodec::Encode(city)).value());

  EXPECT_EQ(handler.callbackHeroCampHeroIndex(9), 1);  // in the server's order
  // This call sorts the heroes by building, and later indexes follow that order: camp 9 moves from
  // 1 to 2. The index asked for above has to come first.
  const auto heroes = handler.callbackGetVisitHeroList();
  ASSERT_EQ(heroes.size(), 2u);
  EXPECT_EQ(heroes[0].buildId, 3);
  EXPECT_EQ(heroes[0].heroBaseIndex, 1);
  EXPECT_EQ(heroes[0].heroHP, 50);
  // The name ends at its first dot: gold.v2.skel becomes gold. The other hero has no skinId and
  // gets row 41.
  EXPECT_EQ(heroes[0].skinModelName, "gold");
  EXPECT_EQ(heroes[1].skinModelName, "plain");
  EXPECT_EQ(handler.callbackHeroCampHeroIndex(9), 2);  // as the heroes were told
  EXPECT_EQ(handler.callbackHeroCampHeroIndex(4), 0);

  EXPECT_EQ(handler.callbackGetVisitEliteArmyList()[0].count, 10);
  // A robot's losses are taken off, 10 - 3 = 7; otherwise fightCount is answered as it is.
  gPlayerData.otherPlayerInfo->robot = true;
  EXPECT_EQ(handler.callbackGetVisitEliteArmyList()[0].count, 7);
  EXPECT_EQ(handler.callbackOnGetVisitAirCommandAnimFileName(), "first.ani");
  EXPECT_EQ(handler.callbackOnGetVisitCastleSkinId(), 10005);
}

TEST_F(CityCallbacksTest, TapsOnBuildingsOpenTheirWindows) {
  handler.callbackOpenHeroCampWindow(11);
  EXPECT_TRUE(IsOpen("hero_garrison_list"));
  EXPECT_EQ(Taken<HeroGarrisonListParam>().buildId, 11);
  EXPECT_TRUE(Taken<HeroGarrisonListParam>().onlyShowDefend);
  handler.callbackOpenEliteArmyWindow(12, Elite_Page_Type::Component, 4);
  EXPECT_TRUE(IsOpen("elite_army_list"));
  EXPECT_EQ(Taken<EliteArmyListParam>().pageType, Elite_Page_Type::Component);
  EXPECT_EQ(Taken<EliteArmyListParam>().componentIdx, 4);
  handler.callbackOpenSoldierEquipWindow(13, 2, 5);
  EXPECT_TRUE(IsOpen("soldier_upgrade_list"));
}

// The scene is registered before the test enters one; entering must then post the elite data event
// exactly once.
TEST_F(CityCallbacksTest, TheCitysSceneIsTheLayers) {
  ASSERT_FALSE(SceneManager.scriptScenes.empty());
  const Ref<ScriptScene> scene = SceneManager.scriptScenes.back();
  EXPECT_EQ(scene->callbackGetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EnterScene();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_sync_elite_data_to_c), 1);
}

}  // namespace
