/*
 * Feeds the client's activity data with lists, details and pushes from a scripted server and
 * checks what is held, booked, shown and posted afterwards. A list decides which activities are
 * held, details then fill the record of a kind, and pushes change single facts such as a purchase,
 * a VIP level or a red point. Rewards end in pop-ups that open one after another through
 * gActivityData.viewList. The tests share the global game data, which the fixture clears and
 * refills before each of them.
 */
#include "game/activity/activity_messages.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "game/slg/data_slg.h"
#include "game/task/data_task.h"
#include "host/data/player.h"
#include "tests/fixture.h"
#include "tests/push_mutations.h"

namespace {

constexpr std::int64_t kNow = 1'000'000;  // seconds

struct ActivitySyncTest : GameTest {
  ActivitySyncTest() {
    EnterScene();
    ClearPayActivityCommandData();
    host::clocks.serverTime = kNow * 1000;
    // Activities 3 and 4 share the war module and 5 is the VIP one. The modules of 6 and 7 have no
    // row in the module table below, so only their module ids can tell them apart.
    Config("ct_activity", "activity_id,module_id,type\n1,32,36\n2,39,36\n3,28,1\n4,28,1\n5,46,36\n6,26,1\n7,44,1");
    Config("ct_activity_module", "id,ui_type\n28,corps_kvk\n32,card\n39,seven\n46,vip");
    Config("ct_item", "ID,item_quality\n1001,1");
    // The function opens at level 1. The level of 20 below keeps it open, and a test closes it by
    // setting the level to 0.
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n36,1,1,1");
    DataPlayer.level = 20;
    Forget();
  }

  // An activity that ends in this many seconds; -1: never.
  static Ref<ActivityRecord> Activity(std::int64_t id, std::int64_t seconds = -1) {
    // Starts are in milliseconds, durations in seconds. The activity began 100 seconds ago, so 50
    // gives a duration of 150 and an end at kNow + 50. Since -1 is taken for "never", an end one
    // second ago can't be asked for.
    return MakeRef(ActivityRecord{
        .activityId = id, .startAt = (kNow - 100) * 1000, .duration = seconds == -1 ? -1 : 100 + seconds});
  }
  void List(std::vector<Ref<ActivityRecord>> activities) {
    // The reply has to be scripted before the request goes out, and Settle lets the client handle
    // it before the caller checks anything.
    server.Reply<ActivityListRequest>({std::move(activities)});
    RequestAllActivity();
    Settle();
  }
  // Fetches an activity, for which the server answers this.
  void Fetch(const ActivityDetailReply& reply) {
    server.Reply<ActivityDetailRequest>(reply);
    // The id is taken from the answer itself, so the reply must carry an activity. The counter
    // shows how often the waiting caller was continued.
    RequestActivityById(reply.activities->activityId, [this] { ++fetched; });
    Settle();
  }
  void Push(const auto& push) {
    server.Push(push);
    Settle();
  }
  static std::vector<std::int64_t> Held() {
    std::vector<std::int64_t> ids;
    for (const auto& [id, record] : gActivityData.activities) ids.push_back(id);
    return ids;
  }
  static Ref<Award> Items(std::int64_t count) { return MakeRef(Award{.items = {{.itemId = 1001, .count = count}}}); }

  int fetched = 0;
};

using Ids = std::vector<std::int64_t>;

TEST_F(ActivitySyncTest, TheListAddsAndDropsAndLeavesTheRest) {
  // Activity 6 ends exactly now, which already counts as ended, so it isn't taken in.
  List({Activity(1), Activity(2, 50), Activity(6, 0)});  // the last one has just ended
  EXPECT_EQ(Held(), (Ids{1, 2}));
  EXPECT_EQ(gActivityData.activities[1]->endTime, -1);
  EXPECT_EQ(gActivityData.activities[2]->endTime, kNow + 50);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_list_update), 1);

  // A held activity keeps its details and its time, even when the server lists it as ended.
  gActivityData.activities[2]->sevenDays = MakeRef<SevenDaysRecord>();
  // Activity 1 is missing from this list and goes, while 2 stays although its listed end has
  // passed.
  List({Activity(2, -50)});
  EXPECT_EQ(Held(), Ids{2});
  EXPECT_EQ(gActivityData.activities[2]->endTime, kNow + 50);
  EXPECT_TRUE(gActivityData.activities[2]->sevenDays);
}

