/*
 * Checks when the activity pop-ups open by themselves, when only by force, and when not at all.
 * Each opener takes a flag that forces it and a callback; Shows runs one, notes whether the window
 * appeared and closes it, so a test can ask repeatedly. The answers depend on the player's level,
 * the activities held, flags in gActivityData and values in PreferencesStore. The last two tests
 * cover windows that send a request of their own.
 */
#include "game/activity/activity_messages.h"
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

struct ActivityViewsTest : GameTest {
  ActivityViewsTest() {
    EnterScene();
    ClearPayActivityCommandData();
    // The clock stands exactly at the start of a day, so one second less already belongs to the
    // day before.
    host::clocks.serverTime = 20'000 * kDay * kMs;
    // 23 first recharge, 34 offline, 40 first login, 37 noodles, 47 contact
    Config("ct_activity", "activity_id,module_id,type\n1,23,12\n2,23,12\n3,34,43\n4,40,36\n5,37,36\n6,47,48");
    Config("ct_activity_module", "id,order\n37,1\n40,2");
    // These are level limits: row 58 offers the first recharge from level 6, row 9 the super gift
    // from level 5.
    Config("ct_activity_config", "id,para\n9,5\n58,6");
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n5,1,1,1");
    Config("ct_recharge_first", "id,activity_id\n1,1\n2,2");
    DataPlayer.level = 10;
    Forget();
  }
  static Ref<ActivityRecord> Hold(std::int64_t id) {
    // Replaces a record already held under this id, along with its details. A duration of -1 means
    // that it doesn't end.
    return gActivityData.activities[id] = MakeRef(ActivityRecord{.activityId = id, .duration = -1});
  }
  // Whether a pop-up shows now; it is closed again.
  bool Shows(WindowKey window, void (*open)(bool, const std::function<void()>&), bool isForced = false) {
    // Reset for each call, so yielded tells about the last opener alone. The window's state must
    // be read before it is closed below.
    yielded = 0;
    open(isForced, [this] { ++yielded; });
    Settle();
    const bool isShown = IsOpen(window);
    Close(window);
    return isShown;
  }

  int yielded = 0;
};

TEST_F(ActivityViewsTest, TheFirstRechargeIsOfferedOnceALogin) {
  EXPECT_FALSE(Shows("first_pay_activity", OpenFirstPayWindow, true));  // nothing runs
  // Activity 2 is held first, but the config row of activity 1 is the one found.
  for (const int id : {2, 1}) Hold(id)->firstRecharge = MakeRef<FirstRechargeRecord>();
  EXPECT_EQ(GetFirstPayCfg()->intValue("activity_id"), 1);
  DataPlayer.level = 5;
  EXPECT_FALSE(Shows("first_pay_activity", OpenFirstPayWindow));
  DataPlayer.level = 6;
  EXPECT_TRUE(Shows("first_pay_activity", OpenFirstPayWindow));
  EXPECT_EQ(yielded, 1);
  EXPECT_FALSE(Shows("first_pay_activity", OpenFirstPayWindow));
  EXPECT_EQ(yielded, 0);
  // The offer was made for this login, so the plain query finds nothing more. Forcing it still
  // works, even below the level limit.
  EXPECT_FALSE(GetFirstPayCfg());
  DataPlayer.level = 1;
  EXPECT_TRUE(Shows("first_pay_activity", OpenFirstPayWindow, true));
  // Once the rewards of days 1 to 3 are taken there is nothing left to offer, and force doesn't
  // help.
  gActivityData.activities[1]->firstRecharge->detail = {{.id = 1, .claimedDay = {1, 2, 3}}};
  EXPECT_FALSE(Shows("first_pay_activity", OpenFirstPayWindow, true));
}

TEST_F(ActivityViewsTest, TheOfflineStoreIsOfferedOnceADay) {
  Hold(3);
  const std::int64_t now = host::clocks.serverTime / 1000;
  PreferencesStore.setIntegerForKey("offlineOpenFaceTime", now);
  EXPECT_FALSE(Shows("off_line", OpenOffLineWindow));
  EXPECT_FALSE(gActivityData.firstOffLineIsOpen);
  PreferencesStore.setIntegerForKey("offlineOpenFaceTime", now - 1);  // yesterday
  // The day has changed, but firstOffLineIsOpen is still false, and an offer on its own needs
  // both. Force passes over the flag and doesn't run the callback.
  EXPECT_FALSE(Shows("off_line", OpenOffLineWindow));
  EXPECT_TRUE(Shows("off_line", OpenOffLineWindow, true));
  EXPECT_EQ(yielded, 0);
  gActivityData.firstOffLineIsOpen = true;
  EXPECT_TRUE(Shows("off_line", OpenOffLineWindow));
  EXPECT_EQ(yielded, 1);
}

