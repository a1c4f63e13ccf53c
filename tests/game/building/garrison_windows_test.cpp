/*
 * Checks how heroes are set to guard towers, through the window for one building, the one that
 * fills a whole kind, and the building info window. The constructor lays down the config tables,
 * three towers and five heroes shared by the tests. A tap sends a GarrisonRequest, which the
 * server of the test answers with an empty reply, so the tests bring in the result themselves:
 * Guard writes the new building data and posts the update event. Asked reads back what was
 * requested. A test therefore goes from tap to Asked to Guard and then looks at skins and labels.
 */
#include "game/building/building_messages.h"
#include "game/building/data_building.h"
#include "game/building/windows/window_310_building_info.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/data_hero.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kTower = 1030, kHeadquarters = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;

struct GarrisonWindowsTest : GameTest {
  GarrisonWindowsTest() {
    Layout(
        R"({"ui_build_info_hero_arraying.ani": {"nodes": {"slider": {"size": [300, 600]}, "align": {}, "sort": {"button": "dropdown"}}},
               "ui_build_info_hero_arraying_sort_pulldown.ani": {"nodes": {"s3": {"button": "sort", "id": "3"}}},
               "hero_small_card_1_4line_left.ani": {"nodes": {
                 "card1/btn": {"button": "hero", "id": "1"}, "card2/btn": {"button": "hero", "id": "2"},
                 "card3/btn": {"button": "hero", "id": "3"}, "card4/btn": {"button": "hero", "id": "4"}}},
               "ui_build_hero_arraying_list.ani": {
                 "nodes": {"slider": {"size": [470, 900]}, "slider_tag": {"size": [110, 270]},
                 "b1": {"button": "btn", "id": "1"}, "b2": {"button": "btn", "id": "2"}}},
               "ui_build_hero_arraying_list_res_line.ani": {"nodes": {
                 "res_anim1/btn": {"button": "res", "id": "1"}, "res_anim2/btn": {"button": "res", "id": "2"}}},
               "popup_build_info_hero_arraying_explain.ani": {"nodes": {"slider": {"size": [370, 600]}}}})");
    Config("ct_hero", "id,quality,hp,atk\n1,3,10,1\n2,4,10,1\n3,2,10,1\n4,3,10,9\n5,4,10,1");
    Config("ct_country_model", "id,type,garrison_on,usa_data_id\n1030,2,3,700");
    Config("ct_new_buildings", "id,level,namekey,unlock_level,hp\n700,1,tower,1|1|1|2|9,1000");
    Config("ct_info", "id,column\n4,hp");
    // A six-star hero adds addition_para_1 times the factor of its class: 5 * 1 = 5% for quality 3
    // and 5 * 1.6 = 8% for quality 4.
    Config("ct_garrison",
           "model_id,star,order,addition_para_1,addition_para_2,a_class_para,s_class_para\n1030,6,1,5,1,1,1.6\n1030,-"
           "1,1,9,1,1,1");
    server.player.nation = 1;
    // Headquarters level 5 meets the unlock levels 1, 1, 1 and 2 but not 9, so a fourth tower may
    // be built and a fifth may not. Against garrison_on 3, the towers at levels 3 and 7 take a
    // guard and the one at level 2 doesn't.
    server.buildings = {
        {.id = 1, .modelId = kHeadquarters, .level = 5},
        {.id = 11, .modelId = kTower, .level = 3},
        {.id = 12, .modelId = kTower, .level = 7},
        {.id = 13, .modelId = kTower, .level = 2}};
    Login();
    for (const std::int64_t id : {1, 2, 3, 4, 5}) {
      const auto hero = MakeRef<HeroRecord>();
      hero->heroId = 500 + id;
      hero->modelId = id;
      // Hero 5 has quality 4 but five stars, for which ct_garrison has no row, so it must not be
      // offered.
      hero->star = id == 5 ? 5 : 6;
      hero->level = 1;
      // The list and the cache share one record, so the bid that Guard sets through the cache
      // shows in the list too.
      gHeroData.heroes.push_back(hero);
      gHeroData.heroesCache[hero->heroId] = hero;
    }
    server.On<GarrisonRequest>([](const GarrisonRequest&) { return GarrisonReply(); });
  }
  // As the server's answer would.
  void Guard(std::int64_t buildId, std::int64_t heroId, std::optional<int> quality = {}) {
    // The config id is the hero id less 500. A quality is passed only to send another than the
    // hero's own.
    const auto own = static_cast<int>(TD.getTable("ct_hero").row(heroId - 500)->intValue("quality"));
    const TRBBuilding building{.id = buildId, .garrisonHero = TRBGarrisonHero{heroId, 6, quality.value_or(own)}};
    GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(building), true);
    gHeroData.heroesCache[heroId]->bid = buildId;
    // Posted after both records are written, so that a window that redraws on it finds the new
    // guard.
    PostEvent(EVENT_TYPE::e_event_type_building_garrison_update);
  }
  // Building to hero, of the last request.
  std::map<std::int64_t, std::int64_t> Asked(int type) {
    // With no request sent the result is an empty map and type isn't checked, so a comparison with
    // Heroes() means that nothing was asked.
    Settle();
    const auto sent = server.Sent<GarrisonRequest>();
    if (sent.empty()) return {};
    EXPECT_EQ(sent.back().type, type);
    // Cleared so that the next call sees later requests only.
    server.requests.clear();
    return sent.back().details;
  }
  using Heroes = std::map<std::int64_t, std::int64_t>;
};

