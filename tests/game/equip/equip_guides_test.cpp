/*
 * Follows the guides through the equipment screens: the adviser speaks, and then an arrow points
 * at a node or the guide ends. Listen taps the dialog away and collects the numbers of its lines,
 * and Focus tells where the arrow points. The state is shared player data, so the order of the
 * calls matters: a guide that has been seen isn't shown again, and a step builds on what earlier
 * ones have left.
 */
#include "game/equip/equip_guides.h"

#include "game/common/enums.h"
#include "game/equip/data_equip.h"
#include "game/equip/windows/window_351_equip_get.h"
#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "game/guide/guide.h"
#include "game/player/data_player.h"
#include "host/data/center.h"
#include "tests/fixture.h"

namespace {

class EquipGuidesTest : public GameTest {
 protected:
  EquipGuidesTest() { EnterScene(); }

  // Listens to the adviser until he has gone, and returns what he has said.
  std::string Listen() {
    std::string said;
    Settle();
    // A line such as "loc_guide_tactics_speak_7" adds "7 ". The run before the tap gives the line
    // time to appear, the one after it lets the next line or the end come.
    while (IsOpen("guide_dialog")) {
      Run(1);
      said += LabelOf(Window("guide_dialog"), "text").substr(std::string("loc_guide_tactics_speak_").size()) + " ";
      TapOutside();
      Run(1);
    }
    return said;
  }
  // Where the guide points after that.
  std::string Focus() const {
    return std::to_string(gPlayerData.focusWindowId) + " " + gPlayerData.focusNodePath + " " +
           std::to_string(gPlayerData.focusArrowDirection) + (gPlayerData.isForceArrow ? " forced" : "");
  }
};

TEST_F(EquipGuidesTest, TheWorkshopIsShownOnce) {
  ShowHeroEquipMakeGuide();
  Settle();
  EXPECT_EQ(GetTriggerGuideValue(TRIGGER_GUIDE::First_Open_Hero_Equip_Make), 1);  // before it has been read
  // The guide is stored as seen at its start but becomes the active one after its last line.
  EXPECT_FALSE(GetIsTriggerGuide());
  EXPECT_EQ(Listen(), "2 3 ");
  EXPECT_EQ(GetTriggerGuideId(), TRIGGER_GUIDE::First_Open_Hero_Equip_Make);
  EXPECT_EQ(Focus(), "350 tag_anim2/tag_btn 4 forced");
  ShowHeroEquipRemakeGuide();
  EXPECT_EQ(Listen(), "4 5 ");
  EXPECT_EQ(Focus(), "350 tag_anim3/tag_btn 4 forced");
  EXPECT_TRUE(GetIsTriggerGuide());
  ShowHeroEquipDecomposeGuide();
  EXPECT_EQ(Listen(), "6 ");
  EXPECT_FALSE(GetIsTriggerGuide());
  ShowHeroEquipMakeGuide();
  EXPECT_FALSE(IsOpen("guide_dialog"));

  ShowBuildEquipBuildingGuide();  // after a forced arrow: one that may be ignored
  EXPECT_EQ(Listen(), "1 ");
  EXPECT_EQ(Focus(), "200 build_button 1");
  EXPECT_TRUE(gPlayerData.focusArrowCheckFlipX);
  EXPECT_EQ(GetTriggerGuideBuildingModelId(), 1038);
  // The id that the workshop guide has left must be gone.
  EXPECT_FALSE(GetTriggerGuideId());
}

TEST_F(EquipGuidesTest, TheFirstPieceIsTakenToItsQueue) {
  const auto make = [this] {
    Open(EquipGetParam{.equip = MakeRef<HeroEquipRecord>()});
    Run(1);  // until the piece has come into view
    return Listen();
  };
  EXPECT_EQ(make(), "");  // he has left the workshop, from where the guide would lead him
  RequestSetTriggerGuideValue(TRIGGER_GUIDE::First_Open_Hero_Equip_Make, 1);  // he knows it
  Settle();
  // With the workshop open beneath, the same piece makes the adviser speak.
  Open(EquipMakeParam{});
  EXPECT_EQ(make(), "7 ");
  EXPECT_FALSE(IsOpen("equip_get"));
  EXPECT_EQ(Focus(), "350 back_btn 6 forced");

  GameScriptDataCenter.buildings = {TRBBuilding{.id = 4, .modelId = 10}, TRBBuilding{.id = 6, .modelId = 1038}};
  const auto game = SceneManager.GetCurScene()->GetGame();
  // The guide keeps the object id of the building in the scene, not the 6 of its record.
  const std::int64_t building = game->GetBuildingByGid(1, 6)->GetObjID();
  ShowHeroEquipUpgradeGuide2();
  // The building is chosen after a short delay, not within the call.
  EXPECT_FALSE(GetTriggerGuideBuildingObjId());
  Run(0.2);
  EXPECT_EQ(GetTriggerGuideBuildingObjId(), building);
  EXPECT_EQ(GetTriggerGuideBuildingOperationType(), BUILDING_MENU_OPERATION::kBuildingOperation_equipDevelop);
  EXPECT_EQ(game->selected, building);

  ShowHeroEquipUpgradeGuide3();
  EXPECT_EQ(Listen(), "8 ");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_focus_hero_equip_urgrade_first_equip), 1);
  // The argument is the queue, and the arrow's path queue_anim2 follows from it.
  ShowHeroEquipUpgradeGuide4(2);
  EXPECT_EQ(Listen(), "9 ");
  EXPECT_EQ(Focus(), "352 queue_anim2/speed_up_btn 4 forced");
  EXPECT_TRUE(GetIsTriggerGuide());
  ShowHeroEquipUpgradeGuide5();
  EXPECT_EQ(Listen(), "10 ");
  EXPECT_FALSE(GetIsTriggerGuide());

  // A city without the building ends the guide.
  SetIsTriggerGuide(true);
  GameScriptDataCenter.buildings = {};
  ShowHeroEquipUpgradeGuide2();
  EXPECT_FALSE(GetIsTriggerGuide());
}

}  // namespace
