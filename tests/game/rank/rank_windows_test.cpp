/*
 * Drives the leaderboard window, the list for one hero and the milestone windows on a fake server.
 * The base fixture writes the config, enters the scene and registers handlers that answer with the
 * same few rows for nearly all leaderboards. Tests open a window, tap tabs or rows, Settle, and
 * compare short texts that Look and TabList make from the nodes. Counting the requests sent shows
 * what is kept and what is fetched again. MilestonesTest builds on this fixture and begins with
 * the reward window already open.
 */
#include "game/common/layout_parts.h"
#include "game/corps/corps_messages.h"
#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "game/rank/rank_messages.h"
#include "game/rank/windows/window_299_rank.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kSelf = 77, kHero = 3010;

class RankWindowsTest : public GameTest {
 protected:
  RankWindowsTest() {
    // Rows with the same rank_type and another rank_range are counterparts on the window's two
    // range tabs: 1 and 2, 4 and 6. Row 5 comes before row 4 although its tab2 is higher, which
    // matters for the place of the group's header.
    Config("ct_rank",
           "id,rank_range,rank_type,tab1,tab2,tab1_name,tab2_name,rank_reward_id\n"
           "1,1,1,1,1,players,power,1\n2,2,1,1,1,players,power,0\n3,1,3,1,2,players,town,0\n"
           "5,1,6,2,2,heroes,all,0\n4,1,4,2,1,heroes,atk,0\n6,2,4,2,1,heroes,atk,0\n"
           "7,1,7,4,1,corps,power,0\n8,1,21,5,1,trials,hero,0\n9,1,24,3,1,equip,equip,0");
    Config("ct_hero", "id,hero_id\n3010,3010");
    Config("ct_hero_equipment", "id,name,icon,type\n1001,Knife,knife,2");
    Config("ct_corps_nation", "ID,pic\n1,un.png\n2,us.png");
    // The texts are cut down to their argument, so labels can be compared with plain numbers.
    for (const char* key : {"loc_player_ce", "loc_hero_level", "loc_rank_equipment_score"}) Text(key, "{0}");
    Text("loc_guild_leader", "leader ");
    Text("loc_guild_member_num", "");
    EnterScene();
    DataPlayer.id = kSelf;
    gPlayerData.openCrossRank = true;
    // Place 200 still shows its number, while 201 is already told as unranked on leaderboard 1.
    // The last name carries a colour code of its own, and leaderboard 3 has nobody.
    server.On<RankRequest>([](const RankRequest& request) {
      if (request.rankCfgId == 3) return RankReply();
      return RankReply{{Row(1, 5, "Anna"), Row(2, kSelf, "Me"), Row(200, kSelf, "Me"), Row(201, 6, "{C=#ff0000}Red")},
                       Row(200, kSelf, "Me")};
    });
    server.On<HeroRankRequest>([](const HeroRankRequest&) {
      // The third row has no player, so the lists must cope with a record whose parts are missing.
      return RankReply{{Row(1, 5, "Anna"), Row(4, kSelf, "Me"), MakeRef<RankRow>()}, Row(4, kSelf, "Me")};
    });
  }

  // Fills player, alliance, hero and equipment together, so that one row serves all the kinds of
  // leaderboard tested here.
  static Ref<RankRow> Row(int rank, std::int64_t playerId, const std::string& name) {
    const auto row = MakeRef<RankRow>();
    row->rank = rank;
    row->score = 1'234'567;
    row->player = MakeRef(PlayerSimpleRecord{.playerId = playerId, .name = name, .level = 9});
    row->alliance = MakeRef(AllianceSimpleRecord{.alliId = 3, .name = "Owls", .allyCount = 4, .allyCapacity = 50});
    row->hero = MakeRef(HeroRecord{.modelId = kHero, .level = 3, .star = 2});
    row->heroEquip = MakeRef(HeroEquipRecord{.cfgId = 1001, .lvl = 4});
    return row;
  }

