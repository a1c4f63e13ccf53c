#include "game/startup/login_offers.h"

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/common/register_window.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr int kRebate = 953;

}  // namespace

TEST_F(GameTest, AfterALoginOneOfferFollowsTheOther) {
  // The rebate's page has no content yet: here it has.
  if (!window_factory::Has(kRebate)) window_factory::Register(kRebate, [] { return new WindowBase(); });
  const auto offer = [] {
    gLoginOffers = {};
    gPlayerData.payRebateIsOpen = true;
  };
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n" + std::to_string(FUNC_UNLOCK_TYPE::payRebate) + ",1,1,1");
  DataPlayer.level = 5;
  EnterScene();
  Step(2);
  WindowManager.CloseWindow(kRebate);  // that the first city offered
  offer();
  Open("confirm_dialog");
  GoOnWithLoginOffers();
  Step(2);
  EXPECT_FALSE(IsOpen(kRebate));  // something else is open
  Close("confirm_dialog");
  Step(2);
  EXPECT_TRUE(IsOpen(kRebate));
  WindowManager.CloseWindow(kRebate);
  Step(2);
  EXPECT_FALSE(IsOpen(kRebate));  // once

  offer();
  DataPlayer.inGuide = true;
  GoOnWithLoginOffers();
  Step(2);
  EXPECT_FALSE(IsOpen(kRebate));
  DataPlayer.inGuide = false;
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  GoOnWithLoginOffers();
  Step(2);
  EXPECT_FALSE(IsOpen(kRebate));
  EnterScene();
  Step(2);
  EXPECT_TRUE(IsOpen(kRebate));
  WindowManager.CloseWindow(kRebate);

  // Of two purchases the second shows its reward when the first one's has gone with its scene.
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  for (const int gold : {1, 2}) {
    OpenViewList({.award = MakeRef(Award{.resources = {{TRBResourceType::GOLD, gold}}})});
  }
  EXPECT_EQ(gActivityData.viewList.size(), 1u);
  EnterScene();
  Step(2);
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_TRUE(gActivityData.viewList.empty());
}
