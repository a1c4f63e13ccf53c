// A battle can always be left, whatever happens to its result and the way back, and the player has what he won.
#include "app/world/battles.h"

#include <algorithm>
#include <functional>
#include <ostream>

#include "app/world/items.h"
#include "game/activity/data_activity_server.h"
#include "game/battle/data_battle.h"
#include "game/battle/game_battle.h"
#include "game/battle/replays.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/elite_army/data_elite_army.h"
#include "game/guide/scenes.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/items/items.h"
#include "game/maze/data_ore.h"
#include "game/maze/ore_messages.h"
#include "game/player/player_pushes.h"
#include "game/player/profile.h"
#include "game/startup/window_factory.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/net/local_server.h"
#include "host/net/network.h"
#include "host/scheduler.h"
#include "tests/app/sample_game.h"

namespace {

using Trouble = LocalServer::Trouble;

// Gets the player into one battle after another and checks that he can leave it, where he arrives,
// and that client and server agree on gold and items. A kind's start function sends the requests
// or console lines that lead into its battle; BattleTest then runs Start, End and Leave in that
// order, with a settle between them, and ExpectToBeOut compares the outcome. Failures are injected
// through server.troubles, a queue that the next requests use up one by one, so where it is filled
// and cleared decides which request suffers. The tests without a parameter drive the same game by
// console lines and look at its scene.
struct Kind {
  const char* name;
  void (*start)(SampleGameTest& game);
  // Compared only after a battle without troubles; after a troubled one the test merely demands
  // that the battle scene is gone.
  int back = SCENE_TYPE::SCENE_MAIN_CITY;  // when nothing goes wrong
};

std::ostream& operator<<(std::ostream& stream, const Kind& kind) { return stream << kind.name; }

// The selected level's key is 1 for whatever kind calls this; passId is what tells the levels
// apart, and only the rally passes another than 1.
void StartLevel(int pveType, std::int64_t passId = 1) {
  DataWorldMap.SetSelectLevelKey(1);
  RequestPveStartBattle(PveStartParam{.pveType = pveType, .passId = passId});
}

// The names become parts of test names, so they must be unique and consist of letters and digits.
// A start function may be called many times in one game: CanAlwaysBeLeft calls it nine times, so
// it has to undo what an earlier battle has used up or changed.
const Kind kKinds[] = {
    {"LegionWar",
     [](SampleGameTest& game) {
       game.Do("!scene 12");
       // Must be set before the request goes out, since the request is what picks it up.
       server.Reply<CorpsBattleStartRequest>(MakeSampleBattle());  // whether the war has begun or not
       RequestCorpsWarPvpStartBattle(18, 50'201);
     },
     SCENE_TYPE::SCENE_CORPS_BATTLE},
    {"TableWar",
     [](SampleGameTest& game) {
       game.Do("!scene 14");
       const auto& cities = GetCorpsCardPlayers(GetCorpsCardOtherAlli().simple.alliId);
       // Takes the first city that still has a score, whichever key it has, so earlier battles may
       // have brought others down to 0. The sample needs one such city left, as the iterator is
       // used at once.
       const auto standing = std::ranges::find_if(cities, [](const auto& city) { return city.second->currScore > 0; });
       RequestCorpsCardBattle({standing->first, 1});
       // The request only leads to the line-up; the fight begins with this tap, and without it
       // Start would not find the battle scene.
       game.Do("!tap kaishi");
     },
     SCENE_TYPE::SCENE_CORPS_CARD},
    {"ScrumWar",
     [](SampleGameTest& game) {
       game.Do("!scene 19");
       gCorpsBattle4Data.RequestBattleStart({.pointId = 6, .targetId = 50'201});
       game.Do("!tap kaishi");
     },
     SCENE_TYPE::SCENE_CORPS_BATTLE4},
    {"MineWar",
     [](SampleGameTest& game) {
       // There are more attacks than the server would allow in a day.
       server.Reply<OreStartRequest>({MakeRef<BattleStartReply>(MakeSampleBattle())});
       RequestOreBattleStartFight(1, 112, false);
       // The line-up needs the server's answer, so the tap has to wait until that has arrived.
       host::Settle();
       game.Do("!tap kaishi");
     }},
    {"Campaign",
     [](SampleGameTest& game) {
       // A level won in an earlier round may be marked as occupied; clearing the marks lets the
       // same attack start again in the next one.
       for (WorldMapLevel& level : DataWorldMap.m_pLevel_Data) level.isOccupied = false;
       game.Do("!attack 1");
     },
     SCENE_TYPE::SCENE_WORLD_MAP},
    {"FirstLevels", [](SampleGameTest&) { StartLevel(BattlePveType::NewHand); }},
    {"Rally",
     [](SampleGameTest&) {
       AllowSamplePve(BattlePveType::GVE, [](const auto&) { return true; });  // without a rally
       // The id comes from the first row of the levels' table, so it names a level that the config
       // has, which the default of 1 need not do.
       StartLevel(BattlePveType::GVE, TD.getTable("ct_h3o_levels").m_rows.at(0)->intValue("id"));
     }},
    {"Warlord", [](SampleGameTest&) { StartLevel(BattlePveType::WarLord); }},
    {"Boss", [](SampleGameTest&) { StartLevel(BattlePveType::BossBattle); }},
    {"InstanceBoss", [](SampleGameTest&) { StartLevel(BattlePveType::InstanceBoss); }},
    {"DefenceWar", [](SampleGameTest& game) { game.Do("!defence fight"); }},
    {"Friend", [](SampleGameTest&) { RequestBattleFirendData({.targetId = 2001, .msgId = 1}); }},
    {"HeroArena",
     [](SampleGameTest& game) {
       // The server's count is raised first and the push then carries the new total, not the
       // increase: with 5 tickets, both sides hold 6. Were only one side changed, the comparison
       // of items in ExpectToBeOut would fail.
       const std::int64_t tickets = ++sampleItems[Hero_Arena_ItemId];  // the free challenges don't last
       server.Push(ItemsPush{{MakeRef(ItemRecord{Hero_Arena_ItemId, tickets})}});
       game.Do("!arena 1");
       game.Do("!tap kaishi");
     }},
    {"Tournament",
     [](SampleGameTest&) {
       constexpr std::int64_t kSiege = 4402;
       // The opponents are known only once the activity's data has come, so the battle is
       // requested from the callback and not after the call.
       RequestActivityById(kSiege, [] {
         const auto rival = GetTopArena(kSiege)->massOpponent.begin()->second.pid;
         RequestTopPvpStartBattle({.actId = kSiege, .formId = 1, .targetPid = rival});
       });
     }},
    {"Season", [](SampleGameTest&) { RequestPvpStartBattle({}); }},
    {"HeroTrial", [](SampleGameTest& game) { game.Do("!expedition fight 1003"); }},
    {"SoldierTrial", [](SampleGameTest& game) { game.Do("!expedition fight 2001"); }},
    {"Rehearsal", [](SampleGameTest&) { RequestBeatSelfStartBattle(); }},
};

// Runs its tests once for each entry of kKinds; GetParam() is the entry at hand.
struct BattleTest : SampleGameTest, testing::WithParamInterface<Kind> {
  BattleTest() { host::frameRate = 20; }

  // Repeats host::Settle until it reports true, but at most 20 times. A layer that never comes to
  // rest therefore doesn't hang the test; the scene check in Start or the busy check in
  // ExpectToBeOut shows it instead.
  static void Settle() {
    for (int i = 0; i < 20 && !host::Settle(); ++i) {
    }
  }
  // A hundred copies are meant to outlast all requests of one phase, repeated ones included. What
  // is left over would hit the next phase too, so the caller clears the queue.
  static void Spoil(const Trouble& trouble) { server.troubles.assign(100, trouble); }
  // A failed ASSERT returns from this method only; the calling test goes on to its next step.
  void Start() {
    GetParam().start(*this);
    Settle();
    ASSERT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_BATTLE);
  }
  // Ends the battle at once with the given stars instead of playing it. There must be a running
  // battle, so it belongs after Start.
  static void End(int stars) { RefCast<GameBattle>(host::GetBattle())->End({.starNum = stars}); }
  // By the question about the result, or by the result's window.
  static void Leave() {
    constexpr const char* kWaysOut[] = {"quxiao", "fanhui", "queren"};
    // TapButton returns an empty string when the tap worked, and any_of stops at the first
    // success, so at most one button is really tapped. The order matters when a window shows
    // several of them.
    EXPECT_TRUE(std::ranges::any_of(kWaysOut, [](const char* button) { return host::TapButton(button).empty(); }));
  }
  // With hasReward false, only the scene and the idle state are checked and the player's goods are
  // left out.
  static void ExpectToBeOut(bool hasReward = true) {
    EXPECT_NE(GetCurSceneType(), SCENE_TYPE::SCENE_BATTLE);
    EXPECT_FALSE(host::IsBusy());
    if (!hasReward) return;
    EXPECT_EQ(DataPlayer.gold, server.player.gold.value_or(0));
    // Compares the client's count with the server's for the items the server knows; an item that
    // only the client holds would not be noticed here.
    for (const auto& [item, count] : sampleItems) EXPECT_EQ(GetItemNum(item), count) << item;
  }
};

constexpr std::pair<const char*, Trouble> kTroubles[] = {
    {"refused", {Trouble::kRefuse, 1}},
    {"lost", {Trouble::kLose}},
    {"unreadable", {Trouble::kGarble}},
    {"empty", {Trouble::kEmpty}}};

// One battle runs without troubles; then each of the four troubles gets two battles, one where
// leaving is disturbed and one where the result is. That makes nine battles in a row within one
// game, so each must leave a state from which the next can start.
TEST_P(BattleTest, CanAlwaysBeLeft) {
  keepsBooks = false;
  Start();
  End(3);
  Settle();
  Leave();
  Settle();
  // Only here is the exact scene demanded. When the request for the way back fails, another scene
  // than the kind's own is acceptable.
  EXPECT_EQ(GetCurSceneType(), GetParam().back);
  ExpectToBeOut();
  for (const auto& [name, trouble] : kTroubles) {
    SCOPED_TRACE(name);
    Start();  // the way back is blocked
    End(0);
    Settle();
    // Comes after the result has been settled, so only the requests made on leaving meet the
    // trouble.
    Spoil(trouble);
    Leave();
    Settle();
    // The unused rest of the hundred entries would otherwise spoil the start of the next battle.
    server.troubles.clear();
    ExpectToBeOut();

    Start();  // its result gets no answer
    // Set before End this time, so the result itself is hit; clearing the queue before Leave keeps
    // the way back undisturbed.
    Spoil(trouble);
    End(3);
    Settle();
    server.troubles.clear();
    Leave();
    Settle();
    // An empty answer cannot tell the client what was won, so its counts may differ from the
    // server's and are not compared.
    ExpectToBeOut(trouble.kind != Trouble::kEmpty);
  }
}

TEST_P(BattleTest, AResultThatIsSentAgainBringsItsReward) {
  Start();
  // One entry only: the first sending of the result loses its answer, and the one that the confirm
  // button triggers finds the queue empty.
  server.troubles.assign(1, {Trouble::kLose});
  End(3);
  Settle();
  EXPECT_EQ(host::TapButton("confirm"), "");
  Settle();
  Leave();
  Settle();
  ExpectToBeOut();
}

// A player who watches or fights from a war's chat comes back to its map.
TEST_F(SampleGameTest, ReplaysAndChallengesLeadBackToTheWar) {
  // The last case is the exception: from SCENE_SLG_UNION the player is expected in the main city
  // even when nothing is refused.
  const struct {
    int scene, back;
  } cases[] = {{SCENE_TYPE::SCENE_CORPS_BATTLE, SCENE_TYPE::SCENE_CORPS_BATTLE},
               {SCENE_TYPE::SCENE_CORPS_CARD, SCENE_TYPE::SCENE_CORPS_CARD},
               {SCENE_TYPE::SCENE_CORPS_BATTLE4, SCENE_TYPE::SCENE_CORPS_BATTLE4},
               {SCENE_TYPE::SCENE_SLG_UNION, SCENE_TYPE::SCENE_MAIN_CITY}};
  for (const auto& [scene, back] : cases) {
    SCOPED_TRACE(scene);
    const std::string visit = "!scene " + std::to_string(scene);
    for (const bool isRefused : {false, true}) {
      Do(visit);
      RequestBattleReplayByID(1);
      host::Settle();
      ASSERT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_REPLAY);
      // Set while the replay is already running, so the refusals meet only the requests for the
      // way back; the player must then land in the main city.
      if (isRefused) server.troubles.assign(5, {Trouble::kRefuse, 1});
      Do("!tap chetui");
      server.troubles.clear();
      EXPECT_EQ(GetCurSceneType(), isRefused ? SCENE_TYPE::SCENE_MAIN_CITY : back);
    }
    // The refused round has ended in the main city, so the map has to be visited again before the
    // challenge.
    Do(visit);
    RequestBattleFirendData({.targetId = 2001, .msgId = 1});
    host::Settle();
    Do("!battle win");
    Do("!tap queren");
    EXPECT_EQ(GetCurSceneType(), back);
  }
}

TEST_F(SampleGameTest, AWarThatIsOverHasNoWayBackToItsMap) {
  Pass(610);  // the legion war's battle begins
  Do("!scene 12");
  RequestCorpsWarPvpStartBattle(18, 50'201);
  host::Settle();
  // The battle stays open while server time moves on by a minute per round. The stage is read from
  // the client's copy, which is why the data is requested and settled before the condition is
  // tested again; stage 7 ends the loop.
  while (gCorpsBattleData.stage != 7) {
    host::clocks.serverTime += 60'000;
    RequestCorpsBattleData();
    host::Settle();
  }
  Do("!battle win");
  Do("!tap queren");
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_TRUE(WindowManager.GetCurrentWindowManager().IsWindowShow(FindWindowId("corps_battle")));  // how it has ended
}

TEST_F(SampleGameTest, WhoWasPutOutOfTheAllianceDuringAFightComesToTheCity) {
  const struct {
    const char* scene;
    void (*start)();
    const char* leave;
  } wars[] = {
      {"!scene 12", [] { RequestCorpsWarPvpStartBattle(18, 50'201); }, "!tap queren"},
      {"!scene 14", [] { RequestCorpsCardBattle({5, 1}); }, "!tap fanhui"},
      {"!scene 19", [] { gCorpsBattle4Data.RequestBattleStart({.pointId = 6, .targetId = 50'201}); }, "!tap fanhui"}};
  // Kept because each round sets the field to 0 while the battle runs; without the restoring at
  // the top of the loop, the second war would start without an alliance.
  const std::int64_t corpsId = gCorpsData.corpsId;
  Pass(610);  // the legion war's battle begins
  for (const auto& [scene, start, leave] : wars) {
    SCOPED_TRACE(scene);
    gCorpsData.corpsId = corpsId;
    Do(scene);
    start();
    host::Settle();
    // Some wars go straight into battle, others stop at the line-up and need the tap.
    if (GetCurSceneType() != SCENE_TYPE::SCENE_BATTLE) Do("!tap kaishi");
    ASSERT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_BATTLE);
    // Must happen between the start and the result: earlier the war could not be entered, later
    // the way back would already be chosen.
    gCorpsData.corpsId = 0;
    Do("!battle win");
    Do(leave);
    EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  }
}

TEST_F(SampleGameTest, AVisitFromTheTableWarLeadsBackToIt) {
  constexpr int kBoard = 1110;
  Do("!scene 14");
  RequestVisitOtherCity(2001, kBoard);
  host::Settle();
  ASSERT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_VISIT_CITY);
  Do("!tap fanhui");
  EXPECT_EQ(GetCurSceneType(), SCENE_TYPE::SCENE_CORPS_CARD);
}

// ---- Who fights, and for what ----

struct ForcesTest : SampleGameTest {
  void Fight(const char* result) {
    Do(std::string("!battle ") + result);
    Do("!tap queren");
  }
};

TEST_F(ForcesTest, WhoIsLinedUpFights) {
  // The mines need no second step: their console line already contains the attack, so the function
  // is empty.
  const std::pair<const char*, void (*)()> wars[] = {
      {"scene 14", [] { RequestCorpsCardBattle({5, 1}); }},
      {"scene 19", [] { gCorpsBattle4Data.RequestBattleStart({.pointId = 6, .targetId = 50'201}); }},
      {"mines attack 112", [] {}}};
  for (const auto& [scene, attack] : wars) {
    SCOPED_TRACE(scene);
    Do(scene);
    attack();
    // The hero has to be put at the camp before kaishi is tapped, as that tap starts the fight
    // with the line-up as it stands.
    for (const char* line : {"tap camp 1", "tap card 3 @1", "back", "tap kaishi"}) Do(line);
    EXPECT_TRUE(Tells(Do("battle"), "own hero, Marshal Voss"));
    Do("battle win");
    // The button that leaves the result differs between the wars, so both are tried and neither
    // has to be there.
    Try("tap fanhui");
    Try("tap queren");
  }
  Do("home");
  Do("attack 1");
  const std::string city = Do("battle");
  EXPECT_TRUE(Tells(city, "own squad, Riflemen, 12 strong")) << city;
  EXPECT_FALSE(Tells(city, "own hero")) << "nobody stands at a camp";
}

TEST_F(ForcesTest, LosersAreWoundedUntilTheyAreHealed) {
  constexpr std::int64_t kLin = 4007, kStormGuard = 510, kCamp = 7;
  // Puts the hero at a camp first, so that he takes part in the lost battle and can be wounded.
  RequestSaveCampFormation(kCamp, 1, kLin);
  host::Settle();
  Do("!attack 1");
  Fight("lose");
  EXPECT_TRUE(CheckIsWoundHero(kLin));
  EXPECT_TRUE(GetEliteArmyWoundedDataById(kStormGuard));
  RequestHealWoundHero({kLin}, {kStormGuard}, 1);  // too little for what is left of 20 minutes
  host::Settle();
  EXPECT_TRUE(CheckIsWoundHero(kLin));
  RequestHealWoundHero({kLin}, {kStormGuard}, 20);
  host::Settle();
  // Logging in anew shows that the healing is in the server's records and not just in the client's
  // copy.
  Do("login");
  EXPECT_FALSE(CheckIsWoundHero(kLin));
  EXPECT_FALSE(GetEliteArmyWoundedDataById(kStormGuard));
}

TEST_F(ForcesTest, TheCampaignBringsWhatItsMapPromises) {
  constexpr std::int64_t kGoldPouch = 110120001;
  // Both counts are taken before the first fight. The raid and level 1 together must bring exactly
  // 10 diamonds and no pouch; level 2 then adds the two pouches of the finished area.
  const double diamonds = DataPlayer.diamond;
  const std::int64_t pouches = GetItemNum(kGoldPouch);
  Do("!raid event");
  Fight("win");
  Do("!attack 1");  // still another's
  Fight("win");
  EXPECT_EQ(DataPlayer.diamond, diamonds + 10);
  EXPECT_EQ(GetItemNum(kGoldPouch), pouches);
  Do("!attack 2");  // the last one of its area
  Fight("win");
  EXPECT_EQ(GetItemNum(kGoldPouch), pouches + 2);
}

TEST_F(ForcesTest, EachLevelOfTheDefenceWarIsWonOnce) {
  // What the claim must show after the first, second and third victory: the next level is 2, then
  // 3, then none is left. After that both the fight and the claim are refused.
  for (const char* left : {"level 2", "level 3", "all levels"}) {
    EXPECT_TRUE(Tells(Do("!defence fight"), "1 enemy building")) << "as \"battle\" prints it";
    Fight("win");
    EXPECT_TRUE(Tells(Do("defence claim"), left));
  }
  EXPECT_TRUE(IsRefused("defence fight"));
  EXPECT_TRUE(IsRefused("defence claim"));
}

// The 18 kinds and two parameterized tests make 36 tests, with names such as
// All/BattleTest.CanAlwaysBeLeft/LegionWar.
INSTANTIATE_TEST_SUITE_P(All, BattleTest, testing::ValuesIn(kKinds), [](const auto& info) { return info.param.name; });

}  // namespace
