/*
 * Checks the window that lists the buildings a player can place: which entries a page has and in
 * what order, what each says about its limits and costs, and how the tutorial and the guides lead
 * to one of them. The fixture writes small tables and gives the player a headquarters of level 5;
 * a test then changes what he owns or the day and opens the list. Names and Rows read the page on
 * show, and Placed tells which model was chosen.
 */
#include <algorithm>

#include "game/building/data_build_task.h"
#include "game/common/events.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/focus_layer.h"
#include "tests/fixture.h"

namespace {

constexpr int kList = 62;
constexpr int kBase = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;

class BuildingListTest : public GameTest {
 protected:
  BuildingListTest() {
    Config("ct_country_model",
           "id,type,usa_data_id\n101,2,10\n1,2,31\n2,2,32\n3,2,33\n4,2,34\n5,2,35\n6,2,36\n7,2,37\n8,2,38\n9,2,39\n");
    // Each number in unlock_level is the headquarters level that allows one more building. The
    // mill's 1|5|10 allows one at level 1, two at 5 and three at 10, so at level 5 an owner of one
    // reads "1/2" and an owner of two "more at 10". For "old" the 7 in unlock_para is a day: on
    // day 4 it opens in 3 days.
    Config("ct_new_buildings",
           "id,namekey,type,sequence,unlock_level,unlock,unlock_para,cost_wood,cost_oil,cost_steel,levelup_time\n"
           "10,base,3,-1,1,,,,,,\n31,mill,1,1,1|5|10,,,30,,7,90\n32,late,1,2,8,,,,,,\n33,old,1,3,1|2,2,7,,40,,\n"
           "34,a,2,1,1,,,,,,\n35,b,2,2,1,,,,,,\n36,c,2,3,1,,,,,,\n37,d,2,4,1,,,,,,\n38,e,2,5,1,,,,,,\n"
           "39,f,2,6,1,,,,,,");
    Text("loc_upgradehq_buildmore", "more at {0}");
    Text("loc_upgradehq_unlock", "opens at {0}");
    Text("loc_elite_unlock", "in {0} days");
    DataPlayer.nation = 1;
    gPlayerData.zoneDay = 7;
    Own(kBase, 1, 5);
    EnterScene();
    Forget();
  }

  // Replaces the player's buildings of one model, so a count of 0 takes them all away. The ids are
  // model * 100 + i, which keeps them apart between models as long as count stays below 100.
  static void Own(std::int64_t model, int count, int level = 1) {
    auto& buildings = GameScriptDataCenter.buildings;
    std::erase_if(buildings, [=](const TRBBuilding& building) { return building.modelId == model; });
    for (int i = 0; i < count; ++i) {
      buildings.push_back({.id = model * 100 + i, .modelId = model, .level = level, .state = 0});
    }
  }
  Ref<GUIScrollSlider> Rows() { return ListIn(Window(kList)->root->At("slider")); }
  std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (int row = 0; row < Rows()->GetRowCount(); ++row) {
      names.push_back(Rows()->ShowRow(row)->At("name_label")->getString());
    }
    return names;
  }
  // Looks at the last building only, where a newly placed one is expected, and gives 0 when that
  // one isn't being placed. The list must not be empty; the fixture's headquarters sees to that.
  static std::int64_t Placed() {
    const auto& buildings = GameScriptDataCenter.buildings;
    const bool isPlaced = buildings.back().state == BUILDING_STATE::kBuildingState_Select_Place;
    return isPlaced ? *buildings.back().modelId : 0;
  }
  // The index counts from 1, while rows count from 0: Focus(1) means the button of row 0.
  void Focus(int index) {
    event_trigger_action_focus_building_in_building_list focus;
    focus.m_buildingIndex = index;
    PostEvent(focus.Make());
  }
  static Ref<Node> GetFocus() {
    const auto layer = RefCast<FocusLayer>(WindowManager.GetWindowByID(FocusLayer::kWindowId));
    return layer ? layer->getFocusButtonNode() : Ref<Node>();
  }
};