TEST_F(ActivitySyncTest, TheListTellsTheWarOfSeveralServers) {
  List({Activity(4), Activity(3), Activity(1)});
  EXPECT_EQ(gSLGData.kvkActivityId, 3);  // the last one listed
  // Activity 3 is listed as ended, so the war falls back to 4. The times in the list decide here,
  // not those that a held activity keeps.
  List({Activity(4), Activity(3, -1000)});
  EXPECT_EQ(gSLGData.kvkActivityId, 4);
  List({Activity(1)});
  // A list without any war must clear the id, or the client would go on pointing at the old one.
  EXPECT_FALSE(gSLGData.kvkActivityId);
}

TEST_F(ActivitySyncTest, DetailsReplaceThoseOfTheirKind) {
  List({Activity(2, 50)});
  const auto task = [](std::int64_t id, int state) { return MakeRef(TaskRecord{.taskId = id, .state = state}); };
  auto details = Activity(2);
  // Zero stands for "not told" and must not overwrite the times from the list: the duration stays
  // 150.
  details->startAt = details->duration = 0;  // not told again
  details->sevenDays = MakeRef<SevenDaysRecord>();
  details->sevenDays->claimed = {1, 2};
  details->sevenDays->tasks = {task(11, 1), task(12, 0)};
  Fetch({.activities = details});
  const auto held = gActivityData.activities[2];
  EXPECT_EQ(held->duration, 150);
  ASSERT_TRUE(held->sevenDays);
  // The lookup by task id isn't sent; it is built from the tasks when the details arrive.
  EXPECT_EQ(held->sevenDays->tasksCache.at(11)->state, 1);

  // Other kinds' details stay; new ones replace the record, and the record that a page holds stays as it was.
  const auto shown = held->sevenDays;
  auto login = Activity(2);
  login->login = MakeRef(SevenLoginRecord{.stage = 2});
  Fetch({.activities = login});
  EXPECT_EQ(held->sevenDays, shown);
  EXPECT_EQ(held->login->stage, 2);
  // This changes the test's own record, not the one that the client received earlier. A page keeps
  // reading that one, which is why shown must still have its two claims.
  details->sevenDays->claimed = {};
  details->sevenDays->tasks = {task(12, 1)};
  Fetch({.activities = details});
  EXPECT_EQ(shown->claimed, (Ids{1, 2}));
  EXPECT_TRUE(held->sevenDays->claimed.empty());
  // The new lookup holds task 12 alone. Had it been filled on top of the old one, task 11 would
  // still be found.
  EXPECT_EQ(held->sevenDays->tasksCache.size(), 1u);
  EXPECT_EQ(fetched, 3);
}

TEST_F(ActivitySyncTest, DetailsBookAndShowTheirRewardAndTheRedPoint) {
  List({Activity(1)});
  Forget();
  auto details = Activity(1);
  // The card runs for another minute and today's reward isn't taken, which is what lights the red
  // point. Once claimed is true, the next fetch has to put it out.
  details->monthCard =
      MakeRef(MonthCardRecord{{{.cardId = 2, .isShow = true, .expireTime = (kNow + 60) * 1000, .claimed = false}}});
  Fetch({.activities = details, .award = Items(3)});
  EXPECT_TRUE(gActivityData.activities[1]->showRed);
  EXPECT_EQ(GetItemNum(1001), 3);
  EXPECT_TRUE(IsOpen("custom_reward"));
  // Counted since the Forget above: this one fetch posts the event twice.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 2);
  details->monthCard->detail[0].claimed = true;
  Fetch({.activities = details});
  EXPECT_FALSE(gActivityData.activities[1]->showRed);

  // An activity that isn't held brings its reward, too.
  Fetch({.activities = Activity(9), .award = Items(1)});
  // The 3 from before and 1 from activity 9. The reward is booked, but the activity itself isn't
  // added to those held.
  EXPECT_EQ(GetItemNum(1001), 4);
  EXPECT_EQ(Held(), Ids{1});
  EXPECT_EQ(fetched, 3);
  server.Garble<ActivityDetailRequest>();
  RequestActivityById(1, [this] { ++fetched; });
  Settle();
  EXPECT_EQ(fetched, 4) << "who asked goes on without an answer, too";
}

