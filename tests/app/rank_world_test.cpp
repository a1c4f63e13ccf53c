// The leaderboards of the sample world, and the rewards for their milestones.
#include <limits>
#include <set>
#include <utility>

#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/expedition/data_expedition.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/player/data_player.h"
#include "game/rank/data_rank.h"
#include "host/config_table.h"
#include "host/net/local_server.h"
#include "tests/app/sample_game.h"

namespace {

// The player's own score comes back through a reference because the client stores it apart from
// the rows. Each call asks the server again, so what a test has changed since the last call is
// included.
struct RankWorldTest : SampleGameTest {
  // The rows of a leaderboard, and the player's own.
  static RankRows Fetch(std::int64_t leaderboard, int kind, std::int64_t& own) {
    // The request has to be settled before the data is read; both lookups expect the entry for
    // this leaderboard to be there already.
    RequestRankData(leaderboard);
    host::Settle();
    own = gRankData.selfRankData.at(leaderboard)->score;
    return gRankData.rows.at({1, kind});
  }
};

TEST_F(RankWorldTest, EachRanksWhatItIsAbout) {
  std::int64_t own = 0;
  Fetch(3, 2, own);
  EXPECT_EQ(own, server.player.badge);
  Fetch(10'009, 21, own);
  EXPECT_EQ(own, 5);  // stars in the trials of heroes
  const RankRows alliances = Fetch(7, 7, own);
  std::set<std::int64_t> seen;
  // insert() reports false for an id it already holds, so an alliance listed twice fails here.
  for (const auto& row : alliances) EXPECT_TRUE(seen.insert(row->alliance->alliId).second);
  EXPECT_TRUE(seen.contains(gCorpsData.corpsId));
  std::int64_t last = std::numeric_limits<std::int64_t>::max();
  // exchange() hands out the previous score and keeps this one for the next row. Starting from the
  // largest value lets the first row pass; 90, 90, 70 would pass too, but 70, 90 would not.
  for (const auto& row : Fetch(4, 4, own)) EXPECT_LE(row->score, std::exchange(last, row->score));
  EXPECT_EQ(own, GetHeroFight(GetHeroDataByHeroId(4007)));  // as his own window tells it
  // The two boards share one kind of item and differ in the design's "advanced" column: 0 for the
  // first, 1 for the second.
  for (const auto& [leaderboard, kind] : {std::pair(12, RankType::CustomEquipScore), {14, RankType::HighEquipScore}}) {
    for (const auto& row : Fetch(leaderboard, kind, own)) {
      const auto design = TD.getTable("ct_hero_equipment").row(row->heroEquip->cfgId);
      EXPECT_EQ(design->intValue("advanced"), kind == RankType::HighEquipScore ? 1 : 0);
    }
  }
}

TEST_F(RankWorldTest, ThePlayerRisesByWhatHeDoes) {
  constexpr int kPower = 1, kTrophies = 3;
  const auto getPlace = [](std::int64_t leaderboard) {
    RequestRankData(leaderboard);
    host::Settle();
    return gRankData.selfRankData.at(leaderboard)->rank;
  };
  const int byPower = getPlace(kPower), byTrophies = getPlace(kTrophies);
  const std::int64_t power = gPlayerData.power.value_or(0);
  Do("heroes level 3006");
  // An optional without a value compares as less than any number, so a missing power fails here as
  // well.
  EXPECT_GT(gPlayerData.power, power);
  Do("city upgrade 1");
  Do("city finish 1");
  // Still measured from the power before the hero's level, so the 400 cover both gains together.
  EXPECT_GT(gPlayerData.power, power + 400);
  // The best place has the lowest number, so rising means that the number falls.
  EXPECT_LT(getPlace(kPower), byPower);
  // Set on the server directly; getPlace sends a new request and thereby sees it. From place 50,
  // for example, he would have to get to 19 or better.
  server.player.badge = 1'950;
  EXPECT_LT(getPlace(kTrophies), byTrophies - 30);
}

TEST_F(RankWorldTest, TheBestOfATrialLeadsItsLeaderboard) {
  constexpr std::int64_t kHeroTrial = 10'009;
  std::int64_t own = 0;
  const RankRows rows = Fetch(kHeroTrial, 21, own);
  Do("expedition");
  EXPECT_EQ(gExpeditionData.passData.at(ExpeditionType::hero)->top1->player->playerId, rows.at(0)->player->playerId);
  EXPECT_FALSE(gExpeditionData.passData.at(ExpeditionType::defend)->top1);
}

TEST_F(RankWorldTest, EachMilestoneBringsWhatItsRowShows) {
  const auto diamonds = [] { return server.player.diamond.value_or(0); };
  EXPECT_EQ(gRankRedNum, 4);  // nobody has the power for the third one
  const double before = diamonds();
  Do("open 299");
  Do("tap jiangli");
  Do("tap lingqu @2");
  EXPECT_EQ(diamonds(), before + 40);
  Do("tap \"Tap to go on\"");
  Do("tap yijian");
  // Counted from the same start as the 40 above, so the second claim has brought 20 more.
  EXPECT_EQ(diamonds(), before + 60);
  Do("home");
  EXPECT_EQ(gRankRedNum, 2);  // those of the alliances wait
  // Logging in again must not bring back the milestones that were claimed.
  Do("login");
  EXPECT_EQ(gRankRedNum, 2);
}

}  // namespace
