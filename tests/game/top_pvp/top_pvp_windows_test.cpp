/*
 * Drives the windows of the heroes' tournament by taps and reads labels, skins and the requests
 * sent. The fixture places the player in a semi-final whose teams are still open, in the first of
 * two zones, and tests move the stage or the clock from there. Much of the checking is about
 * answers that come late, are refused or can't be read: a test picks something, looks before
 * Settle(), then again after it. A reply set on the server holds until another one replaces it.
 */
#include <cmath>

#include "game/activity/activity_messages.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/server_timing.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/heroes/data_hero.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/items/items.h"
#include "game/shop/data_shop.h"
#include "game/shop/shop_messages.h"
#include "game/top_pvp/data_top_pvp.h"
#include "game/top_pvp/top_pvp_messages.h"
#include "game/top_pvp/windows/window_1220_top_pvp_main.h"
#include "game/top_pvp/windows/window_1221_top_pvp_embattle.h"
#include "game/top_pvp/windows/window_1222_top_pvp_battle.h"
#include "game/top_pvp/windows/window_1224_top_pvp_rank.h"
#include "game/top_pvp/windows/window_1225_top_pvp_report.h"
#include "game/top_pvp/windows/window_1227_top_pvp_cheer_list.h"
#include "game/top_pvp/windows/window_1228_top_pvp_cheer.h"
#include "game/top_pvp/windows/window_1231_top_pvp_see.h"
#include "host/data/player.h"
#include "host/keyboard.h"
#include "host/ui/node.h"
#include "tests/fixture.h"

namespace {

// The player's own zone is kZone, which has index 1. The other one has index 2 and serves for
// looks at foreign matches.
constexpr std::int64_t kActivity = 4401, kMe = 77, kZone = 900, kOther = 901;

// Builds one tournament and offers short ways into its windows. Stage and teams are read when a
// window opens or refreshes, so tests change the record first and open the window afterwards, or
// post the update event.
class TournamentWindowsTest : public GameTest {
 protected:
  TournamentWindowsTest() {
    // The first parameter picks the stage rows of type 100, the second the shop that the store
    // opens.
    Config("ct_activity", "activity_id,module_id,type,param1,param2\n4401,44,32,100,11");
    std::string stages = "id,type,team_time,paly_time,over_time\n";
    // Each stage has 100 seconds for teams, 50 with the teams locked and 50 for fights. Second 98
    // is thus just before the lock, and 148 just before the fights.
    for (int row = 1; row <= 9; ++row) stages += std::to_string(row) + ",100,100,50,50\n";
    Config("ct_toparena_stage", stages);
    Config("ct_activity_config", "id,para\n70,10\n71,10");
    Config("ct_hero", "hero_id,quality\n1,3\n2,3\n3,3\n4,3\n5,3\n6,3\n7,3");
    Config("ct_item", "id,item_quality\n161340036,4");
    server.player.id = kMe;
    Login();
    const auto activity = MakeRef<ActivityRecord>();
    activity->activityId = kActivity;
    activity->duration = -1;
    activity->topArena = MakeRef<TopArenaRecord>();
    gActivityData.activities[kActivity] = activity;
    // Needs the activity in place, since it writes through Arena().
    SetStage("SEMI_FINAL", 0);
    Arena().matched = true;
    Arena().periodId = 3;
    Arena().gid = kZone;
    Arena().groupIndex = {{kZone, 1}, {kOther, 2}};
    for (std::int64_t id = 1; id <= 8; ++id) Enter(Arena(), id);
    // The player is the ninth in the list, beside the eight who fill the brackets.
    Enter(Arena(), kMe);
  }

