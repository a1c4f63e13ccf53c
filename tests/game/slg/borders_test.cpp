// The outlines of what the alliances own.
#include <algorithm>
#include <iterator>
#include <set>

#include "game/slg/slg_pushes.h"
#include "tests/game/slg/union_map_fixture.h"

namespace {

// Builds a map whose ground is fully known and reads the outlines back from the nodes on it. A
// piece is named after its chunk's number followed by its kind, as in 110up_angle, and the lookups
// below rely on that.
class BordersTest : public UnionMapTest {
 protected:
  // A map on which every chunk is known, with the given owners.
  void EnterGround(const std::string& type, std::map<std::int64_t, SLGMapAlliance> alliances) {
    inRow_ = type == "capital" ? 41 : 35;
    std::string csv = "id,level,start,end,plants,building";
    // Chunks are numbered from 1, row by row, and are 10 tiles wide and high. With 35 in a row,
    // chunk 110 has 109 % 35 = 4 and 109 / 35 = 3 before it and so begins at tile 40,30.
    for (int chunk = 1; chunk <= inRow_ * 8; ++chunk) {
      const std::string x = std::to_string((chunk - 1) % inRow_ * 10), y = std::to_string((chunk - 1) / inRow_ * 10);
      csv +=
          "\n" + std::to_string(chunk) + "," + (chunk == 200 ? "11," : "1,") + x + "|" + y + "," + x + "|" + y + ",,";
      // Chunk 200 is the only one with a building, 2105, which the test of the capital's colours
      // needs.
      if (chunk == 200) csv += "\"0,0,2105\"";
    }
    Config(type == "capital" ? "ct_slg_map_new_kvk_2" : type == "kvk" ? "ct_slg_map_new_kvk" : "ct_slg_map_3", csv);
    Config("ct_slg_map_building", "id,building_zone\n501,1\n502,4\n503,17\n2105,11");
    (type == "capital" ? snapshot.capitalAlliInfo : snapshot.kvkAlliInfo) = std::move(alliances);
    Enter(type, {50, 50});
  }
  // The map's layers hold other nodes as well; the pieces of the outlines are told by the folder
  // of their texture.
  std::vector<Ref<Node>> Pieces() const {
    std::vector<Ref<Node>> pieces;
    for (const Ref<Node>& layer : window->stage.GetMap()->getChildren()) {
      std::ranges::copy_if(layer->getChildren(), std::back_inserter(pieces), [](const Ref<Node>& node) {
        return node->getTextureName().starts_with("base_tile/");
      });
    }
    return pieces;
  }
  // Finds hidden pieces too, unlike Shown, and returns an empty reference if the chunk has no such
  // piece.
  Ref<Node> Find(std::int64_t chunk, const std::string& name) const {
    const auto pieces = Pieces();
    const auto found = std::ranges::find(pieces, std::to_string(chunk) + name, &Node::getName);
    return found == pieces.end() ? Ref<Node>() : *found;
  }
  // The names of the pieces that a chunk shows.
  std::set<std::string> Shown(std::int64_t chunk) const {
    const std::string id = std::to_string(chunk);
    std::set<std::string> names;
    for (const auto& piece : Pieces()) {
      const std::string& name = piece->getName();
      // The digit check keeps longer numbers out: for chunk 11, 110up_angle also begins with 11,
      // but a 0 follows.
      if (piece->isVisible() && name.starts_with(id) && !std::isdigit(name[id.size()])) {
        names.insert(name.substr(id.size()));
      }
    }
    return names;
  }
  // Maps chunks to their new owners, where 0 leaves a chunk without one. What isn't named keeps
  // its owner.
  void ChangeOwners(std::map<std::int64_t, std::int64_t> owners) {
    SLGTerritoryPush push;
    push.chunkOccupierId = std::move(owners);
    server.Push(push);
    Settle();
  }

