// From events to what the HUD does. It handles more events than any other window: marks change with the data behind
// them, the tutorial shows, hides and points at its buttons, and a player who returns to the city from a fight or a
// visit finds the window open that he left from.
#include "game/common/events.h"

#include "game/activity/data_activity.h"
#include "game/arena/data_hero_arena.h"
#include "game/battle/warlord.h"
#include "game/building/data_city_layout.h"
#include "game/common/enums.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/expedition/data_expedition.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/gve/data_gve.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/windows/window_899_embattle.h"
#include "game/hud/hud.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/mail/windows/window_210_mail.h"
#include "game/maze/data_ore.h"
#include "game/panels/developer_checks.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/profile.h"
#include "game/season/data_season.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/scene.h"

using namespace EVENT_TYPE;

namespace {

// The name under which a pending hiding is scheduled. Showing the HUD cancels it by this name, so
// both sides have to use the same one.
constexpr const char* kHiding = "hide";

// Between games, when there is no current one, this is false.
bool IsInOwnCity() {
  const auto game = GetCurGame();
  return game && game->GetGameType() == ENUM_GAME_DEF::GAME_CITY;
}

// ---- For developers ----

constexpr int kAnimTest = 10110;

// Empties the stage but leaves it under root for the next test. If no test has run yet, there is
// nothing to do.
void BuildingAndArmyAnimTestClean(const Ref<Node>& root) {
  if (const auto stage = root->getChildByTag(kAnimTest)) stage->removeAllChildren();
}

// Clears what an earlier test left, so that repeated tests don't pile up. The stage is made at the
// first test and found again by its tag.
void BuildingAndArmyAnimTest(const Ref<Node>& root) {
  BuildingAndArmyAnimTestClean(root);
  Ref<Node> stage = root->getChildByTag(kAnimTest);
  if (!stage) root->addChild(stage = Node::create(), 0, kAnimTest);
  BuildingAnimTest(stage);
}

// ---- A scene begins ----

void LineUpOrBuild(int handle) {
  // The payload decides between two ways on: a positive newBuilidModelId leads to the building,
  // and with 0 the same payload opens the line-up.
  const auto param = TakeTableFromAddress<EmbattleWindowParam>(handle);
  if (param->newBuilidModelId > 0) {
    GuideToNewBuilding(param->newBuilidModelId);
  } else {
    OpenEmbattleWindow(*param);
  }
}

void GoOnAfterVisit(int handle) {
  // The hero arena has an opener of its own and is therefore compared first. An empty windowId
  // equals no window, so the player simply stays in the city.
  const auto window = TakeTableFromAddress<VisitBackParam>(handle)->windowId;
  if (window == kHeroArenaWindow) {
    OpenHeroArenaWindow();
  } else if (window) {
    OpenWindow(*window);
  }
}

void GoOnAfterReport() {
  // The place in the mail list comes from gSLGData and not from the event, so it has to be stored
  // there before the battle's scene replaces the city.
  OpenWindow(MailParam{.mailType = MailParam::slgBattle, .curSelectMailIndex = gSLGData.MailBattleBackIndex});
}

// Continues with what the change of scene was for. Only the first to take an event's payload gets it.
void GoOn(const Event& event) {
  // Nothing is taken until a case calls this. Taking the payload up here, for each event, would
  // rob the listeners that it is meant for.
  const auto takeBack = [&event] { return TakeTableFromAddress<BattleBackParam>(event.tableAddress); };
  // Calling this takes the payload at once and returns what the opener shall do afterwards:
  // nothing after a real fight, the event for the log after a replay. The returned function
  // captures nothing, so it may run long after the event is gone.
  const auto openLogAfterReplay = [&takeBack]() -> std::function<void()> {
    if (!takeBack()->isReplayBack) return {};
    return [] { PostEvent(e_event_type_replay_finishi_openlog); };
  };
  switch (event.GetEvent()) {
    case e_event_type_jump_scene_back: {
      // The callback is optional; without one, the return to the city is all that happens.
      const auto callback = TakeTableFromAddress<JumpSceneBackParam>(event.tableAddress)->callback;
      if (callback) callback();
      break;
    }
    case e_event_type_show_season_window: OpenPvpUI(openLogAfterReplay()); break;
    case e_event_type_ore_main_window: OpenOreMainWindow(openLogAfterReplay()); break;
    case e_event_type_hero_arena_battle_back: {
      // The payload is taken once and kept, because both isReplayBack and isContinueChallenge are
      // read from it. A second takeBack() would come too late.
      const auto back = takeBack();
      if (back->isReplayBack) {
        // After a replay the log has to wait for the arena, so its event is posted from the
        // request's callback.
        RequestOpenHeroArenaWindow([] { PostEvent(e_event_type_replay_finishi_openlog); });
      } else {
        OpenHeroArenaWindow(back->isContinueChallenge);
      }
      break;
    }
    case e_event_type_top_pvp_battle_back:
      // Without a stored backFuncType the player didn't come from a view that could be opened
      // again.
      if (gTopPvpData.backFuncType) OpenTopPvpMainView(*gTopPvpData.backFuncType, true);
      break;
    case e_event_type_expedition_main_window:
      // The chapter event is posted from the callback, so it doesn't run ahead of the request.
      RequestOpenExpedition([] { PostEvent(e_event_type_expedition_chapter_window); });
      break;
    case e_event_type_show_embattle_window: LineUpOrBuild(event.tableAddress); break;
    case e_event_type_visit_back_open_window: GoOnAfterVisit(event.tableAddress); break;
    case e_event_type_slg_battle_back: GoOnAfterReport(); break;
    case e_event_type_city_layout_window: OpenWindow(kCityLayoutsWindow); break;
    case e_event_type_instance_boss_window: OpenInstanceList(2); break;
    case e_event_type_show_warlord_detail_window: OpenWarLordUI(); break;
    case e_event_type_show_corps_battle_main_window: OpenCorpsBattleMainWindow(); break;
    case e_event_type_gve_rally_battle_end_open_rally_map: OpenRallyMapWindowFromBattle(); break;
    case e_event_type_activity_boss_window: OpenActivityMainView(ActivityType::bossChallenge); break;
    case e_event_type_corps_card_window: OpenActivityMainView(ActivityType::rockoverBattle); break;
    case e_event_type_corps_battle4_window: OpenActivityMainView(ActivityType::corpsBattle4); break;
  }
}

}  // namespace

