// The task windows of the wars and of the activity pages, which share their lists.
#include "game/activity/activity_requests.h"
#include "game/activity/windows/window_1050_common_task_reward.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/task/data_task.h"
#include "tests/fixture.h"

namespace {

// Both war windows read task tables with the same rows, so one fixture serves them; the activity
// page borrows rows from the first.
class WarTaskWindowsTest : public GameTest {
 protected:
  WarTaskWindowsTest() {
    // Each task needs 10. Task 1 pays 50 contribution and a resource, task 3 pays 20 contribution,
    // and task 2 pays nothing.
    const char* rows =
        "id,task_type,para1,para2,single_contribution,res_reward,item_reward\n"
        "1,1,0,10,50,\"4,100\",\n2,1,0,10,0,,\n3,1,0,10,20,,";
    Config("ct_corps_war_task", rows);
    Config("ct_corps_table_task", rows);
    EnterScene();
  }
  static Ref<TaskRecord> Task(std::int64_t id, int state, std::int64_t progress) {
    return MakeRef(TaskRecord{id, state, progress});
  }
  // The skins tell the state of the rows in the order shown: "ordinary" can be claimed, "unlocked"
  // isn't reached yet and "receive" has been claimed.
  static std::vector<std::string> Skins(const Ref<WindowBase>& window) {
    std::vector<std::string> skins;
    const auto list = ListIn(window->root->At("slider"));
    for (int i = 0; i < list->GetRowCount(); ++i) skins.push_back(list->ShowRow(i)->getSkin());
    return skins;
  }
  using Rows = std::vector<std::string>;
};

TEST_F(WarTaskWindowsTest, TheLegionWarsTasksAreClaimedSinglyOrTogether) {
  gCorpsBattleData.stage = 4;
  // Handed in as claimed, unreached and claimable; the window shows them the other way round.
  UpdateCorpsBattleTask({Task(1, 2, 10), Task(2, 0, 12), Task(3, 1, 10)}, true);
  const auto window = Open("corps_battle_task");
  EXPECT_EQ(LabelOf(window, "title/title_label"), "loc_corps_war_prepare_task");
  EXPECT_EQ(Skins(window), (Rows{"ordinary", "unlocked", "receive"}));
  const auto row = [&](int i) { return ListIn(window->root->At("slider"))->ShowRow(i); };
  // Progress 12 of 10 with state 0: the state given by the server decides, so the row stays
  // "unlocked" and its button sends nothing.
  EXPECT_EQ(row(1)->At("progress_label")->getString(), "12 / 10");
  Tap(row(1)->At("queren_button"));
  EXPECT_EQ(server.Sent<CorpsBattleTaskRequest>().size(), 0u);

  // After a refusal the tasks keep their states, so the same claim can be tried again.
  server.Refuse<CorpsBattleTaskRequest>();
  Tap("yijian");
  Settle();
  EXPECT_EQ(Skins(window), (Rows{"ordinary", "unlocked", "receive"}));
  server.Reply<CorpsBattleTaskRequest>({});
  Tap(row(0)->At("queren_button"));
  Settle();
  // Row 0 is task 3, the claimable one that was sorted to the top.
  EXPECT_EQ(server.Sent<CorpsBattleTaskRequest>().back().taskId, 3);
  EXPECT_EQ(Skins(window), (Rows{"unlocked", "receive", "receive"}));
  EXPECT_EQ(window->root->At("yijian_button")->getSkin(), "grey_xc1");
  Tap("yijian");
  // The refused request counts as one of the two; the tap on the grey button adds none.
  EXPECT_EQ(server.Sent<CorpsBattleTaskRequest>().size(), 2u);
  UpdateCorpsBattleTask({Task(2, 1, 12)});  // news that the list doesn't show yet
  Tap("yijian");
  // The button asks the data and not the rows on screen, so task 2 is claimed although its row is
  // out of date.
  EXPECT_EQ(server.Sent<CorpsBattleTaskRequest>().size(), 3u);

  Close("corps_battle_task");
  // A layout with other node names: the reward is reached through the button of kind "item", whose
  // face points to pay/gift.
  Layout(R"({"task_reward_popup_common1_progress_res_btn.ani": {"nodes": {
      "pay/gift": {}, "touch": {"button": "item", "face": "pay/gift"}, "claim": {"button": "queren"}}}})");
  const auto other = ListIn(Open("corps_battle_task")->root->At("slider"))->ShowRow(0);
  EXPECT_EQ(other->At("pay")->getSkin() + " " + other->At("pay/gift")->getSkin(), "prop1 reward");
}

TEST_F(WarTaskWindowsTest, TheTableWarsTasksPayTheContributionFirst) {
  // These tasks come with the answer for the map, so the map must be requested and settled before
  // the window opens.
  server.Reply<CorpsCardMapRequest>({.tasks = {Task(1, 1, 10), Task(2, 0, 3)}});
  RequestCorpsCardMap();
  Settle();
  const auto window = Open("corps_card_task");
  const auto row = ListIn(window->root->At("slider"))->ShowRow(0);
  // The 50 contribution and the resource of task 1 are two cells, though the table keeps them in
  // separate columns.
  EXPECT_EQ(ListIn(row->At("slider"))->GetRowCount(), 2);
  server.Reply<CorpsCardTaskRequest>({});
  Tap("yijian");
  Settle();
  // Task id 0 claims everything at once.
  EXPECT_EQ(server.Sent<CorpsCardTaskRequest>().back().taskId, 0);
  EXPECT_EQ(Skins(window), (Rows{"unlocked", "receive"}));
}

TEST_F(WarTaskWindowsTest, AnActivityPageSeesWhatWasClaimed) {
  const auto table = TD.getTable("ct_corps_war_task");
  // The test and the window share this vector, so the window's changes can be read here later.
  const auto tasks = MakeRef<std::vector<ActivityRewardRow>>(std::vector<ActivityRewardRow>{
      {table.row(1), ClaimState::Claimable, 10, 10},
      {table.row(3), ClaimState::Claimable, 10, 10},
      {table.row(2), ClaimState::Unreached, 3, 10}});
  const auto window = Open(CommonTaskRewardParam{.actId = 7, .taskList = tasks});
  EXPECT_EQ(LabelOf(window, "title/title_label"), "loc_label_turntable_turn_reward_title");
  const auto row = [&](int i) { return ListIn(window->root->At("slider"))->ShowRow(i); };
  server.Reply<ActivityTaskRewardRequest>({});
  Tap(row(0)->At("lingqu_button"));
  Settle();
  EXPECT_EQ(server.Sent<ActivityTaskRewardRequest>().back().id, 1);
  EXPECT_EQ(Skins(window), (Rows{"ordinary", "unlocked", "receive"}));
  // Task 1 was at index 0. The claim sorted the shared vector itself and not a copy, so it is now
  // last.
  EXPECT_EQ((*tasks)[2].cfg->intValue("id"), 1);
  // The claim's answer comes after the page has closed the list.
  Tap("yijian");
  // Closed before Settle, so the answer finds no window and must still update the tasks.
  Close("common_task_reward");
  Settle();
  EXPECT_EQ(server.Sent<ActivityTaskRewardRequest>().back().allClaim, true);
  // The order was 3, 2, 1 before this claim. Task 3 is now claimed and has moved behind task 2,
  // which was never reached.
  EXPECT_EQ((*tasks)[1].state, ClaimState::Claimed);
  EXPECT_EQ((*tasks)[0].state, ClaimState::Unreached);
}

}  // namespace
