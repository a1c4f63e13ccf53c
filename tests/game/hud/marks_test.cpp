/*
 * Checks the badges, dots, bubbles and effects by which the HUD calls attention to something. Each
 * test puts a cause into the global data and lets the HUD refresh, by an event it posts or by a
 * game function that changes the data. Then it looks for the mark, and often takes the cause away
 * again to see the mark go. Several marks also depend on the guide, the alliance or the function
 * unlocks, which have to be set up before.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/heroes/recruit.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "tests/game/hud/hud_fixture.h"

using namespace EVENT_TYPE;

namespace {

class MarksTest : public HudTest {
 protected:
  // An empty string stands for a hidden badge, so a badge that is visible with "0" would not pass
  // for none.
  std::string Badge(const Ref<Node>& button) const {
    return button->At("notify")->isVisible() ? button->At("notify/num")->getString() : "";
  }
};

TEST_F(MarksTest, TheBagCountsWhatIsNew) {
  Config("ct_item", "id\n1\n2\n3");
  Show();
  EXPECT_EQ(Badge(Part("cangkuAnim")), "");
  for (int item = 1; item <= 3; ++item) {
    // The statuses are 1, 2 and 0. Anything but 0 counts as new, which makes two.
    UpdateOneItem(MakeRef(ItemRecord{.itemId = item, .count = 1, .status = item % 3}));
  }
  EXPECT_EQ(Badge(Part("cangkuAnim")), "2");
  // The records are changed in place, which nobody hears of, so the event has to follow.
  for (const auto& item : gPlayerData.items) item->status = 0;
  PostEvent(e_event_type_items_updated);
  EXPECT_EQ(Badge(Part("cangkuAnim")), "");
}

TEST_F(MarksTest, TheRadarCountsFinishedTasks) {
  Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::radae) + ",1,1");
  Show();
  EXPECT_EQ(Badge(Part("radar_anim")), "");
  // One task of the two is completed, and the open one must not count.
  ArdarUpdateTaskData(
      {MakeRef(RadarTaskRecord{.taskId = 1, .isCompleted = true}), MakeRef(RadarTaskRecord{.taskId = 2})});
  EXPECT_EQ(Badge(Part("radar_anim")), "1");
}

TEST_F(MarksTest, TheFirstAllianceIsRewarded) {
  Show();
  const Ref<Node> bubble = hud->root->At("left_bottom/corps_bubble");
  const struct {
    int state;
    std::int64_t corps;
    // The bubble needs both state 2 and the corps id -1. An id of 0 is no alliance either, as the
    // end of the test shows, but it doesn't bring the bubble.
    bool isShown;
  } cases[] = {{1, -1, false}, {2, -1, true}, {2, 0, false}, {2, 5, false}};
  for (const auto& [state, corps, isShown] : cases) {
    gCorpsData.state = state;
    gCorpsData.corpsId = corps;
    PostEvent(e_event_type_corps_update_red_point);
    EXPECT_EQ(bubble->isVisible(), isShown) << state << " " << corps;
  }
  SetCorpsRedPointInfo({{CORPS_RED_POINT_TYPE::help, 3}});
  PostEvent(e_event_type_corps_update_red_point);
  EXPECT_EQ(Badge(Part("corpsAnim")), "3");
  EXPECT_TRUE(Part("left_center")->At("fast_btn1")->isVisible());
  // The three calls for help are still stored. Without an alliance neither the badge nor the quick
  // button may show them.
  gCorpsData.corpsId = 0;
  PostEvent(e_event_type_corps_update_red_point);
  EXPECT_EQ(Badge(Part("corpsAnim")), "");
  EXPECT_FALSE(Part("left_center")->At("fast_btn1")->isVisible());
}

TEST_F(MarksTest, AnAlliancesWarCallsItsMembersAlone) {
  Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::CorpsBattle) + ",1,1");
  gCorpsData.corpsId = 5;
  gCorpsBattleData.stage = CorpsBattleStage::Stage_Battle_End;
  Show();
  EXPECT_TRUE(Part("arena_anim")->At("reddot")->isVisible());
  // No event is posted here: clearing the alliance has to refresh the HUD by itself.
  ClearCorpsInfo();
  EXPECT_FALSE(Part("arena_anim")->At("reddot")->isVisible());
}

TEST_F(MarksTest, ADeclaredWarShowsUntilItWasLookedAt) {
  Config("ct_function_unlock", "ID,open,unlock\n30,1,1");
  Config("ct_slg_map_building", "id,name,building_level,res_ui\n7,Harbour,3,harbour.ani");
  Text("loc_hero_level", "Lv. {0}");
  // The text takes its arguments in reverse order: {0} is the finished level text and {1} the
  // name, which gives "Harbour, Lv. 3".
  Text("loc_kvk2_contend_city_desc", "{1}, {0}");
  Show(SCENE_TYPE::SCENE_SLG_CAPITAL);
  const Ref<Node> bubble = hud->root->At("right_center/capital_bubble");
  // Without any entry in capitalMilitary the event alone shows nothing.
  PostEvent(e_event_type_slg_update_military);
  EXPECT_FALSE(bubble->isVisible());
  gSLGData.capitalMilitary = {{.bid = 1, .cfgId = 7}};
  PostEvent(e_event_type_slg_update_military);
  EXPECT_TRUE(bubble->isVisible());
  EXPECT_EQ(bubble->At("desc_label")->getString(), "Harbour, Lv. 3");
  EXPECT_EQ(bubble->At("building_anim")->getFile(), "harbour.ani");
  Tap("junqing");
  EXPECT_FALSE(bubble->isVisible());
  // Once the player has looked, a further entry doesn't bring the bubble back.
  gSLGData.capitalMilitary.push_back({.bid = 2, .cfgId = 7});
  PostEvent(e_event_type_slg_update_military);
  EXPECT_FALSE(bubble->isVisible());
}

// The target column ends in the path of a node. Rows 101 and 102 share a place in the icon line,
// in the order 1 and 2, so the effect of 102 has to end at the second icon and not at the middle
// of the whole line.
TEST_F(MarksTest, AnEffectFliesToWhatWasUnlocked) {
  Config("ct_function_unlock",
         "ID,open,unlock,unlock_para,line,order,skin,eff_target\n"
         "101,1,1,1,1,1,a,\"200,2,right_top/activity_icons\"\n102,1,1,1,1,2,b,\"200,2,right_top/activity_icons\"\n"
         "103,1,1,1,0,0,,\"200,1,left_center/radar_anim\"\n104,1,1,1,0,0,,\"215,1,left_center/radar_anim\"\n"
         "105,1,1,1,0,0,,\"200,1,nowhere\"\n106,1,1,1,0,0,,");
  Show();
  const auto unlock = [](int function) {
    // The row has to be in place before the event, which carries no data of its own.
    gPlayerData.funcUnlockEff = TD.getTable("ct_function_unlock").row(function);
    PostEvent(e_event_type_function_unlock_update);
  };
  // None of these has a target to fly to: 104 differs from 103 in its first number, 105 names a
  // node that doesn't exist and 106 names nothing.
  for (const int function : {104, 105, 106}) unlock(function);
  // The effect is added to the root as its last child. Any other last child means that there is
  // none.
  const auto light = [this] {
    const Ref<Node> last = hud->root->getChildren().back();
    return last->getFile() == "unlock_new_features_eff.ani" ? last : Ref<Node>();
  };
  EXPECT_FALSE(light());
  const Ref<Node> icon = hud->root->At("right_top/activity_icons/icon_anim2");
  unlock(102);
  ASSERT_TRUE(light());
  EXPECT_EQ(light()->getCurrentAnimation(), "particle");
  Run(0.7);
  EXPECT_EQ(light()->getCurrentAnimation(), "disappear");
  // The effect and the icon have different parents, so they are compared in world coordinates: the
  // origin of the effect against the middle of the icon's box.
  const Rect target = icon->GetWorldBoundingBox();
  const Point end = light()->convertToWorldSpace({});
  EXPECT_NEAR(end.x, target.x + target.width / 2, 1);
  EXPECT_NEAR(end.y, target.y + target.height / 2, 1);
  Run(1);
  EXPECT_FALSE(light()->isVisible());
  unlock(103);
  EXPECT_TRUE(light()->isVisible());
}

TEST_F(MarksTest, FreeDrawsCountAmongTheQueues) {
  Config("ct_hero_recruit", "id,free_time\n1,1\n2,1");
  Show();
  // Other queues may count already, so only the difference is checked. The label must hold a
  // number even before that, since std::stoi throws on anything else.
  const auto before = std::stoi(Part("worker_anim/reddot/amount")->getString());
  for (const int pool : {1, 2}) {
    UpdateRecruitInfo(MakeRef(RecruitPoolRecord{.id = pool, .freeTimes = 1}));
  }
  PostEvent(e_event_trigger_event_hero_recruit_success);
  EXPECT_TRUE(Part("cards_anim")->At("reddot")->isVisible());
  EXPECT_TRUE(Part("worker_anim/reddot")->isVisible());
  EXPECT_EQ(std::stoi(Part("worker_anim/reddot/amount")->getString()), before + 2);
}

TEST_F(MarksTest, ButtonsCountWhatIsNewBehindThem) {
  Config("ct_country_model", "id,type,usa_data_id\n101,2,10\n1,2,31\n2,2,32\n3,2,33");
  // A count appears in unlock_level for each level of the base that allows one more. At base level
  // 7, "1|5|10" allows two. One building 31 stands, which leaves one to build. Building 32 is
  // locked until day 3 and then adds two, so the badge goes from 1 to 3.
  Config("ct_new_buildings",
         "id,type,sequence,unlock_level,unlock,unlock_para\n10,3,-1,1,,\n31,1,1,1|5|10,,\n32,2,1,1|5|10,2,3\n"
         "33,0,1,1|1,,");  // on no page of the list
  DataPlayer.nation = 1;
  GameScriptDataCenter.buildings = {{.id = 1, .modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, .level = 7},
                                    {.id = 2, .modelId = 1, .level = 1}};
  Show();
  // The map button adds both kinds of news: 2 + 1 = 3.
  DataBattleHistory.newHistoryNum = 2;
  DataWorldMap.newAreaNum = 1;
  const auto refresh = [] { PostEvent(e_event_type_on_hud_update); };
  gPlayerData.zoneDay = 2;
  refresh();
  EXPECT_EQ(Badge(Part("map_anim")), "3");
  EXPECT_EQ(Badge(Part("build_button")), "1");
  gPlayerData.zoneDay = 3;
  refresh();
  EXPECT_EQ(Badge(Part("build_button")), "3");
  DataPlayer.inGuide = true;
  DataBattleHistory.newHistoryNum = DataWorldMap.newAreaNum = 0;
  refresh();
  EXPECT_EQ(Badge(Part("map_anim")), "");
  // The three buildings can still be built; the guide only hides their badge. The map's badge is
  // empty because its counts were set to 0.
  EXPECT_EQ(Badge(Part("build_button")), "");
  DataPlayer.inGuide = false;
  // The flag alone refreshes nothing; the event at the end of the guide brings the badge back.
  PostEvent(e_event_trigger_action_guide_end);
  EXPECT_EQ(Badge(Part("build_button")), "3");
}

TEST_F(MarksTest, TheRadarsFindShowsWhileItStands) {
  Show();
  EXPECT_FALSE(Part("bubble_radar_anim")->isVisible());
  // The bubble follows the pointer: an object shows it, whatever it contains, and an empty
  // reference hides it.
  gRadarData.unitDetailsBubble = MakeRef<RadarUnitDetails>();
  PostEvent(e_event_type_unit_details_bubble);
  EXPECT_TRUE(Part("bubble_radar_anim")->isVisible());
  gRadarData.unitDetailsBubble = {};
  PostEvent(e_event_type_unit_details_bubble);
  EXPECT_FALSE(Part("bubble_radar_anim")->isVisible());
}

TEST_F(MarksTest, TheAlarmLastsAsLongAsTheAttack) {
  DataPlayer.id = 77;
  const auto march = MakeRef<SLGMarchData>();
  march->id = 5;
  march->action = SLGAtkType::attack;
  march->player = MakeRef<PlayerSimpleRecord>();
  // The alarm is about attacks on the player, so the target carries the same id as DataPlayer.
  march->city = SLGTarget{.pid = 77};
  const auto military = MakeRef<SLGMilitaryData>();
  military->march = march;
  for (const int scene : {SCENE_TYPE::SCENE_SLG_UNION, SCENE_TYPE::SCENE_MAIN_CITY}) {
    // Filled anew for each scene, so that the second round doesn't depend on what the removal has
    // left of the first.
    gSLGData.slgMilitary = {{5, military}};
    Show(scene);
    EXPECT_TRUE(Part("situation_anim/slg_situation_eff")->isVisible());
    EXPECT_EQ(Part("situation_anim/slg_situation_eff")->getSkin(), "red");
    PostEvent(e_event_type_slg_warning_remove);
    EXPECT_FALSE(Part("situation_anim/slg_situation_eff")->isVisible());
  }
}

}  // namespace
