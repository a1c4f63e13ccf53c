/*
 * Checks small helpers that windows and the map share: info tips, the placing of icons, countdown
 * labels, march lines, deep copies and the reading of grouped numbers. The cases are independent,
 * and each builds its own nodes or data.
 */
#include "game/common/utils.h"

#include "game/common/controls/countdown_labels.h"
#include "game/common/map_marks.h"
#include "game/common/server_timing.h"
#include "tests/fixture.h"

TEST_F(GameTest, AnInfoSheetShowsTheFirstRowThatFits) {
  // Rows 12 and 13 both fit sheet 3 and model 8, and the earlier one must win. Sheet 0 shows
  // nothing even though row 14 would match, and model 9 has no row.
  Config("ct_tips", "id,sheet_id,model_id\n11,3,7\n12,3,8\n13,3,8\n14,0,8");
  const Ref<Node> node = Node::create();
  ShowInfoTips(node, 8, 0);
  ShowInfoTips(node, 9, 3);
  EXPECT_TRUE(GlobleFunc.gameTips.empty());
  ShowInfoTips(node, 8, 3);
  ASSERT_EQ(GlobleFunc.gameTips.size(), 1u);
  EXPECT_EQ(GlobleFunc.gameTips[0].first, 12);
}

TEST_F(GameTest, AnInfoButtonMovesWithItsIcon) {
  Layout(R"({"title.ani": {"nodes": {"label": {"size": [50, 16]}, "info_anim/btn": {"button": "xinxi"}}}})");
  const Ref<Node> root = Node::createNodeFromFile("title.ani");
  // The button's parent is what moves: the label's width of 50 plus the gap of 15 gives 65.
  AdjustNodePos(root->At("label"), root->At("info_anim/btn"), 15);
  EXPECT_EQ(root->At("info_anim")->getPosition().x, 65);
}

TEST_F(GameTest, ACountdownIsWrittenWhenItsSecondsChange) {
  const Ref<Node> label = Node::create();
  const std::int64_t end = ServerSeconds() + 5;
  CountdownLabels countdowns;
  int written = 0;
  const auto run = [&] {
    // Sixty steps take about one second, so the seconds change once or twice while Update runs
    // sixty times.
    for (int frame = 0; frame < 60; ++frame) {
      Step();
      countdowns.Update([&](std::int64_t seconds) {
        ++written;
        return std::to_string(seconds);
      });
    }
  };
  countdowns.Set(label, end);
  run();
  EXPECT_EQ(label->getString(), "4");
  EXPECT_LE(written, 2);
  label->setString("");  // the list uses the row again
  countdowns.Set(label, end + 60);
  // A new end must be written even into a label that was emptied from outside. About two seconds
  // have passed by now: 5 + 60 - 2 = 63.
  run();
  EXPECT_EQ(label->getString(), "63");
}

TEST(UtilsTest, AMarchLineRunsFromPlaceToPlace) {
  const Ref<Node> line = MakeMarchLine({10, 10}, {10, 110.5}, 0xcdff61, 0.7);
  const Rect band = line->getChildren()[0]->GetWorldBoundingBox();
  EXPECT_NEAR(band.x + band.width / 2, 10, 1e-6);
  EXPECT_NEAR(band.y + band.height / 2, 60, 1e-6);
  // The points are 100.5 apart, while the band measures 99 and runs from 10.5 to 109.5.
  EXPECT_NEAR(band.height, 99, 1e-6);
  // Two equal points give no direction, so the rotation must stay a plain 0.
  EXPECT_EQ(MakeMarchLine({1, 1}, {1, 1}, 0)->getRotation(), 0);
}

TEST(UtilsTest, ACopySharesNothing) {
  std::map<int, std::vector<Ref<int>>> original;
  const auto shared = MakeRef<int>(5);
  original[1] = {shared, shared, Ref<int>()};
  const auto copy = deepcopy(original);
  *shared = 6;
  EXPECT_EQ(*copy.at(1)[0], 5);
  // Two references to one object become two objects in the copy, and an empty reference stays
  // empty.
  EXPECT_NE(copy.at(1)[0], copy.at(1)[1]);
  EXPECT_FALSE(copy.at(1)[2]);
}

TEST(UtilsTest, ThousandsAreRead) {
  EXPECT_EQ(FormatThousandToNumber("1,234,567.5"), 1'234'567.5);
  // Unreadable input gives no value, so it cannot be mistaken for zero.
  EXPECT_EQ(FormatThousandToNumber(""), std::nullopt);
  EXPECT_EQ(FormatThousandToNumber("many"), std::nullopt);
}
