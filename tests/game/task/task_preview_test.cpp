// The task panel beside the HUD, as a player uses it.
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "game/rank/data_rank.h"
#include "game/task/data_task.h"
#include "game/task/task_messages.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/ui/focus_layer.h"
#include "tests/fixture.h"

using namespace EVENT_TYPE;
using namespace SCENE_TYPE;

namespace {

using Texts = std::vector<std::string>;

Ref<TaskRecord> Task(std::int64_t id, int state, std::int64_t progress = 0) {
  return MakeRef(TaskRecord{id, state, progress});
}

// Tables, texts and the player's level are in place before a test body runs, so a test fills in
// task records and then calls Show, which sets the panel the helpers read.
class TaskPreviewTest : public GameTest {
 protected:
  TaskPreviewTest() {
    Config("ct_chapter_list", "id,name\n3,Third chapter");
    Config("ct_chapter_task",
           "id,chapter_id,task_order,task_type,para2,jump_type,jump_para\n"
           "31,3,5,9,10,1,7\n32,3,1,9,100,1,7\n33,3,3,9,10,1,7");
    // Task 3 has the lowest order but asks for 99 where the player has level 5, so it must stay
    // out of the list and the count even when its state is 1.
    Config("ct_daily_weekly_task",
           "id,task_order,task_type,para2,task_unlock\n"
           "1,2,9,5,\"1,1\"\n2,1,9,5,\"1,1\"\n3,0,9,5,\"1,99\"\n11,1,9,5,\"1,1\"");
    Config("ct_jump", "id,function_id,activity_id,scene_id,ui_id\n7,-1,-1,-1,700");
    Text("loc_task_content_type_9", "Do it {0} times");
    Text("loc_task_daily_hud", "Day");
    Text("loc_task_weekly_hud", "Week");
    Text("loc_task_name_type_9", "fight");
    Text("loc_claim_chpt_reward", "Claim the chapter");
    DataPlayer.level = 5;
  }

  void Show(int scene = SCENE_MAIN_CITY) {
    EnterScene(scene);
    panel = Window("task_preview");
    Settle();
    Forget();
  }
  Ref<GUIScrollSlider> List() const { return ListIn(Part("task_panel/slider")); }
  Ref<Node> Part(const std::string& path) const { return panel->root->At("left_center/" + path); }
  Texts Names() const { return Column("name_label"); }
  Texts Column(const char* label) const {
    Texts texts;
    for (int i = 0; i < List()->GetRowCount(); ++i)
      texts.push_back(List()->ShowRow(i)->At("frame_task/" + std::string(label))->getString());
    return texts;
  }
  void TapRow(int index) { Tap(List()->ShowRow(index)->At("task_button")); }
  // The number on an entry; "" when it has no red point.
  std::string Badge(const std::string& entry, const char* redPoint = "reddot") const {
    return Part(entry)->At(redPoint)->isVisible() ? Part(entry)->At("amount")->getString() : "";
  }
  static void PostUpdate() { PostEvent(e_event_type_task_updated); }

