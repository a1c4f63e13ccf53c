// What the city shows beside its buildings, and where a tap on it leads.
#include "host/city_signs.h"

#include "game/common/enums.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/script_handler.h"
#include "tests/fixture.h"

using namespace ENUM_BUILDING_MODEL_ID;

// Puts a single building, number 9, into an open city and plays the layer's part: the callbacks
// answer with state_ and locked_, and those that would open a window write their name and numbers
// into opened_. A test sets the answers, then asks for the sign or taps.
class CitySignsTest : public GameTest {
 protected:
  static constexpr std::int64_t kWorkshop = 1038, kShop = 1040, kMail = 1041, kPier = 1042, kAir = 1043;

  CitySignsTest() {
    Config("ct_country_model", "id,type,object_type\n1038,2,4\n1040,2,12\n1041,2,13\n1042,2,14\n1043,2,15");
    EnterScene();
    // The host alone: the test gives the layer's answers.
    auto& layer = GameScriptHandler;
    // One function at a time can be locked. With locked_ at 0, the functions that the cases name
    // are open.
    layer.callbackGetFunctionIsUnlock = [this](int function) { return function != locked_; };
    layer.callbackHeroCampGarrisonState = [this](std::int64_t) { return state_; };
    // The second number says which slot the bubble means. It differs from the one for soldiers, 4,
    // so that a mix-up of the two would show in opened_.
    layer.callbackOnGetEliteArmyEquipState = [this] { return BubbleState{state_, 3}; };
    layer.callbackOnGetSoldierEquipState = [this] { return BubbleState{state_, 4}; };
    layer.callbackOnGetEquipBuildingIconState = [this] { return state_; };
    layer.callbackOnGetShopIconState = [this] { return state_; };
    layer.callbackOnGetMailIconIsShow = [this] { return state_ > 0; };
    layer.callbackOnGetInstanceIconIsShow = [this] { return state_ > 0; };
    layer.callbackOnGetAirCommandIconState = [this] { return state_; };
    layer.callbackOpenHeroCampWindow = [this](std::int64_t id) { Note("camp", {id}); };
    layer.callbackOpenEliteArmyWindow = [this](std::int64_t id, int page, int slot) {
      Note("elite", {id, page, slot});
    };
    layer.callbackOpenSoldierEquipWindow = [this](std::int64_t id, int tab, int pos) { Note("chips", {id, tab, pos}); };
    layer.callbackOnOpenShopList = [this] { Note("shops"); };
    layer.callbackOnOpenInstanceList = [this] { Note("instances"); };
  }

  void Note(const std::string& what, const std::vector<std::int64_t>& numbers = {}) {
    opened_ = what;
    for (const std::int64_t number : numbers) opened_ += " " + std::to_string(number);
  }
  // Replaces the whole list while the scene is open. Building() then finds the new object without
  // another EnterScene, so a test can go from one model to the next.
  static void Build(std::int64_t modelId, int state = BUILDING_STATE::kBuildingState_Normal) {
    GameScriptDataCenter.buildings = {
        TRBBuilding{.id = 9, .modelId = modelId, .level = 1, .state = state, .x = 200.0, .y = 100.0}};
  }
  static Ref<SceneObject> Building() { return SceneManager.GetCurScene()->GetGame()->GetBuildingByGid(1, 9); }
  // An empty string stands for no sign, so that a test can compare both cases in the same way.
  static std::string Sign() {
    const auto sign = host::GetSign(*Building());
    return sign ? sign->picture : "";
  }
  // opened_ is cleared first, so the result belongs to this tap alone. The event is handled within
  // the push, and what it opens is noted before the return.
  std::string TapAt(double x, double y) {
    opened_.clear();
    event_scene_clicked clicked;
    clicked.m_posClick = {x, y};
    EventManager.PushEvent_Immiditly(clicked.Make());
    return opened_;
  }

  int state_ = 0, locked_ = 0;
  std::string opened_;
};

TEST_F(CitySignsTest, ASignTellsWhatTheLayerSaysAndLeadsThere) {
  // The column opened holds what Note writes: "elite 9 2 3" is building 9, page 2 and slot 3 of
  // the BubbleState. It is empty where no callback is called. A function of 0 means that the sign
  // depends on no unlocking.
  const struct {
    std::int64_t model;
    int state;
    const char *sign, *opened;
    int function;  // that has to be open
  } cases[] = {
      {BUILDING_MODEL_ID_MarshalCenter, 2, "nobody defends it", "camp 9", 0},
      {BUILDING_MODEL_ID_ELITE_ARMY, 4, "a better component", "elite 9 2 3", FUNC_UNLOCK_TYPE::eliteComponent},
      {BUILDING_MODEL_ID_SoldierCenter, 1, "a chip to upgrade", "chips 9 2 4", FUNC_UNLOCK_TYPE::equipChip},
      {kWorkshop, 2, "a free slot", "", FUNC_UNLOCK_TYPE::heroEquip},
      {kShop, 1, "free goods", "shops", 0},
      {kPier, 1, "attacks left today", "instances", FUNC_UNLOCK_TYPE::instanceBuild},
      {kMail, 1, "mail", "", 0},
      {kAir, 3, "a reward", "", 0}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.sign);
    Build(test.model);
    state_ = 0;
    EXPECT_EQ(Sign(), "");
    state_ = test.state;
    EXPECT_EQ(Sign(), test.sign);
    // 60 above the building's origin, on the sign and not on the building itself.
    EXPECT_EQ(TapAt(200, 160), test.opened);
    locked_ = test.function;
    // With its function locked the sign must vanish. Where the case names none, nothing has been
    // locked and the sign stays.
    EXPECT_EQ(Sign().empty(), test.function != 0);
    locked_ = 0;
    // state_ still has its value, so it is the construction alone that hides the sign.
    Build(test.model, BUILDING_STATE::kBuildingState_Build);
    EXPECT_EQ(Sign(), "");
  }
  // Left over from the case of the mail: the host opens that window itself, and so opened_ stayed
  // empty there.
  EXPECT_TRUE(IsOpen(WINDOW_TYPE::WINDOW_MAIL_UI));

  // A number that this host doesn't know shows nothing.
  Build(kAir);
  state_ = 9;
  EXPECT_EQ(Sign(), "");
}

