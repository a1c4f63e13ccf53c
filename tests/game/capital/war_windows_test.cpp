/*
 * Drives the windows around declaring war on a capital building against a fake server: what is
 * still missing for a war, the declaration itself, the list of declarations, and the reminders
 * that lead to the strongholds or move the city. The shared fixture supplies config rows, texts
 * and a sample fort, so expected labels can be worked out from its numbers. A test usually logs
 * in, opens a window from a parameter struct, taps, and lets the fake server answer with Settle
 * before it looks at sent requests. Replies must be set before the tap that triggers them, and
 * Forget before whatever is counted.
 */
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity.h"
#include "game/capital/capital_messages.h"
#include "game/capital/windows/window_1011_capital_war_hold.h"
#include "game/capital/windows/window_661_slg_capital_declare_war_fail.h"
#include "game/capital/windows/window_662_slg_capital_declare_war.h"
#include "game/capital/windows/window_664_capital_building_remind.h"
#include "game/common/enums.h"
#include "game/common/timeutils.h"
#include "game/guide/scenes.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/tips/window_663_slg_capital_declare_war_list.h"
#include "tests/game/slg/map_fixture.h"

namespace {

// The reminder's choice not to be shown again is read back under this key, so it has to match the
// window's spelling letter for letter.
constexpr auto kNoMoreKey = "Capitai_Building_Open_Today_Not_Remind_5";

// Expected strings below are built from the rows and texts set here, so a change to one of them
// changes several tests.
class CapitalWarWindowsTest : public MapTest {
 protected:
  // The two buildings differ in level and name, which lets a label such as "Lv. 3 fort" prove that
  // the right row was read. The values 3 and 7200 come back in the declaration window as "of 3"
  // and as the seconds between the two times.
  CapitalWarWindowsTest() {
    Config("ct_slg_map_building", "id,building_level,name,res_ui\n2101,3,fort,ui_fort.ani\n2102,1,keep,ui_keep.ani");
    Config("ct_slg_config", "id,value\n425,3\n426,7200");
    Text("loc_hero_level", "Lv. {0}");
    Text("loc_kvk_2_tips2", "{0} of {1}");
    Text("loc_kvk_2_effective_time", "{0} to {1}");
    Text("loc_kvk_2_remaining_times", "{0} of {1}");
    Text("loc_kvk2_move_city_tips", "To {0}?");
    server.player.id = 5;
  }

  static Ref<ConfigRow> Row(std::int64_t id) { return TD.getTable("ct_slg_map_building").row(id); }
  // A unit with a fixed id of 50 that holds its own copy of the given building. The declaration
  // request has to carry this id, not the building's cfgId.
  static Ref<SLGUnitData> Fort(const SLGBuilding& building) {
    SLGUnitData unit;
    unit.id = 50;
    unit.point = {20, 30};
    unit.capitalBuilding = MakeRef<SLGBuilding>(building);
    return MakeRef<SLGUnitData>(unit);
  }
  // Builds the expected time from the same calendar conversion the game offers, so the test
  // doesn't depend on the time zone of the machine.
  static std::string Moment(std::int64_t seconds) {
    const CalendarDate date = timeutils::TimeStampToDate(seconds);
    char text[64];
    std::snprintf(text, sizeof text, "%02d-%02d-%02d %02d:%02d:%02d", static_cast<int>(date.year),
                  static_cast<int>(date.month), static_cast<int>(date.day), static_cast<int>(date.hour),
                  static_cast<int>(date.min), static_cast<int>(date.sec));
    return text;
  }
};

TEST_F(CapitalWarWindowsTest, WhatIsMissingForAWarLeadsToTheNeighbours) {
  Login();
  // The first condition is unmet and names one building with a tile and one without. The second is
  // met and carries the counts that become "1 of 4".
  const CapitalDeclareWarFailParam param{{{.condType = 1, .buildings = {{2101, TilePoint{40, 50}, 12}, {2102, {}, 0}}},
                                          {.condType = 2, .isSatisfy = true, .occupiedNum = 1, .occupiedMax = 4}}};
  const auto window = Open(param);
  const auto list = ListIn(window->root->At("slider"));
  ASSERT_EQ(list->GetRowCount(), 2);
  EXPECT_EQ(list->ShowRow(0)->getSkin(), "red");
  EXPECT_EQ(list->ShowRow(1)->getSkin(), "green");
  EXPECT_EQ(list->ShowRow(1)->At("name_label")->getString(), "1 of 4");
  // The list of buildings sits inside a row of the outer list, so that row has to be shown before
  // the inner list can be reached.
  const auto neighbours = ListIn(list->ShowRow(0)->At("slider_building"));
  ASSERT_EQ(neighbours->GetRowCount(), 2);
  EXPECT_EQ(neighbours->ShowRow(0)->At("lv_label")->getString(), "Lv. 3");
  EXPECT_FALSE(neighbours->ShowRow(1)->At("go_anim")->isVisible());  // the map doesn't have it
  // Drops what opening the window has posted, so the count below belongs to the tap alone.
  Forget();
  Tap("go");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_move_camera_to_tile), 1);
  // The target is left in the shared map data for the map to pick up later. Tile y is 50, from the
  // first building's TilePoint{40, 50}.
  ASSERT_TRUE(gSLGData.jumpTileParam);  // no map is open that would take it
  EXPECT_EQ(gSLGData.jumpTileParam->tileY, 50);
  EXPECT_EQ(gSLGData.jumpTileParam->moveTime, 0.8);
  EXPECT_FALSE(IsOpen("slg_capital_declare_war_fail"));
}

