/*
 * Puts a chapter with five parts into gAirCommandData, lets the server answer build, claim and
 * quick reward requests, and checks what the answers change in that record and in the item counts.
 * A request needs a reply in place before it and a Settle after it.
 */
#include "game/air_command/air_command_messages.h"
#include "game/common/enums.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "tests/fixture.h"

namespace {

struct AirCommandStoreTest : GameTest {
  AirCommandStoreTest() {
    Config("ct_item", "ID\n501\n502");
    Login();
    gAirCommandData = {.chapterId = 1, .tasks = {{11, 2}, {12, 1}, {13, 1}, {14, 1}, {15, 0}}};
    Forget();
  }
  int Updates() const { return CountPosted(EVENT_TYPE::e_event_type_air_command_update); }
};

TEST_F(AirCommandStoreTest, TheBuildingStandsWhenTheFirstChapterIsBuilt) {
  EXPECT_FALSE(IsRepairAirCommand());
  server.Reply<AirPartBuildRequest>({AirCommandTask{15, 1}});
  RequestBuildAirPart(15);
  Settle();
  EXPECT_TRUE(IsRepairAirCommand());
  EXPECT_EQ(Updates(), 1);
  // No tasks are needed: a chapter beyond the first implies that the first was built.
  gAirCommandData = {.chapterId = 2};
  EXPECT_TRUE(IsRepairAirCommand());
  gAirCommandData = {};
  EXPECT_FALSE(IsRepairAirCommand());
}

TEST_F(AirCommandStoreTest, AClaimMarksItsPartAndBooksTheAward) {
  server.Reply<AirPartRewardRequest>({MakeRef(Award{.items = {{.itemId = 501, .count = 3}}})});
  RequestDrawAirPartReward(12);
  Settle();
  EXPECT_EQ(gAirCommandData.tasks[1].state, 2);
  EXPECT_EQ(GetItemNum(501), 3);
  // No part has id 99, yet the award is booked as well: 3 + 3 = 6.
  RequestDrawAirPartReward(99);  // another chapter's, by now
  Settle();
  EXPECT_EQ(GetItemNum(501), 6);
}

TEST_F(AirCommandStoreTest, TheQuickRewardTellsWhatItHasCost) {
  ModifyItemNum(501, 10);
  ModifyItemNum(502, 1);
  // The costs are taken off: 10 - 4 = 6 and 1 - 1 = 0.
  server.Reply<AirQuickRewardRequest>({.airCmd = AirCommandRecord{.chapterId = 2}, .costItems = {{501, 4}, {502, 1}}});
  RequestAirQuickReward();
  Settle();
  EXPECT_EQ(gAirCommandData.chapterId, 2);
  EXPECT_EQ(GetItemNum(501), 6);
  EXPECT_EQ(GetItemNum(502), 0);
}

}  // namespace
