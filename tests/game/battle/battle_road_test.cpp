// From a start request through loading and battle to the result and the way back, with everything that can go wrong.
#include <filesystem>

#include "game/battle/battle_loading.h"
#include "game/battle/battle_messages.h"
#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "game/player/player_records.h"
#include "game/slg/map_messages.h"
#include "host/bytes.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/files.h"
#include "host/net/network.h"
#include "host/resources.h"
#include "tests/fixture.h"

namespace {

// The download and the checksum in the start reply both come from this text, so they match unless
// a case changes one of them.
constexpr char kBattleData[] = "battle data";

// Lets a test begin in the city with the battle file ready on the web and no replay on disk.
// Finish replies are left to the tests, because what the server says to a result is often what
// they vary.
class BattleRoadTest : public GameTest {
 protected:
  BattleRoadTest() {
    // A replay kept from an earlier test could spare the download, and the list of downloaded
    // files that a test compares would then differ.
    std::filesystem::remove_all(ResourceManager.getDownloadPath("replays/"));
    ResourceManager.web[DataLibrary.getCDNServer() + "/bin/7.bd"] = kBattleData;
    Config("ct_battle_config", "id,value\n267,30\n276,1");
    EnterScene();
    // Drops what entering the scene has recorded, so that the counts of events, requests and
    // messages begin with the test's own actions.
    Forget();
  }

  // Serves every kind of start request in these tests. The path is relative: the client puts the
  // CDN server's address before it, which gives the key under which the constructor stores the
  // file.
  static BattleStartReply MakeStart(const std::string& text = R"({"battle_ticks": 600})") {
    BattleStartReply reply;
    reply.battleJson = {
        .text = text, .recordId = 5, .battleBinPath = "bin/7.bd", .battleBinMd5 = host::Md5(kBattleData)};
    return reply;
  }
  // A match that is loaded to its end.
  Ref<GameBattle> EnterMatch() {
    // The reply stays in place for later starts. Settle runs the loading to its end, and the cast
    // gives null if no battle came of it, which is why callers assert the result before they use
    // it.
    server.Reply<PvpStartRequest>(MakeStart());
    RequestPvpStartBattle({});
    Settle();
    return RefCast<GameBattle>(host::GetBattle());
  }
  // A switch that is still under way counts as not being there, whichever scene is current at that
  // moment.
  bool IsInCity() const {
    return !SceneManager.IsSwitching() && SceneManager.GetCurScene()->GetSceneType() == SCENE_TYPE::SCENE_MAIN_CITY;
  }
};

TEST_F(BattleRoadTest, AMatchIsLoadedWonAndLeft) {
  BattleStartReply start = MakeStart();
  // The enemy's nation ends up in the level's name: 3 gives zhucheng_pvp_3. That level is marked
  // as outdated below, so it has to be downloaded before the battle file.
  start.enemyPlayer = MakeRef(PlayerSimpleRecord{.nation = 3});
  server.Reply<PvpStartRequest>(start);
  const auto award = MakeRef(Award{.resources = {{TRBResourceType::GOLD, 70}}});
  server.Reply<PvpFinishRequest>({award});
  ResourceManager.outdated = {"zhucheng_pvp_3.ld"};
  // Set beforehand so that the check further down proves that the start clears it.
  gBattleData.isNewBattle = true;
  int started = 0;
  RequestPvpStartBattle({.fightBackId = 9}, [&] { ++started; });
  // The callback waits for the server's answer: it has not run right after the request and has run
  // once after Settle.
  EXPECT_EQ(started, 0);
  Settle();

  const auto sent = server.Sent<PvpStartRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].fightBackId, 9);
  // This is the checksum of the client's own battle.bd, not of the file that the reply names for
  // download.
  EXPECT_EQ(sent[0].battleBinMd5, host::Md5(host::ReadFile(host::FindGameFile("battle.bd"))));
  EXPECT_EQ(sent[0].battleClientVer, GameScriptHandler.getBattleVersion());
  EXPECT_EQ(started, 1);
  EXPECT_EQ(ResourceManager.downloaded,
            (std::vector<std::string>{"zhucheng_pvp_3.ld", DataLibrary.getCDNServer() + "/bin/7.bd"}));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_enemy_city_data_release), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_fetch_enemy_data_done), 1);
  EXPECT_EQ(gBattleData.battleMode, BattleMode::PVP);
  EXPECT_EQ(gBattleData.battleType, BattlePvpType::Match);
  EXPECT_FALSE(gBattleData.isNewBattle);

  const auto battle = RefCast<GameBattle>(host::GetBattle());
  ASSERT_TRUE(battle);
  EXPECT_EQ(battle->initConfig->levelName, "zhucheng_pvp_3");
  const auto world = battle->GetWorld();
  EXPECT_FALSE(world->IsPaused());
  // In floating point 0.29 * 100 is 28.999999999999996, so cutting off the fraction without any
  // correction would show 28%.
  world->Send(0, "on_update_team_status_done", {{"destroy_rate", 0.29}});
  EXPECT_EQ(LabelOf(Window("battle_hud"), "destroy_label"), "29%");
  // The values sent with the world's end travel on to the finish request: star becomes starNum and
  // destroy_rate becomes buildDestoryRate.
  world->End(true, {{"star", 2}, {"destroy_rate", 0.8}});
  EXPECT_TRUE(world->IsPaused());
  battle->End({.starNum = 0});  // too late
  Settle();

  const auto finished = server.Sent<PvpFinishRequest>();
  // A single request with the 2 stars of the first end. The second end, with 0 stars, came after
  // the battle was decided and never reaches the server.
  ASSERT_EQ(finished.size(), 1u);
  EXPECT_EQ(finished[0].starNum, 2);
  EXPECT_EQ(finished[0].buildDestoryRate, 0.8);
  EXPECT_EQ(Window("battle_result")->root->At("star2")->getSkin(), "light");
  EXPECT_EQ(Window("battle_result")->root->At("star3")->getSkin(), "dark");
  EXPECT_EQ(DataPlayer.gold, 70);

  const std::weak_ptr<ScriptGameBattle> left = battle->weak_from_this();
  Tap("queren");
  Settle();
  EXPECT_TRUE(IsInCity());
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_show_season_window), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_fetch_player_data_done), 1);
}

