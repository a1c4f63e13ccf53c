/*
 * Plays the player, the server and the clock around the HUD, then reads its nodes, the open
 * windows and the requests that were sent. A test fills the global data and the config, then calls
 * Show(), which enters a scene and fetches the HUD. Later changes to the data are followed by an
 * event or a frame that makes the HUD look at them. Settle() lets pending replies arrive. Forget()
 * clears the counts of requests and events, so it stands before the step that is to be measured.
 */
#include "game/activity/activity_messages.h"
#include "game/activity/data_activity.h"
#include "game/battle/data_battle.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/guide/scenes.h"
#include "game/heroes/recruit.h"
#include "game/player/data_player.h"
#include "game/player/player_pushes.h"
#include "game/shop/shop_messages.h"
#include "game/slg/data_slg.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "tests/game/hud/hud_fixture.h"

using namespace EVENT_TYPE;

namespace {

// ---- Frames ----

TEST_F(HudTest, ADayBeginsOnceAfterMidnight) {
  Text("loc_server_time", "Server {0}");
  Config("ct_activity", "activity_id,module_id\n9," + std::to_string(ActivityType::firstpay));
  server.Reply<ActivityListRequest>({.activities = {MakeRef(ActivityRecord{.activityId = 9, .duration = -1})}});
  gActivityData.firstRechargeIsOpen = false;  // its pop-up has shown
  Show();
  Settle();
  // Set after the HUD has settled, so that 7 is the day which midnight has to raise.
  gPlayerData.zoneDay = 7;
  gPlayerData.recruitInfo = {MakeRef(RecruitPoolRecord{.id = 3, .todayRecruitTimes = 50})};
  UpdateSRecruitInfo({MakeRef(SRecruitRecord{.id = RecruitPool::kSSEvent})});  // its free draw is spent
  // The free draw exists in the server's reply alone, so the red mark checked below proves that
  // the state was asked for again.
  server.Reply<RecruitStateRequest>(
      {.sRecruitInfo = {MakeRef(SRecruitRecord{.id = RecruitPool::kSSEvent, .isFree = true})}});
  gBattleData.warLordData = WarLordRecord{.count = 5};
  int heard = 0, heardWithList = 0;
  // Both listeners note zoneDay at the moment they are called, which pins the order: the time
  // stamp event still finds 7, the activity event already finds 8.
  EventManager.Listen(e_event_type_span_day_time_stamp, [&](const Event&) { heard = gPlayerData.zoneDay; });
  EventManager.Listen(e_event_type_span_day_activity, [&](const Event&) { heardWithList = gPlayerData.zoneDay; });
  // Whole division drops the time of day, and the added 1 leads to the next midnight: 10:00 on day
  // n becomes 00:00 on day n + 1. An exact midnight would move on by a full day.
  host::clocks.serverTime = (host::clocks.serverTime / (kDay * kMs) + 1) * kDay * kMs;
  Forget();
  PassFrame();
  EXPECT_EQ(Part("server_time_label")->getString(), "Server 2026-01-02 00:00:00");
  // At midnight itself the clock label shows the new date, but the day is not raised yet. It takes
  // the second that follows.
  EXPECT_EQ(gPlayerData.zoneDay, 7);
  PassSeconds(1);
  Settle();
  EXPECT_EQ(gPlayerData.zoneDay, 8);
  EXPECT_EQ(heard, 7);
  EXPECT_EQ(gPlayerData.recruitInfo[0]->todayRecruitTimes, 0);
  EXPECT_TRUE(GetSRecruitRed(RecruitPool::kSSEvent));
  EXPECT_EQ(gBattleData.warLordData->count, 0);
  EXPECT_EQ(heardWithList, 8);
  EXPECT_EQ(server.CountSent<ActivityListRequest>(), 1);
  EXPECT_EQ(server.CountSent<ActivityDetailRequest>(), 1);  // the first purchase may have a new gift
  host::clocks.serverTime += 3 * kDay * kMs;                // the game slept
  // Three days went by in one leap, yet the running HUD counts one new day, from 8 to 9, and asks
  // for the list once more, however many frames follow.
  Step(3);
  Settle();
  EXPECT_EQ(gPlayerData.zoneDay, 9);
  EXPECT_EQ(server.CountSent<ActivityListRequest>(), 2);
}

// The HUD is absent while the days pass, so it has to find out on its return. Unlike the leap in a
// running city, each missed day counts here: the rounds take zoneDay from 7 to 7, 8, 8 and 11. The
// rounds without a new day show that coming back alone renews nothing.
TEST_F(HudTest, ADayThatBeganInAnotherSceneIsNotAnnouncedButRenewsWhatItLimits) {
  const auto use = [](int times) {
    gPlayerData.recruitInfo = {MakeRef(RecruitPoolRecord{.id = 3, .todayRecruitTimes = times})};
  };
  const auto getUsed = [] { return gPlayerData.recruitInfo[0]->todayRecruitTimes; };
  gPlayerData.zoneDay = 7;
  use(50);
  Show();
  Settle();
  EXPECT_EQ(getUsed(), 50);  // the login has told it today
  for (const int days : {0, 1, 0, 3}) {
    SCOPED_TRACE(days);
    // Put back to 50 in each round, since a renewal in the round before has left 0.
    use(50);
    const int zoneDay = gPlayerData.zoneDay;
    EnterScene(SCENE_TYPE::SCENE_VISIT_CITY);
    host::clocks.serverTime += days * kDay * kMs;
    Step();
    Forget();
    Show();
    Settle();
    EXPECT_EQ(getUsed(), days == 0 ? 50 : 0);
    EXPECT_EQ(server.CountSent<AdvertInfoRequest>(), days == 0 ? 0 : 1);
    // Neither count can be negative, so a sum of 0 means that both are 0.
    EXPECT_EQ(server.CountSent<ActivityListRequest>() + CountPosted(e_event_type_span_day_time_stamp), 0);
    EXPECT_EQ(gPlayerData.zoneDay, zoneDay + days);
  }

  EnterScene(SCENE_TYPE::SCENE_VISIT_CITY);
  host::clocks.serverTime += kDay * kMs;
  PlayerLoginPush login;  // comes again after midnight
  // The rounds ended at 11 and one more day has passed, so the login brings the 12 that counting
  // would give as well. If the HUD added the missed day on top, it would be 13.
  login.playerInfo.zoneDay = 12;
  server.Push(login);
  Show();
  Settle();
  EXPECT_EQ(gPlayerData.zoneDay, 12);
}

// Start and clock are in milliseconds, the duration in seconds. The stage ends at 1'000'000 + 60 *
// 1000 = 1'060'000, and the request goes out two seconds later: not at 1'061'999, but at
// 1'062'000.
TEST_F(HudTest, AnEndedStageOfTheLegionWarIsAskedForOnce) {
  Config("ct_battle_config", "id,value\n242,1");
  Show();
  host::clocks.serverTime = 1'000'000;
  gCorpsBattleData.stageTiming = {.startTime = 1'000'000, .duration = 60};
  gCorpsData.corpsId = 5;
  Forget();
  PassFrame();
  host::clocks.serverTime = 1'061'999;
  PassFrame();
  EXPECT_EQ(server.CountSent<CorpsBattleStageRequest>(), 0);
  host::clocks.serverTime = 1'062'000;
  PassFrame();
  // A second frame at the same time must not ask again.
  PassFrame();
  EXPECT_EQ(server.CountSent<CorpsBattleStageRequest>(), 1);
  // The switch of scene makes the HUD forget that it has asked, so the stage that is still over is
  // asked for once more.
  PostEvent(e_event_maincity_scene_switch_head);
  PassFrame();
  EXPECT_EQ(server.CountSent<CorpsBattleStageRequest>(), 2);
}

// ---- Looks ----

TEST_F(HudTest, EachSceneHasItsOwn) {
  // The mini-map is 98 units wide with its origin in the middle. On the map of 350 tiles, tile 350
  // lies at 98 - 49 = 49. On the one of 410 tiles it lies at 98 / 410 * 350 - 49, about 34.66.
  const struct {
    int scene;
    const char* skin;
    bool isCity;
    double corner;  // where tile 350,350 lies on the mini-map, in units
  } cases[] = {
      {SCENE_TYPE::SCENE_MAIN_CITY, "city_hud", true, 0},
      {SCENE_TYPE::SCENE_SLG_UNION, "slg_hud", false, 0},
      {SCENE_TYPE::SCENE_SLG_KVK, "kvk_hud", false, 49},
      {SCENE_TYPE::SCENE_SLG_CAPITAL, "slg_hud", false, 98.0 / 410 * 350 - 49},
  };
  for (const auto& [scene, skin, isCity, corner] : cases) {
    Show(scene);
    EXPECT_EQ(hud->root->getSkin(), skin);
    gSLGData.centerTile = {350, 350};
    PostEvent(e_event_type_slg_update_mini_map);
    EXPECT_NEAR(Part("mini_map_anim/map/view")->getPosition().x, corner, 1e-9);
    EXPECT_EQ(Part("build_button")->isVisible(), isCity);
    EXPECT_EQ(Part("search_anim")->isVisible(), !isCity);
    // Neither way of going back may close the HUD, because it belongs to the scene.
    WindowManager.PressBack();
    hud->GoBack();
    EXPECT_TRUE(IsOpen("hud"));
  }
}

TEST_F(HudTest, ArabicCaptionsHaveTheirOwnFontOnNewClients) {
  Text("loc_bag", "Bag");
  Is_FlipX = true;
  // The last version that still has its caption in name_label; from 2677 on the text is in
  // name_label_font and the old label stays empty.
  ClientVersion.majorVersion = 2676;
  Show();
  EXPECT_EQ(Part("cangkuAnim")->At("name_label")->getString(), "Bag");
  EXPECT_LT(hud->root->getScaleX(), 0);
  // A negative scale inside the negative one of the root cancels it, so the picture isn't seen
  // reversed.
  EXPECT_LT(Part("cangkuAnim")->At("icon")->getScaleX(), 0);
  ClientVersion.majorVersion = 2677;
  Show();
  EXPECT_EQ(Part("cangkuAnim")->At("name_label")->getString(), "");
  const Ref<Node> caption = Part("cangkuAnim")->At("name_label_font");
  EXPECT_EQ(caption->getString(), "Bag");
  EXPECT_EQ(caption->getFontSize(), 9);
  EXPECT_LT(caption->getScaleX(), 0);  // reads normally in the mirrored HUD
  // The flag is global and was set by the test itself, so the test puts it back.
  Is_FlipX = false;
}

// A HUD that is opened again on its own must still count as part of the scene and not as a window
// of the player, or a reset of the windows would not leave it open.
TEST_F(HudTest, ItStaysWithItsSceneWhenItWasAwayForAWhile) {
  Show(SCENE_TYPE::SCENE_SLG_UNION);
  Close("hud");
  Open("hud");
  EXPECT_TRUE(IsSceneView());  // the player has opened nothing
  WindowManager.ResetWindow();
  EXPECT_TRUE(IsOpen("hud"));
}

// ---- Buttons ----

TEST_F(HudTest, ButtonsOpenTheirWindows) {
  Show();
  const struct {
    const char *type, *window;
    bool hasBar;
  } cases[] = {
      {"cangku", "player_bag", true},      {"kapai", "heroes_recruit", false}, {"zhihuiguan", "hero_list", true},
      {"jianzao", "building_list", false}, {"jingjichang", "arena", true},     {"gongren", "build_queue_task", false},
  };
  // With mirroring on, the sign of the bar's scale tells who arranged it: the windows with hasBar
  // turn it the normal way round, the others leave it mirrored.
  Is_FlipX = true;
  for (const auto& [type, window, hasBar] : cases) {
    Tap(type);
    EXPECT_TRUE(IsOpen(window)) << type;
    EXPECT_EQ(Window("resources_bar")->root->getScaleX() > 0, hasBar) << type;
    Close(window);
  }
  Is_FlipX = false;
  // The button of the build queue is a switch: the second tap closes what the first one opened.
  Tap("gongren");
  Tap("gongren");
  EXPECT_FALSE(IsOpen("build_queue_task"));
  event_trigger_action_set_building_button_enable build;
  event_trigger_action_set_world_map_button_enable map;
  event_trigger_action_set_hero_recruit_button_enable recruit;
  build.m_buildingButtonEnable = map.m_worldButtonEnable = recruit.m_heroRecruitButtonEnable = false;
  // The guide can turn three buttons off by events. Their taps must then open nothing.
  for (const Event& event : {build.Make(), map.Make(), recruit.Make()}) PostEvent(event);
  for (const auto& [type, window] :
       {std::pair("jianzao", "building_list"), {"kapai", "heroes_recruit"}, {"ditu", "switch_scene_cloud"}}) {
    Tap(type);
    EXPECT_FALSE(IsOpen(window)) << type;
  }
  Tap("btn");
  // The default passed here is the opposite of what is expected, so a value that was never stored
  // fails the check. The same holds for the second tap.
  EXPECT_FALSE(PreferencesStore.getBoolForKey("Is_Open_Horse_Msg", true));
  Tap("btn");
  EXPECT_TRUE(PreferencesStore.getBoolForKey("Is_Open_Horse_Msg", false));
}

// In the guide a tap does nothing until a focus event names a button, and then that button alone
// works. Following the hint takes the focus away and counts one step, while the screen stays
// locked.
TEST_F(HudTest, TheGuideLetsOneButtonThrough) {
  Show();
  DataPlayer.inGuide = true;
  Tap("cangku");
  EXPECT_FALSE(IsOpen("player_bag"));
  PostEvent(e_event_trigger_action_focus_building_list_button);
  const auto layer = RefCast<FocusLayer>(Window(FocusLayer::kWindowId));
  Tap("cangku");
  EXPECT_FALSE(IsOpen("player_bag"));
  Tap("jianzao");
  EXPECT_TRUE(IsOpen("building_list"));
  EXPECT_TRUE(layer->isScreenLocked);
  EXPECT_FALSE(layer->getFocusButtonNode());
  EXPECT_EQ(DataCountRecord.steps, std::vector<int>{1});
  Tap("fanhui");
  // The guide's hint at the campaign map counts as followed when the clouds have closed.
  PostEvent(e_event_trigger_action_focus_world_map_button);
  Tap("ditu");
  // The tap has been taken but the scene has not changed yet, so the focus is still there and the
  // step is not counted.
  EXPECT_TRUE(layer->getFocusButtonNode());
  Run(2);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_EQ(DataCountRecord.steps.size(), 2u);
}

TEST_F(HudTest, TheCityKnowsWhetherToShowItsGuards) {
  // Stored before Show(), because the HUD carries the preference over to DataPlayer when it
  // appears.
  PreferencesStore.setBoolForKey("game_show_garrison_hero", false);
  Show();
  EXPECT_FALSE(DataPlayer.showGarrisonHero);
}

}  // namespace