  Ref<Node> At(const std::string& path, WindowKey window = "player_rank") const {
    return Window(window)->root->At(path);
  }
  Ref<GUIScrollSlider> List(WindowKey window = "player_rank") const { return ListIn(At("slider", window)); }
  Ref<GUIScrollSlider> Tabs() const { return ListIn(At("slider_tag")); }
  // index counts the rows shown at the moment, so it shifts when a group folds or unfolds. Settle
  // lets a fetch that the tap begins come in.
  void TapTab(int index) {
    const auto tab = Tabs()->ShowRow(index);
    Tap(tab->Find("tag_button") ? tab->At("tag_button") : tab->At("small_button"));
    Settle();
  }
  // Place and name.
  static std::string Look(const Ref<Node>& row) {
    const Ref<Node> badge = row->At("rank_anim"), number = badge->At("rank_label");
    // A hidden number is left out, so "first" followed directly by the name also says that the
    // badge shows no number.
    return badge->getSkin() + (number->isVisible() ? " " + number->getString() : "") + " " +
           row->At("name_label")->getString();
  }
  std::string Look(int index) const { return Look(List()->ShowRow(index)); }
  // The tab list: the chosen entries in brackets, with a mark behind those that have a red point.
  std::string TabList() const {
    std::string text;
    for (int i = 0; i < Tabs()->GetRowCount(); ++i) {
      const auto tab = Tabs()->ShowRow(i);
      const std::string name = tab->At("tag_label")->getString() + (tab->At("reddot")->isVisible() ? "!" : "");
      text += (i ? " " : "") + (tab->getSkin() == "select" ? "[" + name + "]" : name);
    }
    return text;
  }
};

TEST_F(RankWindowsTest, TheGroupsUnfoldIntoTheirLeaderboards) {
  OpenRank(1);
  Settle();
  EXPECT_EQ(TabList(), "[players] [power] town heroes equip corps trials");
  // Tapping the open group folds it. Its header stays chosen, and the list keeps its four rows.
  TapTab(0);
  EXPECT_EQ(TabList(), "[players] heroes equip corps trials");
  EXPECT_EQ(List()->GetRowCount(), 4);
  // With the first group folded, heroes is row 1. Opening it picks "all" and makes the second
  // request.
  TapTab(1);
  // The header is made from the group's first row and stands before it.
  EXPECT_EQ(TabList(), "players atk [heroes] [all] equip corps trials");
  EXPECT_EQ(Window("player_rank")->root->getSkin(), "hero");
  EXPECT_EQ(List()->getContentSize().height, 270);
  EXPECT_EQ(server.CountSent<RankRequest>(), 2);
  TapTab(3);  // it is chosen already
  // The rows of leaderboard 1 are still kept, so going back sends nothing, but the height of the
  // list has to change with the kind of row.
  TapTab(0);
  EXPECT_EQ(server.CountSent<RankRequest>(), 2);
  EXPECT_EQ(List()->getContentSize().height, 218);
  TapTab(2);  // nobody is there
  EXPECT_EQ(Window("player_rank")->root->getSkin(), "empty");
  EXPECT_EQ(List()->GetRowCount(), 0);
  EXPECT_FALSE(At("jiangli_button")->isVisible());
  Tap("guanbi");
  EXPECT_TRUE(gRankData.rows.empty());
}

TEST_F(RankWindowsTest, APlaceIsShownByTheKindOfItsLeaderboard) {
  // The texts in rows are beginnings, so "second" tests the badge alone, while own must match
  // whole. In the list the player's rows have another colour than Anna's; the panel with the own
  // place has no colour code.
  const struct {
    int rank;
    const char *skin, *rows[4], *own;
  } cases[] = {
      {1,
       "fighting",
       {"first {C=#3f1500}Anna", "second {C=#91e143}Me", "other 200 {C=#3ead01}Me",
        "other loc_commander_battle_no_rank {C=#3f1500}"},
       "other 200 Me"},
      {4, "hero", {"other {C=#3f1500}Anna", "other {C=#3ead01}Me", "other {C=#3ead01}Me", "other "}, "other Me"},
      {9, "equip", {"other {C=#3f1500}Anna", "other {C=#3ead01}Me", "other {C=#3ead01}Me", "other "}, "other Me"},
      {7, "corps_fighting", {"first {C=#3f1500}leader Anna", "second", "other 200", "other"}, "other 200 leader Me"}};
  for (const auto& [rank, skin, rows, own] : cases) {
    OpenRank(rank);
    Settle();
    for (int i = 0; i < 4; ++i) EXPECT_TRUE(Look(i).starts_with(rows[i])) << rank << " " << Look(i);
    EXPECT_EQ(Look(At("own_anim")), own);
    const auto row = List()->ShowRow(0);
    EXPECT_EQ(row->getSkin(), skin);
    EXPECT_EQ(row->At("fight_label")->getString(), "1,234,567");
    EXPECT_EQ(row->At("number_label")->getString(), "1234567");
    EXPECT_EQ(row->At("member_label")->getString(), "4/50");
    EXPECT_EQ(row->At("flag_anim/icon")->getTextureName(), "un.png");
    // The code inside the name is dropped, or a player could colour the label by his name.
    EXPECT_EQ(List()->ShowRow(3)->At("name_label")->getString().find("{C=#ff0000}"), std::string::npos);
    Close("player_rank");
  }
}

