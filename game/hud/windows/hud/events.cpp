// From events to what the HUD does. It handles more events than any other window: marks change with the data behind
// them, the tutorial shows, hides and points at its buttons, and a player who returns to the city from a fight or a
// visit finds the window open that he left from.
#include "game/common/events.h"

#include "game/activity/data_activity.h"
#include "game/arena/data_hero_arena.h"
#include "game/battle/warlord.h"
#include "game/building/data_city_layout.h"
#include "game/common/enums.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/server_timing.h"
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
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/profile.h"
#include "game/player/services.h"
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

constexpr const char* kHiding = "hide";

bool IsInOwnCity() {
  const auto game = GetCurGame();
  return game && game->GetGameType() == ENUM_GAME_DEF::GAME_CITY;
}

// ---- Marks: each follows the data of its feature ----

void UpdateMarks(WindowHUD& hud, const Event& event) {
  switch (event.GetEvent()) {
    case e_event_type_player_level_up: hud.UpdateUI(); break;

    case e_event_type_items_updated:
      hud.UpdateBag();
      hud.UpdateCommanderRedPoint();
      hud.UpdateHeroRecruitPoint();
      hud.UpdateCorpsRedPoint();
      break;
    case e_event_type_commander_data_update:
    case e_event_type_hero_redpoint_upgrade:
    case e_event_type_update_one_equip_data: hud.UpdateCommanderRedPoint(); break;
    case e_event_trigger_event_building_up_to_level: {
      const auto* risen = event.As<event_trigger_event_building_up_to_level>();
      const bool isBase = risen && risen->m_buildingGroupId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
      if (isBase && IsInOwnCity()) hud.UpdateCommanderRedPoint();
      break;
    }
    case e_event_trigger_event_hero_recruit_success: hud.UpdateHeroRecruitPoint(); break;
    case e_event_type_radar_update_task: hud.UpdateRadarRedPoint(); break;
    case e_event_type_queue_red_point:
    case e_event_gm_upgrate_success:
    case e_event_type_build_queue_update:
    case e_event_type_slg_update_gather_queue:
    case e_event_type_equip_upgrade_change: hud.UpdateQueueRedPoint(); break;

    case e_event_type_corps_update_red_point:
    case e_event_type_gve_rally_update_not_read_rally_num: hud.UpdateCorpsRedPoint(); break;
    case e_event_type_corps_activity_update:
    case e_event_type_corps_activity_red_point_update:
      hud.UpdateCorpsRedPoint();
      hud.UpdateSLGRedPoint();
      break;
    case e_event_type_corps_gift_send:
    case e_event_type_corps_gift_receive_success:
      hud.UpdateFastKeys();
      hud.UpdateCorpsRedPoint();
      break;
    case e_event_type_gve_rally_team_success:
    case e_event_type_gve_rally_update_hud_record:
    case e_event_type_update_corps_notice:
    case e_event_type_add_corps_notice:
    case e_event_type_delete_corps_notice:
    case e_event_type_refresh_hud_func_reminder: hud.UpdateFastKeys(); break;

    case e_event_type_on_hud_update:
    case e_event_building_build_start:
    case e_event_building_upgrade_complete:
      hud.UpdateBuildNotify();
      hud.UpdateWorldNotify();
      break;
    case e_event_building_message_back: {
      // A cancelled construction can begin again.
      const auto* told = event.As<event_building_message_back>();
      if (told && told->operationId == e_event_building_message_back_remove_building) hud.UpdateBuildNotify();
      break;
    }
    case e_event_up_history_num: hud.UpdateWorldNotify(); break;
    case e_event_type_corps_battle_red_point_refresh:
    case e_event_type_ore_red_point_refresh:
    case e_event_type_expedition_wipe_success:
    case e_event_type_hero_arena_free_challenge_times_update:
    case e_event_type_hero_arena_red_point_update: hud.UpdateArenaState(); break;
    case e_event_type_maze_update_data:
    case e_event_type_maze_update_ui:
      hud.UpdateArenaState();
      hud.UpdateFastKeys();
      break;

    case e_event_type_update_home_activity_icon:
    case e_event_type_activity_red_point_update:
    case e_event_type_activity_list_update:
    case e_event_type_activity_delete:
    case e_event_type_login_msg_act_back: hud.UpdateActivityIcon(); break;
    case e_event_type_function_unlock_update: hud.PlayUnlockStartEff(); break;
    case e_event_type_activity_invade_wave_update: hud.UpdateInvadeData(); break;
    case e_event_type_unit_details_bubble: hud.UpdateUnitDetails(); break;

    case e_event_type_building_and_army_anim_test: hud.BuildingAndArmyAnimTest(); break;
    case e_event_type_building_and_army_anim_test_clean: hud.BuildingAndArmyAnimTestClean(); break;
  }
}