// ---- Marks: each follows the data of its feature ----

void WindowHUD::UpdateMarks(const Event& event) {
  switch (event.GetEvent()) {
    case e_event_type_player_level_up: UpdateUI(); break;

    case e_event_type_items_updated:
      // Items count in many places, so one change refreshes four marks and the fast keys. A new
      // mark that depends on the bag belongs in this list too.
      marks_.UpdateBag();
      marks_.UpdateCommanderRedPoint();
      marks_.UpdateHeroRecruitPoint();
      marks_.UpdateCorpsRedPoint();
      fastKeys_.UpdateFastKeys();
      break;
    case e_event_type_commander_data_update:
    case e_event_type_hero_redpoint_upgrade:
    case e_event_type_update_one_equip_data: marks_.UpdateCommanderRedPoint(); break;
    case e_event_trigger_event_building_up_to_level: {
      const auto* risen = event.As<event_trigger_event_building_up_to_level>();
      // As() may yield null, hence the check of risen. Of all buildings only the base matters
      // here, and only while the player's own city is shown: a base that rises during a visit
      // leaves the mark alone.
      const bool isBase = risen && risen->m_buildingGroupId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
      if (isBase && IsInOwnCity()) marks_.UpdateCommanderRedPoint();
      break;
    }
    case e_event_trigger_event_hero_recruit_success: marks_.UpdateHeroRecruitPoint(); break;
    case e_event_type_radar_update_task: marks_.UpdateRadarRedPoint(); break;
    case e_event_type_queue_red_point:
    case e_event_gm_upgrate_success:
    case e_event_type_build_queue_update:
    case e_event_type_slg_update_gather_queue:
    case e_event_type_equip_upgrade_change: marks_.UpdateQueueRedPoint(); break;

    case e_event_type_corps_update_red_point:
    case e_event_type_gve_rally_update_not_read_rally_num:
    case e_event_type_corps_gift_send:
    case e_event_type_corps_gift_receive_success:
      marks_.UpdateCorpsRedPoint();
      // The fast keys count help requests and gifts by themselves, so they are rebuilt together
      // with the corps mark; otherwise the two could disagree.
      fastKeys_.UpdateFastKeys();
      break;
    case e_event_type_corps_activity_update:
    case e_event_type_corps_activity_red_point_update:
      marks_.UpdateCorpsRedPoint();
      marks_.UpdateSLGRedPoint();
      fastKeys_.UpdateFastKeys();
      break;
    // Rallies and notices have keys of their own, and these events touch nothing else in this
    // switch.
    case e_event_type_gve_rally_team_success:
    case e_event_type_gve_rally_update_hud_record:
    case e_event_type_update_corps_notice:
    case e_event_type_add_corps_notice:
    case e_event_type_delete_corps_notice:
    case e_event_type_refresh_hud_func_reminder: fastKeys_.UpdateFastKeys(); break;

    case e_event_type_on_hud_update:
    case e_event_building_build_start:
    case e_event_building_upgrade_complete:
      marks_.UpdateBuildNotify();
      marks_.UpdateWorldNotify();
      break;
    case e_event_building_message_back: {
      // A cancelled construction can begin again.
      const auto* told = event.As<event_building_message_back>();
      // Other operations arrive with the same event; only a removal changes what can be built.
      if (told && told->operationId == e_event_building_message_back_remove_building) marks_.UpdateBuildNotify();
      break;
    }
    case e_event_trigger_action_set_building_button_enable:
    case e_event_trigger_action_guide_end: marks_.UpdateBuildNotify(); break;
    case e_event_up_history_num: marks_.UpdateWorldNotify(); break;
    case e_event_type_corps_battle_red_point_refresh:
    case e_event_type_ore_red_point_refresh:
    // ForgetYesterday posts this event too, once it has cleared the counts of the day. That is how
    // the arena's mark follows a new day without a wipe.
    case e_event_type_expedition_wipe_success:
    case e_event_type_is_has_corps_change:
    case e_event_type_hero_arena_free_challenge_times_update:
    case e_event_type_hero_arena_red_point_update: marks_.UpdateArenaState(); break;
    case e_event_type_maze_update_data:
    case e_event_type_maze_update_ui:
      marks_.UpdateArenaState();
      // The maze's attacks and moves also decide whether the fast keys show its reminder.
      fastKeys_.UpdateFastKeys();
      break;

    case e_event_type_update_home_activity_icon:
    case e_event_type_activity_red_point_update:
    case e_event_type_activity_list_update:
    case e_event_type_activity_delete:
    case e_event_type_login_msg_act_back: icons_.UpdateActivityIcon(); break;
    case e_event_type_function_unlock_update:
      marks_.UpdateCorpsRedPoint();
      marks_.PlayUnlockStartEff();
      break;
    case e_event_type_activity_invade_wave_update: invasion_.UpdateInvadeData(); break;
    case e_event_type_unit_details_bubble: marks_.UpdateUnitDetails(); break;

    case e_event_type_building_and_army_anim_test: BuildingAndArmyAnimTest(root); break;
    case e_event_type_building_and_army_anim_test_clean: BuildingAndArmyAnimTestClean(root); break;
  }
}

