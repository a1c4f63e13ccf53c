/*
 * Checks which activities, gifts and cards the player gets to see. The state lies in globals: the
 * activities that are held, the server's clock and the configured tables; a test changes one of
 * them and asks again. Being held and running are separate things, and an ended activity remains
 * in the map. The later tests add the details that the server sends, such as claimed days, cards
 * or a VIP level, and check the answers while these are still missing.
 */
#include "game/activity/data_activity.h"

#include "game/activity/config/config_activity_model.h"
#include "game/common/enums.h"
#include "game/player/data_player.h"
#include "tests/fixture.h"

namespace {

constexpr int kKind = 7;
// The clock in host::clocks counts milliseconds, while endTime is compared in seconds, hence the
// factor 1000 in the fixture.
constexpr std::int64_t kNow = 1'000'000;  // seconds

struct ActivityTest : GameTest {
  ActivityTest() {
    ClearPayActivityCommandData();
    host::clocks.serverTime = kNow * 1000;
  }

  // A duration of -1 means without end, and then the endTime isn't looked at. Holding an ID again
  // replaces its record, together with any details it had.
  static Ref<ActivityRecord> Hold(std::int64_t id, std::int64_t duration = -1, double endTime = -1) {
    return gActivityData.activities[id] =
               MakeRef(ActivityRecord{.activityId = id, .duration = duration, .endTime = endTime});
  }
  static std::vector<std::int64_t> Running(int kind) {
    std::vector<std::int64_t> ids;
    for (const auto& record : GetActivityListByModuleId(kind)) ids.push_back(record->activityId);
    return ids;
  }
  static std::vector<std::int64_t> Tabs(int function) {
    std::vector<std::int64_t> ids;
    for (const ActivityTab& tab : GetActivityByFuncId(function)) ids.push_back(tab.activityId);
    return ids;
  }
};

using Ids = std::vector<std::int64_t>;

TEST_F(ActivityTest, AnEndedActivityIsHeldButNoLongerRuns) {
  Config("ct_activity", "activity_id,module_id\n301,7\n303,7\n305,7\n307,8");
  Hold(305, 100, kNow + 0.5);
  Hold(303);
  // An activity whose end equals the present second has already ended, so 301 is missing below
  // while 305 has half a second left.
  Hold(301, 100, kNow);
  Hold(307);  // of another kind
  Hold(309);  // unknown to the configuration

  EXPECT_EQ(Running(kKind), (Ids{303, 305}));
  EXPECT_EQ(GetActivityByModuleId(kKind)->activityId, 303);
  EXPECT_FALSE(GetActivityByModuleId(9));
  // Looking up by ID doesn't ask whether the activity still runs; the list by kind does.
  EXPECT_TRUE(GetActivityByActId(301));
  EXPECT_FALSE(GetActivityByActId(302));

  // The look-ups follow the time, the activities and the configuration.
  host::clocks.serverTime += 500;
  EXPECT_EQ(Running(kKind), Ids{303});
  Hold(302);
  gActivityData.activities.erase(303);
  EXPECT_EQ(Running(kKind), Ids{});
  Config("ct_activity", "activity_id,module_id\n302,7");
  // 302 was held all along and appears as soon as the new table gives it a kind, so no list by
  // kind may outlive its table.
  EXPECT_EQ(Running(kKind), Ids{302});
}

TEST_F(ActivityTest, AHudEntryListsItsTabsInOrder) {
  Config("ct_activity_module", "id,order,ui_type\n7,2,page_a\n8,1,page_b\n24,3,fund\n37,4,noodles");
  Config("ct_activity",
         "activity_id,module_id,type,order\n1,7,36,2\n2,7,36,1\n3,8,36,9\n4,7,1,0\n5,24,36,1\n6,37,36,1\n7,9,36,1");
  Config("ct_recharge_growth", "id\n1\n2");
  for (const int id : {1, 2, 3, 4, 5, 6, 7}) Hold(id);  // the last one's kind has no page
  // The order of the kind goes before that of the activity: 3 belongs to kind 8 with order 1 and
  // leads in spite of its own 9. Activity 4 is of type 1, not 36, and 6 waits for its channel.
  EXPECT_EQ(Tabs(36), (Ids{3, 2, 1, 5}));
  EXPECT_EQ(GetActivityByFuncId(36)[0].aniName, "page_b");

  // It disappears in its last second, while it is still running.
  Hold(3, 100, kNow + 0.9);
  EXPECT_EQ(Tabs(36), (Ids{2, 1, 5}));
  // 0.9 seconds are left: too little for a tab, but enough for the activity to count as running.
  EXPECT_TRUE(GetActivityByModuleId(8));

  // A fund whose rewards have all been claimed disappears; an exchange is only shown on its own channel.
  const auto growth = gActivityData.activities[5]->growth = MakeRef<GrowthRecord>();
  growth->claimed = {1};
  // One of the two rows of ct_recharge_growth has been claimed, so the fund stays until the second
  // one is.
  EXPECT_EQ(Tabs(36), (Ids{2, 1, 5}));
  growth->claimed.push_back(2);
  PreferencesStore.setStringForKey("userChannelKey", "morvastile");
  EXPECT_EQ(Tabs(36), (Ids{2, 1, 6}));

  EXPECT_FALSE(GetActivityHUDRed(36));
  gActivityData.activities[3]->showRed = true;  // held, so it still counts
  EXPECT_TRUE(GetActivityHUDRed(36));
}

TEST_F(ActivityTest, AContactOfTheCustomerServiceIsDroppedByItsCode) {
  Config("ct_activity", "activity_id,module_id,param2\n1,47,\n2,47,15\n3,47,15\n4,7,16");
  for (const int id : {1, 2, 3, 4}) Hold(id);
  // Code 16 belongs to activity 4, which is no customer service contact, so nothing may be
  // removed.
  DeleteActivityByCode(16);
  EXPECT_EQ(gActivityData.activities.size(), 4u);
  DeleteActivityByCode(15);
  // 2 and 3 have the same code, but one call drops just the first of them and posts one event.
  EXPECT_EQ(Running(ActivityType::vipContect), (Ids{1, 3}));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_delete), 1);
}