// ---- The shared maps ----

void UpdateMaps(WindowHUD& hud, int event) {
  switch (event) {
    case e_event_ctype_refresh_maincity_ui:
    case e_event_type_slg_update_self_city_distance: hud.UpdateSLGBtnState(); break;
    case e_event_type_slg_update_hud_team_state:
    case e_event_type_slg_own_marches_update:
    case e_event_type_slg_update_march:
    case e_event_type_slg_player_update: hud.UpdateSLGTeamState(); break;
    case e_event_type_slg_update_military: hud.UpdateSLGRedPoint(); break;
    case e_event_type_slg_update_task: hud.UpdateSLGKVKTaskRedPoint(); break;
    case e_event_type_slg_update_mini_map:
    case e_event_type_slg_self_city_pos_update: hud.UpdateSLGMimiMap(); break;
    case e_event_type_slg_update_mini_map_member: hud.UpdateSLGMimiMapMember(); break;
    case e_event_scene_camera_changed: hud.UpdateSLGMimiMapCamera(); break;
    case e_event_type_slg_warning_blue: hud.ShowSLGWarning(SLGWarning::kReinforce); break;
    case e_event_type_slg_warning_red: hud.ShowSLGWarning(SLGWarning::kAttack); break;
    case e_event_type_slg_warning_remove: hud.ShowSLGWarning(SLGWarning::kNone); break;
  }
}

// ---- The guide ----

// The parts that the tutorial shows one after the other, by its own numbers.
void ShowPart(const WindowHUD& hud, int part, bool isShown) {
  static constexpr struct {
    int part;
    const char *path, *button = "";  // the type of the button, which may stand beside its picture
  } kParts[] = {
      {0, "left_center"},
      {2, "left_bottom"},
      {3, "right_bottom"},
      {104, "build_button", "jianzao"},
      {105, "worker_anim", "gongren"},
      {109, "map_anim", "ditu"},
      {111, "herosAnim", "zhihuiguan"},
      {112, "corpsAnim", "juntuan"},
      {113, "cangkuAnim", "cangku"},
      {114, "left_bottom/strip"},
      {115, "right_bottom/strip"},
      {116, "right_top"},
  };
  for (const auto& [id, path, button] : kParts) {
    if (id != part) continue;
    const Ref<Node> node = PartAt(hud.root, path);
    if (*button) {
      hud.ShowWithButton(node, button, isShown);
    } else {
      node->setVisible(isShown);
    }
  }
}

// From now on no other button responds, until the player has followed or the guide ends.
void FocusOn(WindowHUD& hud, const char* buttonType) {
  hud.focusLayer = HoldFocus(FindButton(hud.root, buttonType), Is_FlipX);
}

// The tutorial has reached another step: the time until it can be skipped starts now.
void BeginStep(WindowHUD& hud) {
  constexpr int kFirstVersion = 1504, kTutorialDone = 37;
  if (ClientVersion.getMajorVersion().value_or(0) < kFirstVersion) return;
  const int step = DataPlayer.GetGuideValueForTrigger();
  if (step >= 1 && step < kTutorialDone) {
    const auto delay = hud.showSkipTimeMap.find(step);
    hud.isStartSkipGuide = true;
    hud.startSkipGuideTime = ServerSeconds();
    hud.showSkipTime = delay == hud.showSkipTimeMap.end() ? -1 : delay->second;
  } else if (step >= kTutorialDone && gPlayerData.guideValue < kTutorialDone) {
    gPlayerData.guideValue = step;
    GameSDKDoAction("complete_tutorial");
  }
}

void FollowGuide(WindowHUD& hud, const Event& event) {
  switch (event.GetEvent()) {
    case e_event_trigger_action_hide_show_main_city_ui_by_part:
      if (const auto* part = event.As<event_trigger_action_hide_show_main_city_ui_by_part>()) {
        ShowPart(hud, part->m_iUIPartId, !part->m_bHide);
      }
      break;

    case e_event_type_task_focus_building_list_button: FocusOneButton(FindButton(hud.root, "jianzao"), 1); break;
    case e_event_type_task_focus_world_map_button: FocusOneButton(FindButton(hud.root, "ditu"), 2); break;
    case e_event_type_task_guide_commander: FocusOneButton(hud.herosAnim, 0, {0, 22}); break;

    case e_event_trigger_action_focus_building_list_button: FocusOn(hud, "jianzao"); break;
    case e_event_trigger_action_focus_world_map_button: FocusOn(hud, "ditu"); break;
    case e_event_trigger_action_focus_hero_recruit_button: FocusOn(hud, "kapai"); break;
    case e_event_trigger_action_guide_end: hud.focusLayer.reset(); break;

    case e_event_trigger_action_set_building_button_enable:
      if (const auto* button = event.As<event_trigger_action_set_building_button_enable>()) {
        hud.enableBuildButton = button->m_buildingButtonEnable;
        hud.UpdateBuildNotify();
      }
      break;
    case e_event_trigger_action_set_world_map_button_enable:
      if (const auto* button = event.As<event_trigger_action_set_world_map_button_enable>()) {
        hud.enableWorldButton = button->m_worldButtonEnable;
      }
      break;
    case e_event_trigger_action_set_hero_recruit_button_enable:
      if (const auto* button = event.As<event_trigger_action_set_hero_recruit_button_enable>()) {
        hud.enableHeroRecruitButton = button->m_heroRecruitButtonEnable;
      }
      break;

    case e_event_trigger_event_guide_value_change: BeginStep(hud); break;
    case e_event_type_skip_guide: hud.hasSkipGuide = true; break;

    case e_event_building_net_start_building:
      if (const auto* work = event.As<event_building_net_start_building>()) CheckSpeedUpGuide(work->m_buildingId);
      break;
    case e_event_building_upgrade_start:
      if (const auto* work = event.As<event_building_upgrade_start>()) CheckSpeedUpGuide(work->m_lBuildingId);
      break;
  }
}

