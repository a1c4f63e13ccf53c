// The hero arena's home and what opens from it, up to the choice of a rival.
#include "game/arena/data_hero_arena.h"
#include "game/arena/hero_arena_messages.h"
#include "game/battle/battle_messages.h"
#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/server_timing.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kMe = 7, kOwnServer = 1, kOtherServer = 2;

// Starts each test from an arena that can be used at once: a defence is lined up, two challenges
// are free and the period has an hour to run. Tests then take away the condition they are about,
// so a changed default here can send others into a dialog or a fetch.
class ArenaWindowsTest : public GameTest {
 protected:
  ArenaWindowsTest() {
    Config("ct_item", "ID,item_quality,item_icon\n50000,1,a\n50001,2,b\n160240001,4,t");
    // Later numbers come from these rows: 5 is the total in "free 2/5", 20 is the price of the
    // first ticket, and the 30 is why the rivals test runs for 31 seconds before it asks again.
    Config("ct_wrestle_config", "id,value\n1,5\n2,10\n3,\"20,40\"\n9,30");
    // The first rival on display takes row 3, hence the "+20" and the rivalConfigId 3 that other
    // tests expect for him.
    Config("ct_wrestle", "id,attack_win_attacker_score\n1,10\n2,15\n3,20");
    Config("ct_wrestle_score_reward",
           "id,score,item_reward\n1,20,\"50000,5\"\n2,60,\"50000,3\"\n3,120,\"50001,1\"\n4,300,\"50001,2\"");
    Text("loc_commander_battle_rank_200", "{0}.");
    Text("loc_commander_battle_rank_over_200", "{0}-{1}");
    Text("loc_commander_battle_my_rank", "own {0}");
    Text("loc_commander_battle_free_times", "free {0}/{1}");
    Text("loc_commander_battle_countdown", "{0}");
    DataPlayer.id = kMe;
    EnterScene();
    gEmbattleData.defendList = {{1, 100}};
    gHeroArenaData.challengeFree = 2;
    // With 70 points the reward at 20 is claimed, the one at 60 can be claimed, and those at 120
    // and 300 are out of reach, so three states are on show together.
    gHeroArenaData.selfInfo = {.rewardScore = 70, .rewardClaimed = {1}};
    gHeroArenaData.groupInfo.endAt = ServerSeconds() + 3600;
    gHeroArenaData.groupInfo.groupType = "group";
    Forget();
  }

  // The id decides the rest: Entry(4, ...) is called P4, has a power of 4000 and plays on
  // kOwnServer, as even ids do. An alliance of 0 means none.
  static Ref<HeroArenaEntry> Entry(std::int64_t id, std::int64_t score, std::int64_t alliance = 0) {
    HeroArenaEntry entry;
    entry.player = MakeRef(PlayerSimpleRecord{
        .playerId = id,
        .name = "P" + std::to_string(id),
        .power = 1000 * id,
        .serverId = id % 2 == 0 ? kOwnServer : kOtherServer,
        .alliId = alliance});
    entry.score = score;
    return MakeRef<HeroArenaEntry>(entry);
  }
  static std::vector<Ref<HeroArenaEntry>> Entries(int count) {
    std::vector<Ref<HeroArenaEntry>> entries;
    // Scores fall as ids rise, 999, 998 and so on, so the player with id n also holds rank n, and
    // from seven entries on kMe is among them.
    for (int i = 1; i <= count; ++i) entries.push_back(Entry(i, 1000 - i));
    return entries;
  }
  // Finds the window anew on each call, so it still reaches the right one after a close and
  // reopen, where a kept reference would point to the old window.
  Ref<Node> Part(WindowKey window, const std::string& path) const { return Window(window)->root->At(path); }
  static int CountButtons(const Ref<Node>& node, const std::string& type) {
    int count = node->buttonType() == type ? 1 : 0;
    for (const auto& child : node->getChildren()) count += CountButtons(child, type);
    return count;
  }
};

// ---- The home ----