TEST_F(CapitalWarWindowsTest, AWarBeginsWhenTheProtectionEnds) {
  Login();
  // More marks than the 3 in the label: 3 - 5 would be -2, and the window has to show "0 of 3"
  // instead.
  gCapitalData.capitalInfo.markTimes = 5;
  const std::int64_t now = host::clocks.serverTime / 1000;
  // A guard is a start in milliseconds and a length in seconds. Started 10 seconds ago with a
  // length of 60, it ends at now - 10 + 60 = now + 50, and the war begins then. With now - 60 + 59
  // = now - 1 it is already over, and a guard that starts in 10 seconds doesn't count yet, so both
  // give now.
  const struct {
    std::optional<ServerTiming> guard;
    std::int64_t begin;
  } cases[] = {{{}, now},
               {ServerTiming{(now - 10) * 1000, 60}, now + 50},
               {ServerTiming{(now - 60) * 1000, 59}, now},
               {ServerTiming{(now + 10) * 1000, 60}, now},
               {ServerTiming{(now - 10) * 1000, -1}, now}};  // it never ends
  for (const auto& [guard, begin] : cases) {
    const auto window = Open(CapitalDeclareWarParam{Fort({.cfgId = 2101, .guard = guard})});
    // The war lasts the configured 7200 seconds, counted from its own beginning and not from now.
    EXPECT_EQ(LabelOf(window, "time_label"), Moment(begin) + " to " + Moment(begin + 7'200));
    EXPECT_EQ(LabelOf(window, "name_label"), "Lv. 3 fort");
    EXPECT_EQ(LabelOf(window, "number_label"), "0 of 3");
  }
}

TEST_F(CapitalWarWindowsTest, AWarHasASloganOrNone) {
  Login();
  server.Reply<CapitalDeclareWarRequest>({});
  // Five letters over the limit of 40 that the request is held to.
  const std::string tooLong(45, 'x');
  for (const std::string& slogan : {std::string(), std::string("For the river"), tooLong}) {
    const auto window = Open(CapitalDeclareWarParam{Fort({.cfgId = 2101})});
    const auto hint = window->root->At("specifics_label");
    // The edit box is created by the window as the first child of its background, so it has no
    // name to look it up by.
    const auto box = RefCast<EditBox>(window->root->At("input_bg")->getChildren().at(0));
    EXPECT_TRUE(hint->isVisible());
    box->BeginEditing();
    EXPECT_FALSE(hint->isVisible());
    // While the player is editing, a touch outside ends the editing and must leave the window
    // open. Without editing the same touch closes the window, as the end of this test shows.
    TapOutside();  // puts the keyboard away
    EXPECT_TRUE(IsOpen("slg_capital_declare_war"));
    box->ChangeText(slogan);
    box->PressReturn();
    Run(0.2);
    // The hint comes back if the box was left empty, and stays away once there is a slogan.
    EXPECT_EQ(hint->isVisible(), slogan.empty());
    Tap("confirm");
    // The window closes on the tap itself, before the server has answered; the request is looked
    // at after Settle.
    EXPECT_FALSE(IsOpen("slg_capital_declare_war"));
    Settle();
    // For the 45 letters this expects the first 40. Shorter slogans, the empty one included, come
    // out of substr whole.
    EXPECT_EQ(server.Sent<CapitalDeclareWarRequest>().back().word, slogan.substr(0, 40));
    EXPECT_EQ(server.Sent<CapitalDeclareWarRequest>().back().unitId, 50);
  }
  Open(CapitalDeclareWarParam{Fort({.cfgId = 2101})});
  TapOutside();
  EXPECT_FALSE(IsOpen("slg_capital_declare_war"));
}

TEST_F(CapitalWarWindowsTest, TheDeclarationsStandBesideTheirButton) {
  // The board needs a real size for the touches inside and outside of it, and the opening
  // animation a length, because the tip treats touches differently until it has ended.
  Layout(R"({"tips_slg_capital_war_building_declarewar_list.ani": {"animations": {"Push": 0.2}, "nodes": {
             "node/board": {"anchor": [0, 0], "size": [180, 110]}, "node/slider": {"size": [170, 80]}}}})");
  Login();
  gSLGData.alliance[4] = MakeRef(AllianceSimpleRecord{.alliId = 4, .name = "They"});
  // Given newest first, expected oldest first: markTime 10 stands in row 0. Alliance 3 isn't in
  // gSLGData, so its name falls back to the text for no alliance, while alliance 4 is found and
  // has no word to add.
  CapitalDeclareWarListParam param{{{.alliId = 4, .markTime = 20}, {.alliId = 3, .markTime = 10, .word = "Ours!"}}, {}};
  const Size screen = host::screen.size;
  // The quarter of the screen that holds the point decides the skin. The tip stands 15 to the
  // right of a point in the left half, or 22 to the left of one in the right half, as in 500 - 22
  // = 478. Near an edge y is kept inside: 5 becomes 25 and height - 5 becomes height - 25. A point
  // exactly in the middle counts as left and lower, which is why the second case needs the + 1.
  const struct {
    Point point, place;
    std::string skin;
  } cases[] = {{{100, screen.height - 5}, {115, screen.height - 25}, "skin1"},
               {{500, screen.height / 2 + 1}, {478, screen.height / 2 + 1}, "skin2"},
               {{screen.width / 2, screen.height / 2}, {screen.width / 2 + 15, screen.height / 2}, "skin3"},
               {{500, 5}, {478, 25}, "skin4"}};
  for (const auto& [point, place, skin] : cases) {
    SCOPED_TRACE(skin);
    param.worldPos = point;
    const auto tip = Open(param);
    const auto list = ListIn(tip->root->At("node/slider"));
    ASSERT_EQ(list->GetRowCount(), 2);
    EXPECT_EQ(list->ShowRow(0)->At("corps_label")->getString(), "【loc_guild_none】Ours!");
    EXPECT_EQ(list->ShowRow(1)->At("corps_label")->getString(), "【They】");
    EXPECT_EQ(tip->root->getSkin(), skin);
    // The node's position is relative to its parent, so the parent has to convert it before it can
    // be compared with a place on the screen.
    const Point body = tip->root->At("node")->getParent()->convertToWorldSpace(tip->root->At("node")->getPosition());
    EXPECT_DOUBLE_EQ(body.x, place.x);
    EXPECT_DOUBLE_EQ(body.y, place.y);
    // Longer than the 0.2 seconds of the opening animation, after which touches on the board are
    // told from those beside it.
    Run(0.5);
    // These two skins stand for a point in the right half, where the board reaches to the left. A
    // touch 90 to the left is then inside and keeps the tip, and 90 to the right is outside and
    // closes it.
    const bool isLeft = skin == "skin2" || skin == "skin4";
    host::TouchPoint({place.x + (isLeft ? -90 : 90), place.y + 50});
    EXPECT_TRUE(IsOpen("slg_capital_declare_war_list"));
    host::TouchPoint({place.x + (isLeft ? 90 : -90), place.y + 50});
    EXPECT_FALSE(IsOpen("slg_capital_declare_war_list"));
  }
  Open(param);
  // The last point was {500, 5}, so this touches {410, 75}, which would lie on the opened board:
  // it reaches left from x 478 and up from y 25. No time has passed since Open, so the touch still
  // closes the tip.
  host::TouchPoint({param.worldPos.x - 90, 75});  // it hasn't opened yet
  EXPECT_FALSE(IsOpen("slg_capital_declare_war_list"));
}

