// The list of the capital's strongholds, and the tip of what they bring.
#include "game/capital/capital_messages.h"
#include "game/capital/windows/window_1011_capital_war_hold.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/slg/data_slg.h"
#include "game/tips/capital_tips.h"
#include "tests/fixture.h"

namespace {

// Three strongholds whose buffs are written as id, amount and kind. Kind 1 is a percentage, so
// "2,3,1" shows as +3%; kind 2 is a plain number, so "4,200,2" shows as +200.
struct StrongholdsTest : GameTest {
  StrongholdsTest() {
    Config(
        "ct_slg_map_building",
        "id,type,building_level,res_ui,buff\n1,10,1,a.ani,\"2,5,1\"\n2,10,1,b.ani,\"2,3,1\"\n3,10,1,c.ani,\"4,200,2\"");
    Text("loc_activity_capital_war_city_num", "{0}");
    Text("loc_kvk_2_distance", "{0} tiles");
    Text("loc_day", "d");
    EnterScene(SCENE_TYPE::SCENE_SLG_CAPITAL);
  }

  // The unit id is 100 + cfgId, so a request can be traced back to its stronghold: 102 is number
  // 2.
  static Ref<CapitalStrongholdRecord> Stronghold(std::int64_t cfgId, int level, bool isOccupied = false) {
    return MakeRef(CapitalStrongholdRecord{
        .unitId = 100 + cfgId, .cfgId = cfgId, .level = level, .isOccupied = isOccupied, .point = {7, 9}});
  }
  // startsIn is in seconds and negative for a war that has begun; the war lasts an hour. The start
  // is worked out from the clock at the call, so a test that sets the clock has to do so first.
  static Ref<CapitalStrongholdRecord> Declared(std::int64_t startsIn) {
    const auto stronghold = Stronghold(2, 4);
    stronghold->markTiming = ServerTiming{host::clocks.serverTime + startsIn * 1000, kHour};
    return stronghold;
  }
  // The cell of an entry.
  Ref<Node> Cell(int index) const {
    // Two entries share a row: entry 3 is row 1, res_anim2.
    const auto row = ListIn(Window("capital_war_hold")->root->At("slider"))->ShowRow(index / 2);
    return row->At(index % 2 == 0 ? "res_anim1" : "res_anim2");
  }
  std::string In(int index, const std::string& path) const { return Cell(index)->At(path)->getString(); }
};

TEST_F(StrongholdsTest, EachTabListsItsOwn) {
  const auto foreign = Stronghold(3, 2);
  foreign->alliance = MakeRef(AllianceSimpleRecord{.alliId = 3, .name = "Bears"});
  // The second tab sorts by falling level: the entries given with levels 1, 2, 4, 3, 5 come as 5,
  // 4, 3, 2, 1, which puts the one held by the Bears at entry 3.
  const auto window = Open(CapitalWarHoldParam{
      .buildingPoints1 = {Stronghold(1, 1, true)},
      .buildingPoints2 = {Stronghold(1, 1), foreign, Stronghold(1, 4), Stronghold(1, 3), Stronghold(2, 5)},
      .tabIndex = 2});
  EXPECT_FALSE(ButtonAt(window->root, "tag", "3")->isVisible());
  // Five entries need three rows and leave the sixth cell unused. The label counts the held ones
  // against both lists together, 1 of 1 + 5, on either tab.
  ASSERT_EQ(ListIn(window->root->At("slider"))->GetRowCount(), 3);
  EXPECT_FALSE(Cell(5)->isVisible());
  EXPECT_EQ(LabelOf(window, "number_label"), "1/6");
  EXPECT_EQ(In(0, "buff_num_label"), "+3%");
  EXPECT_EQ(In(3, "buff_num_label"), "+200");
  EXPECT_EQ(Cell(3)->getSkin(), "unlocked");
  EXPECT_EQ(In(3, "corps_label"), "Bears");
  EXPECT_EQ(Cell(4)->getSkin(), "go");
  EXPECT_FALSE(Cell(4)->At("distance_label")->isVisible());  // the map is unknown
  // From {1, 2} to {7, 9} is the root of 36 + 49, about 9.2, shown as 9.
  gSLGData.mapId = 5;
  gSLGData.mapDesc[5].coord = {1, 2};

  Tap("tag", "1");
  EXPECT_EQ(LabelOf(window, "number_label"), "1/6");
  EXPECT_EQ(In(0, "distance_label"), "9 tiles");
  // Each tap turns the card over, starting from occupy.
  for (const char* face : {"info", "occupy", "info"}) {
    Tap(ButtonAt(Cell(0), "res"));
    EXPECT_EQ(Cell(0)->getSkin(), face);
  }
  ListIn(window->root->At("slider"))->refresh();
  EXPECT_EQ(Cell(0)->getSkin(), "info");  // it stays turned
  gSLGData.mapDesc[5].type = "union";
  ListIn(window->root->At("slider"))->refresh();
  EXPECT_FALSE(Cell(0)->At("distance_label")->isVisible());  // the city there is another
  EXPECT_EQ(Open(CapitalWarHoldParam{})->root->getSkin(), "empty");
}

TEST_F(StrongholdsTest, TheDeclaredWarCountsDownAndRefreshesOnce) {
  // Of 3,600 seconds 599 are gone, which leaves 3,001; after one Step the label stands at 3,000,
  // or 50 minutes.
  const auto window = Open(CapitalWarHoldParam{.markBuilding = Declared(-599), .tabIndex = 3});
  Step();
  EXPECT_EQ(In(0, "time_label"), "00:50:00");
  EXPECT_EQ(ButtonAt(Cell(0), "go")->getSkin(), "blue0_xc1");
  server.Reply<CapitalBuildListRequest>({.points1 = {Stronghold(1, 1, true)}});
  // The answer is held back to show that no second request goes out while the first is on its way.
  server.Hold<CapitalBuildListRequest>();
  // With another tab open the countdown's cell is out of sight, and the end of the war still has
  // to be noticed.
  Tap("tag", "2");
  // Adds the remaining 3,001 seconds, which ends the war.
  host::clocks.serverTime += (kHour - 599) * 1000;
  Run(2);
  EXPECT_EQ(server.CountSent<CapitalBuildListRequest>(), 1);
  // The new list has no declared war, so tab 3 goes and tab 1 is selected, although tab 2 was
  // open.
  server.Release<CapitalBuildListRequest>();
  Run(2);
  EXPECT_EQ(server.CountSent<CapitalBuildListRequest>(), 1);
  EXPECT_EQ(ButtonAt(window->root, "tag", "1")->getSkin(), "select");
  EXPECT_FALSE(ButtonAt(window->root, "tag", "3")->isVisible());
  EXPECT_EQ(Cell(0)->getSkin(), "occupy");
}

TEST_F(StrongholdsTest, WithoutAnAnswerTheEndedWarStaysEnded) {
  // Two seconds before the end. The list is asked for once and refused; neither turning the tabs
  // nor waiting may ask again, or the request would repeat for as long as the server refuses.
  Open(CapitalWarHoldParam{.markBuilding = Declared(-kHour + 2), .tabIndex = 3});
  server.Refuse<CapitalBuildListRequest>();
  Run(5);
  Tap("tag", "1");
  Tap("tag", "3");
  Run(2);
  EXPECT_EQ(server.CountSent<CapitalBuildListRequest>(), 1);
}

TEST_F(StrongholdsTest, AWarThatHasntBegunCanBeCalledOff) {
  host::clocks.serverTime = 1'709'831'109'000;
  // Before the start the cell shows when the war begins, here the clock plus 3,600 seconds, in
  // place of a countdown, and the button calls the war off.
  Open(CapitalWarHoldParam{.markBuilding = Declared(kHour), .tabIndex = 3});
  Step();
  EXPECT_EQ(In(0, "time_label"), "2024/03/07  18:05:09");
  EXPECT_EQ(ButtonAt(Cell(0), "go")->getSkin(), "red0_xc1");
  const auto callOff = [&](const char* answer) {
    Tap(ButtonAt(Cell(0), "go"));
    Tap(answer);
    Settle();
  };
  // The dialog stands between the button and the server: quxiao sends nothing, confirm sends the
  // request, and the list is then fetched again.
  callOff("quxiao");
  EXPECT_EQ(server.CountSent<CapitalCancelWarRequest>(), 0);
  callOff("confirm");
  EXPECT_EQ(server.Sent<CapitalCancelWarRequest>().at(0).unitId, 102);
  EXPECT_EQ(server.CountSent<CapitalBuildListRequest>(), 1);
  EXPECT_FALSE(ButtonAt(Window("capital_war_hold")->root, "tag", "3")->isVisible());
  EXPECT_EQ(ButtonAt(Window("capital_war_hold")->root, "tag", "1")->getSkin(), "select");
}

TEST_F(StrongholdsTest, TheCameraGoesToAStronghold) {
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);  // no map is there that would take the order
  Open("activity_main");
  Open(CapitalWarHoldParam{.buildingPoints1 = {Stronghold(1, 1, true)}});
  Tap(ButtonAt(Cell(0), "go"));
  // With no map to take it, the target is still in jumpTileParam and can be checked here.
  ASSERT_TRUE(gSLGData.jumpTileParam);
  EXPECT_EQ(gSLGData.jumpTileParam->tileX, 7);
  EXPECT_EQ(gSLGData.jumpTileParam->tileY, 9);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_move_camera_to_tile), 1);
  EXPECT_FALSE(IsOpen("activity_main"));
  EXPECT_FALSE(IsOpen("capital_war_hold"));
}

