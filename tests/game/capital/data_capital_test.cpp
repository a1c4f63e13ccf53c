/*
 * Checks the rules of the capital war and the points where they open a window: who may declare war
 * on a building, how long a declaration holds, when a newly opened building is announced, and what
 * the king's title allows. The constructor puts the player's corps exactly on the limits set in
 * ct_slg_config, so that a test can move single values past them. Server times are in
 * milliseconds, while the config counts in seconds.
 */
#include "game/activity/data_activity.h"
#include "game/capital/capital_messages.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "tests/fixture.h"

namespace {

struct CapitalTest : GameTest {
  CapitalTest() {
    Config("ct_slg_map_building",
           "id,type,building_level,name,adjacent,advertisement_disappear\n2101,10,1,outpost,,100\n2201,11,2,fort,"
           "\"2101,2301\",100\n2301,12,3,keep,,100");
    // 424 asks for 10 members and an age of 259,200 seconds, 425 fails at 3 declarations made, and
    // 426 lets a declaration hold for 7,200 seconds.
    Config("ct_slg_config", "id,value\n419,4\n420,1\n424,\"10,259200\"\n425,3\n426,7200");
    gCorpsData.corpsId = 10;
    gCorpsData.corpsInfo->curNum = 10;
    gCapitalData.capitalInfo.createdTime = host::clocks.serverTime - 259'200'000;
  }

  static SLGUnitData Building(std::int64_t cfgId) {
    SLGUnitData unit{};
    unit.capitalBuilding = MakeRef(SLGBuilding{.cfgId = cfgId});
    return unit;
  }
  // "2+" a condition that holds, "5-" one that doesn't.
  static std::string Check(std::int64_t cfgId) {
    // The conditions are written in the order they come back, so the expected strings fix that
    // order too.
    const DeclareWarCheck check = CapitalBuildingDeclareWar(Building(cfgId));
    std::string text = check.isCanDeclareWar ? "yes" : "no";
    for (const auto& condition : check.conditions) {
      text += " " + std::to_string(condition.condType) + (condition.isSatisfy ? "+" : "-");
    }
    return text;
  }
};

TEST_F(CapitalTest, WhoMayDeclareWar) {
  auto& info = gCapitalData.capitalInfo;
  // Condition 1 is listed when it fails and drops out once 2101, a neighbour of 2201, is held; the
  // others are listed either way. 2101 has no neighbours in the table, so it isn't asked for one.
  EXPECT_EQ(Check(2101), "yes 2+ 3+ 4+ 5+");
  EXPECT_EQ(Check(2201), "no 1- 2+ 3+ 4+ 5+");  // no neighbour
  info.occupyCfgIds = {2101};
  EXPECT_EQ(Check(2201), "yes 2+ 3+ 4+ 5+");
  info.occupyCfgIds = {2101, 2201, 9999};
  EXPECT_EQ(Check(2201), "no 2- 3+ 4+ 5+");
  // Three values reach the wrong side of their limits by one step: 3 declarations made, 9 members
  // of 10, and an age of 259,199 seconds.
  info.markTimes = 3;
  gCorpsData.corpsInfo->curNum = 9;
  info.createdTime += 1000;
  EXPECT_EQ(Check(2101), "no 2+ 3- 4- 5-");
}

TEST_F(CapitalTest, ADeclarationHoldsForItsTime) {
  const std::int64_t now = host::clocks.serverTime;
  // The span includes its last millisecond: 7,200,000 holds and 7,200,001 doesn't. A mark one
  // millisecond ahead doesn't hold yet but is still returned as the corps' own, and a mark of 0
  // counts as none.
  const struct {
    std::int64_t markTime;
    bool holds, isListed;
  } cases[] = {{now, true, true},
               {now - 7'200'000, true, true},
               {now - 7'200'001, false, false},
               {now + 1, false, true},
               {0, false, false}};
  for (const auto& [markTime, holds, isListed] : cases) {
    const SLGBuilding building{.markAllis = {{10, {.alliId = 10, .markTime = markTime}}}};
    EXPECT_EQ(CapitalBuildingIsHasDeclareWar(building), holds) << markTime - now;
    EXPECT_EQ(SelfCorpsIsHasDeclareWar(building, true).has_value(), isListed) << markTime - now;
  }
  // Marks are kept by alliance; one of alliance 11 isn't the player's, whose corps is 10.
  EXPECT_FALSE(SelfCorpsIsHasDeclareWar({.markAllis = {{11, {.alliId = 11, .markTime = now}}}}));
}

TEST_F(CapitalTest, AnOpenedBuildingIsAnnouncedOnceADay) {
  Config("ct_activity", "activity_id,module_id\n7," + std::to_string(ActivityType::capitalWar));
  Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::SLGMap) + ",1,1");
  const auto activity = MakeRef<ActivityRecord>();
  activity->activityId = 7;
  activity->startAt = host::clocks.serverTime - 1000;
  activity->duration = -1;
  activity->endTime = -1;
  activity->capitalWar = MakeRef<CapitalWarRecord>();
  activity->capitalWar->levelTimings = {{2, host::clocks.serverTime - 5000}};
  gActivityData.activities[7] = activity;

  int shown = 0;
  const auto remind = [&] {
    gCapitalData.hasShowBuildingRemind = false;  // another login
    IsShowCapitalBuildingOpenRemind([&] { ++shown; });
    return shown;
  };
  EXPECT_EQ(remind(), 1);
  EXPECT_TRUE(IsOpen("capital_building_remind"));
  // Called without the reset: within the same login nothing is shown again.
  IsShowCapitalBuildingOpenRemind([&] { ++shown; });
  EXPECT_EQ(shown, 1);
  EXPECT_EQ(remind(), 2);
  // The mute outlasts a new login but covers only what was announced already. With level 3 opened
  // in place of level 2 the count goes on to 3.
  PreferencesStore.setBoolForKey("Capitai_Building_Open_Today_Not_Remind_0", true);
  EXPECT_EQ(remind(), 2);
  activity->capitalWar->levelTimings = {{3, host::clocks.serverTime - 5000}};  // another building
  EXPECT_EQ(remind(), 3);
}

