/*
 * Plays the host's part at start-up: boots, logs in, calls the script handler's callbacks and
 * dispatches pushes, then reads what this leaves in the global data, the console, the preferences,
 * the open windows and the fake server's list of sent requests. Versions, platform and stored
 * preferences are global objects, so a test sets them before the boot or callback that reads them.
 * Later tests turn to the window factory, to when a closed window is freed, and to how script
 * references are held.
 */
#include "game/startup/gameinit.h"

#include "game/battle/data_battle.h"
#include "game/common/cache.h"
#include "game/common/enums.h"
#include "game/common/logger.h"
#include "game/common/register_window.h"
#include "game/corps/data_corps.h"
#include "game/elite_army/data_elite_army.h"
#include "game/guide/guide.h"
#include "game/guide/guide_messages.h"
#include "game/heroes/data_hero.h"
#include "game/player/data_player.h"
#include "game/startup/bootstrap.h"
#include "game/startup/modules.h"
#include "game/startup/notice.h"
#include "game/startup/window_factory.h"
#include "host/console.h"
#include "host/net/network.h"
#include "host/script_handler.h"
#include "host/ui/text.h"
#include "tests/fixture.h"

namespace {

class GameInitTest : public GameTest {};

TEST_F(GameInitTest, TheHeartbeatsTipIsShownOnceAndOnlyWhenWanted) {
  // Writes the three stored values that the poll looks at, then lets a second pass so that the
  // poll comes round to them.
  const auto leave = [&](int serial, const char* text, bool show) {
    PreferencesStore.setIntegerForKey("heartbeat_ping_flush_tip_serial", serial);
    PreferencesStore.setStringForKey("heartbeat_ping_flush_tip_message", text);
    PreferencesStore.setBoolForKey("heartbeat_ping_show_flush_tip", show);
    Run(1);
  };
  leave(5, "one", true);
  EXPECT_EQ(Messages(), std::vector<std::string>{"one"});
  // Serial 6 is used up while the tip is switched off, so switching it on under the same serial
  // shows nothing. Serial 7 is new but has no text. The count therefore stays at 1.
  leave(6, "two", false);
  leave(6, "two", true);  // it counts as seen
  leave(7, "", true);
  EXPECT_EQ(Messages().size(), 1u);

  GameScriptHandler.callbackOnGameInit();  // a second poll begins, and what is there is old
  leave(8, "three", true);
  EXPECT_EQ(Messages().size(), 2u);
}

TEST_F(GameInitTest, EachLoginForgetsWhatTheFeaturesHeld) {
  gCorpsData.corpsId = 7;
  gEliteArmyData.eliteGarrison = {501, 502};
  gHeroData.heroes = {MakeRef<HeroRecord>()};
  // The login moves the server's clock on by an hour. A push time taken before that would be 3600
  // seconds off and miss the tolerance of 60, so it has to be set after the new time is known.
  server.onLogin = [] { host::clocks.serverTime += 3'600'000; };  // learnt with the login
  Login();
  EXPECT_NEAR(gPlayerData.corpsPushTime, ServerSeconds(), 60);
  EXPECT_FALSE(IsHasCorps());
  EXPECT_EQ(GameScriptHandler.callbackGetEliteArmyGrrrisonData()[0].attackEliteArmyData.eliteArmyId, 0);
  EXPECT_TRUE(gHeroData.heroes.empty());
}

TEST_F(GameInitTest, OnlyTheEarlyTutorialIsTracked) {
  // State 36 is the last one reported: 37 sends nothing, 36 sends one request, and that request
  // leaves no busy overlay behind.
  GameScriptHandler.callbackPushTutorialState(37, 1, 2, 3);
  EXPECT_EQ(server.CountSent<TutorialStateRequest>(), 0);
  GameScriptHandler.callbackPushTutorialState(36, 1, 2, 3);
  Settle();
  EXPECT_EQ(server.CountSent<TutorialStateRequest>(), 1);
  EXPECT_FALSE(host::IsBusy());
}

TEST_F(GameInitTest, TheBuildingListOfTheGuideIsRemembered) {
  // The first text is the page, 2. The second, "x", is no number and leaves the building id at
  // zero. Action 65 with "3" must not touch the remembered page.
  EXPECT_FALSE(GameScriptHandler.callbackOnTriggerAction(64, 0, {"2", "x"}));
  EXPECT_EQ(gTriggerNextPageIdx, 2);
  EXPECT_FALSE(gTriggerBuildingId);
  EXPECT_FALSE(GameScriptHandler.callbackOnTriggerAction(65, 0, {"3"}));
  EXPECT_EQ(gTriggerNextPageIdx, 2);
}

TEST_F(GameInitTest, AnErrorIsWrittenAndEndsItsStep) {
  host::consoleLines.clear();
  logger.debug("unseen %d", 1);
  // An error both writes its line and throws, so the code after it in the same step doesn't run.
  // The debug line before it leaves nothing on the console.
  EXPECT_THROW(logger.error("no %s", "hero"), LoggedError);
  EXPECT_EQ(host::consoleLines, std::deque<std::string>{"[E] no hero"});
}

TEST_F(GameInitTest, APushThatNoFeatureTakesIsToldOnce) {
  host::consoleLines.clear();
  DispatchPush(12250, 1, "", 0);  // new mail
  // The warning is kept to one line per push number, whatever the state: three pushes of 18999
  // give one line. 12250 has a taker and gives none.
  for (const int state : {1, 0, 0}) DispatchPush(18999, 1, "", state);
  EXPECT_EQ(host::consoleLines, std::deque<std::string>{"no feature takes the push 18999"});
}

TEST_F(GameInitTest, AReloadBringsTheDownloadedTexts) {
  Config("ct_local_en", "key,value\nloc_a,old");
  DataLocal.initLocalMap();
  // The old text has been read into the map before the table changes, so "new" can only come from
  // the reload in the callback.
  TD.Reset(false);
  Config("ct_local_en", "key,value\nloc_a,new");
  PlatformHelper.platform = "android";
  ClientVersion.majorVersion = 12;
  // An empty minor version is reported as 0, which makes "12.0" of major version 12.
  ClientVersion.minorVersion = {};
  GameScriptHandler.callbackOnGameReloadTable();
  EXPECT_EQ(GameScriptHandler.translate("loc_a", {}), "new");
  EXPECT_EQ(CrashReporter.userValues["client_version"], "12.0");
}

TEST_F(GameInitTest, TheChosenLanguageOutlivesARestart) {
  Config("ct_local_en", "key,value\nloc_a,bread");
  Config("ct_local_de", "key,value\nloc_a,Brot");
  Config("ct_local_title", "id,type,is_word\n1,de,1");
  host::Reset();
  // The language has to be stored between the reset and the boot. Right after the boot the texts
  // are still English; they are German once at_startup and the init callback have run.
  PreferencesStore.setStringForKey("userLanguageKey", "de");
  host::Boot(kGameLayer);
  EXPECT_EQ(GameScriptHandler.translate("loc_a", {}), "bread");  // the notices before a login have texts, too
  kGameLayer.at_startup();
  GameScriptHandler.callbackOnGameInit();  // no tables are reloaded when nothing was downloaded
  EXPECT_EQ(GameScriptHandler.translate("loc_a", {}), "Brot");
  // This follows from is_word, which is 1 in the title row for de.
  EXPECT_TRUE(host::textSettings.wrapAtSpaces);
}

TEST_F(GameInitTest, OnlyOverseasBuildsKnowTheirCommunitiesByArea) {
  Config("ct_activity_community", "id,area\n1,5\n2,6\n3,5");
  ClientVersion.isOverSeas = true;
  // The index by area depends on isOverSeas, so the flag is set before the indices are built. Rows
  // 1 and 3 have area 5, hence two results.
  BuildConfigIndices();
  EXPECT_EQ(TD.getTable("ct_activity_community").rowsInt("area", 5).size(), 2u);
}

TEST_F(GameInitTest, AFailedPurchaseTakesTheOverlayDown) {
  GlobleFunc.AddWindowLoding();
  GameScriptHandler.callbackOnMakePurchaseResult(true, "");
  EXPECT_TRUE(host::IsBusy());  // until the server has booked it
  GameScriptHandler.callbackOnMakePurchaseResult(false, "cancelled");
  EXPECT_FALSE(host::IsBusy());
}

TEST_F(GameInitTest, APhonesCrashReporterStartsWithTheBoot) {
  EXPECT_FALSE(CrashReporter.startedWith);
  host::Reset();
  PlatformHelper.platform = "ios";
  host::Boot(kGameLayer);
  EXPECT_TRUE(CrashReporter.startedWith);
  EXPECT_TRUE(IsOpen(2));
  PlatformHelper.onPause();  // nobody hears of it yet
}

TEST_F(GameInitTest, ASecondStartShowsTheFirstSceneAndKeepsTheGame) {
  Login();
  gPlayerData.guideValue = 12;
  NoticeList = {{.tab = "news"}};
  PlatformHelper.platform = "ios";
  // Runs the start a second time within a running game. It has to show window 2 again without
  // clearing player data or notices, and it doesn't start the crash reporter even though the
  // platform is now a phone.
  bootstrap::main();
  bootstrap::at_startup();
  EXPECT_TRUE(IsOpen(2));
  EXPECT_EQ(gPlayerData.guideValue, 12);
  EXPECT_EQ(NoticeList.size(), 1u);
  EXPECT_FALSE(CrashReporter.startedWith);
}

constexpr int kUnnamed = 10'001;  // isn't in game/startup/window_names.cpp
// Registers its window during static initialisation, so the factory knows the id by the time a
// test asks for it.
const RegisterWindow<WindowBase> kRegistered(kUnnamed);

TEST_F(GameInitTest, TheFactoryKnowsEveryWindow) {
  const struct {
    int id;
    bool known;
  } cases[] = {{201, true},  {220, false}, {113, false}, {455, false},
               {988, false}, {9007, true}, {1300, true}, {kUnnamed, true}};
  for (const auto& [id, known] : cases) {
    EXPECT_EQ(static_cast<bool>(CreateWindowById(id)), known) << id;
    // The id is recorded even when no window comes of it, as for 220 or 113.
    EXPECT_EQ(CrashReporter.userValues["last_visit_ui_id"], std::to_string(id));
    EXPECT_EQ(PreferencesStore.getStringForKey("heartbeat_ping_last_visit_ui_id"), std::to_string(id));
  }
  // Two calls give two objects: the factory keeps no window for reuse.
  EXPECT_NE(CreateWindowById(201), CreateWindowById(201));

  gBattleData.battleMode = BattleMode::PVE;
  gBattleData.battleType = BattlePveType::battleDefend;
  // Id 910 stands for different windows depending on the battle. In a PVE defence it yields type
  // 455, an id that by itself creates nothing in the table above; in PVP it stays 910.
  EXPECT_EQ(CreateWindowById(910)->OnGetWindowType(), 455);
  gBattleData.battleMode = BattleMode::PVP;
  EXPECT_EQ(CreateWindowById(910)->OnGetWindowType(), 910);

  EXPECT_FALSE(CreateWindowById(WINDOW_TYPE::LAYER_DEBUG_UI));  // the host has its own in a development build
  ClientVersion.publishVersion = 2;
  EXPECT_TRUE(CreateWindowById(WINDOW_TYPE::LAYER_DEBUG_UI));
}

TEST_F(GameInitTest, AClosedWindowIsLetGo) {
  GameScriptHandler.callbackOnOpenWarning("");
  // A weak pointer doesn't keep the window alive, so expired() tells whether anybody else still
  // holds it.
  const std::weak_ptr<const void> login = Window(2).shared();
  EnterScene();
  const std::weak_ptr<const void> closed = Open("corps_join_or_create").shared();
  EXPECT_FALSE(closed.expired());
  Close("corps_join_or_create");
  EXPECT_FALSE(closed.expired());  // the button that closes it may still have something to do
  Step();
  EXPECT_TRUE(closed.expired());
  EXPECT_TRUE(login.expired());
}

TEST_F(GameInitTest, HoldingIsNotCounted) {
  auto object = std::make_shared<int>(1);
  const std::weak_ptr<int> seen = object;
  // Two addref calls are undone by one delref, so pairs need not balance. The test gives up its
  // own pointer first, which leaves addref's hold as the only one; the temporary from lock() is
  // gone by the end of its statement.
  addref(object);
  addref(object);
  object.reset();
  EXPECT_FALSE(seen.expired());
  delref(seen.lock());
  EXPECT_TRUE(seen.expired());
}

}  // namespace
