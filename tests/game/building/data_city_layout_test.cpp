/*
 * Checks the saved arrangements of a city: how the first is made, how one is edited, copied and
 * stored, and how the city takes it over. Opening the layouts asks the server for them. If there
 * are none, the standing city is saved as layout 1, put in use and pictured. gCityLayoyutData
 * holds the layouts, the current one's id and the flags for the way home, while the positions
 * being edited are kept apart until they are saved. Because answers may arrive after the scene has
 * changed, each step has to check where the player is.
 */
#include "game/building/data_city_layout.h"

#include <filesystem>

#include "game/building/building_messages.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/files.h"
#include "tests/fixture.h"

namespace {

constexpr int kBarracks = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy;
constexpr int kArmyGroup = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup;

struct CityLayoutTest : GameTest {
  CityLayoutTest() {
    Config("ct_country_model", "id,type,usa_data_id\n7,2,701\n8,2,801\n9,2,901\n103,2,701\n1039,2,701");
    Config("ct_new_buildings", "id,sub_type\n701,0\n702,0\n801,2\n901,4");
    DataPlayer.nation = 1;
    DataPlayer.id = 77;
    // Ids run from 1 in this order and x is ten times the id, so building 3 stands at 30. Models 8
    // and 9 have the sub types 2 and 4, which can't be stored, and the army group's state 1 keeps
    // it out as well.
    const struct {
      std::int64_t model;
      int level;
    } city[] = {{7, 1}, {7, 1}, {7, 2}, {8, 1}, {9, 1}, {kBarracks, 1}, {kArmyGroup, 1}};
    for (const auto& [model, level] : city) {
      auto& buildings = GameScriptDataCenter.buildings;
      const auto id = static_cast<std::int64_t>(buildings.size()) + 1;
      buildings.push_back({.id = id, .modelId = model, .level = level, .x = 10.0 * static_cast<double>(id), .y = 5});
    }
    GameScriptDataCenter.buildings.back().jsonExtData = R"({"armyGroupBuildingState": 1})";
    // The scene is entered after the list is filled, so that it has these buildings. What that
    // sends or posts is then forgotten, since the tests count requests exactly.
    EnterScene();
    Forget();
  }

