/*
 * Feeds commander records, items and garrison groups into the shared player data, then reads them
 * back through the lookups and the red point count.
 */
#include "game/commanders/commanders.h"

#include "game/common/enums.h"
#include "game/player/data_player.h"
#include "tests/fixture.h"

namespace {

struct CommandersTest : GameTest {
  static Ref<CommanderRecord> Commander(std::int64_t id, int level = 1) {
    return MakeRef(CommanderRecord{.heroId = id, .level = level});
  }
};

TEST_F(CommandersTest, ANewRecordTakesThePlaceOfTheOld) {
  UpdatePlayerHeroes({Commander(1), Commander(2)});
  // Drops the events posted so far, so that the count of 2 below stands for the two single
  // updates.
  Forget();
  UpdateHeroData(Commander(1, 5));
  UpdateHeroData(Commander(3));
  ASSERT_EQ(gPlayerData.heroes.size(), 3u);
  EXPECT_EQ(gPlayerData.heroes[0], GetHeroData(1));
  EXPECT_EQ(GetHeroData(1)->level, 5);
  EXPECT_FALSE(GetHeroData(4));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_commander_data_update), 2);
}

TEST_F(CommandersTest, ShardsRecruitThoseWhoAreNotOwned) {
  Config("ct_new_commander", "commander_id\n1\n2\n3\n4");
  // Five shards pay for commander 1 alone: 2 costs 6 at stage 0, and his cheap row is for stage 1;
  // 3 is owned; 4 has no row here.
  Config("ct_commander_stage", "id,stage,item_id,item_num\n1,0,1001,5\n2,0,1001,6\n2,1,1001,1\n3,0,1001,5");
  UpdatePlayerHeroes({Commander(3)});
  EXPECT_EQ(GetHudCommanderRedPoint(), 0);
  ModifyItemNum(1001, 5);
  EXPECT_EQ(GetHudCommanderRedPoint(), 1);
}

TEST_F(CommandersTest, FriendsFightTogetherInTheGarrison) {
  Config("ct_new_commander", "commander_id,friendship_member\n1,\"2,3\"\n2,\n3,2");
  EXPECT_FALSE(IsGarrisonByHeroId(2));
  UpdatePlayerGarrisonInfo({.attackGroup = {{1, 2}, {2, 0}}});
  EXPECT_TRUE(IsGarrisonByHeroId(2));
  EXPECT_FALSE(IsGarrisonByHeroId(0));
  EXPECT_FALSE(IsFriendShipActive(1));
  EXPECT_TRUE(IsFriendShipActive(3));
  EXPECT_FALSE(IsFriendShipActive(2));  // has no friends
  EXPECT_FALSE(IsFriendShipActive(9));
  // The friends of 1 may stand in different groups: 2 attacks while 3 is in production.
  UpdatePlayerGarrisonInfo({.attackGroup = {{1, 2}}, .productionGroup = {{7, 3}}});
  EXPECT_TRUE(IsFriendShipActive(1));
  EXPECT_EQ(gPlayerData.garrisonIdxCache[3][7], 3);
  UpdatePlayerGarrisonInfo({});
  EXPECT_FALSE(IsGarrisonByHeroId(2));
}

}  // namespace