TEST_F(GarrisonWindowsTest, AHeroIsPlacedMovedAndRemoved) {
  const auto window = Open(BuildingGarrisonParam{12});
  const auto card = [&](int place) {
    return ListIn(window->root->At("slider"))->ShowRow(0)->At("card" + std::to_string(place));
  };
  EXPECT_EQ(window->root->getSkin(), "empty");
  EXPECT_FALSE(card(4)->isVisible());  // 502, 504, 501: the others have too few stars or too low a quality
  Tap(card(1)->At("btn"));
  EXPECT_EQ(Asked(0), (Heroes{{12, 502}}));
  Guard(12, 502);
  EXPECT_EQ(window->root->getSkin(), "ordinary");
  EXPECT_EQ(LabelOf(window, "attribute_anim1/number_label"), "+8.00%");
  EXPECT_EQ(card(1)->getSkin(), "ordinary_select");
  Guard(12, 502, 0);  // the server doesn't tell the quality
  EXPECT_EQ(LabelOf(window, "attribute_anim1/number_label"), "+8.00%");
  // A tap on the hero who guards this building takes him off: type 1, where placing is type 0.
  Tap(card(1)->At("btn"));
  EXPECT_EQ(Asked(1), (Heroes{{12, 502}}));

  Guard(11, 504);
  // 504 now guards another building and has moved behind 501, from the second card to the third.
  // Taking him from there needs a confirmation, so the tap alone sends nothing.
  EXPECT_EQ(card(3)->getSkin(), "arraying_build");
  Tap(card(3)->At("btn"));
  EXPECT_EQ(Asked(0), Heroes());
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  Tap("confirm");
  EXPECT_EQ(Asked(0), (Heroes{{12, 504}}));

  Tap("dropdown");
  Tap("sort", "3");  // quality S
  EXPECT_FALSE(IsOpen("floating_window"));
  // Of the heroes offered, 502 alone has quality 4; 505 is still kept out by his stars.
  EXPECT_TRUE(card(1)->isVisible());
  EXPECT_FALSE(card(2)->isVisible());
}