TEST_F(ActivityViewsTest, GiftsAreOfferedWhileThereAreAny) {
  Config("ct_recharge_super", "id,buy_nums\n1,1");
  EXPECT_FALSE(Shows("super_gift_face", OpenSuperGiftWindow));
  UpdateFaceGiftData({{{.type = 1, .superGift = {{{.id = 1, .endTime = 1e12}}}}}});
  DataPlayer.level = 4;
  // Here the level limit holds for a forced opening too, unlike that of the first recharge.
  EXPECT_FALSE(Shows("super_gift_face", OpenSuperGiftWindow, true));
  DataPlayer.level = 5;
  EXPECT_TRUE(Shows("super_gift_face", OpenSuperGiftWindow));
  EXPECT_FALSE(Shows("super_gift_face", OpenSuperGiftWindow));
  EXPECT_TRUE(Shows("super_gift_face", OpenSuperGiftWindow, true));

  EXPECT_FALSE(Shows("condition_gift", OpenConditionGiftWindow));
  // Having a record is enough: whether the gift has ended isn't asked at this point.
  UpdateConditionGiftData({MakeRef<ConditionGiftRecord>()});  // one that has ended
  EXPECT_TRUE(Shows("condition_gift", OpenConditionGiftWindow));
  EXPECT_FALSE(Shows("condition_gift", OpenConditionGiftWindow));
  DataPlayer.level = 0;  // its function is closed
  EXPECT_FALSE(Shows("condition_gift", OpenConditionGiftWindow, true));
}

TEST_F(ActivityViewsTest, AGoodCustomerMeetsHisAdviserOnce) {
  Hold(6);
  gPlayerData.vipLv = 3;
  EXPECT_FALSE(Shows("vip_display", OpenVipDisplayView));
  gPlayerData.vipLv = 4;
  EXPECT_TRUE(Shows("vip_display", OpenVipDisplayView));
  EXPECT_EQ(yielded, 1);
  // Clearing the activity data is like a new login. The window still stays away, so the fact that
  // it was shown must be kept outside that data.
  ClearPayActivityCommandData();
  Hold(6);
  EXPECT_FALSE(Shows("vip_display", OpenVipDisplayView));
}

TEST_F(ActivityViewsTest, TheWelfareHubWaitsForTheFirstDays) {
  OpenWelfareMainView();
  EXPECT_TRUE(IsOpen("welfare_main"));
  EXPECT_TRUE(IsOpen("resources_bar"));
  Close("welfare_main");
  // With the first login activity held, the hub first asks for its details and opens when they
  // have arrived, so it is still closed right after the call.
  Hold(4);
  OpenWelfareMainView();
  EXPECT_FALSE(IsOpen("welfare_main"));
  Settle();
  EXPECT_TRUE(IsOpen("welfare_main"));
  EXPECT_EQ(server.Sent<ActivityDetailRequest>().at(0).activityId, 4);
}

TEST_F(ActivityViewsTest, AnOrderNumberIsTradedIn) {
  OpenRiceNoddlesExchangeView();
  // Without the noodles activity there is nothing to trade an order for, so the input window
  // doesn't open.
  EXPECT_FALSE(IsOpen("input_code"));
  Hold(5);
  PreferencesStore.setStringForKey("userChannelKey", "morvastile");
  OpenRiceNoddlesExchangeView();
  ASSERT_TRUE(IsOpen("input_code"));
  // The edit box is the last child added to the background. The text has to be in it before the
  // tap, which sends it as the order id.
  Type(RefCast<EditBox>(Window("input_code")->root->At("input_bg")->getChildren().back()), "A17");
  Tap("confirm");
  Settle();
  EXPECT_EQ(server.Sent<OrderExchangeRequest>().at(0).orderId, "A17");
}

}  // namespace