TEST_F(RankWindowsTest, ARowLeadsOn) {
  server.Reply<CorpsInfoRequest>({MakeRef<AllianceRecord>()});
  // isOwnToo tells whether the player's own entry opens the window as well; on leaderboards 1 and
  // 8 it must not.
  const struct {
    int rank, window;
    bool isOwnToo;
  } cases[] = {{1, 202, false}, {8, 202, false}, {7, 707, true}, {4, 298, true}, {9, 354, true}};
  for (const auto& [rank, window, isOwnToo] : cases) {
    OpenRank(rank);
    Settle();
    Tap(At("own_anim/queren_button"));
    Settle();
    EXPECT_EQ(IsOpen(window), isOwnToo) << rank;
    // Closed between the two taps, or the second check would pass on the window that the first tap
    // opened.
    WindowManager.GetCurrentWindowManager().CloseWindow(window);
    Tap(List()->ShowRow(0)->At("queren_button"));
    Settle();
    EXPECT_TRUE(IsOpen(window)) << rank;
    WindowManager.GetCurrentWindowManager().CloseWindow(window);
    Close("player_rank");
  }
}

TEST_F(RankWindowsTest, EachRangeIsFetchedOnce) {
  gPlayerData.openCrossRank = false;
  // Leaderboard 6 has range 2 and kind 4. Its counterpart in range 1 is 4, and that is the one
  // requested.
  Open(RankWindowParam{6});  // the world's: the window begins with the same kind on the server
  Settle();
  EXPECT_EQ(server.Sent<RankRequest>().back().rankCfgId, 4);
  EXPECT_FALSE(At("tab_button2")->isVisible());
  gPlayerData.openCrossRank = true;
  Tap("tab", "1");
  EXPECT_TRUE(At("tab_button2")->isVisible());
  // After the refusal the tabs are those of range 2, but the rows still belong to leaderboard 4.
  // That is why the tap on a row below asks by 4 and not by 6.
  server.Refuse<RankRequest>();
  Tap("tab", "2");
  Settle();
  EXPECT_EQ(TabList(), "players [heroes] [atk]");
  EXPECT_EQ(List()->GetRowCount(), 4);  // the rows before stay
  Tap(List()->ShowRow(0)->At("queren_button"));
  Settle();
  EXPECT_EQ(server.Sent<HeroRankRequest>().back().rankCfgId, 4);
  Close("player_rank_byhero");
  Tap("tab", "1");
  // Back in range 1 the tabs are players, atk, heroes, all and equip, which makes equip row 4.
  TapTab(4);  // equipment, which the world doesn't have
  Settle();
  Tap("tab", "2");
  EXPECT_EQ(List()->GetRowCount(), 0);
  EXPECT_EQ(Window("player_rank")->root->getSkin(), "empty_hero");
  EXPECT_FALSE(At("own_anim")->isVisible());
}

TEST_F(RankWindowsTest, RedPointsFollowWithoutAFetch) {
  OpenRank(1);
  Settle();
  EXPECT_FALSE(At("jiangli_button/reddot")->isVisible());
  // A red point on leaderboard 1 marks the header of its group too. The single request counted
  // below is the one from opening.
  server.Push(RankRewardPush{1, 101});
  server.Push(RankRewardPush{7, 701});
  Settle();
  EXPECT_TRUE(At("jiangli_button/reddot")->isVisible());
  EXPECT_EQ(TabList(), "[players!] [power!] town heroes equip corps! trials");
  EXPECT_EQ(server.CountSent<RankRequest>(), 1);
}