TEST_F(ArenaWindowsTest, TwoQuickTapsOpenOneArena) {
  server.Reply<HeroArenaRequest>({});
  const auto bar = Open(ResourceBarParam{});
  const std::string look = bar->root->getSkin();
  // Both requests go out before an answer has come. That they open one arena shows further down,
  // where a single tap on back_btn leaves none open.
  for (int tap = 0; tap < 2; ++tap) RequestOpenHeroArenaWindow();
  Settle();
  EXPECT_NE(bar->root->getSkin(), look);
  Open("hero_arena_reward");
  // The bar has to remember a look for each window that asked for one. Closing the arena brings
  // back recruit2, and closing the reward window brings back the look from the start.
  Open(ResourceBarParam{.skinName = "recruit2", .frontWindowId = 463});
  RequestOpenHeroArenaWindow();  // a jump leads from a window above it back to it
  Settle();
  EXPECT_EQ(bar->root->getSkin(), "arena");
  Tap(Window("hero_arena")->root->At("left_top/back_btn"));
  EXPECT_FALSE(IsOpen("hero_arena"));
  EXPECT_EQ(bar->root->getSkin(), "recruit2");
  Close("hero_arena_reward");
  EXPECT_EQ(bar->root->getSkin(), look);
}

TEST_F(ArenaWindowsTest, AScoreRewardIsClaimedOnce) {
  server.Reply<HeroArenaScoreRewardRequest>({MakeRef(Award{.items = {{50000, 3}}})});
  auto arena = Open("hero_arena");
  // arena is captured by reference, so after the window is reopened below the same lambda reads
  // the new one.
  const auto look = [&](int place) {
    return arena->root->At("reward_anim" + std::to_string(place) + "/prop_anim")->getSkin();
  };
  EXPECT_EQ(look(1) + " " + look(2) + " " + look(3), "reward_complete effects reward");
  EXPECT_FALSE(arena->root->At("reward_anim5")->isVisible());
  Tap(Part("hero_arena", "reward_anim3/prop_anim"));  // out of reach: what it is
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");
  server.Refuse<HeroArenaScoreRewardRequest>();
  Tap(Part("hero_arena", "reward_anim2/prop_anim"));
  Settle();
  EXPECT_EQ(look(2), "effects");
  server.Reply<HeroArenaScoreRewardRequest>({MakeRef(Award{.items = {{50000, 3}}})});
  Tap(Part("hero_arena", "reward_anim2/prop_anim"));
  // Two taps, leaving and reopening happen while one claim is under way. The two requests counted
  // below are the refused one and this one, and 3 items rather than 6 show that the award was
  // booked once.
  Tap(Part("hero_arena", "reward_anim2/prop_anim"));
  arena->GoBack();
  arena = Open("hero_arena");  // before the answer
  Settle();
  EXPECT_EQ(server.Sent<HeroArenaScoreRewardRequest>().size(), 2u);
  EXPECT_EQ(look(2), "reward_complete");
  EXPECT_EQ(GetItemNum(50000), 3);
  EXPECT_TRUE(IsOpen("custom_reward"));
}

TEST_F(ArenaWindowsTest, TheScoreBarIsStretchedAtItsBeginning) {
  // The widths follow pieces of different slope. From 51 to 100 a point is worth 0.55 (51 * 0.55 =
  // 28.05), from 100 to 300 it is worth 0.925 (55 + 100 * 0.925 = 147.5 at 200), and beyond 300
  // the bar stays at 240. The scores 50 and 51 stand on either side of a jump.
  const struct {
    std::int64_t score;
    double length;
  } cases[] = {{0, 0}, {50, 18}, {51, 28.05}, {100, 55}, {200, 147.5}, {300, 240}, {900, 240}};
  for (const auto& [score, length] : cases) {
    gHeroArenaData.selfInfo.rewardScore = score;
    EXPECT_NEAR(Open("hero_arena")->root->At("score_bar")->getContentSize().width, length, 0.001) << score;
  }
}

