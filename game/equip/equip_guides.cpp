/*
 * Every guide step hands the adviser's lines to Talk or TalkOnce, or has none, and its real work
 * follows in a callback: the ring goes to a button, an event is posted or the guide is cleared.
 * First steps that have successors also mark the guide as running. The later steps neither set nor
 * test that mark, so their callers must know which guide is on. ClearTriggerGuideData ends a
 * guide, and is passed as the callback itself when nothing is left to tap.
 */
#include "game/equip/equip_guides.h"

#include <string>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/equip/windows/develop/window_352_equip_develop.h"
#include "game/equip/windows/window_351_equip_get.h"
#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "game/guide/focus.h"
#include "game/guide/function_guide.h"
#include "game/guide/guide.h"
#include "game/guide/scenes.h"
#include "game/hud/hud.h"
#include "host/enums.h"
#include "host/scene.h"
#include "host/scheduler.h"
#include "host/ui/window.h"

namespace {

constexpr int kWorkshop = EquipMakeParam::kWindow, kDevelop = EquipDevelopParam::kWindow;

// Called from within the TalkOnce callback, so a guide that TalkOnce doesn't play leaves no mark
// behind.
void StartGuide(int guideId) {
  SetIsTriggerGuide(true);
  SetTriggerGuideId(guideId);
}

// The player can't tap anything else.
void ForceTo(int windowId, const std::string& nodePath, int arrowDirection, const std::string& textKey) {
  FocusWindowNode(
      {.windowId = windowId,
       .nodePath = nodePath,
       .arrowDirection = arrowDirection,
       .arrowText = tr(textKey),
       .isForce = true});
}

}  // namespace

void ShowBuildEquipBuildingGuide() {
  // This guide stores a building model in place of a guide ID, and its ring isn't set to be
  // forced.
  TalkOnce(TRIGGER_GUIDE::Hero_Equip_Unlock, {"loc_guide_tactics_speak_1"}, [] {
    constexpr std::int64_t kEquipBuilding = 1038;
    SetIsTriggerGuide(true);
    SetTriggerGuideBuildingModelId(kEquipBuilding);  // the building list marks it
    FocusWindowNode(
        {.windowId = kHudWindow,
         .nodePath = kHudBuildingList,
         .arrowDirection = 1,
         .arrowText = tr("loc_guide_tactics_click_1"),
         .isCheckFlipX = true});
  });
}

// ---- The workshop ----

void ShowHeroEquipMakeGuide() {
  TalkOnce(TRIGGER_GUIDE::First_Open_Hero_Equip_Make, {"loc_guide_tactics_speak_2", "loc_guide_tactics_speak_3"}, [] {
    StartGuide(TRIGGER_GUIDE::First_Open_Hero_Equip_Make);
    ForceTo(kWorkshop, "tag_anim2/tag_btn", 4, "loc_guide_tactics_click_3");
  });
}

void ShowHeroEquipRemakeGuide() {
  // Plain Talk, because the first step has already passed the check for showing the guide once.
  Talk({"loc_guide_tactics_speak_4", "loc_guide_tactics_speak_5"},
       [] { ForceTo(kWorkshop, "tag_anim3/tag_btn", 4, "loc_guide_tactics_click_4"); });
}

void ShowHeroEquipDecomposeGuide() { Talk({"loc_guide_tactics_speak_6"}, ClearTriggerGuideData); }

// ---- The first piece ----

void ShowHeroEquipUpgradeGuide1() {
  TalkOnce(TRIGGER_GUIDE::First_Make_Hero_Equip, {"loc_guide_tactics_speak_7"}, [] {
    StartGuide(TRIGGER_GUIDE::First_Make_Hero_Equip);
    // The next ring points into the workshop, so the window with the new piece is closed first.
    WindowManager.GetCurrentWindowManager().CloseWindow(EquipGetParam::kWindow);
    ForceTo(kWorkshop, "back_btn", 6, "loc_guide_tactics_click_5");
  });
}

void ShowHeroEquipUpgradeGuide2() {
  const auto game = GetCurGame();
  const auto building = game ? game->GetObjectByObjType(ENUM_OBJECT_TYPE::OBJECT_BUILDING_EQUIP) : Ref<SceneObject>();
  // With no scene or no such building there is nothing to point at; the guide ends here instead of
  // waiting for a tap that can't come.
  if (!building) return ClearTriggerGuideData();
  // The callback keeps only the ID, so it holds no reference to the building while the timer runs.
  const std::int64_t objId = building->GetObjID();
  TriggerMoveToObject(objId, {.speed = 100000});  // at once
  host::timers.Once(0.1, [objId] {
    // Both marks must be set before the menu opens, as the menu uses them.
    SetTriggerGuideBuildingObjId(objId);
    SetTriggerGuideBuildingOperationType(BUILDING_MENU_OPERATION::kBuildingOperation_equipDevelop);
    OpenOneBuildingMenu(objId);  // which marks the operation
  });
}

void ShowHeroEquipUpgradeGuide3() {
  // No node path is given here: the piece to tap depends on what the player's list contains.
  Talk({"loc_guide_tactics_speak_8"}, [] { PostEvent(EVENT_TYPE::e_event_focus_hero_equip_urgrade_first_equip); });
}

void ShowHeroEquipUpgradeGuide4(int queueIdx) {
  Talk({"loc_guide_tactics_speak_9"}, [queueIdx] {
    // Queue 2 gives "queue_anim2/speed_up_btn".
    ForceTo(kDevelop, "queue_anim" + ToText(queueIdx) + "/speed_up_btn", 4, "loc_guide_tactics_click_10");
  });
}

void ShowHeroEquipUpgradeGuide5() { Talk({"loc_guide_tactics_speak_10"}, ClearTriggerGuideData); }

// ---- Forging ----

void ShowHeroEquipForgeGuide() {
  // A guide of one step: nothing is started, and the end of the talk clears the data.
  TalkOnce(TRIGGER_GUIDE::First_Open_Hero_Equip_Forge, {"loc_guide_tactics_speak_11", "loc_guide_tactics_speak_12"},
           ClearTriggerGuideData);
}
