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
    Config("ct_remind_banner",
           "id,is_show,type,target_id,show_days,order,pic,banner_key\n1,1,2,7,,2,war.png,war\n2,1,1,40,,1,login.png,"
           "login\n"
           "3,1,2,23,,3,maze.png,maze\n4,0,2,23,,4,,");
    gActivityData.activities[9] =
        MakeRef<ActivityRecord>(ActivityRecord{.activityId = 9, .duration = -1, .endTime = -1});
    DataPlayer.level = 5;
    Show();
  }

  // The finger moves the page and lets it go.
  void Drag(double distance) {
    ASSERT_TRUE(hud->activityBanner->BeginScroll());
    hud->activityBanner->ScrollBy({0, distance});
    hud->activityBanner->EndScroll();
  }
  int Marked() const {
    for (int i = 0; i < hud->activityBannerPoint->GetRowCount(); ++i) {
      if (hud->activityBannerPoint->ShowRow(i)->getSkin() == "select") return i;
    }
    return -1;
  }
};

TEST_F(BannerTest, ADragTurnsOnePage) {
  const struct {
    double distance;
    int page;
  } drags[] = {{8, 0}, {30, 1}, {-8, 1}, {-30, 0}, {500, 1}, {55, 2}, {30, 2}, {-55, 1}, {-11, 0}, {-30, 0}};
  for (const auto& [distance, page] : drags) {
    Drag(distance);
    EXPECT_EQ(hud->bannerSelectIndex, page) << distance;
    EXPECT_EQ(Marked(), page) << distance;
    EXPECT_EQ(hud->activityBanner->getMainNode()->getPosition().y, 0);
    EXPECT_TRUE(hud->activityBanner->GetItem(page)) << distance;
    if (page != 1) EXPECT_EQ(hud->isTop, page == 2);  // where it turns back
  }
}

TEST_F(BannerTest, ItTurnsByItselfUnlessTheFingerHoldsIt) {
  host::clocks.serverTime += 6'000;
  hud->OnUpdate();
  EXPECT_EQ(hud->bannerSelectIndex, 1);
  Run(0.5);
  EXPECT_TRUE(hud->activityBanner->GetItem(1));
  Drag(-30);  // before it has snapped
  Run(2.5);
  EXPECT_EQ(hud->bannerSelectIndex, 0);
  EXPECT_TRUE(hud->activityBanner->GetItem(0));
  // At an end the nudge comes back.
  hud->isTop = true;
  host::clocks.serverTime += 6'000;
  hud->OnUpdate();
  Run(2.5);
  EXPECT_EQ(hud->bannerSelectIndex, 0);
  EXPECT_EQ(hud->activityBanner->getMainNode()->getPosition().y, 0);
}

TEST_F(BannerTest, APageOpensWhatItAdvertises) {
  const Ref<Node> row = hud->activityBanner->GetItem(0);
  EXPECT_EQ(row->At("pic")->getTextureName(), "login.png");
  EXPECT_EQ(row->At("name_label")->getString(), "login");
  for (const int window : {940, 460, 460}) {
    Tap("res");
    Settle();
    EXPECT_TRUE(IsOpen(window));
    WindowManager.CloseWindow(window);
    Drag(30);
  }
  // Fewer pages are left than the current one.
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n2,1,1,1");
  DataPlayer.level = 0;
  hud->UpdateBanner();
  EXPECT_FALSE(hud->activityBanner->isVisible());
}

}  // namespace