TEST_F(ArenaWindowsTest, TheRankingBeginsWithAPodium) {
  // Two players leave the third place of the podium empty and nobody for the list below it; a tap
  // on the empty place must not open a menu.
  gHeroArenaData.groupInfo.rank = Entries(2);
  auto arena = Open("hero_arena");
  EXPECT_EQ(arena->root->getSkin(), "empty");
  EXPECT_EQ(arena->root->At("rank_anim2")->getSkin(), "second");
  EXPECT_EQ(arena->root->At("rank_anim3")->getSkin(), "third_empty");
  EXPECT_EQ(LabelOf(arena, "rank_anim3/name_label"), "loc_commander_battle_nobody");
  Tap(Part("hero_arena", "rank_anim3/player_head_anim"));
  EXPECT_FALSE(IsOpen("floating_window"));

  gHeroArenaData.groupInfo.rank = Entries(8);
  arena = Open("hero_arena");
  EXPECT_EQ(arena->root->getSkin(), "ordinary");
  const auto list = ListIn(arena->root->At("slider"));
  // Three of the eight stand on the podium, which leaves five rows. Row 0 is therefore rank 4, and
  // row 3 is rank 7, which Entries gives to kMe.
  ASSERT_EQ(list->GetRowCount(), 5);
  EXPECT_EQ(list->ShowRow(0)->At("rank_label")->getString(), "4");
  const auto own = list->ShowRow(3);
  EXPECT_EQ(own->getSkin(), "own");
  Tap(own->At("info_btn"));
  EXPECT_FALSE(IsOpen("floating_window"));  // nobody talks to himself
}

TEST_F(ArenaWindowsTest, APlayerOfTheRankingHasAMenu) {
  gHeroArenaData.groupInfo.rank = {Entry(1, 9), Entry(2, 8, 33)};
  server.On<PrivateChatListRequest>([](const PrivateChatListRequest&) {
    return PrivateChatListReply{gChatData.privateChatList};
  });
  Open("hero_arena");
  for (const auto& [rank, buttons] : {std::pair("1", 3), {"2", 4}}) {  // the second has an alliance
    Tap(Part("hero_arena", std::string("rank_anim") + rank + "/player_head_anim"));
    ASSERT_TRUE(IsOpen("floating_window"));
    EXPECT_EQ(CountButtons(Window("floating_window"), "queren"), buttons);
    Tap("queren");  // to talk to him
    Settle();
    EXPECT_FALSE(IsOpen("floating_window"));
    EXPECT_EQ(gChatData.curPrivatChatTargetId, std::stoi(rank));
    Close("chat");
  }
}

TEST_F(ArenaWindowsTest, TheNextPeriodIsFetchedOnce) {
  HeroArenaReply next;
  next.group.rank = Entries(5);
  // The fetched period is over as soon as it arrives. If that alone set off another fetch,
  // requests would follow one another; the count of 1 after ten more seconds rules this out.
  next.group.endAt = ServerSeconds();  // the server is late
  server.Reply<HeroArenaRequest>(next);
  gHeroArenaData.groupInfo.endAt = ServerSeconds() + 2;
  const auto arena = Open("hero_arena");
  EXPECT_EQ(LabelOf(arena, "own_anim/time_label"), "00:00:02");
  // Half a second after the end nothing has been sent yet: the fetch comes some time after the
  // countdown has reached zero, not with it.
  Run(2.5);
  EXPECT_EQ(server.CountSent<HeroArenaRequest>(), 0);
  EXPECT_EQ(LabelOf(arena, "own_anim/time_label"), "00:00:00");
  Run(10);
  EXPECT_EQ(server.CountSent<HeroArenaRequest>(), 1);
  EXPECT_EQ(ListIn(arena->root->At("slider"))->GetRowCount(), 2);
}

