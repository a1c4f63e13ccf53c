// The search for monsters and resources on the shared maps.
#include "game/capital/data_capital.h"
#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/corps/data_corps.h"
#include "game/player/data_player.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_638_slg_search.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "tests/game/slg/map_fixture.h"

namespace {

constexpr int kBar = 638, kDetail = 639;

class SearchTest : public MapTest {
 protected:
  SearchTest() {
    Text("loc_elite_equip_level", "{0}");
    Text("loc_slg_searcher_desc_2", "{0}");
    Text("loc_upgradehq_unlock", "level {0}");
    // Among the rows with type 0 and map -1, level 1 opens on day 1, level 2 on day 3, level 3 on
    // day 5 and level 4 on day 9. The rows with type 5 and map 4 must not add levels to the
    // monsters searched here.
    Config("ct_slg_monster",
           "id,level,type,map,day,reward\n"
           "1,1,0,-1,1,\"1,500\"\n2,2,0,-1,3,\"1,900|2,9\"\n9,30,5,-1,1,\n3,3,0,-1,5,\n4,4,0,-1,9,\n11,1,0,4,1,");
    Config("ct_slg_monster_assemble", "id,level,map,day,reward\n1,1,1,1,\n2,2,1,1,\n3,7,0,1,");
    Config("ct_slg_resource",
           "id,resource,level,unlock,resource_num\n1,1,1,1,200\n2,1,2,5,400\n3,1,3,9,600\n4,2,1,1,7");
    ClearSLGData();
    DataPlayer.id = 7;
    gPlayerData.zoneDay = 3;
  }
  // gPlayerData outlives the fixture, so the day is put back for the tests that follow.
  ~SearchTest() override { gPlayerData.zoneDay = 0; }

  void OpenSearch(int kind) {
    EnterMap("union");
    OpenSLGSearchView(true, kind);
    Settle();
  }
  std::string Level() const { return LabelOf(Window(kDetail), "lv_label"); }
  Ref<Node> Part(const char* path) const { return Window(kDetail)->root->At(path); }
  Ref<Node> Knob() const { return ButtonAt(Window(kDetail)->root, "tuodong"); }
  // Builds the key under which the level is stored: player 7 and kind 0 give SearchType_7_0.
  std::string Remembered(int kind) const {
    const std::string key = "SearchType_" + std::to_string(*DataPlayer.GetPlayerID()) + "_" + std::to_string(kind);
    return std::to_string(PreferencesStore.getIntegerForKey(key));
  }
};

TEST_F(SearchTest, TheLevelIsChosenBetweenOneAndTheHighestThatIsOpen) {
  OpenSearch(SLGSearchType::Monster);
  EXPECT_EQ(Level(), "1");
  Tap("jian");
  EXPECT_EQ(Level(), "1");
  // Three taps, but on day 3 there is one step to take: level 3 waits for day 5.
  for (int i = 0; i < 3; ++i) Tap("jia");
  EXPECT_EQ(Level(), "2");
  // The reward of level 2, "1,900|2,9", has two entries and so fills two rows.
  EXPECT_EQ(ListIn(Part("slider_reward"))->GetRowCount(), 2);
  EXPECT_EQ(Remembered(SLGSearchType::Monster), "2");
  // The knob moves 55 a level, so level 2 stands at 110.
  EXPECT_EQ(Knob()->getPosition().x, 110);

  const Point knob = Knob()->convertToWorldSpace({8, 8});
  // 70 to the left of 110 would be 40, short of the 55 of level 1, so knob and bar have to be held
  // there.
  host::Drag(knob, {knob.x - 70, knob.y}, 0);
  EXPECT_EQ(Level(), "1");
  EXPECT_EQ(Part("progress_anim/progress_bar")->getContentSize().width, 55);  // no less than the first level
  host::Drag(Knob()->convertToWorldSpace({8, 8}), {600, knob.y}, 0);
  EXPECT_EQ(Level(), "2");
}

TEST_F(SearchTest, EachPlayerHasLevelsOfHisOwn) {
  OpenSearch(SLGSearchType::Monster);
  Tap("jia");
  // The player changes under the open window. Tapping the icon again makes the detail look up the
  // level of the present player: 8 has none stored and starts at 1, 7 gets his 2 back.
  DataPlayer.id = 8;
  Tap("icon", "1");
  EXPECT_EQ(Level(), "1");
  DataPlayer.id = 7;
  Tap("icon", "1");
  EXPECT_EQ(Level(), "2");

  // Remembered where there were more of them.
  PreferencesStore.setIntegerForKey("SearchType_7_0", 5);
  Tap("icon", "1");
  EXPECT_EQ(Level(), "5");
  // The stored 5 is shown as it is, with the knob at 5 * 55 = 275, while the bar ends at 110, the
  // two levels that are open.
  EXPECT_EQ(Knob()->getPosition().x, 275);
  EXPECT_EQ(Part("progress_anim/progress_bar")->getContentSize().width, 110);
  Tap("jian");
  EXPECT_EQ(Level(), "4");
  // Going up is held to the highest open level, so from 4 this tap leads down to 2.
  Tap("jia");
  EXPECT_EQ(Level(), "2");
}

TEST_F(SearchTest, TheNextLevelOpensWithItsDay) {
  OpenSearch(SLGSearchType::Monster);
  // Ten seconds before a server day ends. Day 4 then begins, and level 3 needs one more full day.
  host::clocks.serverTime = 10 * 86'400'000LL - 10'000;
  Step();
  EXPECT_EQ(Part("time_label")->getString(), "1loc_day 00:00:10");  // from day 3 to day 5
  // The level has to stand at the highest open one, 2, to be seen moving on to 3 when day 5 comes.
  Tap("jia");
  gPlayerData.zoneDay = 5;
  Step(3);
  EXPECT_EQ(Level(), "3");
  EXPECT_EQ(Remembered(SLGSearchType::Monster), "3");
  gPlayerData.zoneDay = 9;
  Step(3);
  EXPECT_EQ(Level(), "4");
  // Level 4 is the last one for these monsters, so there is no next day to count down to.
  EXPECT_FALSE(Part("time_label")->isVisible());
}

TEST_F(SearchTest, AKindHasItsOwnLevelsAndMayBeLocked) {
  GameScriptDataCenter.buildings = {{.id = 1, .modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, .level = 5}};
  DataPlayer.unlockedResources = {1, 2};
  OpenSearch(SLGSearchType::Gold);
  for (int i = 0; i < 3; ++i) Tap("jia");
  // A base of level 5 meets the unlock values 1 and 5 of the resource, but not 9.
  EXPECT_EQ(Level(), "2");
  EXPECT_FALSE(Part("time_label")->isVisible());
  Tap("icon", "2");
  for (int i = 0; i < 3; ++i) Tap("jia");
  EXPECT_EQ(Level(), "2");

  Tap("icon", "5");  // oil
  Tap("icon", "6");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"level 6", "level 9"}));
  std::string looks;
  for (int i = 1; i <= 6; ++i) {
    looks += Window(kBar)->root->At("icon_anim" + std::to_string(i))->getCurrentAnimation() + " ";
  }
  // The skin "unlocked" is worn by the kinds that are still closed, 5 and 6.
  EXPECT_EQ(looks, "ordinary select ordinary ordinary unlocked unlocked ");
}

