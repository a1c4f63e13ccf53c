/*
 * Checks the look-ups behind the event pages: sign-in rewards, battle pass, heroes, challenges,
 * tasks and rankings. A test writes its tables as text, asks for rows and compares their IDs, with
 * rows put out of order on purpose so that sorting shows. Some lists are kept between calls, so
 * the fixture clears them before a test defines its tables. The ranking functions pick their table
 * by the kind of the activity, which is why ct_activity has to be filled first.
 */
#include "game/activity/config/config_events.h"

#include "game/activity/config/config_ranks.h"
#include "game/activity/data_activity.h"
#include "game/heroes/data_hero.h"
#include "game/player/data_player.h"
#include "tests/fixture.h"

namespace {

using Ids = std::vector<std::int64_t>;

Ids GetIds(const ConfigRows& rows) {
  Ids ids;
  for (const auto& row : rows) ids.push_back(row->intValue("id"));
  return ids;
}

// Turns a missing row into 0, so that a look-up that finds nothing can be compared like the
// others.
std::int64_t GetId(const Ref<ConfigRow>& row) { return row ? row->intValue("id") : 0; }

struct EventConfigTest : GameTest {
  // Lists kept from an earlier test would otherwise answer for tables that have since changed.
  EventConfigTest() { ClearActivityCfg(); }
};

TEST_F(EventConfigTest, ADayOfSignInGivesTheFirstRewardThatItNames) {
  Config("ct_activity_login",
         "id,res_reward,item_reward,hero_reward\n1,\"11,50\",\"1001,2\",\n2,11,\"1001,2\",\"3006,4,10,1\"\n"
         "3,,,\"3006,4,10,1\"\n4,,,3006\n5,,,");
  const auto reward = [](int id) { return GetSevenDayLoginReward(GetSevenDayLoginCfg(id)); };
  EXPECT_EQ(reward(1)->rewardState, LoginDayReward::kResource);
  EXPECT_EQ(reward(1)->rewardData.rewardCount, 50);
  EXPECT_EQ(reward(2)->rewardState, LoginDayReward::kItem);  // a lone number is no resource
  EXPECT_EQ(reward(2)->rewardData.rewardId, 1001);
  ASSERT_EQ(reward(3)->rewardState, LoginDayReward::kHero);
  const Ref<HeroRecord> hero = reward(3)->hero;
  EXPECT_EQ((Ids{hero->modelId, hero->star, hero->level, hero->stage}), (Ids{3006, 4, 10, 1}));
  // A model without star, level and stage makes no hero, and an empty row has no reward; both come
  // back as null.
  EXPECT_FALSE(reward(4));
  EXPECT_FALSE(reward(5));

  Config("ct_activity_register",
         "id,res_reward,item_reward,hero_piece_reward\n2,,,5\n1,\"11,20\",\"1001,1\",5\n3,,\"1001,3\",0");
  const auto days = GetDailySignAllRewardCfg(171300601);
  ASSERT_EQ(days.size(), 3u);
  // Day 1 has three rewards, and the resource goes first. Day 2 has only pieces, so it takes the
  // ID passed in and the column's 5 as the count. Day 3 has an item and 0 pieces. The days come
  // sorted, though the table begins with 2.
  const std::pair<std::int64_t, std::int64_t> rewards[] = {{11, 20}, {171300601, 5}, {1001, 3}};
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(days[i].id, i + 1);
    EXPECT_EQ(std::pair(days[i].rewardData.rewardId, *days[i].rewardData.rewardCount), rewards[i]);
  }
}

TEST_F(EventConfigTest, TheBattlePassKeepsItsLists) {
  Config("ct_activity_battle_pass_level", "id,activity_id,level\n1,8,2\n2,7,2\n3,7,-1\n4,7,1");
  Config("ct_activity_battle_pass_shop", "id,activity_id\n1,7");
  EXPECT_EQ(GetId(GetBattlePassLevelCfg(7, 2)), 2);
  EXPECT_EQ(GetId(GetBattlePassLevelCfg(8, 1)), 0);
  // The address is compared again at the end: asking for activity 9 and for the goods in between
  // must neither rebuild nor move this list.
  const ConfigRows* kept = &GetBattlePassLevelCfgList(7);
  EXPECT_EQ(GetIds(*kept), (Ids{2, 3, 4}));  // in the order of the table
  EXPECT_TRUE(GetBattlePassLevelCfgList(9).empty());
  EXPECT_EQ(GetIds(GetBattlePassGoodsCfgList(7)), Ids{1});
  EXPECT_EQ(&GetBattlePassLevelCfgList(7), kept);
}

