// What a new role meets before its first city: the opening, the choice of a nation, the list of servers.
#include <algorithm>
#include <functional>

#include "game/common/enums.h"
#include "game/player/data_player.h"
#include "game/startup/windows/window_70_select_nation.h"
#include "host/data/center.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/ui/scroll_slider.h"
#include "tests/fixture.h"

namespace {

class FirstRunTest : public GameTest {
 protected:
  FirstRunTest() {
    EnterScene(SCENE_TYPE::SCENE_SELECT_NATION);
    DataPlayer.id = 7;
  }
  int CountNationMusic() const {
    return static_cast<int>(std::ranges::count(SoundManager.played, ENUM_SOUND_INDEX::select_nation_music));
  }
};

// cg_animation only decides what comes next: it is closed again by the time Open returns, and its
// successor appears a moment later. A phone whose player hasn't seen the video gets
// start_animation, otherwise select_nation follows.
TEST_F(FirstRunTest, TheVideoIsShownOnceAndOnPhonesOnly) {
  struct {
    const char* platform;
    bool seen;
    const char* window;
  } const cases[] = {
      {"android", false, "start_animation"},
      {"ios", false, "start_animation"},
      {"win", false, "select_nation"},
      {"ios", true, "select_nation"}};
  for (const auto& [platform, seen, window] : cases) {
    SCOPED_TRACE(std::string(platform) + (seen ? " again" : ""));
    PlatformHelper.platform = platform;
    PreferencesStore.setBoolForKey("Is_Look_Start_Animation7", seen);
    SoundManager.PlayEffect(1);
    Open("cg_animation");
    EXPECT_FALSE(IsOpen("cg_animation"));
    EXPECT_FALSE(IsOpen(window));
    Run(0.05);
    EXPECT_TRUE(IsOpen(window));
    EXPECT_NE(IsOpen("start_animation"), IsOpen("select_nation"));
    WindowManager.GetCurrentWindowManager().ResetWindow();
  }
  EXPECT_TRUE(PreferencesStore.getBoolForKey("Is_Look_Start_Animation7"));
}

TEST_F(FirstRunTest, TheVideoEndsOnce) {
  // Each play starts without windows and with an empty list of sounds, so the music count is that
  // of this run alone. The player is found by its type among the root's children, null if there is
  // none.
  const auto play = [&](const std::string& platform) {
    WindowManager.GetCurrentWindowManager().ResetWindow();
    SoundManager.played.clear();
    PlatformHelper.platform = platform;
    const auto window = Open("start_animation");
    for (const auto& child : window->root->getChildren()) {
      if (const auto player = RefCast<VideoPlayer>(child)) return player;
    }
    return Ref<VideoPlayer>();
  };

  auto player = play("android");
  EXPECT_GE(player->getContentSize().width, host::screen.size.width);
  EXPECT_GE(player->getContentSize().height, host::screen.size.height);
  EXPECT_FALSE(WindowManager.GetCurrentWindowManager().PressBack());
  TapOutside();
  Run(1);
  EXPECT_TRUE(IsOpen("start_animation"));
  Run(player->length);
  EXPECT_FALSE(IsOpen("start_animation"));
  EXPECT_TRUE(IsOpen("select_nation"));
  EXPECT_EQ(CountNationMusic(), 1);

  player = play("android");
  // Skipping moves on at once. The video's length then passes and its end is sent by hand as well,
  // but the nation music must not start a second time.
  Tap("tiaoguo");
  EXPECT_TRUE(IsOpen("select_nation"));
  Run(player->length + 1);
  player->callbackVideo(VideoPlayer::COMPLETED);  // its end comes too late
  EXPECT_EQ(CountNationMusic(), 1);

  // The app went to the background, the only place where the video can't go on.
  player = play("ios");
  player->pause();
  Step(2);
  EXPECT_TRUE(IsOpen("start_animation"));
  // A paused video is treated as over on Android, while on iOS the window waits for it to go on.
  player = play("android");
  player->pause();
  Step(2);
  EXPECT_TRUE(IsOpen("select_nation"));
}

TEST_F(FirstRunTest, TheChosenNationLeadsIntoTheCity) {
  // Only nation 2 gets a gift here. Of the buff's values 10, 5 and 3 the first two fill {0} and
  // {1}, which gives "10 and 5"; the third has no place in the text.
  Config("ct_country_gift", "id,country_id,gift_name,gift_des,buff_id\n1,2,gift,gift_des,9");
  Config("ct_new_buff", "id,value\n9,10|5|3");
  Text("gift_des", "{0} and {1}");
  // The answer names nation 5 although 2 is asked for, which shows that the stored nation is the
  // server's and not the tapped one.
  server.Reply<SelectNationRequest>({.nationType = 5, .changeCount = 1});
  server.player.id = 7;
  server.player.guideValue = 1;
  server.buildings = {TRBBuilding{.id = 1}};  // built with the choice
  DataPlayer.nation = 2;                      // the host's guess: may be chosen all the same

  const auto window = Open("select_nation");
  EXPECT_EQ(window->root->getSkin(), "usa");
  EXPECT_EQ(LabelOf(window, "icon2_label"), "loc_unavailable");
  // The first choice can't be left: the back button is hidden, and the back key isn't taken.
  EXPECT_FALSE(window->root->At("BackAnim")->isVisible());
  EXPECT_FALSE(WindowManager.GetCurrentWindowManager().PressBack());
  Run(1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_enter_change_nation_ui), 1);