TEST_F(StrongholdsTest, TheTipAddsUpWhatTheyBring) {
  Layout(R"({"tips_capital_war_stronghold_gain.ani": {"nodes": {"node/name_label": {}}}})");
  const auto open = [&](std::vector<Ref<CapitalStrongholdRecord>> held) {
    // Buffs are added up by id: 5% and 3% make 8% for buff 2, while buff 4 gets a line of its own.
    // So three strongholds make two lines.
    ShowCapitalBuildBuff({.parent = Node::create(), .holdData = std::move(held)});
    return Window("floating_window")->root;
  };
  Ref<Node> tip = open({Stronghold(1, 1), Stronghold(2, 1), Stronghold(3, 1)});
  EXPECT_EQ(tip->At("board")->getContentSize().height, 88);
  EXPECT_EQ(tip->At("node")->getPosition().y, 72);  // the heading rises with it
  EXPECT_EQ(tip->At("node/name_label")->getString(), "loc_activity_capital_war_city_buff_desc");
  const auto lines = ListIn(tip->At("slider"));
  ASSERT_EQ(lines->GetRowCount(), 2);
  EXPECT_EQ(lines->ShowRow(0)->At("add_label")->getString(), "loc_slg_building_buff_2 +8%");
  EXPECT_EQ(lines->ShowRow(1)->At("add_label")->getString(), "loc_slg_building_buff_4 +200");
  tip = open({});
  // With nothing held the tip still opens, 26 lower than with two lines (62 against 88), and its
  // slider keeps a height of 2.
  EXPECT_EQ(tip->At("board")->getContentSize().height, 62);
  EXPECT_EQ(ListIn(tip->At("slider"))->getContentSize().height, 2);
}

}  // namespace