TEST_F(EventConfigTest, ListsAreSplitAndSorted) {
  gPlayerData.zoneDay = 3;
  Config("ct_activity_daily_sp_buy_unlock",
         "id,activity_id,unlock_day,unlock_order,lock_order\n1,7,3,2,1\n2,7,1,1,2\n3,7,4,1,2\n4,7,9,2,1");
  // Days 3 and 1 are reached on zone day 3, days 4 and 9 are not. The open rows follow
  // unlock_order, the others lock_order: row 4 has 1 and comes before row 3 with 2.
  const DailyOptionalHeroCfg heroes = GetDailyOptionalHero(7);
  EXPECT_EQ(GetIds(heroes.unlocked), (Ids{2, 1}));
  EXPECT_EQ(GetIds(heroes.locked), (Ids{4, 3}));

  Config("ct_activity_power_challenge", "id,activity_id,type,order\n1,7,1,2\n2,7,1,1\n3,7,3,1\n4,7,2,1\n5,8,2,1");
  // The types 1 and 2 go to first and second, each sorted by order; row 3 is of type 3 and goes to
  // neither.
  const PowerChallengeCfg challenges = GetPowerChanllenge(7);
  EXPECT_EQ(GetIds(challenges.first), (Ids{2, 1}));
  EXPECT_EQ(GetIds(challenges.second), Ids{4});

  Config("ct_activity_inifite_cheque", "id,activity_id,group_id,order\n1,7,2,1\n2,7,1,2\n3,7,2,0\n4,7,1,1");
  // The group is compared before the order, so row 3 with order 0 still comes after both rows of
  // group 1.
  EXPECT_EQ(GetIds(GetActivityCheque(7)), (Ids{4, 2, 3, 1}));

  Config("ct_activity_crazywheel", "id,group,order\n1,5,2\n2,5,1\n3,6,1");
  EXPECT_EQ(GetIds(GetActCrazywheelCfgs(5)), (Ids{2, 1}));
  // The group may arrive as text: a leading blank does no harm, and empty text finds nothing.
  EXPECT_EQ(GetIds(GetActCrazywheelCfgs(" 5")), (Ids{2, 1}));
  EXPECT_TRUE(GetActCrazywheelCfgs("").empty());

  Config("ct_activity_seven_days",
         "id,activity_id,begin_day,tab_order,task_order\n1,7,1,1,2\n2,7,1,1,1\n3,7,1,2,1\n4,7,2,1,1\n5,8,1,1,3");
  // The keys are begin_day, tab_order and task_order, so at(1).at(1).at(2) is the second task of
  // the first tab on day 1, which is row 1.
  const SevenTaskMap tasks = GetSevenTaskCfg(7);
  EXPECT_EQ(tasks.size(), 2u);
  EXPECT_EQ(tasks.at(1).at(1).size(), 2u);
  EXPECT_EQ(GetId(tasks.at(1).at(1).at(2)), 1);
}

TEST_F(EventConfigTest, ARankIsRewardedByItsBand) {
  // 8 boss challenge, 27 king's war, 9 capital war, 33 northern battlefield, 1 without a ranking.
  Config("ct_activity", "activity_id,module_id\n10,8\n11,27\n12,9\n13,33\n14,1");
  Config("ct_activity_challenge_rank",
         "id,activity_id,rank_range,rank\n3,10,1,\"4,10\"\n1,10,1,\"1,1\"\n2,10,1,\"2,4\"\n4,10,2,\"1,1\"\n5,9,1,11\n"
         "6,10,1,x");
  EXPECT_EQ(GetIds(GetActCommonRankReward(10, 1)), (Ids{1, 2, 3, 6}));
  // Rank 4 lies in both "2,4" and "4,10", and the first row in ID order wins, so it gets row 2.
  // Ranks 0 and 11 lie in no band, and the unreadable band of row 6 is listed but matches no rank.
  const std::pair<std::int64_t, std::int64_t> ranks[] = {{0, 0}, {1, 1}, {3, 2}, {4, 2}, {5, 3}, {10, 3}, {11, 0}};
  for (const auto& [rank, row] : ranks) EXPECT_EQ(GetId(GetActRankCfg(10, 1, rank)), row) << rank;
  EXPECT_TRUE(GetActCommonRankReward(14, 1).empty());
  EXPECT_TRUE(GetActCommonRankReward(99, 1).empty());
  // The second function has nothing for a boss challenge, although the first one finds rows for
  // the same activity.
  EXPECT_TRUE(GetActCommonRankReward2(10, 1, 1).empty());

  Config("ct_activity_kingwar_rank",
         "id,activity_id,rank_range,rank_type,rank\n1,11,1,1,\"1,3\"\n2,11,2,1,\"4,9\"\n3,11,1,2,\"1,3\"");
  EXPECT_EQ(GetIds(GetActCommonRankReward2(11, 5, 1)), (Ids{1, 2}));  // whatever the range
  // The arguments after the activity are range, type and rank: "1,3" stands in rows 1 and 3, and
  // type 2 decides for row 3.
  EXPECT_EQ(GetId(GetActRankCfg2(11, 1, 2, 2)), 3);
  Config("ct_slg_upgrade_monster_rank", "id,activity_id,rank_range,rank_type\n1,13,1,1\n2,13,2,1\n3,13,1,2");
  EXPECT_EQ(GetIds(GetActCommonRankReward2(13, 1, 2)), Ids{3});
  Config("ct_slg_kvk_2_rank", "id,rank_type,rank\n2,2,3\n1,1,1");
  // This table has no activity or range column, and the type passed in isn't applied either: both
  // rows come back, sorted by ID.
  EXPECT_EQ(GetIds(GetActCommonRankReward2(12, 9, 9)), (Ids{1, 2}));
  // A band of a single number holds just that rank, so 3 finds row 2 and rank 2 finds nothing.
  EXPECT_EQ(GetId(GetActRankCfg3(12, 1, 1, 3)), 2);
  EXPECT_EQ(GetId(GetActRankCfg3(12, 1, 1, 2)), 0);
}

TEST_F(EventConfigTest, AnInstanceThatIsClosedStaysSo) {
  Config("ct_instance_config", "id,para\n1,3\n2,0");
  EXPECT_EQ(GetInstanceMaxCount(1), 3);
  // A configured 0 must stay 0 and not be taken for a missing value; an unknown instance gives 0
  // as well.
  EXPECT_EQ(GetInstanceMaxCount(2), 0);
  EXPECT_EQ(GetInstanceMaxCount(9), 0);
}

}  // namespace