TEST_F(GarrisonWindowsTest, AllBuildingsOfAKindAreFilledAtOnce) {
  const auto window = Open("building_garrison_total");
  // Five cells make a row: index 3 is row 0, res_anim4.
  const auto cell = [&](int index) {
    return ListIn(window->root->At("slider"))->ShowRow(index / 5)->At("res_anim" + std::to_string(index % 5 + 1));
  };
  // The towers come by falling level, 7, 3 and 2, then two places for more: one that can be built
  // now and one that waits for headquarters level 9.
  const char* skins[] = {"arraying", "arraying", "unlocked", "build", "build_unlocked"};
  for (int i = 0; i < 5; ++i) EXPECT_EQ(cell(i)->getSkin(), skins[i]) << i;
  // Button 1 removes the guards and button 2 fills the open buildings. With no guard yet there is
  // nothing to remove and no request goes out.
  Tap("btn", "1");
  EXPECT_EQ(Asked(1), Heroes());
  // The first hero offered, 502, goes to the highest tower and the next, 504, to the one after it.
  Tap("btn", "2");
  EXPECT_EQ(Asked(0), (Heroes{{12, 502}, {11, 504}}));  // by level; the third isn't open yet
  Guard(12, 502);
  EXPECT_EQ(cell(0)->getSkin(), "ordinary");
  Tap("btn", "1");
  EXPECT_EQ(Asked(1), (Heroes{{12, 502}}));
  Tap(cell(0)->At("btn"));
  EXPECT_TRUE(IsOpen("building_garrison"));

  // No further building of a kind that is never unlocked is offered.
  TD.Reset(false);
  Config("ct_country_model", "id,type,garrison_on,usa_data_id\n1030,2,3,700");
  Config("ct_new_buildings", "id,level,namekey,unlock_level\n700,1,tower,");
  Config("ct_garrison", "model_id,star,order\n1030,6,1");
  // Three towers fit in one row of five. Without unlock levels the fourth cell is hidden instead
  // of showing a place to build.
  EXPECT_EQ(ListIn(Open("building_garrison_total")->root->At("slider"))->GetRowCount(), 1);
  EXPECT_FALSE(cell(3)->isVisible());
}

TEST_F(GarrisonWindowsTest, TheInfoWindowShowsTheGuard) {
  const auto window = Open(BuildingInfoParam{.m_lBuildingId = 13});
  EXPECT_EQ(window->root->At("garrison_anim")->getSkin(), "unlocked");
  // Opened again for another building, the window shows the new state through the handle already
  // held.
  Open(BuildingInfoParam{.m_lBuildingId = 11});
  EXPECT_EQ(window->root->At("garrison_anim")->getSkin(), "ordinary");
  EXPECT_EQ(LabelOf(window, "garrison_anim/number_label1"), "+0.00%");
  Guard(11, 501);
  EXPECT_EQ(LabelOf(window, "garrison_anim/number_label1"), "+5.00%");
  // 1000 hp and the 5% of hero 501 make 1050. The last argument picks the building: tower 12 has
  // no guard and keeps 1000.
  EXPECT_EQ(DataBuilding.getBuildingInfoData(kTower, 1, 1, 0, 0, 11)[ENUM_INFOTIP_TYPE::INFOTIP_BUILD_HP], 1050);
  EXPECT_EQ(DataBuilding.getBuildingInfoData(kTower, 1, 1, 0, 0, 12)[ENUM_INFOTIP_TYPE::INFOTIP_BUILD_HP], 1000);
  const auto rules = ListIn(Open(BuildingGarrisonRuleParam{kTower})->root->At("slider"));
  ASSERT_EQ(rules->GetRowCount(), 5);
  EXPECT_EQ(rules->ShowRow(2)->At("label3")->getString(), "+8.00%");
  EXPECT_EQ(rules->ShowRow(3)->At("label1")->getString(), "loc_hero_waken");

  Close("building_info");
  // The window is closed first so that the next Open uses this layout. The hero button sits two
  // nodes deep here: guard is ordinary because tower 12 is open, while the slot around the button
  // gets a skin of its own.
  Layout(R"({"ui_build_info_panel_new.ani": {"nodes": {"guard/slot/b": {"button": "hero"}}}})");
  const auto guard = Open(BuildingInfoParam{.m_lBuildingId = 12})->root->At("guard");
  EXPECT_EQ(guard->getSkin(), "ordinary");
  EXPECT_EQ(guard->At("slot")->getSkin(), "unlocked");
}

}  // namespace
