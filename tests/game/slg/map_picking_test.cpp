// Taps on the open map, and what the player puts on it.
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/icons/cost_text.h"
#include "game/items/items.h"
#include "game/player/player_records.h"
#include "game/player/resources.h"
#include "game/slg/enums.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "host/data/player.h"
#include "tests/game/slg/union_map_fixture.h"

namespace {

// Opens the union map around tile (55, 55), with helpers to put monsters there and to read the
// previews for a city or a boss.
class MapPickingTest : public UnionMapTest {
 protected:
  MapPickingTest() {
    Config("ct_slg_monster", "id,name,level,size,icon,model\n1,wolves,7,\"1,1\",wolves.png,a.ani");
    // One zone covers tiles 0 to 109 both ways, so (110, 5) and (5, -1) are just outside it.
    Config("ct_slg_map_3", "id,level,start,end,zone,plants,building\n1,1,0|0,109|109,1,,");
    Config("ct_battle_config", "id,value\n275,5000");
    Config("ct_hero", "id,quality\n3001,2");
    Config("ct_hero_color", "id,quality,star,awake,skin\n1,2,3,0,green\n2,2,3,1,awake");
    Config("ct_item", "id,item_price\n180140009,500");
    Enter("union", {20, 20});
    window->MoveCameraToPos(55, 55);
    Run(1);
  }
  // The push shows the monster at once; the entry in units keeps it there when the next view is
  // answered.
  void Put(std::int64_t id, const TilePoint& point) {
    const auto unit = Unit(id, SLGObjectType::monster, point);
    unit->monster = MakeRef(SLGMonster{.cfgId = 1});
    units.push_back(unit);  // in every view
    server.Push(SLGUnitsPush{.unit = {unit}});
    Step(2);
  }
  Ref<Node> Marker() const { return FindOnMap("slg_map_select_pos.ani"); }
  Ref<Node> City() const { return FindOnMap("slg_map_city.ani"); }
  // Gives the first letter of the skin of each of the nine preview tiles: "g" for a free tile, "r"
  // for a blocked one.
  static std::string Tiles(const Ref<Node>& preview) {
    std::string text;
    for (int i = 1; i <= 9; ++i) text += preview->At("tile_anim/tile_anim" + ToText(i))->getSkin()[0];
    return text;
  }
  void PlaceCityOn(const TilePoint& tile) {
    gSLGData.prepareMoveCityPos = tile;
    PostEvent(EVENT_TYPE::e_event_type_slg_prepare_move_city);
    Step(3);
  }
  // Turns a tile into the screen point that a drag needs, with the present camera.
  Point ScreenOf(double x, double y) const {
    return window->stage.GetMap()->convertToWorldSpace(window->stage.TileToMapPos(x, y).position);
  }
};

TEST_F(MapPickingTest, AnEmptyTileIsMarkedForWhoeverMayUseIt) {
  // The same tile is marked in two ways: skin1 for a plain member, skin2 for the leader, who may
  // set the rally point.
  for (const int title : {0, CORPS_JOB_TYPE::leader}) {
    gCorpsData.corpsId = 5;
    gCorpsData.selfTitle = title;
    TapTile(55, 54);
    EXPECT_TRUE(Marker()->isVisible());
    EXPECT_EQ(Marker()->getSkin(), title == 0 ? "skin1" : "skin2");
  }
  server.Reply<SLGRallyPointRequest>({});
  Tap("jijie");
  ASSERT_TRUE(IsOpen("confirm_dialog2"));
  Tap("confirm");
  Settle();
  ASSERT_EQ(server.Sent<SLGRallyPointRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGRallyPointRequest>()[0].point, (TilePoint{55, 54}));
  // The camera goes there first, so that the tile is on the screen and the tap really reaches it.
  for (const TilePoint& outside : {TilePoint{110, 5}, {5, -1}}) {
    window->MoveCameraToPos(outside.x, outside.y);
    Step(2);
    TapTile(outside.x, outside.y);
    EXPECT_FALSE(Marker()->isVisible());
  }
}

TEST_F(MapPickingTest, OneThingOpensItsTipAndSeveralAChoice) {
  Put(9, {55, 55});
  TapTile(55, 55);
  EXPECT_TRUE(IsOpen("slg_union_map_tip"));
  Close("slg_union_map_tip");

  // The march joins the monster on the tile, so the tap now has two things to choose from. The
  // march comes first in the list.
  SLGMarchData& march = ShowMarch(3, {55, 55});
  march.player = MakeRef(PlayerSimpleRecord{.playerId = 8, .name = "Ben"});
  // Hero 3001 has quality 2; with 3 stars and not awakened, that matches row 1 of the colours,
  // "green".
  march.hero = {{.modelId = 3001, .star = 3}};
  TapTile(55, 55);
  const auto choice = Window("slg_union_select_tip");
  ASSERT_TRUE(choice);
  const auto list = ListIn(choice->root->At("slider"));
  EXPECT_EQ(list->ShowRow(0)->At("res_anim")->getSkin(), "army");
  EXPECT_EQ(list->ShowRow(0)->At("res_anim/army_card/frame_bottom")->getSkin(), "green");
  EXPECT_EQ(list->ShowRow(1)->At("res_anim/npc_anim/npc_icon")->getTextureName(), "wolves.png");
  EXPECT_EQ(choice->root->At("board_node")->getContentSize().height, 160);
  Tap(host::FindButton(list->ShowRow(1), "res"));
  EXPECT_FALSE(IsOpen("slg_union_select_tip"));
  EXPECT_TRUE(IsOpen("slg_union_map_tip"));
}

TEST_F(MapPickingTest, FromAfarATapOnlyLeadsNearer) {
  Config("ct_slg_hv_setting", "ID,map_click\n1,0");
  Enter("union", {50, 50});
  Put(9, {57, 52});
  TapTile(57, 52);
  EXPECT_FALSE(IsOpen("slg_union_map_tip"));
  EXPECT_FALSE(Marker()->isVisible());
  // The camera travels to the tile, so its place and zoom are compared only after a second.
  Run(1);
  EXPECT_EQ(GetMiddle(), (TilePoint{57, 52}));
  EXPECT_NEAR(SceneManager.GetCurScene()->GetGame()->GetCameraScale(), 0.5, 1e-6);
}

TEST_F(MapPickingTest, AMarchShowsItsOwnHero) {
  const auto card = Node::createNodeFromFile("card.ani");
  // Hero 99 has no config row, so the frame gets no skin. The awakened hero after it takes row 2
  // and not "green".
  UpdateHeroHead(card, {.modelId = 99, .star = 3});
  EXPECT_EQ(card->At("frame_bottom")->getSkin(), "");
  UpdateHeroHead(card, {.modelId = 3001, .star = 3, .awaken = true});
  EXPECT_EQ(card->At("frame_bottom")->getSkin(), "awake");
  EXPECT_EQ(card->At("head_card_icon")->getTextureName(), "hero_head_icon_square/3001.png");
}

// ---- Moving the city ----

TEST_F(MapPickingTest, TheCityIsDraggedToWhereItFits) {
  Put(9, {56, 55});
  TapTile(55, 55);
  Tap("qiancheng");
  Step(3);
  // The tiles run along x, then y. The monster on (56, 55) blocks the sixth, to the right of the
  // middle one.
  EXPECT_EQ(Tiles(City()), "gggggrggg");
  EXPECT_TRUE(SceneManager.GetCurScene()->GetGame()->IsCameraInputLocked());
  ASSERT_TRUE(IsOpen("floating_window"));
  // The camera is locked, so the drag moves the city and not the map. Around (53, 57) the preview
  // covers x 52 to 54 and y 56 to 58, clear of the monster.
  host::Drag(ScreenOf(55, 55), ScreenOf(53, 57), 0.1);
  Step(2);
  EXPECT_TRUE(City()->isVisible());
  EXPECT_EQ(gSLGData.prepareMoveCityPos, (TilePoint{53, 57}));
  EXPECT_EQ(Tiles(City()), "ggggggggg");

  // With one item in the bag the move is paid with it, which is why the request has useDiamond
  // off.
  ModifyItemNum(180140009, 1);
  PlaceCityOn({53, 57});  // its bar tells what it costs now
  server.Reply<SLGMoveCityRequest>({});
  Tap("btn", "2");
  Settle();
  ASSERT_EQ(server.Sent<SLGMoveCityRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGMoveCityRequest>()[0].position, (TilePoint{53, 57}));
  EXPECT_FALSE(server.Sent<SLGMoveCityRequest>()[0].useDiamond);
  EXPECT_FALSE(City()->isVisible());
  EXPECT_FALSE(SceneManager.GetCurScene()->GetGame()->IsCameraInputLocked());
}

TEST_F(MapPickingTest, TheBarGoesWithItsCity) {
  PlaceCityOn({52, 52});
  ASSERT_TRUE(IsOpen("floating_window"));
  PostEvent(EVENT_TYPE::e_event_type_slg_hide_move_city_anim);  // a late tip opens
  EXPECT_FALSE(City()->isVisible());
  EXPECT_FALSE(IsOpen("floating_window"));
  // The same kind of window, but with a node that isn't the city's bar. The event may close only
  // its own.
  Open(FloatingWindowParam{.node = Node::createNodeFromFile("tip.ani")});
  PostEvent(EVENT_TYPE::e_event_type_slg_hide_move_city_anim);
  EXPECT_TRUE(IsOpen("floating_window"));  // it belongs to something else
}

TEST_F(MapPickingTest, NoCityMovesToATakenPlaceOrWithoutPay) {
  Put(9, {55, 55});
  const auto confirm = [&](const TilePoint& tile) {
    // Drops earlier messages, so the result holds just those of this attempt.
    Forget();
    PlaceCityOn(tile);
    Tap("btn", "2");
    Step(3);
    return Messages();
  };
  EXPECT_EQ(confirm({55, 55}).size(), 1u);
  // The item costs 500 and the player has none, so 499 diamonds are one too few. The shortage
  // window opens in place of a message, and no request goes out.
  DataPlayer.diamond = 499;
  EXPECT_TRUE(confirm({52, 52}).empty());
  EXPECT_EQ(LabelOf(Window("diamond_not_nough_window"), "replace_label"), "loc_diamond_not_enough");
  EXPECT_TRUE(server.Sent<SLGMoveCityRequest>().empty());
  PlaceCityOn({52, 52});
  EXPECT_EQ(LabelOf(Window("floating_window"), "btn_anim2/btn_label"),
            GetResShowTxt2(RESOURCE_CODE::LISTED_DIAMOND, 500));
}

// ---- Placing a boss ----

TEST_F(MapPickingTest, ABossIsPlacedWhereItMayStand) {
  // The boss starts on this tile, which the first monster blocks.
  gSLGData.mapDesc[gSLGData.mapId].coord = {55, 55};
  gSLGData.bossActId = 12;
  gSLGData.actBossCfgId = 101;
  Put(9, {55, 55});
  PostEvent(EVENT_TYPE::e_event_type_slg_prepare_move_boss);
  Step(3);
  Tap("btn", "2");
  EXPECT_TRUE(IsOpen("floating_window"));  // it can still be dragged
  const Ref<Node> boss = FindOnMap("slg_map_event_boss.ani");
  EXPECT_TRUE(boss->isVisible());
  Tap("btn", "1");
  EXPECT_FALSE(IsOpen("floating_window"));

  // The monster has to go from both: from units, or the next view would bring it back, and from
  // the map by the push.
  units.clear();
  server.Push(SLGUnitsPush{.removed = {9}, .removedPos = {{55, 55}}});
  server.Reply<SLGPlaceBossRequest>({});
  Step(2);
  PostEvent(EVENT_TYPE::e_event_type_slg_prepare_move_boss);
  // Read before a single step: the preview starts out all red until the place has been checked.
  EXPECT_EQ(Tiles(boss), "rrrrrrrrr");
  Step(3);
  Tap("btn", "2");
  // The answer to the first placement arrives when the next boss is already chosen. It must not
  // clear the new id, and preparing that boss must not send a second request.
  gSLGData.actBossCfgId = 102;  // the next one, before the answer
  PostEvent(EVENT_TYPE::e_event_type_slg_prepare_move_boss);
  Settle();
  EXPECT_EQ(gSLGData.actBossCfgId, 102);
  ASSERT_EQ(server.Sent<SLGPlaceBossRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGPlaceBossRequest>()[0].point, (TilePoint{55, 55}));
  EXPECT_EQ(server.Sent<SLGPlaceBossRequest>()[0].activityId, 12);
}

}  // namespace
