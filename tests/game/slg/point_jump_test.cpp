// The window that leads to a tile of the map.
#include "game/common/enums.h"
#include "host/keyboard.h"
#include "tests/game/slg/union_map_fixture.h"

namespace {

class PointJumpTest : public UnionMapTest {
 protected:
  // Needs a map entered first. It looks the boxes up anew, so call it again once the window was
  // closed; x and y would otherwise still hold the boxes of the old one.
  void OpenBoxes() {
    jump = Open("slg_point_jump");
    x = RefCast<EditBox>(jump->root->At("input_bg1")->getChildren().front());
    y = RefCast<EditBox>(jump->root->At("input_bg2")->getChildren().front());
  }
  std::string Shown() const { return x->getText() + " " + y->getText(); }

  Ref<WindowBase> jump;
  Ref<EditBox> x, y;
};

TEST_F(PointJumpTest, WhatIsTypedBecomesATileOfTheMap) {
  Layout(R"({"slg_popup_coordinate_goto.ani": {"nodes": {"btn": {"button": "qianwang"}}}})");
  // The number is cut to a whole one and held within the map, whose last column is 109 for
  // "union", 349 for "kvk" and 409 for "capital". So "250" gives 109 on the first and stays 250 on
  // the second, while "-3", letters or nothing give 0.
  const struct {
    const char *map, *typed;
    int tile;
  } cases[] = {{"union", "250", 109}, {"union", "12.9", 12},   {"union", "-3", 0},
               {"union", "abc", 0},   {"union", "", 0},        {"kvk", "250", 250},
               {"kvk", "1e12", 349},  {"capital", "409", 409}, {"capital", "99999999999999999999", 409}};
  for (const auto& [map, typed, tile] : cases) {
    Enter(map, {50, 50});
    OpenBoxes();
    Type(y, "0");
    x->BeginEditing();
    x->ChangeText(typed);
    // The text stays as typed until return is pressed; only then does it turn into the tile.
    EXPECT_EQ(x->getText(), typed);
    x->PressReturn();
    EXPECT_EQ(x->getText(), std::to_string(tile)) << map << typed;
    Tap("qianwang");
    EXPECT_FALSE(IsOpen("slg_point_jump"));
    Run(1);
    EXPECT_EQ(GetMiddle(), (TilePoint{tile, 0})) << map << typed;
    EXPECT_EQ(SceneManager.GetCurScene()->GetGame()->GetCameraScale(), 1);
  }
}

TEST_F(PointJumpTest, TheBoxesFollowTheCamera) {
  Enter("kvk", {60, 70});
  // Without a centre tile the boxes take the place where the map was entered.
  gSLGData.centerTile.reset();
  OpenBoxes();
  EXPECT_EQ(Shown(), "60 70");
  Type(x, "5");
  // The event overwrites even the 5 just typed, and -2 is raised to 0.
  gSLGData.centerTile = TilePoint{200, -2};
  PostEvent(EVENT_TYPE::e_event_type_slg_update_center_tile_pos);
  EXPECT_EQ(Shown(), "200 0");
  window->MoveCameraToPos(30, 40);
  Step(2);
  EXPECT_EQ(Shown(), "30 40");
}

TEST_F(PointJumpTest, ATouchBesideItClosesItUnlessThePlayerTypes) {
  Enter("union", {50, 50});
  OpenBoxes();
  x->BeginEditing();
  Run(1);
  TapOutside();
  EXPECT_TRUE(IsOpen("slg_point_jump"));
  x->PressReturn();
  TapOutside();
  EXPECT_TRUE(IsOpen("slg_point_jump"));
  // Right after return a touch outside still leaves the window open; 0.2 seconds later it closes
  // it.
  Run(0.2);
  TapOutside();
  EXPECT_FALSE(IsOpen("slg_point_jump"));

  OpenBoxes();
  const Rect box = x->GetWorldBoundingBox();
  host::TouchPoint({box.x + 1, box.y + 1});
  EXPECT_EQ(host::GetTouchedBox(), x);
  TapOutside();
  EXPECT_FALSE(host::GetTouchedBox());
  EXPECT_TRUE(IsOpen("slg_point_jump"));
}

TEST_F(PointJumpTest, ItNamesTheMap) {
  Text("loc_slg_coordinate_desc_2", "On the {0}");
  // Start and end are opposite corners: row 2 covers x from 10 to 19 and y from 0 to 9, so {15, 5}
  // lies in it. {-1, 5} lies in no row and falls back to the map entered.
  Config("ct_slg_map_3", "id,level,start,end,plants\n1,4,0|0,9|9,\n2,5,10|0,19|9,\n3,6,20|0,29|9,");
  Enter("union", {50, 50});
  const std::pair<std::optional<TilePoint>, const char*> cases[] = {
      {{}, "union"},
      {TilePoint{5, 5}, "union"},
      {TilePoint{15, 5}, "kingwar"},
      {TilePoint{25, 5}, "kingwar"},
      {TilePoint{-1, 5}, "union"}};
  for (const auto& [centre, name] : cases) {
    gSLGData.centerTile = centre;
    EXPECT_EQ(LabelOf(Open("slg_point_jump"), "desc_label"), "On the loc_mapname_" + std::string(name));
  }
}

}  // namespace