TEST_F(BattleRoadTest, ALevelOfTheCampaignMapAsksWhileItLoads) {
  DataWorldMap.selected = {.areaId = 3, .type = BattlePveType::WorldMapArea, .ownerId = 31, .levelName = "hill"};
  DataEnemyCity.nextRequestGuideValue = 12;
  // After an unreadable answer the pending step must stay at 12, so that the next start can send
  // it again. Clearing it when the request goes out would lose it.
  server.Garble<PveStartRequest>();
  GameScriptHandler.callbackOnPVEBattle();
  Settle();
  EXPECT_EQ(DataEnemyCity.nextRequestGuideValue, 12) << "the server hasn't heard of the step";
  // Removes the failed request from the record, so that sent[0] below is the second one.
  Forget();
  BattleStartReply start = MakeStart();
  start.newGuideValue = 13;
  server.Reply<PveStartRequest>(start);
  // Holding the answer back keeps the loading at the point where it waits for the server, which
  // gives the test time to read the label.
  server.Hold<PveStartRequest>();
  GameScriptHandler.callbackOnPVEBattle();
  Step(5);
  EXPECT_EQ(SceneManager.GetLoadingLabel(), "Fetching Enemy Data");
  server.Release<PveStartRequest>();
  Settle();

  const auto sent = server.Sent<PveStartRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].areaId, 3);
  EXPECT_EQ(sent[0].pveType, BattlePveType::WorldMapArea);
  // The selection's ownerId goes out as passId.
  EXPECT_EQ(sent[0].passId, 31);
  EXPECT_EQ(sent[0].newguidevalue, 12);
  // The accepted step is taken off the pending value, which falls from 12 to 0, and the 13 from
  // the reply becomes the player's guide value.
  EXPECT_EQ(DataEnemyCity.GetNextRequestGuideValue(), 0);
  EXPECT_EQ(DataPlayer.GetGuideValueForTrigger(), 13);
  EXPECT_EQ(gBattleData.battleType, BattlePveType::WorldMapArea);

  host::GetBattle()->GetWorld()->End(false);
  Settle();
  // A lost battle sends 0 stars even though the world's end names none.
  EXPECT_EQ(server.Sent<PveFinishRequest>()[0].starNum, 0);
  EXPECT_TRUE(gPlayerData.playerComment);
  Tap("queren");
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_WORLD_MAP);
}

