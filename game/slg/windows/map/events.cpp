// What the map does when something happens: everything reaches it as events.
#include "game/common/events.h"

#include <cmath>

#include "game/capital/data_capital.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/guide/focus.h"
#include "game/guide/guide.h"
#include "game/radar/data_radar.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/commands.h"
#include "host/scene.h"

namespace {

// Moves the camera to where the tutorial leads. Its arrow points there later.
template <class Command>
void GuideTo(WindowSLGUnionMap& window, const Command& command, const std::optional<TilePoint>& tile) {
  // Without a destination the camera stays, and so does the tile remembered for the arrow.
  if (!tile) return;
  window.MoveCameraToPos(tile->x, tile->y, command.m_fTime, command.m_fZoom);
  // FocusUnit reads this when the tutorial's later event arrives.
  gSLGData.focusUnitTilePos = tile;
}

// The coordinates of some alliances' homes start beyond the edge of the map.
std::optional<TilePoint> GetFrontBuilding(const WindowSLGUnionMap& window, int rowId) {
  // Stays empty outside these two kinds of scene, and also on the map of several servers when the
  // player's alliance has no record there.
  std::optional<int> zone;
  if (window.stage.GetSceneType() == SCENE_TYPE::SCENE_SLG_KVK) {
    if (const auto* own = GetSLGKVKAlliInfoByAlliId(gCorpsData.corpsId)) zone = static_cast<int>(own->zone);
  } else if (window.stage.GetSceneType() == SCENE_TYPE::SCENE_SLG_CAPITAL) {
    zone = gCapitalData.capitalInfo.zone;
  }
  const auto tile = DataSLGCreateUnit::GetHomeBuildingPos(rowId, zone);
  if (!tile) return {};
  // Moves a coordinate beyond the edge to the nearest valid one, so that the camera gets a tile on
  // the map.
  return TilePoint{window.stage.CheckTileXValid(tile->x), window.stage.CheckTileYValid(tile->y)};
}

// Needs both the unit's record at the remembered tile and its object on the map. If either is
// absent, the guide's state is left untouched.
void FocusUnit(const MapUnits& units) {
  const auto unit = gSLGData.focusUnitTilePos ? units.FindAt(*gSLGData.focusUnitTilePos) : Ref<SLGUnitData>();
  const MapObject* shown = unit ? units.Find(unit->id) : nullptr;
  if (!shown) return;
  SetIsUnforcedGuide(true);
  FocusOneButton2(shown->node);
}

}  // namespace

