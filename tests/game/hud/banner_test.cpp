/*
 * Tests the banner strip of the HUD, whose pages turn by a drag or by themselves and open what
 * they advertise. The fixture configures three visible pages and shows the HUD. Drag plays the
 * finger, and Marked reads the current page from the row of points, so the strip and its points
 * are checked together.
 */
#include "game/activity/data_activity.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/game/hud/hud_fixture.h"

namespace {

class BannerTest : public HudTest {
 protected:
  BannerTest() {
    Config("ct_battle_config", "id,value\n283,5");
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n1,1,1,1\n7,1,1,1\n23,1,1,1");
    Config("ct_activity", "activity_id,module_id,type\n9,40," + std::to_string(FUNC_UNLOCK_TYPE::welfare));
    // By the order column the pages are login, war and maze, not as the rows stand. The fourth row
    // has is_show 0 and makes no page.
    Config("ct_remind_banner",
           "id,is_show,type,target_id,show_days,order,pic,banner_key\n1,1,2,7,,2,war.png,war\n2,1,1,40,,1,login.png,"
           "login\n"
           "3,1,2,23,,3,maze.png,maze\n4,0,2,23,,4,,");
    gActivityData.activities[9] = MakeRef(ActivityRecord{.activityId = 9, .duration = -1, .endTime = -1});
    DataPlayer.level = 5;
    Show();
  }

  Ref<GUIScrollSlider> Strip() const { return ListIn(Part("banner")); }
  // The finger moves the page and lets it go.
  void Drag(double distance) {
    ASSERT_TRUE(Strip()->BeginScroll());
    Strip()->ScrollBy({0, distance});
    Strip()->EndScroll();
  }
  int Marked() const {
    for (int i = 0; i < ListIn(Part("banner_point"))->GetRowCount(); ++i) {
      if (ListIn(Part("banner_point"))->ShowRow(i)->getSkin() == "select") return i;
    }
    return -1;
  }
};

TEST_F(BannerTest, ADragTurnsOnePage) {
  const struct {
    double distance;
    int page;
  } drags[] = {{8, 0}, {30, 1}, {-8, 1}, {-30, 0}, {500, 1}, {55, 2}, {30, 2}, {-55, 1}, {-11, 0}, {-30, 0}};
  // The drags build on one another. A distance of 8 springs back and 11 is enough to turn. 500
  // still turns a single page, and at either end the page stays.
  for (const auto& [distance, page] : drags) {
    Drag(distance);
    EXPECT_EQ(Marked(), page) << distance;
    EXPECT_EQ(Strip()->getMainNode()->getPosition().y, 0);
    EXPECT_TRUE(Strip()->GetItem(page)) << distance;
  }
}

TEST_F(BannerTest, ItTurnsByItselfUnlessTheFingerHoldsIt) {
  const auto turn = [this] {
    PassSeconds(6);
    return Marked();
  };
  EXPECT_EQ(turn(), 1);
  Run(0.5);
  EXPECT_TRUE(Strip()->GetItem(1));
  Drag(-30);  // before it has snapped
  Run(2.5);
  EXPECT_EQ(Marked(), 0);
  EXPECT_TRUE(Strip()->GetItem(0));
  // At an end the nudge comes back.
  for (const int page : {1, 2, 2, 1, 0, 0, 1}) {
    EXPECT_EQ(turn(), page);
    Run(2.5);
    EXPECT_EQ(Strip()->getMainNode()->getPosition().y, 0);
  }
  // The finger brings it to page 2, and the next turn goes straight back, without a nudge first.
  Drag(30);
  EXPECT_EQ(turn(), 1);  // from the last page it goes back
}

TEST_F(BannerTest, APageOpensWhatItAdvertises) {
  const Ref<Node> row = Strip()->GetItem(0);
  EXPECT_EQ(row->At("pic")->getTextureName(), "login.png");
  EXPECT_EQ(row->At("name_label")->getString(), "login");
  // The targets of the second and third page, 7 and 23, both lead to the arena.
  for (const char* window : {"welfare_main", "arena", "arena"}) {
    Tap("res");
    Settle();
    EXPECT_TRUE(IsOpen(window));
    Close(window);
    Drag(30);
  }
  // Fewer pages are left than the current one.
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n2,1,1,1");
  DataPlayer.level = 0;
  LookAnew();
  EXPECT_FALSE(Strip()->isVisible());
}

}  // namespace