TEST_F(BattleRoadTest, EachKindOfLevelHasItsFile) {
  // Id 7 stands in this table and the next under different names, so a lookup in the wrong one
  // shows. The third table has no row 7, so the last two kinds can't find their level by passId.
  Config("ct_h3o_levels", "id,name\n7,rally");
  Config("ct_instance_warlord", "id,name\n7,island");
  Config("ct_map_entity", "id,name\n201,boss\n202,instance");
  DataWorldMap.selected = {.levelName = "hill"};
  const struct {
    std::optional<int> kind;
    const char* level;
  } cases[] = {
      {std::nullopt, "hill"},
      {BattlePveType::NewHand, "hill"},
      {BattlePveType::GVE, "rally"},
      {BattlePveType::WarLord, "island"},
      {BattlePveType::BossBattle, "boss"},
      {BattlePveType::InstanceBoss, "instance"}};
  server.Reply<PveStartRequest>(MakeStart());
  for (const auto& [kind, level] : cases) {
    // Set anew for each case, so that none depends on what an earlier start left in the selection.
    DataWorldMap.selected.levelName = "hill";
    RequestPveStartBattle(PveStartParam{.pveType = kind, .passId = 7});
    Settle();
    ASSERT_TRUE(host::GetBattle());
    EXPECT_EQ(RefCast<GameBattle>(host::GetBattle())->initConfig->levelName, level);
    // A start without a kind counts as WorldMapPoint on the client, while the request still leaves
    // the field empty, as checked after the loop.
    EXPECT_EQ(gBattleData.battleType, kind.value_or(BattlePveType::WorldMapPoint));
  }
  EXPECT_EQ(server.Sent<PveStartRequest>()[0].pveType, std::nullopt);
  EXPECT_EQ(server.Sent<PveStartRequest>()[0].newguidevalue, std::nullopt);

  // Without a param only the guide's step is saved.
  Forget();
  // Here {} means no param at all, unlike PveStartParam{}, which is a param with default values
  // and does start a battle. No step is pending either, so not even a request goes out.
  RequestPveStartBattle({});
  EXPECT_FALSE(SceneManager.IsSwitching());
  EXPECT_TRUE(server.requests.empty());
}

TEST_F(BattleRoadTest, AStartThatIsRefusedOrUnreadableLoadsNothing) {
  int started = 0;
  for (const bool garbled : {false, true}) {
    if (garbled) {
      server.Garble<PvpStartRequest>();
    } else {
      server.Refuse<PvpStartRequest>();
    }
    RequestPvpStartBattle({}, [&] { ++started; });
    Settle();
    EXPECT_TRUE(IsInCity());
  }
  EXPECT_EQ(started, 0);
  // A start that failed must not touch the battle's data: the type is still -1, as it was before
  // the requests.
  EXPECT_EQ(gBattleData.battleType, -1);
}