TEST_F(CapitalWarWindowsTest, OpenedBuildingsLeadToTheStrongholds) {
  Login();
  // Stands in for window 1011 and records the parameters it is opened with.
  const Stage<CapitalWarHoldParam> strongholds(1011);
  const auto stronghold = MakeRef(CapitalStrongholdRecord{.unitId = 50});
  server.Reply<CapitalBuildListRequest>({.points2 = {stronghold}});
  const auto remind = [&] { Open("capital_building_remind", CapitalReminderParam{Row(2101)}); };

  remind();
  // The second tap takes the tick away again, so closing afterwards must store nothing.
  Tap("skip");
  Tap("skip");
  TapOutside();
  EXPECT_FALSE(IsOpen("capital_building_remind"));
  EXPECT_FALSE(PreferencesStore.getBoolForKey(kNoMoreKey));
  remind();
  Tap("skip");
  // Confirming stores the tick and opens the activity window at once. The strongholds wait for the
  // server's list, hence the empty record before Settle.
  Tap("queren");
  EXPECT_FALSE(IsOpen("capital_building_remind"));
  EXPECT_TRUE(IsOpen("activity_main"));
  EXPECT_TRUE(PreferencesStore.getBoolForKey(kNoMoreKey));
  EXPECT_TRUE(strongholds.seen.empty());
  Settle();
  ASSERT_EQ(strongholds.seen.size(), 1u);
  EXPECT_EQ(strongholds.seen[0].tabIndex, 2);
  // The one stronghold from the reply has to arrive in the list that belongs to points2.
  EXPECT_EQ(strongholds.seen[0].buildingPoints2.size(), 1u);
}