  // The name contains the player's id, so another id means another file. A missing file reads as
  // an empty string.
  static std::string Picture(int layoutId) {
    const auto path = host::WritablePath() / getCityLayoutTexture(layoutId);
    return std::filesystem::exists(path) ? host::ReadFile(path) : "";
  }
};

TEST_F(CityLayoutTest, TheFirstLayoutIsTheCityAsItStands) {
  gotoOpenCityLayout();
  Settle();
  // The three are the question for the layouts, the save and the use.
  ASSERT_EQ(server.requests.size(), 3u);
  const auto saved = server.Sent<SaveCityLayoutRequest>().at(0);
  EXPECT_EQ(saved.layoutId, 1);
  EXPECT_EQ(saved.detail.at(3), (Point{30, 5}));
  EXPECT_FALSE(saved.detail.contains(6));  // barracks stay where they are
  EXPECT_EQ(server.Sent<UseCityLayoutRequest>().at(0).layoutId, 1);
  EXPECT_EQ(getCityLayoutTexture(1), "cityTexture_77_1.png");
  EXPECT_FALSE(Picture(1).empty());
  EXPECT_TRUE(getCityLayoutById(1).isUse);
  EXPECT_TRUE(IsOpen("city_layout_change"));
  EXPECT_FALSE(IsCityLayoutScene());
}

TEST_F(CityLayoutTest, ALateAnswerTakesNoOtherScenesBuildings) {
  server.Hold<CityLayoutsRequest>();
  gotoOpenCityLayout();
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  server.Release<CityLayoutsRequest>();
  Settle();
  // The map has no city to record, so nothing is saved and layout 1 stays empty.
  EXPECT_EQ(server.CountSent<SaveCityLayoutRequest>(), 0);
  EXPECT_TRUE(getCityLayoutById(1).detail.empty());

  // A layout that has been saved is put in use all the same.
  DataPlayer.id = 78;  // who has no picture yet
  EnterScene();
  server.Hold<SaveCityLayoutRequest>();
  gotoOpenCityLayout();
  // This lets the layouts' answer in, so that the save is already on its way when the scene
  // changes.
  Run(1);
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  server.Release<SaveCityLayoutRequest>();
  Settle();
  EXPECT_EQ(server.CountSent<UseCityLayoutRequest>(), 1);
  // The use is still sent, but there is no city to take a picture of and no window opens over the
  // map.
  EXPECT_TRUE(Picture(1).empty());
  EXPECT_FALSE(IsOpen("city_layout_change"));
}

TEST_F(CityLayoutTest, WithoutRoomForAPictureTheLayoutsOpen) {
  const auto picture = host::WritablePath() / getCityLayoutTexture(1);
  std::filesystem::remove(picture);
  // A folder with something in it can't be replaced by a file, so writing the picture fails.
  std::filesystem::create_directories(picture / "in the way");
  gotoOpenCityLayout();
  Settle();
  EXPECT_TRUE(IsOpen("city_layout_change"));
  // A copy must work even when there is no picture to copy along.
  CopyCityLayoutData(1, 2);
  EXPECT_TRUE(gCityLayoyutData.mapData.contains(2));
  // The folder would block the picture for later tests with the same player.
  std::filesystem::remove_all(picture);
}

TEST_F(CityLayoutTest, AnEditIsAChangeUntilItIsSaved) {
  server.Reply<CityLayoutsRequest>({{{1, {false, {{1, {1, 1}}}}}, {2, {true, {{1, {2, 2}}, {2, {3, 3}}}}}}});
  gotoOpenCityLayout();
  Settle();
  // The server has layouts, so none is made from the city, and the one in use becomes the current
  // one.
  EXPECT_EQ(server.requests.size(), 1u);
  EXPECT_TRUE(IsOpen("city_layout_change"));
  EXPECT_EQ(gCityLayoyutData.curCityLayoutId, 2);
  auto& positions = getAllSceneBuildingData();
  // The positions are a reference to the live data and this is a copy of them, so edits to one
  // leave the other alone.
  const auto held = positions;
  const std::function<void()> edits[] = {[&] { positions[1].x = 9; }, [&] { positions.erase(1); }};
  for (const auto& edit : edits) {
    positions = held;
    EXPECT_FALSE(isCityLayoutMapChange());
    edit();
    EXPECT_TRUE(isCityLayoutMapChange());
    RequestSaveCityLayout();
    Settle();
    EXPECT_FALSE(isCityLayoutMapChange());
    positions = held;
    // The old positions are saved again, because the next round expects them to match the stored
    // layout before its own edit.
    RequestSaveCityLayout();
    Settle();
  }

  positions[3] = {4, 4};  // a building out of the store
  EXPECT_FALSE(isCityLayoutMapChange());
  positions.erase(3);

  // A copy is its own, and keeps the mark of use.
  CopyCityLayoutData(2, 3);
  // The edit isn't saved, and the copy made before it must not move along.
  positions[1].x = 50;
  EXPECT_EQ(getCityLayoutById(3).detail.at(1), (Point{2, 2}));
  // The mark belongs to the slot, not to the content: 3 doesn't become the used one by a copy of
  // 2, and 2 stays in use when it is overwritten with 1.
  EXPECT_FALSE(getCityLayoutById(3).isUse);
  EXPECT_FALSE(Picture(2).empty());
  EXPECT_EQ(Picture(3), Picture(2));
  CopyCityLayoutData(1, 2);
  EXPECT_TRUE(getCityLayoutById(2).isUse);
}

TEST_F(CityLayoutTest, TheStoreHoldsWhatTheLayoutLeavesOut) {
  auto store = getAllStoreBuilding();  // no obstacles, tutorial buildings, barracks or ruins
  // Buildings are grouped by model and level: two of model 7 at level 1, one at level 2.
  ASSERT_EQ(store.size(), 2u);
  EXPECT_EQ(store[0].count, 2);
  EXPECT_EQ(store[1].buildData.level, 2);
  // Having a position at all is what takes a building out of the store, even one at the origin.
  getAllSceneBuildingData()[1] = {};
  EXPECT_EQ(getAllStoreBuilding()[0].count, 1);

  ClearCityLayoyutData();
  // With state 2 the army group is no longer a ruin and can be stored.
  GameScriptDataCenter.buildings.back().jsonExtData = R"({"armyGroupBuildingState": 2})";
  EXPECT_EQ(getAllStoreBuilding().back().buildData.modelId, kArmyGroup);
}

TEST_F(CityLayoutTest, TheCityMovesToTheLayoutOnTheWayBack) {
  gCityLayoyutData.mapData = {{1, {true, {}}}, {2, {false, {{1, {70, 80}}}}}};
  gCityLayoyutData.curCityLayoutId = 2;
  // The two flags ask for different things on arrival: to open the window again and to put the
  // current layout in use.
  gCityLayoyutData.openCityLayoutView = gCityLayoyutData.useCityLayout = true;
  GoBackMainSceneCity();
  Settle();
  EXPECT_TRUE(IsOpen("city_layout_change"));
  EXPECT_EQ(GameScriptDataCenter.buildings[0].x, 70);
  EXPECT_EQ(GameScriptDataCenter.buildings[1].x, 20);  // isn't in the layout
  // The building in the scene has moved, not just its record.
  EXPECT_EQ(SceneManager.GetCurScene()->GetGame()->GetBuildingByGid(1, 1)->GetOrigin(), (Point{70, 80}));
  EXPECT_TRUE(getCityLayoutById(2).isUse);
  EXPECT_FALSE(getCityLayoutById(1).isUse);
  Forget();
  // The trip has used up the flags, so a second one asks nothing of the server.
  GoBackMainSceneCity();
  Settle();
  EXPECT_TRUE(server.requests.empty());
}

}  // namespace