  Tap("nation", "5");  // can't be chosen yet
  EXPECT_EQ(LabelOf(window, "loc_country_name"), "loc_unavailable");
  EXPECT_FALSE(window->root->At("icon1_desc_label")->isVisible());  // the hero of the page before
  Tap("normalBtn");
  EXPECT_FALSE(IsOpen("nation_box"));

  // Entries count from 0 and nations from 1, so entry 1 sends nationType 2.
  Tap("nation", "1");
  EXPECT_EQ(window->root->getCurrentAnimation(), "cut");
  EXPECT_EQ(LabelOf(window, "icon2_desc_label"), "10 and 5");
  EXPECT_TRUE(window->root->At("icon1_desc_label")->isVisible());
  Tap("normalBtn");
  EXPECT_EQ(LabelOf(Window("nation_box"), "confirmTxt"), "loc_country_confirm_deu");
  Tap("yes");
  EXPECT_FALSE(IsOpen("nation_box"));
  EXPECT_TRUE(host::IsBusy());
  // The guide moves on with the confirmation, before the reply has come; the nation itself waits
  // for Settle.
  EXPECT_EQ(DataPlayer.guideValue, 2);
  Settle();
  ASSERT_EQ(server.Sent<SelectNationRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SelectNationRequest>()[0].nationType, 2);
  EXPECT_EQ(DataPlayer.GetNationType(), 5);  // what the server has stored
  EXPECT_EQ(DataPlayer.GetChangeNationNum(), 1);
  EXPECT_EQ(DataCountRecord.steps, (std::vector{3, 4}));
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_EQ(GameScriptDataCenter.buildings.size(), 1u);
  EXPECT_EQ(QWEnergyManager.highUsagePairs[HighEnergyPairType::HEPairType_UISelectNation], 0);
}

TEST_F(FirstRunTest, TheFirstChoiceReloadsNothingWhereTheOldSceneGoesAtOnce) {
  server.Reply<SelectNationRequest>({.nationType = 1, .changeCount = 1});
  // The listener drops the windows in the middle of the choice, so the rest of the handling can't
  // rely on them. A first choice must then not start the game again, which e_event_login_load_done
  // would show.
  EventManager.Listen(EVENT_TYPE::e_event_nation_window_close, [](const Event&) {
    WindowManager.GetCurrentWindowManager().ResetWindow();
  });
  Open("select_nation");
  Tap("normalBtn");
  Tap("yes");
  Settle();
  EXPECT_FALSE(IsOpen("select_nation"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_login_load_done), 0);
}