  int inRow_ = 35;
};

using Names = std::set<std::string>;
// What a chunk shows when none of the chunks around it has the same owner: four corners and the
// four lines between them.
const Names kAlone{"up_angle",       "right_angle",       "bottom_angle",     "left_angle",
                   "right_top_line", "right_bottom_line", "left_bottom_line", "left_top_line"};

TEST_F(BordersTest, ALoneChunkHasFourCornersAndShortLines) {
  EnterGround("kvk", {{7, {.baseCfgId = 501, .chunkId = {110}}}});  // its first tile is 40,30
  EXPECT_EQ(Shown(110), kAlone);
  const std::pair<const char*, double> lines[] = {
      {"right_top_line", 4.46}, {"right_bottom_line", 4.445}, {"left_bottom_line", 4.44}, {"left_top_line", 4.45}};
  for (const auto& [name, scale] : lines) {
    EXPECT_EQ(Find(110, name)->getScaleX(), scale) << name;
    EXPECT_EQ(Find(110, name)->getAnchorPoint(), (Point{0, 1}));
  }
  // Gives a place relative to a tile, so the expected values don't depend on where the map lies.
  // Chunk 110 covers the tiles 40 to 49 and 30 to 39, and its corners are measured from the four
  // outermost of them.
  const auto at = [this](int x, int y, double right, double up) {
    const Point place = window->stage.TileToMapPos(x, y).position;
    return Point{place.x + right, place.y + up};
  };
  // A tile is 34 wide and 24 high.
  const std::pair<const char*, Point> places[] = {
      {"up_angle", at(40, 30, 0, 11)},
      {"right_angle", at(49, 30, 16, 0)},
      {"bottom_angle", at(49, 39, 0.05, -10.95)},
      {"left_angle", at(40, 39, -15.55, -0.15)},
      {"right_top_line", at(40, 30, 26.09, -7.68)},
      {"left_top_line", at(40, 39, 10.63, 18.17)}};
  for (const auto& [name, place] : places) {
    EXPECT_NEAR(Find(110, name)->getPosition().x, place.x, 1e-6) << name;
    EXPECT_NEAR(Find(110, name)->getPosition().y, place.y, 1e-6) << name;
  }
  const Ref<Node> side = Find(110, "right_top_line");
  side->setContentSize({32, 8});  // its picture's
  // The anchor is the upper left corner, so the height 8 is the picture's upper edge. Its two ends
  // give the slope after scaling and skewing, which must match a tile's 24 to 34.
  const Point begin = side->convertToWorldSpace({0, 8}), end = side->convertToWorldSpace({32, 8});
  EXPECT_NEAR((end.y - begin.y) / (end.x - begin.x), -24.0 / 34, 0.02);  // along the chunk's edge
  const Ref<Node> corner = Find(110, "up_angle");
  EXPECT_EQ(corner->getSkewX(), -54.51);
  EXPECT_EQ(corner->getSkewY(), 324.6);
  EXPECT_EQ(corner->getTextureName(), "base_tile/map_basetile_edge_a.png");
}

TEST_F(BordersTest, NeighboursOfOneOwnerShareAnOutline) {
  // 110 and 111 lie side by side; 80 is the middle of a cross.
  EnterGround("kvk",
              {{7, {.baseCfgId = 501, .chunkId = {110, 111}}}, {8, {.chunkId = {45, 79, 80, 81, 115, 44, 46, 116}}}});
  // The common edge has no line on either side, and the corners at its ends are gone too: 110
  // lacks the right and bottom ones, 111 the upper and left ones.
  EXPECT_EQ(Shown(110), (Names{"up_angle", "left_angle", "right_top_line", "left_bottom_line", "left_top_line"}));
  EXPECT_EQ(Shown(111),
            (Names{"right_angle", "bottom_angle", "right_top_line", "right_bottom_line", "left_bottom_line"}));
  // Where a corner is missing the line has to reach further, so its scale is 5.5 and not the 4.46
  // of a lone chunk.
  EXPECT_EQ(Find(110, "right_top_line")->getScaleX(), 5.5);
  EXPECT_EQ(Find(111, "right_top_line")->getScaleX(), 5.46);
  // All four sides of 80 are its owner's, so it has no lines. Of the diagonal chunks 44, 46, 114
  // and 116 only 114 is foreign, and the outline needs an inner corner there.
  EXPECT_EQ(Shown(80), Names{"left_out_angle"});  // 114 alone is missing around it
}

TEST_F(BordersTest, TheBaseGivesTheColour) {
  // The chunks lie three apart so that no outline touches another. The zones of the bases are 1, 4
  // and 17; base 99 isn't in the table and gets the same colour as zone 17.
  EnterGround("kvk", {{7, {.baseCfgId = 501, .chunkId = {110}}},
                      {8, {.baseCfgId = 502, .chunkId = {113}}},
                      {9, {.baseCfgId = 503, .chunkId = {116}}},
                      {10, {.baseCfgId = 99, .chunkId = {119}}}});
  const std::pair<int, std::uint32_t> servers[] = {{110, 0x78d7ff}, {113, 0xf4ff22}, {116, 0xff0096}, {119, 0xff0096}};
  for (const auto& [chunk, color] : servers) EXPECT_EQ(Find(chunk, "up_angle")->getColor(), color) << chunk;
}

TEST_F(BordersTest, OnTheCapitalsMapTheFirstBuildingGivesTheColour) {
  // Chunk 110's owner has no first building and gets a colour all the same. Chunk 200 has no owner
  // here, but its outline exists and is white.
  EnterGround("capital", {{7, {.chunkId = {110}}},
                          {8, {.firstCfgId = 2103, .chunkId = {113}}},
                          {9, {.firstCfgId = 2111, .chunkId = {116}}}});
  const std::pair<int, std::uint32_t> capital[] = {{110, 0x78d7ff}, {113, 0x0e97ff}, {116, 0xffffff}, {200, 0xffffff}};
  for (const auto& [chunk, color] : capital) EXPECT_EQ(Find(chunk, "up_angle")->getColor(), color) << chunk;
}

TEST_F(BordersTest, WhatChangesItsOwnerChangesTheOutlinesAround) {
  // Alliance 8 owns nothing yet but must be known from the start, since its base gives the colour
  // when it takes 111 later.
  EnterGround("kvk", {{7, {.baseCfgId = 501, .chunkId = {110, 111}}}, {8, {.baseCfgId = 502}}});
  // Only 111 is named in the push, yet 110 has to be drawn again as well, because its edge towards
  // 111 is now an outer one.
  ChangeOwners({{111, 0}});
  EXPECT_EQ(Shown(111), Names());
  EXPECT_EQ(Shown(110), kAlone);
  ChangeOwners({{111, 8}});
  EXPECT_EQ(Shown(111), kAlone);
  EXPECT_EQ(Find(111, "up_angle")->getColor(), 0xf4ff22u);
  // The map ends at chunk 280. The unknown number must not keep the rest of the push from being
  // applied.
  ChangeOwners({{111, 7}, {9999, 7}});  // the map has no such ground
  EXPECT_EQ(Shown(110).size(), 5u);
  EXPECT_EQ(Find(111, "right_angle")->getColor(), 0x78d7ffu);
  const Names before = Shown(111);
  // Without a record of alliance 77 there is no base to take a colour from, so the former outline
  // stays as it is.
  ChangeOwners({{111, 77}});  // nobody knows him
  EXPECT_EQ(Shown(111), before);
}

TEST_F(BordersTest, TheAlliancesOwnMapHasNoBorders) {
  EnterGround("union", {{7, {.baseCfgId = 501, .chunkId = {10}}}});
  // Neither entering the map nor a later change of owner may create pieces here.
  ChangeOwners({{11, 7}});
  EXPECT_TRUE(Pieces().empty());
}

}  // namespace
