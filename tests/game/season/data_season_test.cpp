/*
 * Checks the data behind the PvP season: when the red point shows, which changes of tier or season
 * are told, and how claims and the shield change what is stored. Answer sets the season record
 * that the server will send; the tests request it, Settle and read gBattleData. Pushes leave notes
 * there, and the tier change and the season result are shown once by the Open functions.
 */
#include "game/season/data_season.h"

#include "game/battle/data_battle.h"
#include "game/common/enums.h"
#include "game/items/award.h"
#include "game/season/season_messages.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

struct SeasonTest : GameTest {
  SeasonTest() {
    Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::pvp) + ",1,1");
    Config("ct_new_rank", "id,badge,pvp_times\n1,0,5");
    // Season 1 has rewards at 10 and 20 stars; the one with id 2 belongs to season 2.
    Config("ct_seasons_active_reward", "id,season_id,star\n1,1,10\n2,2,10\n3,1,20");
    Login();
  }
  void Answer(PvpSeasonRecord season) { server.Reply<PvpSeasonRequest>({MakeRef<PvpSeasonRecord>(season)}); }
};

TEST_F(SeasonTest, TheRedPointAsksForTheSeason) {
  Answer({.attacked = 0});
  Forget();
  // There is no season yet, so the first call answers false and sends for it; its arrival posts
  // the event.
  EXPECT_FALSE(IsShowPVPRedPoint());
  Settle();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_expedition_wipe_success), 1);
  EXPECT_TRUE(IsShowPVPRedPoint());
  // With 4 of 5 attacks used the point is red even at 0 stars. After the fifth an unclaimed reward
  // decides: 9 stars reach none, 10 reach reward 1, and once that is claimed it takes 20 for
  // reward 3.
  const struct {
    int attacked, stars;
    std::vector<std::int64_t> claimed;
    bool red;
  } cases[] = {{4, 0, {}, true}, {5, 9, {}, false}, {5, 10, {}, true}, {5, 10, {1}, false}, {5, 20, {1}, true}};
  for (const auto& [attacked, stars, claimed, red] : cases) {
    gBattleData.pvpRewardState.clear();
    Answer({.active = stars, .attacked = attacked, .claimed = claimed});
    RequestPvpSeasonInfo();
    Settle();
    EXPECT_EQ(IsShowPVPRedPoint(), red) << attacked << " " << stars;
  }
}

TEST_F(SeasonTest, WhatHasChangedIsToldOnce) {
  Answer({});
  // Equal season ids mean a change of tier without a season result; the push from 3 to 4 further
  // down brings one.
  server.Push(PvpTierPush{.fromSeasonId = 3, .toSeasonId = 3, .fromTier = 2, .toTier = 3});
  Settle();
  EXPECT_FALSE(gBattleData.pvpSeasonResult);
  OpenPvpTierChangeUI();
  EXPECT_TRUE(IsOpen("pvp_tier_change"));
  Close("pvp_tier_change");
  OpenPvpTierChangeUI();
  EXPECT_FALSE(IsOpen("pvp_tier_change"));

  server.Push(PvpTierPush{.fromSeasonId = 3, .toSeasonId = 4, .fromTier = 3, .toTier = 1});
  Settle();
  OpenPvpUI();
  Settle();
  EXPECT_TRUE(IsOpen("pvp_season"));
  EXPECT_TRUE(IsOpen("pvp_season_result"));
  EXPECT_FALSE(gBattleData.pvpIsTier);
  Close("pvp_season_result");
  OpenPvpUI();
  Settle();
  EXPECT_FALSE(IsOpen("pvp_season_result"));

  server.Push(PvpAttackedPush{{{MakeRef<PvpBattleRecord>()}}});
  Settle();
  EXPECT_TRUE(gBattleData.showPvpAttackedListUI);
  EXPECT_EQ(gBattleData.pvpAttackedList.size(), 1u);
  ClearPvpSeasonData();  // a new season; the attacks stay until another login
  EXPECT_EQ(gBattleData.pvpAttackedList.size(), 1u);
  ClearBattleData();
  EXPECT_TRUE(gBattleData.pvpAttackedList.empty());
}

TEST_F(SeasonTest, ARewardIsBookedAndTheShieldFalls) {
  Answer({.protectEndTime = 99});
  server.Reply<PvpRewardRequest>({});
  int claimed = 0;
  RequestPvpReward(1, [&] { ++claimed; });
  Settle();
  // A reply without an award must not run the callback.
  EXPECT_EQ(claimed, 0);
  server.Reply<PvpRewardRequest>({MakeRef(Award{.resources = {{TRBResourceType::GOLD, 7}}})});
  RequestPvpReward(1, [&] { ++claimed; });
  // The season brings a protectEndTime of 99 before the shield is removed, so the 0 at the end
  // comes from the removal.
  RequestPvpSeasonInfo();
  RequestPvpRemoveShield();
  Settle();
  EXPECT_EQ(claimed, 1);
  EXPECT_EQ(DataPlayer.gold, 7);
  EXPECT_EQ(gBattleData.pvpSeasonInfo->protectEndTime, 0);
}

}  // namespace
