// A short tutorial for the sample world: what the host's own would do with the layer's windows.
#include "app/world/tutorial.h"

#include "app/world.h"
#include "app/world/corps.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "host/call.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/event.h"
#include "host/scene.h"
#include "host/script_handler.h"

namespace {

constexpr int kFirstStep = 1, kDefended = 2, kFinished = 40;

// The last step: an arrow that the player may follow or not.
void PointAtHeadquarters() {
  server.player.guideValue = kFinished;
  DataPlayer.inGuide = false;
  DataPlayer.saveGuideValueToServer(kFinished);
  EventManager.PushEvent(EVENT_TYPE::e_event_trigger_action_guide_end);
  const auto game = SceneManager.GetCurScene()->GetGame();
  game->inDialog = false;
  const auto headquarters = game->GetNearLevelObjectBuilding(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, 1);
  if (!headquarters) return;
  OpenWindow(GuideArrowParam{.focusObjId = headquarters->GetObjID(), .arrowText = tr("loc_sample_guide_headquarters")});
}

// The enemy attacks; the level's end leads back into the city.
void DefendCity() {
  server.player.guideValue = kDefended;
  host::Tell("first battle", GameScriptHandler.callbackOnFirstBattle);
}

}  // namespace

void BeginAsNewPlayer(LocalServer& server) {
  server.player.guideValue = kFirstStep;
  sampleCorps.first = 0;
  for (TRBBuilding& building : server.buildings) building.level = 1;
  EventManager.Listen(EVENT_TYPE::e_event_maincity_scene_switch_head, [&server](const Event&) {
    if (server.player.guideValue == kDefended) return PointAtHeadquarters();
    if (server.player.guideValue != kFirstStep) return;
    DataPlayer.inGuide = true;
    SceneManager.GetCurScene()->GetGame()->inDialog = true;
    OpenWindow(GuideDialogParam{.isLeft = true,
                                .dialogList = {"loc_sample_guide_welcome", "loc_sample_guide_touch"},
                                .isShowShadow = true,
                                .callback = DefendCity});
  });
}

void PointAtTaskButton() { PostEvent(EVENT_TYPE::e_event_trigger_action_focus_hud_task_button); }

void PointAtTaskRow(int row) {
  event_trigger_action_focus_chapter_task_button focus;
  focus.m_taskIdx = row;
  PostEvent(focus.Make());
}

void PointAtHudButton(std::string_view button) {
  using namespace EVENT_TYPE;
  PostEvent(button == "build" ? e_event_trigger_action_focus_building_list_button
            : button == "map" ? e_event_trigger_action_focus_world_map_button
                              : e_event_trigger_action_focus_hero_recruit_button);
}

void ShowHudPart(int part, bool isShown) {
  event_trigger_action_hide_show_main_city_ui_by_part change;
  change.m_iUIPartId = part;
  change.m_bHide = !isShown;
  PostEvent(change.Make());
}

void AnnounceFunction(int funcId) {
  gPlayerData.funcUnlockEff = GetFuncUnlockCfg(funcId);
  PostEvent(EVENT_TYPE::e_event_type_function_unlock_update);
}

void EndTutorial() { PostEvent(EVENT_TYPE::e_event_trigger_action_guide_end); }
