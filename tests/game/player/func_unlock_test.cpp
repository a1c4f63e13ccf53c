/*
 * Checks when functions of the game open, what a player is told while they are closed, and how
 * newly opened ones are listed, queued and lit up. The rows of ct_function_unlock drive
 * everything: unlock picks the kind of condition and unlock_para its threshold, which is compared
 * with the player's level, the zone day or the buildings. The fixture sets a player for whom rows
 * 1 to 4 are all still closed, and the tests then move single values. The last test runs without
 * that fixture and follows the lights over time.
 */
#include "game/player/func_unlock.h"

#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kMidnight = 20'000 * kDay;  // seconds

struct FuncUnlockTest : GameTest {
  FuncUnlockTest() {
    // The unlock column selects the condition: 1 is the player's level, 2 the zone day, 3 a
    // building of the given model, 4 the level of the headquarters. Row 5 is switched off by open,
    // and row 6 has a kind 7 that the tests expect to stay closed without a tip.
    Config("ct_function_unlock",
           "ID,open,unlock,unlock_para,warning,warning_para,levelup_show,unlock_view,task_show,task_order,task_inside\n"
           "1,1,1,12,1,8,1,1,1,2,\"102,101\"\n"
           "2,1,2,5,2,4,1,1,0,0,\n"
           "3,1,3,113,0,0,0,0,1,1,\n"
           "4,1,4,9,0,0,0,0,0,0,\n"
           "5,0,1,1,0,0,1,1,0,0,\n"
           "6,1,7,1,0,0,0,0,0,0,\n"
           "7,1,1,10,0,0,1,1,0,0,\n"
           "8,1,1,11,0,0,1,1,0,0,\n"
           "9,1,1,30,0,0,1,0,0,0,\n");
    Config("ct_function_task", "id,name\n101,a\n102,b");
    Text("loc_function_unlock_player_level", "From level {0}");
    Text("loc_maze_unlock_countdown", "Opens in {0}");
    Text("loc_function_unlock_build", "Build a {0}");
    Text("loc_shop_unlock_type_1", "Headquarters {0}");
    Text("loc_day", "d");
    Text("radar", "Radar");
    Config("ct_country_model", "id,type,usa_data_id\n113,2,11301");
    Config("ct_new_buildings", "id,namekey\n11301,radar");
    DataPlayer.level = 10;
    DataPlayer.nation = 1;
    gPlayerData.zoneDay = 4;
    // Two hours before midnight on zone day 4, so function 2, which needs day 5, opens in exactly
    // 02:00:00.
    host::clocks.serverTime = (kMidnight - 2 * kHour) * 1000;
  }

  // The id is the count of buildings plus one, which stays unique as long as the tests only add to
  // the list.
  static void Build(std::int64_t modelId, int level) {
    TRBBuilding building;
    building.id = static_cast<std::int64_t>(GameScriptDataCenter.buildings.size() + 1);
    building.modelId = modelId;
    building.level = level;
    GameScriptDataCenter.buildings.push_back(building);
  }

  static std::vector<std::int64_t> Ids(const std::vector<Ref<ConfigRow>>& rows) {
    std::vector<std::int64_t> ids;
    for (const auto& row : rows) ids.push_back(row->intValue("ID"));
    return ids;
  }
};