// Data mostly doesn't travel with the event: the sender leaves it in gSLGData, and the event says
// that it is there. Some cases read typed events or a table instead. The result is true for
// unknown events too.
bool WindowSLGUnionMap::OnDoEvent(const Event& event) {
  // Once the map is being left, events count as handled but change nothing.
  if (quitSLG) return true;
  switch (event.GetEvent()) {
    // ---- The scene, and the finger on it ----
    case EVENT_TYPE::e_event_slg_scene_switch_head:
      MoveCameraToSelfPos();
      AddViewArea();  // also for a player without a city there, whose camera stays
      CheckCapitalFreeMoveCity();
      break;
    case EVENT_TYPE::e_event_scene_touch_begin:
      // A city or boss that is being placed goes away at a new touch, unless it is the one being
      // dragged.
      if (moveCity.IsUp() && !moveCity.isDragged) HideMoveCityAnim();
      if (moveBoss.IsUp() && !moveBoss.isDragged) HideMoveBossAnim();
      selectTilePos->setVisible(false);
      break;
    case EVENT_TYPE::e_event_scene_clicked:
      troopTilePos.reset();  // or its tip would open over what is tapped now
      if (const auto* clicked = event.As<event_scene_clicked>()) SceneClick(clicked->m_posClick);
      break;
    case EVENT_TYPE::e_event_scene_camera_changed: UpdateCamera(); break;
    case EVENT_TYPE::e_event_type_slg_quit:
      stage.BeginToLeave();
      ClearAllObject();
      break;

    // ---- The tutorial ----
    case EVENT_TYPE::e_event_trigger_event_enter_slg_capital_scene:
      // Passed on as the general event, so that whatever waits for entering the map also hears of
      // entering the capital's.
      PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_scene);
      break;
    case EVENT_TYPE::e_event_slg_scene_zoom:
      if (const auto* zoom = event.As<event_slg_scene_zoom>()) {
        // Only the zoom is meant to change, so the camera is sent to where it already looks.
        // MoveCameraToPos aims at the middle of a tile, hence the half taken off: a centre of
        // (100.5, 60.5) is sent as (100, 60).
        const Point middle = stage.ScreenToTilePosFloat(GetScreenCenter());
        MoveCameraToPos(middle.x - 0.5, middle.y - 0.5, zoom->m_fTime, zoom->m_fZoom);
        gSLGData.isInKVKGuide = true;
      }
      break;
    case EVENT_TYPE::e_event_slg_move_to_alli_front:
      if (const auto* move = event.As<event_slg_move_to_alli_front>()) {
        GuideTo(*this, *move, GetFrontBuilding(*this, move->m_nBuildingMapId));
      }
      break;
    case EVENT_TYPE::e_event_slg_kvk_move_to_alli_base:
      if (const auto* move = event.As<event_slg_kvk_move_to_alli_base>()) {
        if (const SLGMapDesc* desc = GetCurrentSLGMapDesc()) GuideTo(*this, *move, desc->basePoint);
      }
      break;
    case EVENT_TYPE::e_event_slg_kvk_move_to_flag:
      if (const auto* move = event.As<event_slg_kvk_move_to_flag>()) {
        const SLGMapDesc* desc = GetCurrentSLGMapDesc();
        // Only the first point of the list is used, and an empty list leaves the camera where it
        // is.
        if (desc && !desc->firstPoint.empty()) GuideTo(*this, *move, desc->firstPoint.front());
      }
      break;
    case EVENT_TYPE::e_event_trigger_layer_focus_slg_unit: FocusUnit(units); break;

    // ---- Where the camera is to go ----
    case EVENT_TYPE::e_event_type_slg_move_camera_to_tile:
      if (const auto jump = gSLGData.jumpTileParam) {
        MoveCameraToPos(jump->tileX, jump->tileY, jump->moveTime, jump->scale);
        // The request is used up, so a repeated event doesn't pull the camera back.
        gSLGData.jumpTileParam.reset();
      }
      break;
    case EVENT_TYPE::e_event_type_slg_move_camera_to_troop: MoveCameraToTroop(); break;
    case EVENT_TYPE::e_event_type_slg_move_self_pos: MoveCameraToSelfPos(); break;
    case EVENT_TYPE::e_event_type_slg_restore_camera: RestoreSavedCameraPosition(); break;
    case EVENT_TYPE::e_event_type_slg_self_city_pos_update: UpdateSelfCityDistance(); break;

    // ---- Units ----
    case EVENT_TYPE::e_event_type_slg_update_remove_units: units.RemoveUnitIds(); break;
    case EVENT_TYPE::e_event_type_slg_delete_unit_pos_cache:
      if (!gSLGData.deletePosUnits.empty()) units.RemoveUnitsPosCache(gSLGData.deletePosUnits);
      break;
    case EVENT_TYPE::e_event_type_slg_update_part_units:
      if (!gSLGData.updateUnits.empty()) units.UpdatePartUnits(gSLGData.updateUnits);
      // Second half of a jump to a garrison: MoveCameraToTroop left the tile here, and once a unit
      // is known there it is tapped for the player. The units have to be updated first. The
      // exchange empties the field before the tap, so that it happens once.
      if (troopTilePos && units.FindAt(*troopTilePos)) SceneClick(*std::exchange(troopTilePos, {}));
      break;
    case EVENT_TYPE::e_event_type_slg_check_cur_units: units.CheckCurUnits(); break;
    case EVENT_TYPE::e_event_type_slg_player_update: units.UpdatePlayers(); break;
    case EVENT_TYPE::e_event_type_is_has_corps_change: AddViewArea(); break;  // others are friends, or no longer
    case EVENT_TYPE::e_event_type_player_castle_skin_update: units.UpdateSelfCastleSkin(); break;
    case EVENT_TYPE::e_event_type_player_name_board_skin_update: overlays.UpdateSelfNameBoardSkin(); break;
    case EVENT_TYPE::e_event_type_slg_update_kvk_chunk: borders.UpdatePartKVKAlliOccupyLine(); break;
    case EVENT_TYPE::e_event_type_slg_update_flag:
      overlays.UpdateUnitFlag();
      overlays.UpdateAssembleTip();
      break;

    // ---- Marches ----
    case EVENT_TYPE::e_event_type_slg_update_march: marches.UpdateMarch(); break;
    case EVENT_TYPE::e_event_type_slg_own_marches_update:
    case EVENT_TYPE::e_event_type_slg_remove_march:
      // Runs over a copy, so the list in gSLGData may change while marches are being removed.
      for (const std::int64_t marchId : std::vector(gSLGData.marchRemoved)) marches.RemoveMarch({marchId}, true);
      break;
    case EVENT_TYPE::e_event_type_slg_select_march:
      // IDs of 0 or less select nothing, and the present selection stays.
      if (const auto selected = TakeTableFromAddress<SLGMarchChoice>(event.tableAddress); selected->marchId > 0) {
        UpdateMarchSelect(selected->marchId);
      }
      break;
    case EVENT_TYPE::e_event_type_slg_battle_events: marches.UpdateBattleEvents(); break;
    case EVENT_TYPE::e_event_type_slg_battle_result: marches.UpdateMarchResult(); break;
    case EVENT_TYPE::e_event_type_slg_update_easyMode:
      marches.ForgetLooks();
      marches.UpdateMarchAnims();
      break;

    // ---- What the player places, and where he searched ----
    case EVENT_TYPE::e_event_type_slg_prepare_move_city: PrepareMoveCity(); break;
    case EVENT_TYPE::e_event_type_slg_prepare_move_boss: PrepareBossCity(); break;
    case EVENT_TYPE::e_event_type_slg_hide_move_city_anim:
      // Its bar goes with it, or the button there would still pay and move.
      if (moveCity.IsUp() || moveBoss.IsUp()) PostEvent(EVENT_TYPE::e_event_type_close_floating_window);
      // Both are hidden whichever is up. The test above has to come first, since it asks whether
      // there is still something to hide.
      HideMoveCityAnim();
      HideMoveBossAnim();
      break;
    case EVENT_TYPE::e_event_type_slg_close_select_pos_effect: selectTilePos->setVisible(false); break;
    case EVENT_TYPE::e_event_type_slg_search_guild:
      ShowSearchGuildAnim(TakeTableFromAddress<SLGSearchGuildParam>(event.tableAddress)->pos);
      break;

    // ---- The radar ----
    case EVENT_TYPE::e_event_type_radar_one_key: {
      const auto param = TakeTableFromAddress<RadarOneKeyParam>(event.tableAddress);
      // One request per task; the event only bundles them.
      for (const std::int64_t taskId : param->helpTasksId) RequestRadarStartTask(taskId);
      break;
    }
    case EVENT_TYPE::e_event_type_radar_update_task: UpdateRadarTasks(); break;

    // ---- For developers ----
    case EVENT_TYPE::e_event_type_slg_update_tile_layer_visible: UpdateTileLayerVisible(); break;
    case EVENT_TYPE::e_event_type_slg_print_cache: stage.PrintAnimCache(); break;
  }
  return true;
}