// ---- A scene begins ----

// The host counts how long the maps' resources are overdue; while the city is shown, this stays at 0.
void HoldMapResTime(WindowHUD& hud) {
  constexpr double kEvery = 60;
  if (gPlayerData.firstReciveMsg12601) DataPlayer.SetDelayMapResTime(0);
  hud.scheduleOnce([&hud] { HoldMapResTime(hud); }, kEvery, "mapResTime");
}

void EnterCity(WindowHUD& hud) {
  YXAnimManager.useSpriteframesFromPath("ui_icon_" + GetNationName(DataPlayer.GetNationType()));
  hud.hasRequestCorpsWar = false;
  if (IsInOwnCity()) HoldMapResTime(hud);
  PostEvent(e_event_trigger_event_enter_main_scene);
}

void LineUpOrBuild(int handle) {
  const auto param = TakeTableFromAddress<EmbattleWindowParam>(handle);
  if (param->newBuilidModelId > 0) {
    GuideToNewBuilding(param->newBuilidModelId);
  } else {
    OpenEmbattleWindow(*param);
  }
}

void GoOnAfterVisit(int handle) {
  const auto window = TakeTableFromAddress<VisitBackParam>(handle)->windowId;
  if (window == kHeroArenaWindow) {
    OpenHeroArenaWindow();
  } else if (window) {
    OpenWindow(*window);
  }
}

void GoOnAfterReport() {
  constexpr int kMapReports = 3;
  OpenWindow(MailParam{.mailType = kMapReports, .curSelectMailIndex = gSLGData.MailBattleBackIndex});
}

// Continues with what the change of scene was for. Only the first to take an event's payload gets it.
void GoOn(const Event& event) {
  const auto takeBack = [&event] { return TakeTableFromAddress<BattleBackParam>(event.tableAddress); };
  const auto openLogAfterReplay = [&takeBack]() -> std::function<void()> {
    if (!takeBack()->isReplayBack) return {};
    return [] { PostEvent(e_event_type_replay_finishi_openlog); };
  };
  switch (event.GetEvent()) {
    case e_event_type_jump_scene_back: {
      const auto callback = TakeTableFromAddress<JumpSceneBackParam>(event.tableAddress)->callback;
      if (callback) callback();
      break;
    }
    case e_event_type_show_season_window: OpenPvpUI(openLogAfterReplay()); break;
    case e_event_type_ore_main_window: OpenOreMainWindow(openLogAfterReplay()); break;
    case e_event_type_hero_arena_battle_back: {
      const auto back = takeBack();
      if (back->isReplayBack) {
        RequestOpenHeroArenaWindow([] { PostEvent(e_event_type_replay_finishi_openlog); });
      } else {
        OpenHeroArenaWindow(back->isContinueChallenge);
      }
      break;
    }
    case e_event_type_top_pvp_battle_back:
      if (gTopPvpData.backFuncType) OpenTopPvpMainView(*gTopPvpData.backFuncType, true);
      break;
    case e_event_type_expedition_main_window:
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

bool WindowHUD::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    // Showing it again at once counts as never having hidden it.
    case e_event_type_hide_hud_ui: root->scheduleOnce([this] { root->setVisible(false); }, 0.01, kHiding); break;
    case e_event_type_show_hud_ui:
      root->unschedule(kHiding);
      root->setVisible(true);
      break;
    case e_event_maincity_scene_switch_head: EnterCity(*this); break;
    default:
      UpdateMarks(*this, event);
      UpdateMaps(*this, event.GetEvent());
      FollowGuide(*this, event);
      GoOn(event);
  }
  return WindowBase::OnDoEvent(event);
}