TEST_F(ActivitySyncTest, TheRewardStepTellsWhenItsPopUpCloses) {
  const auto close = [this] {
    Run(5);
    TapOutside();
    Settle();
    EXPECT_FALSE(IsOpen("custom_reward"));
    // The count isn't reset between the calls. A second result of 1 therefore means that closing
    // the second pop-up posted nothing, as notSetEvent demands.
    return CountPosted(EVENT_TYPE::e_event_activity_reward_update);
  };
  // An empty award opens no pop-up, whereas activity points without any item are enough for one.
  UpdateActivityRewardAndOpenView(MakeRef<Award>());
  EXPECT_FALSE(IsOpen("custom_reward"));
  UpdateActivityRewardAndOpenView(MakeRef(Award{.actExp = 5}));  // points of the activity alone
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(close(), 1);
  UpdateActivityRewardAndOpenView(Items(1), {}, {.notSetEvent = true});
  EXPECT_EQ(close(), 1);
  EXPECT_EQ(GetItemNum(1001), 0);  // it books nothing
}

TEST_F(ActivitySyncTest, APurchaseIsCreditedAndShown) {
  // A purchase makes the client ask for the list again. No test step calls List here, so activity
  // 1 can be held only through that request.
  server.Reply<ActivityListRequest>({{Activity(1)}});
  const int before = gActivityData.paySuccess;
  Push(PaymentPush{.award = Items(2)});
  EXPECT_EQ(gActivityData.paySuccess, before + 1);
  EXPECT_EQ(GetItemNum(1001), 2);
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_pay_success), 1);
  EXPECT_EQ(Held(), Ids{1});
  EXPECT_FALSE(gShopData.adFree);

  // The recharge type alone sets adFree. The pop-up of the first purchase is still open, so this
  // one joins the queue instead of covering it.
  Push(PaymentPush{.award = MakeRef(Award{.exp = 5}), .rechargeType = RECHARGE_TYPE::RECHARGE_AD_FREE});
  EXPECT_TRUE(gShopData.adFree);
  EXPECT_EQ(gActivityData.viewList.size(), 1u);  // it waits for the first one
  Run(5);
  // Closing the first pop-up opens the next one and takes it off the queue.
  TapOutside();
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_TRUE(gActivityData.viewList.empty());
  EXPECT_EQ(gActivityData.paySuccess, before + 2);
  // This push has no award: it gives a message instead of a pop-up.
  Push(PaymentPush{.rechargeType = RECHARGE_TYPE::RECHARGE_BUILD_QUEUE});
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_queue_payment_success"});
}

TEST_F(ActivitySyncTest, TheVipLevelRisesWithACelebration) {
  List({Activity(5)});
  gPlayerData.vipLv = 2;
  // The level equals the one that the player already has, so there is nothing to celebrate, but
  // the record of activity 5 is filled.
  Push(VipPush{.vip = MakeRef(VipRecord{.level = 2}), .activityId = 5});
  EXPECT_FALSE(IsOpen("vip_up"));
  EXPECT_EQ(GetVipLevel(), 2);
  // Without an activity id the new level reaches the player's data and the pop-up, but no
  // activity's record.
  Push(VipPush{.vip = MakeRef(VipRecord{.level = 3})});
  EXPECT_TRUE(IsOpen("vip_up"));
  EXPECT_EQ(gPlayerData.vipLv, 3);
  EXPECT_EQ(gActivityData.activities[5]->vip->level, 2);  // the push named no activity

  // While the welfare function is locked, nothing opens, and the pop-ups behind it wait.
  Close("vip_up");
  DataPlayer.level = 0;
  gActivityData.viewList = {{.viewType = PaymentPopup::kVip, .vip = 4}, {.award = Items(1)}};
  OpenViewList();
  EXPECT_FALSE(IsOpen("vip_up"));
  EXPECT_FALSE(IsOpen("custom_reward"));
  // The locked entry was used up by the first call without opening anything, so it takes this
  // second call to reach the reward.
  OpenViewList();
  EXPECT_TRUE(IsOpen("custom_reward"));
}