  // Looks the record up at each call. After a refresh has put another record in place, a reference
  // kept from before no longer shows what the windows see.
  TopArenaRecord& Arena() { return *GetTopArena(kActivity); }
  // Sets the highest stage reached as well, so the player counts as still taking part. Start times
  // are in milliseconds.
  void SetStage(const std::string& stage, int secondsAgo) {
    Arena().stage = Arena().selfHighStage = stage;
    Arena().timing = {ServerMilliseconds() - secondsAgo * 1000, 200};
  }
  // Names and power follow from the id: player 8 is P8 with a power of 800.
  static void Enter(TopArenaRecord& arena, std::int64_t id) {
    arena.mass[id].player.player =
        MakeRef(PlayerSimpleRecord{.playerId = id, .name = "P" + std::to_string(id), .power = 100 * id});
  }
  // Heroes are entered twice, in the list from which they are offered and in the cache in which
  // they are found by id.
  void Own(std::int64_t heroId, std::int64_t modelId) {
    const auto hero = MakeRef<HeroRecord>();
    hero->heroId = heroId;
    hero->modelId = modelId;
    gHeroData.heroes.push_back(hero);
    gHeroData.heroesCache[heroId] = hero;
  }
  Ref<WindowBase> OpenCourse() { return OpenTournament(true); }
  // Coming back from a battle leads to the course, otherwise the window opens on the hall. Two
  // other windows may lie on top, and both are closed here, since taps would go to them instead.
  Ref<WindowBase> OpenTournament(bool isBattleBack) {
    const auto window = Open("topPvp_main", TopPvpMainParam{.actId = kActivity, .isBattleBack = isBattleBack});
    Settle();
    if (IsOpen("topPvp_win_or_fail")) Tap("guanbi");  // the result of the last stage
    // The editor opens a moment later than the main window, so it can't be closed before this.
    Run(0.1);
    Close("topPvp_embattle");  // the first missing team
    return window;
  }
  // Tapping it takes out the hero who stands in that place.
  Ref<Node> Slot(int number) const {  // in the editor of teams
    return ButtonAt(Window("topPvp_embattle")->root->At("base" + std::to_string(number)), "xiazhen");
  }
  // In one of the drop-down lists.
  static Ref<Node> GetChoice(const Ref<WindowBase>& window, const std::string& menu, int row) {
    // ShowRow() brings the row into being. The list lies within the window at the given path, so
    // the same button in another list isn't hit by mistake.
    return ButtonAt(ListIn(window->root->At(menu))->ShowRow(row), "queren");
  }
  static bool IsShown(const Ref<WindowBase>& window, const std::string& path) {
    return window->root->At(path)->isVisible();
  }
  // A winner of 0 means that the match hasn't been decided.
  static TopPvpMatch Match(std::int64_t left, std::int64_t right, std::int64_t winner) {
    return {.left = {.pid = left}, .right = {.pid = right}, .winner = winner};
  }
};

TEST_F(TournamentWindowsTest, OnePagesFromTheRankingToTheStage) {
  const auto window = OpenCourse();
  Settle();
  EXPECT_TRUE(IsShown(window, "finals"));
  // The window opens on the current stage, so there is no page after it.
  EXPECT_FALSE(ButtonAt(window->root->At("finals"), "xia")->isVisible());
  // Counted after opening, as the current stage itself may have asked for its stakes. The five
  // pages back must add nothing.
  const std::size_t asked = server.Sent<TopPvpTallyRequest>().size();
  // Four pages back still show the groups. The fifth reaches the ranking, which is the first page
  // and has no button further back.
  for (int i = 0; i < 4; ++i) Tap("shang");
  EXPECT_TRUE(IsShown(window, "group"));
  Tap("shang");
  Settle();
  EXPECT_TRUE(IsShown(window, "intel"));
  EXPECT_FALSE(ButtonAt(window->root->At("intel"), "shang")->isVisible());
  EXPECT_EQ(server.Sent<TopPvpTallyRequest>().size(), asked);  // past stages have no open stakes
}

TEST_F(TournamentWindowsTest, TheCurrentStageShowsWithTheOwnStakes) {
  const auto window = OpenCourse();
  // Settles before reading, so it gives the page that is left after the answer, not the one asked
  // for.
  const auto turn = [&](const char* button) {
    Tap(button);
    Settle();
    return LabelOf(window, "finals/title_label");
  };
  // Holds for the way forward. The current page needs the own stakes, so it isn't turned to while
  // they are refused.
  server.Refuse<TopPvpTallyRequest>();
  EXPECT_EQ(turn("shang"), "loc_toparena_course_substage_5");
  EXPECT_EQ(turn("xia"), "loc_toparena_course_substage_5");
  // Time alone must not change the panel either, which keeps the look of the past stage.
  Run(2);
  EXPECT_EQ(window->root->At("finals/panel_anim")->getSkin(), "skin1") << "not yet that of the own matches";
  server.Reply<TopPvpTallyRequest>({});
  EXPECT_EQ(turn("xia"), "loc_toparena_course_substage_6") << "asked again";
  EXPECT_EQ(window->root->At("finals/panel_anim")->getSkin(), "skin2");
  // Back and forth once more: the page can be reached again after the first success.
  turn("shang");
  EXPECT_EQ(turn("xia"), "loc_toparena_course_substage_6");
}

TEST_F(TournamentWindowsTest, APickedGroupIsNamedAtOnce) {
  Text("loc_toparena_course_group_1", "Group {0}");
  SetStage("GROUP_QUARTER_FINAL", 0);
  // Two empty groups are enough to fill the drop-down list, as only the names are looked at.
  Arena().groupStage = {{1, {}}, {2, {}}};
  const auto window = OpenCourse();
  Settle();
  EXPECT_EQ(LabelOf(window, "group/group_label"), "Group A");
  Tap(window->root->At("group/group_btn"));
  Tap(GetChoice(window, "group/group_anim", 1));
  // Read without Settle() in between, so the name can't have waited for an answer.
  EXPECT_EQ(LabelOf(window, "group/group_label"), "Group B");
}

TEST_F(TournamentWindowsTest, TheHallNamesWhatWasPickedAndKeepsWhatCameLast) {
  // Plain patterns make the labels show their arguments: the period and the date in one, the
  // zone's index in the other.
  Text("loc_toparena_hall_4", "{0} {1}");
  Text("loc_toparena_hall_5", "Zone {0}");
  const auto window = OpenTournament(false);
  // Puts zone, period, date and first player into one line, so one comparison shows which of them
  // have changed and which haven't.
  const auto getLine = [&] {
    return LabelOf(window, "hall/zone_label") + ": " + LabelOf(window, "hall/time_label") + " " +
           LabelOf(window, "hall/role1/name_label");
  };
  const std::string nobody = "loc_toparena_hall_10";
  EXPECT_EQ(getLine(), "Zone 1: 3 1970/01/01 " + nobody);
  // The start is one day in milliseconds, which reads as 1970/01/02.
  server.Reply<TopPvpHistoryRequest>({.player = {Arena().mass[8].player}, .timing = {86'400'000, 60}});
  Tap("shang");
  // Before the answer the period is the one picked, while date and player are still those shown
  // before.
  EXPECT_EQ(getLine(), "Zone 1: 2 1970/01/01 " + nobody);
  Settle();
  EXPECT_EQ(getLine(), "Zone 1: 2 1970/01/02 P8");
  // A refused answer leaves the zone picked in its label, and below it what came last.
  server.Refuse<TopPvpHistoryRequest>();
  Tap("zone");
  Tap(GetChoice(window, "hall/zone_anim", 1));
  Settle();
  EXPECT_EQ(getLine(), "Zone 2: 2 1970/01/02 P8");
  server.Reply<TopPvpHistoryRequest>({.player = {Arena().mass[7].player}, .timing = {2 * 86'400'000, 60}});
  // A new period brings the hall back to the own zone and to the newest period, whatever had been
  // picked.
  Arena().periodId = 4;  // midnight
  PostEvent(EVENT_TYPE::e_event_type_top_arena_update_view);
  Settle();
  EXPECT_EQ(getLine(), "Zone 1: 4 1970/01/03 P7");

  // It stays, and can be used, until a view of the course has come.
  server.Refuse<TopPvpTallyRequest>();
  Tap("tag", "2");
  Settle();
  Tap("shang");
  EXPECT_EQ(getLine(), "Zone 1: 3 1970/01/03 P7");
}

TEST_F(TournamentWindowsTest, TheMassElectionIsRankedOnceItsTeamsAreLocked) {
  // Two seconds before the teams are locked.
  SetStage("MASS_ELECTION", 98);
  // More wins go first, so player 3 leads in spite of his single kill. Players 1 and 2 are equal
  // in wins and kills, and the shorter time puts 2 before 1.
  Arena().mass[1].massStat = {.winCount = 5, .killed = 10, .time = 320};
  Arena().mass[2].massStat = {.winCount = 5, .killed = 10, .time = 300};
  Arena().mass[3].massStat = {.winCount = 6, .killed = 1, .time = 900};
  // With a first team in place no missing team is asked for.
  Arena().form[1].hero = {{1, 5}};
  const auto window = OpenCourse();
  EXPECT_TRUE(IsShown(window, "list"));
  // Passes second 100 while the window is open, so it has to go over from the list to the ranking
  // by itself.
  Run(4);
  ASSERT_TRUE(IsShown(window, "intel"));
  const auto list = ListIn(window->root->At("intel/slider"));
  EXPECT_EQ(list->ShowRow(0)->At("name_label")->getString(), "{C=#ffffff}P3");
  EXPECT_EQ(list->ShowRow(1)->At("name_label")->getString(), "{C=#ffffff}P2");

  // A copy, so that the new win count reaches the window through the reply alone and not through
  // the record it already has.
  const auto now = MakeRef<TopArenaRecord>(Arena());  // the own zone, as the server has it by now
  now->mass[1].massStat.winCount = 7;
  server.Reply<TopPvpZoneRequest>({now});
  Tap("zone");
  // Picking the own zone again asks the server as well, and the 7 wins then put player 1 first.
  Tap(GetChoice(window, "intel/zone_anim", 0));
  Settle();
  EXPECT_EQ(list->ShowRow(0)->At("name_label")->getString(), "{C=#ffffff}P1");
}

TEST_F(TournamentWindowsTest, ABracketFollowsFromItsWinners) {
  SetStage("LAST_FINAL", 0);
  TopPvpBracket& bracket = Arena().groupFinal;
  // Quarter finals are won by 1, 4, 5 and 8, who meet in the semi-finals. From there 4 and 5 go on
  // to the final, while 1 and 8 play for the third place, still undecided.
  bracket.quarter = {Match(1, 2, 1), Match(3, 4, 4), Match(5, 6, 5), Match(7, 8, 8)};
  bracket.semi = {Match(1, 4, 4), Match(5, 8, 5)};
  bracket.last = Match(4, 5, 5);
  bracket.last2 = Match(1, 8, 0);
  const auto window = OpenCourse();
  Settle();
  const Ref<Node> view = window->root->At("finals");
  // Writes a 1 for each lit line and a 0 for the others. Each match has two lines, left player
  // first, so a win by the left gives 10 and by the right 01.
  const auto winners = [&](const std::string& lines, int count) {
    std::string won;
    for (int i = 1; i <= count; ++i) {
      won += view->At(lines + std::to_string(i))->getCurrentAnimation() == "activation" ? "1" : "0";
    }
    return won;
  };
  // The winners are left, right, left, right: 10 01 10 01.
  EXPECT_EQ(winners("quarter_line", 8), "10011001");
  EXPECT_EQ(winners("semi_line", 4), "0110");
  EXPECT_EQ(winners("final_line", 2), "01");
  EXPECT_EQ(view->At("champion_line")->getCurrentAnimation(), "activation");
  EXPECT_EQ(view->At("champion/name_label")->getString(), "{C=#899ab2}P5");
  EXPECT_EQ(view->At("third_label")->getString(), "loc_toparena_course_text3");
  server.Reply<TopPvpTallyRequest>({});
  // The other zone comes without matches. The champion's name must be emptied then, or it would
  // seem to belong to that zone.
  server.Reply<TopPvpZoneRequest>({MakeRef(TopArenaRecord{.stage = "LAST_FINAL", .gid = kOther})});
  Tap("zone");
  Tap(GetChoice(window, "finals/zone_anim", 1));
  Settle();
  EXPECT_EQ(view->At("champion/name_label")->getString(), "");
  // Stands for a refresh from the server: a new record takes the old one's place. The view returns
  // to the own zone, and the matches already known are kept although the new record has none.
  const auto next = MakeRef<TopArenaRecord>(Arena());
  next->groupFinal = {};  // a refresh may leave the matches out
  gActivityData.activities[kActivity]->topArena = next;
  PostEvent(EVENT_TYPE::e_event_type_top_arena_update_view);
  Settle();
  EXPECT_EQ(view->At("champion/name_label")->getString(), "{C=#899ab2}P5");
  Tap("chakan", "8");
  Settle();
  EXPECT_EQ(server.Sent<TopPvpTallyRequest>().back().subGrpIndex, 2);
  EXPECT_TRUE(IsOpen("topPvp_cheer"));
}

TEST_F(TournamentWindowsTest, ALookAtAnotherZoneLeavesTheOwnTeamsAlone) {
  Arena().form[1].hero = {{1, 501}};
  Own(501, 1);
  const auto window = OpenCourse();
  // Carries no teams. If the look at the other zone replaced the own record, the editor would show
  // the first place empty.
  TopPvpZoneReply foreign{
      MakeRef(TopArenaRecord{.stage = "SEMI_FINAL", .gid = kOther, .groupIndex = Arena().groupIndex})};
  server.Reply<TopPvpZoneRequest>(foreign);
  Tap("zone");
  Tap(GetChoice(window, "finals/zone_anim", 1));
  Settle();
  EXPECT_EQ(server.Sent<TopPvpZoneRequest>().back().groupId, kOther);
  EXPECT_EQ(LabelOf(window, "finals/zone_label"), "loc_toparena_hall_5");
  // Opens the editor from the page that still shows the foreign zone.
  Tap("btn", "2");
  ASSERT_TRUE(IsOpen("topPvp_embattle"));
  EXPECT_EQ(Window("topPvp_embattle")->root->At("base1")->getSkin(), "ordinary");
}

TEST_F(TournamentWindowsTest, AZoneThatDoesntComeLeavesTheMatchesOnShow) {
  Text("loc_toparena_hall_5", "Zone {0}");
  const auto window = OpenCourse();
  // The label keeps the zone picked, before and after the failed answer. The matches are still the
  // own ones, so a stake must be asked for in the own zone: the request has to follow the matches
  // and not the label.
  const auto pick = [&] {
    Tap("zone");
    Tap(GetChoice(window, "finals/zone_anim", 1));
    EXPECT_EQ(LabelOf(window, "finals/zone_label"), "Zone 2");
    Settle();
    EXPECT_EQ(LabelOf(window, "finals/zone_label"), "Zone 2");
    Tap("zhuwei");
    EXPECT_EQ(server.Sent<TopPvpCheerListRequest>().back().groupId, kZone);
    Settle();
    Close("topPvp_cheer_list");
  };
  // Three ways to get nothing: a refusal, an answer that can't be read, and one that can be read
  // but holds no zone.
  server.Refuse<TopPvpZoneRequest>();
  pick();
  server.Garble<TopPvpZoneRequest>();
  pick();
  server.Reply<TopPvpZoneRequest>({});
  pick();
}

TEST_F(TournamentWindowsTest, TwoQuickTapsLeaveTheCityItsResources) {
  const auto bar = Open(ResourceBarParam{});
  // Remembered before anything opens. The bar has to come back to exactly this look at the end.
  const std::string look = bar->root->getSkin();
  gCorpsData.corpsId = 7;  // the store then asks for the members, too, without an overlay
  // Two openings before any answer. If the second took the changed bar for the original one,
  // closing would bring back the wrong look.
  for (int tap = 0; tap < 2; ++tap) OpenTopPvpMainView(32);
  Settle();
  ASSERT_TRUE(IsOpen("topPvp_main"));
  if (IsOpen("topPvp_win_or_fail")) Tap("guanbi");
  Run(0.1);
  Close("topPvp_embattle");
  // Keeps the store waiting, so that the second tap falls between the first one and its answer.
  server.Hold<CorpsMembersRequest>();
  Tap("shangdian");
  Run(1);
  Tap("shangdian");
  server.Release<CorpsMembersRequest>();
  Settle();
  Tap("back");
  // Leaving the store brings back the bar of the main window, and closing that one the bar from
  // before.
  EXPECT_EQ(bar->root->getSkin(), "skin1");
  Close("topPvp_main");
  EXPECT_EQ(bar->root->getSkin(), look);
}

TEST_F(TournamentWindowsTest, ATeamIsEditedWhileItMayBe) {
  // Seven heroes of different models and one double. Five stand in the first team, which fills it,
  // and 507 in the second, so 506 is the one who is free.
  for (std::int64_t id = 1; id <= 7; ++id) Own(500 + id, id);
  Own(508, 1);  // a second hero of a model
  Arena().form[1].hero = {{1, 501}, {2, 502}, {3, 503}, {4, 504}, {5, 505}};
  Arena().form[2].hero = {{1, 507}};
  // Once teams are locked a tap changes nothing and gives the reason.
  Open(TopPvpEmbattleParam{.actId = kActivity, .stateNum = TopPvpClock::kLocked});
  Tap(Slot(1));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_toparena_course_text5"});
  Forget();
  const auto window = Open(TopPvpEmbattleParam{.actId = kActivity, .stateNum = TopPvpClock::kTeams});
  const auto list = ListIn(window->root->At("slider"));
  // Knows two cases only. For model 6 it taps the first hero without a remark, for another model
  // the first one marked as not to be placed. It doesn't look for the model itself, so other
  // numbers would mislead.
  const auto tapHero = [&](std::int64_t model) {
    for (int row = 0; row < list->GetRowCount(); ++row) {
      for (const char* cell : {"hero_anim1", "hero_anim2"}) {
        const Ref<Node> head = list->ShowRow(row)->At(cell);
        if (!head->isVisible() ||
            head->At("state_label")->getString() != (model == 6 ? "" : "loc_troops_setting_cannot_set"))
          continue;
        Tap(ButtonAt(head, "hero"));
        return;
      }
    }
    FAIL() << "no such hero";
  };
  // The free hero finds no place, as the five are taken. The barred one is refused because his
  // model is already in use.
  tapHero(6);
  tapHero(1);
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_troops_setting_no_space", "loc_troops_setting_same_hero"}));
  Forget();
  Tap(Slot(2));
  Settle();
  EXPECT_TRUE(Messages().empty());
  // The place is missing from the request altogether, not sent with an empty hero.
  EXPECT_EQ(server.Sent<TopPvpTeamRequest>().back().form.hero.count(2), 0u);
  tapHero(6);
  Settle();
  EXPECT_EQ(Arena().form[1].hero.at(2), 502);  // the first free hero is he again
  Tap("tag", "2");
  // The second team has a single hero, and the last one can't be taken out.
  Forget();
  Tap(Slot(1));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_troops_setting_no_hero"});
}

TEST_F(TournamentWindowsTest, ASavedTeamShowsAlsoInTheNextWindow) {
  for (const std::int64_t id : {1, 2}) Own(500 + id, id);
  Arena().form[1].hero = {{1, 501}, {2, 502}};
  Open(TopPvpEmbattleParam{.actId = kActivity, .stateNum = TopPvpClock::kTeams});
  // Taking a hero out sends a request. The window is closed before its answer arrives.
  Tap(Slot(2));
  Close("topPvp_embattle");
  const auto window = Open(TopPvpEmbattleParam{.actId = kActivity, .stateNum = TopPvpClock::kTeams});
  // The team changes with the answer and not with the tap, so the new window opens with the old
  // team. The answer then has to reach this window, although another one sent the request.
  EXPECT_EQ(window->root->At("base2")->getSkin(), "ordinary");
  Settle();
  EXPECT_EQ(window->root->At("base2")->getSkin(), "activation");
}

TEST_F(TournamentWindowsTest, WhoIsDraggedBackStaysWhereHeWas) {
  for (const std::int64_t id : {1, 2, 3}) Own(500 + id, id);
  Arena().form[1].hero = {{1, 501}, {2, 502}};
  const auto window = Open(TopPvpEmbattleParam{.actId = kActivity, .stateNum = TopPvpClock::kTeams});
  // Tested are a hero in his place and the one who is still free in the list, each with the area
  // on which dropping him changes nothing: his own place and the whole list.
  const Ref<Node> slot = Slot(1), list = window->root->At("slider"),
                  candidate = ButtonAt(ListIn(list)->ShowRow(1)->At("hero_anim1"), "hero");
  for (const auto& [button, place] : {std::pair(slot, slot), std::pair(candidate, list)}) {
    const Rect box = place->GetWorldBoundingBox();
    const Point start{box.x + 9, box.y + 9};
    host::TouchDown(start, button);
    // Goes well off the area and back again, so the drag really begins before it is given up.
    host::TouchMove({start.x + 900, start.y});
    host::TouchMove(start);
    host::TouchUp();
    EXPECT_TRUE(server.Sent<TopPvpTeamRequest>().empty());
    // A tap has to work afterwards, which shows that the drag has left the button neither moved
    // nor dead. It sends exactly one request.
    Tap(button);
    EXPECT_EQ(server.Sent<TopPvpTeamRequest>().size(), 1u);
    Settle();
    // Empties the list of requests, so the second round counts from zero again.
    Forget();
  }
}

TEST_F(TournamentWindowsTest, EachAnswerBringsTheTopEightOfItsZone) {
  Text("loc_toparena_hall_5", "Zone {0}");
  // Opened with two players, a number that differs from the one player in the reply, so the row
  // count tells which list is on show.
  const auto window = Open(TopPvpRankParam{
      .playerList = {Arena().mass[1].player, Arena().mass[2].player},
      .groupIndex = Arena().groupIndex,
      .zone = kZone,
      .actId = kActivity});
  const auto isOpen = [&] { return ListIn(window->root->At("zone_anim"))->isVisible(); };
  const auto pick = [&](int row) {
    Tap(GetChoice(window, "zone_anim", row));
    return LabelOf(window, "zone_label");
  };
  const auto count = [&] { return ListIn(window->root->At("slider"))->GetRowCount(); };
  Tap("zone");
  // After a refusal the label names the zone picked, but the old rows remain and the menu stays
  // open for another choice. An answer fills the rows and closes the menu.
  server.Refuse<TopPvpTopEightRequest>();
  EXPECT_EQ(pick(1), "Zone 2");
  Settle();
  EXPECT_EQ(LabelOf(window, "zone_label"), "Zone 2");
  EXPECT_EQ(count(), 2);
  EXPECT_TRUE(isOpen());
  server.Reply<TopPvpTopEightRequest>({.player = {Arena().mass[8].player}});
  EXPECT_EQ(pick(0), "Zone 1");
  Settle();
  EXPECT_EQ(count(), 1);
  EXPECT_FALSE(isOpen());
}

TEST_F(TournamentWindowsTest, FightsThatHaveBegunMeanwhileCanBeFought) {
  // Teams are locked, and two seconds later the fights begin.
  SetStage("MASS_ELECTION", 148);
  Arena().massOpponent[1] = {.pid = 1, .index = 1};
  OpenCourse();
  // The tap falls before the fights. Holding the answer for three seconds moves them into the
  // past, so the decision has to use the time at which the answer arrives.
  server.Hold<ActivityDetailRequest>();
  Tap("zhandou");
  Run(3);
  server.Release<ActivityDetailRequest>();
  Settle();
  ASSERT_TRUE(IsOpen("topPvp_battle"));
  // The opponent has no team in the record, and his row says so.
  EXPECT_EQ(ListIn(Window("topPvp_battle")->root->At("slider"))->ShowRow(0)->At("empty_label")->getString(),
            "loc_toparena_lineup_none");
}

TEST_F(TournamentWindowsTest, FightsOfHeroesAreCountedDown) {
  SetStage("MASS_ELECTION", 150);
  // Three opponents, of whom only the first has a result so far.
  for (int i = 1; i <= 3; ++i) Arena().massOpponent[i] = {.pid = i, .index = 4 - i};
  Arena().massOpponent[1].form = TopPvpMassForm{.win = true};
  const std::int64_t now = ServerSeconds();
  // The fights began 15 seconds ago and take 10 seconds each, so the second is going on and the
  // third starts in 5. The fight already won stands in the last row.
  const auto window = Open("topPvp_battle", TopPvpBattleParam{kActivity, TopPvpClock::kBattle, now - 15});
  const auto list = ListIn(window->root->At("slider"));
  const auto state = [&](int row) { return list->ShowRow(row)->At("state_anim"); };
  EXPECT_EQ(state(0)->At("time_label")->getString(), "loc_topsiege_in_battle");
  Step();
  EXPECT_EQ(state(1)->At("time_label")->getString().find("loc_topsiege_batle_time"), 0u);
  EXPECT_EQ(state(2)->getSkin(), "win");
  const auto asked = server.Sent<ActivityDetailRequest>().size();
  // At second 23 the third fight has begun. The end of the second one makes the window ask for the
  // results once, not at each tick.
  Run(8);
  EXPECT_EQ(server.Sent<ActivityDetailRequest>().size(), asked + 1);
  EXPECT_EQ(state(1)->At("time_label")->getString(), "loc_topsiege_in_battle");
}

TEST_F(TournamentWindowsTest, TheTeamsOfAMatchAreLookedAtOnceTheyAreLocked) {
  TopPvpCheerParam param{.match = Match(1, 2, 0), .stage = 6, .mass = Arena().mass};
  // Gives the right side one hero in its second team, which makes card1 of team2 the card to look
  // at.
  param.match.right.form[2].hero[1].modelId = 3;
  for (const int phase : {TopPvpClock::kTeams, TopPvpClock::kLocked}) {
    // While teams are open, the card is hidden and a text stands in its place. Once they are
    // locked, the card is shown and a tap on it opens a tip.
    param.stateNum = phase;
    const Ref<Node> side = Open(param)->root->At("player2"), card = side->At("team2/card1");
    const bool isLocked = phase == TopPvpClock::kLocked;
    EXPECT_EQ(card->isVisible(), isLocked);
    EXPECT_EQ(side->At("empty_label2")->getString(), isLocked ? "" : "loc_toparena_cheer9");
    if (isLocked) Tap(card);
    EXPECT_EQ(IsOpen("floating_window"), isLocked);
  }
}

TEST_F(TournamentWindowsTest, StakesStayWithinTheCoins) {
  TopPvpCheerParam param{
      .match = Match(1, 2, 0),
      .address = {.actId = kActivity},
      .stage = 6,
      .stateNum = TopPvpClock::kTeams,
      .mass = Arena().mass};
  // Both sides already have stakes, 10 and 20, so there is a share to show.
  param.reply.encourage = {{1, {1, 10}}, {2, {2, 20}}};
  const auto window = Open(param);
  EXPECT_EQ(LabelOf(window, "player1/share_label"), "loc_toparena_cheer2");
  Tap(window->root->At("player1/cheer_anim/cheer_btn"));
  // Without coins the tap gives a message and no dialog. The coins are added after this.
  EXPECT_EQ(Messages().size(), 1u);  // no coins
  ModifyItemNum(kCheerCoin, 35);
  Tap(window->root->At("player2/cheer_anim/cheer_btn"));
  const Ref<Node> dialog = Window("topPvp_cheer_num")->root;
  const auto box = RefCast<EditBox>(dialog->At("stake_box")->getChildren().front());
  ASSERT_TRUE(box);
  // The number is shown by the edit box, so the label beneath it has to be hidden or both would be
  // seen.
  EXPECT_FALSE(dialog->At("number_label")->isVisible());
  // Minus doesn't go below 10. The button for the maximum gives 30 out of 35 coins, as it counts
  // in tens, while a number typed in, like 27, needn't be a multiple.
  Tap(dialog->At("minus_btn"));
  EXPECT_EQ(box->getString(), "10");
  Tap(dialog->At("max_btn"));
  EXPECT_EQ(box->getString(), "30");
  dialog->At("stake_box")->setPosition(50, 20);  // its label's place
  const Rect place = box->GetWorldBoundingBox();
  host::TouchPoint({place.x + 1, place.y + 1});
  EXPECT_EQ(host::GetTouchedBox(), box);
  Type(box, "27");
  EXPECT_FALSE(host::GetTouchedBox());
  // A refusal costs nothing, and the dialog stays open for the second try. Coins are taken when
  // the stake is accepted: 35 - 27 = 8.
  server.Refuse<TopPvpCheerRequest>();
  Tap(dialog->At("confirm_btn"));
  Settle();
  EXPECT_EQ(GetItemNum(kCheerCoin), 35);
  server.Reply<TopPvpCheerRequest>({});
  Tap(dialog->At("confirm_btn"));
  Settle();
  EXPECT_EQ(server.Sent<TopPvpCheerRequest>().back().targetPid, 2);
  EXPECT_EQ(server.Sent<TopPvpCheerRequest>().back().score, 27);
  EXPECT_EQ(GetItemNum(kCheerCoin), 8);
  EXPECT_FALSE(IsOpen("topPvp_cheer_num"));
}

TEST_F(TournamentWindowsTest, OddsStandBesideTheirStakes) {
  Text("loc_toparena_cheer16", "{0}");
  const auto window = Open(TopPvpCheerListParam{
      {{.leftSupportAmount = 100, .rightSupportAmount = 900, .leftHisMaxPower = 1e5, .rightHisMaxPower = 3e5}}});
  const Ref<Node> row = ListIn(window->root->At("slider"))->ShowRow(0);
  EXPECT_EQ(row->At("player1/odds_label")->getString(), "8.50");
  EXPECT_EQ(row->At("player2/odds_label")->getString(), "1.10");
}

TEST_F(TournamentWindowsTest, AReportTellsThePlayersResult) {
  const auto fight = MakeRef<BattleReportRecord>();
  fight->reportId = 4;
  // The player is the defender and no win is set for the attacker, so the fight is the player's.
  // His name stands first although he was attacked.
  fight->attacker.player = Arena().mass[1].player.player;
  fight->defender.player = Arena().mass[kMe].player.player;
  fight->defender.heroes = {
      {.modelId = 1, .stat = HeroStatRecord{30, 0, 0}}, {.modelId = 2, .stat = HeroStatRecord{10, 0, 0}}};
  Text("loc_report_time", "{0} ago");
  // 125 seconds ago, which is told in whole minutes as 2.
  fight->createdAt = ServerMilliseconds() - 125'000;
  // The second report is null; the checks look at the first row.
  const auto window = Open(TopPvpReportParam{{fight, Ref<BattleReportRecord>()}, kActivity});
  const auto row = ListIn(window->root->At("slider"))->ShowRow(0);
  EXPECT_EQ(row->getSkin(), "win");
  EXPECT_EQ(row->At("name_label1")->getString(), "P77");
  EXPECT_EQ(row->At("time_label")->getString(), "2loc_minute_long ago");
  Tap(ButtonAt(row->At("team_anim1/card2"), "hero"));
  EXPECT_TRUE(IsOpen("floating_window")) << "who he is";
  Tap(ButtonAt(row, "tongji"));
  const auto heroes = ListIn(Window("topPvp_battle_data")->root->At("slider"));
  // Two heroes on the player's side make two rows. The attacker has none, so his cell beside them
  // is hidden.
  ASSERT_EQ(heroes->GetRowCount(), 2);
  EXPECT_EQ(heroes->ShowRow(0)->At("hero_anim1/bar1")->getContentSize().width, 45);
  EXPECT_FALSE(heroes->ShowRow(0)->At("hero_anim2")->isVisible());
}

TEST_F(TournamentWindowsTest, AMatchOfHeroesHasOneWinnerAFight) {
  TopPvpSeeParam param{.actId = kActivity};
  // The left side wins two fights, and the third falls to the right, hence 2:1. The score is
  // worked out from the left's results, as the right has none entered.
  param.report.left.form[1].win = true;
  param.report.left.form[2].win = true;
  param.report.left.form[1].time = 75;
  const auto window = Open(param);
  EXPECT_EQ(LabelOf(window, "score_label"), "2:1");
  // 75 seconds are written as 01:15.
  EXPECT_EQ(LabelOf(window, "battle1/side1/time_label"), "01:15");
  // There is nothing to play back for this fight, so the tap gives a message.
  Tap(window->root->At("battle1/replay_btn1"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_topsiege_battle_tips"});
}

TEST_F(TournamentWindowsTest, TheLastRewardOfARankStandsFirst) {
  // Row 3 has another type and must not be listed. The others come in the order of their ids and
  // not of the table.
  Config("ct_toparena_rank",
         "id,type,rank,rank_text,reward\n2,100,4_10,many,\"161340036,3\"\n3,200,1_1,other,\n"
         "1,100,1_1,one,\"161340036,1|161340036,2\"");
  // Its buttons may lie within the icons or beside them.
  Layout(R"({"popup_reward_show_chiefcommander_battle_res.ani": {"nodes": {
      "icon1/b": {"button": "item"}, "icon2": {}, "b2": {"button": "item", "face": "icon2"}}}})");
  const auto ranks = ListIn(Open("topPvp_reward", TopPvpMainParam{.actId = kActivity})->root->At("slider"));
  // The rank 4_10 is written as 4~10, while 1_1 has equal ends and shrinks to 1.
  ASSERT_EQ(ranks->GetRowCount(), 2);
  const Ref<Node> first = ranks->ShowRow(0), many = ranks->ShowRow(1);
  EXPECT_EQ(first->getSkin() + first->At("number_label")->getString(), "first1");
  EXPECT_EQ(many->getSkin() + many->At("number_label")->getString(), "fourth4~10");
  // The tag is the reward's number: the second of the two stands in the first icon.
  EXPECT_EQ(first->At("icon1")->getTag(), 2);
  EXPECT_TRUE(many->At("icon1")->isVisible());
  // With one reward the second icon is hidden, and so must be the button belonging to it, which
  // lies beside the icon and wouldn't vanish with it.
  EXPECT_FALSE(many->At("icon2")->isVisible());
  EXPECT_FALSE(many->At("b2")->isVisible());
  Tap(first->At("b2"));
  EXPECT_TRUE(IsOpen("floating_window"));
}

TEST_F(TournamentWindowsTest, TheStoreAsksOnceASecondWhenItBeginsAnew) {
  // The time left is in milliseconds, so the shop begins anew after 5 seconds.
  gShopData.shopCache[11] = MakeRef(ShopRecord{.shopId = 11, .remainTime = 5'000});
  Open("topPvp_store", TopPvpMainParam{.actId = kActivity});
  const auto count = [&] { return server.Sent<SingleShopRequest>().size(); };
  // Counted after opening, since the window may ask when it opens. After 3.5 seconds nothing may
  // have been added.
  const std::size_t asked = count();
  Run(3.5);
  EXPECT_EQ(count(), asked);
  // The answer says that no time is left, so the store has to ask again. The next 3 seconds pass
  // second 5, and from there it asks about once a second. The upper limit would be broken by
  // asking at each frame.
  server.Reply<SingleShopRequest>({MakeRef(ShopRecord{.shopId = 11, .remainTime = 0})});
  Run(3);
  EXPECT_GE(count(), asked + 2);
  EXPECT_LE(count(), asked + 4);
}

}  // namespace