TEST_F(BattleRoadTest, AFailureWhileLoadingLeavesThePlayerInTheCity) {
  DataWorldMap.selected.levelName = "hill";
  // Makes the prepare step of a case: a good reply with one change to its battle part. The change
  // is captured by value because the step runs later, when the loop calls it.
  const auto answer = [](auto change) {
    return [change] {
      BattleStartReply start = MakeStart();
      change(start.battleJson);
      server.Reply<PveStartRequest>(start);
    };
  };
  // The defaults suit the plain cases: the general message and nothing in host::failures. Failed
  // downloads have a message of their own. A path that climbs out of its folder, broken JSON and
  // broken gzip data each leave one recorded failure besides the message.
  const struct {
    const char* name;
    std::function<void()> prepare;
    const char* message = "loc_loading_failed";
    bool throws = false;
  } cases[] = {
      {"refused", [] { server.Refuse<PveStartRequest>(); }},
      {"unreadable", [] { server.Garble<PveStartRequest>(); }},
      {"timed out", [] { server.Lose<PveStartRequest>(); }},
      {"without a battle", answer([](auto& battle) { battle = {}; })},
      {"missing download", answer([](auto& battle) { battle.battleBinPath = "bin/8.bd"; }), "loc_download_failed"},
      {"checksum", answer([](auto& battle) { battle.battleBinMd5 = "0"; }), "loc_download_failed"},
      {"path", answer([](auto& battle) { battle.battleBinPath = "../7.bd"; }), "loc_loading_failed", true},
      {"text", answer([](auto& battle) { battle.text = "{"; }), "loc_loading_failed", true},
      {"packed text", answer([](auto& battle) { battle.gzip = "no gzip"; }), "loc_loading_failed", true},
  };
  for (const auto& [name, prepare, message, throws] : cases) {
    SCOPED_TRACE(name);
    Forget();
    prepare();
    // This start asks the server while it loads, so even a refusal comes when the loading has
    // begun and the player has to be brought back.
    RequestPveStartBattle(PveStartParam{});
    Settle();
    EXPECT_TRUE(IsInCity());
    EXPECT_FALSE(host::GetBattle());
    EXPECT_FALSE(host::IsBusy());
    EXPECT_EQ(Messages().back(), message);
    EXPECT_EQ(host::failures.size(), throws ? 1u : 0u);
    // Emptied so that the next case counts its own failures alone.
    host::failures.clear();
  }
}

TEST_F(BattleRoadTest, ADownloadThatCantBeStoredEndsTheLoading) {
  const auto folder = host::WritablePath() / "downloads/replays";
  // A plain file under the folder's name keeps the folder from being created. The web delivers the
  // battle file, but storing it fails, and this must end like any other failed download.
  host::WriteFile(folder, "in the way of the folder");
  server.Reply<PvpStartRequest>(MakeStart());
  RequestPvpStartBattle({});
  Settle();
  // The obstacle goes before the checks, so that later tests can store their downloads again.
  std::filesystem::remove(folder);
  EXPECT_TRUE(IsInCity());
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_download_failed"});
}

TEST_F(BattleRoadTest, OfTwoStartsTheFirstGoesOn) {
  server.Reply<PvpStartRequest>(MakeStart());
  server.Reply<BeatSelfStartRequest>(MakeStart());
  int first = 0, second = 0;
  RequestPvpStartBattle({}, [&] { ++first; });
  // Nothing has been answered yet, as time first passes in Settle. The second start must leave no
  // trace: its callback stays silent and the battle's type remains Match.
  RequestBeatSelfStartBattle([&] { ++second; });
  Settle();
  EXPECT_EQ(first, 1);
  EXPECT_EQ(second, 0);
  EXPECT_EQ(gBattleData.battleType, BattlePvpType::Match);
  EXPECT_TRUE(host::GetBattle());
}

TEST_F(BattleRoadTest, AnotherSceneDropsTheLoadingAndItsLateAnswer) {
  DataWorldMap.selected.levelName = "hill";
  server.Reply<PveStartRequest>(MakeStart());
  server.Hold<PveStartRequest>();
  RequestPveStartBattle(PveStartParam{});
  Step(3);
  // The scene changes while the answer is still held back, so the answer arrives when the loading
  // that asked for it is gone. It must neither start a battle nor show a failure message.
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY);
  server.Release<PveStartRequest>();
  Settle();
  EXPECT_TRUE(IsInCity());
  EXPECT_TRUE(Messages().empty());
}