// host::Login(true) brings in a new role; host::Relogin doesn't say that the role is new, so the
// game has to remember its id. The memory has to outlast a login broken off by another, must not
// touch role 99, and ends once a nation is chosen.
TEST_F(FirstRunTest, ARoleIsAskedAtEachLoginUntilItHasANation) {
  server.player.id = 98;
  server.Reply<SelectNationRequest>({.nationType = 1, .changeCount = 1});
  host::Login(true);
  for (int login = 0; login < 2; ++login) {
    Settle();
    Run(0.1);
    EXPECT_TRUE(IsOpen("select_nation"));
    if (login != 0) continue;
    host::Relogin();
    Step();
    host::Relogin();  // during the load
  }
  const auto role = std::exchange(server.player.id, 99);  // somebody else logs in
  host::Relogin();
  Settle();
  Run(0.1);
  EXPECT_FALSE(IsOpen("select_nation"));
  server.player.id = role;
  host::Login(true);
  Settle();
  Run(0.1);
  Tap("normalBtn");
  Tap("yes");
  Settle();
  host::Relogin();
  Settle();
  Run(0.1);
  EXPECT_FALSE(IsOpen("select_nation"));
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

// Each trouble leaves the client unsure whether its choice was stored, so the next login has to
// tell by changeNationNum. At 0 the server knows of none and the window opens again; at 1 the
// choice counted and the city follows. Asking again then would mean a paid change, since only the
// first is free.
TEST_F(FirstRunTest, AChoiceWhoseAnswerGotLostIsntPaidForByTheNextOne) {
  server.player.id = 98;
  const std::function<void()> troubles[] = {
      [] { server.Lose<SelectNationRequest>(); }, [] { server.Garble<SelectNationRequest>(); },
      [] { server.Reply<SelectNationRequest>({}); }};
  for (const auto& spoilAnswer : troubles) {
    SCOPED_TRACE(&spoilAnswer - troubles);
    spoilAnswer();
    server.player.changeNationNum = 0;
    host::Login(true);
    for (const int known : {0, 1}) {  // how many choices the server has heard of
      Settle();
      Run(0.1);
      ASSERT_TRUE(IsOpen("select_nation"));
      // Set before the tap, because the login that follows the failed request reads it.
      server.player.changeNationNum = known;
      Tap("normalBtn");
      Tap("yes");
      Run(host::kRequestTimeout + 1);
    }
    EXPECT_FALSE(IsOpen("select_nation"));
    EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  }
}

// Role 98 is still loading when 99 takes its place, so the mark of a new role has to belong to the
// id and not to the session.
TEST_F(FirstRunTest, ANewRoleThatNeverGotInLeavesItsChoiceToNobody) {
  server.player.id = 98;
  host::Login(true);
  Step(2);
  ASSERT_TRUE(host::IsLoading());
  server.player.id = 99;
  host::Relogin();
  Settle();
  Run(0.1);
  EXPECT_FALSE(IsOpen("select_nation"));
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
}

TEST_F(FirstRunTest, AChangeOfNationCostsMoreEachTime) {
  // With no change made the choice is free, after one it costs 200, and each further one adds 50
  // up to the fourth: 3 gives 200 + 2 * 50 = 300, 4 gives 350, and 9 stays at 350.
  Config("ct_battle_config", "id,value\n106,200\n107,50\n108,4");
  EnterScene();
  DataPlayer.nation = 1;
  DataPlayer.diamond = 300;
  Open("select_nation");
  // The window opens on the player's own nation, which is refused with the first message; nation 2
  // is then refused because a building is being upgraded.
  Tap("normalBtn");
  GameScriptDataCenter.buildings = {TRBBuilding{.id = 1, .state = BUILDING_STATE::kBuildingState_Levelup}};
  Tap("nation", "1");
  Tap("normalBtn");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_countrychange_info3", "loc_change_nation_limited"}));
  EXPECT_FALSE(IsOpen("nation_box"));
  GameScriptDataCenter.buildings.clear();

  struct {
    int count;
    double cost;
  } const cases[] = {{0, 0}, {1, 200}, {3, 300}, {4, 350}, {9, 350}};
  Text("loc_countrychange_info4", "{0}");
  for (const auto& [count, cost] : cases) {
    SCOPED_TRACE(count);
    DataPlayer.changeNationNum = count;
    Tap("normalBtn");
    EXPECT_EQ(GetChangeNationCost(count), cost);
    EXPECT_EQ(LabelOf(Window("nation_box"), "confirmTxt"),
              count == 0 ? "loc_country_confirm_deu" : std::to_string(static_cast<int>(cost)));
    Tap("no");
  }
  // Too dear: the host offers diamonds, and the choice stays open.
  Tap("normalBtn");
  Tap("yes");
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  EXPECT_TRUE(server.Sent<SelectNationRequest>().empty());
  EXPECT_TRUE(IsOpen("select_nation"));

  // The game starts again with the new nation, even when the player has left the window by then.
  server.Reply<SelectNationRequest>({.nationType = 2, .changeCount = 4});
  enum { kStays, kLeavesBeforeTheReply, kLeavesAfterIt };
  for (const int way : {kStays, kLeavesBeforeTheReply, kLeavesAfterIt}) {
    SCOPED_TRACE(way);
    Open("select_nation");
    Tap("nation", "1");
    // Each round begins again with nation 1, since the round before has made it 2, which couldn't
    // be chosen anew. After 3 changes the price is 300, just what the player has.
    DataPlayer = {.diamond = 300, .nation = 1, .changeNationNum = 3};
    Forget();
    Tap("normalBtn");
    Tap("yes");
    // Lets the reply in without time passing, so the window is left between the reply and the
    // delayed restart.
    if (way == kLeavesAfterIt) host::Step(0);
    if (way != kStays) WindowManager.PressBack();
    Run(0.5);
    Settle();
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_login_load_done), 1);
  }
}

