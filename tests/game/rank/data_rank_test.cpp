/*
 * Checks how leaderboard data is kept, mostly without a window: requests fill gRankData and the
 * lists for one piece of equipment or one hero, and pushes fill the counts of unclaimed rewards. A
 * test registers a reply, calls a Request function and looks at the globals after Settle. The
 * player's own places are kept by leaderboard id in selfRankData, which the three kinds of list
 * share.
 */
#include "game/corps/alliance_records.h"
#include "game/rank/rank_messages.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

struct RankTest : GameTest {
  RankTest() {
    // Leaderboards 1 and 2 share range 1 and kind 1, and so the key {1, 1}; 3 has range 2 and the
    // key {2, 1}.
    Config("ct_rank", "id,rank_range,rank_type\n1,1,1\n2,1,1\n3,2,1");
    Login();
    Forget();
  }
  static RankReply Rows(int count, int own) {
    RankReply reply;
    for (int i = 1; i <= count; ++i) {
      reply.rank.push_back(MakeRef<RankRow>());
      reply.rank.back()->rank = i;
    }
    // own counts from 1; with 0 the reply has no row for the player.
    if (own > 0) reply.self = reply.rank[own - 1];
    return reply;
  }
  static RankRewardTarget Target(std::int64_t order, bool claimed, bool isReached) {
    RankRewardTarget target{.orderId = order, .claimed = claimed};
    if (isReached) {
      target.role.emplace_back();
      target.role[0].alliance = MakeRef<AllianceSimpleRecord>();  // the least that tells of somebody
    }
    return target;
  }
};

TEST_F(RankTest, AListIsKeptByRangeAndKind) {
  server.Reply<RankRequest>(Rows(3, 2));
  RequestRankData(1);
  RequestRankData(2);
  Settle();
  // The second answer is added to the first: 3 + 3 = 6 rows.
  EXPECT_EQ((gRankData.rows[{1, 1}].size()), 6u);
  EXPECT_EQ(gRankData.selfRankData[2]->rank, 2);
  server.Reply<RankRequest>({});
  RequestRankData(3);
  Settle();
  EXPECT_TRUE((gRankData.rows.contains({2, 1})));  // empty, but it won't be asked for again
  EXPECT_EQ(gRankData.selfRankData.size(), 2u);
}

TEST_F(RankTest, APieceHasItsOwnPlacesOnALeaderboard) {
  server.Reply<RankRequest>(Rows(3, 2));
  server.Reply<EquipRankRequest>(Rows(5, 5));
  server.Reply<HeroRankRequest>(Rows(5, 0));  // the player isn't among them
  RequestRankData(1);
  RequestRankDataByEquip(1, 1001);
  RequestRankDataByEquip(3, 1001);
  Settle();
  // The equipment answer replaces place 2 from the leaderboard with 5. The hero answer, which has
  // no own row, then clears it.
  EXPECT_EQ(gRankData.selfRankData[1]->rank, 5);
  RequestRankDataByHero(1, 7);
  Settle();
  EXPECT_FALSE(gRankData.selfRankData[1]);
  DropRankDataByEquip();
  EXPECT_TRUE(gRankDataByEquip.empty());
  EXPECT_TRUE(gRankData.selfRankData.empty());
}

TEST_F(RankTest, AnAnswerToAClosedListIsForNobody) {
  server.Reply<RankRequest>(Rows(3, 2));
  server.Reply<HeroRankRequest>(Rows(5, 5));
  server.Hold<RankRequest>();
  RequestRankData(1);
  ClearRankData();
  server.Release<RankRequest>();
  RequestRankData(1);
  Settle();
  // Six rows here would mean that the answer held back over ClearRankData was taken in as well.
  EXPECT_EQ((gRankData.rows[{1, 1}].size()), 3u);
  RequestRankDataByHero(1, 7);
  DropRankDataByHero();
  Settle();
  EXPECT_TRUE(gRankDataByHero.empty());
  EXPECT_TRUE(gRankData.selfRankData.empty());
}

TEST_F(RankTest, AListThatNobodySawDoesNotStandThereTwice) {
  server.Reply<RankRequest>(Rows(3, 2));
  OpenRank(1);
  SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_SLG_UNION);  // he goes on before the answer
  Settle();
  EXPECT_FALSE(IsOpen("player_rank"));
  OpenRank(1);
  Settle();
  EXPECT_TRUE(IsOpen("player_rank"));
  EXPECT_EQ((gRankData.rows[{1, 1}].size()), 3u);
}

TEST_F(RankTest, RewardsAreCountedUntilTheyAreClaimed) {
  const auto waiting = [](std::int64_t rank) { return gRankRedListById[rank].size(); };
  server.Push(RankUnclaimedPush{{{1, {11, 12}}, {7, {71}}}});
  Settle();
  EXPECT_EQ(gRankRedNum, 3);
  server.Reply<RankTargetsRequest>(
      {{{Target(11, false, true), Target(12, false, true), Target(13, false, false), Target(14, true, true)}}});
  RequestRankReward(1);
  Settle();
  // State 2 is reached and unclaimed, 1 is not reached and 0 is claimed.
  const auto states = [] {
    std::vector<int> states;
    for (const auto& [order, entry] : gRankRewardData[1]) states.push_back(entry.rewardState);
    return states;
  };
  EXPECT_EQ(states(), (std::vector<int>{2, 2, 1, 0}));

  server.Push(RankRewardPush{1, 13});
  Settle();
  EXPECT_EQ(gRankRedNum, 4);
  EXPECT_EQ(states(), (std::vector<int>{2, 2, 2, 0}));
  RequestReciveReward(1, 12);
  Settle();
  EXPECT_EQ(gRankRedNum, 3);
  EXPECT_EQ(waiting(1), 2u);
  // Order 0 claims all that waits on leaderboard 1, here 11 and 13: 3 - 2 = 1, the one left on 7.
  RequestReciveReward(1, 0);
  Settle();
  EXPECT_EQ(gRankRedNum, 1);
  EXPECT_FALSE(HasRankRed(1));
  EXPECT_TRUE(HasRankRed(7));
  RequestReciveReward(7, 71);  // its rewards aren't loaded
  Settle();
  EXPECT_EQ(gRankRedNum, 1);
  // With 1 as second argument the empty push must change nothing; the same push without it clears
  // the count below.
  server.Push(RankUnclaimedPush{}, 1);
  Settle();
  EXPECT_EQ(gRankRedNum, 1);
  server.Push(RankUnclaimedPush{});
  Settle();
  EXPECT_EQ(gRankRedNum, 0);
}

}  // namespace