TEST_F(ActivitySyncTest, GetVipMsgFetchesOnce) {
  int called = 0;
  const auto callback = [&] { ++called; };
  // Without a VIP activity nothing is asked and the callback isn't run.
  GetVipMsg(callback);  // no VIP activity
  List({Activity(5)});
  auto details = Activity(5);
  details->vip = MakeRef(VipRecord{.level = 6});
  server.Reply<ActivityDetailRequest>({.activities = details});
  GetVipMsg(callback);
  Settle();
  // The details are there by now, so this call sends no request and doesn't run the callback
  // either. A caller can't rely on being called back.
  GetVipMsg(callback);
  Settle();
  EXPECT_EQ(called, 1);
  EXPECT_EQ(GetVipLevel(), 6);
  EXPECT_EQ(server.Sent<ActivityDetailRequest>().size(), 1u);
}

TEST_F(ActivitySyncTest, RedPointsArePushedForHeldActivities) {
  List({Activity(1)});
  Forget();
  Push(ActivityRedPush{.activityId = 1, .red = true});
  EXPECT_TRUE(gActivityData.activities[1]->showRed);
  // Activities 6 and 7 aren't held, yet their modules post events of their own. Id 99 has no
  // config and posts nothing, so the general event is counted for activity 1 alone.
  Push(ActivityRedPush{.activityId = 6, .red = true});
  Push(ActivityRedPush{.activityId = 7, .red = true});
  Push(ActivityRedPush{.activityId = 99, .red = true});
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_red_point_update), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_activity_invade_wave_update), 1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_top_arena_update_data), 1);
}

TEST_F(ActivitySyncTest, AGiftThatWasReachedIsOfferedAgain) {
  gActivityData.firstConditionGiftIsOpen = false;
  const ConditionGiftRecord gift{.id = 5, .startAt = kNow * 1000, .duration = 60, .maxNum = 1};
  // The push gets a copy, so the record in the list below is a separate one with the same id.
  Push(ConditionGiftPush{MakeRef<ConditionGiftRecord>(gift)});
  EXPECT_TRUE(gActivityData.firstConditionGiftIsOpen);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_update_home_activity_icon), 1);
  server.Reply<ConditionGiftsRequest>({{MakeRef<ConditionGiftRecord>(gift)}});
  RequestConditionGiftData();
  Settle();
  // Gift 5 arrived twice, by push and by list, and must still be offered once.
  EXPECT_EQ(GetConditionGiftData().size(), 1u);
}

TEST_F(ActivitySyncTest, LogsHoldTheElevenNewestDraws) {
  gPlayerData.recruitInfoCache[2] = MakeRef<RecruitPoolRecord>();
  // Twelve draws go into logs that hold eleven. New ones are put in front, so 12 comes first, 2
  // last, and draw 1 has dropped out.
  for (int i = 1; i <= 12; ++i) {
    Push(SSLogPush{.activityId = 8, .log = {.id = i}});
    Push(RecruitLogPush{.id = 2, .log = {.id = i}});
    Push(RecruitLogPush{.id = 3, .log = {.id = i}});  // a pool that the player hasn't
  }
  for (const auto* log : {&gActivityData.ssLog[8], &gPlayerData.recruitInfoCache[2]->logs}) {
    ASSERT_EQ(log->size(), 11u);
    EXPECT_EQ(log->front().id, 12);
    EXPECT_EQ(log->back().id, 2);
  }
  // Twelve events from the activity and twelve from pool 2. The draws of pool 3, which has no
  // cache entry, post none.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_ss_recruit_log), 24);
}

// There are no expectations: the test is passed when every damaged push has been handled without a
// crash. Activities and a pool are set up first, so that pushes which stay readable find data to
// work on.
TEST_F(ActivitySyncTest, DamagedPushesDoNoHarm) {
  List({Activity(1), Activity(5)});
  gPlayerData.recruitInfoCache[2] = MakeRef<RecruitPoolRecord>();
  const auto gift = MakeRef(ConditionGiftRecord{.id = 5, .duration = 60, .maxNum = 1});
  SendMutations(PaymentPush{.award = Items(2), .rechargeType = RECHARGE_TYPE::RECHARGE_AD_FREE});
  SendMutations(ConditionGiftPush{gift});
  SendMutations(ActivityRedPush{.activityId = 1, .red = true});
  SendMutations(SSLogPush{.activityId = 8, .log = {.id = 1, .playerName = "Alex"}});
  SendMutations(RecruitLogPush{.id = 2, .log = {.id = 1, .playerName = "Alex"}});
  SendMutations(VipPush{.vip = MakeRef(VipRecord{.level = 3}), .activityId = 5});
}

}  // namespace