TEST_F(BattleRoadTest, ARefusedResultCanBeSentAgainOrLeft) {
  const auto battle = EnterMatch();
  ASSERT_TRUE(battle);
  // The refusal stands until a Reply replaces it. The result therefore goes out three times: with
  // End and the first confirm, both refused, and with the second confirm, which is accepted.
  server.Refuse<PvpFinishRequest>();
  battle->End({.starNum = 3});
  Settle();
  ASSERT_TRUE(IsOpen(223));
  EXPECT_FALSE(IsOpen("battle_result"));
  // Only its buttons answer it, and no other question takes its place.
  TapOutside();
  EXPECT_FALSE(WindowManager.PressBack());
  AskToConfirm("Something else?", {});
  // Had this tap reached window 223, the result would have been given up and the player would be
  // on the way to the city, as the end of this test shows.
  Tap("quxiao");
  Settle();
  ASSERT_TRUE(IsOpen(223));
  Tap("confirm");
  Settle();
  ASSERT_TRUE(IsOpen(223));  // refused again
  server.Reply<PvpFinishRequest>({});
  Tap("confirm");
  Settle();
  EXPECT_TRUE(IsOpen("battle_result"));
  EXPECT_EQ(server.Sent<PvpFinishRequest>().size(), 3u);

  EnterScene();
  // The Reply above has replaced the refusal, so it has to be set again for the second match.
  server.Refuse<PvpFinishRequest>();
  EnterMatch()->End({});
  Settle();
  Tap("quxiao");
  Settle();
  EXPECT_TRUE(IsInCity());
}

TEST_F(BattleRoadTest, TheRewardIsBookedOnceWhereverThePlayerIs) {
  server.Reply<PvpFinishRequest>({MakeRef(Award{.resources = {{TRBResourceType::GOLD, 70}}})});
  const auto leave = [] { SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP); };
  const struct {
    const char* name;
    std::function<void()> act;
    bool isShown;
  } cases[] = {
      {"in the battle", [] {}, true},
      {"on the way out of it", leave, false},
      {"elsewhere",
       [&] {
         // The answer comes after the battle object is gone, so the booking can't rely on the
         // battle. A failed ASSERT leaves just this lambda; the checks in the loop still run.
         server.Hold<PvpFinishRequest>();
         leave();
         Step(5);
         ASSERT_FALSE(host::GetBattle());
         server.Release<PvpFinishRequest>();
       },
       false}};
  for (const auto& [name, act, isShown] : cases) {
    SCOPED_TRACE(name);
    EnterScene();
    // The difference is checked rather than the sum, so gold from earlier cases doesn't matter.
    const auto gold = DataPlayer.gold;
    EnterMatch()->End({.starNum = 3});
    act();
    Settle();
    // Gives a second booking that comes late the time to show up in the sum.
    Step(2);
    EXPECT_EQ(DataPlayer.gold - gold, 70);
    EXPECT_EQ(IsOpen("battle_result"), isShown);
  }

  // The next battle is loading already when the answer comes.
  EnterScene();
  const auto gold = DataPlayer.gold;
  const auto battle = EnterMatch();
  // The next start is requested before the old battle ends, so the old result is answered while
  // another battle loads. The local reference keeps the old battle alive for its End.
  RequestPvpStartBattle({});
  battle->End({.starNum = 3});
  Settle();
  EXPECT_NE(battle, host::GetBattle());
  EXPECT_EQ(DataPlayer.gold - gold, 70);

  // A friend's challenge brings nothing, not even once more what the last battle has brought.
  server.Reply<FriendBattleRequest>(MakeStart());
  server.Reply<FriendFinishRequest>({});
  RequestBattleFirendData({});
  Settle();
  RefCast<GameBattle>(host::GetBattle())->End({.starNum = 3});
  Settle();
  EXPECT_TRUE(IsOpen("battle_result"));
  EXPECT_EQ(DataPlayer.gold - gold, 70);
}