TEST_F(CapitalWarWindowsTest, TheCityMovesForNothing) {
  // Plays one whole move and checks the request, whatever the server is set to answer. Forget
  // comes first, because the test runs this three times and expects a single request each time.
  const auto move = [&] {
    Forget();
    const auto window = Open("capital_move_city", CapitalReminderParam{Row(2101)});
    EXPECT_EQ(LabelOf(window, "desc_label"), "To Lv. 3fort?");
    Tap("queren");
    EXPECT_FALSE(IsOpen("capital_move_city"));
    Settle();
    const auto sent = server.Sent<SLGMoveCityRequest>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent.back().mapCapitalMigrateCfgId, 2101);
    // The reminder's move is paid with neither diamonds nor an item, and no position is sent,
    // since the server chooses the place.
    EXPECT_FALSE(sent.back().useDiamond);
    EXPECT_FALSE(sent.back().position);
    EXPECT_EQ(sent.back().itemId, 0);
  };
  EnterMap("capital");
  server.Reply<SLGMoveCityRequest>({.position = TilePoint{7, 8}});
  move();
  // The camera follows when the answer names a tile. The empty answer below gives no place to go
  // to, so nothing is posted.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_move_camera_to_tile), 1);
  server.Reply<SLGMoveCityRequest>({});
  move();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_move_camera_to_tile), 0);
  // Away from the map, the same move has to end in the capital scene. The empty answer set above
  // still applies.
  EnterScene();
  move();
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_SLG_CAPITAL);
}

}  // namespace