TEST_F(BuildingListTest, AnEntryTellsWhatCanBeBuilt) {
  const struct {
    std::int64_t model;
    int baseLevel, owned, day;
    const char *count, *reason;  // the count line shows for what can be built
  } cases[] = {
      {1, 5, 1, 7, "1/2", ""},
      {1, 5, 2, 7, "", "more at 10"},
      {1, 10, 3, 7, "", "loc_max_building"},
      {2, 5, 0, 7, "", "opens at 8"},
      {2, 8, 0, 7, "0/1", ""},
      {3, 5, 0, 4, "", "in 3 days"},
      {3, 5, 1, 4, "", "more at 2"},
      {3, 5, 2, 4, "", "loc_max_building"},
      {3, 1, 0, 7, "0/1", ""},
  };
  for (const auto& [model, baseLevel, owned, day, count, reason] : cases) {
    Own(kBase, 1, baseLevel);
    Own(model, owned);
    gPlayerData.zoneDay = day;
    Open(kList);
    const auto names = Names();
    // The row is looked up by name because its place changes from case to case: entries that can
    // be built come before the others.
    const auto row = std::ranges::find(names, std::string(model == 1 ? "mill" : model == 2 ? "late" : "old"));
    const auto item = Rows()->ShowRow(static_cast<int>(row - names.begin()));
    const std::string what = *row + " " + std::to_string(owned) + " at " + std::to_string(baseLevel);
    EXPECT_EQ(item->getSkin(), *count ? "caise" : "huise") << what;
    EXPECT_EQ(item->At("info_label")->getString(), reason) << what;
    EXPECT_EQ(item->At("number_label")->getString(), count) << what;
    // Takes the model away again, so that one case's buildings don't count in the next.
    Own(model, 0);
  }
}

TEST_F(BuildingListTest, TheCostsTakeTheFirstPlaces) {
  Open(kList);
  // "late" comes second by its sequence, but it opens at level 8 and falls behind "old". The mill
  // costs wood and steel and no oil, so steel moves up into the second place and the third stays
  // hidden.
  const Ref<Node> mill = Rows()->ShowRow(0)->At("res_anim"), old = Rows()->ShowRow(1)->At("res_anim");
  EXPECT_EQ(mill->getSkin(), "res2");
  EXPECT_EQ(mill->At("res1")->getSkin(), "wood");
  EXPECT_EQ(mill->At("res2")->getSkin(), "iron");
  EXPECT_EQ(mill->At("res2/number_label")->getString(), "7");
  EXPECT_FALSE(mill->At("res3")->isVisible());
  EXPECT_EQ(old->getSkin(), "res1");
  EXPECT_EQ(old->At("res1")->getSkin(), "oil");
}

TEST_F(BuildingListTest, PagesKeepWhatCanBeBuiltInFront) {
  Own(1, 2);
  Own(5, 1);
  const auto window = Open(kList);
  EXPECT_EQ(Names(), (std::vector<std::string>{"old", "mill", "late"}));
  // The badge counts buildings, not entries. The mill is at its limit of two and "late" is closed,
  // but "old" allows two at this level, which makes 2. On the other page six entries allow one
  // each and "b" is owned, which leaves 5.
  EXPECT_EQ(LabelOf(window, "jingjiButton/reddot/num"), "2");
  EXPECT_EQ(LabelOf(window, "fangyuButton/reddot/num"), "5");
  EXPECT_FALSE(window->root->At("zhichiButton/reddot")->isVisible());
  Tap("2");
  EXPECT_EQ(Names(), (std::vector<std::string>{"a", "c", "d", "e", "f", "b"}));
  Tap("fanhui");
  EXPECT_FALSE(IsOpen(kList));
  Open(kList);  // where he left it
  EXPECT_EQ(Rows()->GetRowCount(), 6);

  Tap(Rows()->ShowRow(5)->At("btn"));  // he has it
  EXPECT_EQ(Placed(), 0);
  // Row 1 is "c", which is model 6.
  Tap(Rows()->ShowRow(1)->At("btn"));
  EXPECT_EQ(Placed(), 6);
  EXPECT_FALSE(IsOpen(kList));
  Open(kList);
  TapOutside();  // the list covers the lower part of the screen
  EXPECT_TRUE(IsOpen(kList));
  host::TouchPoint({300, 320});
  EXPECT_FALSE(IsOpen(kList));

  // In this layout the tab's button and its text are nodes of their own, while the badge is still
  // found under the tab's name.
  Layout(R"({"ui_building_list.ani": {"nodes": {"slider": {}, "words": {},
      "jingjiButton/touch": {"button": "1", "label": "words"}}}})");
  EXPECT_EQ(LabelOf(Open(kList), "words"), "loc_economy");
  EXPECT_EQ(LabelOf(Window(kList), "jingjiButton/reddot/num"), "2");
}