TEST_F(BattleRoadTest, ADecidedBattleDoesntAskWhetherToQuit) {
  const auto battle = EnterMatch();
  ASSERT_TRUE(battle);
  Tap("chetui");
  // The question whether to quit is still open when the battle is decided. The end has to close
  // it, or its confirm could turn a victory into a defeat.
  battle->GetWorld()->End(true);
  Settle();
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  // Without its result window the HUD leads out.
  Close("battle_result");
  Tap("chetui");
  Settle();
  EXPECT_TRUE(IsInCity());
}

TEST_F(BattleRoadTest, ALevelThatEndsItselfWaitsForItsResult) {
  DataWorldMap.selected.levelName = "hill";
  server.Reply<PveStartRequest>(MakeStart());
  server.Reply<PveFinishRequest>({MakeRef(Award{.resources = {{TRBResourceType::GOLD, 70}}})});
  RequestPveStartBattle(PveStartParam{});
  Settle();
  // The level asks to leave before there is any result. The way out must wait until the result has
  // been sent, the 70 gold booked and the result window confirmed.
  PostEvent(EVENT_TYPE::e_event_trigger_action_do_battle_end);
  host::GetBattle()->GetWorld()->End(true);
  Settle();
  EXPECT_EQ(DataPlayer.gold, 70);
  Tap("queren");
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_WORLD_MAP);
}

TEST_F(BattleRoadTest, TheTutorialsBattleEndsEvenWhenItsLevelForgetsTo) {
  GameScriptHandler.callbackOnFirstBattle();
  Settle();
  Tap("chetui");  // nobody gives it up
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  host::GetBattle()->inDialog = true;
  host::GetBattle()->GetWorld()->End(false);
  // No event leads out of this level, so time has to. An open dialog holds the battle for longer
  // than the 11 that are enough once the dialog is closed.
  Run(25);
  EXPECT_FALSE(IsInCity());  // the level still has something to say
  host::GetBattle()->inDialog = false;
  Run(11);
  Settle();
  EXPECT_TRUE(IsInCity());
  EXPECT_TRUE(DataPlayer.defenceBack);
}

TEST_F(BattleRoadTest, AVictoryCountsByEitherOfItsNames) {
  for (const char* name : {"on_win_battle", "on_battle_win"}) {
    const auto battle = EnterMatch();
    ASSERT_TRUE(battle);
    battle->GetWorld()->Send(0, name, {{"star", std::int64_t{2}}});
    // Checked before Settle: the event itself decides the battle, without waiting for the server.
    EXPECT_TRUE(battle->IsOver()) << name;
    Settle();
    EXPECT_EQ(server.Sent<PvpFinishRequest>().back().starNum, 2);
    EnterScene();
  }
}

TEST_F(BattleRoadTest, TheSharedMapIsLeftByWhoCameFromIt) {
  EnterScene(SCENE_TYPE::SCENE_SLG_UNION);
  // Whether the player is on the shared map is settled by this call, not when the returned
  // function runs. By then another scene is current, and the leave request must go out all the
  // same.
  const auto leaveMap = LeaveMapLater();
  EnterScene(SCENE_TYPE::SCENE_REPLAY);  // the old scene may have gone when the loading ends
  leaveMap();
  EXPECT_EQ(server.CountSent<SLGLeaveRequest>(), 1);
}

TEST_F(BattleRoadTest, QuittingIsADefeat) {
  ASSERT_TRUE(EnterMatch());
  Tap("chetui");
  Tap("quxiao");
  EXPECT_FALSE(host::GetBattle()->GetWorld()->IsPaused());
  // With the question closed by quxiao, the back key opens it again, just as chetui does, and
  // confirm then sends 0 stars.
  EXPECT_TRUE(WindowManager.PressBack());
  Tap("confirm");
  Settle();
  EXPECT_EQ(server.Sent<PvpFinishRequest>()[0].starNum, 0);
  EXPECT_EQ(Window("battle_result")->root->getSkin(), "lose");
}

}  // namespace