TEST_F(ArenaWindowsTest, ADefenceIsLinedUpAndSaved) {
  Config("ct_hero", "id,type,quality,hp,hp_para,atk_count,true_cd\n1,3,1,900,1,1,1");
  UpdateOneHeroData(MakeRef(HeroRecord{.heroId = 1, .modelId = 1}));
  gEmbattleData.defendList.clear();
  const auto window = Open(EmbattleWindowParam{.curSelectTab = 4});
  EXPECT_FALSE(window->root->At("camp1")->isVisible());
  Tap(ListIn(window->root->At("hero_board/slider"))->ShowRow(0)->At("hero_button"));
  Tap("guanbi");
  Settle();
  EXPECT_EQ(gEmbattleData.defendList, (HeroFormation{{1, 1}}));
  EXPECT_TRUE(Open(EmbattleWindowParam{})->root->At("supply_btn")->isVisible());
}

TEST_F(ArenaWindowsTest, AChallengeNeedsADefenceAndATicket) {
  server.Reply<HeroArenaRivalsRequest>({Entries(3)});
  gEmbattleData.defendList.clear();
  const auto arena = Open("hero_arena");
  EXPECT_EQ(LabelOf(arena, "challenge_btn/btn_label"), "free 2/5");
  Tap(Part("hero_arena", "challenge_btn"));
  EXPECT_TRUE(IsOpen("confirm_dialog"));
  Close("confirm_dialog");

  gEmbattleData.defendList = {{1, 100}};
  gHeroArenaData.challengeFree = 0;
  // Writing challengeFree tells nobody, so the event has to be posted for the label to change. The
  // item count below needs no such help, because the label follows ModifyItemNum by itself.
  PostEvent(EVENT_TYPE::e_event_type_hero_arena_free_challenge_times_update);
  EXPECT_EQ(LabelOf(arena, "challenge_btn/btn_label"), "loc_commander_battle_cost_not_enough");
  Tap(Part("hero_arena", "challenge_btn"));
  EXPECT_TRUE(IsOpen("buy_special_item"));
  Close("buy_special_item");

  ModifyItemNum(Hero_Arena_ItemId, 1);
  EXPECT_EQ(LabelOf(arena, "challenge_btn/btn_label"), "loc_commander_battle_cost_enough");
  Tap(Part("hero_arena", "challenge_btn"));
  arena->GoBack();  // whoever leaves isn't called back
  Settle();
  EXPECT_FALSE(IsOpen("hero_arena_select_rival"));
  Open("hero_arena");
  Tap(Part("hero_arena", "challenge_btn"));
  Settle();
  EXPECT_TRUE(IsOpen("hero_arena_select_rival"));
}

TEST_F(ArenaWindowsTest, NewDefencesAreToldAndShownFirst) {
  gHeroArenaData.notReadDefendReport = 2;
  const auto arena = Open("hero_arena");
  const auto badge = arena->root->At("action_anim2/reddot");
  EXPECT_TRUE(badge->isVisible());
  // The first pass starts with two unread defences and so opens on the second tab; it leaves none
  // unread, and the next pass opens on the first.
  for (const char* selected : {"tag_button2", "tag_button1"}) {
    Tap(Part("hero_arena", "action_anim2"));
    Tap(Part("hero_arena", "action_anim2"));  // impatient: the second answer would call them read
    Settle();
    ASSERT_TRUE(IsOpen("hero_arena_report"));
    EXPECT_EQ(Window("hero_arena_report")->root->At(selected)->getSkin(), "select");
    EXPECT_FALSE(badge->isVisible());
    Close("hero_arena_report");
  }
}

// ---- Rewards and ranks ----