TEST_F(BuildingListTest, TheTutorialHasItsBuildingPlaced) {
  DataPlayer.inGuide = true;
  gTriggerNextPageIdx = 2;
  gTriggerBuildingId = 8;
  Own(8, 1);  // whatever he has
  const auto window = Open(kList);
  EXPECT_EQ(Names(), (std::vector<std::string>{"e", "a", "b", "c", "d", "f"}));
  Rows()->jumpToRow(0);
  Run(1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_enter_building_list_ui), 1);
  Focus(1);
  EXPECT_EQ(GetFocus(), Rows()->GetItem(0)->At("btn"));
  EXPECT_FALSE(Rows()->isScrollEnabled());
  // The other tab, the way back, a touch beside the list and another entry's button all have to do
  // nothing while the tutorial waits for "e".
  Tap("1");
  Tap("fanhui");
  host::TouchPoint({300, 320});
  Tap(Rows()->GetItem(1)->At("btn"));
  EXPECT_TRUE(IsOpen(kList));
  EXPECT_EQ(Rows()->GetRowCount(), 6);
  EXPECT_EQ(Placed(), 0);
  Tap(Rows()->GetItem(0)->At("btn"));
  EXPECT_EQ(Placed(), 8);
  EXPECT_FALSE(IsOpen(kList));

  Open(kList);  // the page was named once
  EXPECT_EQ(Rows()->GetRowCount(), 3);
  Tap("2");
  EXPECT_EQ(Rows()->GetRowCount(), 3);
  // The focus holds the player in the list only while it rests there. Once another node gets it,
  // the back button works again.
  Focus(1);
  FocusOneButton2(Node::create());  // the tutorial goes on elsewhere
  Tap("fanhui");
  EXPECT_FALSE(IsOpen(kList));
}

TEST_F(BuildingListTest, TheGuidesLeadThroughTabsToTheEntry) {
  SetIsTriggerGuide(true);
  SetTriggerGuideBuildingModelId(9);
  const auto window = Open(kList);
  Run(1);
  EXPECT_EQ(gPlayerData.focusNodePath, "fangyuButton");
  EXPECT_TRUE(IsOpen("guide_arrow"));
  Tap("2");
  EXPECT_TRUE(IsOpen("guide_arrow"));
  // Row 5 is "f", the last of its page. It is read without ShowRow, so the list must have brought
  // it up by itself.
  ASSERT_TRUE(Rows()->GetItem(5));
  EXPECT_FALSE(Rows()->isScrollEnabled());
  Tap(Rows()->GetItem(5)->At("btn"));
  EXPECT_FALSE(GetIsTriggerGuide());
  EXPECT_EQ(Placed(), 9);

  // The list opens on the page it was left on. Without this it would be the second, and the guide
  // would have no tab to point at.
  gWindowBuildingList_LastSelection = 1;
  SetIsUnforcedGuide(true);
  SetUnforcedGuideBuildingModelId(4);
  Open(kList);
  Run(1);
  EXPECT_EQ(GetFocus(), Window(kList)->root->At("fangyuButton"));
  Tap("2");
  EXPECT_EQ(GetFocus(), Rows()->GetItem(0)->At("btn"));
  Tap("fanhui");  // he may go elsewhere
  EXPECT_FALSE(IsOpen(kList));
}

}  // namespace