  Ref<WindowBase> panel;
};

TEST_F(TaskPreviewTest, WhatCanBeClaimedComesBeforeTheNextThingsToDo) {
  // Of the three open chapter tasks the first two by order are listed, 32 and 33, and of the two
  // open daily ones a single one. With the finished weekly task in front that makes four rows.
  UpdatePlayerChapterTask({.chapterId = 3, .tasks = {Task(31, 0), Task(32, 0, 120), Task(33, 0, 4)}});
  UpdatePlayerDailyTask({.tasks = {Task(1, 0), Task(2, 0), Task(3, 1)}});
  UpdatePlayerWeeklyTask({.tasks = {Task(11, 1)}});
  Show();
  // Names are cut after 18 characters: "Third chapter （4/10）" loses its end, while the 15
  // characters of "Day fight （0/5）" stay whole. Progress is capped at the goal, so 120 of 100
  // starts with 100. A task to be claimed shows no progress.
  EXPECT_EQ(Names(), (Texts{"Week fight", "Third chapter （100...", "Third chapter （4/1...", "Day fight （0/5）"}));
  EXPECT_EQ(Column("desc_label"), (Texts{"Do it 5 times", "Do it 100 times", "Do it 10 times", "Do it 5 times"}));
  // The weekly task counts; daily task 3 has state 1 as well but is locked, so the number is not
  // 2.
  EXPECT_EQ(Badge("task_anim", "reddot"), "1");
  const auto claimable = List()->ShowRow(0), open = List()->ShowRow(1);
  EXPECT_TRUE(claimable->At("frame_task/lihe_anim")->isVisible());
  EXPECT_EQ(claimable->At("frame_task/name_label")->getTextColor(), 0xc3ff8effu);
  EXPECT_FALSE(open->At("frame_task/lihe_anim")->isVisible());
  EXPECT_EQ(open->At("frame_task/name_label")->getTextColor(), 0xffffffffu);

  TapRow(3);  // this one has no way that leads there
  EXPECT_FALSE(IsOpen("corps_join_or_create"));
  DataPlayer.inGuide = true;
  TapRow(1);
  EXPECT_FALSE(IsOpen("corps_join_or_create"));
  DataPlayer.inGuide = false;
  TapRow(1);
  EXPECT_TRUE(IsOpen("corps_join_or_create"));

  ClearTaskData();
  PostUpdate();
  EXPECT_EQ(List()->GetRowCount(), 0);
  EXPECT_EQ(Badge("task_anim", "reddot"), "");
}

TEST_F(TaskPreviewTest, TheLastTaskOfAChapterLeadsToItsReward) {
  const auto gold = MakeRef(Award{.resources = {{TRBResourceType::GOLD, 5}}});
  server.Refuse<TaskClaimRequest>();
  // Task 32 is claimed already, so claiming 33 completes the chapter and puts the chapter's own
  // reward in the list in place of a task.
  UpdatePlayerChapterTask({.chapterId = 3, .tasks = {Task(32, 2), Task(33, 1)}});
  UpdatePlayerDailyTask({.tasks = {Task(1, 1), Task(2, 1)}});
  Show();
  EXPECT_EQ(Names(), (Texts{"Third chapter", "Day fight", "Day fight"}));
  TapRow(0);
  Settle();
  EXPECT_EQ(List()->GetRowCount(), 3);

  server.Reply<TaskClaimRequest>({.award = gold, .totalScore = 30});
  TapRow(1);
  Settle();
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(gTaskData.dailyTask.totalScore, 30);
  EXPECT_EQ(server.Sent<TaskClaimRequest>().back().taskId, 2);  // the first by its order
  Close("custom_reward");
  TapRow(0);
  Settle();
  Close("custom_reward");
  EXPECT_EQ(Names(), (Texts{"Third chapter 2/2", "Day fight"}));
  EXPECT_EQ(LabelOf(panel, "left_center/task_anim/amount"), "2");

  server.Reply<ChapterClaimRequest>({.award = gold, .chapterTasks = ChapterTaskRecord{.chapterId = 4, .isPass = true}});
  TapRow(0);
  Settle();
  EXPECT_EQ(Names(), (Texts{"Day fight"}));
  // Three claims of 5 gold each went through: daily task 2, chapter task 33 and the chapter. The
  // refused one paid nothing.
  EXPECT_EQ(DataPlayer.gold, 15);
  EXPECT_FALSE(host::IsBusy());
  Close("custom_reward");

  // The reply comes after the scene has changed.
  TapRow(0);
  // No Settle stands between the tap and the scene change, so the claim is still under way here.
  // Its result must reach the task data although the player has left the scene.
  EnterScene(SCENE_WORLD_MAP);
  Settle();
  EXPECT_EQ(GetDailyTaskById(1)->state, 2);
}

TEST_F(TaskPreviewTest, AFoldedPanelKeepsItsNumbersAlone) {
  UpdatePlayerDailyTask({.tasks = {Task(1, 0), Task(2, 0)}});
  Show();
  const auto list = List();
  Tap("zhankai");
  EXPECT_FALSE(list->isVisible());
  SetDailyTaskStateById(1, 1);
  PostUpdate();
  Run(1);
  EXPECT_EQ(Badge("task_anim", "reddot"), "1");
  // While folded, the update reaches the badge but leaves the list at its one old row. Unfolding
  // fills it anew with two: task 1 to claim and task 2 to do.
  EXPECT_EQ(list->GetRowCount(), 1);
  Tap("zhankai");
  EXPECT_FALSE(list->isVisible());
  Run(1);
  EXPECT_TRUE(list->isVisible());
  EXPECT_EQ(list->GetRowCount(), 2);
}

TEST_F(TaskPreviewTest, TheListFollowsWhoeverLoadsTheTasks) {
  Show();
  server.Reply<TaskListRequest>({.dailyTasks = DailyWeeklyTaskRecord{.tasks = {Task(1, 1)}}});
  requestTaskData({});
  Settle();
  EXPECT_EQ(Names(), Texts{"Day fight"});
}

TEST_F(TaskPreviewTest, TheTaskButtonLoadsTheTasksAndOpensTheirScreen) {
  server.Reply<TaskListRequest>({.dailyTasks = DailyWeeklyTaskRecord{.tasks = {Task(1, 1)}}});
  Show();
  // The guide points at it: nothing else answers.
  DataPlayer.inGuide = true;
  // This tap comes in a guide but before the guide has named the button. Like the two taps after
  // the focus event, it must do nothing; the checks after Settle cover all three.
  Tap("task");
  PostEvent(e_event_trigger_action_focus_hud_task_button);
  const auto focus = RefCast<FocusLayer>(Window(FocusLayer::kWindowId));
  EXPECT_EQ(focus->getFocusButtonNode(), Part("task_anim"));
  Tap("kuaijie", "5");
  Tap("zhankai");
  Settle();
  EXPECT_FALSE(IsOpen("task"));
  EXPECT_FALSE(IsOpen("customer_service"));
  EXPECT_TRUE(List()->isVisible());
  Tap("task");
  // The lock is set with the tap and not with the answer, so the player can do nothing else while
  // the tasks are loading.
  EXPECT_TRUE(focus->isScreenLocked);
  EXPECT_FALSE(focus->getFocusButtonNode());
  EXPECT_FALSE(IsOpen("task"));  // the tasks come first
  Settle();
  EXPECT_TRUE(IsOpen("task"));
  EXPECT_EQ(Names(), Texts{"Day fight"});

  // A guide that ends without it.
  Close("task");
  DataPlayer.inGuide = false;
  PostEvent(e_event_trigger_action_focus_hud_task_button);
  // inGuide is off already, so what could still block the customer entry is the panel's own memory
  // of the focus event; this event has to clear it.
  PostEvent(e_event_trigger_action_guide_end);
  Tap(Part("quick_entry5/kuaijie_button"));
  EXPECT_TRUE(IsOpen("customer_service"));

  // One that has gone on from the HUD, and was followed here.
  Close("customer_service");
  PostEvent(e_event_trigger_action_focus_building_list_button);
  PostEvent(e_event_trigger_action_focus_hud_task_button);
  Tap(Part("task_anim/btn_task"));
  Settle();
  Close("task");
  Tap("cangku");
  EXPECT_TRUE(IsOpen("player_bag"));
}

TEST_F(TaskPreviewTest, TheGuideStaysAtTheTaskButtonUntilTheTasksCome) {
  Show();
  DataPlayer.inGuide = true;
  PostEvent(e_event_trigger_action_focus_hud_task_button);
  const auto focus = RefCast<FocusLayer>(Window(FocusLayer::kWindowId));
  server.Refuse<TaskListRequest>();
  Tap("task");
  Settle();
  // A failed load undoes what the tap did: the lock goes and the focus returns to the button, or
  // the guide would be stuck.
  EXPECT_FALSE(focus->isScreenLocked);
  EXPECT_EQ(focus->getFocusButtonNode(), Part("task_anim"));
  Tap("task");
  // The guide ends while the request is still out. The failure that arrives afterwards must not
  // put the focus back, as it did the first time.
  PostEvent(e_event_trigger_action_guide_end);  // the player skips it
  Settle();
  EXPECT_FALSE(focus->getFocusButtonNode());

  PostEvent(e_event_trigger_action_focus_hud_task_button);
  server.Reply<TaskListRequest>({});
  Tap("task");
  Settle();
  EXPECT_TRUE(IsOpen("task"));
  EXPECT_TRUE(focus->isScreenLocked);
}

TEST_F(TaskPreviewTest, EachSceneHasItsEntries) {
  UpdatePlayerDailyTask({.tasks = {Task(1, 1)}});
  // hasLayout is about entries 3 and 6, hasTasks about the task panel and its number, and
  // customersPlace names the entry whose x quick_entry5 takes. Where quick_entry3 is hidden,
  // quick_entry5 moves into its place and leaves no gap.
  const struct {
    int scene;
    bool hasLayout, hasTasks;
    const char* customersPlace;
  } cases[] = {{SCENE_MAIN_CITY, true, true, "quick_entry4"},
               {SCENE_WORLD_MAP, false, true, "quick_entry3"},
               {SCENE_SLG_KVK, false, false, "quick_entry3"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.scene);
    Show(test.scene);
    EXPECT_EQ(Part("quick_entry3")->isVisible(), test.hasLayout);
    EXPECT_EQ(Part("quick_entry6")->isVisible(), test.hasLayout);
    EXPECT_EQ(Part("quick_entry5")->getPosition().x, Part(test.customersPlace)->getPosition().x);
    EXPECT_EQ(Part("task_panel")->isVisible(), test.hasTasks);
    EXPECT_EQ(Badge("task_anim", "reddot"), test.hasTasks ? "1" : "");
    Tap(Part("task_anim/btn_task"));
    Settle();
    EXPECT_EQ(IsOpen(test.hasTasks ? 500 : 648), true);
  }
  Show();
  EXPECT_EQ(Part("quick_entry6")->getPosition().x, 140);
}

TEST_F(TaskPreviewTest, TheNewsMayLieBesideTheTasksAndDeeperThanTheOtherEntries) {
  // Same buttons, other paths: here the news and the task panel share the parent tasks, and the
  // ranks badge sits one level deeper, under slot. The panel must find its parts by their buttons
  // and tell which branch belongs to which.
  Layout(R"({"task_preview.ani": {"nodes": {
      "left_center/tasks/panel/fold": {"button": "zhankai"}, "left_center/tasks/panel/slider": {"size": [170, 152]},
      "left_center/tasks/news/frame/b": {"button": "btn"}, "left_center/tasks/news/strip/label": {},
      "left_center/more/b": {"button": "task"}, "left_center/entries/mail/b": {"button": "kuaijie", "id": "1"},
      "left_center/entries/ranks/slot/b": {"button": "kuaijie", "id": "2"},
      "left_center/entries/ranks/slot/icon": {},
      "left_center/entries/ranks/slot/reddot": {}, "left_center/entries/ranks/slot/amount": {}}}})");
  Is_FlipX = true;
  Show(SCENE_WORLD_MAP);
  EXPECT_LT(Part("entries/ranks/slot/icon")->getScaleX(), 0) << "it is no mirror image";
  // Hiding the news must stop at its own branch. Hiding the shared parent would take the task
  // panel away with it.
  EXPECT_FALSE(Part("tasks/news")->isVisible());
  EXPECT_TRUE(Part("tasks/panel")->IsShown());
  gRankRedNum = 3;
  PostEvent(e_event_type_rank_reward_red_point);
  EXPECT_EQ(Badge("entries/ranks/slot"), "3");
}