TEST_F(ArenaWindowsTest, TheRewardsOfEachRanking) {
  // rank holds the first and last rank of a row, and both rewards hold pairs of id and amount
  // split by a bar. Row 2 has seven items for six places: they are shown in reverse, 7 down to 2,
  // and the 1 drops out.
  Config("ct_wrestle_rank_reward",
         "id,rank_type,rank,item_reward,res_reward\n"
         "1,1,\"1,1\",\"50000,1|50001,2\",\"1,10|2,20\"\n"
         "2,1,\"4,1500\",\"50000,1|50000,2|50000,3|50000,4|50000,5|50000,6|50000,7\",\n"
         "3,2,\"1,10\",\"50000,9\",\n"
         "4,3,\"1,1\",,\"1,5\"");
  gHeroArenaData.selfInfo.selfRank = 4;
  gHeroArenaData.selfInfo.serverRank = 3;  // beyond all rows
  const auto window = Open("hero_arena_reward");
  const auto list = ListIn(window->root->At("slider"));
  // Strips a leading tag in braces from each amount. Without a brace find gives npos, and npos + 1
  // wraps to 0, so the full text is kept.
  const auto counts = [](const Ref<Node>& area) {
    std::string text;
    for (int i = 1; i <= 6; ++i) {
      const auto icon = area->At("item" + std::to_string(i));
      if (icon->isVisible())
        text += icon->At("amount")->getString().substr(icon->At("amount")->getString().find('}') + 1) + " ";
    }
    return text;
  };
  EXPECT_EQ(counts(list->ShowRow(0)), "2 1 20 10 ");
  EXPECT_EQ(list->ShowRow(0)->At("rank_label")->getString(), "1.");
  EXPECT_EQ(list->ShowRow(1)->At("rank_label")->getString(), "4-1,500");
  EXPECT_EQ(list->ShowRow(1)->getSkin(), "other");
  EXPECT_EQ(counts(window->root->At("own_anim")), "7 6 5 4 3 2 ");
  EXPECT_EQ(window->root->At("own_anim")->getSkin(), "prop_6");
  EXPECT_FALSE(window->root->At("last_btn")->isVisible());

  Tap(Part("hero_arena_reward", "tag_anim2"));
  EXPECT_EQ(counts(window->root->At("own_anim")), "9 ");
  // The second page takes the rows of rank_type 3. Rank 3 lies outside their single range "1,1",
  // so the player's own line has no reward.
  Tap(Part("hero_arena_reward", "page_anim2"));
  EXPECT_FALSE(window->root->At("tag_anim2")->isVisible());
  EXPECT_EQ(LabelOf(window, "tag_anim1/btn_label"), "loc_commander_battle_weekly_reward");
  EXPECT_EQ(counts(list->ShowRow(0)), "5 ");
  EXPECT_EQ(counts(window->root->At("own_anim")), "");
  Tap(Part("hero_arena_reward", "page_anim1"));
  EXPECT_EQ(window->root->At("tag_anim1")->getSkin(), "select");  // by day again

  gHeroArenaData.selfInfo.selfRank = 0;
  gHeroArenaData.groupInfo.groupType = "server";
  Close("hero_arena_reward");
  const auto unranked = Open("hero_arena_reward");
  EXPECT_EQ(LabelOf(unranked, "own_anim/rank_label"), "own loc_commander_battle_no_rank");
  EXPECT_FALSE(unranked->root->At("page_anim2")->isVisible());
}

TEST_F(ArenaWindowsTest, TheLastPeriodsRanking) {
  gHeroArenaData.selfInfo.hasLast = true;
  // The reply holds servers but no players, so the first tab is empty. The 5 must stay ahead of
  // the 900: the list keeps the order of the reply and doesn't sort by score.
  server.Reply<HeroArenaLastRankRequest>({.server = {{kOtherServer, 5}, {kOwnServer, 900}}});
  Open("hero_arena_reward");
  Tap(Part("hero_arena_reward", "last_btn"));
  Settle();
  ASSERT_TRUE(IsOpen("hero_arena_last_rank"));
  const auto window = Window("hero_arena_last_rank");
  EXPECT_EQ(window->root->getSkin(), "empty");
  Tap(window->root->At("tab_button2"));
  EXPECT_EQ(window->root->getSkin(), "ordinary");
  const auto list = ListIn(window->root->At("slider"));
  ASSERT_EQ(list->GetRowCount(), 2);
  EXPECT_EQ(list->ShowRow(0)->At("integral_label")->getString(), "5");  // as the server ranks them
}