TEST_F(ActivityTest, GiftsAreOfferedWhileTheyCanBeBought) {
  // startAt is given in seconds from now, and a gift lasts 100 seconds: -100 ends exactly now and
  // is out.
  const auto gift = [](std::int64_t id, std::int64_t startAt, std::int64_t buyNum = 0) {
    return MakeRef(ConditionGiftRecord{
        .id = id, .startAt = (kNow + startAt) * 1000, .duration = 100, .maxNum = 2, .buyNum = buyNum});
  };
  const auto offered = [] {
    Ids ids;
    for (const auto& one : GetConditionGiftData()) ids.push_back(one->id);
    return ids;
  };
  UpdateConditionGiftData({gift(1, -10), gift(2, -5), gift(3, -100), gift(4, -20, 2)});
  // The gift that started last comes first: 2 began 5 seconds ago, 1 began 10 seconds ago.
  EXPECT_EQ(offered(), (Ids{2, 1}));  // 3 has just ended, 4 is sold out
  // An update replaces the gift with the same ID and keeps the others, so four are still held,
  // with 1 now the newest.
  UpdateConditionGiftData({gift(1, -1, 1)});
  EXPECT_EQ(offered(), (Ids{1, 2}));
  EXPECT_EQ(gActivityData.facConditionGift.size(), 4u);
  // Gift 1 has been bought once, and this makes it 2 of 2, so it is no longer offered.
  UpdateConditionGiftCount(1);
  EXPECT_EQ(offered(), Ids{2});
}

TEST_F(ActivityTest, AFirstRechargeIsOpenWhileARewardIsLeft) {
  Config("ct_activity", "activity_id,module_id\n1001,1");
  Config("ct_recharge_first", "id,activity_id\n1,1001\n2,1001\n3,1002");
  const Ref<ConfigRow> activity = TD.getTable("ct_activity").row(1001);
  EXPECT_FALSE(GetFirstActivityIsOpen(activity));  // not held
  const auto record = Hold(1001);
  EXPECT_FALSE(GetFirstActivityIsOpen(activity));  // its details are missing

  // The reference reaches into the record, so the changes below act on the held activity. With no
  // entry yet, nothing has been claimed and the page is open.
  auto& detail = (record->firstRecharge = MakeRef<FirstRechargeRecord>())->detail;
  EXPECT_TRUE(GetFirstActivityIsOpen(activity));
  // A reward has three days. The second still lacks day 2, and that alone keeps the page open; row
  // 3 belongs to activity 1002 and doesn't count.
  detail = {{.id = 1, .claimedDay = {1, 2, 3}}, {.id = 2, .claimedDay = {1, 3}}};
  EXPECT_TRUE(GetFirstActivityIsOpen(activity));
  detail[1].claimedDay.push_back(2);
  EXPECT_FALSE(GetFirstActivityIsOpen(activity));
}

// ---- Month cards and VIP ----

