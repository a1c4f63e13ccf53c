// What the capital war brings: the king's gifts, and the tasks of its players.
#include "game/activity/activity_messages.h"
#include "game/activity/activity_requests.h"
#include "game/activity/data_activity.h"
#include "game/capital/windows/window_1010_capital_war_reward.h"
#include "game/capital/windows/window_1013_capital_dispense_reward.h"
#include "game/capital/windows/window_1123_king_gift_allocation.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kOwn = 5, kWar = 901;

// A war whose king is the player, with four gifts. The table lists them as 3, 2, 1, 4 and the
// window shows them by id. Type 1 is the king's own gift, requested straight away; type 2 goes to
// players he picks from a list the server gives.
struct CapitalGiftsTest : GameTest {
  CapitalGiftsTest() {
    Config("ct_item", "id,item_quality\n50,1\n51,1\n52,1");
    Config("ct_slg_kvk_2_final_reward",
           "id,task_reward,reward_name,reward_num,type\n3,\"52,1\",none,9,2\n2,\"51,10|50,1\",many,5,2\n"
           "1,\"50,2\",own,1,1\n4,\"50,1\",odd,1,3");
    Text("loc_activity_slg_king_war_sheet3_tips_1", "{0} of {1}");
    Text("loc_activity_slg_king_war_sheet3_tips_7", "left {0}");
    server.player.id = kOwn;
    Login();
    war->positions[1] = MakeRef<TitleHolderRecord>();
    war->positions[1]->player = MakeRef(PlayerSimpleRecord{.playerId = kOwn});
    // What is left is cap less assigned: gift 2 has 5 - 2 = 3. Gift 3 has no package here, so it
    // shows 0 left of the 9 in the table's reward_num.
    war->package = {{.pkgId = 1, .cap = 1}, {.pkgId = 2, .cap = 5, .assigned = 2}, {.pkgId = 4, .cap = 1}};
    const auto activity = MakeRef<ActivityRecord>();
    activity->activityId = kWar;
    activity->capitalWar = war;
    gActivityData.activities[kWar] = activity;
    // The reply holds the same record as gActivityData, so a test that changes war changes the
    // server's answer too.
    server.On<ActivityDetailRequest>([activity](const ActivityDetailRequest&) {
      return ActivityDetailReply{activity};
    });
  }

  Ref<GUIScrollSlider> OpenGifts() { return ListIn(Open(CapitalGiftsParam{kWar})->root->At("slider")); }
  // "2 of 5, green0"
  static std::string Gift(const Ref<GUIScrollSlider>& gifts, int index) {
    const auto cell = gifts->ShowRow(index);
    return cell->At("number_label")->getString() + ", " + ButtonAt(cell, "fenpei")->getSkin();
  }
  void TapGift(const Ref<GUIScrollSlider>& gifts, int index) {
    Tap(ButtonAt(gifts->ShowRow(index), "fenpei"));
    Settle();
  }

  // Member initialisers run before the constructor's body, so war is ready there though it is
  // declared last.
  Ref<CapitalWarRecord> war = MakeRef<CapitalWarRecord>();
};

TEST_F(CapitalGiftsTest, OnlyTheKingGivesThem) {
  auto gifts = OpenGifts();
  EXPECT_EQ(Gift(gifts, 0), "1 of 1, green0");
  EXPECT_EQ(Gift(gifts, 1), "3 of 5, green0");
  EXPECT_EQ(Gift(gifts, 2), "0 of 9, grey0");
  EXPECT_EQ(GetButtonLabel(ButtonAt(gifts->ShowRow(0), "fenpei"))->getString(), "loc_growth_fund_dimond_back");
  // Gift 3 has nothing left and gift 4 has type 3, so neither tap may send either of the two
  // requests.
  TapGift(gifts, 2);
  TapGift(gifts, 3);  // of no known type
  EXPECT_EQ(server.CountSent<KingWarItemRequest>() + server.CountSent<KingWarAllocationRequest>(), 0);

  // The window looks up the king again on the event: the count stays at 3 and the button goes
  // grey.
  war->positions[1]->player->playerId = 6;
  PostEvent(EVENT_TYPE::e_event_type_capital_update_reward);
  EXPECT_EQ(Gift(gifts, 1), "3 of 5, grey0");
  TapGift(gifts, 0);
  TapGift(gifts, 1);
  EXPECT_EQ(server.CountSent<KingWarItemRequest>() + server.CountSent<KingWarAllocationRequest>(), 0);

  // Without the activity there are no packages, so nothing is left and the total comes from
  // reward_num.
  gActivityData.activities = {};  // the war is over
  EXPECT_EQ(Gift(OpenGifts(), 1), "0 of 5, grey0");
}