TEST_F(CitySignsTest, ATapOnTheShopOpensItAndOtherBuildingsAreSelected) {
  Build(kShop);
  // This tap meets the shop itself, and state_ is 0: the list opens without a sign, and the shop
  // isn't selected.
  EXPECT_EQ(TapAt(200, 100), "shops");
  EXPECT_EQ(SceneManager.GetCurScene()->GetGame()->selected, 0);
  GameScriptHandler.setLockBuildingMenu(true);  // the tutorial has the player elsewhere
  EXPECT_EQ(TapAt(200, 100), "");
  GameScriptHandler.setLockBuildingMenu(false);
  Build(BUILDING_MODEL_ID_MarshalCenter);
  EXPECT_EQ(TapAt(200, 100), "");
  EXPECT_EQ(SceneManager.GetCurScene()->GetGame()->selected, Building()->GetObjID());
}

TEST_F(CitySignsTest, CommandersWithoutAGarrisonShowOverTheHeadquarters) {
  Build(BUILDING_MODEL_ID_Base);
  EXPECT_EQ(Sign(), "");
  // For this sign the layer isn't asked; it sends an event, and the host has to remember the
  // answer until the sign is drawn.
  event_building_main_update_garrison_bubble garrisons;
  garrisons.m_bIsShowGarrisonBubble = true;
  EventManager.PushEvent_Immiditly(garrisons.Make());
  EXPECT_EQ(Sign(), "a garrison without a commander");
  TapAt(200, 160);
  EXPECT_TRUE(IsOpen("commander_garrison"));
}

TEST_F(CitySignsTest, HeroesAndTroopsStandAtTheirBuildings) {
  auto& layer = GameScriptHandler;
  layer.callbackGetPlayerGarrisonHeroDatas = [] {
    // The entry counts whose buildId is the building's own number. For number 9 that is the
    // second, and its hero is found although he is set for defence and not for attack.
    return std::vector<CampEntry>{
        {.buildId = 8, .attackHeroData = {.heroId = 1}}, {.buildId = 9, .defenseHeroData = {.heroId = 2}}};
  };
  // The list for a visit names no buildings, so the place comes from callbackHeroCampHeroIndex. It
  // counts from 1: index 2 is hero 6. The 7 for other buildings lies beyond the list.
  layer.callbackGetVisitHeroList = [] { return std::vector<CampHeroRecord>{{.heroId = 5}, {.heroId = 6}}; };
  layer.callbackHeroCampHeroIndex = [](std::int64_t id) { return id == 9 ? 2 : 7; };
  Build(BUILDING_MODEL_ID_MarshalCenter);
  const auto heroes = host::GetBuildingView(*Building()).heroes;
  ASSERT_EQ(heroes.size(), 1u);
  EXPECT_EQ(heroes[0].heroId, 2);

  // Skin 10000 counts as the ordinary look and gives an empty string; 10003 gives a name of its
  // own.
  layer.callbackOnGetPlayerCastleSkinId = [] { return 10000; };
  layer.callbackOnGetVisitCastleSkinId = [] { return 10003; };
  Build(BUILDING_MODEL_ID_Base);
  EXPECT_EQ(host::GetBuildingView(*Building()).look, "");

  // The visited building has the number 9 as well, so the scene has to decide whether the player's
  // callbacks or those for visits are asked.
  GameScriptDataCenter.enemyBuildings = {TRBBuilding{.id = 9, .modelId = BUILDING_MODEL_ID_MarshalCenter, .state = 0},
                                         TRBBuilding{.id = 10, .modelId = BUILDING_MODEL_ID_Base, .state = 0}};
  EnterScene(SCENE_TYPE::SCENE_VISIT_CITY);
  const auto visited = host::GetBuildingView(*Building()).heroes;
  ASSERT_EQ(visited.size(), 1u);
  EXPECT_EQ(visited[0].heroId, 6);
  const auto castle = SceneManager.GetCurScene()->GetGame()->GetBuildingByGid(1, 10);
  EXPECT_EQ(host::GetBuildingView(*castle).look, "castle 10003");
}