TEST_F(TaskPreviewTest, EntriesCountWhatWaits) {
  Show();
  EXPECT_EQ(Badge("quick_entry1"), "");
  gRankRedNum = 3;
  PostEvent(e_event_type_rank_reward_red_point);
  EXPECT_EQ(Badge("quick_entry2"), "3");
  gPlayerData.customerChat = CustomerTicket{.id = 1, .red = false};
  PostEvent(e_event_type_customer_point);
  EXPECT_FALSE(Part("quick_entry5/reddot")->isVisible());
  gPlayerData.customerChat->red = true;
  PostEvent(e_event_type_customer_point);
  EXPECT_TRUE(Part("quick_entry5/reddot")->isVisible());
  Tap("kuaijie", "1");
  EXPECT_TRUE(IsOpen("mail"));
}

TEST_F(TaskPreviewTest, TheHostHidesAndShowsItsParts) {
  Show();
  const auto part = [](int id, bool isHidden) {
    event_trigger_action_hide_show_main_city_ui_by_part change;
    change.m_iUIPartId = id;
    change.m_bHide = isHidden;
    PostEvent(change.Make());
  };
  part(5, true);
  part(103, true);
  EXPECT_TRUE(Part("")->isVisible());
  EXPECT_FALSE(Part("task_panel")->isVisible());
  part(103, false);
  part(0, true);
  EXPECT_FALSE(panel->root->At("left_center")->isVisible());
  EXPECT_TRUE(Part("task_panel")->isVisible());

  // Hiding waits a moment, so a show that follows at once cancels it and the HUD stays. The second
  // round has no show: still visible right after the event, hidden once 0.1 has run.
  PostEvent(e_event_type_hide_hud_ui);
  PostEvent(e_event_type_show_hud_ui);
  Run(0.1);
  EXPECT_TRUE(panel->isVisible());
  PostEvent(e_event_type_hide_hud_ui);
  EXPECT_TRUE(panel->isVisible());
  Run(0.1);
  EXPECT_FALSE(panel->isVisible());
}

