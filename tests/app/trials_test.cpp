// Shops, the hero arena and the expedition in the sample world, played from the terminal: its server and the layer
// agree.
#include <gtest/gtest.h>

#include "game/arena/data_hero_arena.h"
#include "game/battle/game_battle.h"
#include "game/expedition/data_expedition.h"
#include "game/items/items.h"
#include "game/maze/data_maze.h"
#include "host/data/player.h"
#include "host/host.h"
#include "tests/app/sample_game.h"

namespace {

struct TrialsTest : SampleGameTest {};

TEST_F(TrialsTest, GoodsCostWhatTheShopSays) {
  const double diamonds = DataPlayer.diamond;
  EXPECT_NE(Do("shop 1 102 2").find("2 of 5 bought"), std::string::npos);
  // Two at 48 each, so 96 Diamonds have to be gone.
  EXPECT_EQ(DataPlayer.diamond, diamonds - 2 * 48);
  EXPECT_EQ(GetItemNum(150130001), 16);
  // With 2 of 5 bought, 3 are left, so 4 are refused, and the refusal may not cost anything.
  EXPECT_TRUE(IsRefused("shop 1 102 4"));  // more than the shop has left
  EXPECT_EQ(DataPlayer.diamond, diamonds - 2 * 48);
}

TEST_F(TrialsTest, VictoriesAreRemembered) {
  Do("open 465");
  // Listing the rivals twice must give the same text; a list drawn anew would change whom "arena
  // 1" challenges.
  EXPECT_EQ(Do("arena"), Do("arena")) << "the window still offers the same rivals";
  Do("back");
  const std::int64_t score = gHeroArenaData.selfInfo.score;
  // The terminal counts rivals from 1 and the data from 0, so this is the one whom "arena 1"
  // challenges.
  const std::int64_t power = gHeroArenaData.rivalInfo.at(0)->player->power;
  Do("arena 1");
  EXPECT_EQ(gHeroArenaData.rivalData.player->player->power, power);
  EXPECT_TRUE(IsRefused("arena 2", "you have challenged somebody already")) << "it would cost a second challenge";
  Do("!tap kaishi");
  EXPECT_TRUE(IsRefused("arena 2", "you are in a battle")) << "the first one would be lost";
  // Ends the battle with a chosen result instead of playing it. The result still has to reach the
  // server, hence Settle before the scene changes.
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
  // The two stars given to End above must have been stored for this very level.
  EXPECT_EQ(GetExpeditiontLevelStarNum(ExpeditionType::soldier, 2002), 2);
  for (const std::int64_t army : {510, 511, 512}) EXPECT_GT(gExpeditionData.formData.elitePower[army], 0) << army;
}

TEST_F(TrialsTest, TheMazeGoesOnWhenItsBossIsBeaten) {
  // One path through the maze, in which each step builds on those before it. Do fails on a refused
  // step, so the order can't be changed freely.
  for (const char* step :
       {"open 1 2", "use 1 2", "open 2 2", "open 3 2", "open 3 3", "open 4 3", "open 4 4", "open 5 4", "use 5 4",
        "open 6 4", "open 6 3", "use 6 3 2", "open 6 2", "open 7 2", "use 7 2", "open 8 2", "open 9 2", "open 9 3"}) {
    Do(std::string("maze ") + step);
  }
  EXPECT_TRUE(IsRefused("maze use 9 3", "The warden has to be beaten first."));
  constexpr std::int64_t kExit = 139;
  // Sends the exit's cell to the server without the terminal's check. The next answer must still
  // speak of layer 1, which shows that the server has refused it too.
  RequestOperateCell(kExit);  // the server doesn't rely on the game
  EXPECT_TRUE(Tells(Do("maze open 8 3"), "layer 1, "));
  EXPECT_TRUE(Tells(Do("maze use 8 3 4"), "B at 8 3: 5 of 10 left"));
  EXPECT_TRUE(Tells(Do("maze use 8 3 6"), ", 1 attacks")) << "five were enough";
  EXPECT_TRUE(Tells(Do("maze use 9 3"), "layer 2, "));
  Pass(5 * 86'400);  // the next week's maze
  EXPECT_TRUE(Tells(Do("mail"), "Treasure maze: your rewards (new), with a reward"));
}

TEST_F(TrialsTest, AMinersGoldGoesToWhoBeatsHim) {
  Do("mines gather 111");
  Pass(600);
  for (const char* line : {"mines leave", "tap Tap to go on"}) Do(line);
  EXPECT_TRUE(Tells(Do("mines tasks"), "Plunder 100 Gold: not finished"))
      << "what his own mine has yielded isn't plundered";
  // Read only after he has left his own mine and collected its gold, so that the 100 checked below
  // can come from the plunder alone.
  const double gold = DataPlayer.GetResourceByType(1);
  for (const char* line : {"mines attack 112", "tap kaishi"}) Do(line);
  EXPECT_TRUE(Tells(Do("battle win"), "1. Gold  {pack_dikuang2}  {pack_icon_gold}  100"));
  Do("tap queren");
  EXPECT_EQ(DataPlayer.GetResourceByType(1), gold + 100);
  // The same task was unfinished after his own mining, so the won battle is what completes it.
  EXPECT_TRUE(Tells(Do("mines tasks"), "Plunder 100 Gold: to claim"));
}

}  // namespace
