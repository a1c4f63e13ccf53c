/*
 * Checks how reward columns are parsed and how the rows of an activity are picked and sorted.
 * Small tables are set up as text, read through the configuration functions, and reduced to pairs
 * or IDs for comparison. A table must be dropped with Reset before the next case of a loop defines
 * it anew.
 */
#include "game/activity/config/config_activity_model.h"

#include "game/items/award.h"
#include "tests/fixture.h"

namespace {

using Rewards = std::vector<std::pair<std::int64_t, std::int64_t>>;

// A missing count becomes 0 here, so where the difference matters the tests look at rewardCount
// itself.
Rewards Pairs(const std::vector<RewardEntry>& entries) {
  Rewards pairs;
  for (const RewardEntry& entry : entries) pairs.emplace_back(entry.rewardId, entry.rewardCount.value_or(0));
  return pairs;
}

std::vector<std::int64_t> Ids(const std::vector<Ref<ConfigRow>>& rows) {
  std::vector<std::int64_t> ids;
  for (const auto& row : rows) ids.push_back(row->intValue("id"));
  return ids;
}

struct ActivityConfigTest : GameTest {};

TEST_F(ActivityConfigTest, RewardsOfARowBeginWithItsResource) {
  const struct {
    const char *resource, *items;
    Rewards rewards;
  } cases[] = {
      {"", "", {}},
      {"1,0", "", {}},
      {"1,500", "1001,2|1002,0", {{1, 500}, {1001, 2}, {1002, 0}}},
      {"1,500|2,300", "1001,2", {{1001, 2}}},  // the column holds one pair
      {"1", "1001", {{1001, 0}}},
      {"1,x", "1001,2|", {{1001, 2}, {0, 0}}},
  };
  // A resource needs a positive number as its count, so "1,0", "1" and "1,x" add nothing. Items
  // are less strict: "1001" is kept with no count, and the empty piece after a trailing bar
  // becomes {0, 0}.
  for (const auto& [resource, items, rewards] : cases) {
    Config("ct_reward", std::string("id,res_reward,item_reward\n1,\"") + resource + "\",\"" + items + '"');
    EXPECT_EQ(Pairs(GetRewardListByCfg(TD.getTable("ct_reward").row(1))), rewards) << resource << " and " << items;
    TD.Reset(false);
  }
  EXPECT_TRUE(GetRewardListByCfg({}).empty());
  EXPECT_EQ(Pairs(GetRewardListByCfg2("11,50|1001,3")), (Rewards{{11, 50}, {1001, 3}}));
  EXPECT_TRUE(GetRewardListByCfg2("").empty());
  ASSERT_EQ(GetCommonRewardByCfg("").size(), 1u);
  EXPECT_EQ(GetCommonRewardByCfg("")[0].rewardId, 0);
  EXPECT_FALSE(GetCommonRewardByCfg("")[0].rewardCount);
  EXPECT_FALSE(GetCommonRewardByCfg("1002,7|1001").back().rewardCount);
}

TEST_F(ActivityConfigTest, RowsOfAnActivityAreSorted) {
  Config("ct_event", "id,activity_id,order,level\n1,7,3,1\n2,7,1,3\n3,8,0,0\n4,7,2,2");
  EXPECT_EQ(Ids(GetActivityCommonCfg("ct_event", 7)), (std::vector<std::int64_t>{2, 4, 1}));
  EXPECT_EQ(Ids(GetActivityCommonCfg("ct_event", 7, "level")), (std::vector<std::int64_t>{1, 4, 2}));
  EXPECT_TRUE(GetActivityCommonCfg("ct_event", 9).empty());
  // Without an activity the rows of 7 and 8 are mixed and sorted by order alone: 0, 1, 2, 3.
  EXPECT_EQ(Ids(GetActivityCommonCfg2("ct_event")), (std::vector<std::int64_t>{3, 2, 4, 1}));
}

}  // namespace