TEST_F(FuncUnlockTest, APlayerReadsWhyAFunctionIsClosed) {
  // A tip is shown only when the second argument is true. Functions 5 and 6 are closed as well but
  // give no reason, so no message may appear for them.
  const struct {
    int funcId;
    std::string tip;
  } cases[] = {
      {1, "From level 12"}, {2, "Opens in 02:00:00"}, {3, "Build a Radar"}, {4, "Headquarters 9"}, {5, ""}, {6, ""}};
  for (const auto& [funcId, tip] : cases) {
    SCOPED_TRACE(funcId);
    Forget();
    EXPECT_FALSE(IsFuncOpen(funcId));
    EXPECT_TRUE(Messages().empty());
    EXPECT_FALSE(IsFuncOpen(funcId, true));
    EXPECT_EQ(Messages(), tip.empty() ? std::vector<std::string>() : std::vector{tip});
    const FuncGate gate = IsFuncOpen2(funcId);
    EXPECT_FALSE(gate.open);
    // For a zone day the gate hands out the opening time instead of a finished text, so that the
    // caller can count down by itself.
    if (funcId == 2) {
      EXPECT_EQ(gate.tip, "");
      EXPECT_EQ(gate.unlockTime, kMidnight);
    } else {
      EXPECT_EQ(gate.tip, tip);
    }
  }

  Forget();
  // Each zone day that is still to come adds a full day: from day 3 to day 5 it is the two hours
  // until midnight plus 24 more, shown as 1d 02:00:00.
  gPlayerData.zoneDay = 3;
  IsFuncOpen(2, true);
  EXPECT_EQ(Messages(), std::vector<std::string>{"Opens in 1d 02:00:00"});
  EXPECT_EQ(IsFuncOpen2(2).unlockTime, kMidnight + kDay);
}

TEST_F(FuncUnlockTest, AFunctionOpensWithItsCondition) {
  DataPlayer.level = 12;
  gPlayerData.zoneDay = 5;
  Build(113, 1);
  Build(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, 9);
  // The id -1 has no row, yet it counts as open, unlike 99 below.
  for (const int funcId : {-1, 1, 2, 3, 4}) {
    EXPECT_TRUE(IsFuncOpen(funcId, true)) << funcId;
    EXPECT_TRUE(IsFuncOpen2(funcId).open) << funcId;
    EXPECT_TRUE(IsFuncOpening(funcId)) << funcId;
  }
  EXPECT_TRUE(Messages().empty());

  // The switch closes it for everybody.
  EXPECT_TRUE(IsFuncUnlock(5));
  EXPECT_FALSE(IsFuncOpening(5));
  EXPECT_FALSE(IsFuncOpen(5));

  // Without a row nothing opens.
  EXPECT_FALSE(IsFuncOpen(99, true));
  EXPECT_FALSE(IsFuncOpen2(99).open);
  EXPECT_FALSE(IsFuncUnlock(99));
}

// A reminder has a threshold of its own in warning_para. Function 1 reminds from level 8 but opens
// at 12, so at level 10 only the reminder is on, and at 7 not even that. Function 2 reminds from
// zone day 4, which is the current one.
TEST_F(FuncUnlockTest, RemindersStartBeforeTheFunctionOpens) {
  EXPECT_TRUE(IsFuncReminderUnlock(1));
  EXPECT_TRUE(IsFuncReminderUnlock(2));
  EXPECT_FALSE(IsFuncUnlock(1));
  DataPlayer.level = 7;
  EXPECT_FALSE(IsFuncReminderUnlock(1));
}

TEST_F(FuncUnlockTest, ALevelNamesWhatComesNextAndWhatItOpened) {
  // Only rows with task_show are listed, sorted by task_order. The sorting must not touch the
  // table itself, whose first row still has ID 1.
  EXPECT_EQ(Ids(GetFuncTaskList()), (std::vector<std::int64_t>{3, 1}));
  EXPECT_EQ(TD.getTable("ct_function_unlock").rowByIndex(0)->intValue("ID"), 1);

  // Rows that open by level are listed from the given level on, the level itself included, in
  // order of level. From 10 these are 7, 8 and 1, and row 9 with level 30 is left out as the
  // fourth; from 12 only 1 and 9 remain.
  EXPECT_EQ(Ids(GetFuncUnlockCfgNum(10)), (std::vector<std::int64_t>{7, 8, 1}));
  EXPECT_EQ(Ids(GetFuncUnlockCfgNum(12)), (std::vector<std::int64_t>{1, 9}));
  EXPECT_TRUE(GetFuncUnlockCfgNum(31).empty());
  // The lower bound is excluded and the upper one included: a rise from 10 to 12 gives the rows
  // for 11 and 12, but not row 7, which was open at 10 already.
  EXPECT_EQ(Ids(GetFuncUnlockCfgTotal(10, 12)), (std::vector<std::int64_t>{8, 1}));

  // Later readers of the table see its rows in that order.
  const auto& rows = TD.getTable("ct_function_unlock").m_rows;
  // Rows 5 and 6 share the lowest parameter 1, so this checks the parameter and not an ID that
  // would depend on how ties are sorted.
  EXPECT_EQ(rows.front()->intValue("unlock_para"), 1);
  EXPECT_EQ(rows.back()->intValue("ID"), 3);

  // The tasks come in the order in which task_inside names them, 102 before 101, and not in the
  // order of the task table.
  std::vector<std::string> names;
  for (const auto& task : GetFuncTaskById(1)) names.push_back(task->strValue("name"));
  EXPECT_EQ(names, (std::vector<std::string>{"b", "a"}));
  EXPECT_TRUE(GetFuncTaskById(2).empty());
}

