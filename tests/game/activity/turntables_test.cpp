/*
 * Checks the two prize wheels, the ordinary one (activity 7) and the holiday one (activity 8).
 * Config rows describe the slots, and the records say which reward was chosen for an optional
 * slot; together they decide whether a wheel may start and what its rules text says. Spins or
 * points then unlock rewards with their own claims. The fixture keeps both records at hand, so the
 * tests change them directly.
 */
#include "game/activity/turntables.h"

#include "game/common/enums.h"
#include "tests/game/activity/pages_fixture.h"

namespace {

struct TurntablesTest : ActivityPagesTest {
  TurntablesTest() {
    Text("loc_item_name_101", "Gold");
    Text("loc_item_name_102", "Wood");
    Text("loc_item_name_103", "Oil");
    Config("ct_item", "ID,item_quality\n101,1\n102,1\n103,1");
    wheel = Hold(7, ActivityType::turnTable);
    wheel->turntable = MakeRef<TurntableRecord>();
    holiday = Hold(8, ActivityType::festivalTurnTable);
    holiday->holidayTurntable = MakeRef<HolidayTurntableRecord>();
  }
  Ref<ActivityRecord> wheel, holiday;
};

TEST_F(TurntablesTest, AWheelStartsOnceEverySlotHasItsChoice) {
  // Slot 1 has a fixed reward, while 2 and 3 each need a choice. The weights add up to 200, since
  // row 4 belongs to another activity; slot 1 thus has 25 / 200 = 12.50%.
  Config("ct_activity_turntable",
         "id,activity_id,order,is_optional,optional_reward,item_id,item_num,show_weight\n"
         "1,7,2,0,,101,3,25\n2,7,1,1,\"101,5|102,3|103,1\",0,0,75\n3,7,3,1,\"102,2|999,4\",0,0,100\n"
         "4,9,1,1,\"101,1\",0,0,50");
  EXPECT_EQ(GetTurnTableCfg(7)[0]->intValue("id"), 2);
  EXPECT_FALSE(GetTurnTableIndexData(7, 2));
  EXPECT_FALSE(IsTurntableStart(7));
  EXPECT_TRUE(IsRed(7));  // something is left to choose

  const auto choices = GetTurntableReward(3);
  ASSERT_EQ(choices.size(), 2u);
  EXPECT_EQ(choices[0]->intValue("ID"), 102);
  EXPECT_FALSE(choices[1]);  // an item that this version doesn't know keeps its place

  // Each pair is a slot id and an index from 0 into its choices: index 2 of slot 2 is "103,1".
  // Slot 3 has an index out of range, which still counts as chosen for the start but yields no
  // reward below.
  UpdateActivityTurnTable(7, MakeRef(TurntableRecord{{}, {{2, 2}, {3, 9}}}));
  EXPECT_TRUE(IsTurntableStart(7));
  EXPECT_FALSE(IsRed(7));
  wheel->turntable->freeTimes = 1;
  EXPECT_TRUE(IsRed(7));
  const auto chosen = GetTurnTableIndexData(7, 2);
  ASSERT_TRUE(chosen);
  EXPECT_EQ(chosen->rewardId, 103);
  EXPECT_EQ(chosen->rewardCount, 1);
  EXPECT_EQ(chosen->skin, "reward");
  EXPECT_FALSE(GetTurnTableIndexData(7, 3));  // no such choice
  // Slot 3 falls back on its first choice, "102,2", because its index is out of range. Slot 1
  // comes first here although the order column puts slot 2 before it.
  EXPECT_EQ(GetTurntableRewardRule(7),
            (std::vector<std::string>{"Gold x3  :    {C=#419305}12.50%", "Oil x1  :    {C=#419305}37.50%",
                                      "Wood x2  :    {C=#419305}50.00%"}));
}

TEST_F(TurntablesTest, HolidayWheelsAreToldApartByTheirType) {
  // Type 1 has the weights 1 and 2, so its first slot has a third. The only slot of type 2 weighs
  // 0, and a total of zero must give 0.00% instead of a division by zero.
  Config("ct_holiday_turntable",
         "id,activity_id,type,order,is_optional,optional_reward,item_id,item_num,show_weight\n"
         "1,8,1,2,1,\"101,5|102,3\",0,0,1\n2,8,1,1,0,,103,7,2\n3,8,2,1,0,,103,1,0");
  EXPECT_FALSE(IsHolidayTurntableStart(8, 1));
  EXPECT_TRUE(IsHolidayTurntableStart(8, 2));  // without a choice to make
  EXPECT_EQ(GetHolidayTurnTableCfg(8, 1)[0]->intValue("id"), 2);
  // A slot that waits for its choice shows the first.
  EXPECT_EQ(GetHolidayTurntableRewardRule(8, 1)[0], "Gold x5  :    {C=#419305}33.33%");
  EXPECT_EQ(GetHolidayTurntableRewardRule(8, 2), std::vector<std::string>{"Oil x1  :    {C=#419305}0.00%"});

  const auto answer = MakeRef<HolidayTurntableRecord>();
  // Choices are kept by type and then by slot id; index 1 is the second choice, "102,3".
  answer->details[1].optionalSelect[1] = 1;
  UpdateActivityHolidayTurnTable(8, answer);
  EXPECT_TRUE(IsHolidayTurntableStart(8, 1));
  EXPECT_EQ(GetHolidayTurnTableIndexData(8, 1, 1)->rewardId, 102);
  // Slot 2 has a fixed reward, so there is no chosen one to return.
  EXPECT_FALSE(GetHolidayTurnTableIndexData(8, 1, 2));
  EXPECT_EQ(GetHolidayTurntableRewardRule(8, 1)[0], "Wood x3  :    {C=#419305}33.33%");
}

TEST_F(TurntablesTest, SpinsAndPointsBringRewards) {
  Config("ct_activity_turntable_task", "id,activity_id,draw_times\n4,7,10\n2,7,20\n3,7,30\n1,7,20\n5,9,1");
  Config("ct_holiday_turntable_task", "id,activity_id,score\n1,8,100\n2,8,200");
  wheel->turntable->totalTimes = 20;
  // 20 spins reach rows 1, 2 and 4. The claim of 3 is ignored as it needs 30, and 1 and 2, which
  // both need 20, are listed by id.
  wheel->turntable->claimed = {3, 4};  // the first isn't even reached
  EXPECT_EQ(Describe(GetTurntableRewardCfg(7)), "1:claimable 2:claimable 3:unreached 4:claimed");
  EXPECT_EQ(GetTurntableRewardCfg(7)[2].progress, 20);
  EXPECT_EQ(GetTurntableRewardCfg(7)[2].progressMax, 30);

  holiday->holidayTurntable->score = 99;
  EXPECT_FALSE(IsRed(8));
  holiday->holidayTurntable->score = 100;
  EXPECT_TRUE(IsRed(8));
  // The remaining reward needs 200 points, so the red point goes out.
  holiday->holidayTurntable->claimed = {1};
  EXPECT_FALSE(IsRed(8));
  EXPECT_EQ(Describe(GetHolidayTurntableRewardCfg(8)), "2:unreached 1:claimed");
}

}  // namespace