TEST_F(ArenaWindowsTest, AServerUnfoldsToItsBestPlayers) {
  for (int id = 1; id <= 5; ++id) gHeroArenaData.groupInfo.server.push_back({.serverId = id, .score = 100 - id});
  gHeroArenaData.groupInfo.server[1].contrib = Entries(2);
  const auto window = Open("hero_arena_area_rank");
  const auto list = ListIn(window->root->At("slider"));
  Tap(list->ShowRow(1)->At("jiantou_button"));
  // Unfolding inserts a row below the server. The rows are now 1, 2, best of 2, 3, 4, 5, so the
  // fourth server is at index 4, and after this tap its own best players are at index 5.
  Tap(list->ShowRow(4)->At("jiantou_button"));  // the fourth, one row lower now
  ASSERT_EQ(list->GetRowCount(), 7);
  const auto best = list->ShowRow(2);
  EXPECT_EQ(best->At("player_anim2/fight_label")->isVisible(), true);
  EXPECT_EQ(best->At("player_anim3")->getSkin(), "empty");
  gHeroArenaData.groupInfo.server.clear();  // new data don't harm the open list
  EXPECT_EQ(list->ShowRow(5)->At("player_anim1")->getSkin(), "empty");
}

TEST_F(ArenaWindowsTest, ANewPeriodIsAnnouncedOnce) {
  gHeroArenaData.newGroupInfo = HeroArenaNewGroup();
  gHeroArenaData.newGroupInfo->server = {{8}, {9}};
  gHeroArenaData.newGroupInfo->selfServerId = 9;
  const auto window = Open("hero_arena_goto");
  EXPECT_EQ(ListIn(window->root->At("slider"))->ShowRow(1)->getSkin(), "select");
  // After a refusal the announcement has to stay, or the player couldn't try again. A success
  // opens the arena and closes this window, and the announced servers are gone by the time it is
  // opened once more.
  server.Refuse<HeroArenaRequest>();
  Tap(Part("hero_arena_goto", "go_btn"));
  Settle();
  EXPECT_TRUE(IsOpen("hero_arena_goto"));
  server.Reply<HeroArenaRequest>({});
  Tap(Part("hero_arena_goto", "go_btn"));
  Settle();
  EXPECT_TRUE(IsOpen("hero_arena"));
  EXPECT_FALSE(IsOpen("hero_arena_goto"));
  EXPECT_EQ(ListIn(Open("hero_arena_goto")->root->At("slider"))->GetRowCount(), 0);
}

// ---- Rivals ----

TEST_F(ArenaWindowsTest, TicketsCostLessAgainFromMidnightOn) {
  Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::heroArena) + ",1,1");
  // Two tickets already bought put the price past the first step of "20,40". The buying window is
  // opened in that state, then a day of 86,400,000 ms goes by, and the purchase must cost the 20
  // of a first ticket: 100 - 20 = 80.
  gHeroArenaData.selfInfo.challengeBought = 2;
  DataPlayer.diamond = 100;
  server.Reply<HeroArenaRequest>({});
  server.Reply<HeroArenaBuyRequest>({});
  Open("hero_arena");
  OpenBuyChallengeWindow();
  host::clocks.serverTime += 86'400'000;
  Settle();
  EXPECT_EQ(gHeroArenaData.selfInfo.challengeBought, 0);
  Tap("mai");  // in the window that was open before
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 80);
  Close("buy_special_item");
  RequestHeroArenaBuyChallenge(1);
  OpenBuyChallengeWindow();
  EXPECT_FALSE(IsOpen("buy_special_item")) << "the next one may cost more";
}