// ---- One hero ----

TEST_F(RankWindowsTest, TheOwnersOfAHeroAreRanked) {
  OpenRank(4);
  Settle();
  Tap(List()->ShowRow(0)->At("queren_button"));
  Settle();
  const auto look = [&](int index) {
    const auto row = List(298)->ShowRow(index);
    return row->getSkin() + " " + row->At("name_label")->getString() + " " + row->At("fight_label")->getString();
  };
  EXPECT_EQ(look(0), "first {C=#3f1500}Anna 1234567");
  EXPECT_EQ(look(1), "other {C=#3ead01}Me 1234567");
  EXPECT_EQ(look(2), "other {C=#3f1500}loc_commander_battle_nobody 0");
  EXPECT_EQ(At("own_anim/rank_anim/rank_label", "player_rank_byhero")->getString(), "4");
  Tap(List(298)->ShowRow(1)->At("tips_button"));
  EXPECT_FALSE(IsOpen("floating_window"));
  Tap(List(298)->ShowRow(0)->At("tips_button"));
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");
  // The window began with range 1, so these four switches need one further request, for range 2;
  // after that both lists are kept.
  for (const char* tab : {"1", "2", "1", "2"}) {
    Tap("tab", tab);
    Settle();
  }
  EXPECT_EQ(server.CountSent<HeroRankRequest>(), 2);
  Tap("guanbi");
  EXPECT_TRUE(gRankDataByHero.empty());
  EXPECT_TRUE(gRankData.selfRankData.empty());
  TapTab(1);
  Settle();
  TapTab(4);
  EXPECT_EQ(At("own_anim/name_label")->getString(), "Me");  // the leaderboards beneath still know his place
}

// ---- Milestones ----

class MilestonesTest : public RankWindowsTest {
 protected:
  MilestonesTest() {
    Config("ct_item", "id,item_quality,access\n150350001,4,-1");
    Config(
        "ct_rank_reward",
        "id,condition,rank_reward_content,para,res_reward\n101,1,power,1000,\"11,20\"\n102,1,power,1000000,\"11,20\"\n"
        "103,1,power,5,\"150350001,3\"\n104,1,power,6,\"11,20\"\n105,1,power,7,\"11,20\"\n701,7,corps,9,\"11,20\"");
    Text("power", "{0} power");
    // 101 is claimed, 102 and 103 are reached and unclaimed, and 105 is reached by nobody. The
    // push below names the same two as waiting.
    server.Reply<RankTargetsRequest>({{{Target(101, true, 1), Target(102, false, 2), Target(103, false, 1),
                                        Target(105, false, 0)}}});  // nothing of 104
    server.Push(RankUnclaimedPush{{{1, {102, 103}}}});
    OpenRankReward(1, 1);
    Settle();
  }
  // achievers is a count: the first is Anna and later ones are Ben, with player ids from 5 and
  // times one second apart.
  static RankRewardTarget Target(std::int64_t order, bool isClaimed, int achievers) {
    RankRewardTarget target{.orderId = order, .claimed = isClaimed};
    for (int i = 0; i < achievers; ++i) {
      target.role.emplace_back();
      target.role[i].player = Row(1, 5 + i, i == 0 ? "Anna" : "Ben")->player;
      target.role[i].time = 1'767'258'000 + i;  // 2026-01-01 09:00:00
    }
    return target;
  }
  // The rows' milestones with a sign for what may be claimed, and for what was.
  std::string Rows() const {
    std::string text;
    for (int i = 0; i < List(297)->GetRowCount(); ++i) {
      const auto row = List(297)->ShowRow(i);
      const bool isReady = ButtonAt(row, "lingqu")->getSkin() == "green0_effect";
      text += (i ? ", " : "") + row->At("title_label")->getString() + (isReady ? "!" : "") +
              (row->At("reward_anim")->getSkin() == "receive" ? "-" : "");
    }
    return text;
  }
  void TapRow(int row, const std::string& path) {
    Tap(List(297)->ShowRow(row)->At(path));
    Settle();
  }
};