// ---- The shared maps ----

void WindowHUD::UpdateMaps(int event) {
  // The number of the event is enough here, since none of these cases reads a payload.
  switch (event) {
    case e_event_ctype_refresh_maincity_ui:
    case e_event_type_function_unlock_update:
    case e_event_type_slg_update_self_city_distance: mapButton_.UpdateSLGBtnState(); break;
    case e_event_type_slg_update_hud_team_state:
    case e_event_type_slg_own_marches_update:
    case e_event_type_slg_update_march:
    case e_event_type_slg_player_update:
    case e_event_type_activity_red_point_update: troops_.UpdateSLGTeamState(); break;
    case e_event_type_slg_update_military: marks_.UpdateSLGRedPoint(); break;
    case e_event_type_slg_update_task: marks_.UpdateSLGKVKTaskRedPoint(); break;
    case e_event_type_slg_update_mini_map:
    case e_event_type_slg_self_city_pos_update: miniMap_.UpdateSLGMimiMap(); break;
    case e_event_type_slg_update_mini_map_member: miniMap_.UpdateSLGMimiMapMember(); break;
    // Both follow the camera: the button may have to turn around, and the mini map has to show the
    // new view.
    case e_event_scene_camera_changed:
      mapButton_.FlipX();
      miniMap_.UpdateSLGMimiMapCamera();
      break;
    // The three warnings share one mark, so a later one replaces the earlier, and kNone takes it
    // away.
    case e_event_type_slg_warning_blue: marks_.ShowSLGWarning(SLGWarning::kReinforce); break;
    case e_event_type_slg_warning_red: marks_.ShowSLGWarning(SLGWarning::kAttack); break;
    case e_event_type_slg_warning_remove: marks_.ShowSLGWarning(SLGWarning::kNone); break;
  }
}