// Runs at each camera change, whether panned or zoomed. It reports the new view, then adjusts what
// depends on the position and what depends on the zoom.
void WindowSLGUnionMap::UpdateCamera() {
  AddViewArea();
  // Stored before the event is posted, so that its receivers find the new tile.
  gSLGData.centerTile = stage.ScreenToTilePos(GetScreenCenter());
  PostEvent(EVENT_TYPE::e_event_type_slg_update_center_tile_pos);
  UpdateSelfCityDistance();
  units.UpdateObjectScale();
  overlays.UpdateScale();
  marches.UpdateMarchScale();
  UpdateMiniMap();
  const double zoom = SceneManager.GetCurScene()->GetGame()->GetCameraScale();
  // Zooms are compared in whole hundredths, so tiny changes don't end the following: 0.514 and
  // 0.519 are both 51, while 0.521 is 52.
  const auto scale = static_cast<std::int64_t>(std::floor(zoom * 100));
  if (scale != cameraScale) marches.StopFollowing();  // zooming means looking elsewhere; just panning doesn't end it
  cameraScale = scale;
}

// A troop on the move is found by its drawn march, a garrisoned one by the place it holds. In
// other cases the camera stays.
void WindowSLGUnionMap::MoveCameraToTroop() {
  constexpr double kSeconds = 0.5;
  // Taken out at once, so the request is spent even if the troop can't be found.
  const auto troopId = std::exchange(gSLGData.jumpTroopId, {});
  const Ref<SLGTroopData> troop = troopId ? GetSLGTroopById(*troopId) : Ref<SLGTroopData>();
  if (!troop || troop->marchId <= 0) return;
  if (const MarchObject* shown = marches.Find({troop->marchId}); shown && shown->anim) {
    // The node's own origin, converted to a tile, gives the march's position at this moment and
    // not its start or target.
    const auto [x, y] = stage.ScreenToTilePos(shown->anim->convertToWorldSpace({}));
    MoveCameraToPos(x, y, kSeconds);
    // Selected after the camera was sent, so that the map can follow the march from there.
    UpdateMarchSelect(troop->marchId);
  } else if (troop->state == SLGTroopState::garrisoning) {
    const Ref<SLGMarchData> march = GetSLGMarchById(troop->marchId);
    if (!march || !march->garrisoning) return;
    const TilePoint place = march->garrisoning->pos;
    MoveCameraToPos(place.x, place.y, kSeconds);
    // The unit there may not be loaded yet, so the tap that opens its tip waits for the next
    // update of units. A tap by the player cancels it.
    troopTilePos = place;
  }
}

void WindowSLGUnionMap::UpdateRadarTasks() {
  // Goes through a copy of the task table, so that the loop doesn't depend on the table staying
  // unchanged while lines are made.
  for (const auto& [taskId, task] : std::map(ArdarGetTaskData())) {
    for (const int type : {RadarTaskType::help, RadarTaskType::box, RadarTaskType::otherBox}) {
      if (RadarIsTaskType(task->configId, type)) marches.virtualMarchLine(*task);  // an airplane flies there
    }
  }
  units.UpdateRadarMarks();
}

void WindowSLGUnionMap::ShowSearchGuildAnim(const TilePoint& pos) {
  // The arrow is created at the first search and only moved for later ones.
  if (!guildAnim) {
    guildAnim = Node::createNodeFromFile("slg_search_details_arrowhead.ani");
    guildAnim->setScale(0.8);
    root->addChild(guildAnim, 30'000);
  }
  // The arrow hangs below root and not below the map, so the tile's place goes from map
  // coordinates to world coordinates and then into those of root.
  guildAnim->setPosition(
      root->convertToNodeSpace(stage.GetMap()->convertToWorldSpace(stage.TileToMapPos(pos).position)));
}
