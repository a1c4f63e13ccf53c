#include "game/activity/activity_messages.h"
#include "game/battle/data_battle.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/guide/scenes.h"
#include "game/heroes/recruit.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/player/data_player.h"
#include "game/slg/data_slg.h"
#include "game/slg/map_messages.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "tests/game/hud/hud_fixture.h"

using namespace EVENT_TYPE;

namespace {

// ---- Frames ----

TEST_F(HudTest, ADayBeginsOnceAfterMidnight) {
  Text("loc_server_time", "Server {0}");
  server.On<ActivityListRequest>([](const ActivityListRequest&) { return ActivityListReply{}; });
  Show();
  Settle();
  gPlayerData.zoneDay = 7;
  gPlayerData.recruitInfo = {MakeRef<RecruitPoolRecord>(RecruitPoolRecord{.id = 3, .todayRecruitTimes = 50})};
  gBattleData.warLordData = WarLordRecord{.count = 5};
  int heard = 0, heardWithList = 0;
  EventManager.Listen(e_event_type_span_day_time_stamp, [&](const Event&) { heard = gPlayerData.zoneDay; });
  EventManager.Listen(e_event_type_span_day_activity, [&](const Event&) { heardWithList = gPlayerData.zoneDay; });
  host::clocks.serverTime = (host::clocks.serverTime / (kDay * kMs) + 1) * kDay * kMs;
  Forget();
  hud->OnUpdate();
  EXPECT_EQ(hud->serverTimeLabel->getString(), "Server 2026-01-02 00:00:00");
  EXPECT_EQ(gPlayerData.zoneDay, 7);
  PassSeconds(1);
  Settle();
  EXPECT_EQ(gPlayerData.zoneDay, 8);
  EXPECT_EQ(heard, 7);
  EXPECT_EQ(gPlayerData.recruitInfo[0]->todayRecruitTimes, 0);
  EXPECT_EQ(gBattleData.warLordData->count, 0);
  EXPECT_EQ(heardWithList, 8);
  EXPECT_EQ(server.CountSent<ActivityListRequest>(), 1);
  host::clocks.serverTime += 3 * kDay * kMs;  // the game slept
  Step(3);
  Settle();
  EXPECT_EQ(gPlayerData.zoneDay, 9);
  EXPECT_EQ(server.CountSent<ActivityListRequest>(), 2);
}

TEST_F(HudTest, TheTutorialCanBeSkippedAfterAWhile) {
  Config("ct_battle_config", "id,value\n279,\"3,10|x,4|3,30|5,20\"");
  Show();
  EXPECT_EQ(hud->showSkipTimeMap, (std::map<int, double>{{3, 30}, {5, 20}}));
  DataPlayer.inGuide = true;
  const auto begin = [this](int step) {
    hud->isStartSkipGuide = true;
    hud->startSkipGuideTime = host::clocks.serverTime / 1000;
    const auto found = hud->showSkipTimeMap.find(step);
    hud->showSkipTime = found == hud->showSkipTimeMap.end() ? -1 : found->second;
  };
  begin(4);
  PassSeconds(1000);
  EXPECT_FALSE(IsOpen("skip_guide"));
  begin(3);
  PassSeconds(28);
  EXPECT_FALSE(IsOpen("skip_guide"));
  PassSeconds(2);
  EXPECT_TRUE(IsOpen("skip_guide"));
  WindowManager.CloseWindow(230);
  Step();
  EXPECT_TRUE(IsOpen("skip_guide"));
  hud->hasSkipGuide = true;
  WindowManager.CloseWindow(230);
  Step();
  EXPECT_FALSE(IsOpen("skip_guide"));
}

TEST_F(HudTest, AnEndedStageOfTheLegionWarIsAskedForOnce) {
  Config("ct_battle_config", "id,value\n242,1");
  Show();
  host::clocks.serverTime = 1'000'000;
  gCorpsBattleData.stageTiming = {.startTime = 1'000'000, .duration = 60};
  gCorpsData.corpsId = 5;
  Forget();
  hud->OnUpdate();
  host::clocks.serverTime = 1'061'999;
  hud->OnUpdate();
  EXPECT_EQ(server.CountSent<CorpsBattleStageRequest>(), 0);
  host::clocks.serverTime = 1'062'000;
  hud->OnUpdate();
  hud->OnUpdate();
  EXPECT_EQ(server.CountSent<CorpsBattleStageRequest>(), 1);
}

TEST_F(HudTest, TheBannerTurnsForwardAndBack) {
  Config("ct_battle_config", "id,value\n283,5");
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n1,1,1,0");
  Config("ct_remind_banner",
         "id,is_show,type,target_id,show_days,order\n1,1,2,1,\"1,7\",1\n2,1,2,1,\"1,7\",2\n3,1,2,1,\"1,7\",3");
  Show();
  hud->bannerData = GetBannerData();
  ASSERT_EQ(hud->bannerData.size(), 3u);
  if (!hud->activityBanner) {
    hud->activityBanner = GUIScrollSlider::create();
    hud->addChild(hud->activityBanner);
  }
  std::vector<int> pages;
  const auto turn = [&] {
    hud->bannerAutoTimeEnd = host::clocks.serverTime / 1000;
    host::clocks.serverTime += 5'000;
    hud->OnUpdate();
    const int before = hud->bannerSelectIndex;
    const bool way = hud->isTop;
    host::clocks.serverTime += 1'000;
    hud->OnUpdate();
    EXPECT_TRUE(hud->bannerSelectIndex != before || hud->isTop != way);
    pages.push_back(hud->bannerSelectIndex);
  };
  for (int i = 0; i < 7; ++i) turn();
  EXPECT_EQ(pages, (std::vector<int>{1, 2, 2, 1, 0, 0, 1}));
}

TEST_F(HudTest, MarchesCountDownBesideTheirTroops) {
  Show();
  const Ref<Node> bar = hud->root->At("bar"), label = hud->root->At("label");
  const double now = host::clocks.serverTime / 1000;
  hud->slgTroopMarch[label.get()] = {bar, label, now + 15, 20};
  hud->OnUpdate();
  EXPECT_EQ(label->getString(), "00:00:15");
  EXPECT_EQ(bar->getContentSize().width, 20);
  host::clocks.serverTime += 15'000;
  hud->OnUpdate();
  EXPECT_EQ(bar->getContentSize().width, 80);
  host::clocks.serverTime += 1'000;
  hud->OnUpdate();
  EXPECT_TRUE(hud->slgTroopMarch.empty());
  EXPECT_EQ(label->getString(), "00:00:00");
}

TEST_F(HudTest, GiftsCountDownToTheLastThatRuns) {
  Show();
  const Ref<Node> label = hud->root->At("label");
  const double now = host::clocks.serverTime / 1000;
  const auto gift = [&](double left) {
    return MakeRef<ConditionGiftRecord>(ConditionGiftRecord{.endTime = now + left});
  };
  label->setVisible(false);
  hud->countDownList = {{FUNC_UNLOCK_TYPE::conditionGift, label, {gift(90), gift(60), gift(-5)}}};
  hud->OnUpdate();
  EXPECT_TRUE(label->isVisible());
  EXPECT_EQ(label->getString(), "00:01:00");
}

// ---- Looks ----

TEST_F(HudTest, EachSceneHasItsOwn) {
  const struct {
    int scene;
    const char* skin;
    bool isCity;
    double miniMap;
  } cases[] = {
      {SCENE_TYPE::SCENE_MAIN_CITY, "city_hud", true, 0},
      {SCENE_TYPE::SCENE_SLG_UNION, "slg_hud", false, 0},
      {SCENE_TYPE::SCENE_SLG_KVK, "kvk_hud", false, 98.0 / 350},
      {SCENE_TYPE::SCENE_SLG_CAPITAL, "slg_hud", false, 98.0 / 410},
  };
  for (const auto& [scene, skin, isCity, miniMap] : cases) {
    Show(scene);
    EXPECT_EQ(hud->root->getSkin(), skin);
    EXPECT_EQ(hud->kvkMiniDis, miniMap);
    EXPECT_EQ(hud->build_button->isVisible(), isCity);
    EXPECT_EQ(hud->search_anim->isVisible(), !isCity);
    WindowManager.PressBack();
    hud->GoBack();
    EXPECT_TRUE(IsOpen("hud"));
  }
}

TEST_F(HudTest, ArabicCaptionsHaveTheirOwnFontOnNewClients) {
  Text("loc_bag", "Bag");
  Is_FlipX = true;
  ClientVersion.majorVersion = 2676;
  Show();
  EXPECT_EQ(hud->cangkuAnim->At("name_label")->getString(), "Bag");
  EXPECT_LT(hud->root->getScaleX(), 0);
  EXPECT_LT(hud->cangkuAnim->At("icon")->getScaleX(), 0);
  ClientVersion.majorVersion = 2677;
  Show();
  EXPECT_EQ(hud->cangkuAnim->At("name_label")->getString(), "");
  const Ref<Node> caption = hud->cangkuAnim->At("name_label_font");
  EXPECT_EQ(caption->getString(), "Bag");
  EXPECT_EQ(caption->getFontSize(), 9);
  EXPECT_LT(caption->getScaleX(), 0);  // reads normally in the mirrored HUD
  hud->FlipX();
  EXPECT_LT(hud->root->getScaleX(), 0);
  Is_FlipX = false;
}

TEST_F(HudTest, ItStaysWithItsSceneWhenItWasAwayForAWhile) {
  Show(SCENE_TYPE::SCENE_SLG_UNION);
  WindowManager.CloseWindow(200);
  Open("hud");
  EXPECT_TRUE(IsSceneView());  // the player has opened nothing
  WindowManager.ResetWindow();
  EXPECT_TRUE(IsOpen("hud"));
}

// ---- Buttons ----

TEST_F(HudTest, ButtonsOpenTheirWindows) {
  Show();
  const struct {
    const char* type;
    int window;
    bool hasBar;
  } cases[] = {
      {"cangku", 300, true},  {"kapai", 402, false},      {"zhihuiguan", 410, true},
      {"jianzao", 62, false}, {"jingjichang", 460, true}, {"gongren", 949, false},
  };
  Is_FlipX = true;
  for (const auto& [type, window, hasBar] : cases) {
    Tap(type);
    EXPECT_TRUE(IsOpen(window)) << type;
    EXPECT_EQ(Window("resources_bar")->root->getScaleX() > 0, hasBar) << type;
    WindowManager.CloseWindow(window);
  }
  Is_FlipX = false;
  Tap("gongren");
  Tap("gongren");
  EXPECT_FALSE(IsOpen("build_queue_task"));
  hud->enableBuildButton = hud->enableHeroRecruitButton = hud->enableWorldButton = false;
  for (const auto& [type, window] : {std::pair("jianzao", 62), {"kapai", 402}, {"ditu", 970}}) {
    Tap(type);
    EXPECT_FALSE(IsOpen(window)) << type;
  }
  Tap("btn");
  EXPECT_FALSE(PreferencesStore.getBoolForKey("Is_Open_Horse_Msg", true));
  Tap("btn");
  EXPECT_TRUE(PreferencesStore.getBoolForKey("Is_Open_Horse_Msg", false));
}

TEST_F(HudTest, TheGuideLetsOneButtonThrough) {
  Show();
  DataPlayer.inGuide = true;
  Tap("cangku");
  EXPECT_FALSE(IsOpen("player_bag"));
  FocusOn(hud->build_button);
  const Ref<FocusLayer> layer = hud->focusLayer;
  Tap("cangku");
  EXPECT_FALSE(IsOpen("player_bag"));
  Tap("jianzao");
  EXPECT_TRUE(IsOpen("building_list"));
  EXPECT_TRUE(layer->isScreenLocked);
  EXPECT_FALSE(layer->getFocusButtonNode() || hud->focusLayer);
  EXPECT_EQ(DataCountRecord.steps, std::vector<int>{1});
  Tap("fanhui");
  // The guide's hint at the campaign map counts as followed when the clouds have closed.
  FocusOn(hud->map_anim->At("ditu_button"));
  Tap("ditu");
  EXPECT_TRUE(hud->focusLayer);
  Run(2);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_EQ(DataCountRecord.steps.size(), 2u);
}

TEST_F(HudTest, OnAMapTheWayHomeLeadsOverTheOwnCity) {
  Config("ct_battle_config", "id,value\n275,15000");
  Show(SCENE_TYPE::SCENE_SLG_UNION);
  gSLGData.mapId = 1;
  gSLGData.mapDesc[1].coord = {12, 34};
  gSLGData.selfCityIsInScreen = false;
  std::optional<JumpTileParam> jump;
  EventManager.Listen(e_event_type_slg_move_camera_to_tile, [&](const Event&) { jump = gSLGData.jumpTileParam; });
  Tap("slg");
  ASSERT_TRUE(jump);
  EXPECT_EQ(jump->tileX, 12);
  EXPECT_EQ(jump->tileY, 34);
  EXPECT_EQ(jump->moveTime, 0.8);
  EXPECT_EQ(jump->scale, 1.5);
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_SLG_UNION);
  gSLGData.selfCityIsInScreen = true;
  Tap("slg");
  Settle();
  EXPECT_EQ(CountPosted(e_event_type_slg_quit), 1);
}

TEST_F(HudTest, AClosedMapTellsWhy) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n30,1,1,20");
  Show();
  Tap("slg");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_function_unlock_player_level"});
  EXPECT_EQ(server.CountSent<SLGEnterRequest>(), 0);
}

}  // namespace