TEST_F(CapitalGiftsTest, TheKingTakesHisOwn) {
  const auto award = MakeRef<Award>();
  award->items.push_back({50, 2});
  server.Reply<KingWarAllocationRequest>({award});
  // His own gift needs no choice of players: one request goes out with himself as the sole
  // receiver, the award in the reply is shown, and the event announces the change.
  TapGift(OpenGifts(), 0);
  const auto sent = server.Sent<KingWarAllocationRequest>();
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(sent[0].actId, kWar);
  EXPECT_EQ(sent[0].pkgId, 1);
  EXPECT_EQ(sent[0].playerId, std::vector<std::int64_t>{kOwn});
  EXPECT_FALSE(IsOpen("capital_dispense_reward"));
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_capital_update_reward), 1);
}

TEST_F(CapitalGiftsTest, TheKingChoosesWhoGetsThem) {
  KingWarItemReply candidates;
  // Five candidates with falling scores. The last has been given the gift already and is drawn
  // with the receive skin.
  for (int i = 0; i < 5; ++i) {
    candidates.item.push_back(
        {.player = MakeRef(PlayerSimpleRecord{.playerId = 20 + i, .name = "Player " + std::to_string(i)}),
         .score = 100 - i,
         .assigned = i == 4});
  }
  server.Reply<KingWarItemRequest>(candidates);
  const auto gifts = OpenGifts();
  TapGift(gifts, 1);
  const auto window = Window("king_gift_allocation");
  const auto players = ListIn(window->root->At("slider"));
  ASSERT_EQ(players->GetRowCount(), 5);
  EXPECT_EQ(players->ShowRow(1)->At("rank_label")->getString(), "2");
  EXPECT_EQ(players->ShowRow(4)->getSkin(), "receive");
  Tap("fenpei");  // to nobody
  Settle();
  EXPECT_EQ(server.CountSent<KingWarAllocationRequest>(), 0);

  // The row is fetched again after the tap, so that the skin is the one drawn since. The label
  // shows what remains of the 3 gifts.
  const auto tick = [&](int index) {
    Tap(ButtonAt(players->ShowRow(index), "tick"));
    return ButtonAt(players->ShowRow(index), "tick")->getSkin() + ", " + LabelOf(window, "number_label");
  };
  EXPECT_EQ(tick(0), "activation, left 2");
  EXPECT_EQ(tick(1), "activation, left 1");
  EXPECT_EQ(tick(2), "activation, left 0");
  // The fourth tick finds 0 left and is turned down with a message. Unticking the second player
  // gives one back, which the fourth then gets, so 20, 22 and 23 remain.
  EXPECT_EQ(tick(3), "not_activation, left 0");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_activity_slg_king_war_1_tips_3"});
  EXPECT_EQ(tick(1), "not_activation, left 1");
  EXPECT_EQ(tick(3), "activation, left 0");

  // After a refusal the window stays open with its ticks, so the next tap sends the same three
  // players.
  server.Refuse<KingWarAllocationRequest>();
  Tap("fenpei");
  Settle();
  EXPECT_TRUE(IsOpen("king_gift_allocation"));
  server.On<KingWarAllocationRequest>([this](const KingWarAllocationRequest&) {
    // package[1] is gift 2. It is raised to its cap before the reply, so the gift window behind
    // shows 0 of 5 afterwards.
    war->package[1].assigned = 5;
    return KingWarAllocationReply{};
  });
  // Starts the count afresh: the checks below expect a single message, though another was shown
  // above.
  Forget();
  Tap("fenpei");
  Settle();
  EXPECT_EQ(server.Sent<KingWarAllocationRequest>().back().playerId, (std::vector<std::int64_t>{20, 22, 23}));
  EXPECT_FALSE(IsOpen("king_gift_allocation"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_lua_view_goback), 1);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_activity_slg_king_war_1_tips_4"});
  EXPECT_EQ(Gift(gifts, 1), "0 of 5, grey0");

  Layout(R"({"event_building_fortrees_popup_gift.ani": {"nodes": {
      "gift": {}, "b1": {"button": "item", "face": "gift"}, "other/b2": {"button": "item"}}}})");
  // One reward for two item buttons: the first puts its skin on the node its face names, and the
  // node around the unused second is hidden.
  const auto root = Open(KingGiftParam{.rewardId = 51})->root;
  EXPECT_EQ(root->At("gift")->getSkin(), "reward");
  EXPECT_FALSE(root->At("other")->isVisible());
}