// ---- The city ----

// The host counts how long the maps' resources are overdue; while the city is shown, this stays at 0.
void WindowHUD::HoldMapResTime() {
  constexpr double kEvery = 60;
  // Until firstReciveMsg12601 is set, the time is left as it is, but the timer goes on. Once the
  // flag is set, the reset follows within 60 seconds.
  if (gPlayerData.firstReciveMsg12601) DataPlayer.SetDelayMapResTime(0);
  scheduleOnce([this] { HoldMapResTime(); }, kEvery, "mapResTime");
}

void WindowHUD::EnterCity() {
  YXAnimManager.useSpriteframesFromPath("ui_icon_" + GetNationName(DataPlayer.GetNationType()));
  // AskForCorpsWar asks once and then stays silent behind this flag. Lowering it at each entry
  // lets the next overdue stage be asked for: if a stage ends at 1000, the request goes out in the
  // first frame from 1002 on.
  hasRequestCorpsWar = false;
  // A visit to another city passes through here as well, but doesn't start the timer.
  if (IsInOwnCity()) HoldMapResTime();
  // Posted last, so that listeners find the nation's icons requested and the flag lowered.
  PostEvent(e_event_trigger_event_enter_main_scene);
}

bool WindowHUD::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    // Showing it again at once counts as never having hidden it.
    case e_event_type_hide_hud_ui: root->scheduleOnce([this] { root->setVisible(false); }, 0.01, kHiding); break;
    case e_event_type_show_hud_ui:
      // Cancelling comes before showing. A hiding that is still waiting would otherwise strike
      // 0.01 seconds later and leave the HUD invisible.
      root->unschedule(kHiding);
      root->setVisible(true);
      break;
    // Events with a case of their own, like this one, don't reach the marks, the maps, the
    // tutorial or GoOn.
    case e_event_maincity_scene_switch_head: EnterCity(); break;
    default:
      // An event may concern several of these: function_unlock_update and
      // activity_red_point_update have cases among both the marks and the maps. GoOn is last
      // because it opens windows and takes payloads; by then the marks and the tutorial have seen
      // the event.
      UpdateMarks(event);
      UpdateMaps(event.GetEvent());
      guide_.OnDoEvent(event);
      GoOn(event);
  }
  // The base class gets each event, also those handled above, and its answer is what the caller
  // receives.
  return WindowBase::OnDoEvent(event);
}