TEST_F(CapitalTest, TitlesComeWithTheirHolders) {
  Config("ct_slg_kvk_2_position", "id,buff,operator\n1,\"8,10,1|9,500,2|3,5,1\",2|2|1\n2,,");
  // A buff is three numbers, the last of them its buffNumType, and it takes the operator at the
  // same place in the other column: the third buff, 3,5,1, gets 1 from 2|2|1. An empty cell gives
  // no buffs.
  const auto buffs = GetCapitalBuffById(1);
  ASSERT_EQ(buffs.size(), 3u);
  EXPECT_EQ(buffs[1].buffNumType, 2);
  EXPECT_EQ(buffs[2].operator_, 1);
  EXPECT_TRUE(GetCapitalBuffById(2).empty());

  server.player.id = 5;
  Login();
  gCorpsData.corpsId = 10;
  EXPECT_FALSE(IsCapitalKing2());
  // Position 1 is the king's. The player counts as king once the reply with the positions has been
  // taken in.
  const auto king = MakeRef<TitleHolderRecord>();
  king->player = MakeRef(PlayerSimpleRecord{.playerId = 5});
  server.Reply<CapitalJobRequest>({.positions = {{1, king}}, .notice = "Peace"});
  OpenCapitalJobView();
  Settle();
  EXPECT_TRUE(IsOpen("capital_job_manage"));
  EXPECT_TRUE(IsCapitalKing2());
  // Titles go to the player's own alliance: for 11 no window opens, for 10 it does.
  OpenCapitalJobAppoint(2, MakeRef(AllianceSimpleRecord{.alliId = 11}));
  Settle();
  EXPECT_FALSE(IsOpen("capital_job_appoint"));
  OpenCapitalJobAppoint(2, MakeRef(AllianceSimpleRecord{.alliId = 10}));
  Settle();
  EXPECT_TRUE(IsOpen("capital_job_appoint"));
}

}  // namespace