TEST_F(TaskPreviewTest, ALightFliesToAnEntryThatHasOpened) {
  Show();
  // The first three rows each differ from row 4 in one part of eff_target: the first number, the
  // second, or an entry name the panel lacks. So each part is shown to be checked.
  Config("ct_sample",
         "id,eff_target\n1,\"200,1,task_anim\"\n2,\"215,2,task_anim\"\n3,\"215,1,nowhere\"\n4,\"215,1,task_anim\"");
  const auto& children = panel->root->getChildren();
  const std::size_t before = children.size();
  for (int id = 1; id <= 4; ++id) {
    gPlayerData.funcUnlockEff = TD.getTable("ct_sample").row(id);
    PostEvent(e_event_type_function_unlock_update);
    EXPECT_EQ(children.size(), before + (id == 4)) << id;
  }
  const Ref<Node> light = children.back();
  EXPECT_EQ(light->getCurrentAnimation(), "particle");
  Run(0.7);
  EXPECT_EQ(light->getCurrentAnimation(), "disappear");
  EXPECT_LT(light->getPosition().x, -200);  // at the screen's edge
}

// ---- What runs by itself ----

TEST_F(TaskPreviewTest, NewsRunOneAfterTheOther) {
  Config("ct_broadcast", "id,type,content\n1,1,news");
  Text("news", "{0} {1}");
  Text("loc_hero", "A hero");
  Show();
  const auto strip = Part("quick_entry6/strip"), label = strip->At("label");
  const double begin = label->getPosition().x;
  const auto tell = [](std::int64_t id, const std::string& who) {
    gPlayerData.hoserRaceLamp.push_back({id, {who, "25"}});
    PostEvent(e_event_type_horse_race_lamp_refresh);
  };
  Tap("btn");
  EXPECT_EQ(strip->getCurrentAnimation(), "close");
  // This one arrives with the switch off and stays in the queue. Turning the switch on does not
  // start it; the next news event does, and then it runs first.
  tell(1, "loc_hero");
  Tap("btn");
  Run(1);
  EXPECT_FALSE(strip->isVisible());  // it waits for the next one

  tell(99, "Nobody");  // unknown by now
  tell(1, "Ann");
  EXPECT_EQ(label->getString(), "A hero 25");
  Run(2);
  EXPECT_NEAR(label->getPosition().x, begin - 100, 5);
  Tap("btn");  // what runs goes on
  // A text travels its own width plus 400, at 50 a second. Two seconds have gone by, so taking off
  // 1.8 stops 0.2 past the end, when the next text has moved about 10 from its start.
  Run((label->getContentSize().width + 400) / 50 - 1.8);
  EXPECT_EQ(label->getString(), "Ann 25");
  EXPECT_NEAR(label->getPosition().x, begin, 15);
  Run(30);
  EXPECT_FALSE(strip->isVisible());
  // The queue is emptied of the unknown id 99 too, which would otherwise hold up what comes after
  // it.
  EXPECT_TRUE(gPlayerData.hoserRaceLamp.empty());

  EnterScene();  // the switch is remembered
  EXPECT_EQ(Window("task_preview")->root->At("left_center/quick_entry6/btn_button")->getSkin(), "close");
}

