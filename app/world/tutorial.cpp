// A short tutorial for the sample world: it does with the layer's windows what the host's own would do.
#include "app/world/tutorial.h"

#include <algorithm>
#include <string>
#include <vector>

#include "app/world.h"
#include "app/world/corps.h"
#include "game/building/buildable.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/guide/windows/window_231_guide_dialog.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "host/battle.h"
#include "host/call.h"
#include "host/commands.h"
#include "host/console.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/event.h"
#include "host/scene.h"
#include "host/script_handler.h"

namespace {

// The tutorial's steps. The first one is over once a nation has been chosen.
constexpr int kNewRole = 1, kArrived = 2, kDefended = 3, kFinished = 40;

// The last step: an arrow that the player may follow or not.
void PointAtHeadquarters() {
  DataPlayer.inGuide = false;
  DataPlayer.saveGuideValueToServer(kFinished);
  EventManager.PushEvent(EVENT_TYPE::e_event_trigger_action_guide_end);
  const auto game = SceneManager.GetCurScene()->GetGame();
  game->inDialog = false;
  const auto headquarters = game->GetNearLevelObjectBuilding(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base, 1);
  if (!headquarters) return;
  OpenWindow(GuideArrowParam{.focusObjId = headquarters->GetObjID(), .arrowText = tr("loc_sample_guide_headquarters")});
}

// The enemy attacks; the end of the battle leads back to the city, whoever has won.
void DefendCity() {
  DataPlayer.saveGuideValueToServer(kDefended);
  host::Tell("first battle", GameScriptHandler.callbackOnFirstBattle);
}

void LeaveWhenBattleEnds() {
  if (DataPlayer.GetGuideValueForTrigger() != kDefended) return;
  const auto battle = host::GetBattle();
  if (!battle) return;
  battle->GetWorld()->attachListenerBattle([](const std::string& event, const BattleContext&) {
    if (event != "on_battle_win" && event != "on_lose_battle") return;
    host::Console(event == "on_battle_win" ? "the attack is beaten off" : "this battle is lost");
    EventManager.PushEvent(EVENT_TYPE::e_event_trigger_action_do_battle_end);
  });
}

// On the building list page that the player is told to open, only the given group can be built; without a group, all
// can.
void LimitBuildingList(const std::vector<std::string>& pageAndGroup) {
  constexpr int kLimitBuildingList = 64;
  host::Ask("step of the tutorial", GameScriptHandler.callbackOnTriggerAction, false, kLimitBuildingList, 0,
            pageAndGroup);
}

}  // namespace

void BeginAsNewPlayer() {
  server.player.guideValue = kNewRole;
  sampleCorps.first = 0;
  for (TRBBuilding& building : server.buildings) building.level = 1;
  EventManager.Listen(EVENT_TYPE::e_event_maincity_scene_switch_head, [](const Event&) {
    if (server.player.guideValue == kDefended) return PointAtHeadquarters();
    if (server.player.guideValue != kArrived) return;
    DataPlayer.inGuide = true;
    // The HUD has only just appeared: the time until the step can be skipped counts from here.
    EventManager.PushEvent(EVENT_TYPE::e_event_trigger_event_guide_value_change);
    SceneManager.GetCurScene()->GetGame()->inDialog = true;
    OpenWindow(GuideDialogParam{
        .isLeft = true,
        .dialogList = {"loc_sample_guide_welcome", "loc_sample_guide_touch"},
        .isShowShadow = true,
        .callback = DefendCity});
  });
  EventManager.Listen(EVENT_TYPE::e_event_trigger_event_enter_battle, [](const Event&) { LeaveWhenBattleEnds(); });
}

bool HasChosenNation() { return server.player.guideValue.value_or(kFinished) != kNewRole; }

void PointAtTaskButton() { PostEvent(EVENT_TYPE::e_event_trigger_action_focus_hud_task_button); }

void PointAtTaskRow(int row) {
  event_trigger_action_focus_chapter_task_button focus;
  focus.m_taskIdx = row;
  PostEvent(focus.Make());
}

void PointAtHudButton(std::string_view button) {
  using namespace EVENT_TYPE;
  if (button == "build") {
    const auto kinds = GetBuildableKinds();
    const auto next = std::ranges::find_if(kinds, [](const BuildableKind& kind) { return kind.CountBuildable() > 0; });
    if (next != kinds.end()) LimitBuildingList({std::to_string(next->type), std::to_string(next->modelGroupId)});
  }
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

void EndTutorial() {
  LimitBuildingList({});
  PostEvent(EVENT_TYPE::e_event_trigger_action_guide_end);
}