// Only the first entry with the id is removed, so the second 7 stays in the queue. An id that is
// not queued changes nothing.
TEST_F(FuncUnlockTest, AFunctionThatWasSeenLeavesTheQueue) {
  gPlayerData.funcUnlockNew = {GetFuncUnlockCfg(7), GetFuncUnlockCfg(8), GetFuncUnlockCfg(7)};
  DeleteFuncUnlock(7);
  EXPECT_EQ(Ids(gPlayerData.funcUnlockNew), (std::vector<std::int64_t>{8, 7}));
  DeleteFuncUnlock(1);
  EXPECT_EQ(gPlayerData.funcUnlockNew.size(), 2u);
}

}  // namespace

// Needs the switch on, a condition that has just been met and an eff_target. On the rise from 10
// to 12, row 1 was open before, row 4 has no target and row 5 is switched off, which leaves 2 and
// 3.
TEST_F(GameTest, ALightLeadsToEachFunctionThatHasJustOpened) {
  Config("ct_function_unlock",
         "ID,open,unlock,unlock_para,eff_target\n1,1,1,10,a\n2,1,1,11,a\n3,1,1,12,a\n4,1,1,12,\n5,0,1,12,a\n"
         "6,1,3,113,a\n7,1,4,9,a\n8,1,4,8,a\n");
  std::string seen;
  EventManager.Listen(EVENT_TYPE::e_event_type_function_unlock_update, [&](const Event&) {
    seen += gPlayerData.funcUnlockEff->strValue("ID") + " ";
  });
  // Lets five seconds pass so that the lights, which come one after another, can all appear, then
  // returns the ids seen and empties the string for the next step.
  const auto since = [&] {
    Run(5);
    return std::exchange(seen, "");
  };
  const auto rise = [](std::int64_t group) {
    event_trigger_event_building_up_to_level risen;
    risen.m_buildingGroupId = group;
    EventManager.PushEvent_Immiditly(risen.Make());
  };
  const auto build = [](std::int64_t group, int level) {
    GameScriptDataCenter.buildings.push_back(
        TRBBuilding{.id = std::ssize(GameScriptDataCenter.buildings) + 1, .modelId = group, .level = level});
  };
  DataPlayer.level = gPlayerData.oldLevel = 10;
  GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(TRBGamePlayer{.level = 12}));
  EXPECT_EQ(since(), "2 3 ");
  // An update that carries the same level is not a rise, so nothing lights up again.
  GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(TRBGamePlayer{.level = 12, .gold = 5}));
  EXPECT_EQ(since(), "");
  build(113, 1);
  rise(113);
  EXPECT_EQ(since(), "6 ");
  build(113, 1);
  rise(113);
  EXPECT_EQ(since(), "");  // the second one opens nothing
  // The headquarters' level must equal the parameter: level 9 lights row 7 but not row 8, whose
  // level 8 lies below it.
  build(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, 9);
  rise(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base);
  EXPECT_EQ(since(), "7 ");

  // Both levels go back to 10 so that the same rise happens again. The light for 2 appears within
  // the first 0.1 seconds; 3 is still waiting when the player id changes and must be dropped.
  DataPlayer.level = gPlayerData.oldLevel = 10;
  GameScriptDataCenter.UpdatePlayer(MessageCodec::Encode(TRBGamePlayer{.level = 12}));
  Run(0.1);
  DataPlayer.id = 2;  // somebody else plays now
  EXPECT_EQ(since(), "2 ");
}