TEST_F(ArenaWindowsTest, OtherRivalsComeOnceInAWhile) {
  gHeroArenaData.rivalInfo = Entries(3);
  server.Reply<HeroArenaRivalsRequest>({{Entry(8, 5), Entry(9, 6)}});
  const auto window = Open("hero_arena_select_rival");
  EXPECT_EQ(LabelOf(window, "rival_anim1/win_label"), "+20");
  Tap("shuaxin");
  Tap(Part("hero_arena_select_rival", "rival_anim1/tiaozhan_button"));  // who is about to go
  EXPECT_EQ(server.CountSent<HeroArenaChallengeRequest>(), 0);
  Settle();
  EXPECT_EQ(LabelOf(window, "rival_anim1/name_label"), "P8");
  EXPECT_FALSE(window->root->At("rival_anim3")->isVisible());
  Tap("shuaxin");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_commander_battle_change_too_more_tips"});
  Run(31);
  Tap("shuaxin");
  Settle();
  EXPECT_EQ(server.CountSent<HeroArenaRivalsRequest>(), 2);
  // With the clock an hour back, the last refresh lies in the future. Waiting for 30 seconds after
  // it would take more than an hour, so a refresh dated ahead of now must not block.
  host::clocks.serverTime -= 3'600'000;  // nobody waits until the clock has caught up
  Tap("shuaxin");
  Settle();
  EXPECT_EQ(server.CountSent<HeroArenaRivalsRequest>(), 3);
}

TEST_F(ArenaWindowsTest, AChallengeMeansTheRivalOnDisplay) {
  gHeroArenaData.rivalInfo = Entries(3);
  server.Reply<HeroArenaChallengeRequest>({{.power = 77}});
  const auto window = Open("hero_arena_select_rival");
  server.Refuse<HeroArenaChallengeRequest>();
  Tap(Part("hero_arena_select_rival", "rival_anim1/tiaozhan_button"));
  Settle();
  EXPECT_TRUE(IsOpen("hero_arena_select_rival"));
  server.Reply<HeroArenaChallengeRequest>({{.power = 77}});
  Tap(Part("hero_arena_select_rival", "rival_anim1/tiaozhan_button"));
  // While the first challenge is under way, a second rival and a refresh are ignored. Otherwise
  // rivalData could end up describing somebody other than the one who was challenged.
  Tap(Part("hero_arena_select_rival", "rival_anim2/tiaozhan_button"));
  Tap("shuaxin");
  window->GoBack();  // too late: the challenge is spent, so the fight is prepared
  Settle();
  EXPECT_TRUE(IsOpen("hero_arena_battle_ready"));
  EXPECT_EQ(server.CountSent<HeroArenaRivalsRequest>(), 0);
  EXPECT_EQ(gHeroArenaData.challengeFree, 1);
  EXPECT_EQ(gHeroArenaData.rivalData.rivalConfigId, 3);
  EXPECT_EQ(gHeroArenaData.rivalData.player->player->playerId, 1);

  // In this layout the button isn't inside the card but names it in face. With one rival, the
  // second card must take its separate button with it when it is hidden.
  Layout(R"({"select_rival_arena_ui.ani": {"nodes": {
      "rival1": {}, "rival2": {}, "fight1": {"button": "tiaozhan", "face": "rival1"},
      "fight2": {"button": "tiaozhan", "face": "rival2"}}}})");
  gHeroArenaData.rivalInfo = Entries(1);
  Open("hero_arena_select_rival");
  EXPECT_EQ(Part("hero_arena_select_rival", "rival1/win_label")->getString(), "+20");
  EXPECT_FALSE(Part("hero_arena_select_rival", "rival2")->isVisible());
  EXPECT_FALSE(Part("hero_arena_select_rival", "fight2")->isVisible());
}

// ---- Reports ----