TEST_F(SearchTest, WhatIsFoundIsShownOnTheMap) {
  std::vector<TilePoint> arrows;
  [[maybe_unused]] const auto listener =
      EventManager.Listen(EVENT_TYPE::e_event_type_slg_search_guild, [&](const Event& event) {
        arrows.push_back(ReadParam<SLGSearchGuildParam>(event.tableAddress)->pos);
      });
  OpenSearch(SLGSearchType::Monster);
  // An empty answer means that nothing was found: a message appears and both windows stay for
  // another try.
  server.Reply<SLGSearchRequest>({});
  Tap("sousuo");
  Settle();
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_slg_searcher_none"});
  EXPECT_TRUE(IsOpen(kBar));
  EXPECT_TRUE(IsOpen(kDetail));

  server.Reply<SLGSearchRequest>({TilePoint{4, 5}});
  Tap("jia");
  Tap("sousuo");
  // The second tap comes before the first answer, so two answers arrive, and the second must cope
  // with windows that the first has closed.
  Tap("sousuo");
  Settle();
  EXPECT_EQ(server.Sent<SLGSearchRequest>().back().level, 2);
  EXPECT_EQ(arrows, (std::vector<TilePoint>{{4, 5}, {4, 5}}));
  EXPECT_FALSE(IsOpen(kBar));
  EXPECT_FALSE(IsOpen(kDetail));
  EXPECT_TRUE(IsOpen("hud"));

  OpenSearchView(SLGSearchType::Monster, {});  // without the bar
  Tap("sousuo");
  const auto mail = Open("mail");
  Settle();
  EXPECT_FALSE(IsOpen(kDetail));
  EXPECT_EQ(WindowManager.GetTopWindow(), mail) << "the HUD stays behind it";
  Close("mail");

  // The answer comes when he has left.
  OpenSLGSearchView(true, SLGSearchType::Monster);
  Tap("sousuo");
  EnterScene();
  Settle();
  // The third arrow belongs to the search under the mail. The fourth answer came after the map was
  // left and must neither post an arrow nor leave a jump for the next visit.
  EXPECT_EQ(arrows.size(), 3u);
  EXPECT_FALSE(gSLGData.jumpTileParam);
}

TEST_F(SearchTest, TheChatStripComesBackWithItsChannel) {
  for (const auto& [type, channel] : {std::pair("union", CHAT_TYPE::world), {"kvk", CHAT_TYPE::chatKVK}}) {
    EnterMap(type);
    Stage<ChatPreviewParam> strip(ChatPreviewParam::kWindow);
    OpenSLGSearchView(true, SLGSearchType::Monster);
    // Closing the search sends the strip a new parameter, whose channel has to fit the map that
    // was entered.
    OpenSLGSearchView(false);
    ASSERT_FALSE(strip.seen.empty());
    EXPECT_EQ(strip.seen.back().chatType, channel);
  }
}

TEST_F(SearchTest, OneTouchClosesTheDetailAndGoesOn) {
  OpenSearch(SLGSearchType::Monster);
  const Point icon = Window(kBar)->root->At("icon_anim2")->convertToWorldSpace({0, 0});
  host::TouchPoint({icon.x, icon.y + 200});  // inside the detail of the first kind
  EXPECT_TRUE(IsOpen(kDetail));
  // The touch closes the detail and still reaches the icon below, which opens the detail for its
  // own kind.
  host::TouchPoint(icon);
  EXPECT_EQ(Window(kBar)->root->At("icon_anim2")->getCurrentAnimation(), "select");
  EXPECT_TRUE(IsOpen(kDetail));
  host::TouchPoint({600, 300});
  EXPECT_FALSE(IsOpen(kBar));
  EXPECT_FALSE(IsOpen(kDetail));
  EXPECT_TRUE(IsOpen("hud"));
}

}  // namespace
