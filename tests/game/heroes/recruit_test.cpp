/*
 * Checks the recruit data behind the windows: the list of pools, the red points, the drop tables
 * and the event pools' rewards and heroes. The tests fill global player, shop and activity data
 * through the update functions and then ask the query functions, mostly with tables of cases. No
 * request is sent here. Shop and activity data are cleared around a test because they would
 * otherwise reach the next one.
 */
#include "game/heroes/recruit.h"

#include "game/activity/data_activity.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "host/clock.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

struct RecruitTest : GameTest {
  RecruitTest() {
    ClearShopData();
    // Pool 3 has a free_time of -1 and no reward bag, which makes it the pool that is never free
    // and drops nothing.
    Config("ct_hero_recruit",
           "id,free_time,required_item,multi_cost,common_reward\n"
           "1,1,1001,10,\"7,1\"\n2,1,1002,10,\"8,1\"\n3,-1,1002,10,\n4,1,1002,10,\"8,1\"");
    DataPlayer.level = 10;
  }
  ~RecruitTest() override {
    ClearShopData();
    gActivityData = {};
  }

  static Ref<RecruitPoolRecord> Pool(int id, int freeTimes = 0, std::int64_t refreshTime = 0) {
    return MakeRef(RecruitPoolRecord{.id = id, .freeTimes = freeTimes, .refreshTime = refreshTime});
  }
  // Joins the ids in their order with a space after each, so an expected list ends with a space,
  // too.
  static std::string Ids(const std::vector<Ref<ConfigRow>>& rows) {
    std::string ids;
    for (const auto& row : rows) ids += row->strValue("id") + " ";
    return ids;
  }
};

TEST_F(RecruitTest, PoolsAreHeldInTheOrderOfTheServer) {
  UpdatePlayerHeroesRecruitInfo({Pool(2), Pool(1)});
  UpdateRecruitInfo(Pool(4, 3));
  // Pool 2 is known already: it is replaced at its place, while the unknown pool 4 was put at the
  // end. This gives 2, 1, 4.
  UpdateRecruitInfo(Pool(2, 5));
  ASSERT_EQ(gPlayerData.recruitInfo.size(), 3u);
  EXPECT_EQ(gPlayerData.recruitInfo[0], GetRecruitInfo(2));
  EXPECT_EQ(GetRecruitInfo(2)->freeTimes, 5);
  EXPECT_FALSE(GetRecruitInfo(3));
  EXPECT_EQ(UpdateRecruitBuyNum(4)->freeTimes, 3);

  // Reading pool 4 yields set values instead of the server's 3 free draws, and yields them again
  // after a change: the progress written as 0 is 9 at the next read.
  const auto fixed = GetRecruitInfo(4);
  EXPECT_EQ(fixed->freeTimes, 0);
  EXPECT_EQ(fixed->hopeModelId, 4001);
  fixed->progress = 0;
  EXPECT_EQ(GetRecruitInfo(4)->progress, 9);

  // After another login the list is still the old one.
  ClearPlayerCache();
  // Pool 1 has to be found in the kept list; if it were added as new, the size would be 4.
  UpdateRecruitInfo(Pool(1, 1));
  EXPECT_EQ(gPlayerData.recruitInfo.size(), 3u);
}

TEST_F(RecruitTest, AFreeDrawShowsARedPoint) {
  constexpr std::int64_t kNow = 1'800'000'000'000;
  // The player is at level 10, so advert 10001 is open and 10002, which needs 11, is not.
  Config("ct_advertisment_config", "id,unlock,unlock_para,daily_limited\n10001,1,10,3\n10002,1,11,3");
  host::clocks.serverTime = kNow;
  // A refreshTime of 0 means that no free draw is pending; otherwise it is due from that
  // millisecond on. An advert gives a draw while more are watched than claimed, or without
  // watching when adFree is set, until 3 are claimed.
  const struct {
    const char* what;
    int pool, freeTimes;
    std::int64_t refreshTime;
    bool isRed;
    AdvertCounts advert = {};
    bool adFree = false;
  } cases[] = {
      {"free now", 1, 1, 0, true},
      {"nothing pending", 1, 0, 0, false},
      {"due at this moment", 1, 0, kNow, true},
      {"due later", 1, 0, kNow + 1, false},
      {"never free", 3, 1, kNow, false},
      {"unknown pool", 9, 1, 0, false},
      {"watched", 1, 0, 0, true, {.watched = 2, .claimed = 1}},
      {"watched and claimed", 1, 0, 0, false, {.watched = 1, .claimed = 1}},
      {"all claimed, yet due", 1, 0, kNow, true, {.watched = 1, .claimed = 1}},
      {"no need to watch", 1, 0, 0, true, {.watched = 0, .claimed = 2}, true},
      {"the day's limit", 1, 0, 0, false, {.watched = 0, .claimed = 3}, true},
      {"adverts not yet open", 2, 0, 0, false, {.watched = 2, .claimed = 1}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.what);
    UpdatePlayerHeroesRecruitInfo({Pool(test.pool, test.freeTimes, test.refreshTime)});
    // Both adverts get the same counts, so just the unlock level sets pool 2 apart from pool 1.
    gShopData.funcAdvertismentInfo = {{10001, test.advert}, {10002, test.advert}};
    gShopData.adFree = test.adFree;
    EXPECT_EQ(IsShowFreeRecruitRedPoint(test.pool), test.isRed);
    // One pool is held at a time, so the answer over the pools must be that pool's answer.
    EXPECT_EQ(IsShowHeroRecruitRedPoint(), test.isRed);
  }
  UpdatePlayerHeroesRecruitInfo({});
  EXPECT_FALSE(IsShowFreeRecruitRedPoint(1));
}

