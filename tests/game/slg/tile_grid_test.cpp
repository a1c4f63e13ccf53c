#include "game/slg/tile_grid.h"

#include <gtest/gtest.h>

#include <string>

namespace {

TEST(TileOccupancyTest, TheLastClaimHoldsATileAndFreeingAsksNobody) {
  TileOccupancy<std::string> tiles(10);
  const TileClaim a = tiles.Claim({1, 1, 3, 3}, "a"), b = tiles.Claim({3, 3, 2, 2}, "b");
  EXPECT_EQ(*tiles.At(3, 3), "b");
  EXPECT_EQ(*tiles.At(1, 1), "a");
  EXPECT_FALSE(tiles.HoldsAll(a));
  EXPECT_TRUE(tiles.HoldsAll(b));
  tiles.Free({1, 1, 3, 3});
  EXPECT_EQ(tiles.At(3, 3), nullptr);  // though b still stands there
  EXPECT_EQ(*tiles.At(4, 4), "b");
  const TileClaim c = tiles.Claim({0, 0, 1, 1}, "c");  // uses the place that a has left
  EXPECT_FALSE(tiles.HoldsAll(a));
  EXPECT_TRUE(tiles.HoldsAll(c));
  EXPECT_FALSE(tiles.HoldsAll(tiles.Claim({-3, 0, 2, 2}, "outside")));
  EXPECT_TRUE(tiles.HoldsAll(tiles.Claim({-1, -1, 2, 2}, "d")));  // as far as the map reaches
  EXPECT_EQ(*tiles.At(0, 0), "d");
  EXPECT_EQ(tiles.At(10, 10), nullptr);
  EXPECT_TRUE(tiles.HoldsAll(tiles.Claim(std::vector<TilePoint>{{7, 7}, {7, 7}}, "e")));
}

}  // namespace