TEST_F(ArenaWindowsTest, ReportsOfAttacksAndDefences) {
  // defeated refers to the defender: true is a win for the attacker. minutes is the age of the
  // report and serves as its battleId too.
  const auto report = [](std::int64_t attacker, std::int64_t defender, bool defeated, std::int64_t minutes) {
    HeroArenaReportRecord made{.defeated = defeated, .attackScore = 20, .defendScore = -10};
    made.attacker.player = Entry(attacker, 0)->player;
    made.defender.player = Entry(defender, 0)->player;
    made.createdAt = ServerMilliseconds() - minutes * 60'000;
    made.battleId = minutes;
    made.leaveMsg = {.content = "hello"};
    return MakeRef<HeroArenaReportRecord>(made);
  };
  Config("ct_hero", "id,quality\n3001,3");
  const auto won = report(kMe, 3, true, 50), newer = report(kMe, 4, false, 0), lost = report(5, kMe, true, 10),
             blocked = report(6, kMe, false, 20);
  won->attacker.heroes = {{1, {.modelId = 3001}}, {2, {}}, {3, {.modelId = 3001, .level = 9}}};
  // The list isn't in order of time. Each tab picks its two reports and puts the newest first:
  // ages 0 and 50 for attacks, 10 and 20 for defences. The fight between players 1 and 2 belongs
  // to neither.
  gHeroArenaData.reportList = {won, newer, report(1, 2, true, 1), blocked, lost};
  // Player 6 is shielded, so his report is listed but his message isn't shown.
  gChatData.shieldMap = {{6, MakeRef<ChatShieldRecord>()}};

  const auto window = Open("hero_arena_report");
  const auto list = ListIn(window->root->At("slider"));
  ASSERT_EQ(list->GetRowCount(), 2);
  EXPECT_EQ(list->ShowRow(0)->getSkin(), "fail");
  EXPECT_TRUE(list->ShowRow(0)->At("broken_label")->isVisible());
  const auto row = list->ShowRow(1);
  EXPECT_EQ(row->getSkin(), "win");
  EXPECT_EQ(row->At("integral_label")->getString(), "+20");
  EXPECT_FALSE(row->At("leave_word_anim")->isVisible());
  EXPECT_TRUE(row->At("hero_anim1/hero2")->isVisible());  // the empty slot leaves no gap
  EXPECT_FALSE(row->At("hero_anim1/hero3")->isVisible());
  Tap(row->At("hero_anim1/hero2/hero_button"));
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");

  Tap(Part("hero_arena_report", "tag_button2"));
  ASSERT_EQ(list->GetRowCount(), 2);
  EXPECT_EQ(list->ShowRow(0)->getSkin(), "fail");
  EXPECT_EQ(list->ShowRow(0)->At("integral_label")->getString(), "-10");
  EXPECT_FALSE(list->ShowRow(1)->At("leave_word_anim")->isVisible());
  for (int i = 0; i < 2; ++i) {
    Tap(list->ShowRow(0)->At("leave_word_anim/du_button"));
    Close("floating_window");
  }
  EXPECT_EQ(list->ShowRow(0)->At("leave_word_anim")->getSkin(), "read1");
  EXPECT_EQ(server.CountSent<BattleCommentReadRequest>(), 1);
  EXPECT_TRUE(lost->leaveMsg->read);

  Close("hero_arena_report");
  // Here the left buttons stand beside their cards and refer to them by face, while the right ones
  // lie inside. With hero 3 erased just the card of slot 1 is filled, and b2 has to vanish along
  // with its card.
  Layout(R"({"popup_battle_log_res_btn_arena.ani": {"nodes": {
      "sides/left/card1": {}, "sides/left/b1": {"button": "hero", "id": "1", "face": "sides/left/card1"},
      "sides/left/card2": {}, "sides/left/b2": {"button": "hero", "id": "2", "face": "sides/left/card2"},
      "sides/right/card1/b": {"button": "hero"}, "sides/right/card2/b": {"button": "hero"}}}})");
  gHeroArenaData.reportList = {won};
  won->attacker.heroes.erase(3);
  const auto sides = ListIn(Open("hero_arena_report")->root->At("slider"))->ShowRow(0)->At("sides");
  EXPECT_EQ(sides->At("left/card1")->getSkin(), "ordinary");
  EXPECT_FALSE(sides->At("left/card2")->isVisible());
  EXPECT_FALSE(sides->At("left/b2")->isVisible());
  EXPECT_FALSE(sides->At("right/card1")->isVisible());
  Tap(sides->At("left/b1"));
  EXPECT_TRUE(IsOpen("floating_window"));
}

}  // namespace
