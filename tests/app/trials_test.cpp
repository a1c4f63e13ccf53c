// Shops, the hero arena and the expedition in the sample world, played from the terminal: its server and the layer
// agree.
#include <gtest/gtest.h>

#include "game/arena/data_hero_arena.h"
#include "game/battle/game_battle.h"
#include "game/expedition/data_expedition.h"
#include "game/items/items.h"
#include "host/data/player.h"
#include "host/host.h"
#include "tests/app/sample_game.h"

namespace {

struct TrialsTest : SampleGameTest {};

TEST_F(TrialsTest, GoodsCostWhatTheShopSays) {
  const double diamonds = DataPlayer.diamond;
  EXPECT_NE(Do("shop 1 102 2").find("2 of 5 bought"), std::string::npos);
  EXPECT_EQ(DataPlayer.diamond, diamonds - 2 * 48);
  EXPECT_EQ(GetItemNum(150130001), 16);
  EXPECT_TRUE(IsRefused("shop 1 102 4"));  // more than the shop has left
  EXPECT_EQ(DataPlayer.diamond, diamonds - 2 * 48);
}

TEST_F(TrialsTest, VictoriesAreRemembered) {
  Do("arena");
  const std::int64_t score = gHeroArenaData.selfInfo.score;
  const std::int64_t power = gHeroArenaData.rivalInfo.at(0)->player->power;
  Do("arena 1");
  EXPECT_EQ(gHeroArenaData.rivalData.player->player->power, power);
  Do("!tap kaishi");
  RefCast<GameBattle>(host::GetBattle())->End({.starNum = 3});
  host::Settle();
  Do("scene main city");
  Do("arena");
  EXPECT_EQ(gHeroArenaData.selfInfo.score, score + 20);
  EXPECT_EQ(gHeroArenaData.challengeFree, 4);

  Do("!expedition fight 2002");
  RefCast<GameBattle>(host::GetBattle())->End({.starNum = 2});
  host::Settle();
  Do("scene main city");
  Do("expedition");
  EXPECT_EQ(GetExpeditiontLevelStarNum(ExpeditionType::soldier, 2002), 2);
  for (const std::int64_t army : {510, 511, 512}) EXPECT_GT(gExpeditionData.formData.elitePower[army], 0) << army;
}

}  // namespace