struct MonthCardTest : ActivityTest {
  MonthCardTest() {
    Config("ct_activity", "activity_id,module_id\n1,32\n2,32\n3,46");
    // The order differs from the ID so that sorting shows. Type 2 is a card without end, and the
    // two cards of type 3 in the store test are each sold on one platform.
    Config("ct_recharge_card", "id,order,card_type\n2,3,1\n3,2,3\n4,1,3\n5,4,2\n6,1,3");
  }
  static void Cards(std::int64_t id, std::vector<MonthCardEntry> cards) {
    Hold(id)->monthCard = MakeRef(MonthCardRecord{std::move(cards)});
  }
  static Ids Listed(std::int64_t id) {
    Ids ids;
    for (const MonthCardEntry& card : GetMonthCardAll(id)) ids.push_back(card.cardId);
    return ids;
  }
  static MonthCardEntry Card(std::int64_t id, std::int64_t expireTime) {
    return {.cardId = id, .isShow = true, .expireTime = expireTime};
  }
};

TEST_F(MonthCardTest, ACardIsBoughtWhileItRuns) {
  constexpr std::int64_t now = kNow * 1000;
  EXPECT_FALSE(IsCardIsBuy(2));
  Hold(1);
  EXPECT_FALSE(IsCardIsBuy(2));  // its details are missing
  // A card that expires at this very millisecond has ended, and 0 on the endless card 5 means that
  // it isn't bought. The search therefore goes on to activity 2.
  Cards(1, {Card(2, now), Card(5, 0)});
  Cards(2, {Card(2, now + 1), Card(5, 1), {.cardId = 6, .expireTime = now + 1}});
  EXPECT_EQ(IsCardIsBuy(2).expireTime, now + 1);  // the first activity's has ended
  Cards(1, {Card(2, now + 9)});
  // Both activities now have a running card 2, and the lower activity's wins.
  EXPECT_EQ(IsCardIsBuy(2).expireTime, now + 9);
  // For the endless card any time but 0 would do here: the 1 is long past, yet it counts as bought
  // and no expiry is returned.
  EXPECT_TRUE(IsCardIsBuy(5));  // for good
  EXPECT_FALSE(IsCardIsBuy(5).expireTime);
  EXPECT_FALSE(IsCardIsBuy(6));  // not offered to this player
  EXPECT_FALSE(GetMonthCard(1, 5));
  EXPECT_EQ(GetMonthCard(2, 5)->expireTime, 1);
}

TEST_F(MonthCardTest, SomeCardsAreSoldInOneStoreAlone) {
  const std::int64_t running = kNow * 1000 + 1;
  Cards(1, {Card(5, 1), Card(2, 0), Card(3, running), Card(4, 0)});
  const struct {
    const char* platform;
    Ids listed;
    bool isSubscribed;
  } cases[] = {{"ios", {3, 2, 5}, true}, {"android", {4, 2, 5}, false}, {"win", {2, 5}, false}};
  // Card 3 is listed on iOS alone and card 4 on Android alone; 2 and 5 are listed everywhere. Card
  // 3 is the one that runs, so the subscription exists only where it is sold.
  for (const auto& [platform, listed, isSubscribed] : cases) {
    PlatformHelper.platform = platform;
    EXPECT_EQ(Listed(1), listed) << platform;
    EXPECT_EQ(IsMonthSubCard(), isSubscribed) << platform;
    EXPECT_EQ(IsCardIsBuy(3).isBought, isSubscribed) << platform;
  }
}

TEST_F(MonthCardTest, TheVipLevelIsTheActivitysOnceItIsKnown) {
  gPlayerData.vipLv = 3;
  EXPECT_EQ(GetVipLevel(), 3);
  const auto activity = Hold(3);
  // The activity is held, but without its VIP details the player's own level still counts.
  EXPECT_EQ(GetVipLevel(), 3);
  activity->vip = MakeRef(VipRecord{.level = 5});
  EXPECT_EQ(GetVipLevel(), 5);
  // With a duration set, the endTime of -1 now applies and lies in the past, so the level falls
  // back to 3.
  activity->duration = 100;  // and has ended
  EXPECT_EQ(GetVipLevel(), 3);
}

TEST_F(MonthCardTest, AVipBonusIsTheFirstOfItsKind) {
  Config("ct_vip_level",
         "id,vip,order,buff\n1,5,2,\"1012,10\"\n2,5,1,\"1012,2.5\"\n3,5,3,\"1087,1\"\n4,6,1,\"1012,30\"");
  ClearActivityCfg();
  EXPECT_EQ(GetVipBuffById(1012), 0);
  Hold(3)->vip = MakeRef(VipRecord{.level = 5});
  // Level 5 has two rows for 1012, and the one with order 1 wins over the one with order 2: 2.5,
  // not 10 and not their sum. The 30 belongs to level 6.
  EXPECT_EQ(GetVipBuffById(1012), 2.5);
  EXPECT_EQ(GetVipBuffById(1087), 1);
  EXPECT_EQ(GetVipBuffById(1), 0);
  EXPECT_EQ(&GetVipBuffByLevel(5), &GetVipBuffByLevel(5));  // kept
}

}  // namespace