TEST_F(FirstRunTest, ServersComeInPagesOfTwenty) {
  // 45 servers make three pages, the last with 5. Ids run from 102 to 190; odd entries get state
  // 1, shown green, even ones state 0, shown red.
  for (int i = 1; i <= 45; ++i) gPlayerData.zoneList.push_back({.id = 100 + 2 * i, .state = i % 2});
  gPlayerData.zoneList.front().mergedId = {1};
  gPlayerData.zoneList.front().fresh = true;
  Text("loc_server_label", "{0}-{1}");
  Text("loc_commander_battle_server2", "S{0}");
  const auto window = Open("server_list");
  const auto list = [&](const char* place) {
    return RefCast<GUIScrollSlider>(window->root->At(place)->getChildren().at(0));
  };
  ASSERT_EQ(list("slider_tag")->GetRowCount(), 3);
  EXPECT_EQ(list("slider_res")->GetRowCount(), 10);
  const auto first = list("slider_res")->ShowRow(0);
  EXPECT_EQ(first->At("res_anim1/war_zone_label")->getString(), "S1");
  EXPECT_EQ(first->At("res_anim1/state")->getSkin(), "green");
  EXPECT_EQ(first->At("res_anim2/state")->getSkin(), "red");
  EXPECT_TRUE(first->At("res_anim1/btn_merge")->isVisible());
  EXPECT_TRUE(first->At("res_anim1/new")->isVisible());
  EXPECT_EQ(first->At("res_anim1/new_label")->getString(), "loc_server_new");
  EXPECT_FALSE(first->At("res_anim2/btn_merge")->isVisible());
  EXPECT_FALSE(first->At("res_anim2/new")->isVisible());

  const auto tab = list("slider_tag")->ShowRow(2);
  EXPECT_EQ(tab->At("tag_anim/war_zone_label")->getString(), "41-60");
  Tap(tab->At("tag_btn"));
  EXPECT_EQ(tab->At("tag_anim")->getSkin(), "select");
  // Two servers share a row: 5 need three rows, and the right half of the last one is hidden.
  ASSERT_EQ(list("slider_res")->GetRowCount(), 3);
  const auto last = list("slider_res")->ShowRow(2);
  EXPECT_EQ(last->At("res_anim1/war_zone_label")->getString(), "S45");
  EXPECT_FALSE(last->At("res_anim2")->isVisible());

  gPlayerData.roleList.resize(5);
  Tap(last->At("res_btn1"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_role_max_tips"});
  EXPECT_TRUE(IsOpen("server_list"));

  // 190 is the id of entry 45, 100 + 2 * 45, the one behind the tapped button. Once the first
  // server is erased only 44 are left, so a row that kept a position would miss; it has to keep
  // the server.
  gPlayerData.roleList = {{.roleId = 1, .serverId = 190}};
  gPlayerData.zoneList.erase(gPlayerData.zoneList.begin());  // fetched anew, while the rows still show the old list
  Tap(last->At("res_btn1"));
  EXPECT_EQ(Messages().back(), "loc_already_created_tips");

  // The game starts again although the window has long been closed.
  gPlayerData.roleList.clear();
  Tap(last->At("res_btn1"));
  EXPECT_FALSE(IsOpen("server_list"));
  Run(0.5);
  Settle();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_login_load_done), 1);
  EXPECT_EQ(DataLibrary.reloadedNow, true);

  // The new role isn't in the list that is held.
  server.On<RoleListRequest>([](const RoleListRequest&) { return RoleListReply{.zone = {{.id = 7}}}; });
  // The reply comes when the window has already closed. Later openings each ask again rather than
  // use the held list, so the count grows with each.
  Open("server_list")->GoBack();  // before the answer
  Settle();
  for (int openings = 2; openings <= 3; ++openings) {
    const auto list = Open("server_list");
    Settle();
    EXPECT_EQ(server.CountSent<RoleListRequest>(), openings);
    list->GoBack();
  }
}

}  // namespace