TEST_F(TaskPreviewTest, AnArrowHelpsTheIdle) {
  // The wait is 30 seconds: no arrow after 30, one in the 31st.
  Config("ct_battle_config", "id,value\n270,30");
  UpdatePlayerDailyTask({.tasks = {Task(1, 1)}});
  Show();
  const auto pointsAt = []() -> Ref<Node> {
    for (const Event& event : EventManager.posted) {
      if (const auto* focus = event.As<event_trigger_layer_focus_button>()) return focus->m_pButtonNode;
    }
    return {};
  };
  const auto idle = [this](int seconds) {
    Forget();
    for (int i = 0; i < seconds; ++i) {
      // Moves the server clock to the next full second, for example from 12,345 to 13,000, so that
      // each Step sees exactly one new second whatever the clock stood at.
      host::clocks.serverTime = (host::clocks.serverTime / 1000 + 1) * 1000;
      Step();
    }
  };
  PostEvent(e_event_scene_clicked);
  idle(30);
  EXPECT_FALSE(pointsAt());
  idle(1);
  EXPECT_EQ(pointsAt(), List()->GetItem(0));
  idle(30);
  EXPECT_FALSE(pointsAt());
  PostEvent(e_event_scene_touch_begin);
  idle(30);
  EXPECT_FALSE(pointsAt());
  Open("corps_join_or_create");
  idle(40);
  EXPECT_FALSE(pointsAt());
  Close("corps_join_or_create");
  Tap("zhankai");
  idle(31);
  EXPECT_EQ(pointsAt(), Part("task_panel"));

  // There is nothing to point at.
  Tap("zhankai");
  Run(1);
  ClearTaskData();
  PostUpdate();
  idle(40);
  EXPECT_FALSE(pointsAt());
}

}  // namespace