TEST_F(MilestonesTest, WhatWaitsIsClaimedOneByOneOrAtOnce) {
  // What can be claimed comes first, then what isn't reached, then what is claimed, by id within
  // these groups: 102, 103, 104, 105, 101.
  EXPECT_EQ(Rows(), "1,000,000 power!, 5 power!, 6 power, 7 power, 1,000 power-");
  EXPECT_EQ(At("yijian_button", "player_rank_reward")->getSkin(), "green_xc1");
  // Two unreached milestones and the claimed one: they answer with a message and send nothing.
  for (const int row : {2, 3, 4}) TapRow(row, "lingqu_button");
  EXPECT_EQ(Messages(), std::vector<std::string>(3, "loc_rank_no_record_tips"));
  EXPECT_EQ(server.CountSent<RankClaimRequest>(), 0);
  TapRow(0, "lingqu_button");
  EXPECT_EQ(server.Sent<RankClaimRequest>().back().orderId, 102);
  // 102 moves to the claimed ones at the end, behind 101 with its lower id.
  EXPECT_EQ(Rows(), "5 power!, 6 power, 7 power, 1,000 power-, 1,000,000 power-");
  // A refusal must leave 103 claimable, so the button for claiming all keeps its skin.
  server.Refuse<RankClaimRequest>();
  Tap("yijian");
  Settle();
  EXPECT_EQ(At("yijian_button", "player_rank_reward")->getSkin(), "green_xc1");
  server.Reply<RankClaimRequest>({});
  Tap("yijian");
  Settle();
  // Order 0 stands for all that waits at once.
  EXPECT_EQ(server.Sent<RankClaimRequest>().back().orderId, 0);
  EXPECT_EQ(Rows(), "6 power, 7 power, 1,000 power-, 1,000,000 power-, 5 power-");
  EXPECT_EQ(At("yijian_button", "player_rank_reward")->getSkin(), "grey_xc1");
  Tap("yijian");
  // Three requests: 102 alone, the refused one and the one for all. The grey button adds none.
  EXPECT_EQ(server.CountSent<RankClaimRequest>(), 3);
}

TEST_F(MilestonesTest, OneOfWhichTheServerTellsNothingStandsByItsNumber) {
  server.Reply<RankTargetsRequest>({{{Target(102, true, 1), Target(103, false, 1)}}});
  OpenRankReward(1, 1);
  Settle();
  // 101, 104 and 105 have no target now and keep places 1, 4 and 5 by id. 103 and 102 take the
  // places between, the claimable one first.
  EXPECT_EQ(Rows(), "1,000 power, 5 power!, 1,000,000 power-, 6 power, 7 power");
}

TEST_F(MilestonesTest, TheFirstOnesAreTold) {
  TapRow(0, "chakan_button");
  const auto slot = [&](int place) { return At("player_anim" + std::to_string(place), "player_rank_reward_tiplist"); };
  EXPECT_EQ(slot(1)->At("name_label")->getString(), "Anna");
  EXPECT_EQ(slot(1)->At("time_label")->getString(), "2026-01-01  9: 0: 0");
  EXPECT_EQ(slot(2)->At("name_label")->getString(), "Ben");
  EXPECT_EQ(slot(4)->At("rank_label")->getString(), "4");
  // Joined, the two labels show that an empty slot has the text for nobody and no time.
  EXPECT_EQ(slot(5)->At("name_label")->getString() + slot(5)->At("time_label")->getString(),
            "loc_commander_battle_nobody");
  TapOutside();
  EXPECT_FALSE(IsOpen("player_rank_reward_tiplist"));
  // Row 2 is 104, for which the server sent no target. The slots must not keep the names from the
  // row looked at before.
  TapRow(2, "chakan_button");  // nobody yet
  EXPECT_EQ(slot(1)->At("name_label")->getString(), "loc_commander_battle_nobody");
  TapOutside();
  TapRow(2, "res_button");
  EXPECT_FALSE(IsOpen("floating_window"));
  for (const char* button : {"res_button", "reward_anim/daoju_button"}) {
    TapRow(0, button);
    EXPECT_TRUE(IsOpen("floating_window")) << button;
    Close("floating_window");
  }
}

}  // namespace
