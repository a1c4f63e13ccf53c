/*
 * Tests the state that guides keep between windows: the step of the newbie guide, the targets of
 * unforced and triggered guides, and the values stored for guides already shown. It also covers
 * the highest headquarters level, which is worked out from the tables and kept for the session.
 */
#include "game/guide/guide.h"

#include "game/common/enums.h"
#include "game/guide/function_guide.h"
#include "game/guide/guide_messages.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/place.h"
#include "tests/fixture.h"

namespace {

struct GuideTest : GameTest {};

TEST_F(GuideTest, TheNewbieGuideEndsAtItsLastStep) {
  // Step 36 is the last one that counts as running; from 37 on the guide is over.
  for (const auto& [value, running] : {std::pair(0, true), {36, true}, {37, false}, {40, false}}) {
    gPlayerData.guideValue = value;
    EXPECT_EQ(IsInNewbieGuide(), running) << value;
  }
}

TEST_F(GuideTest, TheHostEndsTheNonForcedGuideAlone) {
  SetIsUnforcedGuide(true);
  SetUnforcedGuideBuildingModelId(101);
  SetUnforcedGuideWorldMapAreaId(3);
  SetJumpTaskType93(true);
  SetAutoGvePointIdId(12);
  SetIsTriggerGuide(true);
  SetTriggerGuideBuildingObjId(55);
  // The host's callback clears the unforced targets and the task flag, but must leave the GVE
  // point and the triggered guide alone.
  GameScriptHandler.callbackOnClearUnforceGuide();
  EXPECT_FALSE(GetIsInUnforcedGuide());
  EXPECT_FALSE(GetUnforcedGuideBuildingModelId());
  EXPECT_FALSE(GetUnforcedGuideWorldMapAreaId());
  EXPECT_FALSE(GetJumpTaskType93());
  EXPECT_EQ(GetAutoGvePointIdId(), 12);
  EXPECT_EQ(GetTriggerGuideBuildingObjId(), 55);

  ClearTriggerGuideData();
  EXPECT_FALSE(GetIsTriggerGuide());
  EXPECT_FALSE(GetTriggerGuideBuildingObjId());
}

TEST_F(GuideTest, AShownGuideCountsFromTheReplyOn) {
  int called = 0;
  RequestSetTriggerGuideValue(TRIGGER_GUIDE::Maze_Unlock, 1, [&] { ++called; });
  EXPECT_FALSE(GetTriggerGuideValue(TRIGGER_GUIDE::Maze_Unlock));
  EXPECT_TRUE(host::IsBusy());
  Settle();
  EXPECT_EQ(GetTriggerGuideValue(TRIGGER_GUIDE::Maze_Unlock), 1);
  EXPECT_FALSE(host::IsBusy());
  EXPECT_EQ(called, 1);
  EXPECT_EQ(server.CountSent<TriggerGuideValueRequest>(), 1);

  EnterScene();
  const host::PlaceScope elsewhere(host::Place{});  // its dialog doesn't open here
  // A dialog that can't open must not be stored as shown, or the player would never see it.
  TalkOnce(TRIGGER_GUIDE::First_Open_Maze, {"Look"}, {});
  Settle();
  EXPECT_FALSE(GetTriggerGuideValue(TRIGGER_GUIDE::First_Open_Maze));
}

TEST_F(GuideTest, TheHighestHeadquartersLevelIsThatOfTheNation) {
  Config("ct_country_model", "id,type,usa_data_id,deu_data_id\n101,2,10101,20101");
  Config("ct_new_buildings", "id\n10101\n10102\n10103\n20101\n20102");
  // The 0 from before the nation is known must not be kept, or the next call couldn't return 3.
  // Ids 10101 to 10103 make three levels for the first nation, 20101 and 20102 two for the second.
  EXPECT_FALSE(GetMaxBaseLevel());  // no nation yet
  DataPlayer.SetNationType(1);
  EXPECT_EQ(GetMaxBaseLevel(), 3);
  DataPlayer.SetNationType(2);
  EXPECT_EQ(GetMaxBaseLevel(), 3);  // kept until the next login
  ClearPlayerCache();
  EXPECT_EQ(GetMaxBaseLevel(), 2);
}

}  // namespace