TEST_F(RecruitTest, OtherRedPoints) {
  EXPECT_FALSE(IsShowTenRecruitRedPoint(1));
  ModifyItemNum(1001, 9);
  EXPECT_FALSE(IsShowTenRecruitRedPoint(1));
  ModifyItemNum(1001, 1);
  EXPECT_TRUE(IsShowTenRecruitRedPoint(1));
  EXPECT_FALSE(IsShowTenRecruitRedPoint(9));

  // Each cycle has its own threshold, counted from 0: 100 points in cycle 0 and 200 in cycle 1.
  // Cycle 2 has no entry and never turns red.
  Config("ct_hero_config", "id,value\n9,\"100,7|200,8\"");
  const struct {
    RecruitScoreRecord score;
    bool isRed;
  } cases[] = {{{99, 0}, false}, {{100, 0}, true}, {{199, 1}, false}, {{200, 1}, true}, {{999, 2}, false}};
  for (const auto& [score, isRed] : cases) {
    UpdateRecruitScore(score);
    EXPECT_EQ(UpdateRecruitScoreIsRed(), isRed) << score.score << " in cycle " << score.cycle;
  }

  EXPECT_FALSE(UpdateRecruitLimitIsRed());
  Config("ct_activity", "activity_id,module_id\n5,36");
  gActivityData.activities[5] =
      MakeRef(ActivityRecord{.activityId = 5, .duration = -1, .endTime = -1, .showRed = true});
  EXPECT_TRUE(UpdateRecruitLimitIsRed());
}

TEST_F(RecruitTest, WhatAPoolDrops) {
  // Bag 7 holds rows 3 and 1, which come sorted by id and weigh 30 + 10 = 40. The row of bag 0
  // would turn up for pool 3 if its empty reward were taken for a bag.
  Config("ct_dropbag", "id,drop_bag_id,drop_weight\n3,7,30\n1,7,10\n2,8,99\n4,0,50");
  const RecruitDrops drops = GetSRecruitCfgs(1);
  EXPECT_EQ(Ids(drops.rows), "1 3 ");
  EXPECT_EQ(drops.totalWeight, 40);
  EXPECT_TRUE(GetSRecruitCfgs(3).rows.empty());
  EXPECT_TRUE(GetSRecruitCfgs(9).rows.empty());
}

TEST_F(RecruitTest, EventsRewardDrawsStepByStep) {
  // Round 2 belongs to both "1,2" and "2,3". The rows come sorted by times, which gives 10, 20, 30
  // and so the ids 2, 3, 1.
  Config("ct_hero_recruit_sp_progress",
         "id,recruit_type,round,times\n1,4,\"1,2\",30\n2,4,\"1,2\",10\n3,4,\"2,3\",20\n4,5,\"1,9\",1\n5,4,3,5");
  EXPECT_EQ(Ids(GetSRecruitProgress(4, 1)), "2 1 ");
  EXPECT_EQ(Ids(GetSRecruitProgress(4, 2)), "2 3 1 ");
  EXPECT_EQ(Ids(GetSRecruitProgress(4, 3)), "5 3 ");
  EXPECT_FALSE(GetSRecruitRed(4));
  // In round 2 a reward is red when it is reached and not claimed: with 2 and 3 claimed, row 1
  // still needs 30 draws, so 29 stay dark. A free draw is red by itself.
  const struct {
    std::vector<std::int64_t> claimed;
    std::int64_t progress;
    bool isFree, isRed;
  } cases[] = {
      {{}, 9, false, false},     {{}, 10, false, true},  {{}, 0, true, true},           {{2, 3}, 29, false, false},
      {{2, 3}, 30, false, true}, {{3}, 10, false, true}, {{2, 3, 1}, 99, false, false}, {{2, 3, 1}, 99, true, true}};
  for (const auto& test : cases) {
    UpdateSRecruitInfo({MakeRef(SRecruitRecord{4, 2, test.progress, test.claimed, test.isFree})});
    EXPECT_EQ(GetSRecruitRed(4), test.isRed) << test.claimed.size() << " claimed, " << test.progress << " draws";
  }
  // A record for event 5 arrives alone, and event 4 stays known.
  UpdateSRecruitInfo({MakeRef(SRecruitRecord{.id = 5})});
  EXPECT_TRUE(GetSRecruitInfo(4));
}

TEST_F(RecruitTest, EventHeroesDependOnTheServer) {
  Config("ct_hero_recruit_sp", "id,recruit_type,order\n1,4,2\n2,4,1\n3,5,1");
  EXPECT_EQ(Ids(GetSRecruitCfgs2(4)), "2 1 ");
  // Both columns take one zone or a range with its ends included, and an empty one sets no limit.
  // Zone 7 opens rows 1 and 2 but closes row 3, and the order column gives 2, 1, 5.
  Config("ct_hero_recruit_sp_unlock",
         "id,recruit_type,server_open,server_close,order\n1,4,5-9,,3\n2,4,7,,2\n3,4,,7,1\n4,5,,,1\n5,4,,9-12,4");
  const std::pair<int, const char*> cases[] = {{4, "3 5 "}, {5, "3 1 5 "}, {7, "2 1 5 "}, {9, "3 1 "}, {10, "3 "}};
  for (const auto& [zone, ids] : cases) {
    gPlayerData.zoneId = zone;
    EXPECT_EQ(Ids(GetSRecruitHeroes(4)), ids) << zone;
  }
}

}  // namespace