// ---- Tasks ----

struct CapitalTasksTest : GameTest {
  CapitalTasksTest() {
    Config("ct_item", "id,item_quality\n50,1\n51,1\n52,1\n53,1");
    // Task 4 has order 0 and so goes before task 3 with order 3, though it comes last in both the
    // table and the window's parameter.
    Config("ct_slg_kvk_2_score",
           "id,order,task_type,para1,para2,task_reward\n1,1,88,0,7,\"50,1|51,1\"\n2,2,88,0,8,\"51,1\"\n"
           "3,3,88,0,9,\"52,1\"\n4,0,88,0,10,\"53,1\"");
    Text("loc_task_content_type_88", "{0} of {1}");
    Login();
  }
};

TEST_F(CapitalTasksTest, FinishedOnesComeFirstAndAreClaimedOnce) {
  const auto window = Open(CapitalWarTasksParam{
      .tasks = {{.taskId = 1, .state = 2},
                {.taskId = 2},
                {.taskId = 3, .progress = 9, .state = 1},
                {.taskId = 4, .progress = 4, .state = 1}},
      .actId = 901});
  const auto tasks = ListIn(window->root->At("slider"));
  // Puts the list into one string, so that order and content are compared together: description,
  // button text, button skin and number of rewards of each row.
  const auto list = [&] {
    std::string text;
    for (int i = 0; i < tasks->GetRowCount(); ++i) {
      const auto row = tasks->ShowRow(i);
      const auto rewards = ListIn(row->At("slider"));
      const auto button = ButtonAt(row, "lingqu");
      text += row->At("desc_label")->getString() + " " + GetButtonLabel(button)->getString() + " " + button->getSkin() +
              " " + std::to_string(rewards->GetRowCount()) + "|";
    }
    return text;
  };
  // Finished tasks come first, then open ones, then claimed ones. The state decides and not the
  // progress: task 4 counts as finished at 4 of 10 because its state is 1.
  const std::string first = "4 of 10 loc_guild_gift_get green0_effect 1|",
                    others = "0 of 8 loc_guild_gift_get grey0 1|0 of 7 loc_growth_fund_state_already_get grey0 2|";
  EXPECT_EQ(list(), first + "9 of 9 loc_guild_gift_get green0_effect 1|" + others);
  const auto tap = [&](int index) {
    Tap(ButtonAt(tasks->ShowRow(index), "lingqu"));
    Settle();
  };
  server.Refuse<SSTaskRewardRequest>();
  // Row 1 is task 3. A refusal leaves it claimable.
  tap(1);
  EXPECT_EQ(list(), first + "9 of 9 loc_guild_gift_get green0_effect 1|" + others);
  server.Reply<SSTaskRewardRequest>({});
  // The second tap on row 1 finds the task claimed, row 2 isn't finished, and row 3 was claimed
  // before. With the refused one that makes two requests.
  tap(1);
  tap(1);
  tap(2);
  tap(3);
  const auto sent = server.Sent<SSTaskRewardRequest>();
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(sent[1].activityId, 901);
  EXPECT_EQ(sent[1].id, 3);
  // Task 3 keeps its place: a claim doesn't sort the list again.
  EXPECT_EQ(list(), first + "9 of 9 loc_growth_fund_state_already_get grey0 1|" + others);
  EXPECT_EQ(ListIn(Open(CapitalWarTasksParam{})->root->At("slider"))->GetRowCount(), 0);
}

}  // namespace
